/*
 * Tests the token service, the long timer and the session service against a fake clock, a fake
 * HTTP backend and a dialog that the test answers itself. `setUp` empties the storage, puts these
 * replacements in place and then creates the services. A typical token test signs in, advances the
 * clock to the moment of interest, presses a button or answers the open request, and compares the
 * recorded events.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxCookieService } from '@platform/core/storage/cookie-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { setLongTimeout } from '../rest/long-timeout';
import { OxRestService } from '../rest/rest-service';
import { OxSessionScope } from '../session-scope';
import { OxSessionService } from '../session-service';
import { OxTokenService } from './token-service';
import type { OxTokenOptions } from './token-service';

const answer = { AccessToken: 'abc', TokenType: 'Bearer', ExpiresIn: 3600 };

function setUp({ isMobile = false } = {}) {
  vi.useFakeTimers({ now: new Date('2027-01-01T00:00:00Z') });
  localStorage.clear();
  let closeDialog: (result: object) => void = () => undefined;
  // Each opened dialog replaces `closeDialog`, so `press` answers the latest one. `close` settles
  // the promise with `$close`, which differs from the ids of the buttons.
  const timer = vi.fn((_options: object) => ({
    promise: new Promise((resolve) => (closeDialog = resolve)),
    close: () => closeDialog({ action: { id: '$close' } }),
  }));
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([]),
      { provide: OxDialogService, useValue: { timer } },
    ],
  });
  vi.spyOn(TestBed.inject(OxFeatureDetectionService), 'browserIsMobile').mockReturnValue(isMobile);
  // Clearing `localStorage` doesn't touch cookies, and a token left by an earlier test could count
  // as a sign-in.
  TestBed.inject(OxCookieService).deleteAll();
  const events: string[] = [];
  TestBed.inject(OxEventService)
    .onEvents([OxEvents.OxTokenLogout, OxEvents.OxTokenRenewed, OxEvents.OxSessionLogout])
    .subscribe(({ key }) => events.push(key));
  const tokens = TestBed.inject(OxTokenService);
  const http = TestBed.inject(HttpTestingController);
  const signIn = (options: OxTokenOptions = {}) => {
    const login = tokens.login({ url: 'server', userId: 'José', password: 'pw', ...options });
    const request = http.expectOne('https://server/Token/');
    request.flush(answer);
    return login.then(() => request.request);
  };
  const press = async (id: string) => {
    closeDialog({ action: { id } });
    // Advancing by nothing still lets promise callbacks run, so the service can react to the
    // button before `press` returns.
    await vi.advanceTimersByTimeAsync(0);
  };
  return { tokens, http, events, timer, signIn, press };
}

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('OxTokenService', () => {
  it.each([true, false])('keeps the token, on a phone: %s', async (isMobile) => {
    const { tokens, signIn, events } = setUp({ isMobile });
    const request = await signIn();
    expect(request.headers.get('Authorization')).toBe('Basic Sm9zw6k6cHc=');
    expect(tokens.tokenData).toMatchObject({ userId: 'José', password: '', expiresInSecs: 3600 });
    expect(JSON.stringify(localStorage) + document.cookie).not.toContain('pw');

    // 3,300,000 ms is the life of 3600 s less a margin of 300 s. Setting the time runs no timers,
    // so it is the reading of `token` that must notice the end and report it.
    vi.setSystemTime(Date.now() + 3_300_000);
    expect(tokens.token).toBeUndefined();
    expect(events).toEqual(['OX_EVENT_TOKEN_LOGOUT']);
    expect(tokens.isLoggedIn).toBe(false);
  });

  // For 3600 and 600 seconds the margin is 300; for 300 and 10 it is a fifth of the life: 300 − 60
  // = 240 and 10 − 2 = 8. The moment of the end itself already counts as over.
  it.each([
    [3600, 3300],
    [600, 300],
    [300, 240],
    [10, 8],
  ])('lets a token that lives %i seconds count for %i', async (ExpiresIn, seconds) => {
    const { tokens } = setUp();
    await tokens.login({ fnFetchToken: async () => ({ ...answer, ExpiresIn }) });
    expect(tokens.getExpiresIn()).toBe(seconds);
    vi.setSystemTime(Date.now() + seconds * 1000);
    expect(tokens.isLoggedIn).toBe(false);
  });

  it('asks in time whether to renew, and does so with the remembered password', async () => {
    const { http, events, timer, signIn, press } = setUp();
    await signIn({ storePassword: true });
    // The token counts for 3300 s, and the question comes 10 s earlier, at 3,290,000 ms;
    // `autoClose` has the same 10 s. One second before that, nothing may show.
    await vi.advanceTimersByTimeAsync(3_289_000);
    expect(timer).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1_000);
    expect(timer).toHaveBeenCalledWith(expect.objectContaining({ autoClose: 10 }));
    await press('default');
    const renewal = http.expectOne('https://server/Token/');
    expect(renewal.request.headers.get('Authorization')).toBe('Basic Sm9zw6k6cHc=');
    renewal.flush(answer);
    await vi.advanceTimersByTimeAsync(0);
    expect(events).toEqual(['OX_EVENT_TOKEN_RENEWED']);
  });

  it('ends the session when the user declines or the renewal fails', async () => {
    const { http, events, signIn, press } = setUp();
    await signIn();
    await vi.advanceTimersByTimeAsync(3_290_000);
    await press('cancel');
    expect(events).toEqual(['OX_EVENT_TOKEN_LOGOUT']);

    // No dialog this time, so the renewal request goes out by itself at the same moment. `events`
    // still holds the entry of the first half, which is why only the last one is compared below.
    await signIn({ warnExpire: false, autoRenew: true });
    await vi.advanceTimersByTimeAsync(3_290_000);
    http.expectOne('https://server/Token/').flush('', { status: 401, statusText: 'No' });
    await vi.advanceTimersByTimeAsync(0);
    expect(events.at(-1)).toBe('OX_EVENT_SESSION_LOGOUT');
    expect(TestBed.inject(OxLocalStorageService).get('lastError')).toBe(
      'Token renewal operation failed.',
    );
  });

  it('goes on with a token that another tab has renewed', async () => {
    const { tokens, events, timer, signIn, press } = setUp();
    const cookies = TestBed.inject(OxCookieService);
    // Creating the session service also subscribes it to `OxTokenRenewed`. The record is taken
    // once at the start, so the checks below prove that renewals write into this very object.
    const { urlResolver } = TestBed.inject(OxSessionService);
    const renewElsewhere = (token: string) => {
      const record = { ...tokens.tokenData!, token, expiresUTC: Date.now() + 3_600_000 };
      cookies.set('custom.token.auth', record, new Date(record.expiresUTC));
    };
    await signIn();
    await vi.advanceTimersByTimeAsync(2_000_000);
    renewElsewhere('second');
    await vi.advanceTimersByTimeAsync(2_000_000);
    expect(timer).not.toHaveBeenCalled();
    expect(urlResolver.token).toBe('second');
    // The first token would have raised the question at 3,290,000 ms, which has passed. The second
    // ends at 2,000,000 + 3,600,000 = 5,600,000 ms; less 300 s of margin and 10 s of warning, its
    // question is due at 5,290,000 ms, where this step arrives.
    await vi.advanceTimersByTimeAsync(1_290_000);
    expect(timer).toHaveBeenCalledOnce();
    renewElsewhere('third');
    await press('$close');
    expect(urlResolver.token).toBe('third');
    expect(events).not.toContain('OX_EVENT_TOKEN_LOGOUT');
  });

  it.each([200, 401])('ignores a renewal that ends after a log-out, with %i', async (status) => {
    const { tokens, http, events, signIn } = setUp();
    await signIn({ storePassword: true });
    const renewal = tokens.renewToken();
    // The request is still open when the user logs out. A late 200 must not sign the user in
    // again, and a late 401 must not add a second log-out or reject the promise.
    tokens.logOut();
    http.expectOne('https://server/Token/').flush(answer, { status, statusText: 'Late' });
    await expect(renewal).resolves.toBeUndefined();
    expect(tokens.isLoggedIn).toBe(false);
    expect(events).toEqual(['OX_EVENT_TOKEN_LOGOUT']);
  });

  it('uses a token that no cookie can hold until the page is left', () => {
    const { tokens } = setUp();
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    // Acts like a browser that has dropped an oversized cookie: the token can then only come from
    // memory.
    vi.spyOn(TestBed.inject(OxCookieService), 'get').mockReturnValue(undefined);
    tokens.loginWithToken({
      url: '',
      userId: 'u',
      password: '',
      token: 'long',
      createdUTC: Date.now(),
      expiresUTC: Date.now() + 3_600_000,
      expiresInSecs: 3600,
    });
    expect(tokens.token).toBe('long');
    expect(console.error).toHaveBeenCalled();
  });

  it('signs in without a server in demo mode', async () => {
    const { tokens } = setUp();
    await tokens.login({ inDemoMode: true });
    expect(tokens.tokenData).toMatchObject({ expiresInSecs: 60_000 });
  });
});

describe('setLongTimeout', () => {
  it('waits longer than the browser can, and not a moment less', () => {
    vi.useFakeTimers();
    const handler = vi.fn();
    const days = 24 * 3_600_000;
    // Browser timers hold at most 2,147,483,647 ms, about 24.8 days, and 60 days are 5,184,000,000
    // ms. A single timer would fire far too early, so the wait has to be split.
    setLongTimeout(handler, 60 * days);
    vi.advanceTimersByTime(60 * days - 1);
    expect(handler).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(handler).toHaveBeenCalledTimes(1);
  });
});

describe('OxSessionService', () => {
  it('shares the address with the REST service and finds it again after a restart', () => {
    setUp();
    const session = TestBed.inject(OxSessionService);
    session.setConnection({ serverUrl: 'server/app', username: 'ann', tenantId: 't' });
    expect(TestBed.inject(OxRestService).restServiceUrl('S')).toBe('https://server/app/S/');

    // The address was saved as typed, without a protocol, so the newly configured one applies
    // after the restart. `tenantId` has no default and therefore stays in storage only.
    session.config['restProtocol'] = 'http';
    session.restoreConnection();
    expect(session.serverUrl).toBe('http://server/app');
    expect(session.userId).toBe('ann');
    expect(session.model.tenantId).toBeUndefined();
    expect(session.getSavedModel()?.tenantId).toBe('t');
  });

  it('empties what is held in memory when another server or user takes over', () => {
    setUp();
    const session = TestBed.inject(OxSessionService);
    const scope = TestBed.inject(OxSessionScope);
    session.setConnection({ serverUrl: 'https://server', username: 'ann' });
    const empty = vi.fn();
    const emptyForOthers = vi.fn();
    const store = vi.fn();
    const storeLate = scope.bind(store);
    let storeFromWithin = storeLate;
    scope.onClear(empty);
    // A handler bound while the scope is being emptied must not outlive it either: `clear` raises
    // the session number again after the holders have run.
    scope.onClear(() => (storeFromWithin = scope.bind(store)));
    scope.onUserChange(emptyForOthers);

    session.setConnection({ serverUrl: 'https://SERVER/', username: 'Ann' });
    expect(empty).not.toHaveBeenCalled();
    session.setConnection({ username: 'bob' });
    session.setConnection({ serverUrl: 'https://other' });
    // This is the third emptying, after `bob` and `other`, but `clear` leaves the holders for a
    // user change alone, hence two calls there.
    scope.clear();
    expect(empty).toHaveBeenCalledTimes(3);
    expect(emptyForOthers).toHaveBeenCalledTimes(2);
    storeLate(1);
    storeFromWithin(1);
    expect(store).not.toHaveBeenCalled();
  });

  it('keeps the token of one server from another', async () => {
    const { signIn } = setUp();
    const session = TestBed.inject(OxSessionService);
    await signIn();
    session.setConnection({ serverUrl: 'https://server/' });
    expect(session.urlResolver.token).toBe('abc');
    session.setConnection({ serverUrl: 'other' });
    expect(session.urlResolver.token).toBeUndefined();
  });

  it('logs out on request of the connectivity service', () => {
    const { events } = setUp();
    // The subscription to the log-out request is made in the constructor, so the service must
    // exist before the broadcast.
    TestBed.inject(OxSessionService);
    TestBed.inject(OxEventService).broadcast(OxEvents.OxSessionTriggerLogout);
    expect(events).toEqual(['OX_EVENT_TOKEN_LOGOUT', 'OX_EVENT_SESSION_LOGOUT']);
  });
});
