import type { searchOperators } from '../company/searches.ts';
import { ServerError, toJson } from '../protocol.ts';
import { wordPattern, wordsOf } from './words.ts';

export type OperatorName = keyof typeof searchOperators;

/** What values are compared and sorted by. */
export type Key = string | number | bigint;

type KeyTest = (key: Key) => boolean;

/** How the values of some types of fields are compared. */
export interface FieldKind {
  operators: OperatorName[];
  keyOf(value: unknown): Key;
  /** Compares with the text of a criterion; undefined when that holds no value. */
  createTest(operator: OperatorName, text: string, isWhole: boolean): KeyTest | undefined;
}

const separator = ' - ';
const day = 86_400_000;

function within(from?: Key, to?: Key): KeyTest {
  return (key) => (from === undefined || key >= from) && (to === undefined || key <= to);
}

const words: FieldKind = {
  operators: ['Equals', 'DoesNotEqual', 'Contains', 'Between', 'HasNoValue'],
  keyOf: (value) => wordsOf(String(value)),
  createTest(operator, text, isWhole) {
    if (!text) return undefined;
    if (operator === 'Between') {
      const [from = '', to] = text.split(separator).map(wordsOf);
      // "A - C" also finds Castell.
      return within(from, to && `${to.trimEnd()}\uffff`);
    }
    if (operator === 'Equals' && isWhole) return within(wordsOf(text), wordsOf(text));
    const pattern = wordPattern(operator === 'Contains' ? `*${text}*` : text);
    return (key) => pattern.test(key as string);
  },
};

const numbers: FieldKind = {
  operators: [
    'Equals',
    'DoesNotEqual',
    'GreaterThanOrEqualTo',
    'LessThanOrEqualTo',
    'Between',
    'HasNoValue',
  ],
  // A decimal number with many digits is an object that only JSON can write.
  keyOf: (value) => (typeof value === 'object' ? Number(toJson(value)) : (value as Key)),
  createTest(operator, text) {
    if (!text) return undefined;
    const [start, end] = text.split(separator).map(readNumber);
    if (operator === 'Between') return within(start, end);
    return within(
      operator === 'LessThanOrEqualTo' ? undefined : start,
      operator === 'GreaterThanOrEqualTo' ? undefined : start,
    );
  },
};

function readNumber(text: string): Key | undefined {
  if (!text) return undefined;
  if (/^-?\d+$/.test(text)) return BigInt(text);
  if (!Number.isFinite(Number(text))) throw new ServerError(`"${text}" is no number.`);
  return Number(text);
}

/** Points in time. Dates without a time, which stand for noon, count in whole days. */
function datesIn(unit: number): FieldKind {
  return {
    operators: [
      'Equals',
      'DoesNotEqual',
      'Before',
      'After',
      'Between',
      ...relativeDates,
      'HasNoValue',
    ],
    keyOf: (value) => (value as Date).getTime(),
    createTest(operator, text) {
      const [start, end] = readDates(operator, text);
      if (start === undefined && end === undefined) return undefined;
      if (operator === 'Between') {
        // Where both ends are the first moments of days, the last day counts whole.
        const isDay = (end! - start!) % day === 0;
        return within(start, isDay ? end! + unit - 1 : end);
      }
      if (relativeDates.includes(operator)) return within(start, end);
      // A picked day is sent as its first moment.
      if (operator === 'Before') return within(undefined, start! - 1);
      if (operator === 'After') return within(start! + unit);
      return within(start, start! + day - 1);
    },
  };
}

const relativeDates: OperatorName[] = [
  'Today',
  'Yesterday',
  'LastSevenDays',
  'LastThirtyDays',
  'Month',
  'Year',
];

/** Reads one date or, for a range, two; there may be none, and Between may lack one. */
function readDates(operator: OperatorName, text: string): (number | undefined)[] {
  const parts = text.split(separator);
  const dates = parts.map(readDate);
  const isRange = operator === 'Between' || relativeDates.includes(operator);
  const count = dates.filter((date) => date !== undefined).length;
  const fits = isRange
    ? count === 2 || (operator === 'Between' && count === 1)
    : text === separator || (parts.length === 1 && count === 1);
  if (fits && parts.every((part, index) => !part || dates[index] !== undefined)) return dates;
  const example = '2025-03-04T23:00:00.000Z';
  const expected = isRange ? `${example}${separator}${example}` : example;
  throw new ServerError(
    `${operator} can't read the date "${text}". It must look like "${expected}".`,
  );
}

/** Only the form that doesn't follow a language: the one in which JavaScript writes dates. */
function readDate(text: string): number | undefined {
  const date = new Date(text);
  const isValid = !Number.isNaN(date.getTime()) && date.toISOString() === text;
  return isValid ? date.getTime() : undefined;
}

/** Kinds by the names of the fields' types. */
export const fieldKinds: Record<string, FieldKind> = {
  String: words,
  Object: words,
  Guid: { ...words, operators: ['Equals', 'HasNoValue'] },
  Boolean: { ...words, operators: ['Equals', 'HasNoValue'] },
  Int16: numbers,
  Int32: numbers,
  Int64: numbers,
  Double: numbers,
  Decimal: numbers,
  BigDecimal: numbers,
  Date: datesIn(day),
  DateTime: datesIn(1),
};
