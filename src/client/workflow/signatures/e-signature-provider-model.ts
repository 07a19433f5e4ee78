/*
 * Keeps one authorisation for the e-signature service and hands it to callers of authorize(). A
 * call first makes sure of the settings, then returns the stored authorisation or opens the
 * sign-in page in the browser and waits. The result comes as a notice on the hub, is stored in
 * authData and so reaches the waiting caller. A timer replaces the token before it runs out. The
 * end of the session drops settings and authorisation, after which the same instance starts
 * afresh.
 */
import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  EMPTY,
  Subject,
  catchError,
  filter,
  finalize,
  map,
  of,
  switchMap,
  take,
  takeUntil,
  tap,
  timeout,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxSessionService } from '@platform/session/session-service';
import { deploymentSettings } from '@client/data/constants/deployment-settings';
import { CompanyInstanceHubService } from '@client/data/hub/company-instance-hub-service';
import type { SignInNotice } from '@client/data/hub/company-instance-hub-service';
import { Notices } from '@client/data/notices';
import { ESignService } from '@client/data/proxies/e-sign-service';
import type { ESignAuthData } from '@client/data/proxies/e-sign-service';
import { resultOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import { ClientSession } from '@client/data/session/client-session';
import { appStrings } from '@client/strings/app-strings';
import { OutsidePageOpener } from './outside-page-opener';
import { createSignInAddress } from './sign-in-address';

/** How long a sign-in waits for the connection on which its result comes. */
const connectionTimeout = 10_000;

/** The user's authorisation at the e-signature service, which ends with the session. */
@Injectable({ providedIn: 'root' })
export class ESignatureProviderModel {
  /** Whether a sign-in waits for the connection on which its result comes. */
  isConnecting = false;
  private readonly authData = new BehaviorSubject<ESignAuthData | null>(null);
  private settings?: { IsTrialAccount?: boolean };
  private refreshTimer?: ReturnType<typeof setTimeout>;
  /**
   * Emits at the end of a session but never completes, so it can serve the sessions that follow in
   * the same way.
   */
  private readonly ended = new Subject<void>();
  private readonly eSignService = inject(ESignService);
  private readonly hub = inject(CompanyInstanceHubService);
  private readonly outsidePages = inject(OutsidePageOpener);
  private readonly oxSession = inject(OxSessionService);
  private readonly question = new ServerQuestion();
  /**
   * The callback handles a failed renewal: with the stored authorisation gone, the next
   * authorize() leads to a new sign-in rather than handing out the old token.
   */
  private readonly renewal = new ServerQuestion((message) => {
    this.authData.next(null);
    this.notices.fail(message);
  });
  private readonly notices = inject(Notices);
  private readonly session = inject(ClientSession);

  constructor() {
    inject(OxSessionScope).onClear(() => this.clear());
    // Subscribed for good, so a result is stored even when the caller who asked for it has turned
    // away.
    this.hub.sendDocuSign.subscribe((notice) => notice && this.processSignalR(notice));
  }

  /**
   * Emits the user's authorisation once, if need be after a sign-in in the browser. Only the latest
   * caller gets it: users may turn away from the sign-in, and do something else. Without a need for it,
   * it only makes sure that there is an e-signature service.
   */
  authorize(isNeeded = true): Observable<ESignAuthData | null> {
    this.hub.init();
    return this.question.ask(
      this.loadSettings().pipe(
        switchMap(({ IsTrialAccount }) => {
          if (!isNeeded) {
            return of(null);
          }
          // Looked up only when the settings are there, so an authorisation that came in the
          // meantime is used.
          return this.authData.value ? of(this.authData.value) : this.signIn(!!IsTrialAccount);
        }),
        takeUntil(this.ended),
      ),
    );
  }

  /** Completes without a value when no e-signature service is set up. */
  private loadSettings(): Observable<{ IsTrialAccount?: boolean }> {
    // Only a good answer is kept. After an empty one the next call asks the server again, so a
    // service set up later is found within the same session.
    return this.settings
      ? of(this.settings)
      : this.eSignService.getDocuSignSettings().pipe(
          map((answer) => resultOf(answer)),
          tap((settings) => {
            this.settings = settings ?? undefined;
            if (!settings) {
              this.notices.fail(appStrings.docuSignSettingNotConfiguredErrorMsg);
            }
          }),
          filter((settings) => !!settings),
        );
  }

  private signIn(isTrial: boolean): Observable<ESignAuthData> {
    const { docuSignDomain, docuSignTrialDomain } = deploymentSettings;
    const domain = isTrial ? docuSignTrialDomain : docuSignDomain;
    // The address built below carries the session's token, so no page is opened without a domain
    // for it.
    if (!domain) {
      this.notices.fail(appStrings.docuSignSettingNotConfiguredErrorMsg);
      return EMPTY;
    }
    // Reset by the first finalize() below, which runs when the connection is there, the time is up
    // or the caller is gone, but does not wait for the sign-in.
    this.isConnecting = true;
    // Only the wait for a connection is limited in time. The sign-in starts in the switchMap()
    // after the timeout() and may take as long as the user needs.
    return this.hub.connected.pipe(
      filter((connectionId) => !!connectionId),
      take(1),
      timeout(connectionTimeout),
      finalize(() => (this.isConnecting = false)),
      catchError(() => {
        this.notices.fail(appStrings.docuSignNotConnected);
        return EMPTY;
      }),
      switchMap((connectionId) => {
        const { serverUrl } = this.oxSession;
        const sessionToken = this.session.token!;
        // Stays set until the authorisation has come or the wait is given up; the last finalize()
        // covers both.
        this.hub.isNeededOutOfSight = true;
        this.outsidePages.open(
          createSignInAddress({
            domain,
            isTrial,
            connectionId: connectionId!,
            serverUrl,
            sessionToken,
          }),
        );
        // Replays its present value first; the filter lets null pass by, and the first real
        // authorisation ends the wait.
        return this.authData;
      }),
      filter((authData) => !!authData),
      take(1),
      finalize(() => (this.hub.isNeededOutOfSight = false)),
    );
  }

  private processSignalR({ IsDesignatedUser, Token, UserInfo }: SignInNotice): void {
    // Such notices are dropped without a message, and a waiting sign-in goes on waiting.
    if (!UserInfo || !Token || IsDesignatedUser) {
      return;
    }
    const account = UserInfo.accounts?.find(({ is_default }) => is_default);
    if (!account) {
      this.notices.fail(appStrings.noDefaultAccount);
      return;
    }
    const { account_id: AccountId = '', base_uri } = account;
    this.take({ BaseUri: `${base_uri}/restapi/v2/accounts/${AccountId}/`, Token, AccountId });
  }

  private take(authData: ESignAuthData): void {
    const { Token } = authData;
    // A timer left from the previous token would renew that one and overwrite the new
    // authorisation.
    clearTimeout(this.refreshTimer);
    // Seconds; a new token is fetched after three quarters of them.
    const lifetime = Number(Token.expires_in);
    // A missing lifetime becomes NaN, which fails this test just as zero does: the token is then
    // kept without renewal. For 3600 seconds the timer is set to 2,700,000 ms, which is 45
    // minutes.
    if (lifetime > 0) {
      this.refreshTimer = setTimeout(() => this.renew(authData), 750 * lifetime);
    }
    this.authData.next(authData);
  }

  private renew(authData: ESignAuthData): void {
    // An answer that came after the end of the session would store a token again, hence
    // takeUntil(). Otherwise take() stores the new token with the old address and account, and
    // sets the timer for the next renewal.
    this.renewal
      .ask(this.eSignService.refreshToken(authData.Token).pipe(takeUntil(this.ended)))
      .subscribe((Token) => this.take({ ...authData, Token }));
  }

  private clear(): void {
    // Ends the waiting authorize() calls and a running renewal, neither of which may deliver
    // anything from the old session.
    this.ended.next();
    clearTimeout(this.refreshTimer);
    this.settings = undefined;
    this.authData.next(null);
  }
}
