/*
 * Checks the calendar's date arithmetic without drawing one: fixed local dates go into the
 * functions and the results are compared. Months passed to Date count from 0; a first day of 0 is
 * Sunday, 1 is Monday.
 */
import {
  calendarRows,
  dateByKey,
  extendRange,
  firstPageWith,
  isCellChosen,
  isCellInRange,
  weekNumberOf,
} from './calendar-pages';

describe('calendar pages', () => {
  it('lays the days of a month out by the first day of the week', () => {
    const days = (firstDay: number) =>
      calendarRows('month', new Date(2026, 7, 20), firstDay).map((row) =>
        row.map((date) => date?.getDate() ?? 0),
      );
    // August 2026 begins on a Saturday.
    expect(days(0)[0]).toEqual([0, 0, 0, 0, 0, 0, 1]);
    // Six blanks and 31 days make 37 cells, filled up to 42.
    expect(days(0)).toHaveLength(6);
    expect(days(1)[0]).toEqual([0, 0, 0, 0, 0, 1, 2]);
    expect(days(1).at(-1)).toEqual([31, 0, 0, 0, 0, 0, 0]);
  });

  // PageDown stops at the 28th, as addMonths keeps to the last day of a shorter month.
  it.each([
    ['ArrowDown', '2026-02-07'],
    ['PageDown', '2026-02-28'],
    ['Home', '2026-01-25'],
  ])('leads from 31 January by %s to %s', (key, day) => {
    const date = dateByKey({ key, shiftKey: false }, 'month', new Date(2026, 0, 31), 0)!;
    expect(date.toDateString()).toBe(new Date(`${day}T00:00`).toDateString());
  });

  it('keeps the months that reach into the range', () => {
    const range = { min: new Date(2026, 2, 15), max: new Date(2026, 3, 1) };
    // March counts because it ends after the 15th, April because its first instant equals the
    // maximum.
    expect(
      [1, 2, 3, 4].map((month) => isCellInRange('year', new Date(2026, month), range)),
    ).toEqual([false, true, true, false]);
  });

  it('numbers the weeks as the locale does', () => {
    // This Friday lies before the week of 4 January, so it belongs to the old year's last week.
    expect(weekNumberOf(new Date(2027, 0, 1), 1)).toBe(53);
    expect(weekNumberOf(new Date(2027, 0, 1), 0)).toBe(1);
  });

  it('turns several months only for a date on none of them', () => {
    const firstMonth = (month: number) =>
      firstPageWith('month', new Date(2026, month, 31), new Date(2026, 6, 20), 2).getMonth();
    // July and August are shown, so August leaves July first, while May and October each become
    // the first page.
    expect([4, 6, 7, 9].map(firstMonth)).toEqual([4, 6, 6, 9]);
  });

  it('begins a range, ends it, and begins the next one', () => {
    const day = (date: number) => new Date(2026, 7, date);
    const begun = extendRange({ start: day(1), end: day(5) }, day(10));
    expect(begun).toEqual({ start: day(10) });
    // A day before the start doesn't end the range but begins it again.
    expect(extendRange(begun, day(8))).toEqual({ start: day(8) });
    const ended = extendRange(begun, day(12));
    expect(ended).toEqual({ start: day(10), end: day(12) });
    expect([9, 10, 11, 12, 13].map((date) => isCellChosen('month', day(date), ended))).toEqual([
      false,
      true,
      true,
      true,
      false,
    ]);
  });
});
