import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import { OxGridEvent } from '../model/grid-event';

/** Knows which rows show their details below them, and how much room these take. */
export class OxGridDetails {
  /** Changes with the rows that are open and with their heights. */
  version = 0;
  /** The open rows, with the heights of their details in pixels. */
  private readonly open = new Map<OxDataRow, number>();

  constructor(private readonly grid: OxGrid) {}

  get areOffered(): boolean {
    return !!this.grid.model.detailTemplate;
  }

  get areOpen(): boolean {
    return this.open.size > 0;
  }

  get heights(): [OxDataRow, number][] {
    return [...this.open];
  }

  isOpen(row: OxDataRow): boolean {
    return this.open.has(row) && this.areOffered;
  }

  toggle(dataItem: OxDataRow): void {
    const wasOpen = this.open.delete(dataItem);
    if (!wasOpen) {
      this.open.set(dataItem, this.grid.model.detailRowHeight ?? 0);
    }
    this.version++;
    const index = this.grid.rows.locator.placeOf(dataItem);
    this.grid.callBackEvent(wasOpen ? OxGridEvent.detailCollapse : OxGridEvent.detailExpand, {
      dataItem,
      index,
    });
  }

  /** Takes a measured height, and leaves what the user reads where it is. */
  measure(row: OxDataRow, height: number): void {
    const { grid } = this;
    if (!this.open.has(row) || this.open.get(row) === height) {
      return;
    }
    const { slots, sight } = grid;
    const slot = slots.at(sight.top);
    const formerTop = slots.topOf(slot);
    this.open.set(row, height);
    this.version++;
    grid.redraw();
    const shift = slots.topOf(slot) - formerTop;
    if (shift && grid.isVirtual) {
      sight.scrollTo({ top: sight.top + shift });
    }
  }
}
