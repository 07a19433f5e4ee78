import type { OxPropertyEditorType } from '@platform/core/enums/control-enums';
import { OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import type { OxDataRow } from './data-row';
import type { OxTrackedTable } from './tracked-table';

/** Which numbers a column takes. */
export interface OxColumnNumberFormat {
  decimals?: number;
  min?: number;
  max?: number;
}

/** What is known of a column beside its values. */
export interface OxColumnMeta {
  name?: string;
  caption?: string;
  isKeyField?: boolean;
  hidden?: boolean;
  /** Whether users may change the column's values in a grid. */
  updatable?: boolean;
  required?: boolean;
  maxLength?: number;
  numberFormat?: OxColumnNumberFormat;
  /** The kind of values, which decides how they are edited. */
  editor?: OxPropertyEditorType;
  // Grids and controls keep settings of their own here.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  [setting: string]: any;
}

export interface OxTableMeta {
  columns: Record<string, OxColumnMeta>;
}

export interface OxDataTableOptions {
  /** Remember what the rows looked like and what happened to them since the last commit. */
  trackChanges?: boolean;
  /** Write the state of each changed row into its field "RowMod". */
  rowMod?: boolean;
  metaTable?: OxTableMeta;
  loadingIndicator?: boolean;
  [option: string]: unknown;
}

/** Why a table changed, as far as the views over it behave differently for it. */
export interface OxTableChangeContext {
  /** The view through which the change was made. */
  dataviewId?: string;
  setCurrentRow?: boolean;
  /** Whether a load also tells the listeners of row changes. */
  rowChangeOnViewLoad?: boolean;
  /** The change is part of removing rows without recording them as deleted. */
  isClearOperation?: boolean;
  /** The record that was current before a load stays current. */
  keepCurrentRow?: boolean;
}

/** Anything that happened to the rows of a table. */
export interface OxTableChange {
  action: OxDataTableChangeKind;
  data: OxDataRow[];
  changedData: OxDataRow[];
  changedIndexes: number[];
  columnChange?: OxColumnChange;
  /** The records that were replaced by the changed ones. */
  replacedData: OxDataRow[];
  table: OxTrackedTable;
  preventFocus?: boolean;
  context?: OxTableChangeContext;
}

/** A column value that was written, or that someone asks to write. */
export interface OxColumnChange {
  column: string;
  /** The table index of the row. */
  row: number;
  value: unknown;
  oldValue?: unknown;
  /** The value at the last commit, when the row differs from it. */
  origValue?: unknown;
  dataTable?: OxTrackedTable;
  cancelled: boolean;
  /** Handed through unchanged from whoever asked for the write. */
  context?: unknown;
  /** Whether another write was waiting for its handlers when this one was asked for. */
  prevChangeInProgress?: boolean;
}

/** Whether rows went, so that the rows that belong to them go, too. */
export function isRemoval({ action, context }: OxTableChange): boolean {
  return (
    action === OxDataTableChangeKind.delete ||
    action === OxDataTableChangeKind.clear ||
    (action === OxDataTableChangeKind.load && context?.isClearOperation === true)
  );
}
