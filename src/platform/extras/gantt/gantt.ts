/*
 * Wraps a chart in an Angular component and keeps it in step with a model. Once the view exists,
 * the chart is wired, built outside Angular's zone and then given its data. Later changes of model
 * fields arrive in onModelValueChange, which passes each handled key to the part of the chart that
 * it concerns. The chart and its helpers come from the base class, and destroying the component
 * stops the helpers before the chart itself.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import type { AfterViewInit, OnDestroy } from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import type { OxChartNames } from '@platform/extras/kit/gantt/chart-types';
import type { OxGanttColumn, OxGanttLink, OxGanttModel, OxGanttTask } from './gantt-model';
import { followChart, pressCell } from './gantt-notices';
import { OxGanttOperations } from './gantt-operations';
import { completeConfig, defaultHeight } from './gantt-settings';
import { OxGanttTimeline } from './gantt-timeline';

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
export class OxGantt extends OxGanttOperations implements AfterViewInit, OnDestroy {
  @Input() @ModelField() columns?: OxGanttColumn[];
  @Input() @ModelField() timeline?: OxGanttTimeline;
  @Input() @ModelField() numberOfTaskLayers?: number;
  @Input() @ModelField() verticalAutosize?: boolean;
  @Input() @ModelField() data?: OxGanttTask[];
  @Input() @ModelField() links?: OxGanttLink[];

  /**
   * The base defaults are spread first, so the values here win. Each call makes new arrays and
   * objects, which matters since initializeModel completes config in place.
   */
  override getDefaultModel(): Partial<OxGanttModel> {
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
      exportUrl: '',
      exportStyleUrl: '',
    };
  }

  override initializeModel(): void {
    super.initializeModel();
    const { model } = this;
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
    // Listeners and timers set up while building stay outside the zone, so pointer moves and
    // drawing don't start change detection across the application.
    zone.runOutsideAngular(() => this.build());
  }

  override ngOnDestroy(): void {
    // Gathered task changes are told first, while the chart still exists; the helpers stop before
    // it is destroyed.
    this.updates.flush();
    this.columnSet.stop();
    this.menu.close();
    this.pointer.stop();
    this.animation.stop();
    this.chart.destroy();
    super.ngOnDestroy();
  }

  private build(): void {
    const { chart, model, oxGanttService } = this;
    const element = this.chartElement.nativeElement;
    element.style.height = model.height!;
    followChart(this, chart);
    this.columnSet.listen(element);
    this.timescale.listen(element);
    this.pointer.listen(element);
    chart.overlay.add(this.markers.draw);
    chart.overlay.add(this.layers.draw);
    this.columnSet.refresh();
    chart.isReadonly = !!model.readonly;
    chart.growsWithRows = !!model.verticalAutosize;
    chart.build(element, model.config!, this.names, {
      // An id that isn't found, or a task without allowMove, can't be moved.
      mayMove: (id) => !!this.tasks.find(id)?.allowMove,
      press: (cell) => pressCell(this, cell),
    });
    // A row height from the service replaces the chart's own only after the build, so the chart
    // has to be drawn again; 0 or undefined leaves it alone.
    if (oxGanttService.rowHeight) {
      chart.rowHeight = oxGanttService.rowHeight;
      chart.draw();
    }
    // Data comes last, when the columns, overlay and settings are in place.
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
        // An animation that is still running is stopped before the scale changes.
        this.animation.stop();
        this.zoomTasks(model.timeline!);
        break;
      case 'numberOfTaskLayers':
        chart.overlay.draw();
        break;
      case 'columns':
      case 'extendedPropDataId':
        this.refreshColumns();
        break;
      case 'data':
      case 'links':
        this.loadSoon();
        break;
      case 'readonly':
        chart.isReadonly = !!model.readonly;
        chart.draw();
        break;
      case 'height':
      case 'verticalAutosize':
        this.chartElement.nativeElement.style.height = model.height!;
        chart.growsWithRows = !!model.verticalAutosize;
        chart.draw();
    }
  }

  /**
   * Only build reads this, so the chart gets the names as they are at that time.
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
