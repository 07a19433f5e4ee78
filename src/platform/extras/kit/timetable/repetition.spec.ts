/*
 * Checks, by the clocks of stubbed time zones, that a series keeps its time of day, its exceptions
 * and its weeks when its rule is expanded, moved or rewritten. `dateOf` and `textOf` read and
 * write times by the zone that is set when they are called. The tables of cases therefore hold
 * texts, not dates: they are built before a hook has set the zone.
 */
import { format } from 'date-fns';
import { moveRule, readRepetition, timesBetween, withoutTime, writeRepetition } from './repetition';

const dateOf = (text: string) => new Date(`${text}:00`);
const textOf = (date: Date) => format(date, "yyyy-MM-dd'T'HH:mm");

describe('repetition', () => {
  // There, the clocks change on the last Sundays of March and October.
  beforeEach(() => vi.stubEnv('TZ', 'Europe/Madrid'));
  afterEach(() => vi.unstubAllEnvs());

  it.each([
    [
      'FREQ=WEEKLY;COUNT=3',
      '2026-03-23T09:00',
      ['2026-03-23T09:00', '2026-03-30T09:00', '2026-04-06T09:00'],
    ],
    [
      'FREQ=DAILY;INTERVAL=2;UNTIL=20261027T235959Z',
      '2026-10-23T23:30',
      ['2026-10-23T23:30', '2026-10-25T23:30', '2026-10-27T23:30'],
    ],
    [
      'RRULE:FREQ=MONTHLY;BYDAY=FR;BYSETPOS=-1;COUNT=2',
      '2026-10-30T08:00',
      ['2026-10-30T08:00', '2026-11-27T08:00'],
    ],
    ['FREQ=NONSENSE', '2026-10-30T08:00', ['2026-10-30T08:00']],
  ])('keeps the time of day of "%s"', (rule, first, times) => {
    const found = timesBetween(
      rule,
      dateOf(first),
      dateOf('2026-01-01T00:00'),
      dateOf('2027-01-01T00:00'),
    );
    // Fails where the stubbed zone has no effect. In a zone whose clocks never change, the cases
    // would prove nothing.
    expect(dateOf('2026-07-01T00:00').getTimezoneOffset()).toBe(-120);
    expect(found.map(textOf)).toEqual(times);
  });

  it('leaves exceptions out, also when the series is moved or repeats in another way', () => {
    const from = dateOf('2026-10-19T09:00');
    const to = dateOf('2026-10-20T10:00');
    const times = (rule: string, first: Date) =>
      timesBetween(rule, first, dateOf('2026-10-01T00:00'), dateOf('2026-11-30T00:00')).map(textOf);
    // The count includes the time left out: 19 and 26 October and 2 November, less the 26th. The
    // move below must take the exception along to the 27th at ten, or that Tuesday would come
    // back.
    const rule = withoutTime('FREQ=WEEKLY;BYDAY=MO;COUNT=3', dateOf('2026-10-26T09:00'));
    expect(times(rule, from)).toEqual(['2026-10-19T09:00', '2026-11-02T09:00']);
    expect(times(moveRule(rule, from, to), to)).toEqual(['2026-10-20T10:00', '2026-11-03T10:00']);
    const longer = writeRepetition({ ...readRepetition(rule)!, count: 4 }, rule);
    expect(times(longer, from)).toHaveLength(3);
  });

  it.each(['Europe/Madrid', 'America/New_York', 'America/Bogota'])(
    'leaves out in %s what was removed in Madrid',
    (zone) => {
      const first = dateOf('2026-01-05T09:00');
      let rule = 'FREQ=WEEKLY;COUNT=50\nEXDATE:20260202T080000Z';
      for (const day of ['2026-01-12', '2026-03-16', '2026-07-06', '2026-10-26']) {
        rule = withoutTime(rule, dateOf(`${day}T09:00`));
      }
      expect(rule).toContain(
        'EXDATE:20260202T080000Z,20260112T080000Z,20260316T080000Z,20260706T07',
      );
      vi.stubEnv('TZ', zone);
      // In New York the series stays at 03:00. On 16 March summer time has begun there but not in
      // Madrid, so it falls on 07:00 in UTC while the exception says 08:00. Only the tolerance of
      // an hour matches them.
      const times = timesBetween(rule, first, new Date(2026, 0, 1), new Date(2027, 0, 1));
      expect(times).toHaveLength(45);
      // Without a "Z", nine o'clock is meant by the zone stubbed last.
      const ownRule = 'FREQ=DAILY;COUNT=3\nEXDATE:20260106T090000';
      const start = new Date(2026, 0, 5, 9);
      expect(timesBetween(ownRule, start, start, new Date(2027, 0, 1))).toHaveLength(2);
    },
  );

  it.each([
    ['FREQ=MONTHLY;BYDAY=WE;BYSETPOS=1', '2026-12-02', '2026-12-10', 'BYDAY=TH;BYSETPOS=2'],
    ['FREQ=YEARLY;BYMONTH=12;BYMONTHDAY=31', '2026-12-31', '2027-01-01', 'BYMONTHDAY=1;BYMONTH=1'],
    ['FREQ=WEEKLY;BYDAY=SU,TU', '2026-12-01', '2026-11-30', 'BYDAY=SA,MO'],
    ['FREQ=DAILY;UNTIL=20261204T235959Z', '2026-12-01', '2026-12-02', 'UNTIL=20261205T235959Z'],
  ])('moves the days of "%s" from %s to %s', (rule, from, to, days) => {
    const moved = moveRule(rule, dateOf(`${from}T09:00`), dateOf(`${to}T09:00`));
    // Parts may come in another order and among others, such as a moved WKST.
    expect(moved.split(';')).toEqual(expect.arrayContaining(days.split(';')));
  });

  it('moves the days of a fortnightly series within the same weeks', () => {
    const times = (rule: string, first: Date) =>
      timesBetween(rule, first, first, dateOf('2026-12-31T00:00')).map(textOf);
    const [monday, sunday] = [dateOf('2026-11-30T09:00'), dateOf('2026-11-29T09:00')];
    // Monday and Saturday become Sunday and Friday, and the start of the week moves to Sunday. If
    // weeks still began on Monday, 29 November would end its week, and 4 December would fall into
    // the one skipped.
    const rule = moveRule('FREQ=WEEKLY;INTERVAL=2;BYDAY=MO,SA;COUNT=4', monday, sunday);
    const days = ['2026-11-29', '2026-12-04', '2026-12-13', '2026-12-18'];
    expect(times(rule, sunday)).toEqual(days.map((day) => `${day}T09:00`));
    const edited = writeRepetition({ ...readRepetition(rule)!, count: 3 }, rule);
    expect(times(edited, sunday)).toEqual(days.slice(0, 3).map((day) => `${day}T09:00`));
  });

  it.each([
    'FREQ=DAILY;INTERVAL=3;COUNT=5',
    'FREQ=WEEKLY;INTERVAL=1;BYDAY=MO,WE',
    'FREQ=MONTHLY;INTERVAL=1;BYDAY=SU;BYSETPOS=2',
    'FREQ=YEARLY;INTERVAL=1;BYMONTHDAY=24;BYMONTH=12;UNTIL=20301224T235959Z',
  ])('writes "%s" as it was read', (rule) => {
    // The order of parts has no meaning. The cases spell out INTERVAL=1 because it is written even
    // then.
    const parts = (text: string) => text.split(';').sort();
    expect(parts(writeRepetition(readRepetition(rule)!))).toEqual(parts(rule));
  });
});
