import type { Value } from './field-values.ts';
import type { Paper } from './paperwork.ts';
import { newSupplier } from './partners.ts';
import { byName } from './places.ts';
import { workflows } from './workflows.ts';

const day = 86_400_000;

// Scanners name files by the date, and people paste whatever they have.
const offers: [title: string, net: number, more?: Record<string, Value>][] = [
  ['2024-05-01', 100, { Remark: 'By phone\nConfirmed on Monday' }],
  ['Offer "Elm & Birch"\nsecond round', 1_000_000],
  ['3/4/2024', 1234.5],
  ['2024-05-01T10:00:00Z', 20],
  ['Sawn boards, price list', 9],
];

/**
 * A tender as companies have it: titles that look like dates, texts of several lines, several dates in
 * one field, a field that the content type lacks, and a workflow with each step for the same person,
 * Lukas Brandt.
 */
export function createOffers(now: Date): Paper[] {
  return offers.map(([title, net, more], n) => ({
    contentType: 'Quotation',
    title,
    keywords: newSupplier,
    fileName: `scan-${n + 1}.pdf`,
    author: 'Lukas Brandt',
    daysAgo: 53 + n,
    workflowId: byName(workflows, 'Supplier Check').Id,
    workflowStep: 0,
    values: {
      Supplier: newSupplier,
      'Net Amount': net,
      'Delivery Terms': 'Free to the door\nUnloading by the carrier',
      'Delivery Dates': [14, 28].map((days) => new Date(now.getTime() + days * day)),
      ...more,
    },
    pages: [[newSupplier, title, `Net ${net.toFixed(2)}`]],
  }));
}
