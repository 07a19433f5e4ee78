/*
 * Tests how the login service reads a server's answer about sign-in methods, how it signs in, and
 * how it words a refusal, and also how account types are listed. The setUp function builds the
 * real services anew, replacing the HTTP backend and the start arguments, and its ask helper plays
 * one question and answer with the server. The services keep their state between such rounds, so
 * the order of calls within a test matters.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { OxPlatformKind } from '@platform/core/enums/object-enums';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxCookieService } from '@platform/core/storage/cookie-service';
import { OxAuthMethod } from '@platform/session/auth-method';
import { OxPlatformService } from '@platform/session/platform-service';
import { OxSessionService } from '@platform/session/session-service';
import { listAccountTypes } from './account-types';
import { OxAuthStatus } from './auth-config';
import type { OxAuthAnswer, OxAuthConfig } from './auth-config';
import { emptyLoginModel } from './login-model';
import { OxLoginService } from './login-service';
import { loginStrings } from './login-strings';

const { AzureAD, IdP, SSO, UsernamePassword } = OxAuthMethod;
const registration = { DirectoryID: 'D1', WebAppID: 'W1' };
const basic = { BasicAuthentication: { Enabled: true } };
const azure = { TokenAuthentication: { AzureBindingEnabled: true } };
const windows = { TokenAuthentication: { UsesWindowsBinding: true } };

function setUp(platform = OxPlatformKind.erp, startArguments: Record<string, string> = {}) {
  localStorage.clear();
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([])],
  });
  TestBed.inject(OxCookieService).deleteAll();
  vi.spyOn(TestBed.inject(OxSharedService), 'getInputArgument').mockImplementation(
    (name) => startArguments[name],
  );
  TestBed.inject(OxPlatformService).configure({ platform });
  const session = TestBed.inject(OxSessionService);
  // The connection is set before the login service is created, because the service's constructor
  // derives its first status from the session's server.
  session.setConnection({ serverUrl: 'server' });
  const service = TestBed.inject(OxLoginService);
  const http = TestBed.inject(HttpTestingController);
  /** What is delivered for an answer, or why nothing is. */
  const ask = (answer: OxAuthAnswer, tenantId = ''): Partial<OxAuthConfig> | string => {
    // Flushing delivers synchronously, so the outcome is settled before ask returns; it stays
    // 'nothing' when neither a value nor an error came.
    let outcome: Partial<OxAuthConfig> | string = 'nothing';
    service.initialize(tenantId).subscribe({
      // The copy is needed because the service goes on changing the same record: without it a
      // delivered NeedsTenantId would read as Complete by the time it is compared.
      next: (config) => (outcome = { ...config }),
      error: (error: Error) => (outcome = error.message),
    });
    http.expectOne(`https://server/api/.configuration?tenantId=${tenantId}`).flush(answer);
    return outcome;
  };
  return { service, session, http, ask };
}

afterEach(() => vi.restoreAllMocks());

