import type { OxDataRow } from '@platform/data/tables/data-row';

/** What identifies a row: the value of its key field, or its position among the grid's rows. */
export type OxGridKey = string | number;

export enum OxGridSelectAllState {
  checked = 'checked',
  unchecked = 'unchecked',
  indeterminate = 'indeterminate',
}

export interface OxGridSelectable {
  enabled?: boolean;
  /** Whether only the check boxes choose rows. */
  checkboxOnly?: boolean;
  mode?: 'single' | 'multiple';
}

export interface OxGridSelectionOptions {
  /** Whether each row has a check box. */
  showCheckBox?: boolean;
  /** Whether a box above them chooses all rows. */
  showSelectAll?: boolean;
  /** The width of the column of check boxes, in pixels. */
  checkBoxWidth?: number;
  /** The field that identifies a row. Without it, the row's position does. */
  selectByField?: string;
  /** The keys of the chosen rows. The grid keeps them current; screens may change them in place. */
  selectedKeys?: OxGridKey[];
  /** The chosen rows that the grid knows. */
  selectedItems?: OxDataRow[];
  selectAllStatus?: OxGridSelectAllState;
  /** The most pages that "select all" takes of rows that the grid doesn't hold. */
  selectAllPagesToLoad?: number;
  /** Set once "select all" had to load rows. */
  refreshData?: boolean;
  /** The column of a view that tells whether all rows are chosen. */
  oxBindingSelectAll?: string;
}
