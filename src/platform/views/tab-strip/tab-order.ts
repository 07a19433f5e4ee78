import { moveInArray, sortByProps } from '@platform/core/utils/lists';
import type { OxTabMoveEvent, OxTabStripItem } from './tab-strip-model';

/** Moves a tab to the place of another; nothing when either is missing or both are one. */
export function moveTab(
  tabs: readonly OxTabStripItem[],
  sourceItem: OxTabStripItem,
  targetItem: OxTabStripItem,
): OxTabMoveEvent | undefined {
  const data = [...tabs];
  const sourceIndex = data.indexOf(sourceItem);
  const targetIndex = data.indexOf(targetItem);
  if (sourceIndex < 0 || targetIndex < 0 || sourceIndex === targetIndex) {
    return undefined;
  }
  data.forEach((tab, index) => (tab.originalTabIndex ??= index));
  moveInArray(data, sourceIndex, targetIndex);
  data.forEach((tab, index) => (tab.tabIndex = index));
  return { sourceIndex, sourceItem, targetIndex, targetItem, data };
}

/** The tabs in the order before the first move. */
export function originalOrder(tabs: readonly OxTabStripItem[]): OxTabStripItem[] {
  return sortByProps([...tabs], ['originalTabIndex']);
}

/** Makes the order of the list the one that counts, and forgets the earlier one. */
export function settleOrder(tabs: readonly OxTabStripItem[]): void {
  tabs.forEach((tab, index) => {
    delete tab.originalTabIndex;
    tab.tabIndex = index;
  });
}
