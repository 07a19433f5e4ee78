/*
 * Plays failures of the server to calls and checks what the caller, the user and the log are told.
 * `call` collects results and failures in one list, so an empty list means that the call still
 * waits. Timers move only when a test advances them, so answers and pauses must follow the order
 * in which the client sends and waits. The last tests hand failures to the handlers directly.
 */
import type { TestRequest } from '@angular/common/http/testing';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OxOutageAbandonedError } from '@platform/session/rest/connectivity-service';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import type { InvokeOptions } from '@client/data/server/rest-base-service';
import {
  servicePath,
  setUpServerAccess,
  tearDownServerAccess,
} from '../../../testing/server-access';
import { ExceptionTypes } from '../enums/request-enums';

const noConnection = 'Error connecting to the server';
const answerLost = expect.stringContaining('may have been done all the same');
const somethingWrong = 'An error has occurred.\r\nPlease contact tech support for assistance.';
/**
 * Not a message but a marker: rows that expect it take the branch in which the server recovers.
 */
const waits = 'waits for the server';

const once: InvokeOptions = { runOnce: true };
const html = '<!doctype html><title>Gateway</title>';
const message = { Message: 'No such document' };
/**
 * A line has 16 characters, 8000 in all. The message keeps the first 400, which are 25 lines, and
 * ends with an ellipsis.
 */
const manyPages = 'at Store.Read()\n'.repeat(500);

const lose = (request: TestRequest) =>
  // What the browser makes of a lost connection; the testing module knows only its older form.
  request.error(new TypeError('Failed to fetch') as never);
/**
 * Objects become JSON text, as the client asks for answers as text and parses them itself. It
 * returns a function so that a table row can hold an answer before there is a request.
 */
const answer = (status: number, body: string | object = '') => {
  const text = typeof body === 'string' ? body : JSON.stringify(body);
  return (request: TestRequest) => request.flush(text, { status, statusText: 'Told' });
};

afterEach(tearDownServerAccess);

// The log keeps its entries in a data view that loads late and must not outlive these tests.
afterAll(async () => {
  await import('@platform/data/data-view-model-service');
});

