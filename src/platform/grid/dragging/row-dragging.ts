import { inject } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxDragDropService } from '@platform/components/drag-drop/drag-drop-service';
import type { OxDragEvent, OxDragFields } from '@platform/components/drag-drop/drag-event';
import { OxDragItemType } from '@platform/components/drag-drop/drag-item';
import type { OxDragItem } from '@platform/components/drag-drop/drag-item';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { moveInArray } from '@platform/core/utils/lists';
import { isString } from '@platform/core/utils/types';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { displayValue } from '../columns/cell-text';
import type { OxGrid } from '../grid';
import { readField, writeField } from '../rows/read-field';

/** A row of a grid, as those learn of it who take part in a drag. */
export interface OxGridRowData {
  /** Its index among the rows as the grid got them. */
  rowIndex: number;
  /** The same, which in a bound grid is that in the view. */
  dataViewRowIndex: number;
  /** The row alone. */
  dataRows: [OxDataRow];
  entityType?: string;
}

/** What was dragged, and on which row it was dropped. */
interface OxGridDrop {
  source?: OxDragItem;
  target: OxGridRowData;
}

type DragEventArgs = OxComponentEventArgs<unknown, OxDragEvent>;

const rowSelector = '[aria-rowindex]';
const targetClasses = ['ox-grid-row-drop-above', 'ox-grid-row-drop-below'];

/** Lets users drag rows out of the grid, and put them in order. */
export class OxGridRowDragging {
  private markedElement?: Element | null;
  private readonly dragDrop = inject(OxDragDropService);
  private readonly intl = inject(OxInternationalizationService);

  constructor(private readonly grid: OxGrid) {}

  get isOffered(): boolean {
    const { isDraggableItems, isDroppableItems } = this.grid.model;
    return !!(isDraggableItems || isDroppableItems);
  }

  /** The row that is dragged, which must stay in the page. */
  get draggedRow(): OxDataRow | undefined {
    const { activeDragElement } = this.dragDrop;
    return activeDragElement && this.rowAround(activeDragElement);
  }

  // The steps of a drag

  begin({ event }: DragEventArgs): void {
    const item = this.getDragData(event);
    const [row] = (item?.data as OxGridRowData | undefined)?.dataRows ?? [];
    event.allowDrag = !!row && !this.grid.editing.isOpen(row);
    if (event.allowDrag) {
      event.dragData = item;
      event.dragImage = { text: this.describe(row!) };
    }
  }

  /** Shows where a row would go. */
  enter({ event }: DragEventArgs): void {
    const element = this.dragDrop.elementBelow(event)?.closest(rowSelector);
    this.unmark();
    if (element && this.rowAround(element)) {
      const { draggedRow, grid } = this;
      const from = draggedRow ? grid.rows.locator.placeOf(draggedRow) : -1;
      const to = grid.rows.locator.placeOf(this.rowAround(element)!);
      this.markedElement = element;
      element.classList.add(targetClasses[from >= 0 && from < to ? 1 : 0]);
    }
  }

  leave({ event }: DragEventArgs): void {
    // The browser tells of the row that is entered before the one that is left.
    if ('changedTouches' in event || this.markedElement?.contains(event.target as Node)) {
      this.unmark();
    }
  }

  private unmark(): void {
    this.markedElement?.classList.remove(...targetClasses);
  }

  onDropItem({ event }: DragEventArgs): void {
    this.unmark();
    event.dragData = this.getDragData(event, true);
    this.finish(event);
  }

  /** Moves a row by Alt with an arrow key, as if it had been dragged there. */
  useKey(event: KeyboardEvent & OxDragFields): void {
    const { grid } = this;
    const step = { ArrowUp: -1, ArrowDown: 1 }[event.key];
    const row = this.rowAround(event.target as Element);
    const target = row && step && grid.rows.at(grid.rows.locator.placeOf(row) + step);
    if (!target || !event.altKey || !grid.model.rowReorder?.enabled) {
      return;
    }
    event.preventDefault();
    const source = this.createItem(this.describeRow(row));
    event.dragData = this.createItem({ source, target: this.describeRow(target) });
    this.finish(event);
    grid.updateRows();
    grid.activeCell.focusAgain();
  }

  // What a drag carries

  /** The row that an element stands in. */
  getGridRowData(element: Element): OxGridRowData | undefined {
    const row = this.rowAround(element);
    return row && this.describeRow(row);
  }

  /** What a drag carries from the row below the pointer or, for a drop, to it. */
  getDragData(event: OxDragEvent, forDrop = false): OxDragItem | undefined {
    const element = this.dragDrop.elementBelow(event);
    const target = element && this.getGridRowData(element);
    if (!target) {
      return event.dragData;
    }
    return this.createItem(forDrop ? { source: event.dragData, target } : target);
  }

  private createItem(data: OxGridRowData | OxGridDrop): OxDragItem {
    return { sourceModel: this.grid.model, itemType: OxDragItemType.GridRow, data };
  }

  private describeRow(row: OxDataRow): OxGridRowData {
    const rowIndex = this.grid.rows.locator.indexOf(row);
    const { entityType } = this.grid.model;
    return { rowIndex, dataViewRowIndex: rowIndex, dataRows: [row], entityType };
  }

  private rowAround(element: Element): OxDataRow | undefined {
    const { table, slots } = this.grid;
    const rowElement = element.closest(rowSelector);
    const isOwn = !!rowElement && table.contains(rowElement);
    return isOwn ? slots.rowAt(Number(rowElement.getAttribute('aria-rowindex')) - 2) : undefined;
  }

  // Putting rows in order

  private finish(event: (OxDragEvent | KeyboardEvent) & OxDragFields): void {
    const { grid } = this;
    const { model } = grid;
    if (model.rowReorder?.enabled) {
      const { source, target } = ((event.dragData as OxDragItem)?.data ??
        {}) as Partial<OxGridDrop>;
      event.allowDrop =
        source?.itemType === OxDragItemType.GridRow && source.sourceModel === model && !!target;
      Object.assign(model, { sortable: false, sort: [], groupable: false, group: [] });
      if (event.allowDrop) {
        this.move((source!.data as OxGridRowData).dataRows[0], target!.dataRows[0]);
      }
    }
    grid.oxEventHandler('oxOnDropItem', event);
  }

  /** Puts a row in the place of another one. The values of the order column stay with the places. */
  private move(row: OxDataRow, target: OxDataRow): void {
    const { model, follower } = this.grid;
    const { orderColumn } = model.rowReorder!;
    const rows = follower.view?.data ?? model.data ?? [];
    // A sorted or filtered grid shows them in other places.
    const [from, to] = [rows.indexOf(row), rows.indexOf(target)];
    if (from < 0 || to < 0 || from === to) {
      return;
    }
    if (follower.view) {
      if (orderColumn) {
        follower.view.updateSequence(orderColumn, from, to);
      }
      return;
    }
    const values = orderColumn ? rows.map((entry) => readField(entry, orderColumn)) : [];
    moveInArray(rows, from, to);
    values.forEach((value, index) => writeField(rows[index], orderColumn!, value));
  }

  /** The first texts of the row: one alone may be a mere number. */
  private describe(row: OxDataRow): string {
    const { shown } = this.grid.columns;
    const texts = shown.map(({ oxGridColumn }) => displayValue(oxGridColumn, row, this.intl));
    return texts
      .filter((text) => isString(text) && text)
      .slice(0, 2)
      .join(' ');
  }
}
