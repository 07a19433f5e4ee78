import { Gantt } from 'dhtmlx-gantt';
import type { GanttStatic, GridColumn, Task } from 'dhtmlx-gantt';
import { OxChartOverlay } from './chart-overlay';
import { useKeys } from './chart-keys';
import { applyNames, applySettings, rootId } from './chart-settings';
import { linkChartStyles } from './chart-styles';
import { applyTemplates, applyTooltips } from './chart-templates';
import type {
  OxChartColumn,
  OxChartId,
  OxChartLink,
  OxChartNames,
  OxChartPosition,
  OxChartSettings,
  OxChartTask,
  OxChartTemplates,
  OxChartUnit,
} from './chart-types';
import { OxChartZoom } from './chart-zoom';
import type { OxScaleRow } from './chart-zoom';
import { allowMultipleSelection } from './multiple-selection';
import { addTime, addWorkingTime, nextWorkingTime } from './working-time';

/** What a chart tells of, each under the library's name for it. */
const notices = {
  beforeDrawing: 'onBeforeGanttRender',
  drawn: 'onGanttRender',
  dataDrawn: 'onDataRender',
  scrolled: 'onGanttScroll',
  opened: 'onTaskOpened',
  closed: 'onTaskClosed',
  beforeShowing: 'onBeforeTaskDisplay',
  beforeDrag: 'onBeforeTaskDrag',
  beforeChange: 'onBeforeTaskChanged',
  dragged: 'onAfterTaskDrag',
  updated: 'onAfterTaskUpdate',
  beforeRowDrag: 'onRowDragStart',
  rowDropped: 'onRowDragEnd',
  clicked: 'onTaskClick',
  doubleClicked: 'onTaskDblClick',
  beforeSelecting: 'onBeforeTaskSelected',
  selected: 'onTaskSelected',
  unselected: 'onTaskUnselected',
  beforeLinking: 'onBeforeLinkAdd',
  linked: 'onAfterLinkAdd',
  linkClicked: 'onLinkClick',
  columnResized: 'onColumnResizeEnd',
} as const;

/** What a chart asks of its owner. */
export interface OxChartOwner {
  /** Whether a task moves with others that are dragged. */
  mayMove(id: OxChartId): boolean;
  /** Answers Enter on a cell. */
  press(cell: HTMLElement): void;
}

/** Room for the scroll bars, with the line between the panes. */
const scrollBarWidth = 20;
/** How many rows beyond those in sight are drawn, for quick scrolling. */
const rowsAround = 5;

/** A chart of tasks: a grid of columns beside bars on a scale of time, with links between them. */
export class OxGanttChart {
  readonly overlay = new OxChartOverlay(() => this.tasksInSight);
  readonly zoom: OxChartZoom;
  isBuilt = false;
  private readonly gantt: GanttStatic = Gantt.getGanttInstance();
  private readonly listeners = new AbortController();
  private isStyled = false;
  private countsWorkingTime = false;
  /** A date to scroll to once there are tasks and styles: until then the scale is another one. */
  private awaitedDate?: Date;
  /** The ids of the selected tasks, where there can be several. */
  private selection?: ReadonlySet<OxChartId>;

  constructor(
    private readonly templates: OxChartTemplates,
    zoomed: (level: number) => void,
  ) {
    // The library's own columns let users add tasks.
    this.columns = [];
    this.zoom = new OxChartZoom(
      (...scale) => this.showScale(...scale),
      templates.scaleDayClass,
      (level) => this.isBuilt && zoomed(level),
    );
  }

  /** Tells of something. A handler that answers false refuses what can be refused. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  on(notice: keyof typeof notices, handler: (...details: any[]) => boolean | void): void {
    // The library clears a chart that ends, which is nobody's business.
    this.gantt.attachEvent(
      notices[notice],
      (...details: unknown[]) => this.listeners.signal.aborted || handler(...details) !== false,
    );
  }

  // Building and drawing

  build(
    element: HTMLElement,
    settings: OxChartSettings,
    names: OxChartNames,
    { mayMove, press }: OxChartOwner,
  ): void {
    const { gantt, overlay, templates } = this;
    gantt.plugins({ tooltip: true, keyboard_navigation: true });
    applyNames(gantt, names);
    applySettings(gantt, settings);
    this.countsWorkingTime = !!settings.workTime;
    applyTemplates(gantt, templates);
    this.zoom.setLevel(this.zoom.level);
    gantt.init(element);
    applyTooltips(gantt, templates);
    useKeys(gantt, press);
    if (settings.allowMultiDrag) {
      this.selection = allowMultipleSelection(gantt, mayMove);
    }
    gantt.$task_data.append(overlay.element);
    for (const notice of ['drawn', 'dataDrawn', 'scrolled'] as const) {
      this.on(notice, () => overlay.draw());
    }
    // A chart scrolls for every drag near its edges, also for those in other charts.
    document.addEventListener(
      'pointerdown',
      ({ target }) => {
        gantt.config.autoscroll = !!settings.autoScroll && element.contains(target as Node);
      },
      { capture: true, signal: this.listeners.signal },
    );
    this.isBuilt = true;
    element.style.visibility = 'hidden';
    linkChartStyles(() => {
      element.style.visibility = '';
      this.isStyled = true;
      this.draw();
      this.showAwaitedDate();
    });
  }

  destroy(): void {
    this.isBuilt = false;
    this.listeners.abort();
    this.gantt.destructor();
  }

  draw(): void {
    if (this.isBuilt) {
      this.gantt.render();
    }
  }

  /** Whether the chart grows with its rows; it scrolls in its element otherwise. */
  set growsWithRows(grows: boolean) {
    this.gantt.config.autosize = grows && 'y';
  }

