const msDate = /^\/Date\((.*)\)[/\\|]$/;
const isoDate = /^(\d{4})-(\d{2})-(\d{2})T(\d{2}):(\d{2}):(\d{2})\.?(\d*)Z$/;

/** Matches "/Date(...)/" and holds the inner text. */
export function isMSAjaxDate(text: string): RegExpExecArray | null {
  return msDate.exec(text);
}

/** Matches an ISO 8601 text in UTC and holds its fields. */
export function isISODate(text: string): RegExpExecArray | null {
  return isoDate.exec(text);
}

/** What dates were read from. Whatever isn't known to be a text is read as a date if it looks like one. */
const sources = new WeakMap<Date, { text: string; time: number }>();

/**
 * A date for a text in one of the two forms that the server writes, else the value unchanged. It
 * runs for every text of every answer, so the first character decides before any pattern.
 */
export function textToJSDate(value: unknown): unknown {
  if (typeof value !== 'string') {
    return value;
  }
  const first = value.charCodeAt(0);
  if (first === 0x2f) {
    const match = isMSAjaxDate(value);
    return match ? withSource(new Date(timeValue(match[1])), value) : value;
  }
  if (first >= 0x30 && first <= 0x39) {
    const match = isISODate(value);
    return match ? withSource(utcDate(match), value) : value;
  }
  return value;
}

/**
 * The text of a value that belongs to a text field, as it came: one that looks like a date arrives as a
 * `Date`. Empty for a missing value.
 */
export function sentText(value: unknown): string {
  if (value instanceof Date) {
    const source = sources.get(value);
    if (source && Object.is(source.time, value.getTime())) {
      return source.text;
    }
    return Number.isNaN(value.getTime()) ? '' : value.toISOString().replace('.000Z', 'Z');
  }
  return String(value ?? '');
}

/**
 * The text of a value that may be a date as well as a text. Nobody could read the server's own form, so
 * such a date is written anew.
 */
export function readableText(value: unknown): string {
  const text = sentText(value);
  return value instanceof Date && isMSAjaxDate(text) ? sentText(new Date(value)) : text;
}

function withSource(date: Date, text: string): Date {
  sources.set(date, { text, time: date.getTime() });
  return date;
}

/** The number before any offset or fraction; what comes behind it does not count. */
function timeValue(inner: string): number {
  const [first, second] = inner.split(/[-+,.]/, 2);
  return first === '' ? -Number(second) : Number(first);
}

/** Whole seconds only. The year is set apart: the constructor reads 0 to 99 as 1900 to 1999. */
function utcDate(match: RegExpExecArray): Date {
  const [year, month, day, hours, minutes, seconds] = match.slice(1, 7).map(Number);
  const date = new Date(0);
  date.setUTCFullYear(year, month - 1, day);
  date.setUTCHours(hours, minutes, seconds);
  return date;
}
