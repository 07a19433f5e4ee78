import { BoolUtils } from '@client/data/conversions/bool-utils';
import { Dictionary } from '@client/data/conversions/dictionary';
import { compareExact, digitsOf } from '@client/data/conversions/exact-numbers';
import { safeFileName } from '@client/data/conversions/file-names';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { trimEnds } from '@client/data/conversions/text';
import { UriUtils, pageServerAddress } from '@client/data/conversions/uri-utils';
import { Utilities } from '@client/data/conversions/utilities';
import { ValidationUtils } from '@client/data/conversions/validation-utils';
import { EntityType, GatewayPermission } from '@client/data/enums/entity-enums';
import { DataType } from '@client/data/enums/search-enums';
import { ExactNumber } from '@client/data/server/json';

describe('BoolUtils', () => {
  it.each([
    ['1', true],
    ['2abc', true],
    ['TRUE', true],
    [7, true],
    [new ExactNumber('12345678901234567890'), true],
    ['0', false],
    ['0.9', false],
    ['false', false],
    [' true', false],
    ['', false],
    [0, false],
    [undefined, false],
    [{}, undefined],
  ])('reads %s as %s', (value, expected) => {
    expect(BoolUtils.convertToBool(value)).toBe(expected);
  });
});

describe('long numbers', () => {
  it('are shown and ordered to the last digit', () => {
    const numbers = [
      new ExactNumber('9223372036854775807'),
      '9223372036854775806',
      null,
      new ExactNumber('-12345678901234.12345678901234'),
      '-12345678901234.123456789012339',
      7n,
      0.5,
    ];
    expect(numbers.toSorted(compareExact).map(digitsOf)).toEqual([
      '',
      '-12345678901234.12345678901234',
      '-12345678901234.123456789012339',
      '0.5',
      '7',
      '9223372036854775806',
      '9223372036854775807',
    ]);
    expect(compareExact(new ExactNumber('9007199254740993'), '9007199254740993.0')).toBe(0);
  });
});

describe('Dictionary', () => {
  it('acts on the first of several records with one key and removes them all', () => {
    const dictionary = new Dictionary([
      { Key: 'a', Value: 1 },
      { Key: 'a', Value: 2 },
    ]);
    dictionary.setValue('a', 3);

    expect(dictionary.toArray().map((entry) => entry.Value)).toEqual([3, 2]);
    expect(() => dictionary.add('a', 4)).toThrow('Key already exists in the dictionary');
    dictionary.remove('a');
    expect(dictionary.hasKey('a')).toBe(false);
  });
});

describe('FlagUtils', () => {
  it('works beyond the 32nd bit and takes a missing value as no flag', () => {
    const rights = FlagUtils.or(GatewayPermission.PlaceHolder19, GatewayPermission.WFAdmin);

    expect(FlagUtils.hasFlag(rights, GatewayPermission.WFAdmin)).toBe(true);
    expect(FlagUtils.hasFlag(String(rights), GatewayPermission.PlaceHolder19)).toBe(true);
    const allRights = new ExactNumber('9223372036854775807');
    expect(FlagUtils.hasFlag(allRights, GatewayPermission.WFAdmin)).toBe(true);
    expect(FlagUtils.hasFlag(rights, EntityType.Page)).toBe(false);
    expect(FlagUtils.hasFlag(5, 6)).toBe(false);
    expect(FlagUtils.hasFlag(undefined, 1)).toBe(false);
    expect(FlagUtils.hasFlag(null, 0)).toBe(true);
    expect(FlagUtils.exclude(4, 7)).toBe(3);
    expect(FlagUtils.not(5)).toBe(-6);
  });
});

describe('ValidationUtils', () => {
  it.each([
    [1, 10, 'abc', 1],
    [1, 10, '12', 10],
    [1, 10, '3.9', 3],
    [5, 2, 3, 5],
    [1, 'x', 3, undefined],
  ])('brings into %s to %s: %s', (min, max, value, expected) => {
    expect(ValidationUtils.textRangeCheck(min, max, value)).toBe(expected);
  });

  it.each([
    [DataType.Int32, ['2147483647', -2147483648, '12.0', '', null], ['2147483648', '1.5', 'abc']],
    [DataType.Int64, ['9223372036854775807'], ['9223372036854775808', 'Infinity']],
    [DataType.Decimal, ['-12345678901234.12345', ''], ['123456789012345', '1.123456', 'abc']],
    [DataType.BigDecimal, ['12345678901234.12345678901234'], ['123456789012345']],
    [DataType.Int16, ['abc'], []],
  ])('checks values of type %s', (type, valid, invalid) => {
    expect(valid.filter((value) => !ValidationUtils.validateType(value, type))).toEqual([]);
    expect(invalid.filter((value) => ValidationUtils.validateType(value, type))).toEqual([]);
  });
});

describe('addresses and names', () => {
  it('joins the parts of an address', () => {
    expect(UriUtils.combineUri('https://a.test/', ' /Proxy/GetZonesForUser').href).toBe(
      'https://a.test/Proxy/GetZonesForUser/',
    );
    expect(() => UriUtils.combineUri('', 'x')).toThrow();
  });

  it('keeps the port of the page', () => {
    const page = { protocol: 'http:', host: 'a.test:8080' };

    expect(pageServerAddress(page, 'Server')).toBe('http://a.test:8080/Server');
    expect(pageServerAddress(page, '/Server')).toBe('http://a.test:8080/Server');
    expect(pageServerAddress(page, '')).toBe('http://a.test:8080');
  });

  it.each([
    ['..\\..\\secret\u0000.txt', 'secret.txt'],
    ['/etc/passwd', 'passwd'],
    ['a/..', ''],
    ['.\u0007.', ''],
    ['plan (1).pdf', 'plan (1).pdf'],
  ])('makes the outside name %j safe', (name, expected) => {
    expect(safeFileName(name)).toBe(expected);
  });

  it('trims the given characters from both ends', () => {
    expect(trimEnds(' //a/b// ', '/')).toBe('a/b');
    expect(trimEnds('//-', '/', '-')).toBe('');
  });
});

describe('Utilities', () => {
  it('fills each placeholder once and keeps special characters of the values', () => {
    expect(Utilities.FormatString('{0} of {1}, {0}', '$&', 2)).toBe('$& of 2, {0}');
  });

  it('converts between column keys, ids and file names', () => {
    const id = Utilities.convertToGuid('_0123456789abcdef0123456789ABCDEF');

    expect(id).toBe('01234567-89ab-cdef-0123-456789ABCDEF');
    expect(Utilities.containsGuid(`user_${id}`)).toBe(true);
    expect(Utilities.containsGuid('_0123456789abcdef0123456789ABCDEF')).toBe(false);
    expect(Utilities.appendToFilename('scan.page.pdf', '_1')).toBe('scan.page_1.pdf');
    expect(Utilities.appendToFilename('scan', '_1')).toBe('scan_1');
  });
});
