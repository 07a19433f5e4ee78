/*
 * Turns a filter, which may nest groups of conditions, into one function that tells whether a row
 * passes. Groups are built by recursion, and a condition becomes a test whose operator and wanted
 * value are settled when it is built, so later only the row's own value is read. Both sides are
 * normalised alike before they are compared.
 */
import { compareValues } from '@platform/data/criteria/criteria-sort';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridCondition, OxGridFilter } from '../model/grid-state';

/** Reads a row's value as the grid compares it. */
export type OxValueReader = (row: OxDataRow, field: string) => unknown;
type RowTest = (row: OxDataRow) => boolean;

/** The test whether a row passes a filter. Texts are compared without regard to case. */
export function createRowTest(filter: OxGridFilter, read: OxValueReader): RowTest {
  const tests = filter.filters.map((part) =>
    'filters' in part ? createRowTest(part, read) : createConditionTest(part, read),
  );
  // Without this, an empty 'or' group would let no row pass, since `some` is false for an empty
  // list.
  if (!tests.length) {
    return () => true;
  }
  return filter.logic === 'or'
    ? (row) => tests.some((test) => test(row))
    : (row) => tests.every((test) => test(row));
}

function createConditionTest(condition: OxGridCondition, read: OxValueReader): RowTest {
  const { field, operator } = condition;
  const wanted = comparable(condition.value);
  const test = (matches: (value: unknown) => boolean): RowTest => {
    return (row) => matches(comparable(read(row, field)));
  };
  // A blank on either side fails every order test, so even 'lte' between null and null is false.
  const testOrder = (matches: (order: number) => boolean) =>
    test((value) => !isBlank(value) && !isBlank(wanted) && matches(compareValues(value, wanted)));
  // Blanks count as empty text here, so a blank wanted value lets every row pass 'contains' and
  // none pass 'doesnotcontain'.
  const testText = (matches: (text: string, part: string) => boolean) =>
    test((value) => matches(String(value ?? ''), String(wanted ?? '')));
  switch (operator) {
    case 'eq':
      return test((value) => isEqual(value, wanted));
    case 'neq':
      return test((value) => !isEqual(value, wanted));
    case 'isnull':
      return test(isBlank);
    case 'isnotnull':
      return test((value) => !isBlank(value));
    // The comparison is strict: null is not '', so it fails 'isempty' and passes 'isnotempty'.
    case 'isempty':
      return test((value) => value === '');
    case 'isnotempty':
      return test((value) => value !== '');
    case 'lt':
      return testOrder((order) => order < 0);
    case 'lte':
      return testOrder((order) => order <= 0);
    case 'gt':
      return testOrder((order) => order > 0);
    case 'gte':
      return testOrder((order) => order >= 0);
    case 'contains':
      return testText((text, part) => text.includes(part));
    case 'doesnotcontain':
      return testText((text, part) => !text.includes(part));
    case 'startswith':
      return testText((text, part) => text.startsWith(part));
    case 'endswith':
      return testText((text, part) => text.endsWith(part));
  }
}

function comparable(value: unknown): unknown {
  // Two Date objects for the same moment are not ===, but their milliseconds are.
  if (value instanceof Date) {
    return value.getTime();
  }
  return typeof value === 'string' ? value.toLocaleLowerCase() : value;
}

function isBlank(value: unknown): boolean {
  return value === null || value === undefined;
}

/**
 * null and undefined equal each other, but neither equals '' or 0.
 */
function isEqual(value: unknown, wanted: unknown): boolean {
  return value === wanted || (isBlank(value) && isBlank(wanted));
}