  /** What the element must measure to show everything, in pixels. */
  get fullSize(): { width: number; height: number } {
    const { gantt } = this;
    const scale = gantt.getScale() as { full_width: number };
    return {
      width: gantt.$grid.offsetWidth + scale.full_width + scrollBarWidth,
      height: gantt.config.scale_height + this.contentHeight + scrollBarWidth,
    };
  }

  get isReadonly(): boolean {
    return this.gantt.config.readonly;
  }

  set isReadonly(isReadonly: boolean) {
    this.gantt.config.readonly = isReadonly;
  }

  get rowHeight(): number {
    return this.gantt.config.row_height;
  }

  set rowHeight(height: number) {
    this.gantt.config.row_height = height;
  }

  get drawsOnlySight(): boolean {
    return this.gantt.config.smart_rendering;
  }

  set drawsOnlySight(drawsOnlySight: boolean) {
    this.gantt.config.smart_rendering = drawsOnlySight;
  }

  /** The dates that the scale spans; without them it spans the tasks. */
  get range(): [start?: Date, end?: Date] {
    const { start_date, end_date } = this.gantt.config;
    return [start_date, end_date];
  }

  set range([start, end]: [start?: Date, end?: Date]) {
    Object.assign(this.gantt.config, { start_date: start, end_date: end });
  }

  set columns(columns: OxChartColumn[]) {
    this.gantt.config.columns = columns as GridColumn[];
  }

  get version(): string {
    return this.gantt.version;
  }

  /** The date that lies an amount of units later; in working time, where the chart counts by it. */
  addTime(date: Date, amount: number, unit: OxChartUnit): Date {
    return (this.countsWorkingTime ? addWorkingTime : addTime)(date, amount, unit);
  }

  /** When a task can begin that has to wait until a date. */
  startFrom(date: Date): Date {
    return this.countsWorkingTime ? nextWorkingTime(date) : date;
  }

  // Tasks and links

  /** Shows these tasks and links in place of the former ones; branches stay open, and the choice. */
  load(tasks: readonly OxChartTask[], links: readonly OxChartLink[] = []): void {
    const { gantt } = this;
    const selected = this.selectedIds;
    const open = new Set<OxChartId>();
    const known = new Set<OxChartId>();
    gantt.eachTask((task: Task) => {
      known.add(task.id);
      if (task['$open']) {
        open.add(task.id);
      }
    });
    gantt.silent(() => {
      gantt.getDatastore('task').clearAll();
      gantt.getDatastore('link').clearAll();
    });
    const data = tasks.map((task) =>
      known.has(task.id) ? { ...task, open: open.has(task.id) } : task,
    );
    const selectAgain = () =>
      gantt.silent(() =>
        selected.filter((id) => gantt.isTaskExists(id)).forEach((id) => gantt.selectTask(id)),
      );
    gantt.attachEvent('onParse', selectAgain, { once: true });
    gantt.parse({ data, links: links.map((link) => ({ ...link })) } as Parameters<
      GanttStatic['parse']
    >[0]);
    this.showAwaitedDate();
  }

  clear(): void {
    this.gantt.clearAll();
  }

  getTask(id: OxChartId): OxChartTask | undefined {
    return this.gantt.isTaskExists(id)
      ? (this.gantt.getTask(id) as unknown as OxChartTask)
      : undefined;
  }

  /** Draws a task anew, after its dates were changed for example. */
  drawTask(id: OxChartId): void {
    const { gantt } = this;
    const task = gantt.getTask(id) as Required<Task>;
    const { end_date, duration } = task;
    task.start_date ??= gantt.calculateEndDate({ start_date: end_date, duration: -duration, task });
    task.end_date ??= gantt.calculateEndDate(task);
    task.duration = gantt.calculateDuration(task);
    gantt.refreshTask(id);
  }

