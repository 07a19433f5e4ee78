import { registerStartLocales } from '@platform/core/intl/start-locales';
import { sentText } from '@client/data/conversions/date-text';
import { DateUtils } from '@client/data/conversions/date-utils';
import { parseWithDate } from '@client/data/conversions/json';
import { toMSJSON } from '@client/data/conversions/ms-json-date';
import { DataType } from '@client/data/enums/search-enums';

const newYear = Date.UTC(2021, 0, 1);

function withOffset(date: Date, minutesAhead: number): Date {
  date.getTimezoneOffset = () => -minutesAhead;
  return date;
}

describe('toMSJSON', () => {
  it.each([
    [newYear, 330, '/Date(1609459200000+0530)/'],
    [newYear, -300, '/Date(1609459200000-0500)/'],
    [newYear, 345, '/Date(1609459200000+0545)/'],
    [-1000, 0, '/Date(-1000+0000)/'],
    [newYear, -472.9, '/Date(1609459200000-0752)/'],
  ])('writes %i at %i minutes from UTC', (time, minutes, text) => {
    expect(toMSJSON(withOffset(new Date(time), minutes))).toBe(text);
  });
});

describe('DateUtils', () => {
  it.each([
    ['/Date(1609459200000+0530)/', newYear],
    ['/Date(1609459200000-0500)/', newYear],
    ['/Date(1609459200000)/', newYear],
    ['/Date(-62135596800000)/', Date.parse('0001-01-01T00:00:00Z')],
    ['2021-01-01T00:00:00.456Z', newYear],
    ['0001-01-01T00:00:00Z', Date.parse('0001-01-01T00:00:00Z')],
    ['2020-13-01T00:00:00Z', newYear],
    ['/Date()/', Number.NaN],
    ['/Date(abc)/', Number.NaN],
  ])('turns %s into a date', (text, time) => {
    expect((DateUtils.textToJSDate(text) as Date).getTime()).toBe(time);
  });

  it.each([
    '2021-01-01T10:20:30Z',
    '2021-01-01T10:20:30.1230Z',
    '2020-13-01T00:00:00Z',
    '/Date(5+0100)/',
    '/Date(soon)/',
    'Plan 7',
    '',
  ])('gives the text %j back as sent', (text) => {
    expect(sentText(DateUtils.textToJSDate(text))).toBe(text);
  });

  it('writes a date anew that was changed since it came', () => {
    const date = DateUtils.textToJSDate('/Date(0)/') as Date;
    date.setUTCDate(2);
    expect(sentText(date)).toBe('1970-01-02T00:00:00Z');
  });

  it('leaves other values alone', () => {
    for (const value of ['2021-01-01', '2021-01-01T00:00:00', '/Dates', '', 5, null, undefined]) {
      expect(DateUtils.textToJSDate(value)).toBe(value);
    }
  });

  it('converts the dates inside an answer in place', () => {
    const list = ['2021-01-01T00:00:00Z', 5, null];
    const answer = { Created: '/Date(0)/', Rows: [{ Values: list }], Title: 'A' };

    expect(DateUtils.convertMSJSONDates(answer)).toBe(answer);
    expect(answer.Created).toEqual(new Date(0));
    expect(answer.Rows[0].Values).toBe(list);
    expect(list).toEqual([new Date(newYear), 5, null]);
    expect(DateUtils.convertMSJSONDates('/Date(0)/')).toEqual(new Date(0));
  });

  it('writes dates for the server', () => {
    const epoch = toMSJSON(new Date(0));

    for (const missing of [undefined, null, 0, false, new Date(Number.NaN)]) {
      expect(DateUtils.convertDateToMSJSON(missing)).toBe(epoch);
    }
    expect(DateUtils.convertDateToMSJSON('')).toBe('');
    expect(DateUtils.convertDateToMSJSON('soon')).toBe('soon');
    expect(DateUtils.convertDateToMSJSON('2021-01-01')).toBe(toMSJSON(new Date(newYear)));
    expect(DateUtils.convertDateToMSJSON('2020-13-01T00:00:00Z')).toBe(toMSJSON(new Date(newYear)));
    expect(DateUtils.convertDateToMSJSON('/Date(5+0100)/')).toBe(toMSJSON(new Date(5)));
  });

  it('tells what looks like a date', () => {
    for (const text of ['12/31/2020', 'Dec 31, 2020', '31.12.2020', '2020-12-31', new Date()]) {
      expect(DateUtils.isDate(text)).toBe(true);
    }
    for (const text of ['2020', 'soon', undefined, '/12/31/2020']) {
      expect(DateUtils.isDate(text)).toBe(false);
    }
  });

  it('knows the range of the server database', () => {
    for (const value of ['1753-01-01T00:00:00Z', '9999-12-31T23:59:59Z', new Date()]) {
      expect(DateUtils.isDateTimeWithInSQLRange(value)).toBe(true);
    }
    for (const value of ['1752-12-31T00:00:00Z', 'soon', undefined, null]) {
      expect(DateUtils.isDateTimeWithInSQLRange(value)).toBe(false);
    }
  });

  it('formats days, times and field patterns', () => {
    expect(DateUtils.formatDate(new Date(2024, 0, 5))).toBe('1/05/2024');
    expect(DateUtils.formatDateTime(new Date(2024, 0, 5, 12, 30, 5))).toBe('12:30:5 PM');
    expect(DateUtils.formatDateTime(new Date(2024, 0, 5))).toBe('12:00:0 AM');
    expect(DateUtils.GetDateFormat('D', DataType.DateTime)).toBe('EEEE, MMMM d, y');
    registerStartLocales();
    expect(DateUtils.GetDateFormat('d', DataType.Date, 'es-MX')).toBe('dd/MM/y');
    expect(DateUtils.GetDateFormat('D', DataType.String)).toBe('');
    expect(DateUtils.GetDateFormat('constructor', DataType.Date)).toBe('');
  });
});

describe('parseWithDate', () => {
  it('reads dates inside JSON and answers false for other text', () => {
    expect(parseWithDate('{"Due":"/Date(0)/"}')).toEqual({ Due: new Date(0) });
    expect(parseWithDate('null')).toBeNull();
    expect(parseWithDate('{')).toBe(false);
    expect(parseWithDate(undefined)).toBe(false);
  });
});
