import { addDays, closestTo, isValid, parseISO } from 'date-fns';
import { millisecondsInDay, millisecondsInHour } from 'date-fns/constants';
import { RRule } from 'rrule';
import type { Options, Weekday } from 'rrule';
import { fromClock, moveByClock, toClock } from './time-zone';

export type OxFrequency = 'daily' | 'weekly' | 'monthly' | 'yearly';

/** How something repeats. */
export interface OxRepetition {
  frequency: OxFrequency;
  /** 2 for every other day, week, month or year. */
  interval: number;
  /** Days of the week, 0 for Sunday. */
  weekdays?: number[];
  /** The day with which weeks begin where not every one counts, 0 for Sunday; Monday without it. */
  weekStart?: number;
  /** Which of these days of the month is meant, -1 for the last one. */
  position?: number;
  monthDay?: number;
  /** 1 for January. */
  month?: number;
  /** How often it happens. */
  count?: number;
  /** The last day on which it may happen. */
  until?: Date;
}

const frequencies: Record<OxFrequency, number> = {
  daily: RRule.DAILY,
  weekly: RRule.WEEKLY,
  monthly: RRule.MONTHLY,
  yearly: RRule.YEARLY,
};
const exceptionPrefix = 'EXDATE:';

/** Reads a rule such as "FREQ=WEEKLY;BYDAY=MO"; nothing when it can't be read. */
export function readRepetition(text: string | null | undefined): OxRepetition | undefined {
  const options = parseRule(text);
  const frequency = (Object.keys(frequencies) as OxFrequency[]).find(
    (name) => frequencies[name] === options?.freq,
  );
  if (!options || !frequency) {
    return undefined;
  }
  const days = [options.byweekday ?? []].flat() as Weekday[];
  const [weekStart] = [options.wkst ?? []].flat() as Weekday[];
  return {
    frequency,
    interval: options.interval ?? 1,
    weekdays: days.length ? days.map(readDay) : undefined,
    weekStart: weekStart && readDay(weekStart),
    position: firstOf(options.bysetpos) ?? days[0]?.n,
    monthDay: firstOf(options.bymonthday),
    month: firstOf(options.bymonth),
    count: options.count ?? undefined,
    until: options.until ? fromClock(options.until) : undefined,
  };
}

/** The rule for a repetition. It keeps the exceptions of the former rule. */
export function writeRepetition(repetition: OxRepetition, formerRule = ''): string {
  const { frequency, interval, weekdays, weekStart, position } = repetition;
  const { monthDay, month, count, until } = repetition;
  const lastMoment = until && new Date(until);
  lastMoment?.setHours(23, 59, 59, 0);
  const options: Partial<Options> = {
    freq: frequencies[frequency],
    interval,
    byweekday: weekdays?.map(writeDay),
    wkst: weekStart === undefined ? undefined : writeDay(weekStart),
    bysetpos: position,
    bymonthday: monthDay,
    bymonth: month,
    count,
    until: lastMoment && toClock(lastMoment),
  };
  const given = Object.entries(options).filter(([, value]) => value !== undefined);
  const rule = RRule.optionsToString(Object.fromEntries(given)).replace(/^RRULE:/, '');
  return withExceptions(rule, exceptionsOf(formerRule));
}

/**
 * When something that began at a time happens again between two dates, by the clocks of a zone: what is
 * at nine stays at nine when they change. A rule that can't be read gives the first time only.
 */
export function timesBetween(
  rule: string,
  first: Date,
  start: Date,
  end: Date,
  zone?: string,
): Date[] {
  const options = parseRule(rule);
  if (!options) {
    return first >= start && first <= end ? [first] : [];
  }
  const times = new RRule({ ...options, dtstart: toClock(first, zone) })
    .between(toClock(start, zone), toClock(end, zone), true)
    .map((clock) => fromClock(clock, zone));
  // Where the clocks change on other days than for who removed a time, it is an hour away.
  const removed = exceptionsOf(rule).map((exception) => {
    const time = closestTo(exception, times);
    return time && Math.abs(+time - +exception) <= millisecondsInHour ? +time : undefined;
  });
  return times.filter((time) => !removed.includes(+time));
}

/** The rule without one of its times. */
export function withoutTime(rule: string, time: Date): string {
  return withExceptions(rule, [...exceptionsOf(rule), time]);
}

/** The rule of a series of which one time was moved, and the others with it. */
export function moveRule(rule: string, from: Date, to: Date, zone?: string): string {
  const repetition = readRepetition(rule);
  const day = toClock(to, zone);
  const dayCount = dayNumber(day) - dayNumber(toClock(from, zone));
  const moved =
    repetition && dayCount ? writeRepetition(moveDays(repetition, dayCount, day), rule) : rule;
  return moveExceptions(moved, (time) => moveByClock(time, from, to, zone));
}

/** The rule with each time that is left out moved to another. */
export function moveExceptions(rule: string, move: (time: Date) => Date): string {
  return withExceptions(rule, exceptionsOf(rule).map(move));
}

/** Moves the days of a repetition, one of them to a day that is given by its numbers in UTC. */
function moveDays(repetition: OxRepetition, dayCount: number, day: Date): OxRepetition {
  const { frequency, weekdays, weekStart = 1, position, monthDay, month } = repetition;
  // The last one moves, too.
  const until = repetition.until && addDays(repetition.until, dayCount);
  if (frequency === 'weekly' || frequency === 'daily') {
    const move = (weekday: number) => (((weekday + dayCount) % 7) + 7) % 7;
    return {
      ...repetition,
      weekdays: weekdays?.map(move),
      weekStart: weekdays && move(weekStart),
      until,
    };
  }
  const week = Math.ceil(day.getUTCDate() / 7);
  return {
    ...repetition,
    month: month && day.getUTCMonth() + 1,
    monthDay: monthDay && day.getUTCDate(),
    weekdays: weekdays && [day.getUTCDay()],
    // Not every month has a fifth week.
    position: position && (week > 4 ? -1 : week),
    until,
  };
}

function dayNumber(clock: Date): number {
  return Math.floor(+clock / millisecondsInDay);
}

function parseRule(text: string | null | undefined): Partial<Options> | undefined {
  const [rule] = text?.trim().split(/\s+/) ?? [];
  try {
    const options = rule ? RRule.parseString(rule) : undefined;
    return options?.freq === undefined ? undefined : options;
  } catch {
    return undefined;
  }
}

/** The times left out. Those without a "Z" are by the local clock. */
function exceptionsOf(rule: string): Date[] {
  const line = rule.split(/\s+/).find((part) => part.startsWith(exceptionPrefix));
  const texts = line?.slice(exceptionPrefix.length).split(',') ?? [];
  return texts.map((text) => parseISO(text)).filter(isValid);
}

function withExceptions(rule: string, exceptions: readonly Date[]): string {
  const [text] = rule.trim().split(/\s+/);
  const times = exceptions.map((time) => time.toISOString().replace(/[-:]|\.\d+/g, ''));
  return times.length ? `${text}\n${exceptionPrefix}${times.join(',')}` : text;
}

function firstOf(value: number | number[] | null | undefined): number | undefined {
  return [value ?? []].flat()[0];
}

/** The library counts days from Monday. */
function readDay({ weekday }: Weekday): number {
  return (weekday + 1) % 7;
}

function writeDay(day: number): number {
  return (day + 6) % 7;
}
