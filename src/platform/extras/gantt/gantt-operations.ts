import { Directive, ElementRef, ErrorHandler, ViewChild, inject } from '@angular/core';
import { fromEvent } from 'rxjs';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { isDate } from '@platform/core/utils/types';
import type { OxParsedBinding } from '@platform/data/binding/binding-event';
import type {
  OxChartId,
  OxChartTask,
  OxChartUnit,
  OxGanttDragMode,
} from '@platform/extras/kit/gantt/chart-types';
import { OxGanttChart } from '@platform/extras/kit/gantt/gantt-chart';
import { OxGanttAnimation } from './gantt-animation';
import { OxGanttBinding } from './gantt-binding';
import { OxGanttColumns } from './gantt-columns';
import { OxGanttContextMenu } from './gantt-context-menu';
import { OxGanttEvent } from './gantt-event';
import { OxGanttEvents } from './gantt-events';
import { exportToPdf } from './gantt-export';
import type { OxGanttExportOptions } from './gantt-export';
import { OxGanttLayers } from './gantt-layers';
import { OxGanttMarkers } from './gantt-markers';
import type { OxGanttMarker } from './gantt-markers';
import type {
  OxGanttColumn,
  OxGanttContextMenuItem,
  OxGanttDataType,
  OxGanttLink,
  OxGanttTask,
} from './gantt-model';
import { OxGanttPlanning } from './gantt-planning';
import { OxGanttPointer } from './gantt-pointer';
import { OxGanttService } from './gantt-service';
import { OxGanttTasks } from './gantt-tasks';
import { createTemplates } from './gantt-templates';
import { OxGanttTimeline, ganttTimelines } from './gantt-timeline';
import { OxGanttTimescale } from './gantt-timescale';
import { formatTaskValue } from './gantt-values';
import type { OxGanttGrouping } from './group-tasks';
import { OxTaskUpdates } from './task-updates';

/** What the owner of a gantt can ask of it. Its parts each do one share of the work. */
@Directive()
export abstract class OxGanttOperations extends OxGanttEvents {
  @ViewChild('wrapper', { static: true }) protected readonly wrapper!: ElementRef<HTMLElement>;
  @ViewChild('chartElement', { static: true })
  protected readonly chartElement!: ElementRef<HTMLElement>;

  readonly oxGanttService = inject(OxGanttService);
  readonly oxIntl = inject(OxInternationalizationService);
  /** A date, or a text as servers send it or as the user's language writes it, as a date. */
  readonly readDate = (value: Date | string | undefined): Date | undefined => {
    const date = this.oxIntl.parseDate(value);
    return isDate(date) ? date : undefined;
  };
  readonly tasks = new OxGanttTasks(this.readDate);
  readonly menu = new OxGanttContextMenu(this);
  readonly columnSet = new OxGanttColumns(this);
  readonly layers = new OxGanttLayers(this);
  readonly pointer = new OxGanttPointer(this);
  readonly chart = new OxGanttChart(createTemplates(this), (level) => this.takeZoom(level));
  protected readonly timescale = new OxGanttTimescale(this);
  protected readonly animation = new OxGanttAnimation(this);
  protected readonly markers = new OxGanttMarkers(this);
  protected readonly planning = new OxGanttPlanning(this);
  protected readonly updates = new OxTaskUpdates((tasks) =>
    tasks.length > 1
      ? this.callBackEvent(OxGanttEvent.afterMultiTaskUpdate, tasks)
      : this.callBackEvent(OxGanttEvent.afterTaskUpdate, tasks[0]),
  );
  protected readonly binding = new OxGanttBinding(this);
  private readonly errorHandler = inject(ErrorHandler);
  private isLoadingSoon = false;

  // Data

  get oxbinding(): string | undefined {
    return this.model.oxBinding;
  }

  get oxbindinglink(): string | undefined {
    return this.model.oxbindinglink;
  }

  /** Shows the rows of the data views that the model names, and follows them. */
  registerBinding(): void {
    this.binding.follow();
  }

  getParsedBinding(): OxParsedBinding | undefined {
    return this.binding.tasks;
  }

  getParsedBindingLink(): OxParsedBinding | undefined {
    return this.binding.links;
  }

  commitData(): void {
    this.binding.commit();
  }

  rollbackData(): void {
    this.binding.rollback();
  }

  /** Loads the model's tasks and links into the chart. */
  refreshDataSource(): void {
    const { chart, model } = this;
    if (!chart.isBuilt) {
      return;
    }
    if (model.data?.length) {
      chart.load(this.planning.arrange(this.tasks.take(model.data)), model.links);
      if (model.sortColumn) {
        this.columnSet.sort();
        chart.draw();
      }
      if (model.config?.autoScheduling && model.config.autoSchedulingInitial) {
        this.autoSchedule();
      }
    } else {
      this.clearAll();
    }
  }

  clearAll(): void {
    this.tasks.take([]);
    this.chart.clear();
  }

  getTask(id: OxChartId): OxChartTask | undefined {
    return this.chart.getTask(id);
  }

