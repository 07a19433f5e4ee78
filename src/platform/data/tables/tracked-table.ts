import type { Observable } from 'rxjs';
import { OxDataTableChangeKind, OxRowModValue } from '@platform/core/enums/data-enums';
import { OxChangeRecord } from './change-record';
import type { OxDataTableState } from './change-record';
import type { OxDataRow } from './data-row';
import type { OxRowChangeEntry } from './row-tracker';
import type { OxColumnChange, OxDataTableOptions, OxTableChange } from './table-change';
import { OxTableJournal } from './table-journal';
import { OxTableNotices } from './table-notices';

/** Which changes are committed; "default" stands for all of them. */
export type OxCommitKind = 'default' | 'added' | 'modified' | 'deleted';

/** Told of each copy that is handed out; `isOriginal` tells the two lists of copies apart. */
export type OxCopyCallback = (
  copy: OxDataRow | OxDataRow[],
  index: number,
  isOriginal: boolean,
) => void;

/** Rows that remember what happened to them since the last commit, and can go back to it. */
export abstract class OxTrackedTable {
  readonly journal = new OxTableJournal();
  protected tableId?: string;
  protected tableData: OxDataRow[] = [];
  protected tableRow = -1;
  protected readonly record = new OxChangeRecord();
  protected readonly tracker = this.record.tracker;
  private readonly replacedBy = new WeakMap<OxDataRow, OxDataRow>();
  private readonly notices = new OxTableNotices(() => {
    const context = { keepCurrentRow: true, rowChangeOnViewLoad: true };
    this.notifyChange(OxDataTableChangeKind.load, [], [], { context });
  });

  get id(): string | undefined {
    return this.tableId;
  }

  get data(): OxDataRow[] {
    return this.tableData;
  }

  get count(): number {
    return this.tableData.length;
  }

  get options(): OxDataTableOptions {
    return this.record.options;
  }

  get isDirty(): boolean {
    return this.record.state.isDirty;
  }

  get hasModified(): boolean {
    return this.record.state.hasModified;
  }

  get hasAdded(): boolean {
    return this.record.state.hasAdded;
  }

  get hasDeleted(): boolean {
    return this.record.state.hasDeleted;
  }

  get state(): OxDataTableState {
    return { ...this.record.state };
  }

  get hasChanges(): boolean {
    return (this.record.tracksChanges && this.hasModified) || this.hasAdded || this.hasDeleted;
  }

  get modifiedRows(): OxDataRow[] {
    return this.tableData.filter((row) => this.tracker.changes(row));
  }

  get addedRows(): OxDataRow[] {
    return this.tableData.filter((row) => this.tracker.isAdded(row));
  }

  get addModRows(): OxDataRow[] {
    return [...this.addedRows, ...this.modifiedRows];
  }

  /** The index of a row record or of an index within the table, else -1. */
  getRowIndex(row: OxDataRow | number): number {
    if (typeof row === 'number') {
      return row >= 0 && row < this.count ? row : -1;
    }
    return this.tableData.indexOf(row);
  }

  getModifiedRowIndexes(): number[] {
    return this.indexesOf((row) => this.tracker.changes(row) !== undefined);
  }

  getAddedRowIndexes(): number[] {
    return this.indexesOf((row) => this.tracker.isAdded(row));
  }

  /** The deleted rows as they were; marked copies of them when rows carry their state. */
  deletedRows(unmarked = false): OxDataRow[] {
    return this.record.marksRows && !unmarked
      ? this.getDeletedClonedRows(false, true)
      : [...this.tracker.deletedOriginals];
  }

  /** The places that the deleted rows had at the last commit. */
  getDeletedRowIndexes(): number[] {
    return this.tracker.deletedOriginals.map((row) => this.tracker.originals.indexOf(row));
  }

  getOriginalDeletedIndexes(deletedRow: number | OxDataRow): {
    deletedIdx: number;
    originalIdx: number;
  } {
    const original = this.findDeleted(deletedRow);
    return {
      deletedIdx: original ? this.tracker.deletedOriginals.indexOf(original) : -1,
      originalIdx: original ? this.tracker.originals.indexOf(original) : -1,
    };
  }

  isRowModified(index: number): boolean {
    return this.tracker.changes(this.tableData[index]) !== undefined;
  }

  isRowAdded(row: OxDataRow | number): boolean {
    return this.tracker.isAdded(this.tableData[this.getRowIndex(row)]);
  }

