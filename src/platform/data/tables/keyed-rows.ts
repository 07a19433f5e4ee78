import { isNullOrUndefined } from '@platform/core/utils/types';
import type { OxDataRow } from './data-row';
import type { OxDataTable } from './data-table';
import type { OxTableChange } from './table-change';

/** Lists of key columns; a row matches when all keys of any one list are equal. */
export type OxKeySets = readonly (readonly string[])[];

/** Whether a replacement is announced; decided for each row when it is a function. */
export type OxSilent =
  boolean | ((rowIndex: number, oldRow: OxDataRow, newRow: OxDataRow) => boolean);

/**
 * What becomes of a row that came again: "overwrite" counts it as saved, "upsert" keeps what differs
 * as a change, "loadAccept" updates and then counts it as saved. Anything else leaves the table.
 */
export type OxLoadOption = 'overwrite' | 'upsert' | 'loadAccept';

export interface OxKeyComparison {
  tableDataValue: unknown;
  dataValue: unknown;
  keyName: string;
  keySet: readonly string[];
  tableRow: OxDataRow;
  dataRow: OxDataRow;
}

export interface OxKeyMatchOptions {
  caseSensitiveKeys?: boolean;
  caseSensitiveValues?: boolean;
  /** With false, key names are the rows' column names as they stand. */
  verifyColumnNames?: boolean;
  /** Decides whether two values are equal; without an answer they are compared as usual. */
  customMatch?: (comparison: OxKeyComparison) => boolean | undefined;
  /** Decides about rows that lack the keys. */
  matchFn?: (tableRow: OxDataRow, dataRow: OxDataRow) => boolean;
  /** A prepared map from key text to row index, and the key it was made for. */
  indexes?: Map<string, number>;
  indexField?: string;
  /** With false, a large batch is matched row by row as well. */
  useIndexes?: boolean;
}

export interface OxRowLoadInstruction {
  loadOption?: OxLoadOption;
  silent?: OxSilent;
  preventFocus?: boolean;
  onLoadComplete?: (row: OxDataRow, rowIndex: number, table: OxDataTable, added: boolean) => void;
  /** Whether `onLoadComplete` removed rows. */
  isDeleted?: boolean;
}

export interface OxBatchLoadOptions {
  /** All rows are new, which an empty table takes at once. */
  allRowsAdded?: boolean;
  matchOptions?: OxKeyMatchOptions;
  onDataRow: (row: OxDataRow, position: number) => OxRowLoadInstruction;
  /** Receives the last replacement of the batch, to announce the batch as one change. */
  onBatchLoadComplete?: (change: Partial<OxTableChange>) => void;
}

/** From this many rows on, a batch is matched through a map of keys. */
const manyRows = 11;

/** The index of the first row with the same keys, or -1. */
export function matchRowByKeys(
  dataRow: OxDataRow,
  keySets: OxKeySets,
  rows: readonly OxDataRow[],
  options: OxKeyMatchOptions = {},
): number {
  const { indexes, indexField } = options;
  if (indexes && indexField) {
    const value = valueOf(dataRow, indexField, options);
    // The table's own maps have the texts as they stand.
    const keys = [keyText(value, { caseSensitiveValues: true }), keyText(value, options)];
    return keys.map((key) => indexes.get(key ?? '')).find((index) => index !== undefined) ?? -1;
  }
  return rows.findIndex((tableRow) => isSameRow(tableRow, dataRow, keySets, options));
}

/** The index of the first row for each value of a key column. Rows without a value are left out. */
export function buildIndexes(
  rows: readonly OxDataRow[],
  column: string,
  options: OxKeyMatchOptions = {},
): Map<string, number> {
  const indexes = new Map<string, number>();
  rows.forEach((row, index) => {
    const key = keyText(valueOf(row, column, options), options);
    if (key !== undefined && !indexes.has(key)) {
      indexes.set(key, index);
    }
  });
  return indexes;
}

export function loadBatch(
  table: OxDataTable,
  rows: OxDataRow[] | undefined,
  keySets: OxKeySets,
  options: OxBatchLoadOptions,
): void {
  if (!rows) {
    return;
  }
  if (rows.length > 1 && options.allRowsAdded && !table.count) {
    table.load(rows, true);
    return;
  }
  const matchOptions = { ...options.matchOptions };
  const rebuildIndexes = () => {
    matchOptions.indexes = buildIndexes(table.data, matchOptions.indexField!, matchOptions);
  };
  if (canUseIndexes(table, rows, keySets, matchOptions)) {
    matchOptions.indexField = keySets[0][0];
    rebuildIndexes();
  }
  const collector: Partial<OxTableChange> = {};
  rows.forEach((row, position) => {
    const instruction = options.onDataRow(row, position);
    const count = table.count;
    const index = loadRow(table, row, keySets, instruction, matchOptions, collector);
    const added = table.count > count;
    if (matchOptions.indexes && added) {
      noteInserted(row, index, index === table.lastRowIndex, matchOptions);
    }
    if (instruction.loadOption && instruction.onLoadComplete) {
      instruction.onLoadComplete(row, index, table, added);
      if (instruction.isDeleted && matchOptions.indexes) {
        rebuildIndexes();
      }
    }
  });
  options.onBatchLoadComplete?.(collector);
}

