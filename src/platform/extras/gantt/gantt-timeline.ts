import type { OxChartUnit } from '@platform/extras/kit/gantt/chart-types';

/** The timescales of a gantt, from the finest. The place of one is its zoom level. */
export enum OxGanttTimeline {
  minute = 'Minutes',
  hrs = 'Hours',
  days = 'Days',
  weeks = 'Weeks',
  months = 'Months',
  year = 'Years',
}

export const ganttTimelines = Object.values(OxGanttTimeline);

/** How many units of a timescale are added on both sides of the range of a gantt. */
export enum OxGanttExtraDuration {
  MinuteExtraDuration = 30,
  HourExtraDuration = 12,
  DayExtraDuration = 7,
  WeekExtraDuration = 4,
  MonthExtraDuration = 3,
  YearExtraDuration = 1,
}

export enum OxGanttMaxDuration {
  /** The longest range that is offered in minutes, in days. */
  MinuteMaxDuration = 2,
}

interface TimelineUnit {
  unit: OxChartUnit;
  extraDuration: OxGanttExtraDuration;
}

export const timelineUnits: Record<OxGanttTimeline, TimelineUnit> = {
  [OxGanttTimeline.minute]: {
    unit: 'minute',
    extraDuration: OxGanttExtraDuration.MinuteExtraDuration,
  },
  [OxGanttTimeline.hrs]: { unit: 'hour', extraDuration: OxGanttExtraDuration.HourExtraDuration },
  [OxGanttTimeline.days]: { unit: 'day', extraDuration: OxGanttExtraDuration.DayExtraDuration },
  [OxGanttTimeline.weeks]: { unit: 'week', extraDuration: OxGanttExtraDuration.WeekExtraDuration },
  [OxGanttTimeline.months]: {
    unit: 'month',
    extraDuration: OxGanttExtraDuration.MonthExtraDuration,
  },
  [OxGanttTimeline.year]: { unit: 'year', extraDuration: OxGanttExtraDuration.YearExtraDuration },
};
