import type { TemplateRef } from '@angular/core';
import type { OxChoiceModel } from '@platform/components/choice/choice-model';
import type { OxNavLinkModel } from '@platform/components/nav-link/nav-link';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxColumnNumberFormat } from '@platform/data/tables/table-change';
import type {
  OxAggregateKind,
  OxAggregateValues,
  OxGridTotals,
} from '../aggregates/aggregate-rows';
import type { OxGrid } from '../grid';
import type { OxGridEditorContext } from './grid-editing-options';
import type { OxGridModel } from './grid-model';
import type { OxGridFilter, OxGridGroup } from './grid-state';

/** What a column holds; any other name stands for a kind of text. */
export type OxGridValueKind = 'numeric' | 'boolean' | 'date' | 'customdatetime' | (string & {});

/** What the template of a cell is given; its elements may be given another row later. */
export interface OxGridCellContext {
  /** The row's record. */
  $implicit: OxDataRow;
  dataItem: OxDataRow;
  column: OxGridColumn;
  /** The row's place among all rows shown. */
  rowIndex: number;
  /** The text that the cell would show by itself. */
  displayValue: unknown;
  /** The image that a row rule wants the cell to show. */
  changeImage?: string;
}

export type OxGridCellTemplate = TemplateRef<OxGridCellContext>;

export interface OxGridBadge {
  badgeText?: string;
  class?: string;
}

/** How the display text of a coded value is found. */
export interface OxGridDropDownOptions {
  /** The row's field with the text, which is saved together with the value. */
  gridDisplayField?: string;
  onGridDisplayValue?: (column: OxGridColumn, row: OxDataRow) => string;
  /** Answers false to leave the list closed. */
  onDropDownOpen?: (column: OxGridColumn) => boolean | void;
}

export interface OxGridNavLinkModel extends OxNavLinkModel {
  onLinkClick?: (rowIndex: number, column: OxGridColumn, dataItem: OxDataRow) => void;
  /** Whether the row of a pressed link doesn't become the current one. */
  skipRowChangeOnNavLinkClick?: boolean;
}

export interface OxGridColumnEditOptions {
  required?: boolean;
  maxLength?: number;
  numberFormat?: OxColumnNumberFormat;
}

/** A check box in the header, for all values of the column. */
export interface OxGridHeaderOptions {
  checkBox?: boolean;
  /** Missing while some values are true and others are not. */
  checkBoxState?: boolean;
  /** The last state that was decided. */
  checkBoxValue?: boolean;
  /** Whether the state follows the column's values. */
  trackState?: boolean;
}

/** A list of its own that a column is filtered by. */
export interface OxGridFilterOptions {
  /** Whether users tick what they want to see in a list. */
  customList?: boolean;
  /** Filters the column in place of the usual control. */
  template?: TemplateRef<OxGridFilterContext>;
  /** The items of the list; "distinct" for the records that the rows hold under the column's title. */
  columnCustomData?: 'distinct' | ((grid: OxGrid, column: OxGridColumn) => readonly unknown[]);
  textField?: string;
  valueField?: string;
  /** Whether the items themselves are texts and values. */
  valueCustomListIsPrimitive?: boolean;
}

/** What the template of a filter is given. */
export interface OxGridFilterContext {
  $implicit: OxGridColumn;
  column: OxGridColumn;
  grid: OxGrid;
  filter?: OxGridFilter;
}

/** What is computed of a column, and how groups by it are drawn. */
export interface OxGridGroupOptions {
  /** Draws the header of a group. */
  template?: TemplateRef<OxGridGroupHeaderContext>;
  /** What is computed over all rows. Users change it below them. */
  gridAggregate?: OxAggregateKind[];
  /** Draws what stands below all rows. */
  gridAggregateTemplate?: TemplateRef<OxGridAggregateContext>;
  /** Lets the values stand below each group; says which, unless `gridAggregate` does. */
  aggregate?: OxAggregateKind[];
  /** Draws what stands below each group. */
  groupAggregateTemplate?: TemplateRef<OxGridAggregateContext>;
  onFormatDisplayValue?: OxAggregateFormatter;
}

