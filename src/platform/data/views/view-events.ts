import { OxBindingSourceType, OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import { OxBindingEventType } from '../binding/binding-event';
import type { OxBindingEvent } from '../binding/binding-event';
import type { OxDataRow } from '../tables/data-row';
import type { OxTableChange } from '../tables/table-change';
import type { OxCurrentRow } from './current-row';
import type { OxDataView } from './data-view';
import type { OxShownRows } from './shown-rows';
import { describeTableChange } from './table-change-event';

/** Tells the listeners of binding events what happened in a data view, and where its rows went. */
export class OxViewEvents {
  private openEventCount = 0;

  constructor(
    private readonly view: OxDataView,
    private readonly shownRows: OxShownRows,
    private readonly current: OxCurrentRow,
  ) {}

  /** Whether listeners are being told, who find the current row as the event names it. */
  get isTelling(): boolean {
    return this.openEventCount > 0;
  }

  /** Publishes an event with what all events of a view tell. */
  publish(event: Partial<OxBindingEvent> & { event: OxBindingEventType }): void {
    if (!this.view.inTransaction()) {
      return;
    }
    const rowCount = this.shownRows.rows.length;
    const counts = event.oldRowCount !== undefined && {
      isRowCountChanged: rowCount !== event.oldRowCount,
    };
    this.openEventCount++;
    try {
      this.view.broadcastBindingEvent({
        view: this.view.viewName,
        sourceType: OxBindingSourceType.DataView,
        row: rowCount ? this.current.index : -1,
        rowCount,
        ...counts,
        ...event,
      });
    } finally {
      this.openEventCount--;
    }
  }

  /** Tells what a change of the table means for the rows shown. */
  createBindingEventFromTableChange(change: OxTableChange): void {
    const { view, shownRows, current } = this;
    const { action, context, columnChange } = change;
    if (action === OxDataTableChangeKind.clear && context?.isClearOperation) {
      // The load at the end of the operation tells it all.
      return;
    }
    const { rows, told: oldRows } = shownRows;
    const { index: row, toldIndex: oldRow } = current;
    if (action === OxDataTableChangeKind.commit) {
      const event = { event: OxBindingEventType.Commit, isContentChanged: false };
      this.publish({ ...event, oldRow, oldRowCount: rows.length });
      return;
    }
    const effect = describeTableChange(change, {
      viewId: view.id,
      oldRows,
      oldRow,
      rows,
      row,
      isReordered: shownRows.dependOn(columnChange?.column),
    });
    shownRows.told = rows;
    if (!effect) {
      return;
    }
    current.index = effect.row;
    this.publish({ oldRow, oldRowCount: oldRows.length, currentRow: false, ...effect.event });
    if (effect.isProposed) {
      return;
    }
    // A listener may have chosen another row meanwhile, which was told then.
    if (effect.announceRowChanging && current.index !== current.toldIndex) {
      this.publish({ event: OxBindingEventType.RowChanging, oldRow });
    }
    current.tell({ silent: !effect.notify });
  }

  /** Filters and sorts the rows anew, stays at the current record if it can, and tells of it. */
  tellOfFilterChange(): void {
    const { shownRows, current } = this;
    if (!shownRows.areBuilt) {
      return;
    }
    const oldRows = shownRows.rows;
    const oldRow = current.index;
    const rows = shownRows.refresh();
    const row = rows.length ? Math.max(rows.indexOf(oldRows[oldRow]), 0) : -1;
    if (row < 0 === oldRow < 0) {
      current.reset(row);
    } else {
      current.moveTo(row, { silent: true });
    }
    this.publish({
      event: OxBindingEventType.ViewLoaded,
      oldRow,
      oldRowCount: oldRows.length,
      currentRow: false,
      isContentChanged: true,
      dataViewFilterChanged: true,
    });
  }

  /**
   * Takes the rows that belong to the parent's current row, and tells of them. A newer record of the
   * same parent row leaves the current row, and nothing to tell when it has the same rows.
   */
  tellOfParentChange(isSameParent: boolean, silent: boolean): void {
    const { shownRows, current } = this;
    const oldRow = current.index;
    const oldRows = shownRows.told;
    const rows = shownRows.refresh();
    if (silent) {
      current.reset(oldRow);
    } else if (!isSameParent || !isSameList(rows, oldRows)) {
      const firstRow = rows.length ? 0 : -1;
      current.index = isSameParent ? Math.max(current.index, firstRow) : firstRow;
      this.publish({ event: OxBindingEventType.ViewLoaded, oldRow });
      current.tell({ silent: true });
    }
  }
}

function isSameList(rows: readonly OxDataRow[], others: readonly OxDataRow[]): boolean {
  return rows.length === others.length && rows.every((row, index) => row === others[index]);
}
