/*
 * Follows a data-link query from its JSON definition through the request and the returned columns
 * to the value that is picked. No server is needed, as the functions work on plain data.
 */
import { textToJSDate } from '@client/data/conversions/date-text';
import { createChoices, createLookup, findChoice } from './data-link-lookup';

/**
 * Supplier comes second, so only its `DisposeTo` mark can make it the value field; without a mark
 * the first column would be taken.
 */
const definition = JSON.stringify({
  Params: {
    '@LOOKUP': { Value: '%' },
    '@COUNTRY': { Value: 'de', DefaultValue: 'fr' },
    '@LIMIT': { Value: 20 },
  },
  Columns: [{ Name: 'Number' }, { Name: 'Supplier', DisposeTo: '$doc.$storedField' }],
});

describe('a data-link lookup', () => {
  it.each([
    ['', '%'],
    ['oak', 'oak'],
  ])('looks for "%s" by "%s"', (typed, sent) => {
    expect(createLookup('query', definition, typed)).toEqual({
      valueField: 'supplier',
      filterText: '',
      request: {
        queryId: 'query',
        parameterValues: [
          { Key: '@LOOKUP', Value: sent },
          { Key: '@COUNTRY', Value: '' },
          { Key: '@LIMIT', Value: 20 },
        ],
      },
    });
  });

  it('needs a definition, but no parameters', () => {
    expect(createLookup('query', '{}', 'oak')).toMatchObject({
      filterText: 'oak',
      request: { parameterValues: [] },
    });
    expect(createLookup('query', undefined, '')).toBeUndefined();
    expect(createLookup('query', 'SELECT', '')).toBeUndefined();
  });

  it('makes rows of the columns that come', () => {
    const columns = [
      { Key: 'Number', Value: [1, 2] },
      { Key: 'SUPPLIER', Value: ['Oak', textToJSDate('/Date(0)/')] },
    ];

    const lookup = { valueField: 'supplier', filterText: '' };
    // Column keys are lower-cased, so "SUPPLIER" still meets `supplier`, while captions keep their
    // spelling.
    expect(createChoices({ Columns: columns }, lookup)).toMatchObject({
      valueField: 'supplier',
      columns: [{ field: 'number', caption: 'Number' }, { caption: 'SUPPLIER' }],
      data: [
        { number: '1', supplier: 'Oak' },
        { number: '2', supplier: '1970-01-01T00:00:00Z' },
      ],
    });
    expect(createChoices({ Columns: columns }, { ...lookup, filterText: 'OA' })?.data).toEqual([
      { number: '1', supplier: 'Oak' },
    ]);
    expect(createChoices({ Columns: [{ Key: 'Number', Value: [] }] }, lookup)).toBeUndefined();
  });

  it.each([
    ['Oak', 'Oak'],
    ['oak', 'OAK '],
    ['Oa', undefined],
  ])('finds for "%s" the value "%s"', (text, value) => {
    // "Oak" wins by exact match although "OAK " comes first; "oak" gets "OAK " with its blank, and
    // a mere beginning finds nothing.
    const data = ['OAK ', 'Oak'].map((name) => ({ name }));
    expect(findChoice({ data, valueField: 'name' }, text)).toBe(value);
  });
});
