/*
 * Builds a chart from a model and turns what happens in it into events for the owner. After the
 * view is ready, build attaches the handlers, prepares the columns, draws the chart and loads the
 * data; later model changes arrive in onModelValueChange, which updates only the part concerned.
 * Tasks pass through the tasks store on their way into the chart, and permissions are looked up
 * there. Chart work runs outside Angular's zone, and code that touches the model or the menu
 * enters it again. Many public methods just hand the call to the chart, the columns, the menu or
 * the binding.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy } from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { isDate } from '@platform/core/utils/types';
import type { OxParsedBinding } from '@platform/data/binding/binding-event';
import type {
  OxChartId,
  OxChartNames,
  OxChartTask,
  OxGanttDragMode,
} from '@platform/kit/gantt/chart-types';
import { OxGanttChart } from '@platform/kit/gantt/gantt-chart';
import { OxGanttBinding } from './gantt-binding';
import { OxGanttColumns } from './gantt-columns';
import { OxGanttContextMenu } from './gantt-context-menu';
import { OxGanttEvent } from './gantt-event';
import { OxGanttEvents } from './gantt-events';
import type {
  OxGanttColumn,
  OxGanttContextMenuItem,
  OxGanttDataType,
  OxGanttLink,
  OxGanttModel,
  OxGanttTask,
} from './gantt-model';
import { followChart } from './gantt-notices';
import { OxGanttService } from './gantt-service';
import { completeConfig, defaultHeight } from './gantt-settings';
import { OxGanttTasks } from './gantt-tasks';
import { createTemplates } from './gantt-templates';
import { OxGanttTimeline, ganttTimelines } from './gantt-timeline';
import { formatTaskValue } from './gantt-values';
import { OxTaskUpdates } from './task-updates';

/**
 * Tasks as bars on a scale of time, beside a grid of columns, with links between them. What the user
 * changes stays in the chart and is told: writing it into the records is the owner's work.
 */
@Component({
  selector: 'ox-gantt',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './gantt.html',
  styleUrl: './gantt.scss',
})
export class OxGantt extends OxGanttEvents implements AfterViewInit, OnDestroy {
  @Input() @ModelField() columns?: OxGanttColumn[];
  @Input() @ModelField() timeline?: OxGanttTimeline;
  @Input() @ModelField() numberOfTaskLayers?: number;
  @Input() @ModelField() verticalAutosize?: boolean;
  @Input() @ModelField() data?: OxGanttTask[];
  @Input() @ModelField() links?: OxGanttLink[];

  @ViewChild('chartElement', { static: true })
  private readonly chartElement!: ElementRef<HTMLElement>;

  readonly oxGanttService = inject(OxGanttService);
  readonly oxIntl = inject(OxInternationalizationService);
  /**
   * Text that cannot be parsed as a date becomes undefined here, so the store never receives
   * something that merely looks like a date. The parser uses oxIntl when it is called, not while
   * the fields are being set up.
   */
  readonly tasks = new OxGanttTasks((value) => {
    const date = this.oxIntl.parseDate(value, 'g');
    return isDate(date) ? date : undefined;
  });
  readonly menu = new OxGanttContextMenu(this);
  readonly columnSet = new OxGanttColumns(this);
  /**
   * The helpers receive the component while it is still being constructed. Fields declared further
   * down, updates and binding, are not set at this point, so createTemplates may keep the
   * reference but must not read those two yet.
   */
  readonly chart = new OxGanttChart(createTemplates(this), (level) => this.takeZoom(level));
  /**
   * The payload depends on the count: three tasks arrive as a list in afterMultiTaskUpdate, while
   * a single one arrives as the task itself in afterTaskUpdate.
   */
  private readonly updates = new OxTaskUpdates((tasks) =>
    tasks.length > 1
      ? this.callBackEvent(OxGanttEvent.afterMultiTaskUpdate, tasks)
      : this.callBackEvent(OxGanttEvent.afterTaskUpdate, tasks[0]),
  );
  private readonly binding = new OxGanttBinding(this);
  private isLoadingSoon = false;

