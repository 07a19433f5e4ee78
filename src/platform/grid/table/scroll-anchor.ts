import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridRows } from '../rows/grid-rows';
import type { OxGridSlots } from './grid-slots';

/** How many rows are tried to hold on to. */
const mostAnchors = 40;

/** Notes which rows a user reads, so that the grid can scroll with them when others come or go above. */
export class OxScrollAnchor {
  private readonly rows: { row: OxDataRow; distance: number }[] = [];

  constructor(
    private readonly slots: OxGridSlots,
    top: number,
  ) {
    const first = slots.at(top);
    for (let slot = first; slot < Math.min(first + mostAnchors, slots.end); slot++) {
      const row = slots.rowAt(slot);
      if (row) {
        this.rows.push({ row, distance: top - slots.topOf(slot) });
      }
    }
  }

  /** How far to scroll now; to the start when the rows are all gone, as after a new search. */
  findTop({ locator }: OxGridRows): number {
    for (const { row, distance } of this.rows) {
      const place = locator.placeOf(row);
      const slot = place < 0 ? -1 : this.slots.slotOf(place);
      if (slot >= 0) {
        return this.slots.topOf(slot) + distance;
      }
    }
    return 0;
  }
}
