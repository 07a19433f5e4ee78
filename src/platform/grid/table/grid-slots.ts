import type { OxDataRow } from '@platform/data/tables/data-row';
import { rowsInSight } from '@platform/kit/list/list-navigation';
import { OxRowHeights } from '@platform/kit/list/row-heights';
import type { OxGrid } from '../grid';
import type { OxGroupHeader } from '../groups/grid-groups';

/**
 * What stands below each other in the body. Each slot holds a row or the header of a group. Without
 * groups a row's slot is its place, and as long as no details are open all slots have one height.
 */
export class OxGridSlots {
  /** The places of the rows, and the headers between them. */
  private list?: readonly (number | OxGroupHeader)[];
  private heights?: OxRowHeights;
  /** What the slots were made of. */
  private basis: readonly unknown[] = [];

  constructor(private readonly grid: OxGrid) {}

  /** The first slot of the page. */
  get start(): number {
    return this.grid.paging.start;
  }

  /** The slot behind the last one of the page. */
  get end(): number {
    return this.list ? this.start + this.list.length : this.grid.paging.end;
  }

  /** How many there are, with the rows of other pages. */
  get total(): number {
    const { rows, paging } = this.grid;
    return rows.total - paging.end + this.end;
  }

  headerAt(slot: number): OxGroupHeader | undefined {
    const content = this.list?.[slot - this.start];
    return typeof content === 'object' ? content : undefined;
  }

  /** The place of the row in a slot; -1 for a header. */
  placeAt(slot: number): number {
    const content = this.list ? this.list[slot - this.start] : slot;
    return typeof content === 'number' ? content : -1;
  }

  rowAt(slot: number): OxDataRow | undefined {
    return this.grid.rows.at(this.placeAt(slot));
  }

  /** The rows from one slot to another; those that nobody sees are left out. */
  rowsBetween(first: number, last: number): OxDataRow[] {
    const slots = Array.from({ length: last + 1 - first }, (_, index) => first + index);
    return slots.map((slot) => this.rowAt(slot)).filter((row) => row !== undefined);
  }

  /** The slot of a row on the page; -1 for one in a closed group. */
  slotOf(place: number): number {
    if (!this.list) {
      return place;
    }
    const index = this.list.indexOf(place);
    return index < 0 ? -1 : this.start + index;
  }

  // Where the slots are, in pixels from the top of the body

  get height(): number {
    return this.topOf(this.end);
  }

  topOf(slot: number): number {
    const index = slot - this.start;
    return this.heights?.topOf(index) ?? index * this.grid.rowHeight;
  }

  heightOf(slot: number): number {
    return this.topOf(slot + 1) - this.topOf(slot);
  }

  /** The slot at a distance from the top. */
  at(top: number): number {
    const index = this.heights?.placeAt(top) ?? Math.floor(top / this.grid.rowHeight);
    return this.start + index;
  }

  /** The slots that the user sees, and some around them; all of a grid that isn't virtual. */
  inSight(reserve: number): { first: number; end: number } {
    const { start, end, heights, grid } = this;
    const { top, height } = grid.sight;
    if (!grid.isVirtual) {
      return { first: start, end };
    }
    if (heights) {
      return {
        first: Math.max(start, this.at(top) - reserve),
        end: Math.min(end, this.at(top + height) + 1 + reserve),
      };
    }
    const range = rowsInSight(top, height, grid.rowHeight, end - start, reserve);
    return { first: start + range.first, end: start + range.end };
  }

  /** Lays the slots out anew when something has changed that they depend on. */
  update(): void {
    const { rows, paging, groups, details, rowHeight, isVirtual } = this.grid;
    const basis = [rows.list, paging.start, paging.end, groups.state, details.version, rowHeight];
    if (basis.every((part, index) => part === this.basis[index])) {
      return;
    }
    this.basis = basis;
    this.list = groups.areShown ? groups.layOut(paging.start, paging.end) : undefined;
    this.heights = isVirtual && details.areOpen ? this.createHeights() : undefined;
  }

  private createHeights(): OxRowHeights {
    const { details, rowHeight } = this.grid;
    const heights = new OxRowHeights();
    heights.usualHeight = rowHeight;
    const slots = Array.from({ length: this.end - this.start }, (_, index) => this.start + index);
    heights.setRows(slots.map((slot) => this.rowAt(slot) ?? slot));
    heights.measure(new Map(details.heights.map(([row, height]) => [row, rowHeight + height])));
    return heights;
  }
}
