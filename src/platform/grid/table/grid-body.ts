import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  Input,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { DoCheck } from '@angular/core';
import { OxDraggableDirective } from '@platform/components/drag-drop/draggable';
import { OxDroppableDirective } from '@platform/components/drag-drop/droppable';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxGridAggregateCell } from '../aggregates/aggregate-cell';
import { displayValue, sourceValue } from '../columns/cell-text';
import { isFitted } from '../columns/column-fitting';
import type { OxDrawnColumn } from '../columns/grid-columns';
import { OxGridDetailCell } from '../details/detail-cell';
import type { OxGrid } from '../grid';
import type { OxGroupHeader } from '../groups/grid-groups';
import type { OxGridCellContext, OxGridColumn } from '../model/grid-column';
import type { OxGridShownColumn } from '../model/grid-model';
import { gridStrings } from '../model/grid-strings';
import { readField } from '../rows/read-field';
import type { OxGridSight } from './grid-sight';
import { OxGridRowViews } from './row-views';

/** How many rows are drawn above and below those in sight, fewer while these change all the time. */
const spareRows = { resting: 10, scrolling: 4 };
/** How far columns are drawn beside those in sight, in pixels. */
const spareWidth = 200;
/** How far the header of an inner group stands to the right, in pixels. */
const groupIndent = 20;

/** What a press before the first column names as its column. */
const leadingColumn: OxGridShownColumn = { title: '', locked: true, oxGridColumn: {} };

/** What a cell shows, and the value that it was made from. */
interface OxCellText {
  source: unknown;
  text: unknown;
  /** How wide the text is, in pixels, once that can be known, and by which measure. */
  width?: number;
  measure?: OxGridSight['measureText'];
}

/** The elements of a row, which may show another one later. */
interface OxDrawnRow {
  slot: number;
  place: number;
  /** Missing until a loader delivers the row. */
  dataItem?: OxDataRow;
  /** Given for the line above a group. */
  header?: OxGroupHeader;
  texts: Map<OxGridColumn, OxCellText>;
}

/** Draws the rows in sight, each one in the same elements as long as it stays there. */
@Component({
  selector: 'tbody[oxGridBody]',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgComponentOutlet,
    NgTemplateOutlet,
    OxDraggableDirective,
    OxDroppableDirective,
    OxGridAggregateCell,
    OxGridDetailCell,
    OxGridRowViews,
  ],
  templateUrl: './grid-body.html',
  host: {
    role: 'rowgroup',
    class: 'ox-grid-body',
    '(click)': 'press($event)',
    '(mousedown)': 'keepFromMarking($event)',
    '[class.ox-grid-body-virtual]': 'grid.isVirtual',
    '[style.height.px]': 'grid.isVirtual ? grid.slots.height : null',
  },
})
export class OxGridBody implements DoCheck {
  @Input({ required: true }) grid!: OxGrid;

  protected readonly strings = gridStrings;
  protected readonly groupIndent = groupIndent;
  protected drawn: OxDrawnRow[] = [];
  protected columns: OxDrawnColumn[] = [];
  /** The lines of the columns before which others are left out. */
  protected gaps: ReadonlySet<number> = new Set();
  private format = '';
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly intl = inject(OxInternationalizationService);

  ngDoCheck(): void {
    this.update();
  }

  /** Draws more rows around those in sight, and puts the elements in order, once a scroll has ended. */
  comeToRest(): void {
    this.update();
    this.changeDetector.detectChanges();
  }

  /** Draws what a scroll brought into sight, if it isn't there already. */
  showSight(): void {
    const { first, end } = this.grid.slots.inSight(0);
    const columns = this.columnsAround(0);
    const isDrawn =
      (first === end || (this.isDrawn(first) && this.isDrawn(end - 1))) &&
      columns.every(({ line }) => this.columns.some((column) => column.line === line));
    if (!isDrawn) {
      this.update();
      this.changeDetector.detectChanges();
    }
  }

  /** A range of rows is to be chosen, not the texts in it. */
  protected keepFromMarking(event: MouseEvent): void {
    if (event.shiftKey && this.grid.selection.takesSeveral) {
      event.preventDefault();
    }
  }

  /** Takes a press on a cell, a check box or a link. */
  protected press(event: MouseEvent): void {
    const target = event.target as HTMLElement;
    const cell = target.closest<HTMLElement>('[aria-colindex]');
    const slot = Number(cell?.parentElement?.getAttribute('aria-rowindex')) - 2;
    const row = this.drawn.find((candidate) => candidate.slot === slot);
    if (!cell || !row) {
      return;
    }
    this.grid.activeCell.takePress(cell);
    const { dataItem, header, place } = row;
    if (dataItem && target.closest('ox-grid-editor')) {
      this.grid.model.onRowClick?.(place, dataItem);
      return;
    }
    if (header && !header.isFoot) {
      this.grid.groups.toggle(header);
    }
    if (!dataItem) {
      return;
    }
    const line = Number(cell.getAttribute('aria-colindex'));
    const leading = this.grid.columns.leading[line - 1]?.kind;
    const column = this.columns.find((candidate) => candidate.line === line) ?? leadingColumn;
    const click = { dataItem, rowIndex: place, columnIndex: line - 1, column, isEdited: false };
    if (target.closest('.ox-grid-link')) {
      this.grid.pressLink(click, event);
    } else if (leading === 'detail') {
      this.grid.details.toggle(dataItem);
    } else {
      this.grid.pressCell(click, event);
    }
    if (target instanceof HTMLInputElement && target.matches('.ox-check-input')) {
      // The browser has changed the box already, whether the row was chosen or not.
      target.checked = this.grid.selection.has(dataItem);
    }
  }

