/*
 * Pins down the exact text that query building and path formatting produce, so a change in
 * spacing, quoting or encoding fails here. Expectations are literal strings compared whole. Each
 * case builds its own query, since composing empties it.
 */
import { OxFilterOperator } from '@platform/core/enums/rest-enums';
import { OxODataQuery } from './odata-query';
import { formatRestPath } from './rest-path';

const { contains, eq, startswith } = OxFilterOperator;

describe('OxODataQuery', () => {
  // Negation depends on the operator: the `indexof` comparison flips from `ge 0` to `lt 0`, while
  // `startswith` gets a leading `not`. A quote inside a text is doubled, or it would end the
  // literal early.
  it.each([
    [contains, 'ab', {}, "indexof(Name,'ab') ge 0"],
    [contains, 'ab', { not: true }, "indexof(Name,'ab') lt 0"],
    [startswith, 'ab', { not: true }, "not startswith(Name,'ab') eq true"],
    [eq, 5, {}, 'Name eq 5'],
    [eq, "O'Hara", {}, "Name eq 'O''Hara'"],
    [eq, 'x', { guid: true }, "Name eq guid'x'"],
  ])('compares by %s with %s', (op, value, options, expected) => {
    expect(new OxODataQuery().setWhere('Name', op, value, options).compose()).toEqual({
      $filter: expected,
    });
  });

  it('joins expressions and groups, and starts anew once composed', () => {
    const query = new OxODataQuery()
      .setTop(5)
      .setSkip('5' as never)
      .setOrderBy({ Name: false, Date: true })
      .setWhere('A', eq, 1)
      .setWhereItems(
        [
          { column: 'B', op: eq, value: 2 },
          { column: 'C', op: eq, value: 3 },
        ],
        { or: true },
      );
    // `$skip` is absent because it was given as the text '5', not a number.
    expect(query.compose()).toEqual({
      $top: 5,
      $orderby: 'Name,Date desc',
      $filter: 'A eq 1 or ((B eq 2) or (C eq 3))',
    });
    expect(query.compose()).toEqual({});
  });

  it('writes an address in which each value is encoded once', () => {
    const query = new OxODataQuery().setWhere('A', eq, 'x & 50%');
    // A second encoding would turn `%26` into `%2526`.
    expect(query.getOdataUrl('https://server/a')).toBe(
      "https://server/a?$filter=A%20eq%20'x%20%26%2050%25'",
    );
  });

  it('writes signs for operators, but not inside texts and longer words', () => {
    // `length` contains `le` and `Net` contains `Ne`; neither may become a sign.
    const query = new OxODataQuery()
      .setWhere('length', eq, 'a eq b')
      .setWhere('Net', 'GE' as never, 2);
    expect(query.getFilterParamEquivalent()).toBe("length = 'a eq b' and Net >= 2");
  });
});

describe('formatRestPath', () => {
  // Texts are quoted, numbers are not.
  it.each([
    ['Orders', ['abc', 42], "Orders('abc',42)"],
    ['Orders({0},{1})', ['abc', 42], "Orders('abc',42)"],
    ['{0}', ['a/b'], "{0}('a%2Fb')"],
    ['Orders', undefined, 'Orders'],
  ])('%s with %j', (path, parameters, expected) => {
    expect(formatRestPath(path, parameters)).toBe(expected);
  });
});
