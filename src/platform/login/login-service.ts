/*
 * Learns from a server which sign-in methods it offers, keeps that in one shared record, and
 * carries a sign-in through to the session. The record is filled by initialize, through configure
 * when an answer arrives. Then login runs the validation hook and branches on the model's method:
 * passwords and SSO fetch a token directly, while IdP and Azure AD go on through
 * handleAuthCallback. Both ways meet in onCompleteLogin, which stores the connection, checks the
 * user and opens the return route. Failures reach the caller as rejected promises.
 */
import { Location } from '@angular/common';
import { HttpClient } from '@angular/common/http';
import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, defer, finalize, firstValueFrom, of, switchMap, timeout } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxPlatformKind } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxLoginPort } from '@platform/core/ports/login-port';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { oxStrEqCi } from '@platform/core/utils/text';
import type { OxAzureToken } from '@platform/device/azure-ad-plugin';
import { OxAuthMethod } from '@platform/session/auth-method';
import { OxErpAzureADAuthService } from '@platform/session/azure-ad/azure-ad-auth-service';
import { OxIdPAuthService } from '@platform/session/identity-provider/idp-auth-service';
import { OxPlatformService } from '@platform/session/platform-service';
import { OxSessionService } from '@platform/session/session-service';
import { eSignPath } from '@platform/session/token/token-service';
import type { OxTokenOptions } from '@platform/session/token/token-service';
import { codeOfRegistration, findRegistration } from './account-types';
import { OxAuthStatus, authMethodOf, noServerSettings, takeOfferedMethods } from './auth-config';
import type { OxAuthAnswer, OxAuthConfig } from './auth-config';
import type { OxLoginModel } from './login-model';
import { loginStrings } from './login-strings';

/** The account with which the application shows itself without a server. */
export interface OxDemoAccount {
  demoServer?: string;
  demoUsername?: string;
  demoPassword?: string;
}

const productTypePath = 'ox.auth.server.platform';
const previousUserPath = 'OxAzurePreviousUser';
/**
 * Used when the server gives no answer, or an answer without a ProductType.
 */
const defaultProduct = 'OxbrelErp';
/** How long a server may take to say how its users sign in, in milliseconds. */
const answerTime = 10_000;

/** Learns from a server how users sign in to it, and signs them in. */
@Injectable({ providedIn: 'root' })
export class OxLoginService extends OxServiceBase implements OxLoginPort {
  /**
   * Like isIdpCallback, cleared as the first step of handleAuthCallback, before a hook can fail.
   */
  isAzureCallback = false;
  isIdpCallback = false;
  /** What is known of the server asked last; one record, changed in place. */
  readonly authConfig: OxAuthConfig;
  /**
   * The server of the last configure call. While it stays the same, registrations found earlier
   * are kept, so a later answer without them does not lose what a tenant ID has brought.
   */
  private configuredServer = '';

  constructor(
    sharedService: OxSharedService,
    private readonly http: HttpClient,
    private readonly log: OxLogService,
    private readonly oxLocalStorage: OxLocalStorageService,
    private readonly location: Location,
    private readonly router: Router,
    private readonly platformService: OxPlatformService,
    private readonly session: OxSessionService,
    private readonly azureAd: OxErpAzureADAuthService,
    private readonly identityProvider: OxIdPAuthService,
  ) {
    super(sharedService);
    this.authConfig = {
      shouldShowLogin: true,
      status: session.serverUrl ? OxAuthStatus.Unknown : OxAuthStatus.NeedsServerUrl,
      authMethod: OxAuthMethod.Unknown,
      requestedAuthMethod: null,
      availableAuthMethods: [],
      ...noServerSettings(),
    };
  }

  get shouldShowLogin(): boolean {
    return !this.session.isLoggedIn;
  }

  /** Whether the server must be asked again, with the user's tenant. */
  get shouldShowTenantId(): boolean {
    // Once initialize has ended with a server's answer the status is complete, so a missing tenant
    // has to be noticed while the record is being delivered.
    const { authMethod, status } = this.authConfig;
    return (
      this.shouldShowLogin &&
      authMethod === OxAuthMethod.AzureAD &&
      !this.session.tenantId &&
      status !== OxAuthStatus.Complete
    );
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxLoginService', configKey: `ox.${OxPlatformKind.custom}.login` };
  }

