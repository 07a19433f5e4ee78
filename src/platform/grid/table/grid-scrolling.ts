import type { OxGrid } from '../grid';
import { OxScrollAnchor } from './scroll-anchor';

/** Scrolls to rows and columns, and keeps what the user reads where it is. */
export class OxGridScrolling {
  /** Whether the box has to follow `sight`, once the rows are drawn. */
  private mustFollow = false;

  constructor(private readonly grid: OxGrid) {}

  /** How many rows a page key passes. */
  get rowsPerScreen(): number {
    const { sight, rowHeight } = this.grid;
    return Math.max(1, Math.floor(sight.height / rowHeight) - 1);
  }

  /** Brings a row into sight, with the page that it is on and the groups around it. */
  reveal(place: number): void {
    const { grid } = this;
    if (!grid.ngAfterViewInitCompleted || grid.ngDestroyCompleted) {
      return;
    }
    grid.paging.reveal(place);
    grid.updateRows();
    if (grid.slots.slotOf(place) < 0) {
      grid.groups.openAround(place);
    }
    this.revealSlot(grid.slots.slotOf(place));
  }

  revealSlot(slot: number): void {
    const { grid } = this;
    const { slots, sight } = grid;
    if (grid.isVirtual) {
      sight.reveal(slots.topOf(slot), slots.heightOf(slot));
      grid.redraw();
      // What was only added now can't be scrolled to before it is drawn.
      sight.reveal(slots.topOf(slot), slots.heightOf(slot));
    } else {
      grid.redraw();
      grid.table
        .querySelector(`[aria-rowindex="${slot + 2}"]`)
        ?.scrollIntoView?.({ block: 'nearest', inline: 'nearest' });
    }
  }

  revealColumn(line: number): void {
    const { columns, sight } = this.grid;
    const column = columns.shown.find((candidate) => candidate.line === line);
    if (column && !column.locked) {
      sight.revealBeside(column.left, column.right, columns.lockedWidth);
      this.grid.redraw();
    }
  }

  /** Changes the rows, and scrolls with those that are in sight. The work tells whether it changed any. */
  holdStill(changeRows: () => boolean): void {
    const { sight, slots, rows, isVirtual, loading } = this.grid;
    const isScrolled = sight.top > 0 && isVirtual && !loading.isCustomLoading;
    const anchor = isScrolled ? new OxScrollAnchor(slots, sight.top) : undefined;
    if (changeRows() && anchor) {
      // The rows are drawn for the new place; the box can only scroll there once they are.
      const top = anchor.findTop(rows);
      this.mustFollow = top !== sight.top;
      sight.top = top;
    }
  }

  /** To be called when the rows are drawn. */
  follow(): void {
    if (this.mustFollow) {
      this.mustFollow = false;
      this.grid.sight.scrollTo({ top: this.grid.sight.top });
    }
  }
}
