import { isMissing } from '@platform/core/utils/types';
import { BoolUtils } from '@client/data/conversions/bool-utils';
import { tryParse } from '@client/data/conversions/json';

/** The value of a preference as the server keeps it: nearly always a text. */
export type StoredPreference = string | number | boolean | null | undefined;

/** How one user preference is kept: its key, and the way between the stored text and the value. */
export interface Preference<T> {
  readonly key: string;
  /** The value; the fallback, or else the table's own, stands for a missing or unreadable one. */
  read(stored: StoredPreference, fallback?: T): T;
  /**
   * The text to store. Give the text stored so far as well: a value that nobody changed goes back
   * exactly as it was, and an object keeps the members that the caller does not know.
   */
  write(value: T, stored?: StoredPreference): StoredPreference;
}

interface Form<T> {
  /** Nothing for a text that holds no value. */
  parse(text: string): T | undefined;
  format(value: T, stored: StoredPreference): StoredPreference;
}

function preference<T>(key: string, ownFallback: T, form: Form<T>): Preference<T> {
  const parse = (stored: StoredPreference): T | undefined =>
    isMissing(stored) ? undefined : form.parse(String(stored));
  return {
    key,
    // A copy, since callers change what they read.
    read: (stored, fallback = ownFallback) => parse(stored) ?? structuredClone(fallback),
    write(value, stored) {
      const before = parse(stored);
      return before !== undefined && isSame(value, before) ? stored : form.format(value, stored);
    },
  };
}

/** A word or a text, kept as it stands. */
export function textPreference<T extends string>(key: string, fallback: T): Preference<T> {
  return preference(key, fallback, { parse: (text) => text as T, format: (value) => value });
}

/** Yes or no, kept as "true" or "false". */
export function flagPreference(key: string, fallback = false): Preference<boolean> {
  return preference(key, fallback, {
    parse: (text) => BoolUtils.convertToBool(text),
    format: String,
  });
}

/** A whole number, kept in decimal. */
export function numberPreference(
  key: string,
  fallback: number,
  format: (value: number) => StoredPreference = String,
): Preference<number> {
  return preference(key, fallback, {
    parse(text) {
      const number = Number.parseInt(text, 10);
      return Number.isNaN(number) ? undefined : number;
    },
    format,
  });
}

/** Any value kept as JSON text. */
export function jsonPreference<T>(key: string, fallback: T): Preference<T> {
  return preference(key, fallback, {
    parse: (text) => tryParse<T>(text) || undefined,
    format: (value) => JSON.stringify(value),
  });
}

/** A list kept as JSON text, whose empty entries don't count; without others it counts as missing. */
export function listPreference<T>(
  key: string,
  fallback: readonly T[] = [],
): Preference<readonly T[]> {
  return preference(key, fallback, {
    parse(text) {
      const list = tryParse<(T | null)[]>(text);
      const entries = Array.isArray(list) ? list.filter((entry) => entry !== null) : [];
      return entries.length ? entries : undefined;
    },
    format: (value) => JSON.stringify(value),
  });
}

/**
 * An object kept as JSON text. A missing member reads as its default; the others read as they stand,
 * and those that the written value lacks survive.
 */
export function recordPreference<T extends object>(key: string, defaults: T): Preference<T> {
  return preference(key, defaults, {
    parse(text) {
      const record = parseRecord(text);
      if (!record) {
        return undefined;
      }
      const known = Object.entries(defaults).map(([name, own]) => [
        name,
        readMember(record[name], own),
      ]);
      return { ...record, ...Object.fromEntries(known) } as T;
    },
    format: (value, stored) => JSON.stringify({ ...parseRecord(String(stored)), ...value }),
  });
}

function parseRecord(text: string): Record<string, unknown> | undefined {
  const record = tryParse(text);
  return typeof record === 'object' && record !== null && !Array.isArray(record)
    ? (record as Record<string, unknown>)
    : undefined;
}

function readMember(value: unknown, own: unknown): unknown {
  if (value === undefined || value === null) {
    return own;
  }
  switch (typeof own) {
    case 'boolean':
      return BoolUtils.convertToBool(value) ?? own;
    case 'number':
      return Number.isFinite(Number(value)) ? Number(value) : own;
    default:
      return value;
  }
}

/** Compares a written value with the one read before; a record may hold only some members. */
function isSame(value: unknown, before: unknown): boolean {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) {
    return JSON.stringify(value) === JSON.stringify(before);
  }
  const members = before as Record<string, unknown>;
  return Object.entries(value).every(
    ([name, member]) => JSON.stringify(member) === JSON.stringify(members[name]),
  );
}
