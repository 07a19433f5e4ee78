import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { UserManager } from 'oidc-client-ts';
import { EMPTY, catchError, defer, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { pageAddress } from '@platform/core/utils/addresses';
import {
  createMemoryStore,
  createOidcClient,
  readOidcAnswer,
} from '@platform/session/identity-provider/oidc-client';
import { OxSessionScope } from '@platform/session/session-scope';
import { deploymentSettings } from '@client/data/constants/deployment-settings';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { tryParse } from '@client/data/conversions/json';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { UserService } from '@client/data/proxies/user-service';
import type { ZidpConnection } from '@client/data/proxies/user-service';
import { resultOf } from '@client/data/server/answers';
import { AuthenticationService } from '@client/data/session/authentication-service';
import { ClientSession } from '@client/data/session/client-session';
import { takeWantedScreen } from '@client/data/session/wanted-screen';
import { appStrings } from '@client/strings/app-strings';
import { LandingPage } from './landing-page';

/**
 * Signs users in through the identity provider of their company: the page leaves for the provider and
 * comes back with its answer. The first step tells what went wrong.
 */
@Injectable({ providedIn: 'root' })
export class ZidpService {
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly landingPage = inject(LandingPage);
  private readonly loginModel = inject(AuthenticationService).model;
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly router = inject(Router);
  private readonly scope = inject(OxSessionScope);
  private readonly session = inject(ClientSession);
  private readonly sharedService = inject(OxSharedService);
  private readonly userService = inject(UserService);

  /** Leads the page to the provider. Whoever else is signed in there is signed out first. */
  startSignIn(): Observable<unknown> {
    return this.getManager().pipe(
      switchMap((manager) =>
        defer(() => manager.signinSilent()).pipe(
          catchError(() => of(null)),
          switchMap((user) => this.ask(() => this.leavePage(manager, user?.profile.name))),
        ),
      ),
      // The browser may keep this page, and show it again to whoever comes back without an answer.
      switchMap(() => this.router.navigateByUrl('/login', { replaceUrl: true })),
      catchError((failure: unknown) => this.showFirstStep(failure)),
    );
  }

  /** Ends the sign-in with the answer that the page was opened with. */
  completeSignIn(): Observable<unknown> {
    const answer = readOidcAnswer((name) => this.sharedService.getInputArgument(name));
    return this.getManager().pipe(
      switchMap((manager) => {
        // Until then it renews the sign-in at the provider.
        this.scope.onClear(() => void manager.removeUser());
        return this.ask(() => manager.signinRedirectCallback(answer));
      }),
      switchMap(({ access_token }) =>
        this.userService.logInOxbrelIDP({
          OxbrelToken: access_token,
          UserName: this.loginModel.username,
        }),
      ),
      switchMap((signIn) => {
        const token = signIn?.Token;
        if (!token) {
          throw new Error(appStrings.loginRequiredReason_Invalid);
        }
        this.oxLocalStorage.clear(StorageKeys.ZIDP_CONN);
        this.session.setToken(token);
        return this.landingPage.show(takeWantedScreen(this.scope.owner) ?? '/home');
      }),
      catchError((failure: unknown) => this.showFirstStep(failure)),
    );
  }

  /** The provider's client for the connection that a sign-in has stored, if there is one. */
  getStoredZIDPManager(): UserManager | undefined {
    const connection = tryParse<ZidpConnection>(this.oxLocalStorage.get(StorageKeys.ZIDP_CONN));
    return connection ? this.connectionObtainedCallback(connection) : undefined;
  }

  /** The provider's client for a connection. Fails when the connection lacks something. */
  connectionObtainedCallback(connection: ZidpConnection | null | undefined): UserManager {
    if (!connection?.Authority || !connection.JSClientId) {
      throw new Error(appStrings.zidpSignInFailed);
    }
    const page = pageAddress();
    return createOidcClient({
      authority: connection.Authority,
      client_id: connection.JSClientId,
      redirect_uri: `${page}#/login`,
      post_logout_redirect_uri: `${page}#/login`,
      silent_redirect_uri: `${page}#/SilentRedirect`,
      response_type: 'code',
      response_mode: 'query',
      scope: `openid profile ${deploymentSettings.zidpScope}`.trim(),
      automaticSilentRenew: true,
      loadUserInfo: true,
      userStore: createMemoryStore(),
    });
  }

  private getManager(): Observable<UserManager> {
    return defer(() => {
      const stored = this.getStoredZIDPManager();
      return stored
        ? of(stored)
        : this.userService.getZIDPConnectionSlim(this.loginModel.username).pipe(
            map((answer) => {
              const connection = resultOf(answer);
              this.oxLocalStorage.set(StorageKeys.ZIDP_CONN, JSON.stringify(connection));
              return this.connectionObtainedCallback(connection);
            }),
          );
    });
  }

  private leavePage(manager: UserManager, signedInUser: string | undefined): Promise<void> {
    const { username } = this.loginModel;
    // The step that leads away leaves the browser's history, or Back would lead away again.
    const redirectMethod = 'replace';
    return signedInUser !== undefined && signedInUser.toLowerCase() !== username
      ? manager.signoutRedirect({ redirectMethod })
      : manager.signinRedirect({ login_hint: username, ui_locales: 'en-US', redirectMethod });
  }

  /** Asks the provider. What its client says of a failure is for the log. */
  private ask<T>(request: () => Promise<T>): Observable<T> {
    return defer(request).pipe(
      catchError((failure: unknown) => {
        this.globalErrorHandler.extractLogMessage(failure);
        throw new Error(appStrings.zidpSignInFailed);
      }),
    );
  }

  private showFirstStep(failure: unknown): Observable<never> {
    this.oxLocalStorage.clear(StorageKeys.ZIDP_CONN);
    const message = this.globalErrorHandler.extractMessage(failure);
    // Opening the step empties the message.
    void this.router
      .navigateByUrl('/login', { replaceUrl: true })
      .then(() => (this.loginModel.statusText = message));
    return EMPTY;
  }
}
