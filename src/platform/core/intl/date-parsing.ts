import { isValid, parse, parseISO, startOfToday } from 'date-fns';
import type { Locale } from 'date-fns';
import { enUS } from 'date-fns/locale/en-US';
import { isISODate } from '../utils/types';
import { joinDateParts, splitDateFormat } from './date-format';
import { dayNames, dayPeriodNames, monthNames } from './locale-data';

/** Two-digit years up to this one are of this century. */
const lastYearOfThisCentury = 68;

/**
 * Reads a date text in the given format. Without one, the locale's date with or without a time and
 * the ISO form are read.
 */
export function parseDate(
  text: string,
  format: string | undefined,
  localeId: string,
): Date | undefined {
  if (!format && isISODate(text)) {
    return validDate(parseISO(text.toUpperCase()));
  }
  for (const candidate of format ? [format] : ['G', 'g', 'd']) {
    const date = parseByPattern(text, candidate, localeId);
    if (date) {
      return date;
    }
  }
  return undefined;
}

function parseByPattern(text: string, format: string, localeId: string): Date | undefined {
  const pattern = joinDateParts(splitDateFormat(format, localeId));
  const date = validDate(
    parse(withPlainBlanks(text), withPlainBlanks(pattern), startOfToday(), {
      locale: localeFor(localeId),
    }),
  );
  const year = date?.getFullYear() ?? 0;
  if (date && year < 100) {
    date.setFullYear(year + (year > lastYearOfThisCentury ? 1900 : 2000));
  }
  return date;
}

function validDate(date: Date): Date | undefined {
  return isValid(date) ? date : undefined;
}

/** Locale data separates with several kinds of blanks, where people type one. */
function withPlainBlanks(text: string): string {
  return text.trim().replace(/\s+/g, ' ');
}

/** Teaches the parser the names by which dates are written in a locale. */
function localeFor(localeId: string): Locale {
  const matchDayPeriod = matchName(
    () => [...dayPeriodNames(localeId), 'AM', 'PM'],
    (index) => (index % 2 === 0 ? ('am' as const) : ('pm' as const)),
  );
  return {
    ...enUS,
    match: {
      ...enUS.match,
      day: matchName(
        (width) => dayNames(localeId, width),
        (index) => index as 0,
      ),
      month: matchName(
        (width) => monthNames(localeId, width),
        (index) => index as 0,
      ),
      dayPeriod: matchDayPeriod,
    },
  };
}

type Width = 'narrow' | 'short' | 'abbreviated' | 'wide' | 'any';

function matchName<T>(
  namesOf: (width: Exclude<Width, 'narrow' | 'any'>) => string[],
  valueOf: (index: number) => T,
) {
  return (text: string, { width = 'wide' }: { width?: Width } = {}) => {
    // Single letters stand for several days or months.
    const names = width === 'narrow' ? [] : namesOf(width === 'any' ? 'wide' : width);
    const lowerText = text.toLowerCase();
    const matches = names
      .map((name, index) => ({ name: withPlainBlanks(name).toLowerCase(), index }))
      .filter(({ name }) => name && lowerText.startsWith(name))
      .sort((a, b) => b.name.length - a.name.length);
    return matches.length
      ? { value: valueOf(matches[0].index), rest: text.slice(matches[0].name.length) }
      : null;
  };
}