  /** The id of the task above; none at the top. */
  getParent(id: OxChartId): OxChartId | undefined {
    const parent = this.gantt.getParent(id);
    return parent === rootId ? undefined : parent;
  }

  getGlobalTaskIndex(id: OxChartId): number {
    return this.gantt.getGlobalTaskIndex(id);
  }

  get tasks(): OxChartTask[] {
    return this.gantt.getTaskByTime() as unknown as OxChartTask[];
  }

  getLink(id: OxChartId): OxChartLink | undefined {
    return this.gantt.isLinkExists(id)
      ? (this.gantt.getLink(id) as unknown as OxChartLink)
      : undefined;
  }

  get links(): OxChartLink[] {
    return this.gantt.getLinks() as unknown as OxChartLink[];
  }

  deleteLink(id: OxChartId): void {
    if (this.gantt.isLinkExists(id)) {
      this.gantt.deleteLink(id);
    }
  }

  /** Orders the tasks of each branch; the next drawing shows it. */
  sort(compare: (first: OxChartTask, second: OxChartTask) => number, isDescending: boolean): void {
    this.gantt.sort(compare as unknown as () => 0, isDescending, undefined, true);
  }

  // Selection

  selectTask(id: OxChartId): void {
    if (this.gantt.isTaskExists(id)) {
      this.gantt.selectTask(id);
    }
  }

  unselectTask(id: OxChartId): void {
    this.gantt.unselectTask(id as string);
  }

  isSelected(id: OxChartId): boolean {
    return this.gantt.isSelectedTask(id);
  }

  get selectedIds(): OxChartId[] {
    return [...(this.selection ?? [this.gantt.getSelectedId() as OxChartId | null])].filter(
      (id) => id !== null,
    );
  }

  // Places

  /** Scrolls to a date, if need be as soon as that is possible. */
  showDate(date: Date): void {
    this.awaitedDate = date;
    this.showAwaitedDate();
  }

  private showAwaitedDate(): void {
    const { gantt, awaitedDate } = this;
    if (awaitedDate && this.isBuilt && this.isStyled && gantt.getTaskCount()) {
      this.awaitedDate = undefined;
      gantt.showDate(awaitedDate);
    }
  }

  /** The place of the first pixel in sight. */
  get scrollState(): { x: number; y: number } {
    return this.gantt.getScrollState();
  }

  scrollTo(x?: number, y?: number): void {
    this.gantt.scrollTo(x as number, y as number);
  }

  /** Where the last column in sight begins. */
  get lastCellLeft(): number {
    const { gantt } = this;
    return this.scrollState.x + gantt.$task.offsetWidth - gantt.config.min_column_width;
  }

  /** The height of all rows together. */
  get contentHeight(): number {
    return this.gantt.getVisibleTaskCount() * this.rowHeight;
  }

  placeOf(date: Date): number {
    return this.gantt.posFromDate(date);
  }

  dateAt(x: number): Date {
    return this.gantt.dateFromPos(x);
  }

  /** Where a stretch of time lies in a task's row; the task's own without dates. */
  positionOf(task: OxChartTask, start?: Date, end?: Date): OxChartPosition {
    return this.gantt.getTaskPosition(task as unknown as Task, start, end);
  }

  private get tasksInSight(): OxChartTask[] {
    const { gantt, rowHeight, drawsOnlySight } = this;
    const count = gantt.getVisibleTaskCount();
    const rowCount = Math.ceil(gantt.$task_data.clientHeight / rowHeight);
    const first = drawsOnlySight ? Math.floor(this.scrollState.y / rowHeight) - rowsAround : 0;
    const last = drawsOnlySight ? first + rowCount + 2 * rowsAround : count;
    const tasks: OxChartTask[] = [];
    for (let row = Math.max(0, first); row < Math.min(count, last); row++) {
      tasks.push(gantt.getTaskByIndex(row) as unknown as OxChartTask);
    }
    return tasks;
  }

  private showScale(rows: OxScaleRow[], columnWidth: number, pointerX?: number): void {
    const { gantt } = this;
    const scales = rows.map(({ unit, format, css }) => ({ unit, step: 1, date: format, css }));
    Object.assign(gantt.config, { scales, min_column_width: columnWidth });
    if (this.isBuilt) {
      const x = pointerX ?? gantt.$task.offsetWidth / 2;
      const date = gantt.dateFromPos(gantt.getScrollState().x + x);
      gantt.render();
      this.scrollTo(Math.max(0, gantt.posFromDate(date) - x));
    }
  }

  /** The task in the row at a height; none below the last. */
  taskAt(y: number): OxChartTask | undefined {
    const row = Math.max(0, Math.floor(y / this.rowHeight));
    return row < this.gantt.getVisibleTaskCount()
      ? (this.gantt.getTaskByIndex(row) as unknown as OxChartTask)
      : undefined;
  }
}
