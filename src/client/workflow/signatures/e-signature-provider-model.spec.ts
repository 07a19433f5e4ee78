/*
 * Checks how the provider model obtains, hands out, renews and drops the user's authorisation,
 * with fakes for the hub, the server calls, the page opener and the toasts. Two subjects stand for
 * the hub: one says whether there is a connection, the other delivers sign-in results through
 * notice(). Timers are faked, so the waits for the connection and for the renewal pass only when a
 * test advances them.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, of, throwError } from 'rxjs';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxSessionScope } from '@platform/session/session-scope';
import { deploymentSettings } from '@client/data/constants/deployment-settings';
import { CompanyInstanceHubService } from '@client/data/hub/company-instance-hub-service';
import type { SignInNotice } from '@client/data/hub/company-instance-hub-service';
import { ESignService } from '@client/data/proxies/e-sign-service';
import { ESignatureProviderModel } from './e-signature-provider-model';
import { OutsidePageOpener } from './outside-page-opener';

describe('ESignatureProviderModel', () => {
  const open = vi.fn();
  const refreshToken = vi.fn();
  const getDocuSignSettings = vi.fn();
  const showToast = vi.fn();
  const done = vi.fn();
  let sendDocuSign: BehaviorSubject<SignInNotice | undefined>;
  // Made once for all tests, so its value carries over: a test that takes the connection away has
  // to put it back before it ends.
  const connected = new BehaviorSubject<string | undefined>('page');
  const account = { is_default: true, base_uri: 'https://sign.test', account_id: '7' };
  // Without expires_in the token has no lifetime; other accounts can be passed to leave the user
  // without a default one.
  const notice = (expires_in?: number, accounts: object[] = [account]) =>
    sendDocuSign.next({ UserInfo: { accounts }, Token: { id: 'first', expires_in } });
  let provider: ESignatureProviderModel;

  beforeEach(() => {
    vi.useFakeTimers();
    // Has to come before the return value set below, which it would wipe out.
    vi.resetAllMocks();
    deploymentSettings.docuSignTrialDomain = 'account.sign.test';
    sendDocuSign = new BehaviorSubject<SignInNotice | undefined>(undefined);
    getDocuSignSettings.mockReturnValue(of({ IsTrialAccount: true }));
    const hub = { init: vi.fn(), connected, sendDocuSign };
    TestBed.configureTestingModule({
      providers: [
        { provide: CompanyInstanceHubService, useValue: hub },
        { provide: ESignService, useValue: { getDocuSignSettings, refreshToken } },
        { provide: OutsidePageOpener, useValue: { open } },
        { provide: OX_TOAST_PORT, useValue: { show: showToast } },
      ],
    });
    // Injected only after the fakes are in place, because the constructor subscribes to the hub at
    // once.
    provider = TestBed.inject(ESignatureProviderModel);
  });

  afterEach(() => {
    vi.useRealTimers();
    deploymentSettings.docuSignTrialDomain = '';
  });

  it('runs only what the user wanted last, once, after the sign-in', () => {
    const forgotten = vi.fn();
    provider.authorize().subscribe(forgotten);
    provider.authorize().subscribe(done);
    expect(open).toHaveBeenCalledTimes(2);
    // No default account means a toast and no authorisation, so the latest caller goes on waiting
    // for the next notice.
    notice(3600, [{ ...account, is_default: false }]);
    expect(showToast).toHaveBeenCalledOnce();
    notice(3600);
    // The caller has had its one value by now, so a further notice must not reach it.
    notice(3600);
    expect(forgotten).not.toHaveBeenCalled();
    expect(done).toHaveBeenCalledExactlyOnceWith({
      BaseUri: 'https://sign.test/restapi/v2/accounts/7/',
      AccountId: '7',
      Token: { id: 'first', expires_in: 3600 },
    });
  });

  it('renews the sign-in in time, and asks for a new one when that fails or the session ends', () => {
    refreshToken.mockReturnValueOnce(of({ id: 'second', expires_in: 3600 }));
    refreshToken.mockReturnValueOnce(throwError(() => new Error('Too late')));
    notice(3600);
    // A lifetime of 3600 seconds puts the renewal at 3600 * 750 = 2,700,000 ms; this stops one
    // millisecond short of it.
    vi.advanceTimersByTime(2_699_999);
    expect(refreshToken).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    provider.authorize().subscribe(done);
    expect(done.mock.lastCall![0].Token.id).toBe('second');
    // The second token also lives 3600 seconds, so its renewal falls due after the same time
    // again. This one fails, which leaves no authorisation.
    vi.advanceTimersByTime(2_700_000);
    expect(showToast).toHaveBeenCalledOnce();
    provider.authorize().subscribe(done);
    expect(open).toHaveBeenCalledOnce();

    // Without a lifetime there is nothing to renew.
    notice();
    // No timer can be set for longer than 2 ** 31 - 1 ms, so a renewal still pending would have
    // run by now.
    vi.advanceTimersByTime(2 ** 31);
    expect(refreshToken).toHaveBeenCalledTimes(2);
    // Drops the authorisation that the last notice brought, so the next caller is sent to the
    // sign-in page and gets nothing yet.
    TestBed.inject(OxSessionScope).clear();
    provider.authorize().subscribe(done);
    expect(open).toHaveBeenCalledTimes(2);
    expect(done).toHaveBeenCalledTimes(2);
  });

  it('waits for the connection on which the sign-in is answered, and says when it is missing', () => {
    connected.next(undefined);
    provider.authorize().subscribe(done);
    expect(provider.isConnecting).toBe(true);
    vi.advanceTimersByTime(10_000);
    expect(provider.isConnecting).toBe(false);
    expect(showToast.mock.lastCall![0].message).toContain('connection');

    // Asked again while the connection is still missing: the page opens only when the connection
    // comes.
    provider.authorize().subscribe(done);
    connected.next('page');
    expect(provider.isConnecting).toBe(false);
    expect(open).toHaveBeenCalledOnce();
  });

  it('says when no e-signature service is set up', () => {
    // Holds for one answer only. The second call below gets the settings from beforeEach, since an
    // empty answer is not kept.
    getDocuSignSettings.mockReturnValueOnce(of({ Result: null }));
    provider.authorize(false).subscribe(done);
    expect(showToast).toHaveBeenCalledOnce();

    // An address without a host would take the session's token elsewhere.
    deploymentSettings.docuSignTrialDomain = '';
    provider.authorize().subscribe(done);
    expect(showToast).toHaveBeenCalledTimes(2);
    expect(open).not.toHaveBeenCalled();
    expect(done).not.toHaveBeenCalled();
  });
});
