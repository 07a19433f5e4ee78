import { HttpClient } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import type { OxDialogRef } from '@platform/core/dialogs/dialog-ref';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxDialogButtons } from '@platform/core/enums/dialog-enums';
import { OxPlatformKind } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxLogService } from '@platform/core/log/log-service';
import { copyProperties } from '@platform/core/objects/copy-properties';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxCookieService } from '@platform/core/storage/cookie-service';
import type { OxSameSite } from '@platform/core/storage/cookie-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { tokenStrings } from '@platform/core/strings/token-strings';
import { resolveServerUrl } from '@platform/core/utils/addresses';
import { setLongTimeout } from '../rest/long-timeout';
import { decodeRecord, encodeRecord, encodeText } from './token-codec';
import type { OxTokenAnswer, OxTokenData } from './token-data';

interface OxTokenModel extends OxModel {
  /** The settings path or cookie name of the token record. */
  tokenId: string;
  /** Seconds; caps the token's lifetime, and is the lifetime when the answer gives none. */
  timeout: number;
  /** Whether the user is asked before the token ends. */
  warnExpire: boolean;
  /** Seconds taken off the remaining time before the user is asked. */
  warnExpireDuration: number;
  /** Whether the password is remembered, for this run only, to renew the token with it. */
  storePassword: boolean;
  /** Renews without asking when `warnExpire` is off. */
  autoRenew: boolean;
  /** Signs in without a server. */
  inDemoMode: boolean;
  secureCookie: boolean;
  sameSiteCookie: OxSameSite;
}

type FetchToken<T> = (userId: string, password: string, tokenUrl: string) => Promise<T>;

/** The model's settings with what only callers give. */
export interface OxTokenOptions extends Partial<OxTokenModel> {
  /** The server's address. */
  url?: string;
  userId?: string;
  password?: string;
  /** Turns all handling of the token's end off. */
  neverExpire?: boolean;
  /** Keeps the token of an e-signature sign-in beside the session's. */
  storeESignToken?: boolean;
  fnFetchToken?: FetchToken<OxTokenAnswer>;
  /** Renews the token; no answer leaves it as it is. */
  fnRenewToken?: FetchToken<OxTokenAnswer | null | undefined>;
  fnOnLogout?: () => void;
}

/** The settings path that is set while the session is that of an e-signature. */
export const eSignPath = 'OxESignLogin';
/**
 * A token counts as ended this long before its end, so that no call starts with a dying one. Of a
 * short life, that is a fifth. In seconds.
 */
const expiryMargin = 300;
const shortLife = 600;
/** The timer runs ahead of the moment at which the user is to be asked. */
const timerLead = 5;
const eSignSuffix = '.esign';
const demoTokenSeconds = 60_000;

/** Obtains, keeps, renews and drops the platform's access token. */
@Injectable({ providedIn: 'root' })
export class OxTokenService extends OxServiceBase<OxTokenModel> {
  readonly tokenResource = 'Token';
  options: OxTokenOptions = {};
  /** Whether an e-signature sign-in opened the session. */
  isESignature = false;
  private cancelTimer?: () => void;
  private renewDialog?: OxDialogRef;
  private password = '';
  /** The record in use when the browser refused to keep it. */
  private unsavedToken?: OxTokenData;
  /** Counts the tokens dropped, by which a late renewal notices that its session has ended. */
  private droppedTokens = 0;

