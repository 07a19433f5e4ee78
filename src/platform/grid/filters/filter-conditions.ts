import { convertToDate } from '@platform/core/utils/conversions';
import { holdsDates } from '../columns/column-setup';
import type { OxGridColumn } from '../model/grid-column';
import type { OxGridCondition, OxGridFilter, OxGridOperator } from '../model/grid-state';

type FilterPart = OxGridFilter['filters'][number];

/** What these ask needs no value. */
export const operatorsWithoutValue: readonly OxGridOperator[] = [
  'isnull',
  'isnotnull',
  'isempty',
  'isnotempty',
];

/** The conditions on a field, wherever they stand in a filter. */
export function conditionsOf(filter: OxGridFilter | undefined, field: string): OxGridCondition[] {
  return (filter?.filters ?? []).flatMap((part) => {
    if ('filters' in part) {
      return conditionsOf(part, field);
    }
    return part.field === field ? [part] : [];
  });
}

/** The filter with other conditions on a field; what it says of other fields stays as it is. */
export function replaceConditions(
  filter: OxGridFilter | undefined,
  field: string,
  conditions: readonly FilterPart[],
): OxGridFilter {
  const others = withoutField(filter ?? { logic: 'and', filters: [] }, field);
  if (others.logic === 'and' || !conditions.length) {
    return { ...others, filters: [...others.filters, ...conditions] };
  }
  // Rows have to pass both.
  return { logic: 'and', filters: [...(others.filters.length ? [others] : []), ...conditions] };
}

/** A filter that was stored, with dates for the texts that storing made of them. */
export function readStoredFilter(
  filter: OxGridFilter,
  columns: readonly OxGridColumn[],
): OxGridFilter {
  const filters = filter.filters.map((part) => {
    if ('filters' in part) {
      return readStoredFilter(part, columns);
    }
    const { field, value } = part;
    const isDate = columns.some((column) => column.field === field && holdsDates(column));
    return isDate ? { ...part, value: convertToDate(value, value) } : part;
  });
  return { ...filter, filters };
}

function withoutField({ logic, filters }: OxGridFilter, field: string): OxGridFilter {
  const others = filters
    .map((part) => ('filters' in part ? withoutField(part, field) : part))
    .filter((part) => ('filters' in part ? part.filters.length : part.field !== field));
  return { logic, filters: others };
}
