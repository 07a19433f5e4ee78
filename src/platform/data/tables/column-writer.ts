import { Subject } from 'rxjs';
import { OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import { whenDecided } from '../data-layer';
import type { OxDataActivityPort } from '../data-layer';
import { OxCancellableHandler } from '../queue/cancellable-handler';
import type { OxChangeRecord } from './change-record';
import type { OxDataRow } from './data-row';
import type { OxDataTable } from './data-table';
import type { OxColumnChange } from './table-change';

export type OxColumnChangeCallback = (change: OxColumnChange) => void;

interface OpenCell {
  row: OxDataRow;
  column: string;
  laterWrites: (() => void)[];
}

/** Writes the columns of a table's rows, one after the other, unless someone refuses. */
export class OxColumnWriter {
  /** The hooks of the applications, for tables that the data model made. */
  activity?: OxDataActivityPort;
  /** Whether handlers and listeners are left out, for writes in bulk. */
  areEventsDisabled = false;
  /** Those who may refuse a write. */
  readonly changing = new OxCancellableHandler<OxColumnChange>();
  /** Those who are told of a written column before anyone else. */
  readonly changed = new OxCancellableHandler<OxColumnChange>(false);
  readonly changes = new Subject<OxColumnChange>();
  /** How every write ended, refused ones included, before anything is written. */
  readonly outcomes = new Subject<OxColumnChange>();
  private undecidedCount = 0;
  /** The cells that wait for a value to be decided, each with the later writes to it. */
  private readonly openCells: OpenCell[] = [];

  constructor(
    private readonly table: OxDataTable,
    private readonly record: OxChangeRecord,
  ) {}

  /** Whether a write waits for those who may refuse it. */
  get isWaiting(): boolean {
    return this.undecidedCount > 0;
  }

  /**
   * Writes a column of a row. The record is settled here: while handlers take their time the rows may
   * move, and the value still goes into the record that was meant. Writes to one cell are decided one
   * after the other, since what a value changes depends on the one before.
   */
  write(
    column: string,
    value: unknown,
    target: OxDataRow | number,
    callback?: OxColumnChangeCallback,
    context?: unknown,
  ): void {
    const isIndex = typeof target === 'number';
    const row = isIndex ? this.table.data[target] : this.table.presentRow(target);
    const openCell =
      row &&
      this.openCells.find(
        (cell) => cell.column === column && this.table.presentRow(cell.row) === row,
      );
    if (row && openCell) {
      openCell.laterWrites.push(() => this.write(column, value, row, callback, context));
      return;
    }
    const request: OxColumnChange = {
      column,
      row: row ? this.table.getRowIndex(row) : isIndex ? target : -1,
      value,
      oldValue: row?.[column],
      dataTable: this.table,
      cancelled: false,
      prevChangeInProgress: this.isWaiting,
      context,
    };
    if (!row || row[column] === value || this.areEventsDisabled) {
      // An index beyond the rows is no error, but a record that was meant and is gone refuses.
      this.finish(request, row, row !== undefined || isIndex, callback);
      return;
    }
    const cell: OpenCell = { row, column, laterWrites: [] };
    this.openCells.push(cell);
    const finish = (accepted: boolean) => {
      try {
        this.finish(request, row, accepted, callback);
      } finally {
        this.openCells.splice(this.openCells.indexOf(cell), 1);
        cell.laterWrites.forEach((write) => write());
      }
    };
    this.undecidedCount++;
    this.changing.invoke({ ...request }, (change, accepted) => {
      this.undecidedCount--;
      if (!accepted || !this.activity) {
        finish(accepted);
        return;
      }
      whenDecided(
        this.activity,
        this.activity.onDataTableColumnChanging({ columnChange: change }),
        finish,
      );
    });
  }

  private finish(
    request: OxColumnChange,
    target: OxDataRow | undefined,
    accepted: boolean,
    callback?: OxColumnChangeCallback,
  ): void {
    const row = target && this.table.presentRow(target);
    request.cancelled = !accepted || (target !== undefined && !row);
    this.outcomes.next(request);
    const change = row && !request.cancelled ? this.put(request, row) : undefined;
    if (!row || !change) {
      callback?.(request);
      return;
    }
    if (this.areEventsDisabled) {
      this.announce(row, change);
      callback?.(change);
      return;
    }
    this.changed.invoke(change, () => {
      // A handler may have put another value in place of the one written.
      change.value = row[change.column];
      this.announce(row, change);
      this.changes.next(change);
      callback?.(change);
    });
  }

  private announce(row: OxDataRow, columnChange: OxColumnChange): void {
    const index = this.table.getRowIndex(row);
    this.table.notifyChange(OxDataTableChangeKind.modify, [row], [index], { columnChange });
  }

  /** Puts the value into the record; nothing when the request asked for no change. */
  private put(request: OxColumnChange, row: OxDataRow): OxColumnChange | undefined {
    const { column, value, context } = request;
    this.record.start(this.table.data);
    let oldValue = row[column];
    if (oldValue !== value) {
      row[column] = value;
      this.table.journal.note(row, column);
      oldValue = this.record.noteWritten(row, column, value) ?? oldValue;
    }
    return request.oldValue === value
      ? undefined
      : {
          column,
          row: this.table.getRowIndex(row),
          value,
          oldValue,
          origValue: this.record.tracker.changes(row)?.columns.get(column)?.origValue,
          dataTable: this.table,
          cancelled: false,
          context,
        };
  }
}
