/*
 * Checks the functions that complete, judge and extend typed dates. Most cases split an en-US
 * format into parts, pass them on with a text and compare the exact text that comes back; the last
 * one compares dates.
 */
import { splitDateFormat } from '@platform/core/intl/date-format';
import {
  completeDateText,
  isWholeDateText,
  keepUntypedParts,
  withNextSeparator,
} from './typed-date';

const dayPeriods = ['AM', 'PM'];
/**
 * `completeDateText` reads the clock for a missing year, so the expected texts can't hold a fixed
 * one.
 */
const thisYear = new Date().getFullYear();

describe('typed dates', () => {
  // "930" has an odd count of figures and no year, so it is read as "0930", and the missing
  // seconds become "00". "15.05" gives hour 15, which is 3 in the afternoon.
  it.each([
    ['M/d/y', '12312026', '12/31/2026'],
    ['dd/MM/yyyy', '31.12.26', '31/12/26'],
    ['dd/MM/y', '5/3', `5/3/${thisYear}`],
    ['y-MM-dd', '0305', `${thisYear}-03-05`],
    ['M/d/y', '12', undefined],
    ['M/d/y', 'soon', undefined],
    ['M/d/y', 'March 5, 2027', undefined],
    ['M/d/y', '5 Mar', undefined],
    ['MMMM d, y', '3 4 2026', undefined],
    ['HH:mm:ss', '930', '09:30:00'],
    ['h:mm a', '15.05', '3:05 PM'],
    ['h:mm a', '3:05p', '3:05 PM'],
    ['h:mm a', '12:30 am', '12:30 AM'],
    ['h:mm a', '12:30', '12:30 PM'],
    ['h:mm a', '25:00', undefined],
    ['HH:mm', '4pm', '16:00'],
    ['M/d/y h:mm a', '3/5 4pm', undefined],
    ["HH 'h' mm", '9h5', '09 h 05'],
    ['M/d/y h:mm a', '1/2/2026', '1/2/2026 12:00 AM'],
    ['M/d/y h:mm a', '3/5', `3/5/${thisYear} 12:00 AM`],
  ])('completes for %s the text %s to %s', (format, text, completed) => {
    expect(completeDateText(text, splitDateFormat(format, 'en-US'), dayPeriods)).toBe(completed);
  });

  it('takes a text before the user leaves only when nothing is missing', () => {
    const isWhole = (format: string) => (text: string) =>
      isWholeDateText(text, splitDateFormat(format, 'en-US'), dayPeriods);
    // "1/2/20" has all three groups, but its year may still grow to four figures.
    expect(['1/2/20', '1/2/2026', '1/2'].map(isWhole('M/d/y'))).toEqual([false, true, false]);
    // "P" is enough to complete a text on leaving, but here the whole name must be there.
    expect(['4:05', '4:05 P', '4:05 pm'].map(isWhole('h:mm a'))).toEqual([false, false, true]);
  });

  it('adds the separator after a full group', () => {
    const parts = splitDateFormat('M/d/y', 'en-US');
    // No month begins with 3 and goes on, so "3" is full, while "1" may become 12. A day of 3 may
    // become 31 and waits.
    expect(
      ['1', '3', '12', '12//', '12/3', '12/31', '12/31/2026', 'March 5', 'March 5, '].map((text) =>
        withNextSeparator(text, parts),
      ),
    ).toEqual(['1', '3/', '12/', '12/', '12/3', '12/31/', '12/31/2026', 'March 5', 'March 5, ']);
  });

  it.each(['M/d/y', 'dd/MM/yyyy', 'y-MM-dd'])(
    'lets a date be typed in the ISO form for %s',
    (format) => {
      const parts = splitDateFormat(format, 'en-US');
      const type = (text: string, letter: string) => withNextSeparator(text + letter, parts);
      // Each result is the next input, added separators included. With M/d/y the text grows to
      // "2/02/6", and only the typed hyphen turns it into "2026-".
      expect([...'2026-03-05'].reduce(type, '')).toBe('2026-03-05');
    },
  );

  it('keeps the time of a typed date and the day of a typed time', () => {
    const former = new Date(2026, 2, 10, 14, 30, 15);
    const typed = new Date(2027, 0, 5, 8, 0, 0);
    // Months count from 0, so the typed 5 January 2027 takes over 14:30:15 from 10 March 2026.
    expect(keepUntypedParts(typed, former, splitDateFormat('M/d/y', 'en-US'))).toEqual(
      new Date(2027, 0, 5, 14, 30, 15),
    );
    expect(keepUntypedParts(typed, former, splitDateFormat('HH:mm', 'en-US'))).toEqual(
      new Date(2026, 2, 10, 8, 0, 0),
    );
  });
});