  constructor(
    sharedService: OxSharedService,
    private readonly http: HttpClient,
    private readonly logService: OxLogService,
    private readonly oxLocalStorage: OxLocalStorageService,
    private readonly featureDetection: OxFeatureDetectionService,
    private readonly cookieService: OxCookieService,
    private readonly dialogService: OxDialogService,
  ) {
    super(sharedService);
    sharedService.oxEventSvc
      .on(OxEvents.OxSessionLogout)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (this.isLoggedIn) {
          this.logOut();
        }
      });
  }

  /** The access token, or nothing. */
  get token(): string | undefined {
    return this.tokenData?.token;
  }

  /** The stored record; one that counts as ended is dropped and announced as a log-out. */
  get tokenData(): OxTokenData | undefined {
    const record = this.readToken();
    if (record?.expiresInSecs && !this.options.neverExpire && !this.getExpiresIn(record)) {
      this.logOut();
      return undefined;
    }
    return record;
  }

  get isLoggedIn(): boolean {
    return this.tokenData !== undefined;
  }

  get hasToken(): boolean {
    return this.isLoggedIn;
  }

  private get tokenId(): string {
    const { tokenId } = this.model;
    return this.isESignature || this.options.storeESignToken ? tokenId + eSignSuffix : tokenId;
  }

  /** Whether the settings keep the record; elsewhere a cookie does. */
  private get isKeptInSettings(): boolean {
    return this.featureDetection.browserIsMobile();
  }

  override getDefaultModel(): OxTokenModel {
    return {
      objectName: 'OxTokenService',
      configKey: `ox.${OxPlatformKind.custom}.token`,
      tokenId: `${OxPlatformKind.custom}.token.auth`,
      timeout: 0,
      warnExpire: true,
      warnExpireDuration: 5,
      storePassword: false,
      autoRenew: false,
      inDemoMode: false,
      secureCookie: false,
      sameSiteCookie: 'Strict',
    };
  }

  override onInitialize(): void {
    this.setOptions(this.options);
    // Decides under which name the stored token is looked for.
    this.isESignature = Boolean(this.oxLocalStorage.get(eSignPath));
    if (!this.options.neverExpire) {
      const seconds = this.getExpiresIn();
      if (seconds > 0) {
        this.doSetTimeout(seconds);
      } else {
        this.logOut();
      }
    }
    super.onInitialize();
  }

  /** Signs in and keeps the token; the former one is dropped first. */
  async login(options: OxTokenOptions): Promise<OxTokenData> {
    const formerOptions = this.options;
    this.setOptions(options);
    const { userId = '', password = '', storeESignToken } = this.options;
    if (!storeESignToken) {
      this.dropToken();
    }
    try {
      return this.buildToken(await this.requestToken(userId, password), userId, password);
    } catch (error) {
      if (storeESignToken) {
        // The session goes on; its token is found by its own options.
        this.options = formerOptions;
      }
      throw error;
    }
  }

  /** Keeps a token that another party obtained. */
  loginWithToken(record: OxTokenData, options: OxTokenOptions = {}): void {
    if (!this.isESignature) {
      this.dropToken();
    }
    this.setOptions(options);
    this.keepToken(record);
  }

  /** Drops the token and announces it. */
  logOut(): void {
    this.dropToken();
    this.cookieService.delete(this.model.tokenId + eSignSuffix);
    this.oxLocalStorage.clear(eSignPath);
    this.isESignature = false;
    this.password = '';
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxTokenLogout);
    this.options.fnOnLogout?.();
  }

  /** Seconds until the record counts as ended; 0 when there is none. */
  getExpiresIn(record: OxTokenData | undefined = this.tokenData): number {
    const { expiresUTC = 0, expiresInSecs = 0 } = record ?? {};
    const margin = expiresInSecs < shortLife ? expiresInSecs / 5 : expiryMargin;
    return Math.max(Math.floor((expiresUTC - Date.now()) / 1000 - margin), 0);
  }

  /**
   * Renews the token. Nothing is delivered when its provider leaves it as it is, or when the user has
   * logged out or signed in anew meanwhile.
   */
  async renewToken(record = this.tokenData): Promise<OxTokenData | undefined> {
    if (!record) {
      throw new Error('A token must be provided for renewal');
    }
    const { fnRenewToken } = this.options;
    const { userId } = record;
    const { password } = this;
    if (!fnRenewToken) {
      this.dropToken();
    }
    const { droppedTokens } = this;
    const isOutdated = () => droppedTokens !== this.droppedTokens;
    const request = fnRenewToken
      ? fnRenewToken(userId, password, this.tokenUrl())
      : this.requestToken(userId, password);
    const answer = await request.catch((error: unknown) => {
      if (!isOutdated()) {
        throw error;
      }
    });
    if (!answer || isOutdated()) {
      return undefined;
    }
    const renewed = this.buildToken(answer, userId, password);
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxTokenRenewed, renewed);
    return renewed;
  }

  private setOptions(options: OxTokenOptions): void {
    const merged = { userId: '', password: '', ...this.model };
    this.options = copyProperties(options, merged, { overwrite: true });
  }

  private tokenUrl(): string {
    return `${(this.options.url ?? '').replace(/\/$/, '')}/${this.tokenResource}`;
  }

  private requestToken(userId: string, password: string): Promise<OxTokenAnswer> {
    const { inDemoMode, fnFetchToken, timeout = 0 } = this.options;
    if (inDemoMode) {
      const ExpiresIn = timeout > 0 ? timeout : demoTokenSeconds;
      return Promise.resolve({
        AccessToken: 'demoModeAccessToken',
        TokenType: 'Bearer',
        ExpiresIn,
      });
    }
    if (fnFetchToken) {
      return fnFetchToken(userId, password, this.tokenUrl());
    }
    const url = `${resolveServerUrl(this.tokenUrl()).serverUrl}/`;
    const request =
      userId || password
        ? this.http.post<OxTokenAnswer>(url, null, {
            headers: {
              Accept: 'application/json',
              'Content-Type': 'application/x-www-form-urlencoded',
              Authorization: `Basic ${encodeText(`${userId}:${password}`)}`,
            },
          })
        : this.http.post<OxTokenAnswer>(url, null, {
            headers: { Accept: 'application/json' },
            withCredentials: true,
          });
    return firstValueFrom(request);
  }

  private buildToken(answer: OxTokenAnswer, userId: string, password: string): OxTokenData {
    const { timeout = 0, storePassword, url = '' } = this.options;
    const token = answer.TokenType === 'Bearer' ? answer.AccessToken || undefined : undefined;
    let seconds = (token && answer.ExpiresIn) || timeout;
    if (timeout > 0) {
      seconds = Math.min(seconds, timeout);
    }
    const now = Date.now();
    // Only for renewals in this run: what is stored can be read by others.
    this.password = storePassword ? password : '';
    const record: OxTokenData = {
      url,
      userId,
      password: '',
      token,
      createdUTC: now,
      expiresUTC: now + seconds * 1000,
      expiresInSecs: seconds,
    };
    if (!token || !(this.options.neverExpire || this.getExpiresIn(record))) {
      throw new Error('The server has given no token that can be used.');
    }
    if (this.cookieService.isDesktopShell) {
      record.sameSite = this.options.sameSiteCookie;
    }
    this.keepToken(record);
    return record;
  }

  private keepToken(record: OxTokenData): void {
    this.unsavedToken = undefined;
    if (this.isKeptInSettings) {
      this.oxLocalStorage.set(this.model.tokenId, encodeRecord(record));
    } else {
      this.cookieService.set(
        this.tokenId,
        record,
        new Date(record.expiresUTC),
        '',
        '',
        this.options.secureCookie || window.location.protocol === 'https:',
        this.options.sameSiteCookie,
      );
      if (this.cookieService.get<OxTokenData>(this.tokenId)?.token !== record.token) {
        this.logService.error('The token is too large for a cookie and ends with this page.');
        this.unsavedToken = record;
      }
    }
    this.doSetTimeout(this.getExpiresIn(record));
  }

  private readToken(): OxTokenData | undefined {
    if (!this.isKeptInSettings) {
      // A user who gave the sign-in for a signature up still has the session.
      return [this.tokenId, this.model.tokenId].reduce<OxTokenData | undefined>(
        (found, name) => found ?? this.cookieService.get<OxTokenData>(name),
        this.unsavedToken,
      );
    }
    const record = decodeRecord<OxTokenData>(this.oxLocalStorage.get(this.model.tokenId));
    if (record && record.expiresUTC < Date.now()) {
      this.oxLocalStorage.clear(this.model.tokenId);
      return undefined;
    }
    return record;
  }

  private dropToken(): void {
    this.droppedTokens++;
    this.clearExpirationTimer();
    this.unsavedToken = undefined;
    if (this.isKeptInSettings) {
      this.oxLocalStorage.clear(this.model.tokenId);
    } else {
      this.cookieService.delete(this.model.tokenId);
    }
  }

  private clearExpirationTimer(): void {
    this.cancelTimer?.();
    this.cancelTimer = undefined;
    const dialog = this.renewDialog;
    this.renewDialog = undefined;
    dialog?.close();
  }

  /** Sets the timer after which the user is asked, or the token is renewed. */
  private doSetTimeout(seconds: number): void {
    this.clearExpirationTimer();
    const { neverExpire, warnExpire, autoRenew, warnExpireDuration = 0 } = this.options;
    if (neverExpire || !(warnExpire || autoRenew)) {
      return;
    }
    const wait = seconds > warnExpireDuration ? seconds - warnExpireDuration : seconds;
    this.cancelTimer = setLongTimeout(
      () => this.onTokenEnding(),
      Math.max(wait - timerLead, 0) * 1000,
    );
  }

  private onTokenEnding(): void {
    const record = this.tokenData;
    if (!record) {
      return;
    }
    const { warnExpire, warnExpireDuration = 0 } = this.options;
    const seconds = this.getExpiresIn(record);
    if (seconds > warnExpireDuration + timerLead) {
      this.takeRenewedElsewhere(record);
    } else if (warnExpire) {
      void this.askForRenewal(record);
    } else {
      void this.renewOrEnd(record);
    }
  }

  /** Goes on with a token that another tab has renewed: this page still sends the former one. */
  private takeRenewedElsewhere(record: OxTokenData): void {
    this.doSetTimeout(this.getExpiresIn(record));
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxTokenRenewed, record);
  }

  private async askForRenewal(record: OxTokenData): Promise<void> {
    const dialog = this.dialogService.timer({
      message: tokenStrings.renewMessage,
      description: tokenStrings.extendSessionMessage,
      buttons: OxDialogButtons.OkCancel,
      autoClose: this.getExpiresIn(record),
      // Closed unasked, it would end the session.
      survives: true,
    });
    this.renewDialog = dialog;
    const result = await dialog?.promise;
    // A log-out or another sign-in closes the dialog too; it then decides nothing.
    if (!result || dialog !== this.renewDialog) {
      return;
    }
    this.renewDialog = undefined;
    const present = this.readToken();
    if (present && present.expiresUTC > record.expiresUTC) {
      // The user has answered in another tab; here the question may have ended unseen.
      this.takeRenewedElsewhere(present);
    } else if (result.action.id === 'default') {
      await this.renewOrEnd(record);
    } else {
      this.logOut();
    }
  }

  private async renewOrEnd(record: OxTokenData): Promise<void> {
    try {
      await this.renewToken(record);
    } catch {
      this.oxLocalStorage.set('lastError', tokenStrings.tokenRenewalError);
      this.sharedService.oxEventSvc.broadcast(OxEvents.OxSessionLogout, {
        logoutOfAllSessions: true,
      });
    }
  }
}
