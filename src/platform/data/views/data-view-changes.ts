import type { OxDataRow } from '../tables/data-row';
import type { OxDataTable } from '../tables/data-table';
import type { OxColumnChange } from '../tables/table-change';
import type { OxCommitKind } from '../tables/tracked-table';

/** A row record, or its index among the rows that a view shows. */
export type OxRowOrIndex = OxDataRow | number;

/**
 * What happened since the last commit to the rows behind a view. Everything comes from the table,
 * whose own operations tell more; only the row arguments count the rows of the view.
 */
export abstract class OxDataViewChanges {
  abstract get table(): OxDataTable;
  abstract getRowIndex(row: OxRowOrIndex): number;
  abstract getTableRowIndex(row?: OxRowOrIndex): number;
  /** Of the given rows those that the view shows, when only these are wanted. */
  abstract filterByView(rows: OxDataRow[], onlyView: boolean): OxDataRow[];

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
}
