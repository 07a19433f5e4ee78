import { alphaSort } from '@platform/components/selection-list/selected-items';
import type { OxSelectionListItem } from '@platform/components/selection-list/selection-list-model';

/** The columns as the user finds them: those that are shown, then the others by name. */
export function arrangeItems(items: readonly OxSelectionListItem[]): OxSelectionListItem[] {
  const shown = items.filter(({ selected }) => selected === true);
  return [...shown, ...alphaSort(items.filter(({ selected }) => selected === false))];
}

/** New items that are on or off as the defaults say, those that are on first, in their order. */
export function resetItems(
  items: readonly OxSelectionListItem[],
  defaults: readonly OxSelectionListItem[],
): OxSelectionListItem[] {
  const shownIds = defaults.filter(({ selected }) => selected).map(({ id }) => id);
  const placeOf = ({ id }: OxSelectionListItem) => {
    const place = shownIds.indexOf(id);
    return place < 0 ? shownIds.length : place;
  };
  return items
    .map((item) => ({ ...item, selected: shownIds.includes(item.id) }))
    .sort((one, other) => placeOf(one) - placeOf(other));
}
