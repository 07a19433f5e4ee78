import { isObject } from '@platform/core/utils/types';
import { OxSelectionListSort } from './selection-list-model';
import type { OxSelectionListItem } from './selection-list-model';

/** Whether the item counts as selected; a required one always does. */
export function isChosen({ selected, required }: OxSelectionListItem): boolean {
  return !!selected || !!required;
}

export function alphaSort(items: OxSelectionListItem[]): OxSelectionListItem[] {
  return items.sort((one, other) => (one.text ?? '').localeCompare(other.text ?? ''));
}

/** Sorts the list in place; without an order it stays as it is. */
export function sortItems(
  items: OxSelectionListItem[],
  order: OxSelectionListSort | undefined,
): OxSelectionListItem[] {
  switch (order) {
    case OxSelectionListSort.Alpha:
      return alphaSort(items);
    case OxSelectionListSort.Selected:
      return items.sort((one, other) => Number(isChosen(other)) - Number(isChosen(one)));
    case OxSelectionListSort.UnSelected:
      return items.sort((one, other) => Number(isChosen(one)) - Number(isChosen(other)));
    default:
      return items;
  }
}

/** The items that a value names: by a list of items or ids, by one of them, or by joined ids. */
export function itemsOfValue(
  value: unknown,
  items: readonly OxSelectionListItem[],
  delimiter: string | undefined,
): OxSelectionListItem[] {
  const isJoined = typeof value === 'string' && !!delimiter;
  return entriesOfValue(value, delimiter)
    .map(idOf)
    .map((id) => items.find((item) => (isJoined ? String(item.id) : item.id) === id))
    .filter((item) => item !== undefined);
}

/** The items or ids of a value, which may be one text of joined ids. */
export function entriesOfValue(value: unknown, delimiter: string | undefined): unknown[] {
  return typeof value === 'string' && delimiter
    ? value.split(delimiter).filter(Boolean)
    : [value ?? []].flat();
}

/** The id that an entry of a value stands for. */
export function idOf(entry: unknown): unknown {
  return isObject(entry) ? (entry as OxSelectionListItem).id : entry;
}
