/** A list whose records are told apart by the member named in `key`; "Id" when it names none. */
export type RecordList<T> = readonly T[] & { readonly key?: string };

/** Builds one record of the type from each raw element; an empty list when there are none. */
export function createGen<Raw, T>(
  raw: readonly Raw[] | null | undefined,
  type: new (raw: Raw) => T,
): T[] {
  return (raw ?? []).map((element) => new type(element));
}

/** The first record whose key is set and equals the id, without type conversion. */
export function getItemById<T>(list: RecordList<T>, id: unknown): T | null {
  return list.find((item) => hasKey(item, list.key ?? 'Id', id)) ?? null;
}

/** The first record whose name is set and equals the name. */
export function getItemByName<T>(list: readonly T[], name: unknown): T | null {
  return list.find((item) => hasKey(item, 'Name', name)) ?? null;
}

/** Puts the record in the place of the one with the same key, or at the end. */
export function addOrReplace<T>(list: T[] & RecordList<T>, element: T): void {
  const found = getItemById(list, memberOf(element, list.key ?? 'Id'));
  if (found === null) {
    list.push(element);
  } else {
    list[list.indexOf(found)] = element;
  }
}

/** Whether the list exists and holds a record. */
export function safeAny<T>(list: readonly T[] | null | undefined): list is readonly [T, ...T[]] {
  return !!list && list.length > 0;
}

/** Removes the record with the id; false when there is none. */
export function safeRemove<T>(list: T[] & RecordList<T>, id: unknown): boolean {
  const found = getItemById(list, id);
  if (found === null) {
    return false;
  }
  list.splice(list.indexOf(found), 1);
  return true;
}

/** Results of the `validate` operations of the records that have one, in list order. */
export function validate(list: readonly unknown[]): unknown[] {
  return list
    .filter((item) => typeof memberOf(item, 'validate') === 'function')
    .map((item) => (item as { validate(): unknown }).validate());
}

function hasKey(item: unknown, member: string, value: unknown): boolean {
  const key = memberOf(item, member);
  return Boolean(key) && key === value;
}

function memberOf(item: unknown, member: string): unknown {
  return (item as Record<string, unknown> | null | undefined)?.[member];
}
