/*
 * Checks that replaceConditions swaps the conditions on one field and keeps those on others, at
 * whatever depth they stand. Each case gives a filter, the new conditions on "name" and the filter
 * that should result; conditionsOf then has to find exactly the new conditions in it.
 */
import type { OxGridCondition, OxGridFilter } from '../model/grid-state';
import { conditionsOf, replaceConditions } from './filter-conditions';

/**
 * The bystander: it has to survive in each case, while the two conditions on "name" are replaced
 * or dropped.
 */
const size: OxGridCondition = { field: 'size', operator: 'eq', value: 1 };
const name: OxGridCondition = { field: 'name', operator: 'contains', value: 'a' };
const other: OxGridCondition = { field: 'name', operator: 'eq', value: 'b' };

describe('replaceConditions', () => {
  // The last case needs a new outer "and": added to the "or" beside size, the new condition would
  // let rows pass by their size alone.
  it.each<[string, OxGridFilter | undefined, OxGridCondition[], OxGridFilter]>([
    ['begins a filter', undefined, [name], { logic: 'and', filters: [name] }],
    [
      'leaves other fields alone, however deep the conditions stand',
      { logic: 'and', filters: [size, { logic: 'or', filters: [name, size] }] },
      [other],
      { logic: 'and', filters: [size, { logic: 'or', filters: [size] }, other] },
    ],
    [
      'drops what has become empty',
      { logic: 'and', filters: [size, { logic: 'or', filters: [name, other] }] },
      [],
      { logic: 'and', filters: [size] },
    ],
    [
      'narrows down a filter of which one condition is enough',
      { logic: 'or', filters: [size, name] },
      [other],
      { logic: 'and', filters: [{ logic: 'or', filters: [size] }, other] },
    ],
  ])('%s', (_, filter, conditions, expected) => {
    const result = replaceConditions(filter, 'name', conditions);
    expect(result).toEqual(expected);
    expect(conditionsOf(result, 'name')).toEqual(conditions);
  });
});
