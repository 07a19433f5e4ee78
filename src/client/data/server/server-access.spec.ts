/*
 * Plays the server's part against the client's chain of interceptors, to check what is sent and
 * what a caller hears. The tests get their tools from setUpServerAccess: call sends a request and
 * returns a list that fills as a value or failure arrives, and answer replies to the waiting
 * request and returns it for inspection. A list read before the reply is therefore still empty.
 * Time is simulated, so waits and expiry need the clock to be advanced by hand.
 */
import { HttpClient } from '@angular/common/http';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionScope } from '@platform/session/session-scope';
import {
  servicePath,
  setUpServerAccess,
  tearDownServerAccess,
} from '../../../testing/server-access';
import { LogLevel } from '../enums/log-enums';
import { ExceptionTypes } from '../enums/request-enums';
import { LoggingService } from '../log/logging-service';
import { ClientSession } from '../session/client-session';
import { isRefused, isTrue, resultOf, textOf } from './answers';
import { ExactNumber } from './json';

afterEach(tearDownServerAccess);

// The log keeps its entries in a data view that loads late and must not outlive these tests.
afterAll(async () => {
  await import('@platform/data/data-view-model-service');
});

describe('an answer', () => {
  it('arrives without its envelope, with dates and every digit', () => {
    const { call, answer } = setUpServerAccess();
    const heard = call('Get', { Ticks: new ExactNumber('638412345678901234') });
    // The number lies above 2^53, where a JavaScript number can't hold every integer, so plain
    // parsing would change its last digits. The same digits inside texts, next to quotes, commas
    // and brackets, must stay text. The offset +0100 doesn't move the instant, so the date is that
    // of 0 milliseconds.
    const request = answer(
      'Get',
      '{"Result":{"Ticks":638412345678901234,"Size":12.5,"Text":"No. \\"638412345678901234, \\\\","Place":":638412345678901234,","All":[638412345678901234,638412345678901234,7, 638412345678901234],"List":"[1,638412345678901234]","At":"/Date(0+0100)/"}}',
    );
    expect(request.body).toBe('{"Ticks":638412345678901234}');
    const ticks = new ExactNumber('638412345678901234');
    expect(heard).toEqual([
      {
        Ticks: ticks,
        Size: 12.5,
        Text: 'No. "638412345678901234, \\',
        Place: ':638412345678901234,',
        All: [ticks, ticks, 7, ticks],
        List: '[1,638412345678901234]',
        At: new Date(0),
      },
    ]);
  });

  // Only truthy results leave the envelope: false and null arrive still wrapped, 'abc' and the
  // empty list arrive bare, and the helpers must read both forms. The empty list is truthy in
  // JavaScript, yet isn't read as a yes; null is neither a yes nor a refusal.
  it.each([
    [true, { yes: true, refused: false, text: '' }],
    [false, { yes: false, refused: true, text: '' }],
    [null, { yes: false, refused: false, text: '' }],
    ['', { yes: false, refused: false, text: '' }],
    ['abc', { yes: true, refused: false, text: 'abc' }],
    [[], { yes: false, refused: false, text: '' }],
  ])('of %j is read as %j', (result, expected) => {
    const { call, answer } = setUpServerAccess();
    const [heard] = [call('Ask')];
    answer('Ask', { Result: result });
    const [value] = heard;
    expect({ yes: isTrue(value), refused: isRefused(value), text: textOf(value) }).toEqual(
      expected,
    );
    expect(resultOf(value)).toEqual(result);
  });

  it('with an error fails the call and shows the server text once, without its markup', () => {
    const { call, answer, toasts } = setUpServerAccess();
    const heard = call('Get');
    const error = { Message: 'No <b>\nentry', Type: 'Some.Exception', Stack: 'there' };
    answer('Get', { Error: error });
    expect(heard).toEqual([expect.objectContaining({ error })]);
    // The failure comes wrapped under rejection, so the handler has to unwrap it to find the
    // server's record. The type becomes the title; in the message the tag is escaped and the line
    // feed becomes a break.
    TestBed.inject(ErrorHandler).handleError({ rejection: heard[0] });
    expect(toasts).toHaveLength(1);
    expect(toasts[0]).toMatchObject({ title: 'Some.Exception', toastType: 'error' });
    expect(toasts[0].message).toContain('<p>No &lt;b&gt;<br>entry</p>');
  });

  it('that asks for a login leads to the sign-in screen, but not from there', async () => {
    const { call, answer, navigate, toasts } = setUpServerAccess();
    const Error = { Type: ExceptionTypes.LoginRequiredException, Data: 'Station', Message: 'Out' };
    const heard = call('Get');
    answer('Get', { Error });
    expect(navigate).toHaveBeenCalledWith(['/login'], {
      queryParams: { message: 'Station', return: '/' },
      info: { endsSession: true },
    });
    TestBed.inject(ErrorHandler).handleError(heard[0]);
    expect(toasts).toHaveLength(0);

    // Forgets the first navigation, so that the last check covers just the two cases below. 'Late'
    // was sent with the token 'former' and is refused when 'new' is in place, so its refusal must
    // not end the newer session. 'LogIn' is refused where the user is already signing in.
    navigate.mockClear();
    TestBed.inject(ClientSession).setToken('former');
    call('Late');
    TestBed.inject(ClientSession).setToken('new');
    answer('Late', { Error });
    await TestBed.inject(Router).navigateByUrl('/login/independent');
    call('LogIn');
    answer('LogIn', { Error });
    expect(navigate).not.toHaveBeenCalled();
  });

  it('that can be overridden offers to send the same request again', () => {
    const { call, answer, http, offers } = setUpServerAccess();
    const Error = { Type: ExceptionTypes.OverridableException, Message: 'In use' };
    const [heard] = [call('Delete', ['1'])];
    answer('Delete', { Error });
    TestBed.inject(ErrorHandler).handleError(heard[0]);
    const [exception] = offers;
    expect(exception.message).toBe('In use');

    const outcome = vi.fn();
    // Subscribing is what sends the request, since overrideException defers it. The kept request
    // is cloned with one more header, so its body stays the same. The second refusal arrives as a
    // failure with the server's plain record, not as a new offer.
    exception.overrideException().subscribe({ error: outcome });
    const resent = http.expectOne(servicePath + 'Delete');
    expect(resent.request.headers.get('qv-options')).toBe('2');
    expect(resent.request.body).toBe('["1"]');
    resent.flush(JSON.stringify({ Error }));
    expect(outcome).toHaveBeenCalledWith(expect.objectContaining({ error: Error }));
  });

  it('of a busy server is waited for, three times', () => {
    const { call, answer, http } = setUpServerAccess();
    const heard = call('Get');
    // The wait doubles, 1 + 2 + 4 = 7 seconds in all. Each repeat goes out once its wait is over,
    // and the fourth request gets the answer.
    for (const seconds of [1, 2, 4]) {
      http.expectOne(servicePath + 'Get').flush('', { status: 429, statusText: 'Busy' });
      vi.advanceTimersByTime(seconds * 1000);
    }
    answer('Get', { Result: 5 });
    expect(heard).toEqual([5]);
  });

  it('that a leaving page loses is told only to users who stay', () => {
    const { call, http } = setUpServerAccess();
    const heard = call('Get');
    window.dispatchEvent(new Event('beforeunload'));
    http.expectOne(servicePath + 'Get').error(new ProgressEvent('error'));
    // After beforeunload the user may still stay, so the failure is delayed, not dropped: nothing
    // is heard after 9 seconds, and status 0 after 9 + 1 = 10.
    vi.advanceTimersByTime(9_000);
    expect(heard).toEqual([]);
    vi.advanceTimersByTime(1_000);
    expect(heard).toEqual([expect.objectContaining({ status: 0 })]);
  });

  it('that is no record passes untouched', () => {
    const { http } = setUpServerAccess();
    const heard: unknown[] = [];
    const client = TestBed.inject(HttpClient);
    // HttpClient is used without a proxy, yet the interceptors still run. Neither null nor a blob
    // has a Result, so ResultInterceptor hands the event on as it is.
    client.get('/null').subscribe((body) => heard.push(body));
    client.get('/blob', { responseType: 'blob' }).subscribe((body) => heard.push(body));
    http.expectOne('/null').flush('null');
    const blob = new Blob(['x']);
    http.expectOne('/blob').flush(blob);
    expect(heard).toEqual([null, blob]);
  });
});

