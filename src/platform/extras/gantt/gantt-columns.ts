/*
 * Turns the columns of the gantt's model into columns of the chart and runs their sorting and
 * filtering. A refresh first completes each column in the model, then builds chart columns whose
 * headers and cells are strings of markup, and draws. Because drawing can replace the headers,
 * listeners sit on the surrounding element, and the sort order and filter texts are kept in the
 * model. Events of the chart before and after drawing carry the focus and the filter texts over to
 * the new headers.
 */
import { cleanMarkup } from '@platform/core/clean-html';
import { escapeHtml } from '@platform/core/escape-html';
import { isDate } from '@platform/core/utils/types';
import type { OxChartColumn, OxChartTask } from '@platform/extras/kit/gantt/chart-types';
import type { OxGanttOperations } from './gantt-operations';
import { OxGanttColumnType } from './gantt-model';
import type { OxGanttColumn, OxGanttTask } from './gantt-model';
import { ganttStrings } from './gantt-strings';
import { compareTasks, formatTaskValue, plainTextOf, valueOfTask } from './gantt-values';

/** How long a filter waits for further keys, in milliseconds. */
const typingPause = 300;
const headerCell = '.gantt_grid_head_cell';
const filterInput = '.ox-gantt-filter-input';

/** The columns beside the bars of a gantt, with their filters and their order. */
export class OxGanttColumns {
  private filterTimer?: ReturnType<typeof setTimeout>;

  constructor(private readonly gantt: OxGanttOperations) {}

  /** Columns that react to a press on their cells. */
  get actionColumns(): OxGanttColumn[] {
    // Any column type counts here, not only that of the context menu.
    return this.columns.filter(({ columnType, isContextMenu }) => isContextMenu || columnType);
  }

  refresh(): void {
    const { chart } = this.gantt;
    // Without columns in the model, the chart keeps the ones that it has.
    if (!this.columns.length) {
      return;
    }
    // Completion comes first, as the chart columns are made from the ids and templates that it
    // sets.
    this.columns.forEach((column, index) => this.complete(column, index));
    chart.columns = this.columns.map((column) => this.createChartColumn(column));
    chart.draw();
  }

  /** Sorts the tasks by the column that the user chose. */
  sort(): void {
    const { chart, model } = this.gantt;
    const column = this.columns.find(({ name }) => name === model.sortColumn);
    // The comparison is usually set by a refresh, so a column that hasn't been completed and has
    // none of its own isn't sorted.
    if (column?.sort && chart.isBuilt) {
      // The second argument is true for any direction but "asc", even when none is set.
      chart.sort(column.sort as Parameters<typeof chart.sort>[0], model.sortDir !== 'asc');
    }
  }

  handleHeaderClick(column: OxGanttColumn): void {
    const { model } = this.gantt;
    const isSame = model.sortColumn === column.name;
    // Repeated clicks on one column alternate between "asc" and "desc"; a click on another column
    // starts at "asc".
    model.sortDir = isSame && model.sortDir !== 'desc' ? 'desc' : 'asc';
    model.sortColumn = column.name;
    // Sorting alone doesn't change the headers; the refresh after it draws the arrow in its new
    // place.
    this.sort();
    this.refresh();
  }

  shouldDisplayTask(task: OxGanttTask): boolean {
    // A hidden task stays hidden whatever the filters say. Otherwise each filter that has a text
    // must be found in its column, ignoring letter case: "an" and "5" in two columns need both.
    return (
      !task.hide &&
      (!this.isFilterable ||
        this.columns.every(
          (column) =>
            !column.filterValue ||
            this.textOf(this.valueOf(column, task))
              .toLowerCase()
              .includes(column.filterValue.toLowerCase()),
        ))
    );
  }

  /** Hears what is typed in the headers and pressed there, however often they are drawn anew. */
  listen(element: HTMLElement): void {
    element.addEventListener('input', ({ target }) => {
      const input = target as HTMLInputElement;
      const column = this.findByHeader(input);
      if (column && input.matches(filterInput)) {
        // The text is kept at once, and only the drawing waits. Each further key restarts the
        // wait, so quick typing leads to one drawing.
        column.filterValue = input.value;
        clearTimeout(this.filterTimer);
        this.filterTimer = setTimeout(() => this.gantt.chart.draw(), typingPause);
      }
    });
    element.addEventListener('click', ({ target }) => {
      const column = this.findByHeader(target as Element);
      // A click into the filter's box is meant for typing and must not change the order.
      const isFiltering = (target as Element).closest('.ox-gantt-filter-input-container');
      if (column && !isFiltering && this.isSortable(column)) {
        this.gantt.enterZone(() => this.handleHeaderClick(column));
      }
    });
    let typing: HTMLInputElement | undefined;
    // The focused filter has to be noted before drawing, because a replaced input loses the focus.
    this.gantt.chart.on('beforeDrawing', () => {
      const { activeElement } = document;
      const isTyping = element.contains(activeElement) && activeElement!.matches(filterInput);
      typing = isTyping ? (activeElement as HTMLInputElement) : undefined;
    });
    this.gantt.chart.on('drawn', () => this.completeHeaders(element, typing));
  }

  stop(): void {
    // Keeps a pending filter from drawing after the columns are no longer in use.
    clearTimeout(this.filterTimer);
  }

