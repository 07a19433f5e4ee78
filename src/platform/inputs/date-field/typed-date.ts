import { add } from 'date-fns';
import type { OxDatePart } from '@platform/core/intl/date-format';

/** How far one step changes each part of a date. */
export type OxDateSteps = Partial<
  Record<'year' | 'month' | 'day' | 'hour' | 'minute' | 'second', number>
>;

const dateTypes = new Set(['year', 'month', 'day']);
const timeTypes = new Set(['hour', 'minute', 'second']);
/** The greatest figure that a second one may follow. */
const lastLeadingFigures: Partial<Record<string, number>> = {
  month: 1,
  day: 3,
  hour: 2,
  minute: 5,
  second: 5,
};

/** The parts of a format that are typed in figures; nothing when one of them is a name. */
function numericParts(parts: readonly OxDatePart[]): OxDatePart[] | undefined {
  const fields = parts.filter(({ type }) => type !== 'literal' && type !== 'dayperiod');
  const isNumeric = ({ type, pattern }: OxDatePart) =>
    type === 'year' || ((dateTypes.has(type) || timeTypes.has(type)) && pattern.length <= 2);
  return fields.every(isNumeric) ? fields : undefined;
}

/** Whether the format can be typed on a keypad that has only figures. */
export function isTypedInFigures(parts: readonly OxDatePart[]): boolean {
  return !!numericParts(parts) && !parts.some(({ type }) => type === 'dayperiod');
}

export function hasDateParts(parts: readonly OxDatePart[]): boolean {
  return parts.some(({ type }) => dateTypes.has(type));
}

/** The letters that the format itself doesn't have, such as those of "PM" or a month's name. */
function lettersBesideFormat(text: string, parts: readonly OxDatePart[]): string {
  const wordsOf = (value: string): string[] => value.toLowerCase().match(/\p{L}+/gu) ?? [];
  const ownWords = parts.flatMap(({ type, pattern }) =>
    type === 'literal' ? wordsOf(pattern) : [],
  );
  return wordsOf(text)
    .filter((word) => !ownWords.includes(word))
    .join('');
}

/**
 * Writes what somebody typed in the way of the format, whatever stands between the figures: also
 * "31122026", a day of this year without the year, or a time without its seconds. Nothing when
 * another part of the date is missing, or given by its name.
 */
export function completeDateText(
  text: string,
  parts: readonly OxDatePart[],
  dayPeriods: readonly string[],
): string | undefined {
  const fields = numericParts(parts);
  const groups = text.match(/\d+/g);
  if (!fields || !groups) {
    return undefined;
  }
  const figures =
    groups.length === 1 && fields.length > 1 ? splitFigures(groups[0], fields) : groups;
  const letters = lettersBesideFormat(text, parts);
  const beginsWithDate = fields.slice(0, 3).filter(({ type }) => dateTypes.has(type)).length === 3;
  if (beginsWithDate && figures.length === 2 && !letters) {
    const place = fields.findIndex(({ type }) => type === 'year');
    figures.splice(place, 0, String(new Date().getFullYear()));
  }
  // "am" and "pm" say nothing without an hour.
  const isIncomplete = fields.some(
    ({ type }, index) => (dateTypes.has(type) || (letters && type === 'hour')) && !figures[index],
  );
  const hour = Number(figures[fields.findIndex(({ type }) => type === 'hour')] ?? 0);
  const isAfternoon = letters ? namesAfternoon(letters, dayPeriods) : hour === 12;
  if (isIncomplete || figures.length > fields.length || hour > 23 || isAfternoon === undefined) {
    return undefined;
  }
  const isLate = isAfternoon || hour > 12;
  return parts
    .map((part) => {
      if (part.type === 'literal') {
        return part.pattern;
      }
      if (part.type === 'dayperiod') {
        return dayPeriods[isLate ? 1 : 0];
      }
      if (part.pattern.startsWith('h')) {
        return String(hour % 12 || 12).padStart(part.pattern.length, '0');
      }
      if (part.pattern.startsWith('H')) {
        return String((hour % 12) + (isLate ? 12 : 0)).padStart(2, '0');
      }
      const figure = figures[fields.indexOf(part)] ?? '0';
      return timeTypes.has(part.type) ? figure.padStart(2, '0') : figure;
    })
    .join('');
}

