/*
 * Lists papers with unusual content: many pages, a second file, finished envelopes, or pages
 * without pictures. Each entry spreads the common members first and then sets its own, so a later
 * member such as contentType replaces the common one.
 */
import type { Paper } from './paperwork.ts';

/**
 * Each machine is combined with each rule, one page apiece: five times five make the handbook's 25
 * pages, the first headed "Panel saw: before you start".
 */
const machines = ['Panel saw', 'Band saw', 'Planer', 'Spindle moulder', 'Wide-belt sander'];
const rules = ['Before you start', 'While it runs', 'Cleaning', 'Maintenance', 'In an emergency'];
/**
 * Each range heads 100 of the 600 pages in the parts list, so another range needs 100 pages more.
 * Page index 100 is the first for Chairs and lists parts 1801 to 1808.
 */
const ranges = ['Dining tables', 'Chairs', 'Shelves', 'Desks', 'Benches', 'Cabinets'];

// What no browser may run when it shows the text.
const oldShopPage = `<!doctype html>
<title>Alder & Finch, our old shop</title>
<h1 onclick="alert('Order')">Oak tables, now 10 % off</h1>
<script>document.title = 'This page has run a script';</script>
<img src="missing.png" onerror="document.body.textContent = 'This page has run a script'">`;

/**
 * The spread copies only the top level, so entries without values of their own share this one
 * empty object.
 */
const common = {
  contentType: 'Default',
  keywords: 'Handbook',
  folder: 'Letters',
  author: 'Marie Dubois',
  values: {},
};

/** Documents that ask more of a viewer than letters and invoices do. */
export const readingMatter: Paper[] = [
  {
    ...common,
    title: 'Safety handbook for the workshop',
    fileName: 'safety-handbook.pdf',
    daysAgo: 120,
    pages: machines.flatMap((machine) =>
      rules.map((rule) => [`${machine}: ${rule.toLowerCase()}`, 'Wear goggles and tie back hair.']),
    ),
  },
  {
    ...common,
    title: 'Spare parts of all ranges',
    fileName: 'spare-parts.pdf',
    daysAgo: 130,
    pages: Array.from({ length: 600 }, (_, n) => [
      ranges[Math.floor(n / 100)]!,
      ...Array.from({ length: 8 }, (_part, index) => `Part ${n * 8 + index + 1001}`),
    ]),
  },
  {
    ...common,
    title: 'Showroom, plan and opening hours',
    fileName: 'showroom-plan.pdf',
    daysAgo: 140,
    pages: [['Ground floor', 'Tables and chairs'], ['First floor', 'Offices'], ['Car park']],
    moreFiles: [
      { fileName: 'opening-hours.txt', pages: [['Monday to Friday 9 to 18', 'Saturday 9 to 13']] },
    ],
  },
  {
    ...common,
    contentType: 'Contract',
    title: 'Lease of the showroom, signed',
    fileName: 'lease.docx',
    folder: 'Customers',
    daysAgo: 150,
    values: { Customer: 'Stadtwerk Offices', 'Notice Period': 6 },
    pages: [['Lease', 'between Stadtwerk Offices and Alder & Finch Furniture'], ['Signatures']],
    envelopes: ['voided', 'completed'],
  },
  {
    ...common,
    title: 'House rules',
    fileName: 'house-rules.docx',
    daysAgo: 160,
    pages: [['Who leaves last turns off the lights and the dust extraction.']],
    isRendered: false,
  },
  {
    ...common,
    title: 'Front page of the old shop',
    fileName: 'old-shop.txt',
    daysAgo: 170,
    pages: [oldShopPage.split('\n')],
    isRendered: false,
  },
  {
    ...common,
    title: 'Notice for the door',
    fileName: 'door-notice.gif',
    daysAgo: 180,
    pages: [['Back in ten minutes']],
    isRendered: false,
  },
];
