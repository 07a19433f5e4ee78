import { isSameValue } from '../base/same-value';
import type { OxDropdownColumn } from './choice-model';

export type OxEntryRecord = Record<string, unknown>;

function isRecord(entry: unknown): entry is OxEntryRecord {
  return typeof entry === 'object' && entry !== null && !(entry instanceof Date);
}

/** The text of an entry, or of a value that is a whole entry. */
export function textOfEntry(entry: unknown, textField: string | undefined): string {
  const text = isRecord(entry) && textField ? entry[textField] : entry;
  return text === null || text === undefined || isRecord(text) ? '' : String(text);
}

/** The part of an entry that tells it from the others. */
export function keyOfEntry(entry: unknown, valueField: string | undefined): unknown {
  return isRecord(entry) && valueField ? entry[valueField] : entry;
}

/** The index of the entry that a value, primitive or whole entry, stands for; -1 without one. */
export function indexOfValue(
  entries: readonly unknown[],
  value: unknown,
  valueField: string | undefined,
): number {
  const key = keyOfEntry(value, valueField);
  if (key === undefined) {
    return -1;
  }
  return entries.findIndex((entry) => isSameValue(keyOfEntry(entry, valueField), key));
}

/** The record that shows the captions above the entries. */
export function createHeaderEntry(columns: readonly OxDropdownColumn[]): OxEntryRecord {
  const captions = columns.map(({ field, caption }) => [field, caption || field]);
  return { ...Object.fromEntries(captions), _isHeader: true };
}

/** The entries with their texts looked up; records get theirs from the string of their `resourceId`. */
export function translateEntries(
  entries: readonly unknown[],
  textField: string | undefined,
  getString: (id: string) => string,
): readonly unknown[] {
  return entries.map((entry) => {
    if (typeof entry === 'string') {
      return getString(entry);
    }
    if (textField && isRecord(entry) && entry['resourceId']) {
      entry[textField] = getString(String(entry['resourceId']));
    }
    return entry;
  });
}