function splitFigures(figures: string, fields: readonly OxDatePart[]): string[] {
  const hasYear = fields.some(({ type }) => type === 'year');
  const yearWidth = figures.length > 2 * fields.length ? 4 : 2;
  let rest = !hasYear && figures.length % 2 ? `0${figures}` : figures;
  return fields
    .map(({ type }) => {
      const width = type === 'year' ? yearWidth : 2;
      const group = rest.slice(0, width);
      rest = rest.slice(width);
      return group;
    })
    .filter(Boolean);
}

/** Whether the letters begin the afternoon's name, as "p" does with "PM"; nothing for other words. */
function namesAfternoon(letters: string, dayPeriods: readonly string[]): boolean | undefined {
  const index = lettersOf(dayPeriods).findIndex((name) => name.startsWith(letters));
  return index < 0 ? undefined : index % 2 === 1;
}

/** The letters of the names for the halves of the day, in turn. */
function lettersOf(dayPeriods: readonly string[]): string[] {
  return [...dayPeriods, 'AM', 'PM'].map((name) => name.replace(/\P{L}/gu, '').toLowerCase());
}

/** Whether nothing is left to type, so that the text can be taken before the user leaves. */
export function isWholeDateText(
  text: string,
  parts: readonly OxDatePart[],
  dayPeriods: readonly string[],
): boolean {
  const fields = numericParts(parts);
  const groups: string[] = text.match(/\d+/g) ?? [];
  return (
    groups.length === fields?.length &&
    groups.at(-1)!.length > 1 &&
    fields.every(({ type }, index) => type !== 'year' || groups[index].length === 4) &&
    (!parts.some(({ type }) => type === 'dayperiod') ||
      lettersOf(dayPeriods).includes(lettersBesideFormat(text, parts)))
  );
}

/**
 * Adds what follows a group of figures once it is full, since a keypad may not have it. A date in words
 * stays as it is.
 */
export function withNextSeparator(typed: string, parts: readonly OxDatePart[]): string {
  if (lettersBesideFormat(typed, parts)) {
    return typed;
  }
  const isYearFirst = numericParts(parts)?.[0].type === 'year';
  const digits = typed.replace(/\D/g, '');
  if (!isYearFirst && digits.length === 4 && /\d-$/.test(typed)) {
    // Only now it shows that this is the year of a date such as "2026-03-05".
    return `${digits}-`;
  }
  if (!isYearFirst && /^\d{4}-/.test(typed)) {
    return typed;
  }
  // Whoever types the separator himself gets it once.
  const text = typed.replace(/([^\p{L}\p{N}])\s*[^\p{L}\p{N}]$/u, '$1');
  const fields = numericParts(parts);
  const groups: string[] = text.match(/\d+/g) ?? [];
  const field = fields?.[groups.length - 1];
  if (!field || field === fields?.at(-1) || !/\d$/.test(text)) {
    return text;
  }
  const next = parts[parts.indexOf(field) + 1];
  const group = groups.at(-1)!;
  const isFull =
    group.length === (field.type === 'year' ? 4 : 2) ||
    Number(group) > (lastLeadingFigures[field.type] ?? Infinity);
  return isFull && next.type === 'literal' ? text + next.pattern : text;
}

/** The day of one date at the time of another; without the other at midnight. */
export function withTimeOf(day: Date, time?: Date | null): Date {
  const date = new Date(day);
  date.setHours(
    time?.getHours() ?? 0,
    time?.getMinutes() ?? 0,
    time?.getSeconds() ?? 0,
    time?.getMilliseconds() ?? 0,
  );
  return date;
}

/** A typed date keeps the former time of day when its format has none, a typed time its day. */
export function keepUntypedParts(
  typed: Date,
  former: Date | null | undefined,
  parts: readonly OxDatePart[],
): Date {
  if (!former) {
    return typed;
  }
  const hasTime = parts.some(({ type }) => timeTypes.has(type));
  return withTimeOf(hasDateParts(parts) ? typed : former, hasTime ? typed : former);
}

/** The parts of a date text that can be stepped, in the order of the format. */
export function datePartsOf(text: string, parts: readonly OxDatePart[]) {
  const words = [...text.matchAll(/[\p{L}\p{N}]+/gu)];
  return parts
    .filter(({ type }) => type !== 'literal')
    .slice(0, words.length)
    .map(({ type }, index) => {
      const start = words[index].index;
      return { type, start, end: start + words[index][0].length };
    });
}

/** Steps one part of a date up, or down with a negative count. */
export function stepDate(date: Date, type: string, count: number, steps?: OxDateSteps): Date {
  if (type === 'dayperiod') {
    return add(date, { hours: 12 * count });
  }
  const size = steps?.[type as keyof OxDateSteps] ?? 1;
  return add(date, { [`${type}s`]: count * size });
}
