import { isDate, isDateString, isISODate, isNumber, isString } from './types';

/**
 * A valid date made of the value, or the default. Date texts are read as they are sent and stored, the
 * same in every language: a day without a time is that day in local time, and "3/5/2024" is in March.
 */
export function convertToDate<T = undefined>(value: unknown, defaultValue?: T): Date | T {
  const date = isDateString(value) ? parseDateText(value) : value;
  return isDate(date) ? date : (defaultValue as T);
}

/** The number that the value is or holds as text, or the default. A blank text counts as 0. */
export function convertToNum<T = undefined>(value: unknown, defaultValue?: T): number | T {
  if (isNumber(value)) {
    return value;
  }
  const converted = isString(value) ? Number(value) : NaN;
  return Number.isNaN(converted) ? (defaultValue as T) : converted;
}

/** True for true and for the text "true" in any case. */
export function convertToBoolean(value: unknown): boolean {
  return isString(value) ? value.toLowerCase() === 'true' : value === true;
}

export function convertToString(value: unknown): string {
  return String(value ?? '');
}

/** True for the text "true", for texts of a number other than 0 and for every other true value. */
export function primitiveToBoolean(value: unknown): boolean {
  return isString(value) ? value === 'true' || Boolean(Number(value)) : Boolean(value);
}

function parseDateText(text: string): Date | undefined {
  if (!isISODate(text)) {
    const [first, second, year] = text.split(/[-/|]/).map(Number);
    return localDay(year, first, second) ?? localDay(year, second, first);
  }
  const [year, month, day] = text.slice(0, 10).split('-').map(Number);
  const start = localDay(year, month, day);
  return start && text.length > 10 ? new Date(text.toUpperCase()) : start;
}

/** The start of a day, or nothing for a day that the calendar lacks. */
function localDay(year: number, month: number, day: number): Date | undefined {
  const date = new Date(2000, month - 1, day);
  date.setFullYear(year, month - 1, day);
  return date.getMonth() === month - 1 && date.getDate() === day ? date : undefined;
}