  getParent(id: OxChartId): OxChartId | undefined {
    return this.chart.getParent(id);
  }

  getGlobalTaskIndex(id: OxChartId): number {
    return this.chart.getGlobalTaskIndex(id);
  }

  /** Draws a task anew, with what its owner changed in its record since. */
  updateTask(id: OxChartId): void {
    const task = this.chart.getTask(id);
    if (task) {
      this.tasks.update(task);
      this.chart.drawTask(id);
    }
  }

  getLink(id: OxChartId): OxGanttLink | undefined {
    return this.chart.getLink(id);
  }

  deleteLink(id: OxChartId): void {
    this.chart.deleteLink(id);
  }

  /** Writes a link to the data view of the links. */
  updateLink(link: OxGanttLink): void {
    this.binding.addLink(link);
  }

  /** Tells of a task that the chart changed; where several can be dragged, of all that changed together. */
  reportUpdate(task: OxChartTask): void {
    if (this.model.config?.allowMultiDrag) {
      this.updates.add(task);
    } else {
      this.callBackEvent(OxGanttEvent.afterTaskUpdate, task);
    }
  }

  /** Tasks and links often change together. */
  protected loadSoon(): void {
    if (this.isLoadingSoon || !this.chart.isBuilt) {
      return;
    }
    this.isLoadingSoon = true;
    this.oxComponentShared.zone.runOutsideAngular(() =>
      queueMicrotask(() => {
        this.isLoadingSoon = false;
        this.refreshDataSource();
      }),
    );
  }

  // Selection

  selectTask(id: OxChartId): void {
    if (this.model.config?.allowMultiDrag) {
      this.unselectAllTasks();
    }
    this.chart.selectTask(id);
  }

  unselectAllTasks(): void {
    this.chart.selectedIds.forEach((id) => this.chart.unselectTask(id));
  }

  getSelectedTaskId(): OxChartId | undefined {
    return this.chart.selectedIds.at(-1);
  }

  /** The selected tasks, or what they keep for the columns. */
  getSelectedTasks(): unknown[] {
    const { extendedPropDataId } = this.model;
    return this.chart.selectedIds.map((id) => {
      const task = this.chart.getTask(id) as OxGanttTask | undefined;
      return extendedPropDataId ? task?.extendedProps?.[extendedPropDataId] : task;
    });
  }

  /** Answers a press on a task where several can be selected. */
  chooseAmongSeveral(id: OxChartId, isAdding: boolean): void {
    const { chart } = this;
    if (!isAdding) {
      this.selectTask(id);
    } else if (chart.isSelected(id)) {
      chart.unselectTask(id);
    } else {
      chart.selectTask(id);
    }
  }

  // Columns and menu

  refreshColumns(): void {
    this.columnSet.refresh();
  }

  handleHeaderClick(column: OxGanttColumn): void {
    this.columnSet.handleHeaderClick(column);
  }

  shouldDisplayTask(task: OxGanttTask): boolean {
    return this.columnSet.shouldDisplayTask(task);
  }

  getFormattedTaskValue(value: unknown, datatype?: OxGanttDataType): unknown {
    return formatTaskValue(value, datatype, this.oxIntl);
  }

  /** Opens or closes the menu of a task beside a cell. */
  displayContextMenu(cell: HTMLElement, taskId: OxChartId): false {
    this.menu.toggle(cell, taskId);
    return false;
  }

  onContextMenuClick(item: OxGanttContextMenuItem): void {
    this.menu.choose(item);
  }

  // Places

  /** Scrolls to a date, if need be as soon as there are tasks. */
  showDate(date: Date): void {
    this.chart.showDate(date);
  }

  /** Scrolls to a place on the scale that is out of sight. */
  scroll(x: number): void {
    const { chart } = this;
    if (x < chart.scrollState.x || x > chart.lastCellLeft) {
      chart.scrollTo(x);
    }
  }

  scrollTo({ x, y }: { x?: number; y?: number }): void {
    this.chart.scrollTo(x, y);
  }

  getScrollState(): { x: number; y: number } {
    return this.chart.scrollState;
  }

  /** Lets the gantt fill the screen until the user leaves that, where the browser can do it. */
  fullScreen(): void {
    const { classList } = this.wrapper.nativeElement;
    const changes = fromEvent(document, 'fullscreenchange').subscribe(() => {
      classList.toggle('ox-gantt-full-screen', !!document.fullscreenElement);
      this.chart.draw();
    });
    this.subs.addByKey('fullScreen', changes);
    // The page as a whole, since menus stand beside the gantt. Browsers may refuse it.
    document.documentElement.requestFullscreen?.().catch(() => undefined);
  }

  /** The date in the form for servers. */
  formatDateToAPI(date: Date): string {
    const letters = { '%Y': 'yyyy', '%m': 'MM', '%d': 'dd', '%H': 'H', '%i': 'mm' };
    const pattern = Object.entries(letters).reduce(
      (text, [code, letter]) => text.replace(code, letter),
      this.model.config!.xmlDate!,
    );
    return this.oxIntl.formatDate(date, pattern, 'en-US');
  }

