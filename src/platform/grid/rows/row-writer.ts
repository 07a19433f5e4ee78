import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import { writeField } from './read-field';

/** Writes into the rows: those of a bound grid through its view, where somebody may refuse a value. */
export class OxGridRowWriter {
  constructor(private readonly grid: OxGrid) {}

  write(row: OxDataRow, field: string, value: unknown): void {
    const { view } = this.grid.follower;
    if (view) {
      view.set(field, value, row);
    } else {
      writeField(row, field, value);
    }
  }

  /** Writes one value into many rows, which is told of once. */
  writeAll(rows: readonly OxDataRow[], field: string, value: unknown): void {
    const write = () => rows.forEach((row) => this.write(row, field, value));
    const { view } = this.grid.follower;
    if (view && rows.length > 1) {
      view.table.runBatch(write);
    } else {
      write();
    }
  }
}
