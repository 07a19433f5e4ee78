/*
 * Runs a weekly series in each zone past viewers in all the listed zones, set through TZ, and
 * checks that its starts and ends keep their weekday and clock time for a whole year.
 */
import { fromClock } from '@platform/extras/kit/timetable/time-zone';
import { timesOfEvents } from './scheduler-events';

/** Clocks change on other days south of the equator, and at midnight in Havana. */
const zones = [
  'America/Los_Angeles',
  'Europe/Berlin',
  'Asia/Kolkata',
  'UTC',
  'Australia/Sydney',
  'America/Havana',
];

describe('times of events', () => {
  afterEach(() => vi.unstubAllEnvs());

  it.each(zones)('are those of the clocks in %s, wherever a series is seen', (zone) => {
    const timeOf = (clock: string) => fromClock(new Date(`${clock}Z`), zone);
    const clock = new Intl.DateTimeFormat('en-GB', {
      timeZone: zone,
      weekday: 'short',
      hour: '2-digit',
      minute: '2-digit',
    });
    const event = {
      start: timeOf('2026-01-05T22:30'),
      end: timeOf('2026-01-06T03:30'),
      startTimezone: zone,
      recurrenceRule: 'FREQ=WEEKLY;BYDAY=MO,SA',
    };
    const [from, to] = [timeOf('2026-01-05T00:00'), timeOf('2027-01-04T00:00')];
    for (const viewer of zones) {
      vi.stubEnv('TZ', viewer);
      const times = timesOfEvents([event], from, to);
      // 52 weeks with a Monday and a Saturday each; the Monday on which the range ends lies before
      // 22:30 and adds none.
      expect(times).toHaveLength(104);
      expect(times[0]).toMatchObject({ start: event.start, end: event.end });
      const starts = new Set(times.map(({ start }) => clock.format(start)));
      const ends = new Set(times.map(({ end }) => clock.format(end)));
      // Sets drop repeats and keep the order of insertion, so one time moved by an hour would add
      // a fifth text.
      expect([...starts, ...ends]).toEqual(['Mon 22:30', 'Sat 22:30', 'Tue 03:30', 'Sun 03:30']);
    }
  });
});
