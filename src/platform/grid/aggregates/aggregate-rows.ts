/*
 * Computes the requested aggregates over a list of rows and returns them by field and then by
 * kind. Values are read through the given reader, and each kind then picks those it can use:
 * numbers for sum and average, numbers and dates for min and max, everything for count.
 */
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxValueReader } from '../rows/row-filter';

/** What can be computed of a column, in the order in which users choose. */
export const aggregateKinds = ['sum', 'average', 'min', 'max', 'count'] as const;

export type OxAggregateKind = (typeof aggregateKinds)[number];

/** What is to be computed of a field's values. */
export interface OxGridAggregate {
  field: string;
  aggregate: OxAggregateKind;
}

/** The values computed of one field. */
export type OxAggregateValues = Partial<Record<OxAggregateKind, unknown>>;

/** The values computed of each field. */
export type OxGridTotals = Record<string, OxAggregateValues>;

/** Computes sums and the like over rows. */
export function aggregateRows(
  rows: readonly OxDataRow[],
  aggregates: readonly OxGridAggregate[],
  read: OxValueReader,
): OxGridTotals {
  const totals: OxGridTotals = {};
  const valuesOf = new Map<string, unknown[]>();
  for (const { field, aggregate } of aggregates) {
    // Each field is read from the rows only once, however many kinds are wanted: sum and count of
    // one field share a single list.
    const values = valuesOf.get(field) ?? rows.map((row) => read(row, field));
    valuesOf.set(field, values);
    (totals[field] ??= {})[aggregate] = compute(aggregate, values);
  }
  return totals;
}

function compute(aggregate: OxAggregateKind, values: readonly unknown[]): unknown {
  switch (aggregate) {
    case 'count':
      return values.length;
    case 'sum':
      return sumOf(values.filter(isNumber));
    case 'average': {
      const numbers = values.filter(isNumber);
      // Without numbers the average is undefined, as dividing 0 by 0 would give NaN.
      return numbers.length ? sumOf(numbers) / numbers.length : undefined;
    }
    case 'min':
      // Starting from undefined makes the first usable value the lowest so far, and leaves
      // undefined for an empty list. For 4 and 1 it goes from undefined to 4 to 1.
      return values.filter(isOrdered).reduce(lower, undefined);
    case 'max':
      return values.filter(isOrdered).reduce(higher, undefined);
  }
}

type Ordered = number | Date;

function lower(one: Ordered | undefined, other: Ordered): Ordered {
  return one === undefined || other < one ? other : one;
}

function higher(one: Ordered | undefined, other: Ordered): Ordered {
  return one === undefined || other > one ? other : one;
}

function sumOf(numbers: readonly number[]): number {
  return numbers.reduce((sum, number) => sum + number, 0);
}

function isNumber(value: unknown): value is number {
  // Text such as '5' is not converted and so is left out.
  return typeof value === 'number' && !Number.isNaN(value);
}

function isOrdered(value: unknown): value is Ordered {
  return isNumber(value) || value instanceof Date;
}
