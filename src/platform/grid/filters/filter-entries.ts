/*
 * Finds out what users can choose from when they filter a column. filterEntriesOf tries the
 * sources in a fixed order: a custom list, true and false, the column's dropdown and at last the
 * values in the rows. Records and values from rows are listed once each, and toEntries turns items
 * into pairs of text and value. The result is undefined, not an empty list, where a column is to
 * have no list.
 */
import type { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { displayValue } from '../columns/cell-text';
import { holdsDates, isOfKind } from '../columns/column-setup';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import { gridStrings } from '../model/grid-strings';
import { readField } from '../rows/read-field';

/** A value to filter by, and what users read for it. */
export interface OxFilterEntry {
  text: string;
  value: unknown;
}

/** The items that a column with a list of its own is filtered by. */
export function getDataForFilterColumn(grid: OxGrid, column: OxGridColumn): readonly unknown[] {
  const { columnCustomData, valueField } = column.filterOptions ?? {};
  // Records are told apart by their valueField, so without one there is nothing to list.
  if (columnCustomData === 'distinct') {
    return valueField ? findRecords(grid.rows.held, column.title, valueField) : [];
  }
  return columnCustomData?.(grid, column) ?? [];
}

/** What users choose from to filter a column; nothing for one that is filtered by what they enter. */
export function filterEntriesOf(
  grid: OxGrid,
  column: OxGridColumn,
  intl: OxInternationalizationService,
): OxFilterEntry[] | undefined {
  const { filterOptions, dropDown, comboFilter } = column;
  // Comes before the check for booleans, so a custom list also replaces true and false.
  if (filterOptions?.customList) {
    const { textField, valueField, valueCustomListIsPrimitive } = filterOptions;
    const items = getDataForFilterColumn(grid, column);
    // Primitive items serve as both text and value. Records show their textField, or their
    // valueField if no other is named.
    return valueCustomListIsPrimitive
      ? toEntries(items)
      : toEntries(items, textField ?? valueField, valueField);
  }
  if (isOfKind(column, 'boolean')) {
    return [
      { text: gridStrings.isTrue, value: true },
      { text: gridStrings.isFalse, value: false },
    ];
  }
  // A column with filterOptions but no custom list skips its dropdown, and is listed only if the
  // last case below applies.
  if (dropDown && !filterOptions) {
    const { data, textField, valueField } = dropDown;
    // Records found in the rows go first, as they offer just what occurs there. If there are none,
    // the dropdown's own data serves, and if that is empty too, the plain values of the column.
    const records = valueField ? findRecords(grid.rows.held, column.title, valueField) : [];
    const items = records.length ? records : (data ?? []);
    return items.length
      ? toEntries(items, textField ?? valueField, valueField)
      : findValues(grid.rows.held, column, intl);
  }
  // Masked columns and those with dates get no list, even with comboFilter.
  const isListed = comboFilter && !column.masked && !holdsDates(column);
  return isListed ? findValues(grid.rows.held, column, intl) : undefined;
}

function toEntries(
  items: readonly unknown[],
  textField?: string,
  valueField?: string,
): OxFilterEntry[] {
  // An item that is no object, or is read without a field, stands for itself. With "name" and
  // "id", { id: 3, name: 'A' } gives the text "A" and the value 3, while a bare 3 gives "3" and 3.
  const read = (item: unknown, field: string | undefined) =>
    field && typeof item === 'object' ? (item as OxDataRow)[field] : item;
  return items.map((item) => ({
    text: String(read(item, textField) ?? ''),
    value: read(item, valueField),
  }));
}

/** The records that rows hold under a name, each one once. */
function findRecords(
  rows: readonly OxDataRow[],
  name: string | undefined,
  valueField: string,
): OxDataRow[] {
  // Keyed by valueField, so of two rows whose records have the id 3, the first one's record is
  // kept.
  const records = new Map<unknown, OxDataRow>();
  // Without a name, no row is looked at and the list is empty, which is why the name can be taken
  // for granted inside the loop.
  for (const row of name ? rows : []) {
    const record = row[name!];
    if (record && typeof record === 'object' && !records.has(record[valueField])) {
      records.set(record[valueField], record);
    }
  }
  return [...records.values()];
}

/** The values of a column, each one once, in the order of their texts. */
function findValues(
  rows: readonly OxDataRow[],
  column: OxGridColumn,
  intl: OxInternationalizationService,
): OxFilterEntry[] {
  // Keyed by value and not by text, so different values that read the same remain separate
  // entries.
  const entries = new Map<unknown, OxFilterEntry>();
  for (const row of rows) {
    const value = readField(row, column.field);
    // Null and undefined are left out, but false, 0 and an empty text are listed. The text is
    // worked out only for the first row with a value.
    if (!entries.has(value) && value !== undefined && value !== null) {
      entries.set(value, { text: String(displayValue(column, row, intl)), value });
    }
  }
  // Compares digits as numbers, so "Item 2" comes before "Item 10", by the rules of the user's
  // language. The function is bound to its collator and works on its own.
  const { compare } = new Intl.Collator(intl.localeId, { numeric: true });
  return [...entries.values()].sort((one, other) => compare(one.text, other.text));
}
