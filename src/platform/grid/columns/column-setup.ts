import { OxPropertyEditorType } from '@platform/core/enums/control-enums';
import { isBoolean, isDate, isDateString, isNumber } from '@platform/core/utils/types';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxColumnMeta } from '@platform/data/tables/table-change';
import type { OxGridCellKind, OxGridColumn, OxGridValueKind } from '../model/grid-column';
import type { OxGridModel } from '../model/grid-model';
import { readField } from '../rows/read-field';

const usualWidths = { draggable: 150, lockable: 80, virtual: 250, filteredDate: 190 };
/** The least width of a column with a filter below its header. */
export const leastFilteredWidth = 150;

/** The editor kinds that a view's columns have, as grids name them. */
const kindsOfEditors: Partial<Record<OxPropertyEditorType, OxGridValueKind>> = {
  [OxPropertyEditorType.number]: 'numeric',
  [OxPropertyEditorType.date]: 'date',
  [OxPropertyEditorType.boolean]: 'boolean',
  [OxPropertyEditorType.datetime]: 'customdatetime',
};

/** Fills in what a column doesn't say of itself, in part from the values that it will show. */
export function setDefaultColumnProps(
  columns: readonly OxGridColumn[],
  rows: readonly OxDataRow[],
): void {
  for (const column of columns) {
    column.filterable ??= true;
    column.resizable ??= true;
    column.editable ??= true;
    column.reorderable ??= true;
    column.groupable ??= true;
    column.sortable ??= true;
    column.locked ??= false;
    if (column.rowRuleStatus) {
      column.editable = false;
    }
    if (column.dropDown) {
      column.dropDown.valuePrimitive = true;
    }
    setGridHeaderDataType(column, rows);
  }
}

/** Finds the kind of the column's values, and gives its header the classes for it. */
export function setGridHeaderDataType(column: OxGridColumn, rows: readonly OxDataRow[]): void {
  if (column.field && (!column.editor || !column.filter)) {
    const row = rows.find((candidate) => readField(candidate, column.field) !== undefined);
    const kind = row && kindOf(readField(row, column.field), column);
    column.editor ??= kind;
    column.filter ??= kind;
  }
  for (const name of [column.editor && `ox-grid-edit-${column.editor}`, 'ox-grid-header']) {
    if (name && !column.headerClass?.includes(name)) {
      column.headerClass = `${name} ${column.headerClass ?? ''}`;
    }
  }
}

function kindOf(value: unknown, column: OxGridColumn): OxGridValueKind | undefined {
  if (isNumber(value)) {
    return 'numeric';
  }
  if (isBoolean(value)) {
    return 'boolean';
  }
  return isDate(value) || isDateString(value)
    ? (column.filter ?? column.editor ?? 'date')
    : undefined;
}

/** How the column's cells are drawn. */
export function cellKindOf(column: OxGridColumn): OxGridCellKind {
  if (column.cellTemplate || column.badge || column.rowRuleStatus) {
    return 'template';
  }
  if (isOfKind(column, 'boolean')) {
    return 'checkbox';
  }
  return column.navLinkModel ? 'link' : 'default';
}

/** The classes of the column's cells. */
export function typeClassOf(column: OxGridColumn): string {
  if (column.filter && (column.dropDown || column.dropDownOptions)) {
    return 'ox-grid-cell-string';
  }
  if (!isOfKind(column, 'date') && !isOfKind(column, 'customdatetime')) {
    if (isOfKind(column, 'numeric')) {
      return 'ox-grid-cell-number ox-text-ellipsis';
    }
    if (isOfKind(column, 'boolean')) {
      return 'ox-grid-cell-check';
    }
  }
  return 'ox-grid-cell-text ox-text-ellipsis';
}

/** Whether the column shows or filters values of a kind. */
export function isOfKind({ filter, editor }: OxGridColumn, kind: OxGridValueKind): boolean {
  return filter === kind || editor === kind;
}

/** Whether the column's values are compared as dates, also where rows hold them as texts. */
export function holdsDates(column: OxGridColumn): boolean {
  return isOfKind(column, 'date') || isOfKind(column, 'customdatetime');
}

/** Gives widths to columns that would get too narrow for what the grid offers on them. */
export function setUsualWidths(columns: readonly OxGridColumn[], model: OxGridModel): void {
  for (const column of columns) {
    const hasFilter = model.filterable && column.filterable;
    if (!column.width) {
      const { isDraggableItems, columnMenu, virtualColumns } = model;
      column.width =
        (isDraggableItems && usualWidths.draggable) ||
        (virtualColumns && usualWidths.virtual) ||
        (hasFilter && holdsDates(column) && usualWidths.filteredDate) ||
        (columnMenu?.lock && (hasFilter ? leastFilteredWidth : usualWidths.lockable)) ||
        column.width;
    }
    if (hasFilter && column.editor === 'numeric' && isNumber(column.width)) {
      column.width = Math.max(column.width, leastFilteredWidth);
    }
  }
}

/** The columns of a bound grid: the screen's, completed by what the view knows of each. */
export function completeFromView(
  columns: OxGridColumn[] | undefined,
  viewColumns: Record<string, OxColumnMeta>,
): OxGridColumn[] {
  const list = columns?.length ? columns : Object.keys(viewColumns).map((field) => ({ field }));
  for (const column of list as OxGridColumn[]) {
    const meta = column.field === undefined ? undefined : viewColumns[column.field];
    if (!meta) {
      continue;
    }
    column.title ??= meta.caption || undefined;
    column.hidden ??= !!meta.hidden;
    column.editable ??= meta.updatable;
    column.editor ??= meta.editor === undefined ? undefined : kindsOfEditors[meta.editor];
    if (column.editable) {
      const { required, maxLength, numberFormat } = meta;
      column.editOptions = { required, maxLength, numberFormat };
    }
  }
  return list;
}

/** Hides the columns that the model wants hidden; none is ever shown again by it. */
export function hideColumns(columns: readonly OxGridColumn[], model: OxGridModel): void {
  const exceptions = new Set(model.columnsHiddenOverride?.map(({ field }) => field));
  const hidden = new Set(model.columnsHidden?.map(({ field }) => field));
  for (const column of columns) {
    if (column.field !== undefined && hidden.has(column.field) && !exceptions.has(column.field)) {
      column.hidden = true;
    }
  }
}