  protected textOf(row: OxDrawnRow, column: OxDrawnColumn): unknown {
    return this.contentOf(row, column).text;
  }

  protected contentOf(row: OxDrawnRow, { oxGridColumn: column }: OxDrawnColumn): OxCellText {
    const source = sourceValue(column, row.dataItem!);
    const known = row.texts.get(column);
    if (known && source !== undefined && known.source === source) {
      return known;
    }
    const text = displayValue(column, row.dataItem!, this.intl);
    const content = { source, text };
    row.texts.set(column, content);
    return content;
  }

  /** Whether nothing of a text is to be cut off; unknown where the column may have another font. */
  protected isShort(content: OxCellText, { room, oxGridColumn }: OxDrawnColumn): boolean {
    if (oxGridColumn.style || oxGridColumn.class) {
      return false;
    }
    const { measureText } = this.grid.sight;
    if (content.measure !== measureText) {
      content.measure = measureText;
      content.width = measureText?.(String(content.text));
    }
    return content.width !== undefined && content.width < room;
  }

  protected isTicked({ dataItem }: OxDrawnRow, { field }: OxDrawnColumn): boolean {
    return readField(dataItem!, field) === true;
  }

  protected contextOf(row: OxDrawnRow, column: OxDrawnColumn): OxGridCellContext {
    const dataItem = row.dataItem!;
    return {
      $implicit: dataItem,
      dataItem,
      column: column.oxGridColumn,
      rowIndex: row.place,
      displayValue: this.textOf(row, column),
      changeImage: this.grid.rowRules.imageOf(column.field, dataItem),
    };
  }

  private update(): void {
    const { grid } = this;
    const { isScrolling } = grid.sight;
    const { first, end } = grid.slots.inSight(spareRows[isScrolling ? 'scrolling' : 'resting']);
    this.columns = this.columnsAround(spareWidth);
    this.gaps = findGaps(this.columns, grid.columns.leading.length);
    const format = this.intl.localeId + grid.columns.format;
    if (format !== this.format) {
      this.format = format;
      this.drawn.forEach((row) => row.texts.clear());
    }
    this.drawRows(this.slotsToDraw(first, end));
    if (grid.isVirtual) {
      grid.loading.require(first, end);
    }
  }

  /**
   * Rows that were drawn keep their elements. Those of others show what comes: texts change faster than
   * elements are made. They are put in order when the scroll has ended, since that takes time, too.
   */
  private drawRows(slots: readonly number[]): void {
    const { slots: content, activeCell, sight, isVirtual } = this.grid;
    const { keptSlot } = activeCell;
    const keyOf = (slot: number) => content.headerAt(slot)?.id ?? content.rowAt(slot) ?? slot;
    const known = new Map(
      this.drawn.map((row) => [row.header?.id ?? row.dataItem ?? row.slot, row]),
    );
    const active = this.drawn.find(({ slot }) => slot === activeCell.drawnSlot);
    if (active?.dataItem && keptSlot !== undefined) {
      // Another record may stand for the row by now, or another row in its place.
      known.delete(active.dataItem);
      known.set(keyOf(keptSlot), active);
    }
    const staying = new Set(slots.map((slot) => known.get(keyOf(slot))));
    const free = this.drawn.filter((row) => !staying.has(row));
    const rows = slots.map((slot) => {
      const row = known.get(keyOf(slot)) ?? free.pop() ?? { texts: new Map() };
      return Object.assign(row, {
        slot,
        place: content.placeAt(slot),
        dataItem: content.rowAt(slot) ?? (slot === keptSlot ? activeCell.dataItem : undefined),
        header: content.headerAt(slot),
      });
    });
    this.drawn =
      sight.isScrolling && isVirtual
        ? [...new Set([...this.drawn.filter((row) => !free.includes(row)), ...rows])]
        : rows;
  }

  /** Those in sight, and those that may have the focus, are dragged or hold what the user enters. */
  private slotsToDraw(first: number, end: number): number[] {
    const { isVirtual, activeCell, editing, dragging, rows, slots } = this.grid;
    const drawn = new Set(Array.from({ length: end - first }, (_, index) => first + index));
    if (isVirtual) {
      const { draggedRow } = dragging;
      const places = [
        editing.state.editedRowIndex,
        draggedRow ? rows.locator.placeOf(draggedRow) : -1,
      ];
      for (const kept of [activeCell.keptSlot, ...places.map((place) => slots.slotOf(place))]) {
        if (kept !== undefined && kept >= 0) {
          drawn.add(kept);
        }
      }
    }
    return [...drawn].sort((one, other) => one - other);
  }

  private isDrawn(slot: number): boolean {
    return this.drawn.some((row) => row.slot === slot);
  }

  private columnsAround(reserve: number): OxDrawnColumn[] {
    const { grid } = this;
    const { sight, columns, activeCell } = grid;
    const [from, to] = [sight.left - reserve, sight.left + sight.width + reserve];
    return columns.shown.filter(
      ({ locked, left, right, line, oxGridColumn }) =>
        locked ||
        (right >= from && left <= to) ||
        line === activeCell.keptLine ||
        (grid.mustFitColumns && isFitted(grid, oxGridColumn)),
    );
  }
}

/** The lines of the columns that don't follow the one drawn before them. */
function findGaps(columns: readonly OxDrawnColumn[], firstLine: number): ReadonlySet<number> {
  let last = firstLine;
  const gaps = new Set<number>();
  for (const { line } of columns) {
    if (line !== last + 1) {
      gaps.add(line);
    }
    last = line;
  }
  return gaps;
}
