import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import type { OxGridCellKind, OxGridColumn } from '../model/grid-column';
import { OxGridEvent } from '../model/grid-event';
import type { OxGridShownColumn } from '../model/grid-model';
import {
  cellKindOf,
  hideColumns,
  holdsDates,
  leastFilteredWidth,
  setDefaultColumnProps,
  setGridHeaderDataType,
  setUsualWidths,
  typeClassOf,
} from './column-setup';

/** The least width of a column that has none of its own. */
const usualLeastWidth = 100;
const mostColumns = 100;
const leadingWidths = { drag: 30, check: 30, selector: 30, detail: 32 } as const;
/** The room beside a cell's text, with the line of a locked column and what an application adds. */
const cellPadding = 24;
/** Room for the mark of the current row beside the check boxes. */
const markWidth = 5;

/** A narrow column before all others, whose cells have one purpose each. */
export interface OxLeadingColumn {
  kind: keyof typeof leadingWidths;
  line: number;
  left: number;
  width: number;
}

/** A column as it is drawn. */
export interface OxDrawnColumn extends OxGridShownColumn {
  /** The line of the CSS grid at which its cells begin; also its index for screen readers. */
  line: number;
  /** Its edges, in pixels from the left one of the grid. */
  left: number;
  right: number;
  /** How wide a text may be without being cut off, in pixels. */
  room: number;
  kind: OxGridCellKind;
  cellClass: string;
  headerClass: string;
  isSortable: boolean;
  isResizable: boolean;
  isReorderable: boolean;
  isGroupable: boolean;
}

/** Which columns are drawn, in which order and how wide. */
export class OxGridColumns {
  leading: OxLeadingColumn[] = [];
  /** The columns shown, the locked ones first. */
  shown: OxDrawnColumn[] = [];
  /** All tracks of the CSS grid that each row is. */
  template = '';
  /** Changes when the columns write their values in another way. */
  format = '';
  /** The width below which the grid scrolls sideways. */
  leastWidth = 0;
  /** How much of the width doesn't scroll. */
  lockedWidth = 0;
  dateFields: ReadonlySet<string> = new Set();
  /** The columns as their owner had them, before users got their own back. */
  initial: readonly OxGridColumn[] = [];
  /** The user's order, as long as the owner's columns stay as they were when it was made. */
  private order?: { columns: OxGridColumn[]; source: OxGridColumn[] };
  /** The columns of a grid that was given none. */
  private generated: OxGridColumn[] = [];
  /** The columns that were set up. */
  private readonly prepared = new WeakSet<OxGridColumn>();
  /** On a narrow screen locked columns scroll, too, or they would cover all others. */
  private areLocksHeld = true;
  private readonly mediaQueries = new Map<string, MediaQueryList>();

  constructor(private readonly grid: OxGrid) {}

  /** How many columns there are, with those before the first one. */
  get count(): number {
    return this.leading.length + this.shown.length;
  }

  get hasCheckBoxes(): boolean {
    return this.leading.some(({ kind }) => kind === 'check');
  }

  get source(): OxGridColumn[] {
    const { columns } = this.grid.model;
    return columns?.length ? columns : this.generated;
  }

  /** Finds out what the columns hold, and which there are, from the first rows that come. */
  readKinds(rows: readonly OxDataRow[]): void {
    const { model } = this.grid;
    if (!model.columns?.length) {
      this.generated = Object.keys(rows[0]).map((field) => ({ field }));
      if (model.maxColumns) {
        model.columns = this.generated.slice(0, model.maxColumns);
      }
    }
    this.source.forEach((column) => setGridHeaderDataType(column, rows));
    this.update();
  }

  /** Reads the records of the columns, which their owner changes in place. */
  update(): void {
    const { model, sight, filters } = this.grid;
    const leastWidthOf = ({ leastWidth = usualLeastWidth }: OxGridColumn) =>
      Math.max(leastWidth, filters.hasRow ? leastFilteredWidth : 0);
    this.prepareNewOnes(this.source);
    const { source, ordered } = this;
    this.dateFields = new Set(source.filter(holdsDates).map(({ field }) => field!));
    this.leading = this.findLeading();
    const leadingWidth = this.leading.reduce((sum, { width }) => sum + width, 0);
    const columns = ordered
      .filter((column) => !column.hidden && this.fitsMedia(column))
      .slice(0, model.maxColumns || mostColumns);
    const inOrder = [
      ...columns.filter(({ locked }) => locked),
      ...columns.filter(({ locked }) => !locked),
    ];
    const leastWidths = inOrder.filter(({ width }) => !width).map(leastWidthOf);
    const fixedWidth = inOrder.reduce((sum, { width }) => sum + (width || 0), leadingWidth);
    const share = shareOf(sight.width - fixedWidth, leastWidths);
    const widthOf = (column: OxGridColumn) => column.width || Math.max(leastWidthOf(column), share);
    this.leastWidth = leastWidths.reduce((sum, width) => sum + width, fixedWidth);
    const lockedWidth = inOrder
      .filter(({ locked }) => locked)
      .reduce((sum, column) => sum + widthOf(column), leadingWidth);
    this.areLocksHeld = lockedWidth + usualLeastWidth <= sight.width;
    let left = leadingWidth;
    let line = this.leading.length + 1;
    this.shown = inOrder.map((column) => {
      const right = left + widthOf(column);
      const drawn = this.draw(column, line++, left, right);
      left = right;
      return drawn;
    });
    this.lockedWidth = this.shown.findLast(({ locked }) => locked)?.right ?? leadingWidth;
    this.format = JSON.stringify(
      columns.map(({ field, editor, filter, format, formatMask, masked }) => [
        field,
        editor,
        filter,
        format,
        formatMask,
        masked,
      ]),
    );
    this.template = [
      ...this.leading.map(({ width }) => `${width}px`),
      ...inOrder.map((column) =>
        column.width ? `${column.width}px` : `minmax(${leastWidthOf(column)}px, 1fr)`,
      ),
    ].join(' ');
  }

