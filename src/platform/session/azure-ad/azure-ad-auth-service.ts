import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { Subscription } from 'rxjs';
import { OxEvents } from '@platform/core/events';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxAzureAdPort } from '@platform/core/ports/azure-ad-port';
import { isInContainer } from '@platform/core/start/container';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { tokenStrings } from '@platform/core/strings/token-strings';
import { pageAddress } from '@platform/core/utils/addresses';
import { openAzureContext } from '@platform/device/azure-ad-plugin';
import type { OxAzureToken, OxAzureUser } from '@platform/device/azure-ad-plugin';
import { showUntilLoaded } from '@platform/device/in-app-browser';
import { OxAuthMethod } from '../auth-method';
import { OxSessionService } from '../session-service';
import type { OxSessionLogoutEvent } from '../session-service';
import type { OxTokenAnswer, OxTokenData } from '../token/token-data';
import { OxTokenService, eSignPath } from '../token/token-service';
import type { OxTokenOptions } from '../token/token-service';
import { OxAzureSignInService, renewalPath } from './azure-sign-in-service';
import type { OxAzureClientConfig, OxAzureSignIn } from './azure-sign-in-service';

/** A registration of the application at Azure AD. */
export interface OxAzureRegistration {
  DirectoryID?: string;
  /** The id for browsers. */
  WebAppID?: string;
  /** The id for the container. */
  NativeClientAppID?: string;
  Description?: string;
}

interface OxAzureAdModel extends OxModel {
  authorityUrl: string;
  /** Whether the user comes back to the screen where the sign-in began. */
  autoReturnUrl: boolean;
  /** The page to which Azure AD leads; by default one beside the application. */
  redirectUri: string;
  postLogoutRedirectUri: string;
}

const returnPath = 'OxAdReturnUrl';
const configPath = 'OxAADConfig';
/** Marks the session as that of an e-signature before the signer has come back. */
const awaitsSigner = 'awaited';
/** Azure AD's tokens live on for a while after their end. */
const graceTime = 3 * 60_000;

