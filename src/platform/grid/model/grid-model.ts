import type { TemplateRef } from '@angular/core';
import type { Observable } from 'rxjs';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import type { OxContextMenuModel } from '@platform/components/menu/context-menu';
import type { OxPopoverModel } from '@platform/components/tooltip/popover';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxButtonGroupModel } from '@platform/inputs/button-group/button-group';
import type { OxActionsModel } from '@platform/shell/actions/action-items';
import type { OxGrid } from '../grid';
import type { OxGridDataLoader } from '../rows/grid-data-loader';
import type { OxAggregateFormatter, OxGridColumn } from './grid-column';
import type { OxGridEditOptions } from './grid-editing-options';
import type { OxGridExportExcelOptions, OxGridExportPdfOptions } from './grid-export-options';
import type { OxGridSelectable, OxGridSelectionOptions } from './grid-selection-options';
import type {
  OxGridDataState,
  OxGridFilter,
  OxGridGroupKey,
  OxGridGrouping,
  OxGridPage,
  OxGridSort,
} from './grid-state';
import type { OxGridSavedSettings } from './saved-settings';

export type OxGridLoaderFunction = (grid: OxGrid, state: OxGridDataState) => Observable<OxGridPage>;

/** What a callback of the grid receives. */
export type OxGridEventArgs<TEvent = unknown> = OxComponentEventArgs<OxGridModel, TEvent>;

/** The payload of a cell click. */
export interface OxGridCellClick {
  dataItem: OxDataRow;
  /** The row's place among all rows shown. */
  rowIndex: number;
  /** The column's place among the columns shown. */
  columnIndex: number;
  column: OxGridShownColumn;
  isEdited: boolean;
  /** The row's index in the data view of a bound grid. */
  dataRowIndex?: number;
  originalEvent?: Event;
}

/** A column as it is shown. */
export interface OxGridShownColumn {
  field?: string;
  title: string;
  width?: number;
  locked: boolean;
  /** The record that describes the column. */
  oxGridColumn: OxGridColumn;
}

export interface OxGridColumnResize {
  column: OxGridShownColumn;
  oldWidth: number;
  newWidth: number;
}

/** Both indexes count the columns shown, without the one of the check boxes. */
export interface OxGridColumnReorder {
  column: OxGridShownColumn;
  oldIndex: number;
  newIndex: number;
}

/** Where the rows come from. */
interface OxGridSource {
  /** The rows. A bound grid keeps those of its view here. */
  data?: OxDataRow[];
  /** A binding whose boolean values switch the loading sign. */
  oxBindingLoading?: string;
  /** Delivers the rows part by part. */
  loader?: OxGridLoaderFunction | OxGridDataLoader;
  /** How many rows the loader has. The grid writes it. */
  totalRows?: number;
  /** Tells "select all" how many rows there are, if that may be more than the loader has. */
  totalRowsLoader?: () => Observable<number>;
  loadingIndicator?: boolean | ((grid: OxGrid) => boolean);
  /** Shown in place of the text for an empty grid while it loads. */
  loadingTextNoRecords?: string;
}

interface OxGridLayout {
  title?: string;
  /** False for a grid without column headers. */
  header?: boolean;
  /** In pixels. */
  width?: number;
  /** In pixels, the title included. */
  height?: number;
  styles?: Record<string, string>;
  /** "container" lets the grid fill its container. */
  autoSize?: string;
  /** Whether all columns are made as wide as their content at the start. */
  autoSizeColumns?: boolean;
  rowHeight?: number;
  /** A class for a grid that doesn't scroll virtually. */
  fixedRowHeight?: string;
  /** Gives each column without a width one that suits many columns. */
  virtualColumns?: boolean;
  /** The most columns that are drawn. */
  maxColumns?: number;
  columnsHidden?: { field: string }[];
  /** The exceptions to `columnsHidden`. */
  columnsHiddenOverride?: { field: string }[];
  toolbarTemplate?: TemplateRef<unknown>;
  /** Buttons above the rows, before what `toolbarTemplate` draws. */
  toolbarButtonGroup?: OxButtonGroupModel;
  /** Shown beside the grid while `showPopover` is set. */
  popoverModel?: OxPopoverModel;
  showPopover?: boolean;
  /** Draws what a row shows below itself once it is opened. */
  detailTemplate?: TemplateRef<OxGridDetailContext>;
  /** In pixels, for a virtual grid; without it the content decides. */
  detailRowHeight?: number;
  /** A column before the others to press on rows, where there are no check boxes. */
  selectorColumn?: boolean;
  /** Whether the current row is marked; always so in a bound grid. */
  displayCurrentRow?: boolean;
}

