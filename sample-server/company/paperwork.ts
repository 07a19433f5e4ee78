/*
 * Makes up the company's papers as plain descriptions, with nothing stored yet. createPapers calls
 * one maker function per kind of paper, and each works out its paper from a position n and the
 * given time alone, so the same time gives the same papers. Positions walk through the fixed lists
 * by way of pick, and a higher n lies further in the past. Names of suppliers, customers and
 * employees come from the partner lists, which also name the folders, so a paper's folder matches
 * one in the folder tree.
 */
import type { EnvelopeState } from './envelopes.ts';
import type { Value } from './field-values.ts';
import { costCentres } from './fields.ts';
import { customers, employees, suppliers } from './partners.ts';

/**
 * Paper extends this for its first file, while further files stand in moreFiles. Each page is a
 * list of lines, so pages[0][0] is the first line of the first page.
 */
export interface PaperFile {
  fileName: string;
  /** What stands on each page. */
  pages: string[][];
}

/** A document as its author would describe it, before the server has stored it. */
export interface Paper extends PaperFile {
  /** The id that its author's client gave it. */
  id?: string;
  isDraft?: boolean;
  /** Where it goes instead of the usual workflow of its content type. */
  workflowId?: string;
  /** Position of the step at which it waits there; the steps are spread when not given. */
  workflowStep?: number;
  contentType: string;
  title: string;
  keywords: string;
  /** Name of the folder in which it is filed. */
  folder?: string;
  author: string;
  /**
   * Whole days before the time given to the maker function; 0 is the newest. Dates in the values
   * are worked out from it separately and may lie earlier.
   */
  daysAgo: number;
  /** Custom fields by name; a list for a field with several values. */
  values: Record<string, Value | Value[]>;
  /** The files after the first. */
  moreFiles?: PaperFile[];
  /** False when the server can make no pictures of the pages. */
  isRendered?: boolean;
  /** What became of the copies that were sent out for signature. */
  envelopes?: EnvelopeState[];
}

const day = 86_400_000;

/** The nth entry, from the start again after the last. */
function pick<T>(list: readonly T[], n: number): T {
  // The remainder keeps the index inside the list: pick([1, 3, 6], 4) gives 3. The list needs at
  // least one entry and n must not be negative, or the result is undefined in spite of its type.
  return list[n % list.length]!;
}

function many(count: number, create: (n: number) => Paper): Paper[] {
  return Array.from({ length: count }, (_, n) => create(n));
}

/**
 * Rounds to cents. Gross is worked out from the net that is already rounded, so the net, tax and
 * total printed on an invoice add up.
 */
function money(amount: number): number {
  return Math.round(amount * 100) / 100;
}

/**
 * The day in UTC. Invoice numbers and letter titles take their year in UTC too, so they agree with
 * the date printed on the page.
 */
function dateText(date: Date): string {
  return date.toISOString().slice(0, 10);
}

function invoice(n: number, now: Date): Paper {
  const daysAgo = n * 5;
  const date = new Date(now.getTime() - (daysAgo + 2) * day);
  // Steps of three through eight suppliers reach each of them before one comes again.
  const { name, article, price } = pick(suppliers, n * 3);
  // Numbers fall as n rises, so that newer invoices have higher ones: 4810 for the newest, 4803
  // for the next.
  const number = `${date.getUTCFullYear()}-${String(4810 - n * 7)}`;
  const quantity = 20 + ((n * 37) % 140);
  // For n = 1, 57 pieces at 96.40 make 5494.80 net and, with 19% tax, 6538.81 gross.
  const net = money(quantity * price);
  const gross = money(net * 1.19);
  // The exchange rate is put together as text, so its long row of decimals never passes through a
  // fractional number. The twelve newest invoices are unpaid; from n = 12, which is 60 days back,
  // all are paid. Each fourth invoice, from the first on, has a second page.
  return {
    contentType: 'Invoice',
    title: `${name}, invoice ${number}`,
    keywords: `${name} ${pick(costCentres, n)}`,
    fileName: `invoice-${number}.pdf`,
    folder: name,
    author: pick(['Priya Nair', 'Grace Okafor'], n),
    daysAgo,
    values: {
      Supplier: name,
      'Invoice Number': number,
      'Invoice Date': date,
      'Net Amount': net,
      'Gross Amount': gross,
      'Exchange Rate': `11.0${8421937450126 + n * 1013}`,
      'Cost Centre': pick(costCentres, n),
      Paid: n >= 12,
    },
    pages: [
      [
        name,
        `Invoice ${number}`,
        `Date ${dateText(date)}`,
        'To Alder & Finch Furniture, Lindau',
        `${quantity} x ${article} at ${price.toFixed(2)}`,
        `Net ${net.toFixed(2)}`,
        `Tax 19% ${money(gross - net).toFixed(2)}`,
        `Total ${gross.toFixed(2)}`,
        'Payable within 30 days',
      ],
      ...(n % 4 === 0 ? [['Terms of delivery', 'Goods remain ours until they are paid.']] : []),
    ],
  };
}

