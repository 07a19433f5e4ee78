import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';

/** The place of the row of column headers. */
const head = -1;
/** What takes the focus in the place of its cell. */
const soleControls = '.ox-check-input, .ox-grid-sort, .ox-grid-link';

/** The cell that the Tab key leads to; the arrow keys move it. */
export class OxGridActiveCell {
  private place = 0;
  private line = 1;
  /** The record of the row, which stays the active one wherever it goes. */
  private row?: OxDataRow;
  private tabStop?: HTMLElement;

  constructor(private readonly grid: OxGrid) {}

  /** The row that must stay in the page: it may have the focus. */
  get keptPlace(): number | undefined {
    const { rows } = this.grid;
    const place = this.row ? rows.locator.placeOf(this.row) : this.place;
    return place >= 0 && place < rows.total ? place : undefined;
  }

  get keptLine(): number {
    return this.line;
  }

  /** Notes the cell that got the focus. */
  take(target: EventTarget | null): void {
    const cell = (target as Element).closest<HTMLElement>('[aria-colindex]');
    const row = cell?.closest('[aria-rowindex]');
    if (cell && row) {
      this.moveTo(Number(row.getAttribute('aria-rowindex')) - 2, readLine(cell));
      this.markTabStop();
    }
  }

  /** Lets the keys go on from a cell that was pressed. */
  takePress(cell: HTMLElement): void {
    this.take(cell);
    if (!cell.contains(document.activeElement)) {
      targetOf(cell).focus({ preventScroll: true });
    }
  }

  /** Keeps one element of the grid reachable by the Tab key, after rows have come and gone. */
  markTabStop(): void {
    this.place = this.row ? (this.keptPlace ?? 0) : this.place;
    const cell = this.cellAt(this.place, this.line) ?? this.cellAt(head, this.line);
    const target = cell && targetOf(cell);
    if (target !== this.tabStop) {
      this.tabStop?.setAttribute('tabindex', '-1');
      this.tabStop = target;
    }
    if (target && target.tabIndex !== 0) {
      target.tabIndex = 0;
    }
  }

  /** Does what a key of a grid asks for; others are left to the browser and the cell's content. */
  handleKey(event: KeyboardEvent): void {
    const target = event.target as HTMLElement;
    const cell = target.closest<HTMLElement>('[aria-colindex]');
    if (!cell || targetOf(cell) !== target || event.altKey) {
      return;
    }
    const aim = this.aimOf(event);
    if (aim) {
      this.focus(aim.place, aim.line);
    } else if (event.key === 'Enter' && target === cell) {
      cell.click();
    } else if (event.key === ' ' && target === cell && this.row) {
      this.grid.selection.tick(this.row);
    } else {
      return;
    }
    event.preventDefault();
  }

  /** Brings a cell into sight and puts the focus on it. */
  focus(place: number, line: number): void {
    this.moveTo(place, line);
    if (place >= 0) {
      this.grid.reveal(place);
    }
    this.grid.revealColumn(line);
    const cell = this.cellAt(place, line);
    if (cell) {
      this.markTabStop();
      targetOf(cell).focus({ preventScroll: true });
    }
  }

  private moveTo(place: number, line: number): void {
    this.place = place;
    this.line = line;
    this.row = this.grid.rows.at(place);
  }

  private aimOf(event: KeyboardEvent): { place: number; line: number } | undefined {
    const { columns, paging, model } = this.grid;
    const { place, line } = this;
    const lastLine = columns.shown.at(-1)?.line ?? 1;
    const [first, last] = [paging.start, paging.end - 1];
    const atRow = (row: number) => ({ place: Math.min(Math.max(row, first), last), line });
    const isCommand = event.ctrlKey || event.metaKey;
    if (!model.navigable || event.shiftKey) {
      return undefined;
    }
    switch (event.key) {
      case 'ArrowDown':
        return atRow(place < first ? first : place + 1);
      case 'ArrowUp':
        return place <= first && model.header !== false ? { place: head, line } : atRow(place - 1);
      case 'ArrowLeft':
        return { place, line: Math.max(line - 1, 1) };
      case 'ArrowRight':
        return { place, line: Math.min(line + 1, lastLine) };
      case 'PageDown':
        return atRow(place + this.grid.rowsPerScreen);
      case 'PageUp':
        return atRow(place - this.grid.rowsPerScreen);
      case 'Home':
        return { place: isCommand ? first : place, line: 1 };
      case 'End':
        return { place: isCommand ? last : place, line: lastLine };
      default:
        return undefined;
    }
  }

  private cellAt(place: number, line: number): HTMLElement | undefined {
    return (
      this.grid.table.querySelector<HTMLElement>(
        `[aria-rowindex="${place + 2}"] > [aria-colindex="${line}"]`,
      ) ?? undefined
    );
  }
}

function readLine(cell: Element): number {
  return Number(cell.getAttribute('aria-colindex'));
}

/** The element of a cell that takes the focus. */
function targetOf(cell: HTMLElement): HTMLElement {
  return cell.querySelector<HTMLElement>(soleControls) ?? cell;
}
