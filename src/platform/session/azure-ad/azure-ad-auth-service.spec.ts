/*
 * Tests signing in and renewing a token through a Cordova plug-in that is replaced by a stub.
 * setUp installs the globals, clears local storage and cookies, gives the session a connection and
 * returns the service with the list of authorities that contexts were built for. Each test decides
 * through its argument whether the silent call can yield a token and how the interactive one
 * answers.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { OxCookieService } from '@platform/core/storage/cookie-service';
import { tokenStrings } from '@platform/core/strings/token-strings';
import { OxAuthMethod } from '../auth-method';
import { OxSessionService } from '../session-service';
import { OxErpAzureADAuthService } from './azure-ad-auth-service';

const settings = { WebAppID: 'web', NativeClientAppID: 'native', DirectoryID: 'directory' };

/** Puts the page into a container whose plug-in answers so. */
function setUp(plugin: { acquireTokenAsync?: () => Promise<object>; renew?: () => object } = {}) {
  const authorities: string[] = [];
  class AuthenticationContext {
    readonly tokenCache = {
      readItems: () => Promise.resolve([{ authority: 'https://authority/known' }]),
      clear: () => Promise.resolve(),
    };
    /**
     * Undefined unless a test supplies it, so in the second test an interactive sign-in would fail
     * and the silent way has to succeed.
     */
    readonly acquireTokenAsync = plugin.acquireTokenAsync;

    constructor(authority: string) {
      authorities.push(authority);
    }

    acquireTokenSilentAsync(...registration: string[]): Promise<object> {
      // Answers only for the web id followed by the native id: join then gives web,native, while
      // swapped or additional arguments are rejected like an unknown user.
      return plugin.renew && registration.join() === 'web,native'
        ? Promise.resolve(plugin.renew())
        : Promise.reject(new Error('Nobody is known.'));
    }
  }
  vi.stubGlobal('cordova', {});
  vi.stubGlobal('Microsoft', { ADAL: { AuthenticationContext } });
  localStorage.clear();
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
  TestBed.inject(OxCookieService).deleteAll();
  const session = TestBed.inject(OxSessionService);
  session.setConnection({
    serverUrl: 'server',
    authMethod: OxAuthMethod.AzureAD,
    azureADSettings: settings,
  });
  return { azureAd: TestBed.inject(OxErpAzureADAuthService), session, authorities };
}

afterEach(() => vi.unstubAllGlobals());

describe('OxErpAzureADAuthService in the container', () => {
  it('tells plainly that the user was not signed in', async () => {
    const { azureAd, session } = setUp({
      // The caller is to get the general text from tokenStrings instead of this message.
      acquireTokenAsync: () => Promise.reject(new Error('interaction_in_progress: See aka.ms/x')),
    });
    await expect(azureAd.callAzureLogin(settings, '/')).rejects.toThrow(tokenStrings.signInFailed);
    expect(session.isLoggedIn).toBe(false);
  });

  it('signs in, and renews after a restart', async () => {
    // Counts the calls, so the token's number tells how many there were: token1 after signing in,
    // token2 after the restart.
    let number = 0;
    const renew = () => ({
      accessToken: `token${++number}`,
      expiresOn: new Date(Date.now() + 3_600_000),
      userInfo: { uniqueId: 'ann' },
    });
    const { azureAd, session, authorities } = setUp({ renew });
    await azureAd.callAzureLogin(settings, '/');
    expect([azureAd.getUserId(), session.oxToken.token]).toEqual(['ann', 'token1']);
    expect(authorities.at(-1)).toBe('https://authority/known');

    session.restoreConnection();
    // Drops the options that the token had so far, so that the renewal below has to work with what
    // restore provides.
    session.oxToken.options = {};
    azureAd.restore();
    await session.oxToken.renewToken();
    expect([session.oxToken.token, session.urlResolver.token]).toEqual(['token2', 'token2']);
  });
});
