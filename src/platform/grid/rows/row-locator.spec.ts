/*
 * Checks where the locator finds a row in the given and the shown order, and how keys and rows
 * lead to each other.
 */
import { OxRowLocator } from './row-locator';
import type { OxRowLocation, OxRowOrders } from './row-locator';

const [a, b, c, d] = ['a', 'b', 'c', 'd'].map((id) => ({ id }));
/**
 * Equal to `a` in content but another object; the locator looks records up by identity, so it must
 * not find this one.
 */
const stranger = { id: 'a' };
const given = [a, b, c, d];

describe('OxRowLocator', () => {
  // In the sorted case b has index 1 in `given` but place 2 in [d, c, b, a], and with two rows a
  // page that is page 1.
  it.each<[string, OxRowOrders, object, OxRowLocation | undefined]>([
    ['a row as given', { rows: given, shown: given }, c, { key: 2, index: 2, place: 2, page: 0 }],
    [
      'a sorted row on its page',
      { rows: given, shown: [d, c, b, a], keyField: 'id', pageSize: 2 },
      b,
      { key: 'b', index: 1, place: 2, page: 1 },
    ],
    [
      'a row that the filter hides',
      { rows: given, shown: [d], pageSize: 2 },
      a,
      { key: 0, index: 0, place: -1, page: -1 },
    ],
    [
      'a row of a part that a loader delivered',
      { rows: given, shown: given, offset: 200, pageSize: 100 },
      b,
      { key: 201, index: 201, place: 201, page: 2 },
    ],
    ['no other record with the same values', { rows: given, shown: given }, stranger, undefined],
  ])('finds %s', (_, orders, row, expected) => {
    expect(new OxRowLocator(orders).locate(row)).toEqual(expected);
  });

  it('finds rows by key, and gives rows without one none', () => {
    const nameless = { id: null };
    const byField = new OxRowLocator({ rows: [nameless, b], shown: [b], keyField: 'id' });
    expect(byField.keyOf(nameless)).toBeUndefined();
    expect(byField.rowOf('b')).toBe(b);
    // Positions count from the offset through `rows`, not `shown`: 13 - 10 is index 3, which is d,
    // and 14 lies past the end.
    const byPosition = new OxRowLocator({ rows: given, shown: [d, a], offset: 10 });
    expect([10, 13, 14].map((key) => byPosition.rowOf(key))).toEqual([a, d, undefined]);
  });
});
