import type { OxDataRow } from '@platform/data/tables/data-row';

/** How many rows are tried to hold on to. */
const mostAnchors = 40;

/**
 * How many places the rows that a user reads have moved, so that the grid can scroll with them; nothing
 * when they are all gone, as after a new search.
 */
export function findShift(
  former: readonly OxDataRow[],
  firstInSight: number,
  placeOf: (row: OxDataRow) => number,
): number | undefined {
  const last = Math.min(firstInSight + mostAnchors, former.length);
  for (let formerPlace = firstInSight; formerPlace < last; formerPlace++) {
    const place = placeOf(former[formerPlace]);
    if (place >= 0) {
      return place - formerPlace;
    }
  }
  return undefined;
}