  /** Moves a column to another's place. The owner's list stays as it is. */
  move(oldIndex: number, newIndex: number): void {
    const column = this.shown[oldIndex];
    const target = this.shown[newIndex];
    if (oldIndex === newIndex || !column?.isReorderable || !target || target.locked) {
      return;
    }
    const columns = this.ordered.filter((other) => other !== column.oxGridColumn);
    const place = columns.indexOf(target.oxGridColumn) + (newIndex > oldIndex ? 1 : 0);
    columns.splice(place, 0, column.oxGridColumn);
    this.order = { columns, source: [...this.source] };
    this.grid.callBackEvent(OxGridEvent.columnReorder, { column, oldIndex, newIndex });
  }

  private findLeading(): OxLeadingColumn[] {
    const { selectionOptions, displayCurrentRow, selectorColumn, rowReorder } = this.grid.model;
    const hasDetails = this.grid.details.areOffered;
    const kinds: OxLeadingColumn['kind'][] = this.grid.dragging.isOffered ? ['drag'] : [];
    if (selectionOptions?.showCheckBox) {
      kinds.push('check');
    } else if (selectorColumn && !rowReorder?.enabled && !hasDetails && this.source.length) {
      kinds.push('selector');
    }
    if (hasDetails) {
      kinds.push('detail');
    }
    let left = 0;
    return kinds.map((kind, index) => {
      const ownWidth = (kind === 'check' && selectionOptions?.checkBoxWidth) || leadingWidths[kind];
      const width = ownWidth + (index === 0 && displayCurrentRow ? markWidth : 0);
      left += width;
      return { kind, line: index + 1, left: left - width, width };
    });
  }

  private prepareNewOnes(source: readonly OxGridColumn[]): void {
    const { model, rows, isBound, follower, selection, saving } = this.grid;
    const columns = source.filter((column) => !this.prepared.has(column));
    // What a view knows of its columns goes before what all columns have.
    if (isBound && !follower.view) {
      return;
    }
    if (columns.length) {
      columns.forEach((column) => this.prepared.add(column));
      setDefaultColumnProps(columns, rows.held);
      setUsualWidths(columns, model);
      hideColumns(columns, model);
      selection.selector.setUp(columns);
    }
    if (!this.initial.length) {
      this.initial = source.map((column) => ({ ...column }));
    }
    saving.restoreColumns();
  }

  /** Whether the user has moved columns. */
  get areMoved(): boolean {
    return this.ordered !== this.source;
  }

  /** All columns in the user's order. */
  get ordered(): OxGridColumn[] {
    const { order, source } = this;
    const isValid =
      order?.source.length === source.length &&
      source.every((column, index) => column === order.source[index]);
    return isValid ? order!.columns : source;
  }

  private fitsMedia({ media }: OxGridColumn): boolean {
    if (!media) {
      return true;
    }
    if (!this.mediaQueries.has(media)) {
      this.mediaQueries.set(media, window.matchMedia(media));
    }
    return this.mediaQueries.get(media)!.matches;
  }

  private draw(column: OxGridColumn, line: number, left: number, right: number): OxDrawnColumn {
    const { model } = this.grid;
    const { field, title, width } = column;
    const locked = !!column.locked && this.areLocksHeld;
    const alignment = column.align === 'right' ? 'ox-grid-cell-right' : '';
    return {
      oxGridColumn: column,
      field,
      title: this.grid.getString(title) || field || '',
      width,
      locked,
      line,
      left,
      right,
      room: right - left - cellPadding,
      kind: cellKindOf(column),
      cellClass: `${typeClassOf(column)} ${column.class ?? ''} ${alignment}`,
      headerClass: `${column.headerClass ?? ''} ${alignment}`,
      isSortable: !!model.sortable && column.sortable !== false && !!field,
      isResizable: !!model.resizable && column.resizable !== false,
      isReorderable: !!model.reorderable && column.reorderable !== false && !locked,
      isGroupable: !!model.groupable && column.groupable !== false && !!field,
    };
  }
}

/** What columns get of a width if they need no more. Browsers give to those first that do. */
function shareOf(width: number, leastWidths: readonly number[]): number {
  let rest = width;
  let sharing = leastWidths.length;
  for (const least of [...leastWidths].sort((a, b) => b - a)) {
    if (least <= rest / sharing) {
      break;
    }
    rest -= least;
    sharing--;
  }
  return sharing ? rest / sharing : 0;
}
