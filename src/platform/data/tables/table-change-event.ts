import { OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import { OxBindingEventType } from '../binding/binding-event';
import type { OxBindingEvent, OxColumnChangeContext } from '../binding/binding-event';
import type { OxDataRow } from './data-row';
import type { OxTableChange } from './table-change';

/** What a view showed before a change of its table, and what it shows now. */
export interface OxViewContent {
  viewId: string;
  oldRows: OxDataRow[];
  /** The current index before the change. */
  oldRow: number;
  rows: OxDataRow[];
  /** Whether the change could alter which rows are shown, or their order. */
  isRebuilt: boolean;
}

/** What a view tells of a change of its table, and where its current row goes. */
export interface OxTableChangeEffect {
  event: Partial<OxBindingEvent> & { event: OxBindingEventType; row: number };
  /** The index at which the current row is to be afterwards. */
  row: number;
  /** Whether the new index is announced as proposed before it is taken. */
  announceRowChanging?: boolean;
  /** Whether the listeners of row changes hear of it beside those of binding events. */
  notify: boolean;
  /** An added row that the caller wants as the current one, which may be refused. */
  proposedRow?: number;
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
  { viewId, oldRows, oldRow, rows }: OxViewContent,
): OxTableChangeEffect | undefined {
  const isClearedElsewhere = Boolean(context.isClearOperation) && context.dataviewId !== viewId;
  const keepsRow = context.isClearOperation || context.keepCurrentRow;
  const row = rows.length ? Math.max(keepsRow ? rows.indexOf(oldRows[oldRow]) : 0, 0) : -1;
  if (isClearedElsewhere && row === oldRow && rows.length >= oldRows.length) {
    return undefined;
  }
  return {
    event: { event: OxBindingEventType.ViewLoaded, row, isContentChanged: true },
    row,
    notify: isClearedElsewhere || context.rowChangeOnViewLoad === true,
  };
}

function describeAdd(
  { changedData, preventFocus, context }: OxTableChange,
  { viewId, oldRows, oldRow, rows }: OxViewContent,
): OxTableChangeEffect | undefined {
  if (rows.length <= oldRows.length) {
    return undefined;
  }
  const changedRow = rows.indexOf(changedData[0]);
  const isFirst = !oldRows.length || rows.length === 1;
  const isProposed = context?.dataviewId === viewId && context.setCurrentRow === true;
  const row = isFirst ? 0 : rows.indexOf(oldRows[oldRow]);
  return {
    event: {
      event: OxBindingEventType.RowAdded,
      row,
      oldRow: isFirst ? -1 : oldRow,
      changedRow,
      currentRow: isFirst,
      preventFocus,
    },
    row: isFirst && isProposed ? -1 : row,
    notify: true,
    proposedRow: isProposed ? changedRow : undefined,
  };
}

function describeDelete(
  { changedData }: OxTableChange,
  { oldRows, oldRow, rows }: OxViewContent,
): OxTableChangeEffect | undefined {
  if (rows.length >= oldRows.length) {
    return undefined;
  }
  const changedRow = oldRows.indexOf(changedData[0]);
  const currentRow = changedRow === oldRow && oldRow !== -1;
  // The next row takes the place of a deleted current one; the last row has only one before it.
  const row = currentRow ? Math.min(oldRow, rows.length - 1) : rows.indexOf(oldRows[oldRow]);
  return {
    event: {
      event: OxBindingEventType.RowDeleted,
      row,
      changedRow,
      currentRow,
      deletedRow: oldRows[changedRow],
      isContentChanged: rows.length > 0 && row === oldRow && row === changedRow,
    },
    row,
    announceRowChanging: true,
    notify: true,
  };
}

function describeReplace(
  { changedData, replacedData }: OxTableChange,
  { oldRows, oldRow, rows }: OxViewContent,
): OxTableChangeEffect {
  const changedRow = rows.indexOf(changedData[0]);
  const isCurrent = oldRow !== -1 && oldRows[oldRow] === replacedData[0];
  const row = isCurrent ? changedRow : rows.indexOf(oldRows[oldRow]);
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
  { oldRows, oldRow, rows, isRebuilt }: OxViewContent,
): OxTableChangeEffect | undefined {
  const modifiedRow = oldRows.indexOf(changedData[0]);
  if (modifiedRow === -1 && rows.length === oldRows.length) {
    return undefined;
  }
  const changedRow = isRebuilt ? rows.indexOf(changedData[0]) : modifiedRow;
  const row = isRebuilt ? rows.indexOf(oldRows[oldRow]) : oldRow;
  return {
    event: {
      event: OxBindingEventType.ValueChanged,
      row,
      column: columnChange?.column,
      changedRow,
      value: columnChange?.value,
      oldValue: columnChange?.oldValue,
      isContentChanged: rows[oldRow] !== oldRows[oldRow] || changedRow !== modifiedRow,
      currentRow: modifiedRow === oldRow && oldRow !== -1,
      dataViewFilterChanged: isRebuilt,
      context: columnChange?.context as OxColumnChangeContext | undefined,
    },
    row,
    notify: true,
  };
}

function describeRollback({ oldRow, rows }: OxViewContent): OxTableChangeEffect {
  const row = rows[oldRow] ? oldRow : rows.length ? 0 : -1;
  return { event: { event: OxBindingEventType.Rollback, row }, row, notify: false };
}
