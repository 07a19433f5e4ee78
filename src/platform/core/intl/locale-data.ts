import { registerLocaleData } from '@angular/common';
import english from '@angular/common/locales/en';

/** How long a name is written. */
export type OxNameWidth = 'narrow' | 'abbreviated' | 'wide' | 'short';

/** The names of a calendar: days from Sunday, months from January. */
export interface OxCalendarNames {
  days: { short: string[]; wide: string[] };
  months: { abbreviated: string[]; wide: string[] };
}

/**
 * Where the framework's locale records keep what is read here. An empty place means "as the place
 * before it", in the record and in its lists.
 */
const place = {
  dayPeriods: 1,
  days: 3,
  months: 5,
  eras: 7,
  firstDay: 8,
  dateFormats: 10,
  timeFormats: 11,
  numberSymbols: 13,
  currency: 15,
} as const;

/** Ends the ids of locales that have the names of the texts. */
const screenMark = '-x-screen';
const widths: readonly OxNameWidth[] = ['narrow', 'abbreviated', 'wide', 'short'];
const records = new Map<string, unknown[]>([['en', english]]);

/** Makes the framework format dates and numbers in a locale. */
export function addLocaleData(record: unknown[], localeId: string): void {
  records.set(localeId.toLowerCase(), record);
  registerLocaleData(record, localeId);
}

/** Whether the locale has data of its own. */
export function hasLocaleData(localeId: string): boolean {
  return records.has(localeId.toLowerCase());
}

/** The data of the locale, else that of its language. */
export function findLocaleData(localeId: string): unknown[] | undefined {
  return records.get(dataId(localeId));
}

/**
 * Gives a locale names in the language of the texts, for whoever writes by `screenLocaleOf`. The locale
 * itself keeps its own: what is exported or sent in English stays English on a French screen.
 */
export function writeCalendarNames(localeId: string, names: OxCalendarNames): void {
  const record = findLocaleData(localeId);
  if (!record) {
    return;
  }
  const [narrowDays, abbreviatedDays] = record[place.days] as string[][];
  const [narrowMonths] = record[place.months] as string[][];
  const renamed = [...record];
  renamed[place.days] = [narrowDays, abbreviatedDays, names.days.wide, names.days.short];
  renamed[place.months] = [narrowMonths, names.months.abbreviated, names.months.wide];
  addLocaleData(renamed, localeId + screenMark);
}

/** The id by which dates are written for the user: by a locale, with the names of the texts. */
export function screenLocaleOf(localeId: string): string {
  const id = localeId + screenMark;
  return hasLocaleData(id) ? id : localeId;
}

export function dayNames(localeId: string, width: OxNameWidth): string[] {
  return namesAt(localeId, place.days, width);
}

export function monthNames(localeId: string, width: OxNameWidth): string[] {
  return namesAt(localeId, place.months, width);
}

export function eraNames(localeId: string, width: OxNameWidth): string[] {
  return namesAt(localeId, place.eras, width);
}

/** The marks of morning and afternoon. */
export function dayPeriodNames(localeId: string): string[] {
  return namesAt(localeId, place.dayPeriods, 'abbreviated');
}

/** The first day of the week, 0 for Sunday. */
export function firstDayOfWeek(localeId: string): number {
  return dataOf(localeId)[place.firstDay] as number;
}

/** The pattern of a date in figures, its year always in full. */
export function shortDatePattern(localeId: string): string {
  const [pattern] = dataOf(localeId)[place.dateFormats] as string[];
  return pattern.replace(/(?<!y)yy(?!y)/, 'y');
}

/** The pattern of a date with its month in words; the full one has the day of the week. */
export function wordyDatePattern(localeId: string, size: 'long' | 'full'): string {
  const patterns = dataOf(localeId)[place.dateFormats] as string[];
  return patterns.slice(0, size === 'long' ? 3 : 4).findLast(Boolean)!;
}

export function timePattern(localeId: string, size: 'short' | 'medium'): string {
  const patterns = dataOf(localeId)[place.timeFormats] as string[];
  return patterns[size === 'short' ? 0 : 1];
}

export function numberSymbols(localeId: string) {
  const [decimal, group, list, percentSign, plusSign, minusSign] = dataOf(localeId)[
    place.numberSymbols
  ] as string[];
  return { decimal, group, list, percentSign, plusSign, minusSign };
}

/** The code of the currency that is paid in where the locale is spoken, such as "MXN". */
export function currencyOf(localeId: string): string {
  return dataOf(localeId)[place.currency] as string;
}

/** The id under which the data stands by which a locale is formatted. */
function dataId(localeId: string): string {
  const id = localeId.toLowerCase();
  return records.has(id) ? id : id.split('-')[0];
}

function dataOf(localeId: string): unknown[] {
  return findLocaleData(localeId) ?? english;
}

function namesAt(localeId: string, index: number, width: OxNameWidth): string[] {
  const lists = dataOf(localeId)[index] as string[][];
  return lists.slice(0, widths.indexOf(width) + 1).findLast(Boolean)!;
}
