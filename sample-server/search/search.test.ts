/*
 * Checks search by working out each expected result a second time, straight from the stored
 * documents. The tests share one company and one user, built once when the module loads, and the
 * values of a few known documents become the criteria. A case pairs a request with a predicate
 * over the stored documents, and the ids that search returns must be those the predicate picks.
 * Two further tests cover input that must be refused, and the order of rows across pages.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { createCompany } from '../company/company.ts';
import { isRequested } from '../company/approvals.ts';
import type { StoredDocument } from '../company/documents.ts';
import { valueOf } from '../company/field-values.ts';
import { databaseFields } from '../company/fields.ts';
import { byName, folders, inboxes } from '../company/places.ts';
import { searchOperators, type FieldedCriterion } from '../company/searches.ts';
import { isActive } from '../company/workflow-documents.ts';
import { toJson } from '../protocol.ts';
import { search, type SearchRequest } from './search.ts';

/**
 * Built once for all tests here, which read it and do not change it. The cases below take their
 * values from its documents, so they must be made after it.
 */
const company = createCompany(400);
const anna = company.findUser('anna.keller')!;
/**
 * Approvals and workflow steps can be given to a role as well as to a user, so the predicates for
 * waiting work compare with the user's own id and those of the user's roles.
 */
const annaIds = [anna.record.Id, ...anna.record.RoleMembership];
const day = 86_400_000;

/**
 * Looks a field up by the name shown to users but sends its ActualName, as search expects. A
 * misspelt field name makes the destructuring throw while the module loads, before a test runs.
 */
function criterion(
  fieldName: string,
  operator: keyof typeof searchOperators,
  DatabaseFieldValue = '',
): FieldedCriterion {
  const { ActualName } = databaseFields.find(({ DisplayName }) => DisplayName === fieldName)!;
  const SearchOperator = searchOperators[operator];
  return { DatabaseField: ActualName, SearchOperator, DatabaseFieldValue };
}

function where(...criteria: Parameters<typeof criterion>): SearchRequest {
  return { FieldedCriteria: [criterion(...criteria)] };
}

/** The value of a custom field; each case knows its type. */
function valueIn({ Version }: StoredDocument, fieldName: string): any {
  // A document without the field gives undefined, and the predicates count on that: undefined >=
  // 970 is false, so the document is not wanted, while undefined !== 7 is true, so DoesNotEqual
  // must find it.
  const found = Version.CustomFieldValues.find((value) => value.CustomFieldName === fieldName);
  return found && valueOf(found);
}

/** All that a document says. */
function textOf({ ContentItems, Pages, Version }: StoredDocument): string {
  const { Title, Keywords, CustomFieldValues } = Version;
  const values = CustomFieldValues.map(({ DisplayValue }) => DisplayValue);
  const pages = Pages.map(({ Text }) => Text);
  return [Title, Keywords, ContentItems[0]!.FileName, ...values, ...pages].join('\n');
}

/** The first moment of a day in a zone an hour east of Greenwich, as a client there sends it. */
function startOf(date: Date): Date {
  // The day is the one in UTC, but its start lies an hour earlier: a date on 2025-03-04 becomes
  // 2025-03-03T23:00:00Z. A search that took the UTC day of this moment would be one day off.
  return new Date(`${date.toISOString().slice(0, 10)}T00:00:00+01:00`);
}

const [invoice] = company.documents as [StoredDocument];
/**
 * The first document with a shipment number. Its case expects this document alone, so the number
 * must not occur twice in the company.
 */
const delivery = company.documents.find((stored) => valueIn(stored, 'Shipment Number'))!;
const shipment = valueIn(delivery, 'Shipment Number');
/**
 * Written by toJson, as a value travels in the protocol, so that the criterion has the digits a
 * client would send back.
 */
const exchangeRate = toJson(valueIn(invoice, 'Exchange Rate'));
const invoiceDay = startOf(valueIn(invoice, 'Invoice Date'));
/**
 * Seven days of 86,400,000 ms before the start of the invoice day. The After case adds one more
 * day to it, because a document dated on the named day is not after it.
 */
const weekBefore = new Date(invoiceDay.getTime() - 7 * day);
/**
 * One second before the invoice day begins. A range up to invoiceDay takes in that whole day,
 * though the invoice's own date lies at least an hour after that moment; a range up to this end
 * must leave the invoice out.
 */
