import { tzOffset } from '@date-fns/tz';
import { millisecondsInDay, millisecondsInMinute } from 'date-fns/constants';

/** The names of all time zones, such as "Europe/Madrid". */
export function timeZones(): string[] {
  return Intl.supportedValuesOf('timeZone');
}

/** The name of the zone that the user's clocks follow. */
export function ownTimeZone(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone;
}

/** A date whose local numbers are those that clocks in the zone show at the given time. */
export function clockIn(zone: string, time: Date): Date {
  return fromClock(toClock(time, zone));
}

/** The time at which clocks in the zone show the local numbers of a date. */
export function timeOfClockIn(zone: string, clock: Date): Date {
  return fromClock(toClock(clock), zone);
}

/**
 * A date whose numbers in UTC are those that clocks show at the given time, for reckoning by them. The
 * clocks are the user's own without a zone, or with one that nobody knows.
 */
export function toClock(time: Date, zone?: string): Date {
  return new Date(+time + leadOf(+time, zone));
}

/**
 * The time at which clocks show the numbers in UTC of a date: the first one where they show them twice,
 * and one as much later where they skip them.
 */
export function fromClock(clock: Date, zone?: string): Date {
  const [before, after] = [-millisecondsInDay, millisecondsInDay].map(
    (distance) => new Date(+clock - leadOf(+clock + distance, zone)),
  );
  return [before, after].find((time) => +toClock(time, zone) === +clock) ?? before;
}

/** The time that lies as far from another as two dates lie apart, by the clocks of a zone. */
export function moveByClock(time: Date, from: Date, to: Date, zone?: string): Date {
  const distance = +toClock(to, zone) - +toClock(from, zone);
  return fromClock(new Date(+toClock(time, zone) + distance), zone);
}

/** How far clocks are ahead of universal time, in milliseconds. */
function leadOf(time: number, zone?: string): number {
  const date = new Date(time);
  const minutes = zone ? tzOffset(zone, date) : NaN;
  return millisecondsInMinute * (Number.isNaN(minutes) ? -date.getTimezoneOffset() : minutes);
}
