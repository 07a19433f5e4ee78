/*
 * Checks the filter from outside, by running criteria over small rows and looking at what comes
 * back. A table covers single decisions through matches; the separate tests keep one filter over
 * several runs, to show what is read anew, what is remembered and how rows are ordered.
 */
import type { OxDataRow } from '../tables/data-row';
import { OxCriteriaBuilder } from './criteria-items';
import type { OxCriteriaElement } from './criteria-items';
import { OxDataFilter } from './data-filter';

const { eq, gt, contains, starts, and, or, fn } = OxCriteriaBuilder;

/**
 * Uses a new filter for each case, so no variables, errors or sort carry over. With a single row,
 * a length of 1 means that it matched.
 */
function matches(criteria: string | OxCriteriaElement, row: OxDataRow): boolean {
  const filter = new OxDataFilter();
  filter.set(criteria);
  return filter.execute([row]).length === 1;
}

describe('OxDataFilter', () => {
  // Texts pass through the parser, built elements skip it. Some cases differ by one detail: a null
  // cell "is null" but a missing one is not, and a callback must return true, as 1 does not count.
  it.each<[string | OxCriteriaElement, OxDataRow, boolean]>([
    ["a = 'abc'", { a: 'ABC' }, true],
    [eq('a', 'abc').caseSensitive(), { a: 'ABC' }, false],
    ["a = 'abc'", { a: 'abc ' }, false],
    ['a = 5', { a: '5' }, false],
    ['a > 9', { a: '10' }, true],
    ['a > 1', { a: 'abc' }, false],
    ['a = open', { a: 'Open' }, true],
    ['a = {b}', { a: 'X', b: 'x' }, true],
    ['a is null', { a: null }, true],
    ['a is null', {}, false],
    ['a is not null', { a: 0 }, true],
    ["a = '2024-01-31'", { a: '2024-01-31T00:00:00Z' }, true],
    ["a = '2024-01-31'", { a: new Date('2024-01-31') }, true],
    ["a > '2024-01-31'", { a: '2024-02-01' }, true],
    ['a = Date(3/5/2024)', { a: new Date(2024, 2, 5) }, true],
    ["a in ('b', '')", { a: '' }, true],
    ["a in ('b', 'C')", { a: 'c' }, true],
    [OxCriteriaBuilder.in('a', []), { a: 1 }, false],
    [contains('a', 'n'), { a: null }, false],
    [starts('a', 'un'), {}, false],
    ["a like '%2024-01-31%'", { a: 'Report 2024-01-31' }, true],
    ["a contains '2024-01-31'", { a: 'Report 2024-01-31' }, true],
    ["a starts '2024-01-31T08:00:00'", { a: '2024-01-31T08:00:00.000Z' }, true],
    [contains('a', '2024-01-31T08:00:00Z'), { a: 'at 2024-01-31T08:00:00Z' }, true],
    [starts('a', '2024-01'), { a: new Date('2024-01-31') }, true],
    [fn(['a', 'b'], (a, b) => a + b === 3), { a: 1, b: 2 }, true],
    [fn(['a'], () => 1), { a: 1 }, false],
    [and(), {}, true],
    [or(), {}, false],
    // A quoted text that looks like a reference is a text all the same.
    ["a = '{b}'", { a: 'x', b: 'x' }, false],
    ["a = '{b}'", { a: '{b}' }, true],
  ])('decides %s for %j', (criteria, row, expected) => {
    expect(matches(criteria, row)).toBe(expected);
  });

  it('reads variables anew at every run', () => {
    const filter = new OxDataFilter();
    const rows = [{ id: 1 }, { id: 2 }];
    filter.set(gt('id', '{$limit.low}'));
    filter.setVariable('limit', { low: 1 });
    expect(filter.execute(rows)).toEqual([{ id: 2 }]);
    // No new set is needed, since execute looks variables up before it filters: with 1 only id 2
    // passes, with 0 both do.
    filter.setVariable('limit.low', 0);
    expect(filter.execute(rows)).toHaveLength(2);
  });

  it('names a missing column once', () => {
    const filter = new OxDataFilter();
    filter.set('gone = 1');
    filter.execute([{ id: 1 }, { id: 2 }]);
    expect(filter.getLastExecutionErrors()).toEqual(['column not found: gone']);
    // The row still lacks the column, but the kept tree has its comparison marked as checked, so
    // the second run notes nothing.
    filter.execute([{ id: 1 }]);
    expect(filter.getLastExecutionErrors()).toEqual([]);
  });

  it('lets every row through when the criteria cannot be read', () => {
    vi.spyOn(console, 'log').mockImplementation(() => undefined);
    // The value 2 would fail "a = 1" too, so true can only mean that nothing was filtered.
    expect(matches('a = = 1', { a: 2 })).toBe(true);
  });

  it('sorts by several columns, blanks first, and keeps equal rows in place', () => {
    const filter = new OxDataFilter();
    const rows = [
      { name: 'b', id: 2 },
      { name: null, id: 5 },
      { name: 'B', id: 1, deep: { value: 1 } },
      { name: 'ä', id: 3 },
      { name: 'b', id: 1 },
    ];
    expect(filter.execute(rows)).toBe(rows);
    // The doubled space is deliberate input. Descending order also turns the blanks round, so null
    // ends up last, and id decides between the two rows named "b".
    filter.sort.set('name  desc, id');
    expect(filter.execute(rows).map((row) => `${row['name']}${row['id']}`)).toEqual([
      'B1',
      'b1',
      'b2',
      'ä3',
      'null5',
    ]);
    filter.sort.set({ column: 'deep.value', descending: true });
    expect(filter.execute(rows)[0]).toBe(rows[2]);
    // The other rows have no such path and compare as equal, so they must keep their given order.
    expect(filter.execute(rows).slice(1)).toEqual(rows.filter((row) => row !== rows[2]));
  });
});
