/*
 * Sets up two gantt charts with invented work, one fed through data views and one that holds its
 * tasks in its own model. The first names the views Tasks and Links, which a timer fills after
 * construction. Callbacks of both charts turn their events into short texts and push them onto one
 * list, which the template prints, so the outcome of a drag or a menu click can be read from the
 * page.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxGantt } from '@platform/extras/gantt/gantt';
import { OxGanttDataType } from '@platform/extras/gantt/gantt-model';
import type { OxGanttModel, OxGanttTask } from '@platform/extras/gantt/gantt-model';
import { OxPanelCardGantt } from '@platform/extras/gantt/panel-card-gantt';
import type { OxChartTask } from '@platform/extras/kit/gantt/chart-types';

const houses = 40;
/**
 * The last name carries markup on purpose of the data alone: interpolation in the log prints its
 * tags as plain characters.
 */
const steps = ['Foundation', 'Walls', 'Roof', 'Windows <b>and</b> doors'];

/** The houses of a street, which are built one after the other; Monday 4 January is the first day. */
function createTasks(): OxGanttTask[] {
  // Spread into the steps but not into the houses, whose task objects carry none of these flags
  // themselves.
  const allowed = { allowMove: true, allowResize: true, allowDrag: true, allowRowMove: true };
  return Array.from({ length: houses }, (_, house) => {
    // Days past the end of a month roll over in the Date constructor. Step 1 of house 0 falls on 4
    // + 0 + 3 = 7 January; step 0 of house 39 is day 82 of January, which becomes 23 March. Houses
    // start two days apart while a step lasts three, so neighbouring houses overlap.
    const dayOf = (step: number) => new Date(2027, 0, 4 + house * 2 + step * 3, 8);
    return [
      {
        id: `${house}`,
        text: `House ${house + 1}`,
        start_date: dayOf(0),
        end_date: dayOf(steps.length),
        open: house === 0,
        layers: [
          {
            id: 'delivery',
            start: dayOf(0),
            stop: dayOf(1),
            showLayerText: true,
            allowMove: true,
            color: '#1b6e41',
            extendedProps: { model: { job: `Delivery ${house + 1}` } },
          },
        ],
      },
      ...steps.map((text, step) => ({
        id: `${house}-${step}`,
        parent: `${house}`,
        text,
        start_date: dayOf(step),
        end_date: dayOf(step + 1),
        progress: step ? 0 : 0.5,
        ...allowed,
        allowMove: step !== 2,
      })),
    ];
  }).flat();
}

/** Days of work on Monday 4 January and later, as a server tells of them, which belong to a person. */
function createPlan(): OxGanttTask[] {
  // The remainder of place by 2 picks both day and person: Measure and Order fall on the 4th with
  // Ben, Draw and Pay on the 5th with Ada. The dates are strings without a zone, which JavaScript
  // reads as local time. The hours are strings too, "9" to "12", and as text "10" would sort
  // before "9"; their column is declared as a number.
  return ['Measure', 'Draw', 'Order', 'Pay'].map((text, place) => ({
    id: place + 1,
    text,
    start_date: `2027-01-0${4 + (place % 2)}T08:00:00`,
    duration: 9 * 60,
    allowMove: true,
    extendedProps: { values: { person: ['Ben', 'Ada'][place % 2], hours: `${9 + place}` } },
  }));
}