/** Merges one row into the table and returns its index, or -1 when it isn't there. */
export function loadRow(
  table: OxDataTable,
  row: OxDataRow,
  keySets: OxKeySets,
  instruction: OxRowLoadInstruction,
  matchOptions?: OxKeyMatchOptions,
  collector?: Partial<OxTableChange>,
): number {
  const { loadOption, silent } = instruction;
  const preventFocus = instruction.preventFocus === true;
  let index = matchRowByKeys(row, keySets, table.data, matchOptions);
  if (loadOption !== 'overwrite' && loadOption !== 'upsert' && loadOption !== 'loadAccept') {
    return index;
  }
  if (index >= 0) {
    replaceWhereDifferent(table, index, row, silent, collector);
  } else {
    const place =
      loadOption === 'overwrite' ? takeBackDeletion(table, row, keySets, matchOptions) : -1;
    index = table.addRow(row, false, place < 0 ? undefined : place, preventFocus) ?? -1;
  }
  if (loadOption !== 'upsert') {
    table.acceptDataRowChanges(index);
  }
  return index;
}

function replaceWhereDifferent(
  table: OxDataTable,
  index: number,
  row: OxDataRow,
  silent: OxSilent | undefined,
  collector: Partial<OxTableChange> | undefined,
): void {
  if (table.hasDataRowPropertyChanges(row, table.dataRow(index))) {
    table.replaceRecord(index, row, { silent, collector });
  }
}

/** Forgets the deletion of the same row, and tells where the row stood; -1 when none was deleted. */
function takeBackDeletion(
  table: OxDataTable,
  row: OxDataRow,
  keySets: OxKeySets,
  matchOptions: OxKeyMatchOptions = {},
): number {
  const deletedRow = matchRowByKeys(row, keySets, table.deletedRows(true), {
    ...matchOptions,
    indexes: undefined,
  });
  return deletedRow < 0 ? -1 : table.acceptDataRowChanges(deletedRow, true);
}

function canUseIndexes(
  table: OxDataTable,
  rows: readonly OxDataRow[],
  keySets: OxKeySets,
  options: OxKeyMatchOptions,
): boolean {
  return (
    options.useIndexes !== false &&
    !options.customMatch &&
    !options.matchFn &&
    rows.length >= manyRows &&
    table.count >= manyRows &&
    keySets.length === 1 &&
    keySets[0].length === 1
  );
}

/** Moves the rows behind an inserted one in the map of keys, and adds that one. */
function noteInserted(
  row: OxDataRow,
  index: number,
  isLast: boolean,
  options: OxKeyMatchOptions,
): void {
  const indexes = options.indexes!;
  for (const [key, place] of isLast ? [] : indexes) {
    if (place >= index) {
      indexes.set(key, place + 1);
    }
  }
  const key = keyText(valueOf(row, options.indexField!, options), options);
  if (key !== undefined) {
    indexes.set(key, index);
  }
}

function isSameRow(
  tableRow: OxDataRow,
  dataRow: OxDataRow,
  keySets: OxKeySets,
  options: OxKeyMatchOptions,
): boolean {
  const matches = keySets.some(
    (keySet) =>
      keySet.length > 0 &&
      keySet.every((keyName) => {
        const tableColumn = columnOf(tableRow, keyName, options);
        const dataColumn = columnOf(dataRow, keyName, options);
        if (tableColumn === undefined || dataColumn === undefined) {
          return false;
        }
        const tableDataValue = tableRow[tableColumn];
        const dataValue = dataRow[dataColumn];
        const comparison = { tableDataValue, dataValue, keyName, keySet, tableRow, dataRow };
        const key = keyText(dataValue, options);
        return (
          options.customMatch?.(comparison) ??
          (key !== undefined && key === keyText(tableDataValue, options))
        );
      }),
  );
  if (matches || !options.matchFn) {
    return matches;
  }
  const firstKey = keySets[keySets.length - 1]?.[0];
  const lacksKey =
    firstKey !== undefined &&
    !(columnOf(tableRow, firstKey, options) && columnOf(dataRow, firstKey, options));
  return lacksKey && options.matchFn(tableRow, dataRow);
}

function valueOf(row: OxDataRow, keyName: string, options: OxKeyMatchOptions): unknown {
  const column = columnOf(row, keyName, options);
  return column === undefined ? undefined : row[column];
}

/** The row's own spelling of a key, or nothing when it has no such column. */
function columnOf(
  row: OxDataRow,
  keyName: string,
  { caseSensitiveKeys, verifyColumnNames }: OxKeyMatchOptions,
): string | undefined {
  if (Object.hasOwn(row, keyName)) {
    return keyName;
  }
  const wanted = keyName.toLowerCase();
  return caseSensitiveKeys || verifyColumnNames === false
    ? undefined
    : Object.keys(row).find((column) => column.toLowerCase() === wanted);
}

/** The text by which key values are compared; an absent value equals nothing, not even another one. */
function keyText(value: unknown, options: OxKeyMatchOptions): string | undefined {
  if (isNullOrUndefined(value)) {
    return undefined;
  }
  return options.caseSensitiveValues ? String(value) : String(value).toLowerCase();
}