const endOfWeekBefore = new Date(weekBefore.getTime() + 7 * day - 1000);
const created = startOf(invoice.Document.CreatedOn);
const customers = byName(folders, 'Customers').Id;
const incomingMail = byName(inboxes, 'Incoming Mail').Id;

/**
 * Each predicate states the meaning of its request without using the search code. In the second
 * case "*dustri" asks for a word that ends so, which "Industries" does not, and the predicate
 * therefore leaves it out. A dash alone, as in "f*ngs - ", restricts nothing. Concatenation 2
 * joins a criterion to the one before it with "or", and " - " as a date asks for documents without
 * one.
 */
const cases: [SearchRequest, (stored: StoredDocument) => unknown][] = [
  [
    { TextCriteria: 'elmwood SUPPLY' },
    (stored) => /\belmwood\b/i.test(textOf(stored)) && /\bsupply\b/i.test(textOf(stored)),
  ],
  [
    { TextCriteria: '"cafe morgenrot" OR kestr* OR *dustri' },
    (stored) => /Café Morgenrot|\bKestr/.test(textOf(stored)),
  ],
  [{ TextCriteria: 'f*ngs - ' }, (stored) => /\bf\w*ngs\b/i.test(textOf(stored))],

  [where('Title', 'Contains', 'NVOIC'), ({ Version }) => /nvoic/i.test(Version.Title)],
  [
    where('Supplier', 'Equals', 'kestrel'),
    (stored) => /^Kestrel/.test(valueIn(stored, 'Supplier')),
  ],
  [
    { ...where('Keywords', 'Equals', 'anna keller'), WholeStringMatch: true },
    ({ Version }) => Version.Keywords === 'Anna Keller',
  ],
  [where('Customer', 'Between', 'A - E'), (stored) => /^[A-E]/.test(valueIn(stored, 'Customer'))],
  [where('Keywords', 'HasNoValue'), ({ Version }) => !Version.Keywords],
  [where('Paid', 'Equals', 'False'), (stored) => valueIn(stored, 'Paid') === false],

  [
    where('Net Amount', 'GreaterThanOrEqualTo', '970'),
    (stored) => valueIn(stored, 'Net Amount') >= 970,
  ],
  [where('Pallets', 'LessThanOrEqualTo', '4'), (stored) => valueIn(stored, 'Pallets') <= 4],
  [
    where('Weight', 'Between', '184.5 - 900'),
    (stored) => valueIn(stored, 'Weight') >= 184.5 && valueIn(stored, 'Weight') <= 900,
  ],
  [where('Shipment Number', 'Equals', String(shipment)), (stored) => stored === delivery],
  [where('Exchange Rate', 'Equals', exchangeRate), (stored) => stored === invoice],
  [where('Pallets', 'DoesNotEqual', '7'), (stored) => valueIn(stored, 'Pallets') !== 7],

  [
    where('Created', 'Before', created.toISOString()),
    ({ Document }) => Document.CreatedOn < created,
  ],
  [
    where('Created', 'Today', `${created.toISOString()} - ${new Date().toISOString()}`),
    ({ Document }) => Document.CreatedOn >= created,
  ],
  [
    where('Invoice Date', 'Equals', invoiceDay.toISOString()),
    (stored) => +valueIn(stored, 'Invoice Date') === +valueIn(invoice, 'Invoice Date'),
  ],
  [
    where('Invoice Date', 'After', weekBefore.toISOString()),
    (stored) => valueIn(stored, 'Invoice Date') > +weekBefore + day,
  ],
  [
    where('Invoice Date', 'Between', `${weekBefore.toISOString()} - ${invoiceDay.toISOString()}`),
    (stored) =>
      valueIn(stored, 'Invoice Date') > weekBefore &&
      valueIn(stored, 'Invoice Date') <= valueIn(invoice, 'Invoice Date'),
  ],
  [
    where(
      'Invoice Date',
      'Between',
      `${weekBefore.toISOString()} - ${endOfWeekBefore.toISOString()}`,
    ),
    (stored) =>
      valueIn(stored, 'Invoice Date') > weekBefore &&
      valueIn(stored, 'Invoice Date') < endOfWeekBefore,
  ],
  [where('Modified', 'Equals', ' - '), ({ Document }) => !Document.ModifiedOn],

  [
    {
      FieldedCriteria: [
        criterion('Content Type', 'Equals', invoice.Document.ContentTypeId),
        { ...criterion('Pallets', 'Equals', '7'), Concatenation: 2 },
      ],
    },
    (stored) => stored.Document.ContentTypeName === 'Invoice' || valueIn(stored, 'Pallets') === 7,
  ],
  [{ InboxId: incomingMail }, ({ Inbox }) => Inbox?.Id === incomingMail],
  [{ FolderId: customers }, ({ Folders }) => Folders[0]?.Id === customers],
  [
    { FolderId: customers, IncludeSubFolders: true },
    ({ Folders: [folder] }) =>
      folder && (folder.Id === customers || byName(folders, folder.Name).ParentId === customers),
  ],
  [
    { PredefinedSearch: 1, IncludeDocuments: false },
    ({ Approvals }) =>
      Approvals.some((approval) => isRequested(approval) && annaIds.includes(approval.UserId)),
  ],
  [
    { PredefinedSearch: 2, IncludeDocuments: false },
    ({ WFDocument }) => isActive(WFDocument) && annaIds.includes(WFDocument.AssigneeId),
  ],
];

