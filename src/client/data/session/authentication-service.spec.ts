/*
 * Follows `AuthenticationService` from a user name to a server and on to a sign-in step, and
 * checks which versions `validateServerVersion` lets pass. A test calls `start` for a kind of
 * device, subscribes, and then answers the HTTP calls in the order in which the service sends
 * them, since each reply sets off the next call. `environment` is one record for all tests, so it
 * is filled before and emptied after each. Navigation is a spy that resolves at once, and no route
 * is opened.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { firstValueFrom, lastValueFrom, of } from 'rxjs';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { environment } from '@client/data/constants/environment';
import { UserService } from '@client/data/proxies/user-service';
import { AuthenticationService } from '@client/data/session/authentication-service';
import { ClientSession } from '@client/data/session/client-session';
import type { WebServerData } from '@client/data/session/server-info';
import { validateServerVersion } from '@client/data/session/server-version';
import { appStrings } from '@client/strings/app-strings';

/**
 * With an empty `Version`, `proceedWithLogin` skips the version check.
 */
const serverAt = (ServerUrl: string, Version = '') =>
  ({ Proxy: false, ServerUrl, Version }) as WebServerData;

describe('AuthenticationService', () => {
  let http: HttpTestingController;
  let service: AuthenticationService;

  function start(isMobile: boolean): void {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([])],
    });
    // Must be set before the service is injected: `BasicInfoService` asks for the kind of device
    // once, when it is created, and on a desktop its constructor requests the configuration right
    // away.
    TestBed.inject(OxFeatureDetectionService).features.browserIsMobile = isMobile;
    http = TestBed.inject(HttpTestingController);
    service = TestBed.inject(AuthenticationService);
    vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  }

  function answer(address: string, body: object) {
    const call = http.expectOne(address);
    call.flush(body);
    return call.request;
  }

  beforeEach(() => {
    localStorage.clear();
    environment.webServerUrl = 'https://web.test';
  });

  afterEach(() => {
    // Every reader shares the record, other tests included.
    environment.baseUrl = environment.webServerUrl = '';
  });

  // A `null` in `choices` means that there is nothing to choose: a single zone is taken at once,
  // and its own web server is asked for the server. Without zones the list is empty, not `null`,
  // and the first answer's server stays.
  it.each([
    { zones: [], choices: 0 },
    { zones: ['one'], choices: null },
    { zones: ['one', 'two'], choices: 2 },
  ])('finds the server of a user whom the zones $zones know', async ({ zones, choices }) => {
    start(true);
    service.model.username = 'ann & bob';
    // Subscribes at once, so the first call is open when `answer` looks for it. Awaiting it here
    // would hang, as nobody would have replied.
    const found = firstValueFrom(service.getZoneServerData());
    answer('https://web.test/BasicInfo/GetWebServerData/', { Proxy: true, ServerUrl: 'front' });
    const { body } = answer(
      'https://web.test/Proxy/GetZonesForUser/',
      zones.map((name) => ({ WebUrl: `https://${name}.test` })),
    );
    // Left unescaped, the `&` would end the value after "ann ".
    expect(new URLSearchParams(body as string).get('username')).toBe('ann & bob');
    if (choices === null) {
      answer('https://one.test/BasicInfo/GetWebServerData/', serverAt('zone'));
    }

    const { WebServerData: server, ZoneLoginPackages: packages } = await found;
    expect(server.ServerUrl).toBe(choices === null ? 'zone' : 'front');
    expect(packages?.length ?? null).toBe(choices);
  });

  // A failure with status 200 is how `HttpClient` tells of a body that isn't JSON. `askWebServer`
  // turns it into `null`, which fails the same test as `{}`: neither names a proxy or a server.
  it.each<[string, (call: TestRequest) => void]>([
    ['a page', (call) => call.error(new ProgressEvent('parse'), { status: 200 })],
    ['other data', (call) => call.flush({})],
  ])('knows a wrong address by %s that it answers with', async (_answer, respond) => {
    start(true);
    const found = firstValueFrom(service.getZoneServerData());
    respond(http.expectOne('https://web.test/BasicInfo/GetWebServerData/'));

    await expect(found).rejects.toThrow(appStrings.invalidURLAccess);
  });

  it('takes the server of a desktop browser from the configuration, with the port', async () => {
    start(false);
    const found = firstValueFrom(service.getZoneServerData());
    // The "/" is trimmed to nothing, which leaves the page's origin, port included, as the web
    // server's address. The constructor and the question share this one call through
    // `shareReplay`.
    answer('sysconfig.json', { 'ox.login': { serverVD: 'server', webVD: '/' } });

    expect((await found).WebServerData.ServerUrl).toBe(`${window.location.origin}/server`);
    expect(environment.webServerUrl).toBe(window.location.origin);
  });

  it.each([
    ['names no server', '{}', appStrings.serverNotConfigured],
    ['has a mistake', '{,}', "sysconfig.json can't be read: "],
  ])('tells of a configuration that %s', async (_fault, text, message) => {
    start(false);
    const found = firstValueFrom(service.getZoneServerData());
    http.expectOne('sysconfig.json').flush(text);

    await expect(found).rejects.toThrow(message);
  });

  // The list [0, 2] holds `ZIDP` beside another kind, so the user has to choose; [2] holds nothing
  // else, and [1] lacks it. An empty list opens no step and leaves a message instead.
  it.each([
    { providers: [1], step: 'independent' },
    { providers: [2], step: 'zidp' },
    { providers: [0, 2], step: 'authproviders' },
    { providers: [], step: undefined },
  ])('opens the step for the providers $providers', async ({ providers, step }) => {
    start(true);
    const userService = TestBed.inject(UserService);
    vi.spyOn(userService, 'getAuthenticationProvidersForUser').mockReturnValue(of(providers));
    // `lastValueFrom` rejects when nothing was delivered; the `of(undefined)` for an unknown user
    // keeps that case from failing.
    await lastValueFrom(service.proceedWithLogin(serverAt('https://app.test', '26.2.0.1184')));

    // One call with one argument, itself a list of route commands: hence three brackets.
    const calls = step ? [[['/login', step]]] : [];
    expect(vi.mocked(TestBed.inject(Router).navigate).mock.calls).toEqual(calls);
    expect(service.model.statusText).toBe(step ? '' : appStrings.userNotFound);
  });

  it('never takes the token of one user or server to another', async () => {
    start(true);
    const session = TestBed.inject(ClientSession);
    service.model.username = 'ann';
    service.setServerConnection('https://app.test');
    session.setToken('secret');
    // Connecting again as the same user to the same server keeps the token.
    service.setServerConnection('https://app.test');
    expect(service.getToken()).toBe('secret');

    // The version is checked before the connection is changed, so a refused server leaves the old
    // connection and its token as they were.
    const tooOld = lastValueFrom(service.proceedWithLogin(serverAt('https://evil.test', '20.1')));
    await expect(tooOld).rejects.toThrow('20.1');
    expect(service.getToken()).toBe('secret');

    service.model.username = 'ben';
    service.setServerConnection('https://app.test');
    expect(service.isAuthenticated).toBe(false);
  });
});

describe('validateServerVersion', () => {
  it.each(['21.1.0', '21.1', '22.0.1', '26.2.0.1184', '21.10.0', 'nightly'])(
    'accepts %s',
    (version) => expect(() => validateServerVersion(version)).not.toThrow(),
  );

  // The parts count as numbers: 9.9 is older than 21.1, though as text it would sort after it. A
  // suffix makes "21.1.0-beta" fail where "21.1.0" passes. The message has to name the refused
  // version.
  it.each(['21.0.9', '9.9', '21.1.0-beta'])('refuses %s', (version) =>
    expect(() => validateServerVersion(version)).toThrow(version),
  );

  it('refuses a server that tells none', () => {
    expect(() => validateServerVersion('')).toThrow('not reporting its version');
  });
});
