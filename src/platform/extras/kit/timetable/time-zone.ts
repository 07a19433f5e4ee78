import { TZDate } from '@date-fns/tz';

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
  const there = new TZDate(time, zone);
  return new Date(
    there.getFullYear(),
    there.getMonth(),
    there.getDate(),
    there.getHours(),
    there.getMinutes(),
    there.getSeconds(),
  );
}

/** The time at which clocks in the zone show the local numbers of a date. */
export function timeOfClockIn(zone: string, clock: Date): Date {
  const there = new TZDate(
    clock.getFullYear(),
    clock.getMonth(),
    clock.getDate(),
    clock.getHours(),
    clock.getMinutes(),
    clock.getSeconds(),
    zone,
  );
  return new Date(there.getTime());
}
