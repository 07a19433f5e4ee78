import { OxCancelObject } from '../activities/cancel-object';

const isoDatePattern = /^\d{4}-\d{2}-\d{2}(T\d{2}:\d{2}:\d{2})?(\.\d+)?([+-]\d{2}:\d{2}|Z)?$/i;
const numericDatePattern = /^(0?[1-9]|[12]\d|3[01])[-/|](0?[1-9]|[12]\d|3[01])[-/|]\d{4}$/;

/** Whether the value is a number; not-a-number counts. */
export function isNumber(value: unknown): value is number {
  return typeof value === 'number';
}

export function isString(value: unknown): value is string {
  return typeof value === 'string';
}

/** Whether the value is an object, lists included. */
export function isObject(value: unknown): value is object {
  return typeof value === 'object' && value !== null;
}

/** Whether the value is a list with entries; an empty list doesn't count. */
export function isArray(value: unknown): value is unknown[] {
  return isObject(value) && Boolean((value as ArrayLike<unknown>).length);
}

export function isEmptyArray(value: unknown): boolean {
  return !Array.isArray(value) || value.length === 0;
}

export function isBoolean(value: unknown): value is boolean {
  return typeof value === 'boolean';
}

/** Whether the value is a date with a valid time. */
export function isDate(value: unknown): value is Date {
  return value instanceof Date && !Number.isNaN(value.getTime());
}

export function isISODate(value: unknown): boolean {
  return isString(value) && isoDatePattern.test(value);
}

/** Whether the value is an ISO date or one of the form "31/12/2024". */
export function isDateString(value: unknown): value is string {
  return isISODate(value) || (isString(value) && numericDatePattern.test(value));
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any
export function isFunction(value: unknown): value is (...values: any[]) => any {
  return typeof value === 'function';
}

export function isCancelObject(value: unknown): value is OxCancelObject {
  return value instanceof OxCancelObject;
}

export function isNullOrUndefined(value: unknown): value is null | undefined {
  return value === null || value === undefined;
}

/** Whether there is no value, or the empty text. */
export function isMissing(value: unknown): value is null | undefined | '' {
  return isNullOrUndefined(value) || value === '';
}

/** Whether the value is missing or its text form is blank. */
export function isNullOrUndefinedOrEmpty(value: unknown): boolean {
  return isNullOrUndefined(value) || String(value).trim() === '';
}

export function isDefined<T>(value: T | undefined): value is T {
  return value !== undefined;
}

export function isInstanceOf<T>(
  value: unknown,
  type: abstract new (...values: never[]) => T,
): value is T {
  return value instanceof type;
}

/** Whether the values are identical, or texts that differ only in case and outer blanks. */
export function equals(first: unknown, second: unknown): boolean {
  return isString(first) && isString(second)
    ? first.trim().toLowerCase() === second.trim().toLowerCase()
    : first === second;
}
