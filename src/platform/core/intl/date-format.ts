import { formatDate as formatByPattern } from '@angular/common';
import { shortDatePattern, timePattern } from './locale-data';

export interface OxDatePart {
  type: string;
  pattern: string;
}

const partTypes: Record<string, string> = {
  G: 'era',
  y: 'year',
  M: 'month',
  L: 'month',
  d: 'day',
  E: 'weekday',
  c: 'weekday',
  a: 'dayperiod',
  b: 'dayperiod',
  B: 'dayperiod',
  h: 'hour',
  H: 'hour',
  m: 'minute',
  s: 'second',
  S: 'milliseconds',
  z: 'zone',
  Z: 'zone',
  O: 'zone',
};

/**
 * The pattern behind a standard format: "d" the short date, "t" and "T" the short or long time, "g"
 * and "G" the date with the one or the other, "s" the sortable form. Any other format is a pattern
 * already.
 */
function datePatternOf(format: string, localeId: string): string {
  switch (format) {
    case 'd':
      return shortDatePattern(localeId);
    case 't':
      return timePattern(localeId, 'short');
    case 'T':
      return timePattern(localeId, 'medium');
    case 'g':
      return `${shortDatePattern(localeId)} ${timePattern(localeId, 'short')}`;
    case 'G':
      return `${shortDatePattern(localeId)} ${timePattern(localeId, 'medium')}`;
    case 's':
      return 'yyyy-MM-ddTHH:mm:ss';
    default:
      return format;
  }
}

/** The date as text; an empty text for no date. */
export function formatDate(date: Date, format: string, localeId: string): string {
  return Number.isNaN(date.getTime())
    ? ''
    : formatByPattern(date, datePatternOf(format, localeId), localeId);
}

/** The fields of a format and the literal text between them. */
export function splitDateFormat(format: string, localeId: string): OxDatePart[] {
  const parts: OxDatePart[] = [];
  const pieces = datePatternOf(format, localeId).matchAll(
    /'((?:[^']|'')*)'|([A-Za-z])\2*|[^A-Za-z']+/g,
  );
  for (const [piece, quoted, letter] of pieces) {
    const type = letter && partTypes[letter];
    const last = parts.at(-1);
    const literal = quoted === undefined ? piece : quoted.replaceAll("''", "'") || "'";
    if (type) {
      parts.push({ type, pattern: piece });
    } else if (last?.type === 'literal') {
      last.pattern += literal;
    } else {
      parts.push({ type: 'literal', pattern: literal });
    }
  }
  return parts;
}