  /**
   * Asks the session's server how to sign in, and delivers what is known then. The status becomes
   * complete right after the delivery. Without an answer a name and a password count.
   */
  initialize(tenantId = '', inDemoMode = false, isForced = false): Observable<OxAuthConfig> {
    // Deferring reads the session and the platform at each subscription, not when initialize is
    // called.
    return defer(() => {
      const { authConfig } = this;
      const { serverUrl } = this.session;
      if (serverUrl && !inDemoMode && this.platformService.platform !== OxPlatformKind.custom) {
        return this.askServer(serverUrl, tenantId, isForced);
      }
      // Nothing is asked in demo mode, without a server, or on a custom platform, which reports
      // NeedsServerUrl even if a server is set. The authMethod stays as it was.
      authConfig.status = inDemoMode ? OxAuthStatus.Complete : OxAuthStatus.NeedsServerUrl;
      authConfig.availableAuthMethods = [];
      authConfig.requestedAuthMethod = null;
      return of(authConfig);
    });
  }

  /** Takes over a server's answer. */
  configure(answer: OxAuthAnswer, tenantId: string): void {
    const { authConfig, session } = this;
    // The old server's settings must be cleared before the answer is taken over, or the
    // registrations that the new answer brings would be wiped.
    if (session.serverUrl !== this.configuredServer) {
      this.configuredServer = session.serverUrl;
      Object.assign(authConfig, noServerSettings());
    }
    takeOfferedMethods(authConfig, answer, tenantId);
    // Comes after the offer is filled, since the requested method is checked against it.
    this.takeRequestedMethod();
    authConfig.shouldShowLogin = this.shouldShowLogin;
  }

  /**
   * An unknown word arrives as undefined. The check uses the current offer, so it has to run
   * before that is narrowed to one method.
   */
  requestedAuthModeIsValid(method: OxAuthMethod | undefined): method is OxAuthMethod {
    if (method === undefined) {
      console.warn(
        'Requested authentication method is invalid. Valid values are: [basic, idp, aad]',
      );
      return false;
    }
    const isAvailable = this.authConfig.availableAuthMethods.includes(method);
    if (!isAvailable) {
      console.warn('Requested authentication method is not available.');
    }
    return isAvailable;
  }

  /** The Azure AD registration that the start address names. */
  getAzureKey(): { DirectoryID: string; WebAppID: string; IsValid: boolean } {
    const key = {
      DirectoryID: this.sharedService.getInputArgument('directoryid') ?? '',
      WebAppID: this.sharedService.getInputArgument('webappid') ?? '',
    };
    const { azureADSettingsList } = this.authConfig;
    // IsValid is false until an answer has brought the registrations, because the key is looked up
    // among those known so far.
    return { ...key, IsValid: !!findRegistration(azureADSettingsList, codeOfRegistration(key)) };
  }

  /** Signs in by the method of the model. Fails with a text for the user. */
  async login(model: OxLoginModel, demo: OxDemoAccount): Promise<void> {
    const { username, password, serverUrl } = model;
    // Settled before the validation hook runs: a hook that changes the model affects the sign-in
    // but not the demo mode. The Boolean test rules out a demo without a server, even if
    // demoServer is not configured.
    const inDemoMode =
      oxStrEqCi(username, demo.demoUsername) &&
      password === demo.demoPassword &&
      Boolean(serverUrl) &&
      oxStrEqCi(serverUrl, demo.demoServer);
    await model.fnCustomValidation?.(model);
    await this.getSession(model, inDemoMode);
  }

  /**
   * Signs in, and for an e-signature protects the session that is already running. The mark in
   * local storage is set before the attempt and stays after a success; a failure puts back the
   * mark and the user name, then passes the error on.
   */
  async getSession(model: OxLoginModel, inDemoMode: boolean): Promise<void> {
    if (!model.avoidPreviousSessionTermination) {
      return this.signIn(model, inDemoMode);
    }
    const { oxLocalStorage, session } = this;
    const formerUser = session.userId;
    const wasESignature = oxLocalStorage.get<boolean>(eSignPath);
    oxLocalStorage.set(eSignPath, true);
    try {
      await this.signIn(model, inDemoMode);
    } catch (error) {
      // The session goes on, and the next start must find it.
      oxLocalStorage.set(eSignPath, Boolean(wasESignature));
      session.setConnection({ username: formerUser });
      throw error;
    }
  }

  /** Goes on after a sign-in that another party has completed. */
  async handleAuthCallback(model: OxLoginModel): Promise<void> {
    this.isAzureCallback = false;
    this.isIdpCallback = false;
    // A failing hook leaves here, before the connection is stored or the login is broadcast.
    await model.fnOnTokenRetrieved?.(model, false);
    if (!(await this.onCompleteLogin(model))) {
      const { invalidErpUserMapping } = loginStrings;
      this.oxLocalStorage.set('lastError', invalidErpUserMapping);
      this.session.logOut(true);
      throw new Error(invalidErpUserMapping);
    }
    // Sent last, so listeners hear of the login only after the user has been accepted.
    this.sharedService.oxEventSvc.broadcast(
      OxEvents.OxSessionLogin,
      this.session.oxToken.tokenData,
    );
  }

