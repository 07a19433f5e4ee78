import { isUnsafeKey } from '../objects/copy-properties';
import { isNullOrUndefinedOrEmpty, isObject } from './types';

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Fields = Record<string, any>;

/** The value at a dotted path, or the default when any part of the path is missing. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export function getObjectProperty<T = any>(
  record: object | null | undefined,
  path: string | null | undefined,
  defaultValue?: T,
  separator = '.',
): T | undefined {
  if (!record || isNullOrUndefinedOrEmpty(path)) {
    return defaultValue;
  }
  let value: unknown = record;
  for (const part of path!.split(separator)) {
    if (!isObject(value) || !Object.hasOwn(value, part)) {
      return defaultValue;
    }
    value = (value as Fields)[part];
  }
  return value as T;
}

/**
 * Sets the value at a dotted path, creating the records on the way, and returns the record that
 * holds the last key. With `overwrite` false, lists and records are extended instead of replaced.
 */
export function setObjectProperty(
  record: object | null | undefined,
  path: string,
  value: unknown,
  overwrite?: boolean,
  separator = '.',
): Fields {
  const parts = path.split(separator);
  const lastPart = parts.pop()!;
  let holder: Fields = record ?? {};
  if ([...parts, lastPart].some(isUnsafeKey)) {
    return holder;
  }
  for (const part of parts) {
    if (!isObject(holder[part])) {
      holder[part] = {};
    }
    holder = holder[part];
  }
  const present = holder[lastPart];
  if (overwrite === false && Array.isArray(present) && Array.isArray(value)) {
    present.push(...value);
  } else if (
    overwrite === false &&
    isObject(present) &&
    !Array.isArray(present) &&
    isObject(value)
  ) {
    Object.assign(present, value);
  } else {
    holder[lastPart] = value;
  }
  return holder;
}

/** Nested empty records, one level a key. */
export function nestedObjectFromArray(keys: readonly string[]): Fields {
  return keys.reduceRight<Fields>((inner, key) => ({ [key]: inner }), {});
}

/** Each member of an enumeration once, by its name. */
export function getEnumValues<T extends object>(
  enumeration: T,
): { name: string; value: T[keyof T] }[] {
  // Numbered enumerations also hold an entry from each number back to its name.
  return Object.entries(enumeration)
    .filter(([name]) => Number.isNaN(Number(name)))
    .map(([name, value]) => ({ name, value }));
}

/** Counts the record's `stateInvalidator` up, so that its users see a change. */
export function invalidateStateNum(record?: Fields | null): Fields {
  const changed = record ?? {};
  changed['stateInvalidator'] = (changed['stateInvalidator'] ?? 0) + 1;
  return changed;
}