const contractKinds = ['Supply contract', 'Maintenance agreement', 'Framework agreement'];
/**
 * Each clause fills a page of its own after the title page, numbered by its position here, so a
 * contract has eight pages.
 */
const clauses = ['Scope', 'Prices', 'Delivery', 'Warranty', 'Liability', 'Duration', 'Signatures'];

function contract(n: number, now: Date): Paper {
  const { name, city } = pick(customers, n);
  // Six customers are a multiple of three kinds, so n alone would give a customer the same kind
  // each time. The added round number shifts it: the first customer has a supply contract at n = 0
  // and a maintenance agreement at n = 6.
  const kind = pick(contractKinds, n + Math.floor(n / customers.length));
  const daysAgo = n * 24 + 1;
  // Ends 720 days after filing. The oldest of the 30 contracts is 697 days old, so even that one
  // still runs for 23 days; more contracts would bring in expired ones.
  const end = new Date(now.getTime() + (720 - daysAgo) * day);
  // One contract in five is a docx file. Copies are out for signature where n % 6 is 1, which with
  // six customers is the same customer each time. The order reference has the shape of an id, its
  // last group padded to twelve digits.
  return {
    contentType: 'Contract',
    title: `${kind}, ${name}`,
    keywords: `${name} ${city}`,
    fileName: `${kind.toLowerCase().replaceAll(' ', '-')}-${n + 1}.${n % 5 === 2 ? 'docx' : 'pdf'}`,
    folder: name,
    author: pick(['Jonas Weber', 'Carla Diaz'], n),
    envelopes: n % 6 === 1 ? ['sent'] : [],
    daysAgo,
    values: {
      Customer: name,
      'Net Amount': 12_000 + ((n * 7300) % 90_000),
      'Valid Until': end,
      'Notice Period': pick([1, 3, 6], n),
      'Order Reference': `0f8fad5b-d9cb-469f-a165-${String(70867728950 + n).padStart(12, '0')}`,
    },
    pages: [
      [kind, `between Alder & Finch Furniture and ${name}, ${city}`, `Ends ${dateText(end)}`],
      ...clauses.map((clause, index) => [
        `${index + 1}. ${clause}`,
        `What the parties agree on ${clause.toLowerCase()} stands on this page.`,
      ]),
    ],
  };
}

const furniture = ['dining tables', 'chairs', 'shelves', 'desks', 'benches'];

function deliveryNote(n: number, now: Date): Paper {
  const { name, city } = pick(customers, n * 5 + 1);
  const daysAgo = n * 8;
  // Between 1 and 9 pallets with six pieces on each: n = 1 gives 6 pallets and "36 chairs".
  const pallets = 1 + ((n * 5) % 9);
  const goods = `${pallets * 6} ${pick(furniture, n)}`;
  // Eighteen digits, as carriers write them.
  const shipment = 340_123_450_000_000_017n + BigInt(n) * 1_000_003n;
  // The shipment number stays a bigint, since a number is exact only up to 2^53 and would round
  // the last digits. Goods arrive one to nine hours before the filing time, so even the newest
  // note has no date in the future.
  return {
    contentType: 'Delivery Note',
    title: `Delivery to ${name}, ${goods}`,
    keywords: `${city} ${pick(furniture, n)}`,
    fileName: `delivery-${n + 301}.${n % 3 === 0 ? 'jpg' : 'pdf'}`,
    folder: n % 9 === 4 ? 'Returns' : 'Outgoing',
    author: pick(['Henrik Lund', 'Ben Ortiz'], n),
    daysAgo,
    values: {
      Customer: name,
      'Shipment Number': shipment,
      Pallets: pallets,
      Weight: pallets * 184.5,
      'Received At': new Date(now.getTime() - daysAgo * day - (1 + (n % 9)) * 3_600_000),
    },
    pages: [
      [
        'Alder & Finch Furniture',
        `Delivery note ${n + 301}`,
        `${name}, ${city}`,
        goods,
        `Pallets ${pallets}`,
        `Shipment ${shipment}`,
      ],
    ],
  };
}

