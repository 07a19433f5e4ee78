import type { OxDataRow } from '@platform/data/tables/data-row';

/** Whether a page of input fields leaves its user nothing to enter, and is to be passed over. */
export function isPageSkipped(page: OxDataRow, inputs: readonly OxDataRow[]): boolean {
  if (!page['SkipPageNoInputs']) {
    return false;
  }
  const own = inputs.filter((input) => input['PageSeq'] === page['PageSeq']);
  const isClosed =
    own.every((input) => input['ReadOnly']) || own.every((input) => input['Invisible']);
  return !!page['ReadOnly'] || (own.length > 0 && isClosed);
}

/**
 * The page to show when another one is asked for: that page or the next one in the same direction that
 * isn't skipped. Behind the last such page it is the one before; without any, the present page stays.
 */
export function findPage(
  pages: readonly OxDataRow[],
  inputs: readonly OxDataRow[],
  wanted: number,
  present: number,
): number {
  const isOpen = (index: number) => !isPageSkipped(pages[index], inputs);
  const step = wanted < present ? -1 : 1;
  for (let index = wanted; index >= 0 && index < pages.length; index += step) {
    if (isOpen(index)) {
      return index;
    }
  }
  for (let index = wanted - 1; index > present; index--) {
    if (isOpen(index)) {
      return index;
    }
  }
  return present;
}
