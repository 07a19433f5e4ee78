/*
 * Holds the default settings of a gantt and writes them into a given configuration, changing that
 * object itself. Only null and undefined count as open, so false and 0 remain as the owner set
 * them.
 */
import type { OxGanttConfig } from './gantt-model';

export const defaultHeight = '500px';
/** The height of a gantt whose card covers the view. */
export const fullViewHeight = 'calc(100vh - 150px)';

const defaults: OxGanttConfig = {
  xmlDate: '%m/%d/%Y %H:%i',
  durationUnit: 'minute',
  workTime: false,
  openTreeInitially: false,
  taskHeight: 16,
  rowHeight: 30,
  dragProgress: false,
  showLinks: false,
  dragResize: false,
  roundDndDates: false,
  timeStep: 15,
  autoScroll: true,
  autoScrollSpeed: 50,
  preserveScroll: true,
  initialScroll: false,
  sort: true,
  orderBranch: false,
  smartRendering: true,
  autoScheduling: false,
  autoSchedulingStrict: false,
  autoSchedulingInitial: false,
  autoSchedulingMoveProjects: true,
  fitTasks: false,
  showMarkers: false,
  branchLoading: true,
  autoSchedulingCompatibility: true,
  showTaskCells: true,
};

/** Gives every setting that its owner left open a value. */
export function completeConfig(config: OxGanttConfig): void {
  // Kept out of the defaults because it depends on another setting: 70 with a filter, 35 without.
  config.headerHeight ??= config.filterable ? 70 : 35;
  for (const [name, value] of Object.entries(defaults)) {
    const settings = config as Record<string, unknown>;
    settings[name] ??= value;
  }
}
