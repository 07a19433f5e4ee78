import { OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import { OxBindingEventType } from '../binding/binding-event';
import type { OxBindingEvent, OxColumnChangeContext } from '../binding/binding-event';
import type { OxDataRow } from '../tables/data-row';
import type { OxTableChange } from '../tables/table-change';

/** What a view showed before a change of its table, and what it shows now. */
export interface OxViewContent {
  viewId: string;
  oldRows: OxDataRow[];
  /** The current index before the change. */
  oldRow: number;
  rows: OxDataRow[];
  /** Where the current record is now, or the row that took its place. */
  row: number;
  /** Whether the changed column decides which rows are shown, or where. */
  isReordered: boolean;
}

/** What a view tells of a change of its table, and where its current row goes. */
export interface OxTableChangeEffect {
  event: Partial<OxBindingEvent> & { event: OxBindingEventType };
  /** The index at which the current row is now. */
  row: number;
  /** Whether the new index is announced as proposed before it is told. */
  announceRowChanging?: boolean;
  /** Whether the listeners of row changes hear of it beside those of binding events. */
  notify: boolean;
  /** Whether the row is still to be proposed as the current one, by whoever added it. */
  isProposed?: boolean;
}

/** Describes a change of a table in terms of the rows that a view shows; nothing when it shows none. */
export function describeTableChange(
  change: OxTableChange,
  content: OxViewContent,
): OxTableChangeEffect | undefined {
  switch (change.action) {
    case OxDataTableChangeKind.load:
      return describeLoad(change, content);
    case OxDataTableChangeKind.add:
      return describeAdd(change, content);
    case OxDataTableChangeKind.clear:
    case OxDataTableChangeKind.delete:
      return describeDelete(change, content);
    case OxDataTableChangeKind.replace:
      return describeReplace(change, content);
    case OxDataTableChangeKind.modify:
      return describeModify(change, content);
    case OxDataTableChangeKind.rollback:
      return describeRollback(content);
    default:
      return undefined;
  }
}

function describeLoad(
  { context = {} }: OxTableChange,
  { viewId, oldRows, oldRow, rows, row: presentRow }: OxViewContent,
): OxTableChangeEffect | undefined {
  const isClearedElsewhere = Boolean(context.isClearOperation) && context.dataviewId !== viewId;
  const keptRow = context.isClearOperation ? rows.indexOf(oldRows[oldRow]) : presentRow;
  const keepsRow = context.isClearOperation || context.keepCurrentRow;
  const row = rows.length ? Math.max(keepsRow ? keptRow : 0, 0) : -1;
  if (isClearedElsewhere && row === oldRow && rows.length >= oldRows.length) {
    return undefined;
  }
  return {
    event: { event: OxBindingEventType.ViewLoaded, isContentChanged: true },
    row,
    notify: isClearedElsewhere || context.rowChangeOnViewLoad === true,
  };
}

function describeAdd(
  { changedData, preventFocus, context }: OxTableChange,
  { viewId, oldRows, oldRow, rows, row }: OxViewContent,
): OxTableChangeEffect | undefined {
  if (rows.length <= oldRows.length) {
    return undefined;
  }
  const isFirst = !oldRows.length || rows.length === 1;
  return {
    event: {
      event: OxBindingEventType.RowAdded,
      oldRow: isFirst ? -1 : oldRow,
      changedRow: rows.indexOf(changedData[0]),
      currentRow: isFirst,
      preventFocus,
    },
    row: isFirst ? 0 : row,
    notify: true,
    isProposed: isFirst && context?.dataviewId === viewId && context.setCurrentRow,
  };
}

function describeDelete(
  { changedData }: OxTableChange,
  { oldRows, oldRow, rows, row }: OxViewContent,
): OxTableChangeEffect | undefined {
  if (rows.length >= oldRows.length) {
    return undefined;
  }
  const changedRow = oldRows.indexOf(changedData[0]);
  return {
    event: {
      event: OxBindingEventType.RowDeleted,
      changedRow,
      currentRow: changedRow === oldRow && oldRow !== -1,
      deletedRow: oldRows[changedRow],
      isContentChanged: rows.length > 0 && row === oldRow && row === changedRow,
    },
    row,
    announceRowChanging: true,
    notify: true,
  };
}

function describeReplace(
  { changedData }: OxTableChange,
  { oldRows, oldRow, rows, row }: OxViewContent,
): OxTableChangeEffect {
  const changedRow = rows.indexOf(changedData[0]);
  // Of a batch that was silent this tells the last replacement only.
  const isCurrent = oldRow !== -1 && oldRows[oldRow] !== rows[row];
  return {
    event: {
      event: OxBindingEventType.RowReplaced,
      row: changedRow === -1 ? -1 : row,
      changedRow,
      currentRow: isCurrent && changedRow !== -1,
      isContentChanged: true,
    },
    row,
    notify: true,
  };
}

function describeModify(
  { changedData, columnChange }: OxTableChange,
  { oldRows, oldRow, rows, row, isReordered }: OxViewContent,
): OxTableChangeEffect | undefined {
  const modifiedRow = oldRows.indexOf(changedData[0]);
  if (modifiedRow === -1 && rows.length === oldRows.length) {
    return undefined;
  }
  const changedRow = isReordered ? rows.indexOf(changedData[0]) : modifiedRow;
  return {
    event: {
      event: OxBindingEventType.ValueChanged,
      column: columnChange?.column,
      changedRow,
      value: columnChange?.value,
      oldValue: columnChange?.oldValue,
      isContentChanged: rows[oldRow] !== oldRows[oldRow] || changedRow !== modifiedRow,
      currentRow: modifiedRow === oldRow && oldRow !== -1,
      dataViewFilterChanged: isReordered,
      context: columnChange?.context as OxColumnChangeContext | undefined,
    },
    row,
    notify: true,
  };
}

function describeRollback({ rows, row }: OxViewContent): OxTableChangeEffect {
  return {
    event: { event: OxBindingEventType.Rollback },
    row: rows.length ? Math.max(row, 0) : -1,
    notify: false,
  };
}
