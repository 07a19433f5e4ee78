/*
 * Checks that a time turned into what clocks in another zone show, and back, is the same again,
 * while the user's own zone is Berlin.
 */
import { clockIn, timeOfClockIn } from './time-zone';

describe('time zones', () => {
  beforeEach(() => vi.stubEnv('TZ', 'Europe/Berlin'));
  afterEach(() => vi.unstubAllEnvs());

  it.each([
    ['Asia/Tokyo', '2026-07-01T12:00', '2026-07-01T21:00'],
    ['America/New_York', '2026-01-15T02:00', '2026-01-14T21:00'],
    ['America/New_York', '2026-07-15T02:00', '2026-07-14T22:00'],
    // The clocks change there when they do here.
    ['Atlantic/Azores', '2026-03-29T01:15', '2026-03-29T01:15'],
  ])('tells what clocks in %s show, and when they do', (zone, time, clock) => {
    const shown = clockIn(zone, new Date(`${time}Z`));
    // Without a "Z", this text is read by Berlin's clocks.
    expect(shown).toEqual(new Date(clock));
    expect(timeOfClockIn(zone, shown)).toEqual(new Date(`${time}Z`));
  });
});
