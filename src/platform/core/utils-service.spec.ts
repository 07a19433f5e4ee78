/*
 * Checks the plain functions behind the service with literal inputs, mainly at their edges:
 * missing values, indexes outside a list, days that the calendar lacks. The last group creates
 * `OxUtilsService` by injection with a fake HTTP backend, because its methods use the log and the
 * network. The stream test mixes immediate sources with a rejected promise and depends on the
 * order in which their results arrive.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { EMPTY, of } from 'rxjs';
import { OxCancelObject } from './activities/cancel-object';
import { OxUtilsService } from './utils-service';
import { getUrlParameter, resolveServerUrl } from './utils/addresses';
import { convertToBoolean, convertToDate, convertToNum } from './utils/conversions';
import { isGuid, newGuid } from './utils/guid';
import { moveInArray, sortByProps, swapInArray } from './utils/lists';
import { getEnumValues, getObjectProperty, setObjectProperty } from './utils/records';
import { processOxPromise } from './utils/streams';
import * as text from './utils/text';
import { isDateString } from './utils/types';
import { measureWindow } from './utils/window';

describe('text functions', () => {
  it('fill, join and compare', () => {
    // A placeholder without a matching argument turns into "null", but a call without any
    // arguments leaves the text as it is.
    expect(text.oxFormat('Hello {0}, you have {1} items', 'Ann')).toBe(
      'Hello Ann, you have null items',
    );
    expect(text.oxFormat('Hello {0}')).toBe('Hello {0}');
    // The missing last part still gets its "~", so the number of parts stays visible in the key.
    expect(text.oxStrKeyCi('Ox.Login', 'Title', undefined)).toBe('ox.login~title~');
    expect(text.oxStrEqCi('', undefined)).toBe(true);
    expect(text.oxStrEqCi('a', '')).toBe(false);
    // The result is an index from 0. Null and undefined match each other, which is why the next
    // search finds position 1.
    expect(text.oxIsOneOfCi('B', ['a', null, 'b'])).toBe(2);
    expect(text.oxIsOneOfCi(undefined, ['a', null])).toBe(1);
    // Only the whole ending counts: "a" already holds the first letter of "ab" but still gets all
    // of it, giving "aab".
    expect(text.ensureEndsWith('a', 'ab')).toBe('aab');
    expect(text.ensureStartsWith('/', '/x')).toBe('/x');
    expect(text.toCamelCase('Due date  of Page')).toBe('dueDateOfPage');
  });

  it('can be methods of every text without showing up in loops', () => {
    // This changes `String.prototype` itself, so the methods remain after the test ends.
    OxUtilsService.initialize();
    const method = 'a{0}' as unknown as { oxFormat(value: string): string };
    expect(method.oxFormat('b')).toBe('ab');
    // `Object.keys` lists enumerable members only, so an empty result means that the installed
    // methods stay out of `for...in` loops.
    expect(Object.keys(String.prototype)).toEqual([]);
  });
});

describe('conversions', () => {
  it('read dates', () => {
    expect(['1/2/2024', '31-12-2024', '2024-12-31T10:00:00Z'].every(isDateString)).toBe(true);
    expect(['2024/12/31', '42', '32/1/2024'].some(isDateString)).toBe(false);
    // A day without a time is that day where the user is.
    expect(convertToDate('2024-03-05')).toEqual(new Date(2024, 2, 5));
    // The lower-case "z" is accepted because the text is put in upper case before it is parsed.
    expect(convertToDate('2024-03-05T10:00:00z')).toEqual(new Date('2024-03-05T10:00:00Z'));
    expect(convertToDate('3/5/2024')).toEqual(new Date(2024, 2, 5));
    // The month is tried first. There is no month 31, so the numbers are read again with the day
    // first, giving 31 December.
    expect(convertToDate('31-12-2024')).toEqual(new Date(2024, 11, 31));
    // `Date` would roll 31 February 2024 over to 2 March. The changed month gives that away, and
    // the default is returned. The next text has a time, but its day is checked in the same way
    // first.
    expect(convertToDate('2024-02-31', 'none')).toBe('none');
    expect(convertToDate('2024-02-31T10:00:00')).toBeUndefined();
    expect(convertToDate(new Date(NaN), 'none')).toBe('none');
  });

  it('read numbers and truth values', () => {
    // `Number(' ')` is 0, so a blank text does not fall back to -1, whereas null is neither a
    // number nor a text and does.
    expect(['1.5', ' ', 'x', 3, null].map((value) => convertToNum(value, -1))).toEqual([
      1.5, 0, -1, 3, -1,
    ]);
    expect([true, 'TRUE', 1, 'yes'].map(convertToBoolean)).toEqual([true, true, false, false]);
  });
});

describe('lists and records', () => {
  it('move and sort entries', () => {
    expect(swapInArray([1, 2, 3], 0, 3)).toEqual([1, 2, 3]);
    expect(swapInArray([1, 2, 3], 0, 2)).toEqual([3, 2, 1]);
    // Taking out the 1 leaves [2, 3]. The target 9 is then cut down to 2, the last index of the
    // original list, which puts the 1 at the end.
    expect(moveInArray([1, 2, 3], 0, 9)).toEqual([2, 3, 1]);
    const entries = [
      { a: 2, b: 1 },
      { a: 1, b: 2 },
      { a: 1, b: 1 },
    ];
    expect(sortByProps(entries, ['a', 'b']).map(({ a, b }) => `${a}${b}`)).toEqual([
      '11',
      '12',
      '21',
    ]);
  });

  it('reach values by path, but no prototypes', () => {
    const record = { a: { list: [1] } };
    expect(getObjectProperty(record, 'a.list')).toEqual([1]);
    // The walk stops at "b", which `a` lacks, and returns the default without looking at "c".
    expect(getObjectProperty(record, 'a.b.c', 7)).toBe(7);
    // With `overwrite` false the new entries are pushed onto the present list, so [1] becomes [1,
    // 2]. The next call creates the missing record `b` on its way.
    setObjectProperty(record, 'a.list', [2], false);
    setObjectProperty(record, 'b.c', 3);
    expect(record).toEqual({ a: { list: [1, 2] }, b: { c: 3 } });
    // An unsafe key anywhere in the path ends the call before anything is written. A fresh object
    // would show the value if it had reached the shared prototype.
    setObjectProperty(record, '__proto__.polluted', true);
    expect(({} as Record<string, unknown>)['polluted']).toBeUndefined();
  });

  it('list each member of a numbered enumeration once', () => {
    enum Size {
      Small,
      Large,
    }
    // At run time the enumeration also holds "0" and "1" as keys for the names, and these must not
    // appear as members.
    expect(getEnumValues(Size)).toEqual([
      { name: 'Small', value: 0 },
      { name: 'Large', value: 1 },
    ]);
  });
});

describe('addresses and ids', () => {
  // Each row holds the address, the given protocol, and the expected protocol, name and whole
  // address. A protocol in the address wins and is put in lower case, while the server name keeps
  // its case. An empty address still reports a protocol but has an empty `serverUrl`.
  it.each([
    ['HTTP://Server/App/', undefined, 'http://', 'Server/App', 'http://Server/App'],
    ['server', 'http', 'http://', 'server', 'http://server'],
    ['server', undefined, 'https://', 'server', 'https://server'],
    ['', undefined, 'https://', '', ''],
  ])('takes %s apart', (address, givenProtocol, protocol, serverName, serverUrl) => {
    expect(resolveServerUrl(address, givenProtocol)).toMatchObject({
      protocol,
      serverName,
      serverUrl,
    });
  });

  it('finds query values behind "#" too', () => {
    const address = 'https://host/#/login?returnUrl=%2Fa+b&x=1&x=2';
    // "+" becomes a space before the percent codes are decoded, and the first of two equal names
    // wins.
    expect(['returnUrl', 'x', 'none'].map((name) => getUrlParameter(name, address))).toEqual([
      '/a b',
      '1',
      '',
    ]);
  });

  it('makes GUIDs', () => {
    expect(newGuid()).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
    expect(isGuid(`{${newGuid().toUpperCase()}}`)).toBe(true);
    expect(isGuid('x')).toBe(false);
  });

  it('tells small windows from large ones', () => {
    const breakpoints = [799, 800].map(
      (innerWidth) => measureWindow({ innerWidth, innerHeight: 1 }).breakpoint,
    );
    expect(breakpoints).toEqual(['small', 'large']);
  });
});

describe('processOxPromise', () => {
  it('hands plain values on at once, and cancel objects to their own handler', async () => {
    const results: unknown[] = [];
    const keep = (result: unknown) => results.push(result);
    processOxPromise(1, keep);
    processOxPromise(of(2, 3), keep);
    processOxPromise(EMPTY, keep);
    processOxPromise(OxCancelObject.CancelObject, keep, undefined, () => keep('cancelled'));
    // Checked before anything is awaited, so these sources must deliver synchronously. Only the
    // first value of `of(2, 3)` counts, and `EMPTY` calls nothing.
    expect(results).toEqual([1, 2, 'cancelled']);
    await new Promise<void>((resolve) => {
      // The test waits for the error handler. `keep` must stay uncalled, hence still three
      // results.
      processOxPromise(Promise.reject(new Error('late')), keep, () => resolve());
    });
    expect(results).toHaveLength(3);
  });
});

describe('OxUtilsService', () => {
  let utils: OxUtilsService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    utils = TestBed.inject(OxUtilsService);
  });

  it('reads the claims of a token', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    // "ë" takes two bytes in UTF-8, and the Base64 text contains "/", which becomes "_". The
    // payload therefore tests both the decoding of bytes and the alphabet used in tokens.
    const payload = btoa(String.fromCharCode(...new TextEncoder().encode('{"name":"Zoë ???"}')))
      .replace(/\+/g, '-')
      .replace(/\//g, '_');
    expect(utils.parseJwt(`x.${payload}.y`)).toEqual({ name: 'Zoë ???' });
    expect(utils.parseJwt('no token')).toEqual({});
    // Only the second text may cause a log entry; the valid token must not.
    expect(error).toHaveBeenCalledTimes(1);
  });

  it('delivers nothing for a file that is not there', () => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const received: unknown[] = [];
    utils.loadJsonAsync('a.json').subscribe((value) => received.push(value));
    utils.doesFileExist('b.json').subscribe((value) => received.push(value));
    const http = TestBed.inject(HttpTestingController);
    http.expectOne('a.json').flush('', { status: 404, statusText: 'Not Found' });
    http.expectOne('b.json').flush('', { status: 404, statusText: 'Not Found' });
    // A failed request still emits one value, undefined or false, instead of an error.
    expect(received).toEqual([undefined, false]);
  });
});