  /** Gives new headers their state; who was typing in one goes on there. */
  private completeHeaders(element: HTMLElement, typing: HTMLInputElement | undefined): void {
    const { sortColumn, sortDir } = this.gantt.model;
    for (const header of element.querySelectorAll<HTMLElement>(headerCell)) {
      const column = this.findByHeader(header);
      const input = header.querySelector<HTMLInputElement>(filterInput);
      if (sortColumn && column?.name === sortColumn) {
        header.setAttribute('aria-sort', sortDir === 'asc' ? 'ascending' : 'descending');
      }
      if (input) {
        // A new input starts empty, so its text comes from the column.
        input.value = column?.filterValue ?? '';
        // Focus moves only if the former input has left the page. Its successor is found by the
        // label, and the selection is restored so that typing goes on at the same spot.
        if (typing && !typing.isConnected && typing.ariaLabel === input.ariaLabel) {
          input.focus({ preventScroll: true });
          input.setSelectionRange(typing.selectionStart, typing.selectionEnd);
        }
      }
    }
  }

  private get columns(): OxGanttColumn[] {
    return this.gantt.model.columns ?? [];
  }

  private get isFilterable(): boolean {
    return !!this.gantt.model.config?.filterable;
  }

  private isSortable({ isContextMenu }: OxGanttColumn): boolean {
    const { config } = this.gantt.model;
    return !isContextMenu && !!(config?.sort || config?.filterable);
  }

  private findByHeader(element: Element): OxGanttColumn | undefined {
    const header = element.closest<HTMLElement>(headerCell);
    return header
      ? this.columns.find(({ name }) => name === header.dataset['columnName'])
      : undefined;
  }

  private complete(column: OxGanttColumn, index: number): void {
    const { model } = this.gantt;
    // Completion changes the model's own columns and runs at each refresh, so it fills only what
    // is missing.
    column.id ??= `column${index}`;
    // A sort function of the column's own takes precedence over its other sort setting.
    column.sort = column.sortFunction ?? column.sort;
    if (column.isContextMenu) {
      return;
    }
    // With extended properties in use, a column without a template reads its value from them. The
    // column named "text" keeps reading the task itself.
    if (model.extendedPropDataId && !column.template && column.name !== 'text') {
      column.template = ({ extendedProps }) => {
        const entry = extendedProps?.[model.extendedPropDataId ?? ''];
        return formatTaskValue(entry?.[column.name], column.datatype, this.gantt.oxIntl);
      };
    }
    // The key of the extended properties is read at each comparison, so a later change of it takes
    // effect.
    column.sort ??= (first, second) =>
      compareTasks(column, first, second, model.extendedPropDataId);
  }

  private createChartColumn(column: OxGanttColumn): OxChartColumn {
    return {
      ...column,
      label: this.createHeader(column),
      // The chart gets the finished cell, while the model's column keeps its own template as the
      // source of the value. The chart gets no sorting of its own either, since clicks on headers
      // are handled here.
      template: (task: OxChartTask) => this.createCell(column, task),
      sort: undefined,
    };
  }

  private createCell(column: OxGanttColumn, task: OxGanttTask): string {
    const value = this.valueOf(column, task);
    // Only what a template function returns may count as markup. If it starts with "&#" it is
    // treated as text, like the values of other columns.
    const isMarkup = typeof column.template === 'function' && !String(value).startsWith('&#');
    // "<b>5</b>" from a template goes through the cleaning of markup, whereas from a plain column
    // it is escaped and shown literally. Dates are formatted in both cases.
    return isMarkup && !isDate(value) ? cleanMarkup(value) : escapeHtml(this.textOf(value));
  }

  private valueOf(column: OxGanttColumn, task: OxGanttTask): unknown {
    // Cells and filters both come through here, so a filter searches the same value that the cell
    // shows.
    return valueOfTask(column, this.gantt.tasks.withOwnDates(task));
  }

  private textOf(value: unknown): string {
    return isDate(value) ? this.gantt.oxIntl.formatDate(value, 'd') : plainTextOf(value);
  }

  private createHeader(column: OxGanttColumn): string {
    // The label is escaped because it goes into the markup and into an attribute below.
    const label = escapeHtml(column.label);
    if (!this.isSortable(column)) {
      return label;
    }
    const { sortColumn, sortDir } = this.gantt.model;
    const arrow = sortDir === 'asc' ? 'mdi-arrow-up-thin' : 'mdi-arrow-down-thin';
    // The other columns get an empty sign, so just the sorted one shows an arrow.
    const sign = column.name === sortColumn ? arrow : '';
    const title = `
      <div class="ox-gantt-filter-label-container">
        <span class="ox-gantt-filter-label">${label}</span>
        <i class="ox-gantt-sort mdi ${sign}" aria-hidden="true"></i>
      </div>`;
    // The chart's own keys stay away from what is typed here.
    const filter = `
      <div class="ox-gantt-filter-input-container no_keyboard_navigation">
        <input class="ox-gantt-filter-input" aria-label="${ganttStrings.filter} ${label}" />
      </div>`;
    return `<div class="ox-gantt-filter" data-ox-column-id="${escapeHtml(column.id)}">
      ${title}${this.isFilterable ? filter : ''}</div>`;
  }
}

export function isContextMenuColumn({ columnType, isContextMenu }: OxGanttColumn): boolean {
  // Either the flag or the type is enough to make a column one for the context menu.
  return !!isContextMenu || columnType === OxGanttColumnType.contextMenu;
}