describe('a failed call', () => {
  // A row holds a name, the way the call fails, the expected message and the options. `runOnce`
  // changes the outcome where the work may have been done already: after 504 or a lost connection
  // the user is told so, while after 503 the call still waits and is repeated.
  it.each<[string, (request: TestRequest) => void, unknown, InvokeOptions?]>([
    ['no answer', lose, noConnection],
    ['no answer, for work done once', lose, answerLost, once],
    ['502', answer(502), waits],
    ['503', answer(503, html), waits],
    ['504', answer(504), waits],
    ['503, for work done once', answer(503), waits, once],
    ['504, for work done once', answer(504, html), answerLost, once],
    ['503, for a call that does not wait', answer(503), noConnection, { ignoreOutage: true }],
    ['500 with the error in its envelope', answer(500, { Error: message }), message.Message],
    ['500 with the bare error', answer(500, message), message.Message],
    ['a report of many pages', answer(500, { Message: manyPages }), `${manyPages.slice(0, 400)}…`],
    ['an error in a good answer', answer(200, { Error: message }), message.Message],
    ['404 with an error', answer(404, message), message.Message],
    ['404', answer(404, html), expect.stringMatching(/not valid\. \(https:.*\/Ask\)$/)],
    ['413', answer(413, html), 'Too large for this server'],
    ['500 without a body', answer(500), somethingWrong],
    ['a page in place of the answer', answer(200, html), somethingWrong],
    ['half an answer', answer(200, '{"Result":[{"Id":'), somethingWrong],
    ['a redirect', answer(302), somethingWrong],
    [
      'a refusal that can be overridden',
      answer(200, { Error: { ...message, Type: ExceptionTypes.OverridableException } }),
      message.Message,
    ],
  ])('is told in plain words after %s', (_name, fail, expected, options) => {
    const { call, http } = setUpServerAccess();
    const heard = call('Ask', undefined, options);
    fail(http.expectOne(`${servicePath}Ask`));
    if (expected === waits) {
      expect(heard).toEqual([]);
      vi.advanceTimersByTime(1000);
      // A 404 at the bare service path is enough to show that the server is back. `match` also
      // accepts that no such request is open.
      http.match(servicePath).forEach(answer(404));
      vi.advanceTimersByTime(1);
      answer(200, { Result: 'done' })(http.expectOne(`${servicePath}Ask`));
      expect(heard).toEqual(['done']);
      return;
    }
    const handler = TestBed.inject(GlobalErrorHandler);
    expect(handler.extractMessage(heard[0])).toEqual(expected);
    expect(handler.extractType(heard[0])).not.toContain('Http');
    if (expected === somethingWrong) {
      // The user reads only the general text, so the technical cause has to be in the log.
      expect(String(vi.mocked(console.error).mock.calls)).toContain('Http failure');
    }
  });

  it('waits during an outage also without any answer', () => {
    const { call, http } = setUpServerAccess();
    const [first, second] = [call('First'), call('Second')];
    // The 503 must come first, as it begins the outage. Without one, a lost connection fails at
    // once, like the first row of the table above.
    answer(503)(http.expectOne(`${servicePath}First`));
    lose(http.expectOne(`${servicePath}Second`));
    vi.advanceTimersByTime(1000);
    answer(200, { Result: 1 })(http.expectOne(`${servicePath}First`));
    vi.advanceTimersByTime(1);
    answer(200, { Result: 2 })(http.expectOne(`${servicePath}Second`));
    expect([first, second]).toEqual([[1], [2]]);
  });

  it('is given up after the fourth answer of a busy server', () => {
    const { call, http } = setUpServerAccess();
    const heard = call('Ask');
    // The pauses follow `2 ** (attempt - 1)` seconds: 1, 2 and 4 for the three repeats. The fourth
    // answer ends the call and needs no pause. `expectOne` fails when a repeat is late.
    for (const seconds of [1, 2, 4, 0]) {
      expect(heard).toEqual([]);
      answer(429)(http.expectOne(`${servicePath}Ask`));
      vi.advanceTimersByTime(seconds * 1000);
    }
    expect(TestBed.inject(GlobalErrorHandler).extractMessage(heard[0])).toBe(somethingWrong);
  });

  it('never repeats the secrets of its request', () => {
    const { call, http } = setUpServerAccess();
    const heard = [
      call('LogIn', { Username: 'ann', Password: 'Oak4 "Table"' }),
      call('Open', 'link-key', { secretRecord: true }),
    ];
    // The user name may stay, but the password must be found although its quotes are plain here
    // and escaped in JSON.
    const Message = 'ann may not enter with Oak4 "Table"';
    answer(200, { Error: { Message, Stack: 'at LogIn(ann, Oak4 "Table")' } })(
      http.expectOne(`${servicePath}LogIn`),
    );
    answer(500, { Message: 'link-key is too old' })(http.expectOne(`${servicePath}Open`));
    const handler = TestBed.inject(GlobalErrorHandler);
    expect(heard.map(([failure]) => handler.extractMessage(failure))).toEqual([
      'ann may not enter with ***',
      '*** is too old',
    ]);
    // Looks for the start of the password alone: `JSON.stringify` escapes its quotes, so the whole
    // of it would never match.
    const told = JSON.stringify([heard, vi.mocked(console.error).mock.calls]);
    expect(told).not.toMatch(/Oak4|link-key/);
  });
});

describe('GlobalErrorHandler', () => {
  // A text with "Http failure" gives way to the general one, a module that can't be loaded counts
  // as a lost connection, and the address of a 404 loses its query and the token in it.
  it.each([
    [undefined, somethingWrong, 'Error'],
    ['plain', 'plain', 'Error'],
    ['500 - Broken Http failure response for https://server/', somethingWrong, 'Error'],
    [new RangeError('too long'), 'too long', 'RangeError'],
    [
      new TypeError('Failed to fetch dynamically imported module: https://server/chunk.js'),
      noConnection,
      'Error',
    ],
    [
      { status: 404, url: 'https://server/a?qv-token=secret' },
      'The URL you are attempting to view either does not exist or is not valid. (https://server/a)',
      'Error',
    ],
  ])('tells of %j', (failure, text, title) => {
    setUpServerAccess();
    const handler = TestBed.inject(GlobalErrorHandler);
    expect([handler.extractMessage(failure), handler.extractType(failure)]).toEqual([text, title]);
  });

  it('is silent about calls that the user gave up', () => {
    const { toasts } = setUpServerAccess();
    // Goes through Angular's `ErrorHandler` token, so the test also covers which handler is
    // registered there.
    TestBed.inject(ErrorHandler).handleError(new OxOutageAbandonedError());
    expect(toasts).toHaveLength(0);
  });
});
