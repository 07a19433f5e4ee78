import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import type { OxDesignableModel } from '@platform/components/base/designable-component';
import type {
  OxChartColumn,
  OxChartId,
  OxChartLink,
  OxChartSettings,
  OxChartTaskFields,
} from '@platform/extras/kit/gantt/chart-types';
import type { OxGanttEvent } from './gantt-event';
import type { OxGanttTaskLayer } from './gantt-task-layer';
import type { OxGanttTimeline } from './gantt-timeline';

/** What a task keeps under the name that `extendedPropDataId` gives: the values of its columns. */
export type OxGanttExtendedProps = Record<string, Record<string, unknown> | undefined>;

/** A task as its owner keeps it. The chart changes only copies. */
export interface OxGanttTask extends OxChartTaskFields {
  /** Dates, or texts in the short form of the user's language. */
  start_date?: Date | string;
  end_date?: Date | string;
  layers?: OxGanttTaskLayer[];
  /** Whether the bar can be moved. */
  allowMove?: boolean;
  allowResize?: boolean;
  /** Whether the progress can be dragged. */
  allowDrag?: boolean;
  allowRowMove?: boolean;
  hide?: boolean;
  /** Whether the task is handed over for undoing when its job is selected. */
  enableAcceptUndo?: boolean;
  color?: string;
  /** Additional classes of the task's icon in the tree. */
  lineIcon?: {
    folder?: { openClassName?: string; closedClassName?: string };
    file?: { className?: string };
  };
  extendedProps?: OxGanttExtendedProps;
}

export type OxGanttLink = OxChartLink;

export enum OxGanttColumnType {
  button = 'button',
  contextMenu = 'contextMenu',
}

export enum OxGanttDataType {
  number = 'number',
  boolean = 'boolean',
  date = 'date',
}

export type OxGanttComparator = (first: OxGanttTask, second: OxGanttTask) => number;

export interface OxGanttColumn extends Omit<OxChartColumn, 'template' | 'sort'> {
  id?: string;
  /** Plain text. */
  label?: string;
  /** What is shown, filtered and sorted in place of the task's field; may be markup. */
  template?: (task: OxGanttTask) => unknown;
  sort?: OxGanttComparator;
  /** Goes before `sort`. */
  sortFunction?: OxGanttComparator;
  datatype?: OxGanttDataType;
  columnType?: OxGanttColumnType;
  isContextMenu?: boolean;
  filterValue?: string;
}

export interface OxGanttContextMenuItem {
  label: string;
  hide?: (task: OxGanttTask) => boolean;
  /** The task for which the entry was chosen. */
  taskId?: OxChartId;
  [field: string]: unknown;
}

export interface OxGanttConfig extends OxChartSettings {
  /** Whether a press on a column's header sorts by it. */
  sort?: boolean;
  autoScheduling?: boolean;
  /** Whether linked tasks also move earlier. */
  autoSchedulingStrict?: boolean;
  /** Whether tasks are scheduled when they are loaded. */
  autoSchedulingInitial?: boolean;
  /** Whether a link to a task moves those below it as well. */
  autoSchedulingMoveProjects?: boolean;
  showMarkers?: boolean;
  /** These two change nothing: all tasks are there from the start, and there is one way to schedule. */
  branchLoading?: boolean;
  autoSchedulingCompatibility?: boolean;
  /** Whether columns have a box to filter by. */
  filterable?: boolean;
}

type TaskHook = (start: Date, end: Date, task: OxGanttTask) => string;

/** Hooks that decide about classes, and about markup, which is cleaned of all that could run. */
export interface OxGanttTemplates {
  taskCellClass?: (task: OxGanttTask, date: Date) => string;
  taskRowClass?: TaskHook;
  taskClass?: TaskHook;
  progressText?: TaskHook;
  taskText?: TaskHook;
  taskTooltip?: TaskHook;
  taskLayerTooltip?: (start: Date, end: Date, task: OxGanttTask, layer: OxGanttTaskLayer) => string;
  /** Draws a layer; its element is used as it is. */
  taskLayer?: (layer: OxGanttTaskLayer, task: OxGanttTask) => HTMLElement;
  taskLayerClass?: (layer: OxGanttTaskLayer, task: OxGanttTask) => string;
  taskLayerText?: (layer: OxGanttTaskLayer) => string;
  taskLayerProgressText?: (task: OxGanttTask, layer: OxGanttTaskLayer) => string;
  /** The class of a day's cell in the scale of days. */
  scaleCellDayClass?: (date: Date) => string;
}

/** The handlers of a gantt's events, under the names of its outputs. */
type OxGanttHandlers = {
  [Event in keyof typeof OxGanttEvent as `oxOn${Capitalize<Event>}`]?: OxComponentEventHandler;
};

export interface OxGanttModel extends OxDesignableModel, OxGanttHandlers {
  data?: OxGanttTask[];
  links?: OxGanttLink[];
  columns?: OxGanttColumn[];
  contextMenus?: OxGanttContextMenuItem[];
  timeline?: OxGanttTimeline;
  /** A CSS height. */
  height?: string;
  className?: string;
  templates?: OxGanttTemplates;
  /** Read when the chart is built. */
  config?: OxGanttConfig;
  /** How many layers of each task are drawn. */
  numberOfTaskLayers?: number;
  /** Whether the gantt grows with its rows. */
  verticalAutosize?: boolean;
  /** The data view of the tasks. */
  oxBinding?: string;
  /** The data view of the links. */
  oxbindinglink?: string;
  /** The entry of each task's `extendedProps` that holds the values of the columns. */
  extendedPropDataId?: string;
  /** The name of the column that the user sorted by. */
  sortColumn?: string;
  sortDir?: 'asc' | 'desc';
  /** The address of the service that makes PDF files; without it nothing is sent. */
  exportUrl?: string;
  /** The style sheet that the service draws the chart by. */
  exportStyleUrl?: string;
  /** Hears of every event before its handler. */
  onFnEvent?: (event: OxGanttEvent, payload: unknown) => void;
  /** May refuse a link that the user draws. */
  fnBeforeLinkAdd?: (
    id: OxChartId,
    link: OxGanttLink,
    source: OxGanttTask | undefined,
    target: OxGanttTask | undefined,
  ) => boolean;
  /** Layers hear double clicks only when it is set. */
  oxOnTaskLayerDblClick?: OxComponentEventHandler;
  /** Receives the level of the timescale after every zoom. */
  oxOnTimescaleChange?: OxComponentEventHandler;
}

export type OxGanttEventArgs<TEvent = unknown> = OxComponentEventArgs<OxGanttModel, TEvent>;
