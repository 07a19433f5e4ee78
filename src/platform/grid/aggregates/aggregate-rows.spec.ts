/*
 * Checks each aggregate kind against numbers, dates and an empty list, including which values are
 * skipped and which results stay undefined.
 */
import { readField } from '../rows/read-field';
import { aggregateKinds, aggregateRows } from './aggregate-rows';

const [early, late] = [new Date(2024, 0, 1), new Date(2025, 0, 1)];

describe('aggregateRows', () => {
  // Expected values follow aggregateKinds: for 4 and 1, sum 5, average 2.5, min 1, max 4, and
  // count 4 with the gaps.
  it.each([
    ['numbers, of which some are missing', [4, null, 1, undefined], [5, 2.5, 1, 4, 4]],
    ['dates', [late, early, null], [0, undefined, early, late, 3]],
    ['nothing', [], [0, undefined, undefined, undefined, 0]],
  ])('computes %s', (_, values, expected) => {
    const rows = values.map((value) => ({ value }));
    const wanted = aggregateKinds.map((aggregate) => ({ field: 'value', aggregate }));
    const totals = aggregateRows(rows, wanted, readField);
    expect(aggregateKinds.map((kind) => totals['value'][kind])).toEqual(expected);
  });
});
