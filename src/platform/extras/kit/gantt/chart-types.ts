export type OxChartId = string | number;

/** What describes a task but for its dates, with whatever else its owner keeps in it. */
export interface OxChartTaskFields {
  id: OxChartId;
  text?: string;
  /** In the chart's duration unit. */
  duration?: number;
  /** The id of the task above; none at the top. */
  parent?: OxChartId;
  /** From 0 to 1. */
  progress?: number;
  type?: string;
  open?: boolean;
  /** Whether only the row of the task is shown. */
  hide_bar?: boolean;
  [field: string]: unknown;
}

/** A task as the chart draws it. */
export interface OxChartTask extends OxChartTaskFields {
  start_date?: Date;
  end_date?: Date;
}

/** What links say of two tasks: which end of the first decides about which end of the second. */
export enum OxChartLinkType {
  finishToStart = '0',
  startToStart = '1',
  finishToFinish = '2',
  startToFinish = '3',
}

export interface OxChartLink {
  id?: OxChartId;
  source: OxChartId;
  target: OxChartId;
  type?: OxChartLinkType | `${OxChartLinkType}`;
  /** The time between the two, in the chart's duration unit. */
  lag?: number;
  [field: string]: unknown;
}

export interface OxChartColumn {
  name: string;
  /** Markup. */
  label?: string;
  width?: number | string;
  min_width?: number;
  max_width?: number;
  resize?: boolean;
  align?: 'left' | 'center' | 'right';
  hide?: boolean;
  /** Whether the column shows the tree of tasks. */
  tree?: boolean;
  /** The markup of a cell. */
  template?: (task: OxChartTask) => string;
  sort?: (first: OxChartTask, second: OxChartTask) => number;
}

export type OxChartUnit = 'minute' | 'hour' | 'day' | 'week' | 'month' | 'year';

/** How a task is dragged. */
export enum OxGanttDragMode {
  move = 'move',
  resize = 'resize',
  progress = 'progress',
}

/** Read once, when the chart is built. */
export interface OxChartSettings {
  /** The form of dates for servers, in codes such as "%Y-%m-%d". */
  xmlDate?: string;
  durationUnit?: OxChartUnit;
  /** Whether durations count working time only. */
  workTime?: boolean;
  openTreeInitially?: boolean;
  taskHeight?: number;
  rowHeight?: number;
  headerHeight?: number;
  dragProgress?: boolean;
  showLinks?: boolean;
  dragResize?: boolean;
  /** Whether dragged dates snap to the scale. */
  roundDndDates?: boolean;
  /** The minutes to which dragged dates are rounded otherwise. */
  timeStep?: number;
  autoScroll?: boolean;
  autoScrollSpeed?: number;
  preserveScroll?: boolean;
  initialScroll?: boolean;
  /** Whether rows can be dragged to another place in their branch. */
  orderBranch?: boolean;
  /** Whether only what is in sight is drawn. */
  smartRendering?: boolean;
  /** Whether the scale widens for dragged tasks. */
  fitTasks?: boolean;
  showTaskCells?: boolean;
  /** Whether several tasks can be selected and dragged together. */
  allowMultiDrag?: boolean;
  /** The width of the grid's pane, in pixels. */
  gridViewWidth?: number;
  /** The panes, in the form of the chart; a pane of columns beside one of bars otherwise. */
  layout?: object;
}

type TaskTemplate = (start: Date, end: Date, task: OxChartTask) => string;

/** Classes and markup of what the chart draws. */
export interface OxChartTemplates {
  cellClass: (task: OxChartTask, date: Date) => string;
  rowClass: TaskTemplate;
  barClass: TaskTemplate;
  barText: TaskTemplate;
  progressText: TaskTemplate;
  /** An additional class of a task's icon in the tree. */
  iconClass: (task: OxChartTask, isBranch: boolean) => string;
  /** A class of the scale's cells for days. */
  scaleDayClass: (date: Date) => string;
  /** The name of a task, as markup. */
  name: (task: OxChartTask) => string;
  /** The tooltip of an element that belongs to a task; none when empty. */
  tooltip: (element: HTMLElement) => string;
}

/** The names of months and days, from January and Sunday. */
export interface OxChartNames {
  monthFull: string[];
  monthShort: string[];
  dayFull: string[];
  dayShort: string[];
  firstDay: number;
}

export interface OxChartPosition {
  left: number;
  top: number;
  width: number;
}
