import { Observable, Subject } from 'rxjs';
import { OxDataTableChangeKind, OxRowModValue } from '@platform/core/enums/data-enums';
import { whenDecided } from '../data-layer';
import type { OxDataActivityPort } from '../data-layer';
import { OxCancellableHandler } from '../queue/cancellable-handler';
import type { OxCancellableHandlerEntry } from '../queue/cancellable-handler';
import type { OxDataRow } from './data-row';
import type { OxColumnChange } from './table-change';
import { OxTrackedTable } from './tracked-table';

export type OxColumnChangeCallback = (change: OxColumnChange) => void;
type ColumnHandler = OxCancellableHandlerEntry<OxColumnChange>['handler'];

/** Rows whose columns are written one after the other, unless someone refuses. */
export abstract class OxWritableTable extends OxTrackedTable {
  private activity?: OxDataActivityPort;
  private columnChangingCount = 0;
  private columnEventsDisabled = false;
  private readonly columnChanging = new OxCancellableHandler<OxColumnChange>();
  private readonly columnChanged = new OxCancellableHandler<OxColumnChange>(false);
  private readonly columnChanges = new Subject<OxColumnChange>();
  private readonly columnOutcomes = new Subject<OxColumnChange>();

  /** The table's own current row, -1 for none. Data views keep their own. */
  get row(): number {
    if (!this.count) {
      this.tableRow = -1;
    }
    return this.tableRow;
  }

  set row(row: number) {
    this.tableRow = row;
  }

  /** Whether a column write waits for the handlers that may refuse it. */
  get columnChangingInProgress(): boolean {
    return this.columnChangingCount > 0;
  }

  /** Lets column writes run the data model's hooks. */
  setServices(activity?: OxDataActivityPort): void {
    this.activity = activity ?? this.activity;
  }

  dataRow(index = this.row): OxDataRow | undefined {
    return this.tableData[index];
  }

  get<T = unknown>(column: string, index?: number): T | undefined {
    return this.dataRow(index)?.[column];
  }

  /** Writes a column, unless a handler refuses it. */
  set(column: string, value: unknown, row?: OxDataRow | number, context?: unknown): void {
    this.asyncSetColumnValue(column, value, row, undefined, context);
  }

  /** Writes a column and tells how it ended, through the callback or as a stream of one value. */
  setAsync(
    column: string,
    value: unknown,
    callback?: OxColumnChangeCallback,
    row?: OxDataRow | number,
    context?: unknown,
  ): Observable<OxColumnChange> | undefined {
    if (callback) {
      this.asyncSetColumnValue(column, value, row, callback, context);
      return undefined;
    }
    return new Observable((subscriber) =>
      this.asyncSetColumnValue(
        column,
        value,
        row,
        (change) => {
          subscriber.next(change);
          subscriber.complete();
        },
        context,
      ),
    );
  }

  /**
   * Writes a column of a row, the current one by default. The record is settled here: while handlers
   * take their time the rows may move, and the value still goes into the record that was meant.
   */
  asyncSetColumnValue(
    column: string,
    value: unknown,
    target: OxDataRow | number = this.row,
    callback?: OxColumnChangeCallback,
    context?: unknown,
  ): void {
    const row = typeof target === 'number' ? this.tableData[target] : this.presentRow(target);
    const request: OxColumnChange = {
      column,
      row: row ? this.tableData.indexOf(row) : typeof target === 'number' ? target : -1,
      value,
      oldValue: row?.[column],
      dataTable: this,
      cancelled: false,
      prevChangeInProgress: this.columnChangingInProgress,
      context,
    };
    const finish = (accepted: boolean) => this.finishWrite(request, row, accepted, callback);
    if (!row || row[column] === value || this.columnEventsDisabled) {
      // An index beyond the rows is no error, but a record that was meant and is gone refuses.
      finish(row !== undefined || typeof target === 'number');
      return;
    }
    this.columnChangingCount++;
    this.columnChanging.invoke({ ...request }, (change, accepted) => {
      this.columnChangingCount--;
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

  /** Switches off the handlers and the stream of column changes, for writes in bulk. */
  disableColumnChangeEvents(disabled: boolean): void {
    this.columnEventsDisabled = disabled;
  }

  /** Registers a handler that may refuse column writes. */
  onColumnChanging(handler: ColumnHandler, id?: string): string {
    return this.columnChanging.onChange(handler, id);
  }

  unRegisterColumnChanging(id?: string): void {
    this.columnChanging.unregister(id);
  }

  /** Registers a handler that is told of a written column before anyone else. */
  onColumnChanged(handler: ColumnHandler, id?: string): string {
    return this.columnChanged.onChange(handler, id);
  }

  unRegisterColumnChanged(id?: string): void {
    this.columnChanged.unregister(id);
  }

  onColumnChange(): Observable<OxColumnChange> {
    return this.columnChanges.asObservable();
  }

  /** How every column write ended, refused ones included, before anything is written. */
  onColumnChangeCompleted(): Observable<OxColumnChange> {
    return this.columnOutcomes.asObservable();
  }

  private finishWrite(
    request: OxColumnChange,
    target: OxDataRow | undefined,
    accepted: boolean,
    callback?: OxColumnChangeCallback,
  ): void {
    const row = target && this.presentRow(target);
    request.cancelled = !accepted || (target !== undefined && !row);
    this.columnOutcomes.next(request);
    const change = row && !request.cancelled ? this.write(request, row) : undefined;
    if (!row || !change) {
      callback?.(request);
      return;
    }
    const announce = () =>
      this.notifyChange(OxDataTableChangeKind.modify, [row], [this.tableData.indexOf(row)], {
        columnChange: change,
      });
    if (this.columnEventsDisabled) {
      announce();
      callback?.(change);
      return;
    }
    this.columnChanged.invoke(change, () => {
      // A handler may have put another value in place of the one written.
      change.value = row[change.column];
      announce();
      this.columnChanges.next(change);
      callback?.(change);
    });
  }

  /** Puts the value into the record; nothing when the request asked for no change. */
  private write(request: OxColumnChange, row: OxDataRow): OxColumnChange | undefined {
    const { column, value, context } = request;
    this.takeSnapshot();
    let oldValue = row[column];
    if (oldValue !== value) {
      row[column] = value;
      this.journal.note(row, column);
      this.tableState.isDirty = true;
      if (this.tracker.originalRow(row)) {
        this.tracker.noteValue(row, column, value);
        oldValue = this.tracker.changes(row)?.columns.get(column)?.oldValue ?? oldValue;
      }
      this.noteWritten(row);
    }
    return request.oldValue === value
      ? undefined
      : {
          column,
          row: this.tableData.indexOf(row),
          value,
          oldValue,
          origValue: this.tracker.changes(row)?.columns.get(column)?.origValue,
          dataTable: this,
          cancelled: false,
          context,
        };
  }

  private noteWritten(row: OxDataRow): void {
    this.tableState.hasModified = this.tracksChanges ? this.tracker.hasModified : true;
    const state = row['RowMod'];
    const isFixed = state === OxRowModValue.added || state === OxRowModValue.deleted;
    if (this.marksRows && !isFixed && !this.tracker.isAdded(row)) {
      const isModified = !this.tracksChanges || this.tracker.changes(row) !== undefined;
      row['RowMod'] = isModified ? OxRowModValue.updated : OxRowModValue.unchanged;
    }
  }
}
