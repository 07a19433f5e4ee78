import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  Input,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { DoCheck } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { rowsInSight } from '@platform/kit/list/list-navigation';
import { displayValue, sourceValue } from '../columns/cell-text';
import type { OxDrawnColumn } from '../columns/grid-columns';
import type { OxGrid } from '../grid';
import type { OxGridCellContext, OxGridColumn } from '../model/grid-column';
import type { OxGridShownColumn } from '../model/grid-model';
import { gridStrings } from '../model/grid-strings';
import { readField } from '../rows/read-field';

/** How many rows are drawn above and below those in sight, and how far beside them, in pixels. */
const spareRows = 10;
const spareWidth = 200;

/** What a press on a check box names as its column. */
const checkBoxColumn: OxGridShownColumn = { title: '', locked: true, oxGridColumn: {} };

/** A row in the page, with the texts of its cells and the values that they were made from. */
interface OxDrawnRow {
  /** Stands for the elements that show the row. */
  id: number;
  place: number;
  /** Missing until a loader delivers the row. */
  dataItem?: OxDataRow;
  texts: Map<OxGridColumn, { source: unknown; text: unknown }>;
}

/** Draws the rows in sight, each one as long as it stays there. */
@Component({
  selector: 'tbody[oxGridBody]',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet],
  templateUrl: './grid-body.html',
  host: {
    role: 'rowgroup',
    class: 'ox-grid-body',
    '(click)': 'press($event)',
    '(mousedown)': 'keepFromMarking($event)',
    '[class.ox-grid-body-virtual]': 'grid.isVirtual',
    '[style.height.px]': 'grid.isVirtual ? grid.rows.total * grid.rowHeight : null',
  },
})
export class OxGridBody implements DoCheck {
  @Input({ required: true }) grid!: OxGrid;

  protected readonly strings = gridStrings;
  protected drawn: OxDrawnRow[] = [];
  protected columns: OxDrawnColumn[] = [];
  /** The lines of the columns before which others are left out. */
  protected gaps: ReadonlySet<number> = new Set();
  private format = '';
  private nextId = 0;
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly intl = inject(OxInternationalizationService);

  ngDoCheck(): void {
    this.update();
  }

  /** Draws what a scroll brought into sight, if it isn't there already. */
  showSight(): void {
    const { first, end } = this.rowsAround(0);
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
    const cell = target.closest<HTMLElement>('td');
    const place = Number(cell?.parentElement?.getAttribute('aria-rowindex')) - 2;
    const row = this.drawn.find((candidate) => candidate.place === place);
    if (!cell || !row?.dataItem) {
      return;
    }
    this.grid.activeCell.takePress(cell);
    const { dataItem } = row;
    const line = Number(cell.getAttribute('aria-colindex'));
    const column = this.columns.find((candidate) => candidate.line === line) ?? checkBoxColumn;
    const click = { dataItem, rowIndex: place, columnIndex: line - 1, column, isEdited: false };
    if (target.closest('.ox-grid-link')) {
      this.grid.pressLink(click, event);
    } else {
      this.grid.pressCell(click, event);
    }
    if (target instanceof HTMLInputElement && target.matches('.ox-check-input')) {
      // The browser has changed the box already, whether the row was chosen or not.
      target.checked = this.grid.selection.has(dataItem);
    }
  }

  protected textOf(row: OxDrawnRow, { oxGridColumn: column }: OxDrawnColumn): unknown {
    const source = sourceValue(column, row.dataItem!);
    const known = row.texts.get(column);
    if (known && source !== undefined && known.source === source) {
      return known.text;
    }
    const text = displayValue(column, row.dataItem!, this.intl);
    row.texts.set(column, { source, text });
    return text;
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
    const { first, end } = this.rowsAround(spareRows);
    this.columns = this.columnsAround(spareWidth);
    this.gaps = findGaps(this.columns, grid.columns.checkBoxWidth ? 1 : 0);
    const format = this.intl.localeId + grid.columns.format;
    if (format !== this.format) {
      this.format = format;
      this.drawn.forEach((row) => row.texts.clear());
    }
    this.drawRows(this.placesToDraw(first, end));
    if (grid.isVirtual) {
      grid.loading.require(first, end);
    }
  }

  /**
   * Rows that were drawn keep their elements, which don't even move. After a leap, when hardly any of
   * them was, the elements show other rows: texts change faster than elements are made.
   */
  private drawRows(places: readonly number[]): void {
    const { rows } = this.grid;
    const known = new Map(this.drawn.map((row) => [row.dataItem ?? row.place, row]));
    const staying = places.filter((place) => known.has(rows.at(place) ?? place));
    const free = staying.length > 1 ? [] : this.drawn.map(({ id }) => id);
    staying.forEach((place) => {
      const { id } = known.get(rows.at(place) ?? place)!;
      free.splice(free.indexOf(id), free.length ? 1 : 0);
    });
    this.drawn = places.map((place) => {
      const dataItem = rows.at(place);
      const row = known.get(dataItem ?? place);
      if (row) {
        row.place = place;
        return row;
      }
      return { id: free.shift() ?? this.nextId++, place, dataItem, texts: new Map() };
    });
  }

  /** Those in sight, and the one that may have the focus. */
  private placesToDraw(first: number, end: number): number[] {
    const places = Array.from({ length: end - first }, (_, index) => first + index);
    const kept = this.grid.isVirtual ? this.grid.activeCell.keptPlace : undefined;
    if (kept !== undefined && kept < first) {
      places.unshift(kept);
    } else if (kept !== undefined && kept >= end) {
      places.push(kept);
    }
    return places;
  }

  private isDrawn(place: number): boolean {
    return this.drawn.some((row) => row.place === place);
  }

  private rowsAround(reserve: number): { first: number; end: number } {
    const { isVirtual, sight, rows, rowHeight, paging } = this.grid;
    return isVirtual
      ? rowsInSight(sight.top, sight.height, rowHeight, rows.total, reserve)
      : { first: paging.start, end: paging.end };
  }

  private columnsAround(reserve: number): OxDrawnColumn[] {
    const { sight, columns, activeCell } = this.grid;
    const [from, to] = [sight.left - reserve, sight.left + sight.width + reserve];
    return columns.shown.filter(
      ({ locked, left, right, line }) =>
        locked || (right >= from && left <= to) || line === activeCell.keptLine,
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
