import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type { OxComponentEventHandler } from '@platform/components/base/component-model';

/** An event. The fields of its resources have the names that these give them. */
export interface OxSchedulerEvent {
  id?: string | number;
  /** Without start and end, an event is kept but not shown. */
  start?: Date;
  end?: Date;
  isAllDay?: boolean;
  title?: string;
  description?: string;
  startTimezone?: string;
  endTimezone?: string;
  /** How the event repeats, such as "FREQ=DAILY;COUNT=5", with its exceptions in a second line. */
  recurrenceRule?: string;
  /** The event from whose series this one was taken out. */
  recurrenceId?: string | number;
  roomId?: unknown;
  attendees?: unknown;
  [field: string]: unknown;
}

/** The view's column for each field of an event; the field's own name where none is given. */
export interface OxSchedulerColumns {
  idColumn?: string;
  startColumn?: string;
  endColumn?: string;
  titleColumn?: string;
  descriptionColumn?: string;
  isAllDayColumn?: string;
}

/** What events take place in or with, such as rooms. */
export interface OxSchedulerResource {
  name?: string;
  /** The records to choose from. */
  data: readonly Record<string, unknown>[];
  /** The event's field that holds the value of a record, or several. */
  field: string;
  valueField: string;
  textField: string;
  colorField?: string;
}

export interface OxSchedulerGroup {
  /** The names of the resources; the first one has a row or column for each record. */
  resources: string[];
}

export interface OxSchedulerModel extends OxBindableModel {
  columnBindings?: OxSchedulerColumns;
  /** Whether events can be created, edited and removed. */
  editable?: boolean;
  disableDayView?: boolean;
  disableMultiDayView?: boolean;
  disableWeekView?: boolean;
  disableWorkWeekView?: boolean;
  disableMonthView?: boolean;
  disableTimelineView?: boolean;
  disableTimelineWeekView?: boolean;
  disableAgendaView?: boolean;
  /** Whether the views of hours open with the business hours. */
  showWorkHours?: boolean;
  /** The business hours, as "HH:mm". */
  workDayStart?: string;
  workDayEnd?: string;
  workDayStartBinding?: string;
  workDayEndBinding?: string;
  selectedDate?: Date;
  selectedDateBinding?: string;
  /** The hours of the full day, as "HH:mm". */
  startTime?: string;
  endTime?: string;
  /** How many hours are in sight at once. */
  numberOfHours?: number;
  numberOfDays?: number;
  /** The first and the last day of the work week, 0 for Sunday. */
  workWeekStart?: number;
  workWeekEnd?: number;
  /** The least height of an event, in pixels. */
  eventHeight?: number;
  resources?: OxSchedulerResource[];
  group?: OxSchedulerGroup;
  /** The time to which the views of hours scroll, as "HH:mm". */
  scrollTimeStart?: string;
  /** Which of the views on offer is shown. */
  selectedViewIndex?: number;
  enableExportPdf?: boolean;
  /** Whether the texts stay English. */
  disableLocalization?: boolean;
  /** Whether a chosen event is reported with its times as texts. */
  formatEventDateArg?: boolean;
  oxOnEventDblClick?: OxComponentEventHandler;
  oxOnSlotDblClick?: OxComponentEventHandler;
  oxOnSave?: OxComponentEventHandler;
  oxOnCancel?: OxComponentEventHandler;
  oxOnRemove?: OxComponentEventHandler;
  oxOnDragEnd?: OxComponentEventHandler;
  oxOnResizeEnd?: OxComponentEventHandler;
}
