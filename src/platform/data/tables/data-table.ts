import { OxDataTableChangeKind, OxRowModValue } from '@platform/core/enums/data-enums';
import { oxStrEq, oxStrEqCi } from '@platform/core/utils/text';
import { dataLayer } from '../data-layer';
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
  OxColumnMeta,
  OxDataTableOptions,
  OxTableChange,
  OxTableChangeContext,
  OxTableMeta,
} from './table-change';
import { OxWritableTable } from './writable-table';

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
export class OxDataTable extends OxWritableTable {
  readonly extendedProps: Record<string, unknown> = {};
  protected tableMeta?: OxTableMeta;
  private compareFirstColumns = ['SysRevID'];
  /** How many views read this table. */
  private holderCount = 0;

  get lastRowIndex(): number {
    return this.count - 1;
  }

  get options(): OxDataTableOptions {
    return this.tableOptions;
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
    this.tableOptions = {
      ...defaultOptions,
      ...(settings && { rowMod: settings.rowMod }),
      ...options,
    };
    this.tableMeta = this.tableOptions.metaTable ?? this.tableMeta;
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
      this.takeSnapshot();
    }
    const isRecorded = this.tracksChanges && this.tracker.hasSnapshot;
    if (kind === 'deleted') {
      if (isRecorded) {
        this.appendDeleted(rows);
      }
      return;
    }
    rows.forEach((row) => this.insertAt(this.count, row));
    if (isRecorded && kind === 'added') {
      rows.forEach((row) => this.noteAdded(row));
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
      rows.forEach((row) => this.noteModified(row));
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
      this.readFlags();
      if (!noNotify) {
        const context = asClearOperation ? clearContext(dataviewId) : undefined;
        this.notifyChange(OxDataTableChangeKind.clear, [present], [index], { context });
      }
    }
    this.tableState.isDirty &&= this.count > 0;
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
    this.takeSnapshot();
    const newRow = this.holds(row) ? { ...row } : row;
    const index = Math.min(Math.max(position ?? this.count, 0), this.count);
    this.insertAt(index, newRow);
    this.noteAdded(newRow);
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
    this.takeSnapshot();
    this.tracker.noteDeleted(present);
    this.removeAt(index);
    this.readFlags();
    if (!this.tracksChanges || this.tableId === alwaysDeletedTable) {
      this.tableState.hasDeleted = true;
    }
    this.tableState.isDirty = true;
    if (this.marksRows) {
      present['RowMod'] = OxRowModValue.deleted;
    }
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
    this.takeSnapshot();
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
    this.readFlags();
    this.tableState.isDirty ||= this.tracksChanges && (this.hasModified || this.hasAdded);
    if (!options.noteOnly) {
      const { silent, collector } = options;
      const isSilent = typeof silent === 'function' ? silent(index, row, newRow) : silent;
      const details = { replacedData: [row] };
      const kind = OxDataTableChangeKind.replace;
      const change = this.notifyChange(kind, [newRow], [index], details, isSilent);
      Object.assign(collector ?? {}, change);
    }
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

  buildIndexes(column: string): Map<string, number> {
    return buildIndexes(this.tableData, column);
  }

  private takeRows(rows: OxDataRow[]): void {
    this.tableData = rows;
    this.journal.noteAll();
    this.tableRow = rows.length ? 0 : -1;
    this.resetState();
  }

  private markAllAdded(): void {
    if (this.tracksChanges) {
      // Nothing was there before: a rollback leaves the table empty.
      this.tracker.start([]);
    }
    this.tableData.forEach((row) => this.noteAdded(row));
  }

  private noteAdded(row: OxDataRow): void {
    if (this.tracksChanges) {
      this.tracker.noteAdded(row);
    }
    this.tableState.hasAdded = true;
    this.tableState.isDirty = true;
    if (this.marksRows) {
      row['RowMod'] = OxRowModValue.added;
    }
  }

  private noteModified(row: OxDataRow): void {
    const before = row['RowMod'];
    this.tracker.noteValue(row, 'RowMod', OxRowModValue.updated, {
      origValue: before,
      oldValue: before,
    });
    if (this.marksRows) {
      row['RowMod'] = OxRowModValue.updated;
    }
    this.tableState.hasModified = this.tracker.hasModified;
    this.tableState.isDirty = true;
  }

  private appendDeleted(rows: OxDataRow[]): void {
    this.tracker.appendAsDeleted(rows);
    if (this.marksRows) {
      rows.forEach((row) => (row['RowMod'] = OxRowModValue.deleted));
    }
    this.tableState.hasDeleted = true;
    this.tableState.isDirty = true;
    this.notifyChange(
      OxDataTableChangeKind.delete,
      [rows[rows.length - 1]],
      [this.count + rows.length - 1],
    );
  }

  private holds(row: OxDataRow): boolean {
    return this.tracker.hasSnapshot ? this.tracker.isTracked(row) : this.tableData.includes(row);
  }
}

function clearContext(dataviewId?: string): OxTableChangeContext {
  return { dataviewId, rowChangeOnViewLoad: false, isClearOperation: true };
}