  getRowColumnChanges(row: OxDataRow | number): OxColumnChange[] {
    const index = this.getRowIndex(row);
    const columns = this.tracker.changes(this.tableData[index])?.columns ?? [];
    return Array.from(columns, ([column, { newValue, oldValue, origValue }]) => ({
      column,
      row: index,
      value: newValue,
      oldValue,
      origValue,
      dataTable: this,
      cancelled: false,
    }));
  }

  getColumnChange(
    column: string,
    row: OxDataRow | number = this.tableRow,
  ): OxColumnChange | undefined {
    return this.getRowColumnChanges(row).find((change) => change.column === column);
  }

  /** The row as it was at the last commit; the row itself where there is no such copy. */
  getOriginalDataRow(row: OxDataRow | number): OxDataRow | undefined {
    const present = this.tableData[this.getRowIndex(row)];
    return present && (this.tracker.originalRow(present) ?? present);
  }

  /** The row as it was at the last commit; nothing for an added row. */
  getOriginalRow(index: number): OxDataRow | undefined {
    const row = this.tableData[index];
    return this.record.tracksChanges ? row && this.tracker.originalRow(row) : row;
  }

  /** Copies of the modified rows, after copies of what they were when these are asked for. */
  getModifiedClonedRows(
    withOriginals = false,
    mark = false,
    callback?: OxCopyCallback,
  ): OxDataRow[] {
    const originals: OxDataRow[] = [];
    const copies = this.getModifiedRowIndexes().map((index) => {
      const row = this.tableData[index];
      const copy = copyRow(row, mark, OxRowModValue.updated);
      callback?.(copy, index, false);
      if (withOriginals) {
        originals.push(copyRow(this.getOriginalDataRow(row)!, mark, OxRowModValue.unchanged));
        callback?.(originals, index, true);
      }
      return copy;
    });
    return [...originals, ...copies];
  }

  /** Copies of the deleted rows, followed by unmarked copies when these are asked for. */
  getDeletedClonedRows(
    withOriginals = false,
    mark = false,
    callback?: OxCopyCallback,
  ): OxDataRow[] {
    const originals: OxDataRow[] = [];
    const copies = this.tracker.deletedOriginals.map((row) => {
      const index = this.tracker.originals.indexOf(row);
      const copy = copyRow(row, mark, OxRowModValue.deleted);
      callback?.(copy, index, false);
      if (withOriginals) {
        originals.push(copyRow(row, mark, OxRowModValue.unchanged));
        callback?.(originals, index, true);
      }
      return copy;
    });
    return [...copies, ...originals];
  }

  getAddedClonedRows(
    mark = false,
    callback?: (copy: OxDataRow, index: number) => void,
  ): OxDataRow[] {
    return this.getAddedRowIndexes()
      .filter((index) => Object.keys(this.tableData[index]).length)
      .map((index) => {
        const copy = copyRow(this.tableData[index], mark, OxRowModValue.added);
        callback?.(copy, index);
        return copy;
      });
  }

  /** Copies of all rows, followed by the deleted ones when these are asked for. */
  getDataCloned(
    withDeleted = false,
    mark = false,
    callback?: (copy: OxDataRow) => void,
  ): OxDataRow[] {
    const copies = this.tableData.map((row) => {
      const copy = copyRow(row, mark, this.stateOf(row));
      callback?.(copy);
      return copy;
    });
    return withDeleted ? [...copies, ...this.getDeletedClonedRows(false, mark)] : copies;
  }

  /** Makes the present state, or one kind of changes, the state to go back to. */
  commit(kind: OxCommitKind = 'default'): void {
    switch (kind) {
      case 'added':
        this.addedRows.forEach((row) => this.record.accept(row, this.tableData.indexOf(row)));
        this.record.state.hasAdded = false;
        break;
      case 'modified':
        this.modifiedRows.forEach((row) => this.record.accept(row, -1));
        this.record.state.hasModified = false;
        break;
      case 'deleted':
        this.deletedRows(true).forEach((row) => this.tracker.acceptDeletion(row));
        this.record.state.hasDeleted = false;
        break;
      default:
        (this.record.tracksChanges ? this.addModRows : this.tableData).forEach((row) =>
          this.clearRowMod(row),
        );
        this.resetState();
    }
    const { hasAdded, hasModified, hasDeleted } = this.record.state;
    if (!hasAdded && !hasModified && !hasDeleted) {
      this.resetState();
    }
    this.notifyChange(OxDataTableChangeKind.commit);
  }

