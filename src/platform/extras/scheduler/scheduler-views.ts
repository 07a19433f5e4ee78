import type { OxTimetableHours, OxTimetableView } from '@platform/extras/kit/timetable/timetable';
import type { OxSchedulerModel } from './scheduler-model';
import type { schedulerStrings } from './scheduler-strings';

export interface OxSchedulerView {
  name: OxTimetableView;
  titleKey: keyof typeof schedulerStrings;
  disabledBy: keyof OxSchedulerModel;
  /** Whether the user wants the business hours in this view; else the scheduler decides. */
  showWorkHours?: boolean;
}

type Hours = Pick<
  OxSchedulerModel,
  'numberOfHours' | 'showWorkHours' | 'workDayStart' | 'workDayEnd' | 'startTime' | 'endTime'
>;

/** The height of all that stands around the hours, and of an hour, in pixels. */
const frameHeight = 201;
const hourHeight = 100;
const viewsOfHours: OxTimetableView[] = ['day', 'multiDay', 'week', 'workWeek'];

/** All views in their order. */
export function createViews(): OxSchedulerView[] {
  return [
    { name: 'day', titleKey: 'day', disabledBy: 'disableDayView' },
    { name: 'multiDay', titleKey: 'multiDayViewTitle', disabledBy: 'disableMultiDayView' },
    { name: 'week', titleKey: 'week', disabledBy: 'disableWeekView' },
    { name: 'workWeek', titleKey: 'workWeekViewTitle', disabledBy: 'disableWorkWeekView' },
    { name: 'month', titleKey: 'month', disabledBy: 'disableMonthView' },
    { name: 'timeline', titleKey: 'timelineViewTitle', disabledBy: 'disableTimelineView' },
    {
      name: 'timelineWeek',
      titleKey: 'timelineWeekViewTitle',
      disabledBy: 'disableTimelineWeekView',
    },
    { name: 'agenda', titleKey: 'agendaViewTitle', disabledBy: 'disableAgendaView' },
  ];
}

/** Whether a view has hours, and with them business hours. */
export function hasHours({ name }: OxSchedulerView): boolean {
  return name !== 'month' && name !== 'agenda';
}

export function showsWorkHours(view: OxSchedulerView, model: Hours): boolean {
  return view.showWorkHours ?? !!model.showWorkHours;
}

/** The height at which the view shows as many hours as the model asks for. */
export function heightOf(view: OxSchedulerView | undefined, model: Hours): string {
  const { numberOfHours, showWorkHours, workDayStart, workDayEnd, startTime, endTime } = model;
  if (!numberOfHours || !view || !viewsOfHours.includes(view.name)) {
    return 'inherit';
  }
  let hours = numberOfHours;
  if (showsWorkHours(view, model) && workDayStart && workDayEnd) {
    hours = Math.min(hours, hourOf(workDayEnd) - hourOf(workDayStart));
  } else if ((view.showWorkHours === false || !showWorkHours) && startTime && endTime) {
    hours = Math.min(hours, hourOf(endTime) - hourOf(startTime));
  }
  return hours > 0 ? `${frameHeight + hourHeight * hours}px` : 'inherit';
}

/** The hours that a view has: the business hours or the full day. */
export function hoursOf(view: OxSchedulerView, model: Hours): OxTimetableHours {
  const isWorkDay = showsWorkHours(view, model);
  const from = (isWorkDay ? model.workDayStart : model.startTime) || '00:00';
  const to = (isWorkDay ? model.workDayEnd : model.endTime) || '24:00';
  return minutesOf(to) > minutesOf(from) ? { from, to } : { from: '00:00', to: '24:00' };
}

function hourOf(time: string): number {
  return Number(time.split(':', 1)[0]);
}

function minutesOf(time: string): number {
  const [hours, minutes = 0] = time.split(':').map(Number);
  return 60 * hours + minutes;
}
