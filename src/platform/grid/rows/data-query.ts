import { isSameValue } from '@platform/components/base/same-value';
import { sortRows } from '@platform/data/criteria/criteria-sort';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type {
  OxGridDataState,
  OxGridGroup,
  OxGridGrouping,
  OxGridPage,
  OxGridSort,
} from '../model/grid-state';
import { readField } from './read-field';
import { createRowTest } from './row-filter';
import type { OxValueReader } from './row-filter';

/**
 * The rows that a state asks for: those that pass its filter, in its order, cut to its page. The given
 * list itself when nothing is asked for. `read` gives values as they are to be compared.
 */
export function process(
  rows: OxDataRow[],
  { skip = 0, take, sort, group, filter }: OxGridDataState,
  read: OxValueReader = readField,
): OxGridPage {
  let data = rows;
  if (filter?.filters.length) {
    data = data.filter(createRowTest(filter, read));
  }
  // Each group is made of neighbours, so that pages cut groups and not the order.
  const groupSort = group?.map(({ field, dir = 'asc' }) => ({ field, dir }) as const) ?? [];
  data = sortBy(data, [...groupSort, ...(sort ?? [])], read);
  const total = data.length;
  if (skip || take) {
    data = data.slice(skip, take ? skip + take : undefined);
  }
  return { data, total };
}

/** The rows, which must be in the order of the groupings, as nested groups. */
export function groupRows(
  rows: readonly OxDataRow[],
  [grouping, ...further]: readonly OxGridGrouping[],
  read: OxValueReader = readField,
): (OxDataRow | OxGridGroup)[] {
  if (!grouping) {
    return [...rows];
  }
  const { field } = grouping;
  const groups: { value: unknown; rows: OxDataRow[] }[] = [];
  for (const row of rows) {
    const value = read(row, field);
    const last = groups.at(-1);
    if (last && isSameValue(last.value ?? null, value ?? null)) {
      last.rows.push(row);
    } else {
      groups.push({ value, rows: [row] });
    }
  }
  return groups.map((group) => ({
    field,
    value: group.value,
    items: groupRows(group.rows, further, read),
    rows: group.rows,
  }));
}

function sortBy(rows: OxDataRow[], sort: readonly OxGridSort[], read: OxValueReader): OxDataRow[] {
  const keys = sort
    .filter(({ dir }) => dir)
    .map(({ field, dir }) => ({
      read: (row: OxDataRow) => read(row, field),
      descending: dir === 'desc',
    }));
  return keys.length ? sortRows(rows, keys) : rows;
}
