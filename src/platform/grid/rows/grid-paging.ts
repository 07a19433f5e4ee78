import type { OxGrid } from '../grid';
import { OxGridEvent } from '../model/grid-event';
import { unlimitedPageSize } from '../model/grid-settings';

const usualPageSizes = { paged: 10, virtual: 20 };

/** Cuts the rows into pages, for grids that scroll none of them. */
export class OxGridPaging {
  /** Until there were rows, nobody knows whether the page that a user left still exists. */
  private hadRows = false;

  constructor(private readonly grid: OxGrid) {}

  get isPaged(): boolean {
    const { pageable, scrollable } = this.grid.model;
    return pageable === true && scrollable !== 'virtual';
  }

  /** The place of the first row of the page. */
  get start(): number {
    return this.isPaged ? (this.grid.settings.skip ?? 0) : 0;
  }

  /** The place behind the last row of the page. */
  get end(): number {
    const { settings, rows } = this.grid;
    return this.isPaged ? Math.min(this.start + settings.pageSize, rows.total) : rows.total;
  }

  get pageCount(): number {
    return Math.max(1, Math.ceil(this.grid.rows.total / this.grid.settings.pageSize));
  }

  /** The page that is shown, from 0. */
  get page(): number {
    return Math.floor(this.start / this.grid.settings.pageSize);
  }

  /** Takes the page size from the model. */
  readPageSize(): void {
    const { pageable, scrollable, pageSize } = this.grid.model;
    const { settings } = this.grid;
    if (scrollable === 'virtual') {
      settings.pageSize = pageSize || usualPageSizes.virtual;
    } else {
      settings.pageSize = pageable ? pageSize || usualPageSizes.paged : unlimitedPageSize;
    }
  }

  /** Shows a page, as the user asks for it. */
  turnTo(page: number): void {
    const { settings } = this.grid;
    const skip = Math.min(Math.max(page, 0), this.pageCount - 1) * settings.pageSize;
    if (skip !== this.start) {
      settings.skip = skip;
      this.grid.callBackEvent(OxGridEvent.pageChange, { skip, take: settings.pageSize });
      this.grid.onDataStateChange();
    }
  }

  /** Shows the page with a row. */
  reveal(place: number): void {
    if (this.isPaged && (place < this.start || place >= this.end)) {
      this.turnTo(Math.floor(place / this.grid.settings.pageSize));
    }
  }

  /** Leaves a page that has no rows any more. */
  stayWithinRows(): void {
    const { settings, rows } = this.grid;
    this.hadRows ||= rows.total > 0;
    if (this.isPaged && this.hadRows && this.start > 0 && this.start >= rows.total) {
      settings.skip = (this.pageCount - 1) * settings.pageSize;
    }
  }
}