  /** Remembers the connection, and opens the route that the user came from. */
  async onCompleteLogin(model: OxLoginModel, inDemoMode = false): Promise<boolean> {
    this.session.setConnection(model, inDemoMode);
    // firstValueFrom subscribes at once, so the check starts after the connection is stored and
    // before the navigation begins. Its result is awaited further down.
    const validation = firstValueFrom(this.validateUserId(model));
    if (model.routeBackTo) {
      void this.router.navigateByUrl(model.routeBackTo);
    }
    const isExpected = await validation;
    // Runs whether the check answered true or false, so a refused signer is signed out at Azure AD
    // too.
    await this.logOutCurrentUserIfAzureESignLogin(model);
    if (isExpected) {
      model.fnOnSuccess?.(model);
    }
    // On false the callers in this class log out and throw; the success hook has then been
    // skipped.
    return isExpected;
  }

  /** Leaves nobody signed in at Azure AD who only came to sign a document. */
  async logOutCurrentUserIfAzureESignLogin(model: OxLoginModel): Promise<void> {
    const { authMethod, avoidPreviousSessionTermination } = model;
    if (avoidPreviousSessionTermination && authMethod === OxAuthMethod.AzureAD) {
      // Compares with the user that signInAtAzureAd noted before the signer came. If ann was noted
      // and bob has signed, bob is signed out; if ann signed herself, she stays. Without a noted
      // user the signer is signed out. A failure of that is only logged.
      const previousUser = this.oxLocalStorage.get<string>(previousUserPath);
      if (!previousUser || previousUser !== this.azureAd.getUserId()) {
        await this.azureAd
          .logOutAccount()
          .catch((error: unknown) => this.log.warn('The signer is still signed in.', error));
      }
    }
  }

  /** Whether the signed-in user is the one expected. Applications with a check of their own override it. */
  validateUserId(_model?: unknown): Observable<boolean> {
    // An override has to emit a value: onCompleteLogin waits for the first one, and an observable
    // that completes without any makes the sign-in fail.
    return of(true);
  }

  /** Why a server refused a token, in words for the user. */
  getErrorDesc({ status, error }: Pick<HttpErrorResponse, 'status' | 'error'>): string {
    switch (status) {
      case 400:
        return loginStrings.tokenAuthError;
      case 401: {
        // The body may be plain text, an object or null. 'Locked' is shown as it is, while an
        // empty text or one that starts with '<', even after spaces, gives way to the general
        // message.
        const text: unknown = typeof error === 'string' ? error : error?.ErrorMessage;
        // A server on the way answers with a page.
        return typeof text === 'string' && text && !/^\s*</.test(text)
          ? text
          : loginStrings.connectionUserPassword;
      }
      case 403:
        return loginStrings.connectionPasswordExpired;
      // Also reached by status 0, which Angular reports when no response came, and by errors that
      // carry no status.
      default:
        return loginStrings.connectionUserPassword;
    }
  }

  /** Forgets the server and the user. */
  reset(): void {
    this.session.reset();
  }

  private askServer(
    serverUrl: string,
    tenantId: string,
    isForced: boolean,
  ): Observable<OxAuthConfig> {
    const { authConfig } = this;
    // The timeout also cancels the request. Because catchError stands before switchMap, it covers
    // just the request and the timeout; an error thrown while the answer is handled still reaches
    // the subscriber.
    return this.http.get<OxAuthAnswer>(`${serverUrl}/api/.configuration?tenantId=${tenantId}`).pipe(
      timeout(answerTime),
      catchError((error: unknown) => {
        this.log.warn(
          'The platform configuration API failed, using default platform of OxbrelErp and Username/Password authentication mode.',
          error,
        );
        return of(null);
      }),
      switchMap((answer) => {
        // An empty body counts like a failed request. The list of offered methods is not touched
        // here.
        if (!answer) {
          authConfig.authMethod = OxAuthMethod.UsernamePassword;
          this.followProduct(defaultProduct);
          return of(authConfig);
        }
        this.configure(answer, tenantId);
        // The method is known only after configure. Throwing here, before finalize is attached,
        // keeps the status from becoming complete.
        if (tenantId && authConfig.authMethod === OxAuthMethod.AzureAD && !answer.AzureADSettings) {
          throw new Error(`No azure settings were found for this tenant ID: ${tenantId}`);
        }
        // Overrides what configure has set, so that a forced call shows the login even to a user
        // who is signed in.
        authConfig.shouldShowLogin = isForced || this.shouldShowLogin;
        // The subscriber gets the record first, with a status such as NeedsTenantId still in it;
        // finalize then completes it. A subscriber that needs the earlier status must read it
        // during the delivery.
        return of(authConfig).pipe(
          finalize(() => {
            authConfig.status = OxAuthStatus.Complete;
            this.followProduct(answer.ProductType ?? defaultProduct);
          }),
        );
      }),
    );
  }

