import { datePatternOf } from '@platform/core/intl/date-format';
import { DataType } from '@client/data/enums/search-enums';
import { isISODate, isMSAjaxDate, textToJSDate } from '@client/data/conversions/date-text';
import { toMSJSON } from '@client/data/conversions/ms-json-date';

/** The server's names for date formats, which are those of the platform, too. */
const formatNames = /^[dDfFgGmtTY]$/;

/** A day, a month and a year beside each other, in any order; the first may be a month's name. */
const dateRun = /(\d{1,2}|\d{4}|[A-Za-z[\\\]^_`]*)[ \\/\-.]\d{1,2},?[ \\/\-.](?:\d{4}|\d{1,2})/;

/** Dates between the client and the server. */
export class DateUtils {
  /** Earliest and latest date that the server's database keeps. */
  static readonly DateTimeMin = '1753-01-01T00:00:00Z';
  static readonly DateTimeMax = '9999-12-31T23:59:59Z';

  static readonly textToJSDate = textToJSDate;
  static readonly isMSAjaxDate = isMSAjaxDate;
  static readonly isISODate = isISODate;

  /** Replaces every date text inside the value by a date; lists and records are changed in place. */
  static convertMSJSONDates<T>(value: T): T {
    if (typeof value !== 'object' || value === null) {
      return textToJSDate(value) as T;
    }
    const members = value as Record<string, unknown>;
    for (const name of Object.keys(members)) {
      const member = members[name];
      if (typeof member === 'string') {
        const converted = textToJSDate(member);
        if (converted !== member) {
          members[name] = converted;
        }
      } else if (typeof member === 'object' && member !== null) {
        DateUtils.convertMSJSONDates(member);
      }
    }
    return value;
  }

  /**
   * The server's text of a date. A missing value counts as the instant 0, since the server may not
   * accept an empty date; a text that is no date comes back unchanged.
   */
  static convertDateToMSJSON(value: unknown): string {
    const date = readDate(value);
    return DateUtils.isJSDateObject(date) ? toMSJSON(date) : String(value);
  }

  /** Whether the value is a date object that holds a real instant. */
  static isJSDateObject(value: unknown): value is Date {
    return value instanceof Date && !Number.isNaN(value.getTime());
  }

  /** Whether the value is a date or a text that looks like one; the numbers are not checked. */
  static isDate(value: unknown): boolean {
    return DateUtils.isJSDateObject(value) || Boolean(dateRun.exec(String(value ?? ''))?.[1]);
  }

  static isDateTimeWithInSQLRange(value: unknown): boolean {
    if (!DateUtils.isDate(value)) {
      return false;
    }
    const time = new Date(value as Date | string).getTime();
    return time >= Date.parse(DateUtils.DateTimeMin) && time <= Date.parse(DateUtils.DateTimeMax);
  }

  /** Today on the device as month/day/year without leading zeros. */
  static getTodayDate(): string {
    const today = new Date();
    return `${today.getMonth() + 1}/${today.getDate()}/${today.getFullYear()}`;
  }

  /**
   * Display pattern of a date field's format name, as the locale writes dates; the empty text for
   * other names and types.
   */
  static GetDateFormat(formatName: string, dataType: DataType, localeId = 'en-US'): string {
    const isDateType = dataType === DataType.Date || dataType === DataType.DateTime;
    return isDateType && formatNames.test(formatName)
      ? datePatternOf(formatName, localeId).replace(/\s/g, ' ')
      : '';
  }

  /** The local date, such as 1/05/2024. */
  static formatDate(date: Date): string {
    return `${date.getMonth() + 1}/${DateUtils.padTo2Digits(date.getDate())}/${date.getFullYear()}`;
  }

  /** The local time, such as 3:04:9 PM. */
  static formatDateTime(date: Date): string {
    const hours = date.getHours();
    const minutes = DateUtils.padTo2Digits(date.getMinutes());
    return `${hours % 12 || 12}:${minutes}:${date.getSeconds()} ${hours < 12 ? 'AM' : 'PM'}`;
  }

  static padTo2Digits(number: number): string {
    return String(number).padStart(2, '0');
  }
}

function readDate(value: unknown): unknown {
  if (typeof value === 'string') {
    const date = isMSAjaxDate(value) ? undefined : new Date(value);
    // The engine refuses a day or month out of range, which the server's form carries over.
    return DateUtils.isJSDateObject(date) ? date : textToJSDate(value);
  }
  if (!value || (value instanceof Date && !DateUtils.isJSDateObject(value))) {
    return new Date(0);
  }
  return new Date(value as Date | number);
}
