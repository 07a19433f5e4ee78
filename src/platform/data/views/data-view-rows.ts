import type { Observable } from 'rxjs';
import type { OxDataRow } from '../tables/data-row';
import type { OxColumnChange, OxColumnMeta, OxTableMeta } from '../tables/table-change';
import type { OxColumnChangeCallback } from '../tables/column-writer';
import { OxDataViewChanges } from './data-view-changes';
import type { OxRowOrIndex } from './data-view-changes';

/** Reads and writes the rows that a view shows. Without a row argument the current row is meant. */
export abstract class OxDataViewRows extends OxDataViewChanges {
  /** The rows shown; the same list until they change. */
  abstract get data(): OxDataRow[];
  /** The index of the current row, -1 for none. */
  abstract get row(): number;
  abstract set row(row: number);
  abstract dataRow(index?: number): OxDataRow | undefined;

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

  private recordOf(row: OxRowOrIndex | undefined): OxRowOrIndex {
    return typeof row === 'object' ? row : (this.dataRow(row) ?? -1);
  }
}
