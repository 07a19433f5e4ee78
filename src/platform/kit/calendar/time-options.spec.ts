/*
 * Checks `timeColumns` on one afternoon time with a range that cuts into the first and the last
 * offered hour.
 */
import { timeColumns } from './time-options';

const parts = ['hh', 'mm', 'a'].map((pattern, index) => ({
  type: ['hour', 'minute', 'dayperiod'][index],
  pattern,
}));

describe('timeColumns', () => {
  it('offers the steps within the range, around the chosen time', () => {
    const time = new Date(2026, 0, 1, 14, 30);
    const range = { min: new Date(2026, 0, 1, 13, 20), max: new Date(2026, 0, 1, 16, 0) };
    const [hours, minutes, halves] = timeColumns(time, parts, range, { minute: 15 }, ['AM', 'PM']);

    // The pattern "hh" asks for twelve hours, so 14 is entry 2 of the afternoon.
    expect(hours.options.find(({ isSelected }) => isSelected)?.text).toBe('02');
    // 01 stays although 13:00 is before 13:20, because its hour ends later.
    expect(hours.options.filter(({ isDisabled }) => !isDisabled).map(({ text }) => text)).toEqual([
      '01',
      '02',
      '03',
      '04',
    ]);
    // 4:30 PM would be too late, so the hour leads to the last possible time.
    expect(hours.options[4].date).toEqual(range.max);
    expect(minutes.options.map(({ text }) => text)).toEqual(['00', '15', '30', '45']);
    // The morning ends before 13:20.
    expect(halves.options.map(({ isDisabled }) => isDisabled)).toEqual([true, false]);
  });
});