describe('OxLoginService', () => {
  // Each row holds a name, the server's answer, the authmode start argument, and the expected
  // method and offer. Azure AD without a registration leaves the offer empty, and a requested
  // method that is unknown or not offered leaves the offer as it was.
  it.each<[string, OxAuthAnswer, string, OxAuthMethod, OxAuthMethod[]]>([
    ['a password', basic, '', UsernamePassword, [UsernamePassword]],
    ['Windows first', { ...windows, ...basic }, '', SSO, [SSO, UsernamePassword]],
    ['a provider', { IdentityProvider: { Enabled: true } }, '', IdP, [IdP]],
    ['no settings for Azure AD', azure, '', AzureAD, []],
    ['Azure AD', { ...azure, AzureADSettings: registration }, '', AzureAD, [AzureAD]],
    ['the method asked for', { ...windows, ...basic }, 'BASIC', UsernamePassword, [4]],
    ['one that is not offered', { ...windows, ...basic }, 'aad', SSO, [SSO, UsernamePassword]],
    ['one that is unknown', { ...windows, ...basic }, 'xyz', SSO, [SSO, UsernamePassword]],
    ['the only one', basic, 'aad', UsernamePassword, [UsernamePassword]],
  ])('offers %s', (_name, answer, authmode, authMethod, availableAuthMethods) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const { ask } = setUp(OxPlatformKind.erp, { authmode });
    expect(ask(answer)).toMatchObject({ authMethod, availableAuthMethods });
    // A warning is due when a request fails against several methods. A granted request such as
    // BASIC shrinks the offer to one, and with a single offered method the request is not looked
    // at, so both give a length of 1 and no warning.
    expect(warn).toHaveBeenCalledTimes(authmode && availableAuthMethods.length > 1 ? 1 : 0);
  });

  it('asks for a tenant until its registrations are known, and forgets them with the server', () => {
    const { service, session, ask } = setUp();
    expect(ask(azure)).toMatchObject({ status: OxAuthStatus.NeedsTenantId });
    // The delivered copy said NeedsTenantId, but the shared record has moved on, since the status
    // is completed after the delivery.
    expect(service.authConfig.status).toBe(OxAuthStatus.Complete);
    expect(ask(azure, 't1')).toBe('No azure settings were found for this tenant ID: t1');
    const found = { ...azure, AzureADSettings: registration, AzureADSettingsList: [registration] };
    expect(ask(found, 't2')).toMatchObject({ tenantId: 't2', azureADSettings: registration });
    // This answer carries no registration; the one found for t2 is kept because the server is
    // still the same.
    expect(ask(azure)).toMatchObject({ azureADSettings: registration });
    session.setConnection({ serverUrl: 'other' });
    // Calling configure directly needs no request. The changed server alone makes it drop the
    // registrations.
    service.configure(azure, '');
    expect(service.authConfig).toMatchObject({ azureADSettings: null, azureADSettingsList: [] });
  });

  it('falls back to a password without an answer, and asks nothing for custom platforms', () => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const { service, http } = setUp();
    const delivered: number[] = [];
    service.initialize().subscribe(({ authMethod }) => delivered.push(authMethod));
    http.expectOne(({ url }) => url.includes('.configuration')).error(new ProgressEvent('error'));
    // The fake clock must run before the subscription, which starts the timer of the timeout.
    // Advancing by 10,000 ms reaches the service's limit, and the timeout then cancels the pending
    // request.
    vi.useFakeTimers();
    service.initialize().subscribe(({ authMethod }) => delivered.push(authMethod));
    vi.advanceTimersByTime(10_000);
    vi.useRealTimers();
    expect(http.expectOne(({ url }) => url.includes('.configuration')).cancelled).toBe(true);

    TestBed.inject(OxPlatformService).configure({ platform: OxPlatformKind.custom });
    service.initialize().subscribe(({ status }) => delivered.push(status));
    // The first two entries are methods, from the network error and the timeout; the third is a
    // status, from the custom platform.
    expect(delivered).toEqual([UsernamePassword, UsernamePassword, OxAuthStatus.NeedsServerUrl]);
    http.verify();
  });

  it('keeps the session when a signature is refused', async () => {
    const { service, session, http } = setUp();
    const signIn = async (username: string, status: number, options = {}) => {
      const model = { ...emptyLoginModel(), serverUrl: 'server', username, ...options };
      const login = service.login({ ...model, allowBlankPassword: true }, {});
      // Lets login get past its await of the absent validation hook, so that the token request
      // exists when expectOne looks for it.
      await Promise.resolve();
      const request = http.expectOne('https://server/Token/');
      const answer = { AccessToken: username, TokenType: 'Bearer', ExpiresIn: 3600 };
      request.flush(answer, { status, statusText: 'Answer' });
      return login;
    };
    await signIn('ann', 200);
    const refused = signIn('bob', 401, { avoidPreviousSessionTermination: true });
    await expect(refused).rejects.toThrow(loginStrings.connectionUserPassword);
    // Bob's refused attempt must leave both Ann's name and her token in the session.
    expect([session.userId, session.oxToken.token]).toEqual(['ann', 'ann']);
  });

  // For 401 a text or an ErrorMessage from the server is shown, unless it is empty or looks like
  // markup. The other statuses have fixed texts, and 0 stands for a request without a response.
  it.each([
    [401, 'Locked', 'Locked'],
    [401, { ErrorMessage: 'Closed' }, 'Closed'],
    [401, { ErrorMessage: '' }, loginStrings.connectionUserPassword],
    [401, '<html>Proxy</html>', loginStrings.connectionUserPassword],
    [400, null, loginStrings.tokenAuthError],
    [403, null, loginStrings.connectionPasswordExpired],
    [0, null, loginStrings.connectionUserPassword],
  ])('explains the status %i with %j', (status, error, text) => {
    expect(setUp().service.getErrorDesc({ status, error })).toBe(text);
  });
});

it('lists methods and registrations by their texts', () => {
  const named = (Description: string, WebAppID: string) => ({
    ...registration,
    WebAppID,
    Description,
  });
  // Covers a description of 70 characters, which is cut to 50, a blank one, which is left out, and
  // an ordinary one. The expected list is ordered by the shown text, not by the input.
  const registrations = [named('x'.repeat(70), '1'), named(' ', '2'), named('Branch', '3')];
  expect(listAccountTypes([AzureAD, SSO, UsernamePassword], registrations)).toEqual([
    { code: 'D1|2', value: 'Azure Active Directory' },
    { code: 'D1|3', value: 'Azure Active Directory: Branch' },
    { code: 'D1|1', value: `Azure Active Directory: ${'x'.repeat(50)}` },
    { code: UsernamePassword, value: 'Oxbrel Basic' },
    { code: SSO, value: 'SSO' },
  ]);
});
