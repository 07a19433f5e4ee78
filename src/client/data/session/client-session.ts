import { Location } from '@angular/common';
import { Injectable, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Subject, fromEvent, merge, take } from 'rxjs';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxSysConfigLoader } from '@platform/core/start/sys-config-loader';
import { OxCookieService } from '@platform/core/storage/cookie-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxSessionService } from '@platform/session/session-service';
import type { OxConnection } from '@platform/session/session-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { readSiteServer } from '@client/data/session/basic-info-service';
import {
  addressInSight,
  isSignInAddress,
  openSignInAfterLogout,
} from '@client/data/session/sign-in-navigation';
import { keepWantedScreen, takeWantedScreen } from '@client/data/session/wanted-screen';

/**
 * The client's session with its server: the one place that writes and drops the token. Whatever is
 * held in memory for the former session is emptied first.
 *
 * All tabs share the stored token. When another one signs somebody else in or out, this page ends
 * what it does for its user and starts over.
 */
@Injectable({ providedIn: 'root' })
export class ClientSession {
  /**
   * Emits when another tab has signed somebody in or out: whoever shows data of the user before takes
   * it away at once.
   */
  readonly changedElsewhere = new Subject<void>();
  /** Whether the last session has ended by a log-out, which asks about unsent work before. */
  hasLoggedOut = false;
  private readonly configuration = inject(OxSysConfigLoader);
  private readonly cookies = inject(OxCookieService);
  private readonly features = inject(OxFeatureDetectionService);
  private readonly location = inject(Location);
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly oxSessionService = inject(OxSessionService);
  private readonly scope = inject(OxSessionScope);
  private readonly router = inject(Router);
  private readonly zone = inject(NgZone);
  /** The token of this page's user, in a record once it is known whether there is one. */
  private own?: { token: string | undefined };

  constructor() {
    inject(OxEventService)
      .on(OxEvents.OxSessionLogout)
      .subscribe(() => {
        // As after an outage that was too long for the user, who keeps what couldn't be sent.
        this.dropToken();
        openSignInAfterLogout(this.router);
      });
    this.oxLocalStorage
      .onConfigured()
      .pipe(take(1))
      .subscribe(() => (this.own ??= { token: this.storedToken }));
    // A page that slept in the background may have missed what the other tabs stored.
    merge(fromEvent(window, 'storage'), fromEvent(document, 'visibilitychange'))
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.followOtherTabs());
  }

  /** The token that goes with every server call; nothing while nobody is signed in. */
  get token(): string | undefined {
    const token = this.storedToken;
    if (this.isOfOtherUser(token)) {
      // Whoever asks is at work for the former user, and ends that as the former user.
      queueMicrotask(() => this.zone.run(() => this.followOtherTabs()));
    } else {
      this.own = { token };
    }
    return this.own?.token;
  }

  /** Whether somebody has signed in since the browser was started, in whichever tab. */
  get isOfThisRun(): boolean {
    return (
      this.cookies.check(this.runCookie) ||
      // The cookie's name begins with the application's, which nobody knows without its configuration.
      (!this.configuration.isRead &&
        Object.keys(this.cookies.getAll()).some((name) => name.endsWith(`_${this.runCookie}`)))
    );
  }

  /** Starts the session that the token stands for, or goes on with a renewed one. */
  setToken(token: string): void {
    // Without an expiry, the browser forgets it when it is closed.
    this.cookies.set(this.runCookie, true);
    // Other tabs look up whose token it is as soon as they see it.
    this.oxSessionService.saveModel();
    this.oxLocalStorage.set(StorageKeys.VYR_TOKEN, token);
    this.own = { token };
    this.hasLoggedOut = false;
  }

  /** Ends the session for a user who wants to go, and opens the sign-in screen. */
  logOut(): void {
    this.dropToken();
    this.hasLoggedOut = true;
    openSignInAfterLogout(this.router);
  }

  /** Ends the session. The token of another user, whom another tab has signed in, stays. */
  dropToken(): void {
    this.scope.clear();
    if (!this.isOfOtherUser(this.storedToken)) {
      this.oxLocalStorage.clear(StorageKeys.VYR_TOKEN);
      this.cookies.delete(this.runCookie);
    }
    this.own = { token: undefined };
  }

  /** Names the server and user of later calls; the token of another one never travels to it. */
  connect(connection: OxConnection): void {
    if (!this.isSiteSessionStored || this.oxSessionService.isOtherSession(connection)) {
      this.dropToken();
      // Also that of another tab: from now on, it would pass for one of this connection.
      this.oxLocalStorage.clear(StorageKeys.VYR_TOKEN);
      // Who wants to be remembered has said so for themselves alone.
      this.oxLocalStorage.clear(StorageKeys.VYR_REMEMBER_ME);
      this.oxLocalStorage.clear(StorageKeys.VIEWER_DATA);
      // Somebody who left for an identity provider and never came back may have left its address.
      this.oxLocalStorage.clear(StorageKeys.ZIDP_CONN);
    }
    this.oxSessionService.setConnection(connection);
  }

  /**
   * The cookie that stands beside the token of users who don't want to be remembered. Other installations
   * on the same host see it, too, and have one of their own.
   */
  private get runCookie(): string {
    return `${this.oxLocalStorage.settingsId}_signedIn`;
  }

  private get storedToken(): string | undefined {
    const token = this.oxLocalStorage.get<string>(StorageKeys.VYR_TOKEN);
    return token && this.isSiteSessionStored ? token : undefined;
  }

  /**
   * Whether the stored session is one with the server that the site names for desktop browsers. The
   * server may have moved, and another installation on the same host may have stored its own session.
   */
  private get isSiteSessionStored(): boolean {
    const siteServer = this.features.browserIsMobile()
      ? undefined
      : readSiteServer(this.configuration.config);
    return !siteServer || siteServer === this.oxSessionService.getSavedModel()?.serverUrl;
  }

  /** Whether another tab has changed who is signed in. A token renewed for the same user is no change. */
  private isOfOtherUser(token: string | undefined): boolean {
    if (!this.own || token === this.own.token) {
      return false;
    }
    const { serverUrl, userId: username } = this.oxSessionService.getSavedModel() ?? {};
    return (
      !token || !this.own.token || this.oxSessionService.isOtherSession({ serverUrl, username })
    );
  }

  private followOtherTabs(): void {
    const token = this.storedToken;
    if (!this.isOfOtherUser(token)) {
      return;
    }
    const addressBefore = addressInSight(this.router, this.location);
    if (!token && isSignInAddress(addressBefore)) {
      // The page is there, or on a way that names the screen to come back to.
      this.dropToken();
      return;
    }
    // Until all is emptied, the page still works with the former user's token.
    this.changedElsewhere.next();
    this.scope.clear();
    if (token) {
      this.oxSessionService.restoreConnection();
    } else {
      keepWantedScreen(addressBefore, this.scope.owner);
    }
    this.own = { token };
    this.hasLoggedOut = false;
    const address = token ? (takeWantedScreen(this.scope.owner) ?? '/home') : '/login';
    void this.router.navigateByUrl(address, { replaceUrl: true });
  }
}
