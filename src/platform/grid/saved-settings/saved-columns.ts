import type { OxGridColumn } from '../model/grid-column';

/** What refers to the page or belongs to the screen alone, and could not be stored. */
const unsavedNames = /template|internal|^dropdown$/i;

/** What a column gets back. Its title is the screen's, which may speak another language by now. */
const restoredFields = ['width', 'autoSize', 'hidden', 'locked', 'filter', 'filterable'] as const;

/** Copies of columns to be stored, numbered in the order in which they are given. */
export function copyColumns(columns: readonly OxGridColumn[]): OxGridColumn[] {
  return columns.map((column, orderIndex) => ({ ...copySavable(column), orderIndex }));
}

function copySavable<T extends object>(record: T): T {
  const fields = Object.entries(record)
    .filter(([name, value]) => !unsavedNames.test(name) && isSavable(value))
    .map(([name, value]) => [name, value?.constructor === Object ? copySavable(value) : value]);
  return Object.fromEntries(fields);
}

function isSavable(value: unknown): boolean {
  const isPrimitive = Object(value) !== value;
  return (
    isPrimitive || [Object, Array, Date].some((type) => (value as object).constructor === type)
  );
}

/**
 * Gives columns back what was saved of them, and returns them in the order of then. Those that are new
 * since keep their places.
 */
export function restoreColumns(
  columns: readonly OxGridColumn[],
  saved: readonly OxGridColumn[],
): OxGridColumn[] {
  const byField = new Map(columns.map((column) => [column.field, column]));
  const inOrder = saved
    .toSorted((one, other) => (one.orderIndex ?? 0) - (other.orderIndex ?? 0))
    .flatMap((savedColumn) => {
      const column = byField.get(savedColumn.field);
      byField.delete(savedColumn.field);
      if (!column) {
        return [];
      }
      for (const name of restoredFields) {
        Object.assign(column, { [name]: savedColumn[name] ?? column[name] });
      }
      if (savedColumn.groupOptions) {
        // Those of the screen may hold templates.
        column.groupOptions = { ...column.groupOptions, ...savedColumn.groupOptions };
      }
      return [column];
    });
  const result = orderSome(columns, inOrder);
  result.forEach((column, index) => (column.orderIndex = index));
  return result;
}

/** The list with some of its entries in another order. All others stay where they are. */
export function orderSome<T>(list: readonly T[], inOrder: readonly T[]): T[] {
  const ordered = new Set(inOrder);
  const result = [...inOrder];
  list.forEach((entry, index) => {
    if (!ordered.has(entry)) {
      result.splice(index, 0, entry);
    }
  });
  return result;
}
