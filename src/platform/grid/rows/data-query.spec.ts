/*
 * Runs `process` and `groupRows` over four fixed rows and mostly compares ids, so an expected list
 * tells both which rows pass and in what order. The cases share `rows`, whose ids ascend, so `[1,
 * 2, 3, 4]` means that nothing was dropped or moved. `where` wraps one condition as a whole
 * filter, which other filters can nest.
 */
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridDataState, OxGridFilter, OxGridOperator } from '../model/grid-state';
import { groupRows, process } from './data-query';

const rows: OxDataRow[] = [
  { id: 1, name: 'émile', size: 10, day: '2024-03-05', owner: { city: 'Rome' } },
  { id: 2, name: 'Zoe', size: null, day: '5/1/2024', owner: { city: 'Bern' } },
  { id: 3, name: 'adam', size: 9, day: '', owner: null },
  { id: 4, name: 'Émile', size: 100, day: '2023-12-31', owner: { city: 'Bern' } },
];
/**
 * Keyed by the exact `day` texts of the rows. The empty text of row 3 has no entry and so reads as
 * undefined. Months count from 0, which makes '5/1/2024' the fifth of January.
 */
const days: Record<string, Date> = {
  '2024-03-05': new Date(2024, 2, 5),
  '5/1/2024': new Date(2024, 0, 5),
  '2023-12-31': new Date(2023, 11, 31),
};
const idsOf = (state: OxGridDataState, read?: Parameters<typeof process>[2]) =>
  process(rows, state, read).data.map((row) => row['id']);
const where = (field: string, operator: OxGridOperator, value?: unknown): OxGridFilter => ({
  logic: 'and',
  filters: [{ field, operator, value }],
});

describe('process', () => {
  it.each<[string, OxGridDataState, number[]]>([
    ['texts by the language', { sort: [{ field: 'name', dir: 'asc' }] }, [3, 1, 4, 2]],
    ['numbers by value, blanks first', { sort: [{ field: 'size', dir: 'asc' }] }, [2, 3, 1, 4]],
    [
      'by a second field where the first is equal',
      {
        sort: [
          { field: 'owner.city', dir: 'desc' },
          { field: 'id', dir: 'desc' },
        ],
      },
      [1, 4, 2, 3],
    ],
    ['nothing without a direction', { sort: [{ field: 'name' }] }, [1, 2, 3, 4]],
    [
      'by groups first',
      { group: [{ field: 'owner.city' }], sort: [{ field: 'id', dir: 'desc' }] },
      [3, 4, 2, 1],
    ],
  ])('sorts %s', (_, state, expected) => {
    expect(idsOf(state)).toEqual(expected);
  });

  it('compares dates as dates where rows hold texts', () => {
    const read = (row: OxDataRow, field: string) =>
      field === 'day' ? days[row['day'] as string] : row[field];
    // Compared as texts, '2024-03-05' would come before '5/1/2024' and give 3, 4, 1, 2.
    expect(idsOf({ sort: [{ field: 'day', dir: 'asc' }] }, read)).toEqual([3, 4, 2, 1]);
    expect(idsOf({ filter: where('day', 'gte', new Date(2024, 0, 5)) }, read)).toEqual([1, 2]);
    // The two dates are separate objects, so `eq` has to compare their time and not their
    // identity.
    expect(idsOf({ filter: where('day', 'eq', new Date(2024, 0, 5)) }, read)).toEqual([2]);
  });

  // A null size passes `neq` 10 but not `lt` 100. The empty `or` lets all rows through because
  // `process` skips a filter without conditions.
  it.each<[OxGridFilter, number[]]>([
    [where('name', 'eq', 'ÉMILE'), [1, 4]],
    [where('name', 'contains', 'MIL'), [1, 4]],
    [where('name', 'doesnotcontain', 'm'), [2]],
    [where('name', 'startswith', 'z'), [2]],
    [where('size', 'neq', 10), [2, 3, 4]],
    [where('size', 'lt', 100), [1, 3]],
    [where('size', 'isnull'), [2]],
    [where('owner.city', 'isnotnull'), [1, 2, 4]],
    [where('day', 'isempty'), [3]],
    [{ logic: 'or', filters: [] }, [1, 2, 3, 4]],
    [{ logic: 'or', filters: [where('id', 'eq', 1), where('id', 'eq', 3)] }, [1, 3]],
    [{ logic: 'and', filters: [where('id', 'gt', 1), where('id', 'lte', 3)] }, [2, 3]],
  ])('filters by %j', (filter, expected) => {
    expect(idsOf({ filter })).toEqual(expected);
  });

  it('cuts a page out of what the filter leaves, and tells how much that is', () => {
    const state = { filter: where('id', 'gt', 1), skip: 1, take: 1 };
    // Rows 2, 3 and 4 pass; skipping one and taking one leaves row 3, while `total` is counted
    // before the cut.
    expect(process(rows, state)).toEqual({ data: [rows[2]], total: 3 });
    // A `take` of 0 sets no limit, and with nothing else asked for the very same list comes back.
    expect(process(rows, { take: 0 }).data).toBe(rows);
  });

  it('nests groups', () => {
    const grouping = [{ field: 'owner.city' }, { field: 'id' }];
    // `groupRows` joins only neighbours, so `process` must first sort by the same grouping.
    const groups = groupRows(process(rows, { group: grouping }).data, grouping);
    expect(groups.map((group) => [group['value'], group['items'].length])).toEqual([
      [undefined, 1],
      ['Bern', 2],
      ['Rome', 1],
    ]);
    expect(groups[1]['items'][1]).toMatchObject({ value: 4, rows: [rows[3]] });
  });
});