/** Signs users in at Azure AD. Its access token is the platform's token, renewed without a question. */
@Injectable({ providedIn: 'root' })
export class OxErpAzureADAuthService
  extends OxServiceBase<OxAzureAdModel>
  implements OxAzureAdPort
{
  private userInfo?: OxAzureUser;
  /** The token service forgets it before others hear of a log-out. */
  private isESignature = false;
  private logOuts?: Subscription;
  /** Whether Azure AD has led here. Asked at once: the router changes the address. */
  private isReturn = hasAnswer(window.location);

  constructor(
    sharedService: OxSharedService,
    private readonly log: OxLogService,
    private readonly oxLocalStorage: OxLocalStorageService,
    private readonly router: Router,
    private readonly session: OxSessionService,
    private readonly oxToken: OxTokenService,
    private readonly signIn: OxAzureSignInService,
  ) {
    super(sharedService);
  }

  private get containerAuthority(): string {
    return `${this.model.authorityUrl}/common`;
  }

  override getDefaultModel(): OxAzureAdModel {
    return {
      objectName: 'OxErpAzureADAuthService',
      configKey: 'ox.azure',
      authorityUrl: 'https://login.microsoftonline.com',
      autoReturnUrl: true,
      redirectUri: '',
      postLogoutRedirectUri: '',
    };
  }

  /** Signs in. In a browser the page leaves; nothing is delivered when the user just comes back. */
  async callAzureLogin(
    settings: OxAzureRegistration | undefined,
    returnRoute: string,
    isESignature = false,
  ): Promise<OxAzureToken | undefined> {
    // Left behind by a renewal that the user gave up.
    this.oxLocalStorage.clear(renewalPath);
    if (isInContainer()) {
      return this.signInInContainer(settings);
    }
    const { authorityUrl, postLogoutRedirectUri, redirectUri } = this.model;
    const config: OxAzureClientConfig = {
      clientId: settings?.WebAppID ?? '',
      authority: `${authorityUrl}/${settings?.DirectoryID ?? ''}`,
      redirectUri: redirectUri || new URL('azuread-redirect.html', pageAddress()).href,
      postLogoutRedirectUri,
    };
    this.oxLocalStorage.set(returnPath, returnRoute);
    this.oxLocalStorage.set(configPath, config);
    this.signIn.dropOtherClient(config);
    const wasESignature = this.oxToken.isESignature;
    try {
      await this.signIn.initializeSignInClient(config);
      if (isESignature) {
        this.oxToken.isESignature = true;
        this.oxLocalStorage.set(eSignPath, awaitsSigner);
      }
      await this.signIn.loginWithRedirect(isESignature);
    } catch (failure) {
      this.log.error('Azure AD can not be asked.', failure);
      throw new Error(tokenStrings.signInFailed, { cause: failure });
    } finally {
      // The page is still there, and so is its session.
      this.oxToken.isESignature = this.isESignature = wasESignature;
    }
    return undefined;
  }

  isCallBack(sessionPath: string): boolean {
    return this.isReturn && this.isLogoutCallBack(sessionPath);
  }

  isLogoutCallBack(sessionPath: string): boolean {
    const saved = this.oxLocalStorage.get<{ authMethod?: OxAuthMethod }>(sessionPath);
    return saved?.authMethod === OxAuthMethod.AzureAD;
  }

  /** Completes the sign-in whose return opened the page. */
  async handleCallback(): Promise<void> {
    this.isReturn = false;
    const returnUrl = this.oxLocalStorage.get<string>(returnPath);
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxAzureADCallback, { returnUrl });
    const result = await this.takeRedirectResult();
    if (result) {
      this.loginWithToken(result);
      if (this.isESignature) {
        this.oxLocalStorage.set(eSignPath, true);
      }
    }
  }

  /** Leads back to the screen where the sign-in began; a renewal leaves the user where they are. */
  afterCallback(): void {
    const returnUrl = this.oxLocalStorage.get<string>(returnPath);
    if (this.inTokenRenew()) {
      this.oxLocalStorage.clear(renewalPath);
      this.oxLocalStorage.clear('lastError');
    } else if (returnUrl && this.model.autoReturnUrl) {
      void this.router.navigateByUrl(returnUrl, { replaceUrl: true });
    }
  }

  async handleLogoutCallback(): Promise<OxAzureSignIn | null> {
    try {
      const result = await this.takeRedirectResult();
      if (!this.signIn.getUserAccount()) {
        this.oxLocalStorage.clear(configPath);
      }
      return result;
    } catch (error) {
      this.log.warn('Azure AD has not signed the user in.', error);
      return null;
    }
  }

  restore(): void {
    const config = this.oxLocalStorage.get<OxAzureClientConfig>(configPath);
    if (config) {
      this.signIn
        .initializeSignInClient(config)
        .catch((error: unknown) => this.log.error('Azure AD can not be asked.', error));
    }
    if (!this.isReturn && this.oxLocalStorage.get(eSignPath) === awaitsSigner) {
      this.oxLocalStorage.clear(eSignPath);
      this.oxToken.isESignature = false;
    }
    this.isESignature = Boolean(this.oxLocalStorage.get(eSignPath));
    const record = this.oxToken.tokenData;
    if (record && this.session.authMethod === OxAuthMethod.AzureAD) {
      // After a reload the token service no longer knows how its token is renewed.
      Object.assign(this.oxToken.options, this.getTknOptions(record));
    }
    this.logOuts ??= this.sharedService.oxEventSvc
      .on<OxSessionLogoutEvent>(OxEvents.OxSessionLogout)
      .subscribe(({ logoutOfAllSessions, authMethod }) => {
        const isMeant = logoutOfAllSessions && authMethod === OxAuthMethod.AzureAD;
        if (isMeant && !this.inTokenRenew() && !this.isESignature) {
          void this.logOut(window.location.href);
        }
        this.isESignature = false;
      });
  }

  /** Signs in again without a question, and takes the new token. */
  async doSilentLogin(): Promise<void> {
    if (this.oxLocalStorage.get(configPath) && this.oxToken.hasToken) {
      const result = await this.signIn.doSilentLogin();
      if (result) {
        this.loginWithToken(result);
      }
    }
  }

  /** Signs the user out here and at Azure AD, which then leads to the address. */
  async logOut(address = ''): Promise<void> {
    const returnAddress = address || this.model.postLogoutRedirectUri;
    this.oxToken.logOut();
    try {
      if (isInContainer()) {
        const authority = this.containerAuthority;
        await openAzureContext(authority).tokenCache.clear();
        showUntilLoaded(`${authority}/oauth2/logout?post_logout_redirect_uri=${returnAddress}`);
      } else {
        await this.signIn.logout(returnAddress);
      }
    } catch (error) {
      this.log.error('The sign-out at Azure AD failed.', error);
    }
  }

  /** Signs one account out in a window of its own; the page stays. */
  logOutAccount(account = this.signIn.getUserAccount()): Promise<void> {
    this.signIn.setActiveAccount(account);
    return this.signIn.logoutSilently();
  }

  /** The name of the user who is signed in at Azure AD. */
  getUserId(): string | undefined {
    return isInContainer() ? this.userInfo?.uniqueId : this.signIn.getUserAccount()?.username;
  }

  /** Whether a renewal has sent the page away. */
  inTokenRenew(): boolean {
    return Boolean(this.oxLocalStorage.get(renewalPath));
  }

  loginWithToken(result: OxAzureSignIn): void {
    this.session.azureUserId = result.userName;
    this.takeToken(this.getTokenData(result));
  }

  getTokenData({ userName, accessToken, expiresOn }: OxAzureSignIn): OxTokenData {
    return createRecord(userName, accessToken, expiresOn.getTime() + graceTime);
  }

  getTknOptions({ userId = '', password = '' }: Partial<OxTokenData>): OxTokenOptions {
    const fnRenewToken = () => this.refreshToken();
    return { userId, password, autoRenew: true, warnExpire: false, fnRenewToken };
  }

  /** Nothing when the page has left for the user to answer. */
  async refreshToken(): Promise<OxTokenAnswer | null> {
    const record = isInContainer() ? await this.renewInContainer() : await this.renewInBrowser();
    return record
      ? { TokenType: 'Bearer', AccessToken: record.token, ExpiresIn: record.expiresInSecs }
      : null;
  }

  private async renewInBrowser(): Promise<OxTokenData | undefined> {
    const result = await this.signIn.acquireToken();
    return result && this.getTokenData(result);
  }

  private async renewInContainer(): Promise<OxTokenData> {
    const { azureADSettings = this.session.getSavedModel()?.azureADSettings } = this.session;
    const { WebAppID = '', NativeClientAppID = '' } = azureADSettings as OxAzureRegistration;
    const context = await this.openContext();
    return recordOf(await context.acquireTokenSilentAsync(WebAppID, NativeClientAppID));
  }

  private async signInInContainer({
    WebAppID = '',
    NativeClientAppID = '',
  }: OxAzureRegistration = {}): Promise<OxAzureToken> {
    const redirectUri = this.model.redirectUri;
    try {
      const context = await this.openContext();
      const result = await Promise.resolve(
        context.acquireTokenSilentAsync(WebAppID, NativeClientAppID),
      ).catch(() => context.acquireTokenAsync(WebAppID, NativeClientAppID, redirectUri));
      this.userInfo = result.userInfo;
      this.takeToken(recordOf(result));
      return result;
    } catch (failure) {
      this.log.debug('Failed to authenticate: ', failure);
      throw new Error(tokenStrings.signInFailed, { cause: failure });
    }
  }

  /** The plug-in's context for the authority that signed the user in before, if one did. */
  private async openContext(): Promise<ReturnType<typeof openAzureContext>> {
    const context = openAzureContext(this.containerAuthority);
    const [item] = await context.tokenCache.readItems();
    return item ? openAzureContext(item.authority) : context;
  }

  private async takeRedirectResult(): Promise<OxAzureSignIn | null> {
    const config = this.oxLocalStorage.get<OxAzureClientConfig>(configPath);
    if (!config) {
      return null;
    }
    await this.signIn.initializeSignInClient(config);
    try {
      return await this.signIn.handleWindowCallback();
    } catch (error) {
      // The login screen tells it. What Azure AD's library says is for the log.
      this.oxLocalStorage.set('lastError', tokenStrings.signInFailed);
      throw error;
    }
  }

  private takeToken(record: OxTokenData): void {
    this.oxToken.loginWithToken(record, this.getTknOptions(record));
    this.session.urlResolver.token = record.token;
  }
}

/** Whether Azure AD has led here with its answer. It stands in the query or behind the "#". */
function hasAnswer({ search, hash }: Location): boolean {
  return [search, hash.replace(/^#\/?/, '')].some((text) => new URLSearchParams(text).has('code'));
}

function recordOf({ accessToken, expiresOn }: OxAzureToken): OxTokenData {
  return createRecord('', accessToken, new Date(expiresOn).getTime());
}

function createRecord(userId: string, token: string, expiresUTC: number): OxTokenData {
  const createdUTC = Date.now();
  const expiresInSecs = (expiresUTC - createdUTC) / 1000;
  return { url: '', userId, password: '', token, createdUTC, expiresUTC, expiresInSecs };
}
