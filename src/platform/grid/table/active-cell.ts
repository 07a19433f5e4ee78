import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';

/** Stands for the slot of the column headers. */
const head = -1;
/** What takes the focus in the place of its cell. */
const controls = [
  '.ox-check-input',
  '.ox-grid-sort',
  '.ox-grid-link',
  '.ox-grid-toggle',
  '.ox-grid-handle',
  '.ox-grid-head .ox-help-icon',
  '.ox-grid-menu-button',
  'ox-grid-editor :is(input, select, textarea, button)',
].join();

/** The cell that the Tab key leads to; the arrow keys move it. */
export class OxGridActiveCell {
  private slot = 0;
  private line = 1;
  /** Which of the cell's controls has the focus. */
  private control = 0;
  /** The record of the row, which stays the active one wherever it goes. */
  private row?: OxDataRow;
  private tabStop?: HTMLElement;
  /** What to do once a loader has delivered the row to which the focus has gone. */
  private onceThere?: () => void;

  constructor(private readonly grid: OxGrid) {}

  /** The row that must stay in the page: it may have the focus. */
  get keptSlot(): number | undefined {
    const { rows, slots, table } = this.grid;
    const { row, slot } = this;
    const [first, last] = [slots.start, slots.end - 1];
    const place = row ? (rows.trace(row, slot)?.place ?? -1) : -1;
    const present = place < 0 ? -1 : slots.slotOf(place);
    if (present >= first && present <= last) {
      return present;
    }
    // The focus stays where it is when its row goes.
    const isKept = slot >= first && (!row || table.contains(document.activeElement));
    return isKept && first <= last ? Math.min(slot, last) : undefined;
  }

  /** Where that row was when the rows were drawn last. */
  get drawnSlot(): number {
    return this.slot;
  }

  get keptLine(): number {
    return this.line;
  }

  /** The record of the row, if the cell is in one. */
  get dataItem(): OxDataRow | undefined {
    return this.row;
  }

  get isAtCheckBox(): boolean {
    return this.grid.columns.leading[this.line - 1]?.kind === 'check';
  }

  /** Notes the cell that got the focus. */
  take(target: EventTarget | null): void {
    const cell = (target as Element).closest<HTMLElement>('[aria-colindex]');
    const row = cell?.closest('[aria-rowindex]');
    if (cell && row) {
      // The header of a group is one cell, below which the column goes on.
      const line = cell.matches('.ox-grid-group') ? this.line : readLine(cell);
      this.moveTo(Number(row.getAttribute('aria-rowindex')) - 2, line);
      this.control = Math.max(controlsOf(cell).indexOf(target as HTMLElement), 0);
      this.markTabStop();
    }
  }

  /** Lets the keys go on from a cell that was pressed. */
  takePress(cell: HTMLElement): void {
    this.take(cell);
    if (!cell.contains(document.activeElement)) {
      this.targetOf(cell).focus({ preventScroll: true });
    }
  }

  /** Keeps one element of the grid reachable by the Tab key, after rows have come and gone. */
  markTabStop(): void {
    const { slots } = this.grid;
    if (this.row) {
      this.slot = this.keptSlot ?? slots.start;
      this.row = slots.headerAt(this.slot) ? undefined : (slots.rowAt(this.slot) ?? this.row);
    }
    const cell = this.cellAt(this.slot, this.line) ?? this.cellAt(head, this.line);
    const target = cell && this.targetOf(cell);
    if (target !== this.tabStop) {
      this.tabStop?.setAttribute('tabindex', '-1');
      this.tabStop = target;
    }
    if (target && target.tabIndex !== 0) {
      target.tabIndex = 0;
    }
    const { onceThere } = this;
    if (onceThere && slots.rowAt(this.slot)) {
      this.onceThere = undefined;
      // Never while the page is being drawn, nor away from where the user has gone meanwhile.
      queueMicrotask(() => {
        if (document.activeElement === this.grid.table) {
          onceThere();
        }
      });
    }
  }

  /** Does what a key of a grid asks for; others are left to the browser and the cell's content. */
  handleKey(event: KeyboardEvent): void {
    const target = event.target as HTMLElement;
    const cell = target.closest<HTMLElement>('[aria-colindex]');
    const isActive = cell ? this.targetOf(cell) === target : target === this.grid.table;
    if (!isActive || event.altKey) {
      return;
    }
    const aim = event.shiftKey ? this.extendChoice(event) : this.aimOf(event);
    const neighbour = cell && this.neighbourOf(event, cell);
    if (neighbour) {
      neighbour.focus();
    } else if (aim) {
      this.focus(aim.slot, aim.line);
    } else if (event.key === 'Enter' && target === cell) {
      cell.click();
    } else if (event.key === ' ' && target === cell && this.row) {
      this.grid.selection.tick(this.row);
    } else {
      return;
    }
    event.preventDefault();
  }

