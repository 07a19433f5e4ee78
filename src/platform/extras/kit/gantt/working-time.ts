import type { OxChartUnit } from './chart-types';

const [openingHour, closingHour] = [8, 17];
const minutesPerDay = (closingHour - openingHour) * 60;
const minutesPerUnit = { minute: 1, hour: 60 };

const isWorkday = (date: Date) => date.getDay() % 6 !== 0;

function atHour(date: Date, hour: number, days = 0): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days, hour);
}

/** The date that lies an amount of units later, or earlier when it is negative. */
export function addTime(start: Date, amount: number, unit: OxChartUnit): Date {
  const date = new Date(start);
  switch (unit) {
    case 'minute':
    case 'hour':
      return new Date(+start + amount * minutesPerUnit[unit] * 60_000);
    case 'day':
    case 'week':
      date.setDate(date.getDate() + amount * (unit === 'week' ? 7 : 1));
      return date;
    default: {
      // The last day of a shorter month, where the same day is missing.
      const day = date.getDate();
      date.setMonth(date.getMonth() + amount * (unit === 'year' ? 12 : 1));
      if (date.getDate() !== day) date.setDate(0);
      return date;
    }
  }
}

/**
 * The same in working time, which is Monday to Friday from 8 to 17. A day counts as such from its
 * opening to its closing hour; longer units are those of the calendar.
 */
export function addWorkingTime(start: Date, amount: number, unit: OxChartUnit): Date {
  if (unit === 'day') {
    return addMinutes(start, amount * minutesPerDay);
  }
  return unit === 'minute' || unit === 'hour'
    ? addMinutes(start, amount * minutesPerUnit[unit])
    : addTime(start, amount, unit);
}

/** The date itself, or the next time at which work begins. */
export function nextWorkingTime(date: Date): Date {
  return new Date(+addMinutes(date, 1) - 60_000);
}

/** The working minutes between two dates. */
export function countWorkingMinutes(start: Date, end: Date): number {
  let minutes = 0;
  for (let day = atHour(start, 0); day < end; day = atHour(day, 0, 1)) {
    if (isWorkday(day)) {
      const from = Math.max(+start, +atHour(day, openingHour));
      const to = Math.min(+end, +atHour(day, closingHour));
      minutes += Math.max(0, to - from) / 60_000;
    }
  }
  return minutes;
}

/** The working time between two dates, in whole units. */
export function countWorkingTime(start: Date, end: Date, unit: OxChartUnit): number {
  const length = unit === 'minute' || unit === 'hour' ? minutesPerUnit[unit] : minutesPerDay;
  return Math.round(countWorkingMinutes(start, end) / length);
}

function addMinutes(start: Date, minutes: number): Date {
  if (!minutes) {
    return start;
  }
  const isForward = minutes >= 0;
  const step = isForward ? 1 : -1;
  let left = Math.abs(minutes);
  let date = start;
  for (;;) {
    const edge = atHour(date, isForward ? closingHour : openingHour);
    const begin = atHour(date, isForward ? openingHour : closingHour);
    const from = isForward ? Math.max(+date, +begin) : Math.min(+date, +begin);
    const available = isWorkday(date) ? Math.max(0, (+edge - from) * step) / 60_000 : 0;
    if (left <= available) {
      return new Date(from + left * step * 60_000);
    }
    left -= available;
    date = atHour(date, isForward ? openingHour : closingHour, step);
  }
}
