import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { NEVER, of } from 'rxjs';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxSysConfigService } from '@platform/core/start/sys-config-service';
import { OxAuthMethod } from '@platform/session/auth-method';
import {
  AppCommunicatorAction,
  AuthenticationMode,
} from '../communicator/app-communicator-message';
import type { AppCommunicatorMessage } from '../communicator/app-communicator-message';
import { OxSessionService } from '@platform/session/session-service';
import type { OxTokenData } from '@platform/session/token/token-data';
import { OxAppCommunicatorHostService } from './app-communicator-host-service';

const { ReadyForComms, InitialContextAndToken, TokenRenewed } = AppCommunicatorAction;

describe('OxAppCommunicatorHostService', () => {
  let host: OxAppCommunicatorHostService;
  let posted: AppCommunicatorMessage[];
  const partner = document.body.appendChild(document.createElement('iframe')).contentWindow!;

  beforeEach(() => {
    localStorage.clear();
    vi.spyOn(console, 'info').mockReturnValue();
    posted = [];
    partner.postMessage = (message: AppCommunicatorMessage) =>
      posted.push(structuredClone(message));
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    host = TestBed.inject(OxAppCommunicatorHostService);
  });

  afterEach(() => {
    TestBed.inject(OxSessionService).logOut();
    vi.restoreAllMocks();
  });

  function signIn(userId: string): void {
    TestBed.inject(OxSessionService).loginWithToken(createToken(userId));
  }

  function createToken(userId: string, token = `token of ${userId}`): OxTokenData {
    const expiresUTC = Date.now() + 3_600_000;
    const times = { createdUTC: Date.now(), expiresUTC, expiresInSecs: 3600 };
    return { url: 'https://server', userId, password: '', token, ...times };
  }

  /** Each test has channels of its own: the hosts of earlier ones go on listening. */
  function callFromPartner(channelId: string): void {
    const data = { source: host.createChannel(false, null, channelId), action: ReadyForComms };
    window.dispatchEvent(new MessageEvent('message', { data, source: partner }));
  }

  const renew = (record: OxTokenData) =>
    TestBed.inject(OxEventService).broadcast(OxEvents.OxTokenRenewed, record);

  it('gives partners the token, until another user signs in', () => {
    signIn('ann');
    host.initiateAppCommunicatorLibrary();
    callFromPartner('a');
    expect(posted).toEqual([
      {
        action: InitialContextAndToken,
        source: 'a',
        args: {
          token: {
            accessToken: 'token of ann',
            expiresIn: 3600,
            tokenType: 'Bearer',
            authenticationMode: AuthenticationMode.Token,
          },
          context: {
            appServer: 'https://server',
            user: 'ann',
            appChannelId: 'a',
            hostedInBrowser: true,
          },
        },
      },
    ]);
    renew(createToken('ann', 'new token'));
    signIn('Ann');
    renew(createToken('ann', 'newer token'));
    signIn('bob');
    renew(createToken('bob'));
    expect(posted.slice(1).map(({ action, args }) => [action, args.accessToken])).toEqual([
      [TokenRenewed, 'new token'],
      [TokenRenewed, 'newer token'],
    ]);
    callFromPartner('b');
    expect(posted.at(-1)!.args.token.accessToken).toBe('token of bob');
  });

  it('posts nothing while nobody is signed in, and answers the next call', () => {
    host.initiateAppCommunicatorLibrary();
    callFromPartner('c');
    expect(posted).toEqual([]);
    signIn('ann');
    callFromPartner('c');
    expect(posted).toHaveLength(1);
  });

  it("completes an application's providers with its own", () => {
    signIn('ann');
    TestBed.inject(OxSessionService).setConnection({ authMethod: OxAuthMethod.AzureAD });
    const token = { accessToken: 'x', expiresIn: 1, tokenType: 'Bearer' };
    host.initiateAppCommunicatorLibrary({
      tokenProvider: {
        GetInitialToken: () => of({ ...token, authenticationMode: AuthenticationMode.IdP }),
        OnTokenRenewed: () => NEVER,
      },
    });
    callFromPartner('d');
    expect(posted[0].args).toMatchObject({ token, context: { user: 'ann' } });
  });

  it.each([
    [undefined, false],
    [{}, false],
    [{ debug: false }, false],
    [{ debug: true }, true],
  ])('with the configuration %j debugs: %s', (section, isDebugging) => {
    TestBed.inject(OxSysConfigService).load({ 'ox.appcommunicator': section });
    host.connectionService.enableDebugMode(false);
    expect(host.debugEnabled).toBe(isDebugging);
  });
});