  /** Brings a cell into sight and puts the focus on it, once its row is there if that is on its way. */
  focus(slot: number, line: number, onceThere = () => this.focus(slot, line)): void {
    this.moveTo(slot, line);
    this.control = 0;
    if (slot >= 0) {
      this.grid.scrolling.revealSlot(slot);
    }
    this.grid.scrolling.revealColumn(line);
    const cell = this.cellAt(slot, line);
    this.onceThere = cell ? undefined : onceThere;
    if (cell) {
      this.markTabStop();
      this.targetOf(cell).focus({ preventScroll: true });
      // The page around the grid may scroll, too.
      cell.parentElement?.scrollIntoView?.({ block: 'nearest', inline: 'nearest' });
    } else {
      // Further keys must find the grid.
      this.grid.table.focus({ preventScroll: true });
    }
  }

  /** Puts the focus back on the cell that had it last, or on the last row when that one is gone. */
  focusAgain(): void {
    this.focus(Math.min(this.keptSlot ?? this.slot, this.grid.slots.end - 1), this.line);
  }

  private moveTo(slot: number, line: number): void {
    this.slot = slot;
    this.line = line;
    this.row = this.grid.slots.rowAt(slot);
  }

  private aimOf(event: KeyboardEvent): { slot: number; line: number } | undefined {
    const { columns, slots, model, groups } = this.grid;
    const { slot, line } = this;
    const [first, last] = [slots.start, slots.end - 1];
    const atSlot = (aim: number) => ({ slot: Math.min(Math.max(aim, first), last), line });
    const isCommand = event.ctrlKey || event.metaKey;
    // Groups make the model say that it isn't navigable, which mustn't lock out who has only keys.
    const isNavigable = model.navigable || groups.groupings.length > 0;
    if (!isNavigable) {
      return undefined;
    }
    switch (event.key) {
      case 'ArrowDown':
        return atSlot(slot < first ? first : slot + 1);
      case 'ArrowUp':
        return slot <= first && model.header !== false ? { slot: head, line } : atSlot(slot - 1);
      case 'ArrowLeft':
        return { slot, line: Math.max(line - 1, 1) };
      case 'ArrowRight':
        return { slot, line: Math.min(line + 1, columns.count) };
      case 'PageDown':
        return atSlot(slot + this.grid.scrolling.rowsPerScreen);
      case 'PageUp':
        return atSlot(slot - this.grid.scrolling.rowsPerScreen);
      case 'Home':
        return { slot: isCommand ? first : slot, line: 1 };
      case 'End':
        return { slot: isCommand ? last : slot, line: columns.count };
      default:
        return undefined;
    }
  }

  /** Chooses the rows up to the next one, or up to the first or the last one. */
  private extendChoice({ key }: KeyboardEvent): { slot: number; line: number } | undefined {
    const { selection, slots } = this.grid;
    const aims: Record<string, number> = {
      ArrowUp: this.slot - 1,
      ArrowDown: this.slot + 1,
      PageUp: slots.start,
      PageDown: slots.end - 1,
    };
    const slot = aims[key];
    if (slot === undefined || !this.row || !selection.takesSeveral) {
      return undefined;
    }
    const row = slots.rowAt(slot);
    if (row) {
      selection.chooseUpTo(row, this.row);
    }
    return { slot: Math.min(Math.max(slot, slots.start), slots.end - 1), line: this.line };
  }

  /** The next control of the same cell in the direction of an arrow key. */
  private neighbourOf({ key }: KeyboardEvent, cell: HTMLElement): HTMLElement | undefined {
    const step = { ArrowLeft: -1, ArrowRight: 1 }[key];
    return step ? controlsOf(cell)[this.control + step] : undefined;
  }

  private targetOf(cell: HTMLElement): HTMLElement {
    const targets = controlsOf(cell);
    return targets[this.control] ?? targets[0];
  }

  private cellAt(slot: number, line: number): HTMLElement | undefined {
    return (
      this.grid.table.querySelector<HTMLElement>(
        `[aria-rowindex="${slot + 2}"] > :is([aria-colindex="${line}"], .ox-grid-group)`,
      ) ?? undefined
    );
  }
}

function readLine(cell: Element): number {
  return Number(cell.getAttribute('aria-colindex'));
}

/** What takes the focus in a cell: its controls or, without any, the cell itself. */
function controlsOf(cell: HTMLElement): HTMLElement[] {
  const targets = [...cell.querySelectorAll<HTMLElement>(controls)];
  return targets.length ? targets : [cell];
}
