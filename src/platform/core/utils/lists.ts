// The entries are records of any type, read by the names of their fields.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Entry = any;

/** Swaps two entries in place; indexes outside the list change nothing. */
export function swapInArray<T>(list: T[], first: number, second: number): T[] {
  if (isPosition(list, first) && isPosition(list, second)) {
    [list[first], list[second]] = [list[second], list[first]];
  }
  return list;
}

/** Moves an entry in place; positions beyond the end count as the last one. */
export function moveInArray<T>(list: T[], source: number, target: number): T[] {
  const last = list.length - 1;
  if (last > 0 && source >= 0 && target >= 0 && source !== target) {
    const [entry] = list.splice(Math.min(source, last), 1);
    list.splice(Math.min(target, last), 0, entry);
  }
  return list;
}

/** New shallow copies of the entries. */
export function cloneObjectArray<T extends object>(list: readonly T[] | null | undefined): T[] {
  return (list ?? []).map((entry) => ({ ...entry }));
}

export function compareTwoItems(first: Entry, second: Entry, property: string): number {
  return compare(first?.[property], second?.[property]);
}

/** Sorts the list in place by one property. */
export function sort<T>(list: T[], property: string): T[] {
  return list.sort((first, second) => compareTwoItems(first, second, property));
}

/** Sorts the list in place by the first property in which two entries differ. */
export function sortByProps<T>(list: T[], properties: readonly string[]): T[] {
  return sortByUserProps(
    list,
    properties.length,
    (entry, index) => (entry as Entry)?.[properties[index]],
  );
}

/** Sorts the list in place by the values that the getter gives for the indexes below `count`. */
export function sortByUserProps<T>(
  list: T[],
  count: number,
  getter: (entry: T, index: number) => unknown,
): T[] {
  return list.sort((first, second) => {
    let order = 0;
    for (let index = 0; index < count && order === 0; index++) {
      order = compare(getter(first, index), getter(second, index));
    }
    return order;
  });
}

function compare(first: Entry, second: Entry): number {
  if (first > second) {
    return 1;
  }
  return first < second ? -1 : 0;
}

function isPosition(list: readonly unknown[], index: number): boolean {
  return Number.isInteger(index) && index >= 0 && index < list.length;
}