const personnelForms = [
  'Holiday request',
  'Change of address',
  'Training certificate',
  'Yearly review',
];

function personnelForm(n: number, now: Date): Paper {
  const employee = pick(employees, n);
  // Shifted by one after each round of the eight employees, as they are a multiple of the four
  // forms; otherwise an employee would hand in the same form each time.
  const form = pick(personnelForms, n + Math.floor(n / employees.length));
  const daysAgo = n * 14 + 2;
  // Depends on the employee's position only, so all forms of one person carry the same number: Ben
  // Ortiz, second in the list, has P-0023.
  const personnelNumber = `P-${String(17 + (n % employees.length) * 6).padStart(4, '0')}`;
  return {
    contentType: 'Personnel Form',
    title: `${form}, ${employee}`,
    keywords: employee,
    fileName: `${form.toLowerCase().replaceAll(' ', '-')}-${personnelNumber}.pdf`,
    folder: employee,
    author: pick(['Sofia Rossi', 'Marie Dubois'], n),
    daysAgo,
    values: {
      Employee: employee,
      'Personnel Number': personnelNumber,
      'Valid Until': new Date(now.getTime() + (365 - daysAgo) * day),
    },
    pages: [[form, employee, `Personnel number ${personnelNumber}`, 'Signed by the employee']],
  };
}

const expenses = ['Hotel', 'Train ticket', 'Fuel', 'Trade fair dinner', 'Parking'];

function expenseReceipt(n: number, now: Date): Paper {
  const employee = pick(employees, n * 3 + 1);
  const expense = pick(expenses, n);
  const daysAgo = n * 17 + 1;
  const date = new Date(now.getTime() - (daysAgo + 4) * day);
  // From 14.90 up to 254.89. For n = 1 it is 14.90 + 53.23 = 68.13.
  const amount = money(14.9 + ((n * 5323) % 24_000) / 100);
  return {
    contentType: 'Expense Receipt',
    title: `${expense}, ${employee}`,
    keywords: `${employee} travel`,
    fileName: `receipt-${dateText(date)}.jpg`,
    folder: employee,
    author: employee,
    daysAgo,
    values: {
      Employee: employee,
      'Gross Amount': amount,
      'Invoice Date': date,
      'Cost Centre': pick(costCentres, n + 2),
    },
    pages: [[expense, dateText(date), `Total ${amount.toFixed(2)}`, 'Thank you']],
  };
}

/**
 * The title with its folder, which must be one of those under Letters. "as const" keeps each entry
 * a pair, so that letter can take it apart with exact types.
 */
const letters = [
  ['Tax office, request for documents', 'Authorities'],
  ['Building insurance, new premium', 'Insurance'],
  ['Trade association, membership', 'Authorities'],
  ['Fleet insurance, claim settled', 'Insurance'],
  ['Town council, delivery zone', 'Authorities'],
] as const;

function letter(n: number, now: Date): Paper {
  const [title, folder] = pick(letters, n);
  const daysAgo = n * 23;
  const received = new Date(now.getTime() - daysAgo * day - 3_600_000);
  return {
    contentType: 'Letter',
    title: `${title} ${received.getUTCFullYear()}`,
    keywords: folder,
    fileName: `letter-${dateText(received)}.tif`,
    folder,
    author: 'Olivia Hart',
    daysAgo,
    values: { 'Received At': received },
    pages: [[title, `Received ${dateText(received)}`, 'Dear Sir or Madam,'], ['Yours faithfully']],
  };
}

/** About two years of paper, the newest of each kind first. */
export function createPapers(now: Date): Paper[] {
  // 202 papers, grouped by kind and not sorted by date across the kinds. Changing a count moves
  // the oldest date of that kind.
  return [
    ...many(70, (n) => invoice(n, now)),
    ...many(30, (n) => contract(n, now)),
    ...many(45, (n) => deliveryNote(n, now)),
    ...many(25, (n) => personnelForm(n, now)),
    ...many(20, (n) => expenseReceipt(n, now)),
    ...many(12, (n) => letter(n, now)),
  ];
}
