/*
 * Checks that a token in the shared `localStorage` reaches only the user and server that it was
 * stored for. The first tests open pages of two sites on one origin, the later ones play another
 * tab by writing its settings directly. `empty` records whether the page's data was cleared, and a
 * router spy records where the page went.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import type { Navigation } from '@angular/router';
import { OxSysConfigLoader } from '@platform/core/start/sys-config-loader';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxSessionService } from '@platform/session/session-service';
import { ClientSession } from './client-session';

describe('ClientSession of two sites on one host', () => {
  /** Opens a page of the site that names this folder as its server's. */
  function open(serverVD: string): ClientSession {
    // A fresh injector over the same `localStorage` acts as another page. Sessions from earlier
    // calls are still used after it.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
    TestBed.inject(OxSysConfigLoader).config = { 'ox.login': { serverVD } };
    const session = TestBed.inject(ClientSession);
    TestBed.inject(OxSessionService).restoreConnection();
    return session;
  }

  const connect = (session: ClientSession, folder: string) =>
    session.connect({ serverUrl: `${window.location.origin}/${folder}`, username: 'ann' });

  it('never takes the token of one to the other', () => {
    localStorage.clear();
    const first = open('first');
    connect(first, 'first');
    first.setToken('of the first');
    const second = open('second');
    expect(second.token).toBeUndefined();
    // A slash at the end names the same server, so this page finds the token.
    expect(open('first/').token).toBe('of the first');

    connect(second, 'second');
    second.setToken('of the second');
    expect(first.token).toBe('of the first');
    // The storage now belongs to the second site. Connecting to the first again must not pick up
    // that token, neither here nor in a page opened afterwards.
    connect(first, 'first');
    expect([first.token, open('first').token]).toEqual([undefined, undefined]);
  });
});

describe('ClientSession beside another tab', () => {
  const empty = vi.fn();
  let session: ClientSession;

  /** Stores what a sign-in or log-out in another tab leaves behind. */
  function storeElsewhere(token: string | undefined, userId: string, serverUrl = 'server'): void {
    // Writing alone sends no event: browsers tell only other documents of a change, so the tests
    // dispatch `storage` themselves.
    const settings = TestBed.inject(OxLocalStorageService);
    const { model } = TestBed.inject(OxSessionService);
    settings.set('ox.session.server', { ...model, userId, serverUrl });
    settings.set('vyr.Token', token);
  }

  beforeEach(() => {
    localStorage.clear();
    empty.mockClear();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
    session = TestBed.inject(ClientSession);
    session.connect({ serverUrl: 'server', username: 'ann' });
    session.setToken('own');
    // Registered after the sign-in above, so that nothing done there counts as a clearing.
    TestBed.inject(OxSessionScope).onClear(empty);
    vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  });

  it.each([
    ['a renewed token', 'new', 'ANN', 'https://Server/', undefined],
    ['another user', 'new', 'bob', 'server', '/home'],
    ['the same name on another server', 'new', 'ann', 'other', '/home'],
    ['a log-out', undefined, 'ann', 'server', '/login'],
  ])('starts over or goes on, after %s', (_change, token, userId, serverUrl, address) => {
    storeElsewhere(token, userId, serverUrl);
    window.dispatchEvent(new StorageEvent('storage'));
    expect(session.token).toBe(token);
    expect(empty.mock.calls.length > 0).toBe(Boolean(address));
    expect(vi.mocked(TestBed.inject(Router).navigateByUrl).mock.calls).toEqual(
      address ? [[address, { replaceUrl: true }]] : [],
    );
    const connection = { serverUrl, username: userId };
    expect(TestBed.inject(OxSessionService).isOtherSession(connection)).toBe(false);
  });

  it('goes on to the sign-in that names its screen, after a log-out', () => {
    const router = TestBed.inject(Router);
    const extractedUrl = router.parseUrl('/login?return=%2Fworkflow');
    // A navigation to the sign-in is already under way. A second one to plain "/login" would lose
    // the screen to return to.
    vi.spyOn(router, 'currentNavigation').mockReturnValue({ extractedUrl } as Navigation);
    storeElsewhere(undefined, 'ann');
    window.dispatchEvent(new StorageEvent('storage'));
    expect(session.token).toBeUndefined();
    expect(empty).toHaveBeenCalled();
    expect(router.navigateByUrl).not.toHaveBeenCalled();
  });

  it('ends what it does as its own user, and leaves the token of the next one alone', async () => {
    storeElsewhere('new', 'bob');
    const tokens = [session.token];
    session.changedElsewhere.subscribe(() => tokens.push(session.token));
    // Whoever is told of the change, or clears up, still reads the old token, so that a last call
    // goes out as the old user. The set folds repeated reads into one: a single foreign token
    // would show.
    empty.mockImplementation(() => tokens.push(session.token));
    await Promise.resolve();
    expect(new Set(tokens)).toEqual(new Set(['own']));
    expect(session.token).toBe('new');

    storeElsewhere('newer', 'eve');
    // Dropping its own token must not delete the one that another tab has stored meanwhile.
    session.dropToken();
    await Promise.resolve();
    expect(session.token).toBe('newer');
  });
});