/** Shows a gantt over two data views, in a card, and one that plans by itself. */
@Component({
  selector: 'app-test-gantt-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxGantt, OxPanelCardGantt],
  template: `
    <div class="ox-view-content">
      <ox-panel-card-gantt title="Street" [ganttModel]="gantt" />
      <section aria-label="Plan"><ox-gantt [model]="plan" /></section>
      <output data-testid="log">{{ entries.join(', ') }}</output>
      <output data-testid="job">{{ job.dataRow()?.['job'] }}</output>
    </div>
  `,
})
export class TestGanttPage {
  /**
   * Changed in place by push; the template joins the list anew at each check, so no new array is
   * needed.
   */
  protected readonly entries: string[] = [];
  private readonly data = inject(OxDataViewModelService);
  /**
   * The template reads the current row of this view with optional chaining, as there may be none
   * yet.
   */
  protected readonly job = this.data.add('_SelectedJob');
  /**
   * Must stay above the plan, which takes its grid width from this model. The call to inject in
   * the config works because field initializers run in the injection context.
   */
  protected readonly gantt: OxGanttModel = {
    oxBinding: 'Tasks',
    oxbindinglink: 'Links',
    columns: [
      { name: 'text', label: 'Task', tree: true, width: 160 },
      { name: 'start_date', label: 'Start', width: 100 },
      { name: 'menu', label: '', width: 40, isContextMenu: true, template: () => '⋮' },
    ],
    contextMenus: [
      { label: 'Open' },
      { label: 'Finish', hide: ({ parent }) => parent === undefined },
    ],
    exportUrl: './export',
    numberOfTaskLayers: 1,
    templates: { taskLayerText: () => 'Delivery', taskTooltip: (_start, _end, { text }) => text! },
    config: {
      showLinks: true,
      dragResize: true,
      orderBranch: true,
      filterable: true,
      gridViewWidth: inject(OxFeatureDetectionService).browserIsMobile() ? 120 : undefined,
    },
    // The chart arrives under a narrower type, hence the cast by way of unknown before its binding
    // is registered.
    onModelInstanceSet: (gantt) => (gantt as unknown as OxGantt).registerBinding(),
    oxOnContextMenuClick: ({ event }) => this.log(`${event.label} ${event.taskId}`),
    oxOnTaskMove: ({ event }) =>
      this.log(`delivery to ${event.targetTaskId} on ${event.startDate.getDate()}`),
    oxOnRowMove: ({ event }) => this.log(`${event.text} has another place`),
    oxOnAfterTaskDrag: ({ event }) => this.tellOfMove(event.id),
    oxOnAfterLinkAdd: () => this.log(`${this.data.view('Links')!.data.length} links`),
  };

  /**
   * The key in extendedPropDataId is the one under which createPlan nests person and hours, and
   * the column names match the keys inside it. Renaming one side alone would part the columns from
   * their values.
   */
  protected readonly plan: OxGanttModel = {
    data: createPlan(),
    links: [{ id: 1, source: 1, target: 2, type: '0' }],
    extendedPropDataId: 'values',
    columns: [
      { name: 'text', label: 'Work', tree: true, width: 120 },
      { name: 'person', label: 'Person', width: 80 },
      { name: 'hours', label: 'Hours', width: 80, datatype: OxGanttDataType.number },
    ],
    config: {
      ...{ workTime: true, allowMultiDrag: true, autoScheduling: true, showLinks: true },
      gridViewWidth: this.gantt.config?.gridViewWidth,
    },
    height: '200px',
    // Both update callbacks share one formatter; the single task is wrapped in an array to fit it.
    oxOnAfterMultiTaskUpdate: ({ event }) => this.logTasks(event),
    oxOnAfterTaskUpdate: ({ event }) => this.logTasks([event]),
  };

  constructor() {
    // The views get their rows in a later task, after the constructor has returned. The link
    // refers to ids built by createTasks: "0-0" is Foundation and "0-1" is Walls of the first
    // house.
    setTimeout(() => {
      this.data.add('Tasks', createTasks());
      this.data.add('Links', [{ id: 'first', source: '0-0', target: '0-1', type: '0' }]);
    });
  }

  /** Tells the day in the chart, and the one in the record, which is the page's to change. */
  private tellOfMove(id: string): void {
    // The comparison is strict and fits the string ids of createTasks. Both lookups assume that
    // the task exists, in the view as well as in the chart, and would throw otherwise. If Walls of
    // house 0 is dragged one day on while its record stays as it was, the text is "Walls moved to
    // 8 from 7".
    const row = this.data.view('Tasks')!.data.find((record) => record['id'] === id)!;
    const gantt = this.gantt.componentInstance as OxGantt;
    const day = gantt.getTask(id)!.start_date!.getDate();
    this.log(`${row['text']} moved to ${day} from ${row['start_date'].getDate()}`);
  }

  private logTasks(tasks: OxChartTask[]): void {
    // Several tasks make one entry, such as "Measure 5 and Order 5".
    this.log(tasks.map(({ text, start_date }) => `${text} ${start_date!.getDate()}`).join(' and '));
  }

  private log(text: string): void {
    this.entries.push(text);
  }
}