  commitAdded(): void {
    this.commit('added');
  }

  commitModified(): void {
    this.commit('modified');
  }

  commitDeleted(): void {
    this.commit('deleted');
  }

  /**
   * Makes a row's present state its original one, or forgets a deleted row, which is named by its
   * place among the deleted rows or by its original copy. Returns the row's index, -1 without one.
   */
  acceptDataRowChanges(row: OxDataRow | number, deleted = false): number {
    if (!this.tracker.hasSnapshot) {
      return -1;
    }
    if (deleted) {
      const original = this.findDeleted(row);
      const place = original ? this.tracker.originals.indexOf(original) : -1;
      if (original) {
        this.tracker.acceptDeletion(original);
        this.record.state.hasDeleted = this.tracker.hasDeleted;
      }
      return place;
    }
    const index = this.getRowIndex(row);
    if (index >= 0) {
      this.record.accept(this.tableData[index], index);
      this.record.readFlags();
    }
    return index;
  }

  /** Restores a row's original state, or brings a deleted row back. Returns its index or -1. */
  rejectDataRowChanges(row: OxDataRow | number, deleted = false): number {
    if (!this.tracker.hasSnapshot) {
      return -1;
    }
    const index = deleted ? this.restoreDeleted(row) : this.getRowIndex(row);
    const present = this.tableData[index];
    if (!deleted && present && this.tracker.isAdded(present)) {
      this.tracker.noteDeleted(present);
      this.removeAt(index);
      this.record.readFlags();
      this.notifyChange(OxDataTableChangeKind.delete, [present], [index]);
    } else if (!deleted && present && this.tracker.changes(present)) {
      const restored = { ...this.tracker.originalRow(present) };
      this.putInPlace(index, restored);
      this.record.readFlags();
      this.notifyChange(OxDataTableChangeKind.replace, [restored], [index], {
        replacedData: [present],
      });
    }
    return index;
  }

  /** Restores every row as it was at the last commit. */
  rollback(): void {
    if (this.tracker.hasSnapshot) {
      for (const row of this.tableData) {
        const original = this.tracker.originalRow(row);
        if (original) {
          this.noteReplaced(row, original);
        }
      }
      this.tableData = [...this.tracker.originals];
      this.journal.noteAll();
    }
    this.resetState();
    if (this.tableRow < 0 || this.tableRow >= this.count) {
      this.tableRow = this.count ? 0 : -1;
    }
    this.notifyChange(OxDataTableChangeKind.rollback);
  }

  /** Forgets what changed; with `keepOriginal` false the original copies stay. */
  resetState(keepOriginal?: boolean): void {
    if (keepOriginal === false) {
      this.tracker.forgetAllChanges(this.tableData);
      this.record.resetFlags();
    } else {
      this.record.reset();
    }
  }

  /** Records a row as modified without writing a column. */
  setRowAsModified(
    row: OxDataRow | number,
    mark?: OxRowModValue,
    exact = false,
  ): OxRowChangeEntry | undefined {
    const present = this.tableData[this.getRowIndex(row)];
    if (!this.record.tracksChanges || !present) {
      return undefined;
    }
    this.record.start(this.tableData);
    if (this.tracker.isAdded(present)) {
      return undefined;
    }
    return this.record.noteModified(present, mark, exact);
  }

  refreshDirtyFlag(): void {
    const { hasModified, hasAdded, hasDeleted } = this.record.state;
    this.record.state.isDirty = hasModified || hasAdded || hasDeleted;
  }

  clearRowMod(row: OxDataRow): void {
    this.record.clearMark(row);
  }

  /** Keeps copies of rows that were put at the end of the list, so that they count as unchanged. */
  appendToOriginal(rows: readonly OxDataRow[]): void {
    if (this.record.tracksChanges) {
      const known = this.tracker.hasSnapshot;
      this.record.start(this.tableData);
      if (known) {
        this.tracker.appendAsUnchanged(rows);
      }
    }
  }

  /** The record that stands for the given one now: itself, what replaced it, or nothing. */
  presentRow(row: OxDataRow): OxDataRow | undefined {
    return this.findPresent(row, (one) => this.tableData.includes(one));
  }

