import { inject } from '@angular/core';
import { map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import { gridStrings } from '../model/grid-strings';
import { writeField } from './read-field';

/** Writes into the rows: those of a bound grid through its view, where somebody may refuse a value. */
export class OxGridRowWriter {
  private readonly toasts = inject(OX_TOAST_PORT, { optional: true });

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

  /** Adds an empty row behind the others, unless the view would hide it. */
  add(): OxDataRow | undefined {
    const { model, follower, loading, rows } = this.grid;
    if (loading.isCustomLoading) {
      return undefined;
    }
    const row: OxDataRow = {};
    if (!follower.view) {
      (model.data ??= []).push(row);
    } else if (follower.view.addRow(row, true, undefined, true) < 0) {
      follower.view.table.deleteRow(row);
      this.toasts?.show({ message: gridStrings.newRowsHidden, toastType: OxToastType.Warning });
      return undefined;
    }
    rows.keepInSight([row]);
    this.showRows();
    return row;
  }

  remove(row: OxDataRow): void {
    const { model, follower } = this.grid;
    if (follower.view) {
      follower.view.deleteRow(row);
    } else {
      model.data?.splice(model.data.indexOf(row), 1);
    }
    this.showRows();
  }

  private showRows(): void {
    this.grid.follower.catchUp();
    this.grid.updateRows();
  }
}
