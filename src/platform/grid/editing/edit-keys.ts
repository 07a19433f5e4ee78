import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import { OxGridEditMode } from '../model/grid-editing-options';
import type { OxGridPaging } from '../rows/grid-paging';
import { OxKeyBuffer } from './key-buffer';

/** Moves the editor by keys: from cell to cell, from row to row, and on to a new row behind the last. */
export class OxGridEditKeys {
  private readonly buffer = new OxKeyBuffer();

  constructor(private readonly grid: OxGrid) {
    // The arrow keys of a closed list in a cell come by this road.
    inject(OxEventService)
      .onEvents<{ event: KeyboardEvent; gridModelId: string }>([
        OxEvents.OxGridMoveNextRow,
        OxEvents.OxGridMovePrevRow,
      ])
      .pipe(takeUntilDestroyed())
      .subscribe(({ data: { event, gridModelId } }) => {
        if (gridModelId === grid.objectId && !this.holdBack(event)) {
          this.use(event);
        }
      });
  }

  /** Answers the keys that were held back while the server was at work. */
  replay(): void {
    this.buffer.replay();
  }

  /** Answers a key that was pressed in an editor; false when it was pressed elsewhere. */
  handle(event: KeyboardEvent): boolean {
    if (this.holdBack(event)) {
      return true;
    }
    const isInEditor = !!(event.target as Element).closest('ox-grid-editor');
    // Controls have their keys first: a list opens by Enter, a date changes by the arrow keys.
    if (isInEditor && !event.defaultPrevented && !event.ctrlKey && !event.metaKey) {
      this.use(event);
    }
    return isInEditor;
  }

  private holdBack(event: KeyboardEvent): boolean {
    const { isActive } = this.grid.follower.processing;
    if (isActive) {
      this.buffer.add(event);
    }
    return isActive;
  }

  /** The column of the focused editor, which the pointer may have chosen. */
  private get column(): OxGridColumn | undefined {
    const { columns, activeCell } = this.grid;
    return columns.shown.find(({ line }) => line === activeCell.keptLine)?.oxGridColumn;
  }

  private use(event: KeyboardEvent): void {
    const { column } = this;
    const { editing } = this.grid;
    switch (event.key) {
      case 'Escape':
        editing.cancel();
        this.focusCell();
        break;
      case 'Enter':
        if (event.shiftKey || !this.moveBy(1, event, () => column)) {
          this.startNewRow();
        }
        break;
      case 'Tab':
        if (!this.moveOn(event.shiftKey ? -1 : 1, event)) {
          // From the cell the browser finds what comes next.
          this.end();
          return;
        }
        break;
      case 'ArrowUp':
        if (!this.moveBy(-1, event, () => column)) {
          this.grid.oxEventHandler('oxOnSelectHeaderRow', event);
        }
        break;
      case 'ArrowDown':
        this.moveBy(1, event, () => column);
        break;
      default:
        return;
    }
    event.preventDefault();
  }

  /** Moves to the next cell that can be edited, in this row or beyond its end. */
  private moveOn(step: 1 | -1, event: KeyboardEvent): boolean {
    const { editing, model } = this.grid;
    const { dataItem } = editing.state;
    const columns = this.columnsOf(dataItem!);
    const next = columns[columns.indexOf(this.column!) + step];
    const isLast = step === 1 && model.isLastEditableColumnEditor?.() === true;
    if (next && !isLast) {
      this.moveWithin(dataItem!, next);
      return true;
    }
    return this.moveBy(step, event, (row) => this.columnsOf(row).at(step === 1 ? 0 : -1));
  }

  /** Edits the nearest row below or above, also one that a loader delivers with its page. */
  private moveBy(
    step: 1 | -1,
    event: KeyboardEvent,
    columnIn: (row: OxDataRow) => OxGridColumn | undefined,
  ): boolean {
    const { rows, paging, loading, editing, scrolling, slots, activeCell } = this.grid;
    const move = (row: OxDataRow) => this.moveTo(row, columnIn(row), event);
    const row = this.neighbour(step);
    if (row) {
      move(row);
      return true;
    }
    const place = placeBeside(paging, step);
    if (!loading.isCustomLoading || rows.at(place) || place < 0 || place >= rows.total) {
      return false;
    }
    editing.finish().subscribe((isDone) => {
      if (isDone) {
        scrolling.reveal(place);
        activeCell.focus(slots.slotOf(place), activeCell.keptLine, () => {
          const next = this.editableFrom(place, step);
          if (next) {
            move(next);
          } else {
            this.focusCell();
          }
        });
      }
    });
    return true;
  }

  private moveWithin(row: OxDataRow, column: OxGridColumn): void {
    const { editing } = this.grid;
    if (editing.mode === OxGridEditMode.row) {
      editing.focus(column);
    } else {
      editing.finish().subscribe((isDone) => isDone && editing.open(row, column));
    }
  }

  /** Edits another row, once it is the current one. */
  private moveTo(row: OxDataRow, column: OxGridColumn | undefined, event: KeyboardEvent): void {
    const { currentRow, selection } = this.grid;
    const move = (cancelled: boolean) => {
      if (!cancelled) {
        currentRow.moveTo(row).subscribe((isMoved) => {
          if (isMoved) {
            selection.press(row, {});
            this.open(row, column);
          }
        });
      }
    };
    const model = OxDataViewModelService.current;
    if (model) {
      model.runUIChangeEvent({ eventType: 'grid-key-down', data: event }, move);
    } else {
      move(false);
    }
  }

  /** Saves the row and begins another one, unless this one was begun and left empty. */
  private startNewRow(): void {
    const { editing, writer } = this.grid;
    const isEmpty = editing.isUntouched;
    editing.finish().subscribe((isDone) => {
      const row = isDone && !isEmpty ? writer.add() : undefined;
      if (row) {
        this.open(row);
        editing.state.isNew = true;
      } else if (isDone) {
        this.focusCell();
      }
    });
  }

  /** Edits a row, which may be on another page. */
  private open(row: OxDataRow, column?: OxGridColumn): void {
    const { editing, rows, scrolling } = this.grid;
    scrolling.reveal(rows.locator.placeOf(row));
    editing.open(row, column);
  }

  private end(): void {
    this.grid.editing.finish().subscribe((isDone) => isDone && this.focusCell());
  }

  private focusCell(): void {
    this.grid.activeCell.focusAgain();
  }

  private columnsOf(row: OxDataRow): OxGridColumn[] {
    const { columns, editing } = this.grid;
    return columns.shown
      .map(({ oxGridColumn }) => oxGridColumn)
      .filter((column) => editing.isEditable(row, column));
  }

  /** The nearest row below or above the edited one that has something to edit. */
  private neighbour(step: 1 | -1): OxDataRow | undefined {
    const { slots, editing, paging } = this.grid;
    let slot = slots.slotOf(editing.state.editedRowIndex) + step;
    while (slot >= slots.start && slot < slots.end) {
      const row = slots.rowAt(slot);
      if (row && this.columnsOf(row).length) {
        return row;
      }
      slot += step;
    }
    return this.editableFrom(placeBeside(paging, step), step);
  }

  /** The first row from a place on that has something to edit, on whatever page. */
  private editableFrom(start: number, step: 1 | -1): OxDataRow | undefined {
    const { rows } = this.grid;
    let place = start;
    while (rows.at(place) && !this.columnsOf(rows.at(place)!).length) {
      place += step;
    }
    return rows.at(place);
  }
}

/** Where the pages behind or before the shown one begin. */
function placeBeside({ start, end }: OxGridPaging, step: 1 | -1): number {
  return step === 1 ? end : start - 1;
}