  override getDefaultModel(): Partial<OxGanttModel> {
    // The arrays and objects are created anew on each call, so two gantts do not share their
    // default data, columns or config.
    return {
      ...super.getDefaultModel(),
      objectName: 'OxGantt',
      configKey: 'ox-gantt',
      data: [],
      columns: [],
      contextMenus: [],
      timeline: OxGanttTimeline.days,
      height: defaultHeight,
      className: '',
      readonly: false,
      templates: {},
      config: {},
      numberOfTaskLayers: 0,
    };
  }

  override initializeModel(): void {
    super.initializeModel();
    const { model } = this;
    // The assignment keeps a newly made config on the model, not just in a local variable. build
    // and formatDateToAPI read model.config without a check and depend on this having run.
    completeConfig((model.config ??= {}));
    for (const column of model.columns ?? []) {
      if (!column.resize || !column.align) {
        Object.assign(column, { resize: true, align: 'left' });
      }
    }
  }

  // Life cycle

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const { zone } = this.oxComponentShared;
    // Listeners and timers that the chart sets up in here stay outside Angular's zone, so
    // scrolling or dragging does not start change detection each time. Handlers that need it must
    // call enterZone.
    zone.runOutsideAngular(() => this.build());
  }

  override ngOnDestroy(): void {
    // Collected updates go first, while the chart still exists and the base class has not yet been
    // torn down.
    this.updates.flush();
    this.columnSet.stop();
    this.menu.close();
    this.chart.destroy();
    super.ngOnDestroy();
  }

  private build(): void {
    const { chart, model, oxGanttService } = this;
    const element = this.chartElement.nativeElement;
    element.style.height = model.height!;
    // Handlers are attached and columns prepared before chart.build, so notices raised during the
    // first drawing already find their listeners.
    followChart(this, chart);
    this.columnSet.listen(element);
    this.columnSet.refresh();
    chart.isReadonly = !!model.readonly;
    chart.growWith(model.verticalAutosize ? 'rows' : 'nothing');
    // The last argument looks the task up whenever the chart asks, so a changed permission counts
    // at once. An id without a task gives false.
    chart.build(element, model.config!, this.names, (id) => !!this.tasks.find(id)?.allowMove);
    if (oxGanttService.rowHeight) {
      chart.rowHeight = oxGanttService.rowHeight;
      chart.draw();
    }
    // Loads what the model already holds. Earlier changes to data or links were skipped because
    // the chart was not built, so without this call they would not appear.
    this.refreshDataSource();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    const { chart, model } = this;
    switch (key) {
      case 'timeline':
        // ganttTimelines translates the name into a level, and a level that is already set is left
        // alone.
        this.zoomTasks(model.timeline!);
        break;
      case 'columns':
      case 'extendedPropDataId':
        this.refreshColumns();
        break;
      case 'data':
      case 'links':
        // Data and links share one delayed load, so replacing both in the same turn loads the
        // chart once, with both new values.
        this.loadSoon();
        break;
      case 'readonly':
        chart.isReadonly = !!model.readonly;
        chart.draw();
        break;
      case 'height':
      case 'verticalAutosize':
        this.chartElement.nativeElement.style.height = model.height!;
        chart.growWith(model.verticalAutosize ? 'rows' : 'nothing');
        chart.draw();
    }
  }

  // Data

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
    // Before build has finished there is nothing to load into; build calls this method itself as
    // its last step.
    if (!chart.isBuilt) {
      return;
    }
    // Links are loaded only together with tasks. With missing or empty data the chart is cleared,
    // even if the model still has links.
    if (model.data?.length) {
      chart.load(this.tasks.take(model.data), model.links);
      // The load brings the tasks in the model's order, so the sorting has to be applied again
      // before drawing.
      this.columnSet.sort();
      chart.draw();
    } else {
      this.clearAll();
    }
  }

  clearAll(): void {
    // The store is emptied along with the chart; otherwise lookups by id could still answer for
    // tasks that are no longer shown.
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
    // An id that the chart does not hold is ignored. The task is brought up to date before it is
    // drawn, since drawing first would show the old values.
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
    // Where several tasks can be dragged, one action may change many, so each is added to updates,
    // whose callback picks the event. Otherwise the event goes out directly, once per task.
    if (this.model.config?.allowMultiDrag) {
      this.updates.add(task);
    } else {
      this.callBackEvent(OxGanttEvent.afterTaskUpdate, task);
    }
  }

  /** Tasks and links often change together. */
  private loadSoon(): void {
    // The flag lets the first call queue a load and turns further calls away until that load
    // starts. If data and links change one after the other, the second change finds the flag set,
    // and the queued load reads both from the model.
    if (this.isLoadingSoon || !this.chart.isBuilt) {
      return;
    }
    this.isLoadingSoon = true;
    this.oxComponentShared.zone.runOutsideAngular(() =>
      queueMicrotask(() => {
        // Reset before loading, so that a change made during the load can queue another one.
        this.isLoadingSoon = false;
        this.refreshDataSource();
      }),
    );
  }

  // Selection

  selectTask(id: OxChartId): void {
    // In single mode the others are not unselected here. With allowMultiDrag the old selection has
    // to be removed explicitly, or the new task would just join it.
    if (this.model.config?.allowMultiDrag) {
      this.unselectAllTasks();
    }
    this.chart.selectTask(id);
  }

  unselectAllTasks(): void {
    this.chart.selectedIds.forEach((id) => this.chart.unselectTask(id));
  }

  getSelectedTaskId(): OxChartId | undefined {
    // The last id in the selection, or undefined when nothing is selected.
    return this.chart.selectedIds.at(-1);
  }

  /** The selected tasks, or what they keep for the columns. */
  getSelectedTasks(): unknown[] {
    const { extendedPropDataId } = this.model;
    return this.chart.selectedIds.map((id) => {
      const task = this.chart.getTask(id) as OxGanttTask | undefined;
      // With extendedPropDataId set to 'row', a task whose extendedProps are { row: r } yields r,
      // and one without that entry yields undefined. The result keeps the length and order of
      // selectedIds, so callers must expect gaps.
      return extendedPropDataId ? task?.extendedProps?.[extendedPropDataId] : task;
    });
  }

  /** Answers a press on a task where several can be selected. */
  chooseAmongSeveral(id: OxChartId, isAdding: boolean): void {
    const { chart } = this;
    // With tasks 1 and 2 selected, a plain press on 3 leaves only 3. An adding press on 3 gives
    // all three, and an adding press on 2 removes it and leaves 1.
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

  /** Scrolls to a date. */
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

  fullScreen(): void {
    this.chart.fullScreen();
  }

  /** The date in the form for servers. */
  formatDateToAPI(date: Date): string {
    // Maps the codes of the config's date pattern to the letters that formatDate understands:
    // '%d-%m-%Y %H:%i' becomes 'dd-MM-yyyy HH:mm'. A code that is not in this table stays in the
    // pattern as it is.
    const letters = { '%Y': 'yyyy', '%m': 'MM', '%d': 'dd', '%H': 'HH', '%i': 'mm' };
    const pattern = Object.entries(letters).reduce(
      (text, [code, letter]) => text.replace(code, letter),
      this.model.config!.xmlDate!,
    );
    // The locale is fixed, so the text does not change with the user's language.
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

  zoomTasks(timeline: OxGanttTimeline): void {
    // The position in ganttTimelines is the zoom level, and takeZoom uses the same list to get
    // back from level to name. Its order must therefore match the chart's levels. An unknown name
    // gives -1 and changes nothing.
    const level = ganttTimelines.indexOf(timeline);
    if (level >= 0 && level !== this.chart.zoom.level) {
      this.chart.zoom.setLevel(level);
    }
  }

  private takeZoom(level: number): void {
    // Zooming can start inside the chart and so outside Angular's zone; entering it lets bindings
    // to the timeline refresh. The model is written before the event, so a handler already reads
    // the new timeline.
    this.enterZone(() => {
      this.model.timeline = ganttTimelines[level];
      this.oxEventHandler('oxOnTimescaleChange', level);
    });
  }

  /** The markup of an element's tooltip; empty for none. */
  tooltipOf(_element: HTMLElement): string {
    return '';
  }

  /**
   * Read once, when the chart is built, so the names are those of the language in use at that
   * time.
   */
  private get names(): OxChartNames {
    const { oxIntl } = this;
    return {
      monthFull: oxIntl.dateFormatNames({ type: 'months' }),
      monthShort: oxIntl.dateFormatNames({ type: 'months', nameType: 'abbreviated' }),
      dayFull: oxIntl.dateFormatNames({ type: 'days' }),
      dayShort: oxIntl.dateFormatNames({ type: 'days', nameType: 'abbreviated' }),
      firstDay: oxIntl.firstDay(),
    };
  }
}