test('a search finds all that it asks for, and nothing else', () => {
  for (const [request, isWanted] of cases) {
    const name = JSON.stringify(request);
    // The request is spread last so that a case can switch IncludeDocuments off. The two searches
    // for waiting work do so and must still find their documents.
    const { Results, Total } = search(company, anna, { IncludeDocuments: true, ...request });
    const wanted = company.documents.filter(isWanted).map(({ Document }) => Document.Id);
    // A predicate that picks nothing or everything would prove little, so each case has to divide
    // the company.
    assert.ok(wanted.length > 0 && wanted.length < company.documents.length, name);
    // Both sides are sorted because this test is about which documents are found. Without SortBy
    // the rows come by their modified date.
    assert.deepEqual(Results.map(({ Id }) => Id).sort(), wanted.sort(), name);
    assert.equal(Total, wanted.length, name);
  }
});

test('what a search cannot read is refused by name', () => {
  // The pattern looks for the refused input or its field or operator in the message, so a general
  // error is not enough. An empty text is no date, although " - " is accepted with Equals in the
  // cases above.
  const refusals: [SearchRequest, RegExp][] = [
    [where('Created', 'Equals', '3/4/2025'), /"3\/4\/2025"/],
    [where('Created', 'Equals', ''), /date ""/],
    [where('Created', 'Month', ' - '), /Month/],
    [where('Invoice Date', 'Between', 'March 4, 2025 - March 5, 2025'), /March 4/],
    [where('Net Amount', 'Equals', '12,5'), /"12,5"/],
    [where('Title', 'Before', 'a'), /Title/],
    [{ FieldedCriteria: [{ DatabaseField: 'colour' }] }, /"colour"/],
    [{ SortBy: 'colour' }, /"colour"/],
  ];
  for (const [request, message] of refusals) {
    // These requests include no kind of entry, so the refusal must not depend on finding something
    // to compare.
    assert.throws(() => search(company, anna, request), message, JSON.stringify(request));
  }
});

test('pages continue each other in the order asked for, with empty values last', () => {
  const kinds = { IncludeDocuments: true, IncludeFolders: true, IncludePackages: true };
  // In ascending order. "Á" has a higher character code than "F" (193 against 70), so the first
  // place shows that accents do not count in sorting.
  const firstWords = ['Árajánlat', 'Fuel', 'Purchase', 'Suppliers'];
  for (const SortOrder of ['asc', 'desc']) {
    const request = { ...kinds, SortBy: 'title', SortOrder, MaxRows: 300 };
    // Two pages of 300 rows, starting at 0 and at 300. Their joined length must equal Total, so
    // the company may hold no more than 600 entries of these kinds.
    const pages = [0, 300].map((Start) => search(company, anna, { ...request, Start }));
    const titles = pages.flatMap(({ Results }) => Results.map(({ Title }) => Title));
    assert.equal(titles.length, pages[0]!.Total);
    assert.equal(titles.at(-1), '');
    // Orders the words by the position of the first title that begins with each. A descending
    // search gives them backwards, and they are reversed again before the comparison.
    const order = firstWords.toSorted(
      (a, b) =>
        titles.findIndex((title) => title.startsWith(a)) -
        titles.findIndex((title) => title.startsWith(b)),
    );
    assert.deepEqual(SortOrder === 'asc' ? order : order.reverse(), firstWords);
  }
});