/** Writes a computed value. */
export type OxAggregateFormatter = (
  kind: OxAggregateKind,
  value: unknown,
  column: OxGridColumn,
) => string;

/** What the templates below the rows are given. */
export interface OxGridAggregateContext {
  /** The values computed of the column. */
  $implicit?: OxAggregateValues;
  model: OxGridModel;
  column: OxGridColumn;
  columnIndex: number;
  /** The group whose rows stand above; missing below all rows. */
  group?: OxGridGroup;
  /** The values computed of all columns. */
  aggregates: OxGridTotals;
}

/** What the template of a group's header is given. */
export interface OxGridGroupHeaderContext {
  $implicit: OxGridGroup;
  group: OxGridGroup;
  column: OxGridColumn;
  /** The values computed of all columns. */
  aggregates: OxGridTotals;
}

/** How a cell is drawn. */
export type OxGridCellKind = 'default' | 'template' | 'checkbox' | 'link';

/** One column of a grid: a record of the screen, which may change it in place. */
export interface OxGridColumn {
  /** The row's field that is shown; "a.b" means the field b of the record in a. */
  field?: string;
  /** The header text, or the string id of it. */
  title?: string;
  /** In pixels. Columns without a width share what the others leave. */
  width?: number;
  /** What a column without a width gets at least; 100 pixels when this is missing. */
  leastWidth?: number;
  minResizableWidth?: number;
  /** The saved position. The grid draws the columns in the order of the list. */
  orderIndex?: number;
  hidden?: boolean;
  /** Whether the column stays in sight while the others scroll sideways. */
  locked?: boolean;
  filterable?: boolean;
  resizable?: boolean;
  editable?: boolean;
  reorderable?: boolean;
  groupable?: boolean;
  sortable?: boolean;
  /** The kind of values, which decides how they are shown and edited. */
  editor?: OxGridValueKind;
  /** The kind of values, which decides how they are shown and filtered. */
  filter?: OxGridValueKind;
  /** How dates are written. */
  format?: string;
  /** How numbers are written. */
  formatMask?: string;
  /** Whether each character of the value is shown as "*". */
  masked?: boolean;
  /** Only "right" makes a difference. */
  align?: string;
  style?: Record<string, string>;
  class?: string;
  headerStyle?: Record<string, string>;
  headerClass?: string;
  footerStyle?: Record<string, string>;
  footerClass?: string;
  /** A media query; the column is shown only while it holds. */
  media?: string;
  /** Whether the column is made as wide as its content at the start. */
  autoSize?: boolean;
  /** Whether the column's values, true or false, are the selection. */
  selector?: boolean;
  cellTemplate?: OxGridCellTemplate;
  /** Edits the value in place of the usual control. */
  cellEditTemplate?: TemplateRef<OxGridEditorContext>;
  footerTemplate?: TemplateRef<OxGridAggregateContext>;
  /** Whether the values are lists of badges. */
  badge?: boolean;
  rowRuleStatus?: boolean;
  navLinkModel?: OxGridNavLinkModel;
  dropDown?: OxChoiceModel;
  dropDownOptions?: OxGridDropDownOptions;
  editOptions?: OxGridColumnEditOptions;
  /** Whether pasted lines find their rows by this column. */
  isKeyField?: boolean;
  headerOptions?: OxGridHeaderOptions;
  groupOptions?: OxGridGroupOptions;
  filterOptions?: OxGridFilterOptions;
  /** Whether the column is filtered by one of its values. */
  comboFilter?: boolean;
  /** For screens that answer presses on cells; the grid doesn't read it. */
  clickable?: boolean;
  /** Whether its owner has moved the column. */
  moved?: boolean;
  /** These name a column without a title where users choose columns. */
  oxBinding?: string;
  id?: string;
}
