import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridKey } from '../model/grid-selection-options';

/** The orders in which a grid knows its rows. */
export interface OxRowOrders {
  /** The rows as the grid got them; those of a bound grid in the order of its view. */
  rows: readonly OxDataRow[];
  /** The rows that the filter leaves, in the order on the screen. */
  shown: readonly OxDataRow[];
  /** What a loader left out before the first of the rows. */
  offset?: number;
  /** The field that identifies a row; without it, its position does. */
  keyField?: string;
  pageSize?: number;
}

/** Where a row is, in every way in which somebody may ask for it. */
export interface OxRowLocation {
  key: OxGridKey | undefined;
  /** The index among the rows as the grid got them, which is that in the view of a bound grid. */
  index: number;
  /** The place on the screen, over all pages; -1 for a row that the filter hides. */
  place: number;
  /** The page, from 0; -1 for a row that the filter hides. */
  page: number;
}

/**
 * Finds rows by their records and keys. A sorted or filtered grid shows them in other places than the
 * view or the screen has them, so no place is ever taken for another.
 */
export class OxRowLocator {
  private positions?: Map<OxDataRow, number>;
  private places?: Map<OxDataRow, number>;
  private rowsByKey?: Map<OxGridKey, OxDataRow>;

  constructor(private readonly orders: OxRowOrders) {}

  /** Nothing when the row isn't among those of the grid. */
  locate(row: OxDataRow | null | undefined): OxRowLocation | undefined {
    const index = row ? this.indexOf(row) : -1;
    if (index < 0) {
      return undefined;
    }
    const place = this.placeOf(row!);
    const { pageSize } = this.orders;
    const page = place < 0 || !pageSize ? Math.min(place, 0) : Math.floor(place / pageSize);
    return { key: this.keyOf(row!), index, place, page };
  }

  /** The row's key. A row whose key field is blank has none, and can't be chosen. */
  keyOf(row: OxDataRow): OxGridKey | undefined {
    const { keyField } = this.orders;
    if (keyField) {
      const key = row[keyField] as OxGridKey | null | undefined;
      return key === '' ? undefined : (key ?? undefined);
    }
    const index = this.indexOf(row);
    return index < 0 ? undefined : index;
  }

  rowOf(key: OxGridKey): OxDataRow | undefined {
    const { keyField, rows, offset = 0 } = this.orders;
    if (!keyField) {
      return rows[Number(key) - offset];
    }
    if (!this.rowsByKey) {
      this.rowsByKey = new Map();
      for (const row of rows) {
        const rowKey = row[keyField] as OxGridKey;
        // The first one counts, as in every search from the top.
        if (!this.rowsByKey.has(rowKey)) {
          this.rowsByKey.set(rowKey, row);
        }
      }
    }
    return this.rowsByKey.get(key);
  }

  indexOf(row: OxDataRow): number {
    this.positions ??= indexRows(this.orders.rows, this.orders.offset);
    return this.positions.get(row) ?? -1;
  }

  /** The row's place on the screen, or -1. */
  placeOf(row: OxDataRow): number {
    const { rows, shown, offset } = this.orders;
    if (rows === shown) {
      return this.indexOf(row);
    }
    this.places ??= indexRows(shown, offset);
    return this.places.get(row) ?? -1;
  }
}

function indexRows(rows: readonly OxDataRow[], offset = 0): Map<OxDataRow, number> {
  return new Map(rows.map((row, index) => [row, index + offset]));
}