  // Events that only the owner raises

  onCircularLinkError(link: OxGanttLink, group: unknown): void {
    this.callBackEvent(OxGanttEvent.circularLinkError, { link, group });
  }

  onAutoScheduleCircularLink(groups: unknown): void {
    this.callBackEvent(OxGanttEvent.autoScheduleCircularLink, groups);
  }

  onLinkDblClick(id: OxChartId, e: Event): void {
    this.callBackEvent(OxGanttEvent.linkDblClick, { id, e });
  }

  onTaskDrag(id: OxChartId, mode: OxGanttDragMode, task: unknown, original: unknown): void {
    this.callBackEvent(OxGanttEvent.taskDrag, { id, mode, task, original });
  }

  // Timescale

  /** The range that was asked for, without its margins. */
  get chartMinDate(): Date | undefined {
    return this.timescale.start;
  }

  get chartMaxDate(): Date | undefined {
    return this.timescale.end;
  }

  get unitBasedOnTimeLine(): OxChartUnit | undefined {
    return this.timescale.unit;
  }

  get isTooLongForMinutes(): boolean {
    return this.timescale.isTooLongForMinutes;
  }

  zoomTasks(timeline: OxGanttTimeline): void {
    this.timescale.apply(timeline);
  }

  /** Sets what the scale spans, with a margin in the unit of the timescale, or in another. */
  setDateRange(
    start: Date | string,
    end: Date | string,
    margin: number,
    render = false,
    unit?: OxChartUnit,
  ): void {
    this.timescale.setRange(start, end, margin, unit);
    if (render) {
      this.chart.draw();
    }
  }

  /** Makes the rows a step higher, or lower. */
  onZoom(zoomIn: boolean): void {
    this.timescale.zoomRows(zoomIn);
  }

  exportToPDF(options: OxGanttExportOptions = {}): void {
    exportToPdf(this, options, this.wrapper.nativeElement).catch((error: unknown) =>
      this.errorHandler.handleError(error),
    );
  }

  private takeZoom(level: number): void {
    this.enterZone(() => {
      this.model.timeline = ganttTimelines[level];
      this.oxEventHandler('oxOnTimescaleChange', level);
    });
  }

  // Planning

  /** Moves what follows a task as the links ask for; all tasks without one. */
  autoSchedule(taskId?: OxChartId): void {
    this.planning.schedule(taskId);
  }

  /** Groups the tasks; without settings they are shown as before. */
  groupGantt(grouping?: OxGanttGrouping): void {
    this.planning.group(grouping);
  }

  /** Adds a marker and gives its id. */
  addMarker(marker: OxGanttMarker): string {
    return this.markers.add(marker);
  }

  getMarker(id: string): OxGanttMarker | undefined {
    return this.markers.find(id);
  }

  /** Draws a marker anew after its record was changed. */
  updateMarker(_id: string): void {
    this.chart.overlay.draw();
  }

  // Layers and shadows

  /** Slides a shadow from the former place of a task, or of one of its layers, to the new one. */
  animate(
    taskId: OxChartId,
    fromStart: Date | string,
    fromEnd: Date | string,
    toStart?: Date | string,
    toEnd?: Date | string,
    layerId?: string,
  ): void {
    this.animation.play({ taskId, fromStart, fromEnd, toStart, toEnd, layerId });
  }

  hideAnimation(): void {
    this.animation.hide();
  }

  /** The place on the page below a task's bar, at the left edge of the scale. */
  getTaskPosition(id: OxChartId): { left: number; top: number } {
    const origin = this.chart.overlay.element.getBoundingClientRect();
    const bar = this.getTaskElement(id)?.getBoundingClientRect();
    return {
      left: origin.left + window.scrollX,
      top: (bar?.bottom ?? origin.top) + window.scrollY,
    };
  }

  getTaskElement(id: OxChartId): HTMLElement | null {
    return this.findElement(`${selectorOf(id)}.task-timeline`);
  }

  getTaskLayerElement(id: OxChartId, layerId: string): HTMLElement | null {
    return this.findElement(`${selectorOf(id)}[data-part="${CSS.escape(layerId)}"]`);
  }

  /** The markup of an element's tooltip; empty for none. */
  tooltipOf(element: HTMLElement): string {
    const { taskTooltip, taskLayerTooltip } = this.model.templates ?? {};
    const owner = element.closest<HTMLElement>('[data-task-id]');
    const task = this.chart.getTask(owner?.dataset['taskId'] ?? '');
    if (!task) {
      return '';
    }
    const [start, end] = [task.start_date!, task.end_date!];
    if (!element.dataset['part']) {
      return taskTooltip?.(start, end, task) ?? '';
    }
    const layer = this.layers.find(element);
    return (layer && taskLayerTooltip?.(start, end, task, layer)) ?? '';
  }

  private findElement(selector: string): HTMLElement | null {
    return this.chartElement.nativeElement.querySelector(selector);
  }
}

function selectorOf(taskId: OxChartId): string {
  return `[data-task-id="${CSS.escape(String(taskId))}"]`;
}
