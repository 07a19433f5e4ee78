import { findEntryByStart } from '@platform/kit/list/list-navigation';
import type { OxTreeRow } from './tree-rows';

/** What a key does in a tree: it leads to another row, or opens or closes the row it was pressed on. */
export interface OxTreeKeyEffect {
  target?: OxTreeRow;
  toggles?: boolean;
}

/** What the key does on a row; nothing when it is no key of a tree. */
export function effectOfKey(
  key: string,
  row: OxTreeRow,
  rows: readonly OxTreeRow[],
  pageSize: number,
): OxTreeKeyEffect | undefined {
  const rowAt = (place: number) => rows[Math.max(0, Math.min(place, rows.length - 1))];
  switch (key) {
    case 'ArrowDown':
      return { target: rowAt(row.place + 1) };
    case 'ArrowUp':
      return { target: rowAt(row.place - 1) };
    case 'PageDown':
      return { target: rowAt(row.place + pageSize) };
    case 'PageUp':
      return { target: rowAt(row.place - pageSize) };
    case 'Home':
      return { target: rowAt(0) };
    case 'End':
      return { target: rowAt(rows.length - 1) };
    case 'ArrowRight':
      return row.isExpanded ? { target: rowAt(row.place + 1) } : { toggles: row.isExpandable };
    case 'ArrowLeft':
      return row.isExpanded ? { toggles: true } : { target: row.parent };
    default:
      return undefined;
  }
}

/** The next row, from the given one on, whose text begins with what was typed. */
export function findRowByText(
  typed: string,
  start: number,
  rows: readonly OxTreeRow[],
  textOf: (row: OxTreeRow) => string,
): OxTreeRow | undefined {
  const shape = { count: rows.length, pageSize: 1, isDisabled: () => false };
  return rows[findEntryByStart(typed, start, shape, (place) => textOf(rows[place]))];
}
