import { Location } from '@angular/common';
import { HttpClient } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import type { User, UserManager, UserManagerSettings } from 'oidc-client-ts';
import { catchError, defer, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxEvents } from '@platform/core/events';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxIdentityProviderPort } from '@platform/core/ports/identity-provider-port';
import { isInContainer } from '@platform/core/start/container';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxAuthMethod } from '../auth-method';
import { OxSessionService } from '../session-service';
import type { OxSessionLogoutEvent } from '../session-service';
import type { OxTokenAnswer, OxTokenData } from '../token/token-data';
import { OxTokenService } from '../token/token-service';

/** What a server says about its identity provider. */
export interface OxIdPSettings {
  /** The provider's address. */
  Endpoint?: string;
  /** The id under which the application is registered there for browsers. */
  WebAppID?: string;
  /** The same for the container. */
  NativeClientAppID?: string;
  /** The scope of the server's own services. */
  ApiScope?: string;
}

export interface OxIdPSignInOptions {
  idpSettings?: OxIdPSettings;
  /** Has the user sign in at the provider, whoever is signed in there. */
  avoidPreviousSessionTermination?: boolean;
}

/** The settings of the provider's client, as far as the configuration gives them. */
interface OxIdPAuthModel extends OxModel, UserManagerSettings {
  /** Whether a session that ended unasked leads to the login. */
  redirectOnTokenExpiry: boolean;
}

/** Where the sign-in keeps its settings while the page is away, and the screen it began on. */
const settingsPath = 'OxIdPConfig';
const returnPath = 'OxIdPReturnUrl';
/** Set from a log-out to the next sign-in. */
const signedOutPath = 'OxIdPSignedOut';
const signOutFrameId = 'idpSignoutIframe';
const administratorRoles = ['InfrastructureAdministrator', 'ApplicationAdministrator'];

/**
 * Signs users in through a server's identity provider. Its access token is the platform's token, which
 * is renewed there without a question.
 */
