/*
 * Builds the entries of each time column as complete dates, so that choosing one needs no further
 * arithmetic. For each number of a unit, `withUnit` gives the date it leads to and `slotOf` the
 * span it could cover; the span decides whether the entry is disabled, and the date is then kept
 * in the range.
 */
import type { OxDatePart } from '@platform/core/intl/date-format';
import type { OxDateRange } from './calendar-pages';
import { keepInRange } from './calendar-pages';

export type OxTimeUnit = 'hour' | 'minute' | 'second' | 'dayperiod';

export interface OxTimeOption {
  text: string;
  /** The time once this option is chosen. */
  date: Date;
  isSelected: boolean;
  isDisabled: boolean;
}

export interface OxTimeColumn {
  unit: OxTimeUnit;
  options: OxTimeOption[];
}

const units: readonly string[] = ['hour', 'minute', 'second', 'dayperiod'] satisfies OxTimeUnit[];

/** The columns in which a time of the given format is chosen, each entry for the time as it is. */
export function timeColumns(
  time: Date,
  parts: readonly OxDatePart[],
  range: OxDateRange,
  steps: Partial<Record<string, number>> = {},
  dayPeriods: readonly string[] = [],
): OxTimeColumn[] {
  // Columns follow the order of the format; parts such as separators drop out here.
  return parts
    .filter(({ type }) => units.includes(type))
    .map(({ type, pattern }) => {
      const unit = type as OxTimeUnit;
      const hasHalfDays = pattern.startsWith('h');
      const count = { hour: hasHalfDays ? 12 : 24, minute: 60, second: 60, dayperiod: 2 }[unit];
      // A step of 0 would keep the loop below from ending.
      const step = Math.max(1, steps[unit] ?? 1);
      const options: OxTimeOption[] = [];
      for (let number = 0; number < count; number += step) {
        // Entries of a twelve-hour column stay in the present half of the day: at 14:30, entry 3
        // means 15:30.
        const amount = hasHalfDays && time.getHours() >= 12 ? number + 12 : number;
        const date = withUnit(time, unit, amount);
        const [start, end] = slotOf(time, unit, amount);
        const figure = hasHalfDays ? number || 12 : number;
        // The selected entry is the one that leaves the time unchanged, so at minute 7 with steps
        // of 15 none is.
        options.push({
          text: unit === 'dayperiod' ? dayPeriods[number] : String(figure).padStart(2, '0'),
          date: keepInRange(date, range),
          isSelected: date.getTime() === time.getTime(),
          isDisabled: (!!range.min && end < range.min) || (!!range.max && start > range.max),
        });
      }
      return { unit, options };
    });
}

function withUnit(time: Date, unit: OxTimeUnit, number: number): Date {
  // The setters change a date in place, so they work on a copy and the caller's time stays as it
  // was.
  const date = new Date(time);
  switch (unit) {
    case 'hour':
      date.setHours(number);
      break;
    case 'minute':
      date.setMinutes(number);
      break;
    case 'second':
      date.setSeconds(number);
      break;
    case 'dayperiod':
      // Keeps the hour within its half: 14:30 becomes 2:30 for number 0 and stays 14:30 for number
      // 1.
      date.setHours((time.getHours() % 12) + 12 * number);
  }
  return date;
}

/** The first and last instant that an entry can lead to, whatever the smaller units say. */
function slotOf(time: Date, unit: OxTimeUnit, number: number): [Date, Date] {
  const start = withUnit(time, unit, number);
  // Copied before the switch widens both ends, so each starts from the same moment.
  const end = new Date(start);
  switch (unit) {
    case 'dayperiod':
      start.setHours(12 * number, 0, 0, 0);
      end.setHours(12 * number + 11, 59, 59, 999);
      break;
    case 'hour':
      start.setMinutes(0, 0, 0);
      end.setMinutes(59, 59, 999);
      break;
    case 'minute':
      start.setSeconds(0, 0);
      end.setSeconds(59, 999);
      break;
    case 'second':
      start.setMilliseconds(0);
      end.setMilliseconds(999);
  }
  return [start, end];
}