describe('a call', () => {
  it('carries the token, and its own headers only once', () => {
    const { call, answer } = setUpServerAccess();
    TestBed.inject(ClientSession).setToken('abc');
    call('Get', undefined, { headers: { 'qv-source': 'Test' } });
    const { headers, body } = answer('Get', {});
    expect([headers.get('qv-token'), headers.get('qv-source'), body]).toEqual([
      'abc',
      'Test',
      null,
    ]);
    expect(headers.has('Authorization')).toBe(false);
    // A null record is sent as the text 'null', whereas the undefined one above sends no body.
    // This call passes no headers, which shows that qv-source didn't stick.
    call('Get', null);
    const next = answer('Get', {});
    expect([next.headers.has('qv-source'), next.body]).toEqual([false, 'null']);
  });

  it('is answered from the kept answers until their time or the session is over', () => {
    const { call, answer, http } = setUpServerAccess();
    const options = { cacheMinutes: 5 };
    call('Get', 1, options);
    answer('Get', { Result: 'old' });
    // The key consists of path, operation and body, so a call without cacheMinutes finds the kept
    // answer too. With forceRefresh the lookup is skipped, hence the empty list, and cacheMinutes
    // puts the new answer in the old one's place.
    expect(call('Get', 1)).toEqual(['old']);
    expect(call('Get', 1, { ...options, forceRefresh: true })).toEqual([]);
    answer('Get', { Result: 'new' });
    expect(call('Get', 1)).toEqual(['new']);
    vi.advanceTimersByTime(5 * 60_000);
    call('Get', 1, options);
    answer('Get', { Result: 'newer' });
    TestBed.inject(OxSessionScope).clear();
    call('Get', 1);
    answer('Get', { Result: 'other user' });

    call('Fail', 1, options);
    http.expectOne(servicePath + 'Fail').flush('', { status: 500, statusText: 'Broken' });
    // The failed stream is still kept, but shareReplay resets on an error, so this subscription
    // sends a new request instead of repeating the failure.
    call('Fail', 1, options);
    answer('Fail', {});
  });

  it('prepares a copy of its record', () => {
    const { call, answer } = setUpServerAccess();
    const record = {
      At: new Date(5) as unknown,
      // It writes to its own object, so calling it on the original would cost the caller the date.
      // Object.assign copies this function along with At, and the change lands on the copy.
      prepareWCF() {
        this.At = 'prepared';
        return this;
      },
    };
    call('Save', record);
    expect(answer('Save', {}).body).toBe('{"At":"prepared"}');
    expect(record.At).toEqual(new Date(5));
  });

  it('is logged without its secrets', () => {
    const { call, answer } = setUpServerAccess();
    const logging = TestBed.inject(LoggingService);
    const written: string[] = [];
    vi.spyOn(console, 'info').mockImplementation((text) => written.push(text));
    logging.changeLevel(LogLevel.Info);
    logging.toggleIncludeData();
    call('LogIn', { Username: 'ann', Password: 'secret' });
    answer('LogIn', { Result: { Token: 'secret' } });
    call('LogInMobileApproval', 'secret', { secretRecord: true });
    answer('LogInMobileApproval', { Error: { Message: 'Refused' } });
    // The refused call is logged through console.error, so those lines must be searched as well.
    // Finding 'ann' proves that data was logged at all; without it, the absence of 'secret' would
    // mean little. The duration is 0ms because the clock stands still.
    written.push(...vi.mocked(console.error).mock.calls.map(String));
    expect(written.join()).toContain('Invoked LogIn - User(0ms)');
    expect(written.join()).toContain('ann');
    expect(written.join()).not.toContain('secret');
  });
});

describe('ClientSession', () => {
  it('never lets a token travel to another server or user', () => {
    setUpServerAccess();
    const session = TestBed.inject(ClientSession);
    session.setToken('abc');
    session.connect({ serverUrl: 'https://server/', username: 'ann' });
    expect(session.token).toBe('abc');
    session.connect({ serverUrl: 'https://other' });
    expect(session.token).toBeUndefined();
  });

  it('ends with the platform session and opens the sign-in screen', () => {
    const { navigate } = setUpServerAccess();
    const session = TestBed.inject(ClientSession);
    session.setToken('abc');
    const events = TestBed.inject(OxEventService);
    // This event alone must leave the token in place; the session logout below removes the stored
    // one and navigates to /logout.
    events.broadcast(OxEvents.OxTokenLogout);
    expect(session.token).toBe('abc');
    events.broadcast(OxEvents.OxSessionLogout);
    expect(TestBed.inject(OxLocalStorageService).get('vyr.Token')).toBeUndefined();
    expect(navigate).toHaveBeenCalledWith(['/logout'], expect.anything());
  });
});