  private takeRequestedMethod(): void {
    const { authConfig } = this;
    // The start argument goes before the session's wish, and an empty argument counts as none.
    // With Windows and Basic on offer, BASIC leaves just UsernamePassword, while aad changes
    // nothing but logs a warning. A single offered method is kept whatever was requested.
    const text =
      this.sharedService.getInputArgument('authmode') || this.session.requestedAuthMethod;
    if (text && authConfig.availableAuthMethods.length > 1) {
      const method = authMethodOf(text);
      if (this.requestedAuthModeIsValid(method)) {
        authConfig.authMethod = method;
        authConfig.requestedAuthMethod = text;
        authConfig.availableAuthMethods = [method];
      }
    }
  }

  /** Applications for any product start over when the server turns out to be another one. */
  private followProduct(productType: string): void {
    if (
      this.platformService.platform === OxPlatformKind.dynamic &&
      productType !== this.oxLocalStorage.get(productTypePath)
    ) {
      // Stored before the reload; otherwise the restarted application would see the same
      // difference again and reload without end.
      this.oxLocalStorage.set(productTypePath, productType);
      // Put off to a later task, so that the code now running, such as a delivery, can finish
      // first.
      setTimeout(() => window.location.reload());
    }
  }

  private async signIn(model: OxLoginModel, inDemoMode: boolean): Promise<void> {
    const { serverUrl, username, password, allowBlankPassword } = model;
    // The model's tokenOptions come last and so override the values above them. A blank password
    // is sent as '.' if the model allows it, and as an empty text if not.
    const options: OxTokenOptions = {
      url: serverUrl,
      userId: username,
      password: password || (allowBlankPassword ? '.' : ''),
      inDemoMode,
      storeESignToken: model.avoidPreviousSessionTermination,
      ...model.tokenOptions,
    };
    switch (model.authMethod) {
      case OxAuthMethod.IdP:
        return this.endForeignSignIn(model, await this.identityProvider.validateAndSignIn(model));
      case OxAuthMethod.AzureAD:
        return this.endForeignSignIn(model, !!(await this.signInAtAzureAd(model))?.accessToken);
      // The name and password are blanked after the options are merged, so tokenOptions cannot
      // bring them back.
      case OxAuthMethod.SSO:
        // Without a name the browser uses the machine's own credentials.
        return this.fetchToken(model, { ...options, userId: '', password: '' });
      // Takes in Unknown as well, the method of an empty model, which therefore signs in by name
      // and password.
      default:
        return this.fetchToken(model, options);
    }
  }

  /**
   * Turns a sign-in that was given up into a rejection, so that getSession restores the mark and
   * the name of an e-signature.
   */
  private async endForeignSignIn(model: OxLoginModel, isSignedIn: boolean): Promise<void> {
    if (!isSignedIn) {
      // The user came back without signing in, and knows it.
      throw new Error();
    }
    return this.handleAuthCallback(model);
  }

  private signInAtAzureAd(model: OxLoginModel): Promise<OxAzureToken | undefined> {
    const { avoidPreviousSessionTermination: isESignature, azureADSettings } = model;
    if (isESignature) {
      this.azureAd.restore();
      // Has to be noted before the signer takes over, as logOutCurrentUserIfAzureESignLogin
      // compares against it later.
      this.oxLocalStorage.set(previousUserPath, this.azureAd.getUserId());
    }
    // The router may still be on its way there.
    const returnRoute = this.location.path();
    return this.azureAd.callAzureLogin(azureADSettings, returnRoute, isESignature);
  }

  private async fetchToken(model: OxLoginModel, options: OxTokenOptions): Promise<void> {
    const { userId = '', password = '', inDemoMode } = options;
    try {
      // The name and password come from the merged options, not from the model, so the SSO blanks
      // and any tokenOptions take effect.
      await this.session.login(userId, password, model.serverUrl, options);
    } catch (error) {
      // Just the token request is wrapped, so errors from the hook or the completion keep their
      // own text. The original error remains available as the cause.
      throw new Error(this.getErrorDesc(error as HttpErrorResponse), { cause: error });
    }
    await model.fnOnTokenRetrieved?.(model, Boolean(inDemoMode));
    if (!(await this.onCompleteLogin(model, inDemoMode))) {
      // The session already holds the new token at this point, so a user who fails the check has
      // to be logged out again.
      this.session.logOut(true);
      throw new Error();
    }
  }
}
