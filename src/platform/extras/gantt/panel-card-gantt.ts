/*
 * Puts a gantt into a card and controls it from the card's header. Choices of timescale and zoom
 * are kept both in the models shown here and in the injected service, from which ngOnInit takes
 * its starting values. A timescale reaches the gantt through its model, whereas zooming, scrolling
 * to a date and exporting call the chart directly, if the view holds one. The print action is
 * added at the start and taken out with the card.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Input,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { OxPanelCard } from '@platform/cards/panel-card';
import {
  OxPanelCardBodyDirective,
  OxPanelCardExpandedHeaderDirective,
} from '@platform/cards/panel-card-templates';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import type { OxDropdownModel } from '@platform/components/dropdown/dropdown';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import type { OxDatePickerModel } from '@platform/inputs/date-picker/date-picker';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import type { OxNumericBoxModel } from '@platform/inputs/numeric-box/numeric-box';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { AddedActions } from '@platform/shell/actions/added-actions';
import { OxSystemActionType } from '@platform/shell/actions/system-action-type';
import { OxGantt } from './gantt';
import type { OxGanttModel } from './gantt-model';
import { OxGanttService } from './gantt-service';
import { defaultHeight, fullViewHeight } from './gantt-settings';
import { OxGanttTimeline, ganttTimelines } from './gantt-timeline';
import type { OxPanelCardGanttModel } from './panel-card-gantt-model';
import { panelCardGanttStrings } from './panel-card-gantt-strings';

/**
 * Multiples of 0.5 are exact in binary, so repeated steps from 1 add up without rounding and the
 * comparisons in zoom meet both limits exactly.
 */
const [leastZoom, greatestZoom, zoomStep] = [0.5, 3, 0.5];

/** A gantt in a card, whose header scrolls to a date, changes the timescale and zooms. */
@Component({
  selector: 'ox-panel-card-gantt',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxDatePicker,
    OxDropdown,
    OxGantt,
    OxNumericBox,
    OxPanelCard,
    OxPanelCardBodyDirective,
    OxPanelCardExpandedHeaderDirective,
  ],
  templateUrl: './panel-card-gantt.html',
  styleUrl: './panel-card-gantt.scss',
})
export class OxPanelCardGantt
  extends OxBindableComponent<OxPanelCardGanttModel>
  implements OnInit, OnDestroy
{
  @Input() @ModelField() title?: string;
  @Input() @ModelField() expanded?: boolean;
  @Input() @ModelField() autoFillContainer?: boolean;
  @Input() @ModelField() disableExpandCollapse?: boolean;
  @Input() @ModelField() actionData?: OxActionItem[];
  @Input() @ModelField() ganttModel!: OxGanttModel;
  @Input() @ModelField() expandedHeaderTemplate?: TemplateRef<unknown>;
  @Input() @ModelField() enableFullView?: boolean;

  /**
   * Undefined until the view has been created, and while no gantt is rendered, hence the optional
   * calls.
   */
  @ViewChild(OxGantt) ganttChart?: OxGantt;
  @ViewChild(OxPanelCard) panelCardControl?: OxPanelCard;

  /**
   * The order matters: ngOnInit looks up timelines here by the index that the chart reports, and
   * onItemDisable refers to the first entry.
   */
  readonly timescaleData = ganttTimelines;
  protected readonly strings = panelCardGanttStrings;
  protected readonly datePickerValueModel: OxDatePickerModel = {
    labelText: panelCardGanttStrings.goToDate,
    format: 'd',
    disabled: false,
    activeView: 'month',
    navigation: false,
    oxOnValueChange: ({ event }: OxComponentEventArgs) => this.showDate(event),
  };
  protected readonly timelineModel: OxDropdownModel = {
    labelText: panelCardGanttStrings.timescale,
    data: this.timescaleData,
    oxOnValueChange: ({ event }: OxComponentEventArgs) => this.takeTimeline(event),
    // The first timeline is locked only while the chart says that its tasks take too long for it;
    // without a chart it stays open.
    onItemDisable: (_timeline, index) => index === 0 && !!this.ganttChart?.isTooLongForMinutes,
  };
  protected readonly zoomModel: OxNumericBoxModel = {
    labelText: panelCardGanttStrings.zoom,
    value: 1,
    readonly: true,
    step: zoomStep,
    min: leastZoom,
    max: greatestZoom,
    spinners: false,
    decimals: 2,
    format: 'p',
  };
  private readonly addedActions = new AddedActions(this);
  private readonly oxGanttService = inject(OxGanttService);

  override getDefaultModel(): Partial<OxPanelCardGanttModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxPanelCardGantt',
      configKey: 'ox-panel-card-gantt',
      actionData: [],
      expanded: true,
      disableExpandCollapse: false,
      enableFullView: true,
    };
  }

  /** The zoom factor that is shown. */
  get zoomValue(): number {
    return this.zoomModel.value as number;
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { oxGanttService, timelineModel } = this;
    // A designer creates the card before it describes the gantt.
    const ganttModel = (this.ganttModel ??= {});
    this.zoomModel.value = oxGanttService.zoomValue ?? 1;
    // A timeline remembered by the service wins over the model's, and days serve when neither has
    // one. This runs before the view is created, so the gantt starts with the result.
    ganttModel.timeline = oxGanttService.timeline ?? ganttModel.timeline ?? OxGanttTimeline.days;
    timelineModel.value = ganttModel.timeline;
    ganttModel.oxOnTimescaleChange = ({ event }) => {
      // The event is an index into timescaleData. The dropdown follows a change made in the chart,
      // and the service remembers it.
      timelineModel.value = oxGanttService.timeline = this.timescaleData[event];
    };
    this.addPrinting();
  }

  override ngOnDestroy(): void {
    this.addedActions.removeAll();
    super.ngOnDestroy();
  }

  exportGanttToPDF(start?: Date, end?: Date): void {
    // A range is passed only if both dates are given; a single one is left out.
    this.ganttChart?.exportToPDF({ name: this.model.title, ...(start && end && { start, end }) });
  }

  protected zoom(zoomIn: boolean): void {
    // From 1, zooming in gives 1.5. At 3 the next value would be 3.5, so neither the shown value
    // nor the chart changes.
    const value = this.zoomValue + (zoomIn ? zoomStep : -zoomStep);
    if (value >= leastZoom && value <= greatestZoom) {
      this.zoomModel.value = this.oxGanttService.zoomValue = value;
      this.ganttChart?.onZoom(zoomIn);
    }
  }

  protected takeHeight(isFullView: boolean | undefined): void {
    this.ganttModel.height = isFullView ? fullViewHeight : defaultHeight;
  }

  private showDate(date: unknown): void {
    if (date instanceof Date) {
      this.ganttChart?.showDate(date);
    }
  }

  private takeTimeline(timeline: OxGanttTimeline): void {
    // OxGantt handles a new timeline in onModelValueChange; the service keeps it for the next
    // start of a card.
    this.ganttModel.timeline = this.oxGanttService.timeline = timeline;
  }

  private addPrinting(): void {
    if (!this.model.exportToPDFDisabled) {
      this.addedActions.addOrServe({
        id: 'exportToPDF',
        sysType: OxSystemActionType.SysExportToPDFGantt,
        icon: 'mdi mdi-printer',
        caption: panelCardGanttStrings.print,
        // The wrapper keeps arguments of the action from being taken for start and end.
        onAction: () => this.exportGanttToPDF(),
      });
    }
  }
}
