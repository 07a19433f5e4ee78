import { map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import { writeField } from './read-field';

/** Writes into the rows: those of a bound grid through its view, where somebody may refuse a value. */
export class OxGridRowWriter {
  constructor(private readonly grid: OxGrid) {}

  /** Writes a value, and tells whether it was accepted. */
  write(row: OxDataRow, field: string, value: unknown): Observable<boolean> {
    const { view } = this.grid.follower;
    if (!view) {
      writeField(row, field, value);
      this.grid.aggregates.checkAggregatesChanges(field);
      return of(true);
    }
    const { objectId: id } = this.grid;
    const context = { id, description: 'value set by grid', data: { isEmbeddedOnGrid: true } };
    return view
      .setAsync(field, value, undefined, row, context)!
      .pipe(map(({ cancelled }) => !cancelled));
  }

  /** Writes one value into many rows, which is told of once. */
  writeAll(rows: readonly OxDataRow[], field: string, value: unknown): void {
    const { view } = this.grid.follower;
    if (view) {
      view.table.runBatch(() => rows.forEach((row) => view.set(field, value, row)));
    } else {
      rows.forEach((row) => writeField(row, field, value));
      this.grid.aggregates.checkAggregatesChanges(field);
    }
  }

  /** Adds an empty row behind the others. */
  add(): OxDataRow | undefined {
    const { model, follower, loading, rows } = this.grid;
    if (loading.isCustomLoading) {
      return undefined;
    }
    const row: OxDataRow = {};
    rows.keepInSight([row]);
    if (follower.view) {
      follower.view.addRow(row, true, undefined, true);
      follower.catchUp();
    } else {
      (model.data ??= []).push(row);
      this.grid.updateRows();
    }
    return row;
  }

  remove(row: OxDataRow): void {
    const { model, follower } = this.grid;
    if (follower.view) {
      follower.view.deleteRow(row);
    } else {
      model.data?.splice(model.data.indexOf(row), 1);
    }
  }
}
