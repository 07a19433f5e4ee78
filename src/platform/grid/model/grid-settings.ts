import type { OxBoundItem } from '@platform/data/binding/binding-component-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridColumn } from './grid-column';
import { OxGridSelectAllState } from './grid-selection-options';
import type { OxGridKey } from './grid-selection-options';
import type { OxGridDataState, OxGridFilter } from './grid-state';

/** What the grid knows of itself at run time; screens read it through the model's `componentInstance`. */
export interface OxGridSettings {
  /** The current row, and its place among the rows shown; -1 for none. */
  currentDataItem?: OxDataRow | null;
  currentRowIndex: number;
  /** How many rows a page has. */
  pageSize: number;
  /** The first row of the page. */
  skip?: number;
  filter?: OxGridFilter;
  currentState?: OxGridDataState;
  selectedKeys: OxGridKey[];
  selectedItems: OxDataRow[];
  selectAll: {
    state: OxGridSelectAllState;
    isSelectingAll: boolean;
    /** One item, bound to the column that tells whether all rows are chosen. */
    data: [OxBoundItem];
  };
  /** The column whose values are the selection. */
  selectorCol?: OxGridColumn;
  /** Whether an application chooses the rows itself when that column changes. */
  selectAllBindingHasEvents?: boolean;
  /** Whether the column headers offer help. */
  inHelpMode: boolean;
}

/** The page size of a grid without pages. */
export const unlimitedPageSize = 100_000;

export function createGridSettings(): OxGridSettings {
  return {
    currentRowIndex: 0,
    pageSize: unlimitedPageSize,
    selectedKeys: [],
    selectedItems: [],
    selectAll: { state: OxGridSelectAllState.unchecked, isSelectingAll: false, data: [{}] },
    inHelpMode: false,
  };
}
