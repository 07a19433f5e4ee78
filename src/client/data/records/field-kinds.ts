import { sentText } from '@client/data/conversions/date-text';
import { createGen } from '@client/data/conversions/record-lists';
import { KeyValueList } from '@client/data/key-value-list';
import type { ExactNumber } from '@client/data/server/json';

/** How a record takes one field from the source that it is built from. */
export interface FieldKind<Value, Source = Value> {
  /** Whether the field is sent as the server's date text. */
  readonly isDate?: boolean;
  /** The field's value for the source's member, which may be missing. */
  read(member: unknown, owner: object): Value;
  /** Never set: carries the type that a source may hold. */
  readonly sourceType?: Source;
}

// The kinds of a table differ; each field's own types are inferred from its entry.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type FieldTable = Readonly<Record<string, FieldKind<any, any>>>;

/** Builds a record from a parsed answer, or from a plain object that a caller fills in. */
export type RecordType<Fields, Source> = new (source?: Source | null) => Fields;

/** A date is a text once its record has been prepared for sending. */
export type RecordDate = Date | string;

const asSent = { read: (member: unknown) => member };

/** A value taken as the server sent it; unset when it sent none. */
export function plain<Value>(): FieldKind<Value | undefined> {
  return asSent as FieldKind<Value | undefined>;
}

export const id = plain<string>();
/** A text that looks like a date has arrived as one, and becomes a text again, to be shown and sent so. */
export const text: FieldKind<string | undefined> = {
  read: (member) => (member instanceof Date ? sentText(member) : member) as string | undefined,
};
export const whole = plain<number>();
export const decimal = plain<number>();
export const flag = plain<boolean>();

/** A number of up to 64 bits or 28 digits, which keeps them all. */
export const exact = plain<number | ExactNumber>();

/** Content that only the server understands; it is passed on without being read. */
export const value = plain<unknown>();

/** Foreign content whose shape its readers know. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export const content = plain<any>();

/** A date that is sent as the server's date text. */
export const date: FieldKind<RecordDate | undefined> = { ...plain<RecordDate>(), isDate: true };

/** A date that is sent in whatever form the record holds. */
export const unconvertedDate = plain<RecordDate>();

/** One nested record, never absent. */
export function nested<Fields, Source>(
  type: RecordType<Fields, Source>,
): FieldKind<Fields, Source> {
  return { read: (member) => new type(member as Source | null | undefined) };
}

/** A list of records; empty when the source has none. */
export function listOf<Fields, Source>(
  type: RecordType<Fields, Source>,
): FieldKind<Fields[], readonly (Source | null)[]> {
  return { read: (member) => createGen(member as Source[] | undefined, type) };
}

/** A list of records of the type that holds it; the type narrows the field's own type. */
export const listOfOwnType: FieldKind<unknown[], readonly (object | null)[]> = {
  read: (member, owner) =>
    createGen(member as object[] | undefined, owner.constructor as RecordType<unknown, object>),
};

/** A copy of a list of plain values; empty when the source has none. */
export function valuesOf<Value>(): FieldKind<Value[], readonly Value[]> {
  return { read: (member) => [...((member as Value[] | null | undefined) ?? [])] };
}

/** A map, which travels as a list of keys and values. */
export const keyValues: FieldKind<KeyValueList, readonly object[]> = {
  read: (member) => KeyValueList.create(member as KeyValueList | undefined),
};