@Injectable({ providedIn: 'root' })
export class OxIdPAuthService
  extends OxServiceBase<OxIdPAuthModel>
  implements OxIdentityProviderPort
{
  /** Who has signed in on this page. */
  user: User | null = null;
  private manager?: UserManager;

  constructor(
    sharedService: OxSharedService,
    private readonly log: OxLogService,
    private readonly oxLocalStorage: OxLocalStorageService,
    private readonly location: Location,
    private readonly router: Router,
    private readonly oxToken: OxTokenService,
    private readonly session: OxSessionService,
    private readonly http: HttpClient,
  ) {
    super(sharedService);
    sharedService.oxEventSvc
      .on<OxSessionLogoutEvent>(OxEvents.OxSessionLogout)
      .pipe(takeUntilDestroyed())
      .subscribe(({ logoutOfAllSessions, authMethod }) => {
        if (logoutOfAllSessions && authMethod === OxAuthMethod.IdP) {
          void this.startSignout(true);
          this.oxLocalStorage.clear(settingsPath);
          this.oxLocalStorage.clear(returnPath);
        }
      });
  }

  override getDefaultModel(): OxIdPAuthModel {
    return {
      objectName: 'OxIdPAuthService',
      configKey: 'ox.idpauth',
      authority: '',
      client_id: '',
      redirect_uri: '',
      post_logout_redirect_uri: '',
      response_type: 'code',
      scope: 'openid email',
      filterProtocolClaims: true,
      loadUserInfo: true,
      monitorSession: false,
      silent_redirect_uri: '',
      includeIdTokenInSilentRenew: false,
      redirectOnTokenExpiry: true,
      automaticSilentRenew: true,
    };
  }

  override onInitialize(): void {
    // After a reload the token service no longer knows how its token is renewed.
    if (this.oxLocalStorage.get(settingsPath) && this.oxToken.isLoggedIn) {
      this.oxToken.options.fnRenewToken = () => this.fetchNewToken();
    }
    super.onInitialize();
  }

  /** Whether somebody has signed in on this page, and the sign-in still holds. */
  get isLoggedIn(): boolean {
    return Boolean(this.user && !this.user.expired);
  }

  /** Whether the provider's client remembers a user whose sign-in still holds. */
  isSignedIn(): Observable<boolean> {
    return defer(() => this.setUpUserManager()).pipe(map(() => this.isLoggedIn));
  }

  getClaims(): User['profile'] | undefined {
    return this.user?.profile;
  }

  getAuthorizationHeaderValue(): string {
    return this.user ? `${this.user.token_type} ${this.user.access_token}` : '';
  }

  /** Whether one of the roles, by default those of the user, is an administrator's. */
  hasAdminRole(roles: unknown = this.getClaims()?.['role']): boolean {
    return [roles].flat().some((role) => administratorRoles.includes(role as string));
  }

  /** The provider's address, also after a new start. */
  getIdpEndpointUrl(): string | undefined {
    const settings = this.session.idpSettings ?? this.session.getSavedModel()?.idpSettings;
    return (settings as OxIdPSettings | undefined)?.Endpoint;
  }

  /** Signs in with the options' provider. False when the user came back without signing in. */
  async validateAndSignIn(options: OxIdPSignInOptions): Promise<boolean> {
    this.oxLocalStorage.set(settingsPath, this.completeSettings(options.idpSettings));
    // The router may still be on its way there.
    this.oxLocalStorage.set(returnPath, this.location.path());
    this.manager?.stopSilentRenew();
    this.manager = undefined;
    // The provider may want to ask before it signs a user out, and nobody sees its question.
    const isAsked =
      options.avoidPreviousSessionTermination || this.oxLocalStorage.get<boolean>(signedOutPath);
    try {
      const manager = await this.setUpUserManager();
      if (this.user && this.isLoggedIn && !isAsked) {
        this.loginWithToken(this.user);
        return true;
      }
      return await this.startSignin(manager!, isAsked ? 'login' : undefined);
    } catch (error) {
      this.log.error('The sign-in at the identity provider failed.', error);
      throw error;
    }
  }

  isCallback(sessionPath: string): boolean {
    const saved = this.oxLocalStorage.get<{ authMethod?: OxAuthMethod }>(sessionPath);
    const answer = isInContainer() ? this.user : this.sharedService.getInputArgument('code');
    return saved?.authMethod === OxAuthMethod.IdP && Boolean(answer);
  }

  /** Completes the sign-in whose return opened the page. */
  async endSignin(): Promise<void> {
    if (isInContainer()) {
      const { returnUri } = (this.user?.state ?? {}) as { returnUri?: string };
      if (returnUri === undefined) {
        throw new Error('Nobody has signed in.');
      }
      await this.router.navigateByUrl(returnUri);
      return;
    }
    const { readOidcAnswer } = await import('./oidc-client');
    const answer = readOidcAnswer((name) => this.sharedService.getInputArgument(name));
    const manager = await this.setUpUserManager();
    if (!manager) {
      throw new Error('No sign-in has begun.');
    }
    this.enter(await manager.signinRedirectCallback(answer));
  }

  /** Signs the user out at the provider, in a hidden frame. */
  async startSignout(navigate: boolean): Promise<void> {
    document.getElementById(signOutFrameId)?.remove();
    this.oxLocalStorage.set(signedOutPath, true);
    try {
      const manager = await this.setUpUserManager();
      if (manager && this.user) {
        const { createSignOutAddress } = await import('./oidc-client');
        const address = await createSignOutAddress(manager, this.user.id_token);
        const frame = document.createElement('iframe');
        frame.id = signOutFrameId;
        frame.hidden = true;
        frame.src = `${address}&state=idpPostSignout`;
        document.body.append(frame);
      }
      await manager?.removeUser();
    } catch (error) {
      this.log.error('The sign-out at the identity provider failed.', error);
    }
    if (navigate) {
      void this.router.navigateByUrl(this.model.post_logout_redirect_uri ?? '');
    }
  }

  /** Renews the user's sign-in in a hidden frame. */
  async renewToken(): Promise<User> {
    const manager = await this.setUpUserManager();
    const user = await manager?.signinSilent();
    if (!user) {
      throw new Error('The identity provider has not renewed the sign-in.');
    }
    return user;
  }

  /** Completes a renewal inside its frame. */
  async renewCallback(): Promise<void> {
    const { returnSilentAnswer } = await import('./oidc-client');
    await returnSilentAnswer(window.location.href);
  }

  /**
   * Opens a page of the provider so that the user arrives there signed in, by a code that counts once.
   * Without one the page opens all the same.
   */
  redirectLinkUsingOTAC(address: string, windowName = '_blank'): Observable<Window | null> {
    return defer(() => {
      const endpoint = this.getIdpEndpointUrl();
      if (this.session.authMethod !== OxAuthMethod.IdP || !endpoint) {
        return of(address);
      }
      const returnUrl = new URL(address, document.baseURI);
      returnUrl.searchParams.set('idpEnabled', 'true');
      const target = encodeURIComponent(returnUrl.href);
      return this.http
        .get(`https://${new URL(endpoint).host}/api/otac/Generate?redirectUrl=${target}`, {
          headers: { Authorization: `Bearer ${this.oxToken.token}` },
          responseType: 'text',
        })
        .pipe(
          map((code) =>
            code ? `${endpoint}/api/OTAC/Autologin?otac=${encodeURIComponent(code)}` : address,
          ),
          catchError(() => of(address)),
        );
    }).pipe(map((url) => window.open(url, windowName)));
  }

  /** The provider's client for the sign-in that has begun last, if there is one. */
  private async setUpUserManager(): Promise<UserManager | undefined> {
    const settings = this.oxLocalStorage.get<UserManagerSettings>(settingsPath);
    if (!this.manager && settings) {
      const { createContainerOidcClient, createOidcClient } = await import('./oidc-client');
      const manager = (isInContainer() ? createContainerOidcClient : createOidcClient)(settings);
      manager.events.addUserLoaded((user) => {
        this.user = user;
        this.log.debug('User session has been established');
      });
      manager.events.addUserUnloaded(() => {
        this.user = null;
        this.log.debug('User session has ended');
      });
      this.user = await manager.getUser();
      this.manager = manager;
    }
    return this.manager;
  }

  /** What the configuration leaves open comes from the server's settings and the page's address. */
  private completeSettings(server: OxIdPSettings = {}): UserManagerSettings {
    const { model } = this;
    const { protocol, host, pathname } = window.location;
    const page = `${protocol}//${host}${pathname}`;
    const clientId = isInContainer() ? server.NativeClientAppID : server.WebAppID;
    return {
      ...model,
      client_id: model.client_id || clientId || '',
      authority: model.authority || server.Endpoint || '',
      scope: [model.scope, server.ApiScope].filter(Boolean).join(' '),
      redirect_uri: model.redirect_uri || page.replace(/\/$/, ''),
      silent_redirect_uri: model.silent_redirect_uri || new URL('silent-renew.html', page).href,
    };
  }

  /** With the prompt "login", the provider asks for the password, whoever is signed in there. */
  private async startSignin(manager: UserManager, prompt: 'login' | undefined): Promise<boolean> {
    const state = { returnUri: this.location.path() };
    if (isInContainer()) {
      this.enter(await manager.signinPopup({ state, prompt }));
      return true;
    }
    await manager.signinRedirect({ state, prompt });
    return false;
  }

  private enter(user: User): void {
    this.oxLocalStorage.clear(signedOutPath);
    this.loginWithToken(user);
    this.session.restoreConnection();
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxIdPCallback);
  }

  private loginWithToken({ access_token, expires_in = 0, profile }: User): void {
    const now = Date.now();
    const userId = profile.email ?? '';
    const record: OxTokenData = {
      url: '',
      userId,
      password: '',
      token: access_token,
      createdUTC: now,
      expiresUTC: now + expires_in * 1000,
      expiresInSecs: expires_in,
    };
    const fnRenewToken = () => this.fetchNewToken();
    this.oxToken.loginWithToken(record, { userId, password: '', fnRenewToken });
  }

  private async fetchNewToken(): Promise<OxTokenAnswer> {
    const { access_token, expires_in } = await this.renewToken();
    return { TokenType: 'Bearer', AccessToken: access_token, ExpiresIn: expires_in };
  }
}
