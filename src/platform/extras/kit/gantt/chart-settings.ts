import type { GanttStatic } from 'dhtmlx-gantt';
import type { OxChartNames, OxChartSettings, OxChartUnit } from './chart-types';
import { addWorkingTime, countWorkingTime } from './working-time';

/** The parent of the topmost tasks; any number or word may be the id of a task. */
export const rootId = '$root';

/** Hands the settings to a chart that isn't built yet, under the library's names. */
export function applySettings(gantt: GanttStatic, settings: OxChartSettings): void {
  const { durationUnit = 'minute' } = settings;
  Object.assign(gantt.config, {
    xml_date: settings.xmlDate,
    root_id: rootId,
    duration_unit: durationUnit,
    duration_step: 1,
    open_tree_initially: settings.openTreeInitially,
    bar_height: settings.taskHeight,
    row_height: settings.rowHeight,
    scale_height: settings.headerHeight,
    drag_progress: settings.dragProgress,
    show_links: settings.showLinks,
    drag_resize: settings.dragResize,
    round_dnd_dates: settings.roundDndDates,
    time_step: settings.timeStep,
    autoscroll: settings.autoScroll,
    autoscroll_speed: settings.autoScrollSpeed,
    preserve_scroll: settings.preserveScroll,
    initial_scroll: settings.initialScroll,
    order_branch: settings.orderBranch,
    smart_rendering: settings.smartRendering,
    fit_tasks: settings.fitTasks,
    show_task_cells: settings.showTaskCells,
    grid_width: 20,
    layout: settings.layout ?? createLayout(settings.gridViewWidth),
    // The library would put messages about faults over the page, and open forms of its own.
    show_errors: false,
    details_on_dblclick: false,
    details_on_create: false,
  });
  if (settings.workTime) {
    countWorkingTimeOnly(gantt, durationUnit);
  }
}

export function applyNames(gantt: GanttStatic, names: OxChartNames): void {
  gantt.config.start_on_monday = names.firstDay === 1;
  gantt.i18n.setLocale({
    date: {
      month_full: names.monthFull,
      month_short: names.monthShort,
      day_full: names.dayFull,
      day_short: names.dayShort,
    },
  });
}

/** A pane of columns beside one of bars, each with its own scroll bar below. */
function createLayout(gridWidth?: number): object {
  const createPane = (view: string, scrollX: string) => ({
    rows: [
      { view, scrollX, scrollY: 'vertical', scrollable: true },
      { view: 'scrollbar', id: scrollX, group: 'horizontal' },
    ],
  });
  return {
    css: 'gantt_container',
    cols: [
      { width: gridWidth ?? 300, min_width: gridWidth ?? 200, ...createPane('grid', 'gridScroll') },
      { resizer: true, width: 1 },
      createPane('timeline', 'timelineScroll'),
      { view: 'scrollbar', id: 'vertical' },
    ],
  };
}

interface Stretch {
  id?: unknown;
  start_date: Date;
  end_date: Date;
  duration: number;
}

/** The chart's own calculations know no working time. */
function countWorkingTimeOnly(gantt: GanttStatic, durationUnit: OxChartUnit): void {
  const { calculateEndDate } = gantt;
  Object.assign(gantt, {
    calculateDuration: ({ start_date, end_date }: Stretch) =>
      countWorkingTime(start_date, end_date, durationUnit),
    // Tasks have an id. The scale asks as well, and is reckoned by the calendar.
    calculateEndDate: (first: Stretch | Date, ...further: [number, OxChartUnit]) =>
      first instanceof Date || first.id === undefined
        ? calculateEndDate.call(gantt, first as Date, ...further)
        : addWorkingTime(first.start_date, first.duration, durationUnit),
  });
}
