import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxGridColumn } from '../model/grid-column';

/** What becomes of a pasted line. */
export type OxGridPasteMode =
  /** A new row gets its values, column by column. */
  | 'pasteInsertEachColumn'
  /** A row that is there gets its values, column by column. */
  | 'pasteUpdateEachColumn'
  /** The row's record is exchanged for a copy with the values, which keeps its keys. */
  | 'replace'
  /** The same for the row that has the line's keys. */
  | 'update'
  /** The line, which must be complete, becomes a new row unless one has its keys. */
  | 'new';

export interface OxGridPasteOptions {
  /** The line: cells that tabulators separate. */
  row: string;
  dataview: OxDataView;
  mode: OxGridPasteMode;
  /** The index of the row that is meant; -1 to find it by the line's keys. */
  currentRowIndex: number;
  /** The rows that the index counts, where the grid shows them in another order than the view. */
  displayData?: readonly OxDataRow[];
  /** The field of a column that names its kind where `editor` doesn't, such as "erpEditor". */
  editor?: string;
  /** Whether no row is added. */
  skipInsert?: boolean;
  /** Whether an added row doesn't become the current one. */
  keepsCurrentRow?: boolean;
  /** Whether an added row comes with its values at once, and its keys are not written again. */
  insertSkipFocus?: boolean;
  /** The columns in the order of the cells, where it isn't that of their `orderIndex`. */
  columns?: readonly OxGridColumn[];
}

/** Something wrong with a line, and the titles of the columns concerned. */
export interface OxGridPasteError {
  description: string;
  columns: string[];
}

/** A line in typed values. */
export interface OxGridPasteRow {
  /** What the line says; cells that can't be read are missing. */
  sourceRow: OxDataRow;
  /** What the columns hold in a new row. */
  defaultRow: OxDataRow;
  /** The columns that the line says something of. */
  columns: OxGridColumn[];
  errors: OxGridPasteError[];
  /** Whether the line was copied from a chosen row, in a grid with check boxes. */
  isSelected?: boolean;
}

export interface OxGridPasteResult {
  /** Whether there was a row for the line. */
  result: boolean;
  errors: OxGridPasteError[];
  dataItem?: OxDataRow;
  isSelected?: boolean;
}

/** Notes an error, once for all columns that have it. */
export function addPasteError(
  errors: OxGridPasteError[],
  description: string,
  ...columns: string[]
): void {
  const known = errors.find((error) => error.description === description);
  if (known) {
    known.columns.push(...columns.filter((column) => !known.columns.includes(column)));
  } else {
    errors.push({ description, columns });
  }
}

/** What a column holds in a row that nobody has filled in. */
export function defaultOfKind(kind: string | undefined): unknown {
  switch (kind) {
    case 'numeric':
    case 'number':
    case 'curr':
      return 0;
    case 'boolean':
      return false;
    case 'date':
    case 'datetime':
    case 'customdatetime':
      return new Date();
    default:
      return '';
  }
}
