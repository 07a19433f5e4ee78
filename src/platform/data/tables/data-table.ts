import { Observable } from 'rxjs';
import { OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import { oxStrEq, oxStrEqCi } from '@platform/core/utils/text';
import { dataLayer } from '../data-layer';
import type { OxDataActivityPort } from '../data-layer';
import type { OxCancellableHandlerEntry } from '../queue/cancellable-handler';
import { OxColumnWriter } from './column-writer';
import type { OxColumnChangeCallback } from './column-writer';
import type { OxDataRow } from './data-row';
import { buildIndexes, loadBatch, loadRow, matchRowByKeys } from './keyed-rows';
import type {
  OxBatchLoadOptions,
  OxKeyMatchOptions,
  OxKeySets,
  OxLoadOption,
  OxSilent,
} from './keyed-rows';
import type {
  OxColumnChange,
  OxColumnMeta,
  OxDataTableOptions,
  OxTableChange,
  OxTableChangeContext,
  OxTableMeta,
} from './table-change';
import { OxTrackedTable } from './tracked-table';

type ColumnHandler = OxCancellableHandlerEntry<OxColumnChange>['handler'];

/** How one row takes the place of another. */
export interface OxReplaceOptions {
  /** Only note what differs, and leave the record where it is. */
  noteOnly?: boolean;
  silent?: OxSilent;
  /** Receives the notice of the change, so that a batch can be announced at once. */
  collector?: Partial<OxTableChange>;
}

const defaultOptions: OxDataTableOptions = { trackChanges: true, rowMod: true };
/** A table whose deletions count as changes even when only new rows were deleted. */
const alwaysDeletedTable = 'PluginComponent';

/** The rows behind one or more data views. Every change is announced at once, with its cause. */
export class OxDataTable extends OxTrackedTable {
  readonly extendedProps: Record<string, unknown> = {};
  protected tableMeta?: OxTableMeta;
  private compareFirstColumns = ['SysRevID'];
  /** How many views read this table. */
  private holderCount = 0;
  private readonly writer = new OxColumnWriter(this, this.record);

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

  get lastRowIndex(): number {
    return this.count - 1;
  }

  get metaTable(): OxTableMeta | undefined {
    return this.tableMeta;
  }

  set metaTable(metaTable: OxTableMeta | undefined) {
    this.tableMeta = metaTable;
  }

  get columns(): Record<string, OxColumnMeta> | undefined {
    return this.tableMeta?.columns;
  }

  initialize(id: string, rows: OxDataRow[], options?: OxDataTableOptions): void {
    this.release();
    const { settings } = dataLayer;
    this.record.options = {
      ...defaultOptions,
      ...(settings && { rowMod: settings.rowMod }),
      ...options,
    };
    this.tableMeta = this.options.metaTable ?? this.tableMeta;
    this.tableId = id;
    this.takeRows(rows);
    this.notifyChange(OxDataTableChangeKind.load);
  }

  /** Takes the rows in place of the present ones, as saved rows or all as added ones. */
  load(rows?: OxDataRow[], asAdded = false, rowChangeOnViewLoad?: boolean): void {
    const wasEmpty = !this.count;
    this.takeRows(rows ?? []);
    if (asAdded) {
      this.markAllAdded();
    }
    if (!asAdded || !wasEmpty) {
      const context =
        typeof rowChangeOnViewLoad === 'boolean' ? { rowChangeOnViewLoad } : undefined;
      this.notifyChange(OxDataTableChangeKind.load, [], [], { context });
    } else if (this.count) {
      this.notifyChange(OxDataTableChangeKind.add, [this.tableData[0]], [0]);
    }
  }

  /** Puts rows at the end of the list; those appended as deleted are only recorded. */
  append(rows: OxDataRow[] | undefined, kind?: 'added' | 'modified' | 'deleted'): void {
    if (!rows?.length) {
      return;
    }
    if (!this.count && (!kind || kind === 'added')) {
      this.load(rows, kind === 'added');
      return;
    }
    if (kind) {
      this.record.start(this.tableData);
    }
    const isRecorded = this.record.tracksChanges && this.tracker.hasSnapshot;
    if (kind === 'deleted') {
      if (isRecorded) {
        this.record.noteBroughtDeleted(rows);
        const index = this.count + rows.length - 1;
        this.notifyChange(OxDataTableChangeKind.delete, rows.slice(-1), [index]);
      }
      return;
    }
    rows.forEach((row) => this.insertAt(this.count, row));
    if (isRecorded && kind === 'added') {
      rows.forEach((row) => this.record.noteAdded(row));
      const index = this.lastRowIndex;
      this.notifyChange(OxDataTableChangeKind.add, [this.tableData[index]], [index], {
        preventFocus: false,
      });
      return;
    }
    if (isRecorded) {
      this.tracker.appendAsUnchanged(rows);
    }
    if (isRecorded && kind === 'modified') {
      rows.forEach((row) => this.record.noteBroughtModified(row));
    }
    this.notifyChange(OxDataTableChangeKind.load, [], [], { context: { keepCurrentRow: true } });
  }

  clear(): void {
    this.tableData.length = 0;
    this.load(this.tableData);
  }

  /** Drops all rows without announcing it. */
  release(): void {
    this.tableData = [];
    this.journal.noteAll();
    this.resetState();
  }

  /** Notes that a view reads this table. */
  addHolder(): void {
    this.holderCount++;
  }

  /** Notes that a view reads this table no longer; without any, its rows are dropped. */
  removeHolder(): void {
    if (--this.holderCount === 0) {
      this.release();
    }
  }

  /** Removes rows without recording them as deleted, announced by one load at the end. */
  clearData(rows: readonly OxDataRow[], dataviewId?: string): void {
    const context = clearContext(dataviewId);
    const given = new Set(rows);
    if (rows.length === this.count && this.tableData.every((row) => given.has(row))) {
      this.tableRow = -1;
      this.tableData.length = 0;
      this.journal.noteAll();
      this.resetState();
    } else {
      rows.forEach((row) => this.clearDataRow(row, false, false, dataviewId, true));
    }
    this.notifyChange(OxDataTableChangeKind.load, [], [], { context });
  }

  /** Removes one row without recording a deletion, or forgets a deleted row. Returns its index. */
  clearDataRow(
    row: OxDataRow | number,
    noNotify = false,
    fromDeleted = false,
    dataviewId?: string,
    asClearOperation = false,
  ): number {
    const index = fromDeleted ? this.acceptDataRowChanges(row, true) : this.getRowIndex(row);
    const present = this.tableData[index];
    if (!fromDeleted && present) {
      this.tracker.forget(present);
      this.removeAt(index);
      this.record.readFlags();
      if (!noNotify) {
        const context = asClearOperation ? clearContext(dataviewId) : undefined;
        this.notifyChange(OxDataTableChangeKind.clear, [present], [index], { context });
      }
    }
    this.record.state.isDirty &&= this.count > 0;
    return index;
  }

  /** Adds a row, or a copy of a record that the table already holds. Returns its index. */
  addRow(
    row: OxDataRow | undefined,
    makeCurrent = false,
    position?: number,
    preventFocus?: boolean,
    context?: OxTableChangeContext,
  ): number | undefined {
    if (!row) {
      return undefined;
    }
    this.record.start(this.tableData);
    const newRow = this.holds(row) ? { ...row } : row;
    const index = Math.min(Math.max(position ?? this.count, 0), this.count);
    this.insertAt(index, newRow);
    this.record.noteAdded(newRow);
    if (makeCurrent || this.tableRow < 0) {
      this.tableRow = index;
    }
    this.notifyChange(OxDataTableChangeKind.add, [newRow], [index], { preventFocus, context });
    // Who heard of it may have moved the row.
    return this.tableData[index] === newRow ? index : this.tableData.indexOf(newRow);
  }

  /** Deletes a row and records it as deleted. Returns its index, -1 when it isn't here. */
  deleteRow(row: OxDataRow | number): number {
    const index = this.getRowIndex(row);
    const present = this.tableData[index];
    if (!present) {
      return -1;
    }
    this.record.start(this.tableData);
    this.removeAt(index);
    const original = this.tracker.originalRow(present);
    if (original) {
      this.noteReplaced(present, original);
    }
    this.record.noteDeleted(present);
    this.record.state.hasDeleted ||= this.tableId === alwaysDeletedTable;
    this.notifyChange(OxDataTableChangeKind.delete, [present], [index]);
    return index;
  }

  /** Puts a new record in the place of a row that differs from it. */
  replaceRow(row: OxDataRow | number, newRow: OxDataRow, replace = true, silent?: OxSilent): void {
    this.replaceRecord(this.getRowIndex(row), newRow, { noteOnly: !replace, silent });
  }

  /**
   * Replaces the record at an index. What counts as changed is measured against the row's original
   * copy, but whether to replace it against what the row shows now: an unsaved edit must not stay
   * on screen once nothing would save it.
   */
  replaceRecord(index: number, newRow: OxDataRow, options: OxReplaceOptions = {}): void {
    const row = this.tableData[index];
    if (!row || row === newRow) {
      return;
    }
    this.record.start(this.tableData);
    const original = this.tracker.originalRow(row);
    if (original && !this.hasDataRowPropertyChanges(newRow, row)) {
      return;
    }
    if (options.noteOnly) {
      this.tracker.forgetChanges(row);
    } else {
      this.putInPlace(index, newRow);
    }
    for (const column of Object.keys(original ?? {})) {
      if (Object.hasOwn(newRow, column)) {
        this.tracker.noteValue(this.tableData[index], column, newRow[column], {
          origValue: original![column],
          oldValue: row[column],
        });
      }
    }
    this.record.readFlags();
    this.record.state.isDirty ||= this.record.tracksChanges && (this.hasModified || this.hasAdded);
    if (!options.noteOnly) {
      const { silent, collector } = options;
      const isSilent = typeof silent === 'function' ? silent(index, row, newRow) : silent;
      const details = { replacedData: [row] };
      const kind = OxDataTableChangeKind.replace;
      const change = this.notifyChange(kind, [newRow], [index], details, isSilent);
      Object.assign(collector ?? {}, change);
    }
  }

  /** Whether a column write waits for the handlers that may refuse it. */
  get columnChangingInProgress(): boolean {
    return this.writer.isWaiting;
  }

  /** Lets column writes run the data model's hooks. */
  setServices(activity?: OxDataActivityPort): void {
    this.writer.activity = activity ?? this.writer.activity;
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

  /** Writes a column of a row, the current one by default, and calls back once that is decided. */
  asyncSetColumnValue(
    column: string,
    value: unknown,
    row: OxDataRow | number = this.row,
    callback?: OxColumnChangeCallback,
    context?: unknown,
  ): void {
    this.writer.write(column, value, row, callback, context);
  }

  /** Switches off the handlers and the stream of column changes, for writes in bulk. */
  disableColumnChangeEvents(disabled: boolean): void {
    this.writer.areEventsDisabled = disabled;
  }

  /** Registers a handler that may refuse column writes. */
  onColumnChanging(handler: ColumnHandler, id?: string): string {
    return this.writer.changing.onChange(handler, id);
  }

  unRegisterColumnChanging(id?: string): void {
    this.writer.changing.unregister(id);
  }

  /** Registers a handler that is told of a written column before anyone else. */
  onColumnChanged(handler: ColumnHandler, id?: string): string {
    return this.writer.changed.onChange(handler, id);
  }

  unRegisterColumnChanged(id?: string): void {
    this.writer.changed.unregister(id);
  }

  onColumnChange(): Observable<OxColumnChange> {
    return this.writer.changes.asObservable();
  }

  /** How every column write ended, refused ones included, before anything is written. */
  onColumnChangeCompleted(): Observable<OxColumnChange> {
    return this.writer.outcomes.asObservable();
  }

  hasData(): boolean {
    return this.count > 0;
  }

  findRowIndex(predicate: (row: OxDataRow) => boolean, makeCurrent = false): number {
    const index = this.tableData.findIndex(predicate);
    if (makeCurrent && index >= 0) {
      this.tableRow = index;
    }
    return index;
  }

  findRow(predicate: (row: OxDataRow) => boolean, makeCurrent = false): OxDataRow | undefined {
    return this.tableData[this.findRowIndex(predicate, makeCurrent)];
  }

  /** The row's own spelling of a column name. */
  getRowColumnName(row: OxDataRow, name: string, caseSensitive = false): string | undefined {
    const isEqual = caseSensitive ? oxStrEq : oxStrEqCi;
    return Object.keys(row).find((column) => isEqual(column, name));
  }

  getExtendedProp<T = unknown>(name: string): T | undefined {
    return this.extendedProps[name] as T | undefined;
  }

  setExtendedProp(name: string, value: unknown): void {
    this.extendedProps[name] = value;
  }

  removeExtendedProp(name: string): void {
    delete this.extendedProps[name];
  }

  setDataCompareFirstColumns(columns: string[]): void {
    this.compareFirstColumns = columns;
  }

  hasDataRowPropertyChanges(
    newRow: OxDataRow | undefined,
    oldRow: OxDataRow | undefined,
    fields: readonly string[] = Object.keys(newRow ?? {}),
  ): boolean {
    const differs = (column: string) => newRow?.[column] !== oldRow?.[column];
    return this.compareFirstColumns.some(differs) || fields.some(differs);
  }

  matchRowByKeys(
    dataRow: OxDataRow,
    keySets: OxKeySets,
    options?: OxKeyMatchOptions,
    rows: readonly OxDataRow[] = this.tableData,
  ): number {
    return matchRowByKeys(dataRow, keySets, rows, options);
  }

  /** Merges one row that came again from the server into the rows. Returns its index. */
  loadDataRow(
    row: OxDataRow,
    loadOption: OxLoadOption | undefined,
    keySets: OxKeySets,
    matchOptions?: OxKeyMatchOptions,
    silent?: OxSilent,
    preventFocus?: boolean,
  ): number {
    return loadRow(this, row, keySets, { loadOption, silent, preventFocus }, matchOptions);
  }

  loadBatchDataRows(
    rows: OxDataRow[] | undefined,
    keySets: OxKeySets,
    options: OxBatchLoadOptions,
  ): void {
    loadBatch(this, rows, keySets, options);
  }

  /** The index of the first row for each text in a column, as the texts stand. */
  buildIndexes(column: string): Map<string, number> {
    return buildIndexes(this.tableData, column, { caseSensitiveValues: true });
  }

  private takeRows(rows: OxDataRow[]): void {
    this.tableData = rows;
    this.journal.noteAll();
    this.tableRow = rows.length ? 0 : -1;
    this.resetState();
  }

  private markAllAdded(): void {
    // Nothing was there before: a rollback leaves the table empty.
    this.record.start([]);
    this.tableData.forEach((row) => this.record.noteAdded(row));
  }

  private holds(row: OxDataRow): boolean {
    return this.tracker.hasSnapshot ? this.tracker.isTracked(row) : this.tableData.includes(row);
  }
}

function clearContext(dataviewId?: string): OxTableChangeContext {
  return { dataviewId, rowChangeOnViewLoad: false, isClearOperation: true };
}
