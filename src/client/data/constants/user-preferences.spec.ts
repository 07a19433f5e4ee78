import { userPreferences } from '@client/data/constants/user-preferences';

describe('user preferences', () => {
  it('reads stored texts, with the fallback of the reader or of the table', () => {
    expect(userPreferences.gridMaxRows.key).toBe('1000');
    expect(userPreferences.gridMaxRows.read(undefined)).toBe(10000);
    expect(userPreferences.gridMaxRows.read('', 500)).toBe(500);
    expect(userPreferences.gridMaxRows.read('75', 500)).toBe(75);
    expect(userPreferences.desiredView.read('[]')).toEqual(['1', '0', '6']);
    expect(userPreferences.desiredView.read('["0",null,"1"]')).toEqual(['0', '1']);
    expect(userPreferences.desiredView.read('[null]')).toEqual(['1', '0', '6']);
    expect(userPreferences.barcodeType.read('"*"')).toBe('*');
    expect(userPreferences.workflowExcludeGroups.read('True')).toBe(true);
    expect(userPreferences.historySortOrder.read(undefined, 'Oldest To Newest')).toBe(
      'Oldest To Newest',
    );
  });

  it('fills the missing members of an object and takes unreadable text as missing', () => {
    expect(userPreferences.layoutTabs.read('{"home":"hide"}')).toEqual({
      search: 'show',
      home: 'hide',
    });
    expect(userPreferences.quickSearch.read('{"foldersInQS":"true"}')).toMatchObject({
      foldersInQS: true,
      inboxesInQS: false,
    });
    userPreferences.searchFields.read(undefined).wholeStringMatch = true;
    expect(userPreferences.searchFields.read('{oops')).toEqual({ wholeStringMatch: false });
  });

  it('writes an unchanged value back exactly as it was stored', () => {
    const stored = '{ "useClientForOutputPrint": true }';
    const value = userPreferences.clientWhenAvailable.read(stored);

    expect(userPreferences.clientWhenAvailable.write(value, stored)).toBe(stored);
    expect(userPreferences.emailOptOut.write(true, 'TRUE')).toBe('TRUE');
    expect(userPreferences.gridPageSize.write(25, undefined)).toBe('25');
  });

  it('keeps the members that a changed object does not know', () => {
    const stored = '{"approvalRequests":"hide","home":"show"}';

    expect(userPreferences.layoutTabs.write({ search: 'show', home: 'hide' }, stored)).toBe(
      '{"approvalRequests":"hide","home":"hide","search":"show"}',
    );
  });

  it('stores numbers in the form of each key', () => {
    expect(userPreferences.lineItemsLimit.write(0)).toBe('1');
    expect(userPreferences.band.write(0)).toBe('');
    expect(userPreferences.tileMaxFields.write(3)).toBe(3);
  });
});