interface OxGridArrangement {
  pageable?: boolean;
  pageSize?: number;
  /** A virtual grid fills its parent. One with very many rows is always virtual. */
  scrollable?: 'none' | 'scrollable' | 'virtual';
  /** Whether the arrow keys move from cell to cell. */
  navigable?: boolean;
  sortable?: boolean;
  sort?: OxGridSort[];
  /** True for a row of filters below the column headers, "menu" for filters in their menus. */
  filterable?: boolean | 'menu';
  /** Whether the filters of a grid that is `filterable` are out of sight. */
  hideFilterRow?: boolean;
  /** The filter that the grid begins with. */
  savedFilter?: OxGridFilter;
  groupable?: boolean;
  group?: OxGridGrouping[];
  /** Whether users can't change the grouping of a grid that is `groupable`. */
  hideGroupRow?: boolean;
  /** False closes all groups until the user opens some. */
  groupsInitiallyExpanded?: boolean;
  /** The open groups, once the user has opened or closed any. */
  expandedGroupRowsKey?: OxGridGroupKey[];
  resizable?: boolean;
  reorderable?: boolean;
  /**
   * What the menus in the column headers offer: to lock a column, and to filter by it. Users sort by the
   * headers themselves, and choose columns in a panel.
   */
  columnMenu?: { lock?: boolean; filter?: boolean; sort?: boolean; columnChooser?: boolean };
  /** Whether the menus in the column headers offer a filter, whatever `columnMenu` says. */
  enableAdvanceFilter?: boolean;
  /**
   * Lets users put the rows in order. The values of the order column stay with the places; a bound grid
   * needs one, by which its view is sorted.
   */
  rowReorder?: { enabled?: boolean; orderColumn?: string };
  /** Whether rows can be dragged, and whether something can be dropped on them. */
  isDraggableItems?: boolean;
  isDroppableItems?: boolean;
  /** What the rows are, for those on whom they are dropped. */
  entityType?: string;
}

interface OxGridUse {
  selectable?: boolean | OxGridSelectable;
  selectionOptions?: OxGridSelectionOptions;
  /** The most rows that "select all" takes at once when the grid doesn't hold all. */
  preloadMaxCount?: number;
  /** Whether the screen loads rows in advance, as many as `preloadMaxCount` says. */
  isPreloadMode?: boolean;
  /** The toolbars that stand beside the grid. */
  actions?: OxActionsModel[];
  /** Stores a setting that the user changed in a panel of the grid. */
  saveGridSetting?: (key: string, value: unknown) => void;
  editable?: boolean;
  editOptions?: OxGridEditOptions;
  /** Whether a press on a check box changes it at once, without opening the row. */
  editCheckBoxCell?: boolean;
  /** Answers whether the focused editor counts as the last one of its row. */
  isLastEditableColumnEditor?: () => boolean | undefined;
  exportExcel?: OxGridExportExcelOptions;
  exportPdf?: OxGridExportPdfOptions;
  disablePasteNew?: boolean;
  disablePasteUpdate?: boolean;
  /** Whether the context menu offers to copy rows. */
  allowCopyOptions?: boolean;
  contextMenuModel?: OxContextMenuModel;
}

/** What the template of a row's details is given. */
export interface OxGridDetailContext {
  $implicit: OxDataRow;
  dataItem: OxDataRow;
  /** The row's place among all rows shown. */
  rowIndex: number;
}

/** A row that is being drawn. */
export interface OxGridDrawnRow {
  dataItem: OxDataRow;
  /** The row's place among all rows shown. */
  index: number;
}

interface OxGridCallbacks {
  /** Gives a row classes of its own: one, a list, or flags by name, which also take classes away. */
  onRowChangeClass?: (row: OxGridDrawnRow) => string | string[] | Record<string, boolean> | void;
  /** Asked before another row becomes the current one; an answer like false refuses it. */
  onRowChanging?: (rowIndex: number, dataItem: OxDataRow, currentRowIndex: number) => unknown;
  onRowChange?: (rowIndex: number, dataItem: OxDataRow) => void;
  onRowClick?: (rowIndex: number, dataItem: OxDataRow) => void;
  onAfterSelectAllChange?: () => void;
  /** Stores what the user makes of the grid, in place of the browser. */
  onSaveSettings?: (settings: OxGridSavedSettings) => void;
  /** Writes the computed values of columns that don't do so themselves. */
  onAggregateFormatDisplayValue?: OxAggregateFormatter;
  /** Receives the values of a column once the user has chosen others. */
  oxOnAggregateChange?: OxComponentEventHandler;
  oxOnCellClick?: OxComponentEventHandler;
  oxOnColumnLockedChange?: OxComponentEventHandler;
  oxOnColumnReorder?: OxComponentEventHandler;
  oxOnColumnResize?: OxComponentEventHandler;
  oxOnDataStateChange?: OxComponentEventHandler;
  oxOnDetailCollapse?: OxComponentEventHandler;
  oxOnDetailExpand?: OxComponentEventHandler;
  oxOnDropItem?: OxComponentEventHandler;
  oxOnEdit?: OxComponentEventHandler;
  /** Receives the filter of the whole grid. */
  oxOnFilterChange?: OxComponentEventHandler;
  oxOnCellClose?: OxComponentEventHandler;
  oxOnGroupChange?: OxComponentEventHandler;
  oxOnGroupCollapse?: OxComponentEventHandler;
  oxOnGroupExpand?: OxComponentEventHandler;
  /** Receives the field of the column that the user wants to know about. */
  oxOnHelpClick?: OxComponentEventHandler;
  oxOnNavLinkClick?: OxComponentEventHandler;
  oxOnPageChange?: OxComponentEventHandler;
  /** Receives the key event when the user leaves the editors of the first row upwards. */
  oxOnSelectHeaderRow?: OxComponentEventHandler;
  oxOnSelectedKeysChange?: OxComponentEventHandler;
  oxOnPopupOpen?: OxComponentEventHandler;
  oxOnPopupClose?: OxComponentEventHandler;
}

/**
 * Describes a grid to `ox-grid`. The screen owns the record and changes it in place; the grid fills in
 * what is missing and writes back what its user does.
 */
export interface OxGridModel
  extends
    OxBindableModel,
    OxGridSource,
    OxGridLayout,
    OxGridArrangement,
    OxGridUse,
    OxGridCallbacks {
  columns?: OxGridColumn[];
  /** Set once the grid is drawn. */
  afterViewInit?: boolean;
  componentInstance?: OxGrid;
  width?: number;
  height?: number;
}