  /** The records that stand for the given ones now. Those that are gone stay: they may come back. */
  presentRows(rows: readonly OxDataRow[]): OxDataRow[] {
    const tableRows = new Set(this.tableData);
    return rows.map((row) => this.findPresent(row, (one) => tableRows.has(one)) ?? row);
  }

  onTableChanges(): Observable<OxTableChange> {
    return this.notices.changes.asObservable();
  }

  /** Every removal as it happens, also in a batch: the rows of child views go with their parents. */
  onRowsRemoved(): Observable<OxTableChange> {
    return this.notices.removals.asObservable();
  }

  /**
   * Does work that changes many rows and tells of it once, at the end, as one load after which the
   * same record is current. Each write may still be refused. What the work reads is up to date.
   */
  runBatch<T>(work: () => T): T {
    return this.notices.runBatch(work);
  }

  /** Lets this table wait for the end of another one's batch, if that has one. */
  joinBatchOf(table: OxTrackedTable): void {
    this.notices.joinBatchOf(table.notices);
  }

  /** Builds the notice of a change and sends it, unless it is silent. */
  notifyChange(
    action: OxDataTableChangeKind,
    changedData: OxDataRow[] = [],
    changedIndexes: number[] = [],
    details: Partial<OxTableChange> = {},
    silent = false,
  ): OxTableChange {
    const change: OxTableChange = {
      replacedData: [],
      ...details,
      action,
      data: this.tableData,
      changedData,
      changedIndexes,
      table: this,
    };
    if (!silent) {
      this.notifyTableChange(change);
    }
    return change;
  }

  notifyTableChange(change: OxTableChange | undefined): void {
    if (change) {
      this.notices.send(change);
    }
  }

  protected insertAt(index: number, row: OxDataRow): void {
    this.tableData.splice(index, 0, row);
    this.journal.note(row);
  }

  /** Takes a row out of the list; the current row stays within it. */
  protected removeAt(index: number): void {
    const [row] = this.tableData.splice(index, 1);
    this.journal.note(row);
    this.tableRow = Math.min(this.tableRow, this.count - 1);
  }

  /** Puts a record in the place of another one, with the same original copy. */
  protected putInPlace(index: number, newRow: OxDataRow): void {
    const row = this.tableData[index];
    this.tracker.replace(row, newRow);
    this.tableData[index] = newRow;
    this.noteReplaced(row, newRow);
    this.journal.note(row);
    this.journal.note(newRow);
  }

  /** Notes which record stands for another one from now on, or will when a deletion is undone. */
  protected noteReplaced(row: OxDataRow, newRow: OxDataRow): void {
    this.replacedBy.set(row, newRow);
    this.replacedBy.delete(newRow);
  }

  private findPresent(
    row: OxDataRow,
    isPresent: (row: OxDataRow) => boolean,
  ): OxDataRow | undefined {
    let present: OxDataRow | undefined = row;
    while (present && !isPresent(present)) {
      present = this.replacedBy.get(present);
    }
    return present;
  }

  private restoreDeleted(row: OxDataRow | number): number {
    const original = this.findDeleted(row);
    if (!original) {
      return -1;
    }
    const index = Math.min(this.tracker.originals.indexOf(original), this.count);
    const restored = { ...original };
    this.tracker.restore(original, restored);
    this.noteReplaced(original, restored);
    this.insertAt(index, restored);
    this.record.state.hasDeleted = this.tracker.hasDeleted;
    this.notifyChange(OxDataTableChangeKind.add, [restored], [index]);
    return index;
  }

  private findDeleted(row: OxDataRow | number): OxDataRow | undefined {
    const { deletedOriginals } = this.tracker;
    return typeof row === 'number'
      ? deletedOriginals[row]
      : deletedOriginals.find((original) => original === row);
  }

  private indexesOf(predicate: (row: OxDataRow) => boolean): number[] {
    return this.tableData.flatMap((row, index) => (predicate(row) ? [index] : []));
  }

  private stateOf(row: OxDataRow): OxRowModValue {
    if (this.tracker.isAdded(row)) {
      return OxRowModValue.added;
    }
    return this.tracker.changes(row) ? OxRowModValue.updated : OxRowModValue.unchanged;
  }
}

function copyRow(row: OxDataRow, mark: boolean, state: OxRowModValue): OxDataRow {
  return mark ? { ...row, RowMod: state } : { ...row };
}
