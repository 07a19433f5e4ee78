/*
 * Checks sums of working time around one weekend, and counts each sum back so that adding and
 * counting must agree.
 */
import type { OxChartUnit } from './chart-types';
import { addTime, addWorkingTime, countWorkingTime, nextWorkingTime } from './working-time';

// Friday 8 January 2027
const at = (day: number, hour: number, minute = 0) => new Date(2027, 0, day, hour, minute);

describe('working time', () => {
  it.each<[string, Date, number, OxChartUnit, Date]>([
    ['within a day', at(8, 9), 90, 'minute', at(8, 10, 30)],
    ['until closing', at(8, 16), 1, 'hour', at(8, 17)],
    ['over a weekend', at(8, 16), 2, 'hour', at(11, 9)],
    ['from a Sunday', at(10, 12), 1, 'hour', at(11, 9)],
    ['whole days', at(8, 8), 2, 'day', at(11, 17)],
    ['backwards', at(11, 9), -2, 'hour', at(8, 16)],
  ])('goes on %s', (_name, start, amount, unit, end) => {
    expect(addWorkingTime(start, amount, unit)).toEqual(end);
    // The count runs from the earlier date: for -2 hours from Monday 9:00, that is Friday 16:00,
    // and the result is 2.
    const [first, last] = amount < 0 ? [end, start] : [start, end];
    expect(countWorkingTime(first, last, unit)).toBe(Math.abs(amount));
  });

  it('begins again on the next working day', () => {
    expect(nextWorkingTime(at(8, 17))).toEqual(at(11, 8));
    expect(nextWorkingTime(at(8, 16, 30))).toEqual(at(8, 16, 30));
  });

  it('keeps to the end of shorter months', () => {
    // A plain Date would overflow from 31 February to 3 March; the sum must stop at the 28th.
    expect(addTime(at(31, 8), 1, 'month')).toEqual(new Date(2027, 1, 28, 8));
  });
});
