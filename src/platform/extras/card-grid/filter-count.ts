import { isMissing } from '@platform/core/utils/types';
import { operatorsWithoutValue } from '@platform/grid/filters/filter-conditions';
import type { OxGridFilter } from '@platform/grid/model/grid-state';

/** How many conditions hide rows. Those on a field that still waits for a value don't. */
export function countFilters(filter: OxGridFilter | undefined): number {
  const parts = filter?.filters ?? [];
  const waiting = new Set<string>();
  for (const part of parts) {
    if (
      !('filters' in part) &&
      !operatorsWithoutValue.includes(part.operator) &&
      isMissing(part.value)
    ) {
      waiting.add(part.field);
    }
  }
  return parts.filter((part) => 'filters' in part || !waiting.has(part.field)).length;
}
