import type { Observable } from 'rxjs';
import type { OxColumnChangeCallback } from '../tables/column-writer';
import type { OxDataRow } from '../tables/data-row';
import type { OxDataTable } from '../tables/data-table';
import type { OxColumnChange, OxColumnMeta, OxTableMeta } from '../tables/table-change';
import type { OxCommitKind } from '../tables/tracked-table';

/** A row record, or its index among the rows that a view shows. */
export type OxRowOrIndex = OxDataRow | number;

/**
 * Reads and writes the rows that a view shows, and hands on what the table knows of their changes.
 * Without a row argument the current row is meant.
 */
export abstract class OxDataViewRows {
  abstract get table(): OxDataTable;
  /** The rows shown; the same list until they change. */
  abstract get data(): OxDataRow[];
  /** The index of the current row, -1 for none. */
  abstract get row(): number;
  abstract set row(row: number);
  abstract dataRow(index?: number): OxDataRow | undefined;
  /** Of the given rows those that the view shows, when only these are wanted. */
  abstract filterByView(rows: OxDataRow[], onlyView: boolean): OxDataRow[];

  get metaTable(): OxTableMeta | undefined {
    return this.table?.metaTable;
  }

  get columns(): Record<string, OxColumnMeta> | undefined {
    return this.table?.columns;
  }

  get tableData(): OxDataRow[] {
    return this.table?.data ?? [];
  }

  get count(): number {
    return this.data.length;
  }

  get lastRowIndex(): number {
    return this.count - 1;
  }

  get curDataRow(): OxDataRow | undefined {
    return this.dataRow();
  }

  getData(): OxDataRow[] {
    return this.data;
  }

  hasData(): boolean {
    return this.count > 0;
  }

  getRowIndex(
    row: OxRowOrIndex,
    rows: readonly OxDataRow[] = this.data,
    fallback?: (rows: readonly OxDataRow[], row: OxRowOrIndex) => number,
  ): number {
    let index = typeof row === 'number' ? row : rows.indexOf(row);
    if (index < 0 && fallback) {
      index = fallback(rows, row);
    }
    return index >= 0 && index < rows.length ? index : -1;
  }

  /** The place in the table of a row that the view shows, or -1. */
  getTableRowIndex(row: OxRowOrIndex = this.row): number {
    const record = this.data[this.getRowIndex(row)];
    return record ? this.tableData.indexOf(record) : -1;
  }

  getTableRowIndexFromViewIdx(index: number = this.row): number {
    return this.getTableRowIndex(index);
  }

  findRowIndex(predicate: (row: OxDataRow) => boolean, setCurrent = false): number {
    const index = this.data.findIndex(predicate);
    if (setCurrent && index >= 0) {
      this.row = index;
    }
    return index;
  }

  findRow(predicate: (row: OxDataRow) => boolean, setCurrent = false): OxDataRow | undefined {
    return this.data[this.findRowIndex(predicate, setCurrent)];
  }

  // The type of a column is known to whoever reads it.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  get<T = any>(column: string, row?: number): T | undefined {
    return this.dataRow(row)?.[column];
  }

  getValues(columns: readonly string[], row?: number): unknown[] {
    const record = this.dataRow(row);
    return columns.map((column) => record?.[column]);
  }

  /** Writes a column, unless a handler refuses it. A record is found wherever it is by now. */
  set(column: string, value: unknown, row?: OxRowOrIndex, context?: unknown): void {
    this.table.set(column, value, this.recordOf(row), context);
  }

  /** Writes a column and tells how it ended, through the callback or as a stream of one value. */
  setAsync(
    column: string,
    value: unknown,
    callback?: OxColumnChangeCallback,
    row?: OxRowOrIndex,
    context?: unknown,
  ): Observable<OxColumnChange> | undefined {
    return this.table.setAsync(column, value, callback, this.recordOf(row), context);
  }

  /** Deletes a row. Returns the table index that it had, or -1. */
  deleteRow(row: OxRowOrIndex = this.row): number {
    const index = this.getTableRowIndex(row);
    return index < 0 ? -1 : this.table.deleteRow(index);
  }

  replaceRow(row: OxRowOrIndex, newRow: OxDataRow): void {
    const index = this.getTableRowIndex(row);
    if (index >= 0) {
      this.table.replaceRow(index, newRow);
    }
  }

  /**
   * Moves a row to another index by trading the values of the column that the view is sorted by with
   * each neighbour on the way. Returns the new index.
   */
  updateSequence(column: string, fromIndex: number, toIndex: number): number {
    const moved = this.dataRow(fromIndex);
    const step = Math.sign(toIndex - fromIndex);
    if (!moved || !this.dataRow(toIndex)) {
      return -1;
    }
    for (let index = fromIndex; index !== toIndex; index += step) {
      const value = this.get(column, index);
      const neighbourValue = this.get(column, index + step);
      this.set(column, value, index + step);
      this.set(column, neighbourValue, this.data.indexOf(moved));
    }
    this.row = toIndex;
    return toIndex;
  }

  loadingIndicator(fallback: boolean): boolean {
    return this.table?.options.loadingIndicator ?? fallback;
  }

  // What happened since the last commit to the rows of the table.

  get isDirty(): boolean {
    return this.table.isDirty;
  }

  get hasModified(): boolean {
    return this.table.hasModified;
  }

  get hasAdded(): boolean {
    return this.table.hasAdded;
  }

  get hasDeleted(): boolean {
    return this.table.hasDeleted;
  }

  get hasChanges(): boolean {
    return this.hasModified || this.hasAdded || this.hasDeleted;
  }

  commit(kind?: OxCommitKind): void {
    this.table.commit(kind);
  }

  rollback(): void {
    this.table.rollback();
  }

  /** The modified rows of the table, or only those that the view shows. */
  modifiedRows(onlyView = false): OxDataRow[] {
    return this.filterByView(this.table.modifiedRows, onlyView);
  }

  addedRows(onlyView = false): OxDataRow[] {
    return this.filterByView(this.table.addedRows, onlyView);
  }

  deletedRows(): OxDataRow[] {
    return this.table.deletedRows();
  }

  addModRows(): OxDataRow[] {
    return this.table.addModRows;
  }

  isRowModified(tableIndex: number): boolean {
    return this.table.isRowModified(tableIndex);
  }

  getColumnChange(column: string, row?: number): OxColumnChange | undefined {
    return this.getRowColumnChanges(row).find((change) => change.column === column);
  }

  getRowColumnChanges(row?: number): OxColumnChange[] {
    return this.table
      .getRowColumnChanges(this.getTableRowIndex(row))
      .map((change) => ({ ...change, row: this.getRowIndex(change.dataTable!.data[change.row]) }));
  }

  getOriginalDataRow(row?: number): OxDataRow | undefined {
    return this.table.getOriginalDataRow(this.getTableRowIndex(row));
  }

  /** See the table's operation; a deleted row is named as there. */
  acceptDataRowChanges(row: OxRowOrIndex, deleted = false): number {
    return this.table.acceptDataRowChanges(deleted ? row : this.getTableRowIndex(row), deleted);
  }

  rejectDataRowChanges(row: OxRowOrIndex, deleted = false): number {
    return this.table.rejectDataRowChanges(deleted ? row : this.getTableRowIndex(row), deleted);
  }

  private recordOf(row: OxRowOrIndex | undefined): OxRowOrIndex {
    return typeof row === 'object' ? row : (this.dataRow(row) ?? -1);
  }
}
