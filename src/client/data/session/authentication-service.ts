import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { defer, from, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxLoginData } from '@platform/core/ports/login-port';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionService } from '@platform/session/session-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { AuthProviderType } from '@client/data/enums/request-enums';
import { UserService } from '@client/data/proxies/user-service';
import { resultOf } from '@client/data/server/answers';
import { BasicInfoService } from '@client/data/session/basic-info-service';
import { ClientSession } from '@client/data/session/client-session';
import { ProxyService } from '@client/data/session/proxy-service';
import type { WebServerData, ZoneServerData } from '@client/data/session/server-info';
import { validateServerVersion } from '@client/data/session/server-version';
import { appStrings } from '@client/strings/app-strings';

/** What the sign-in screens share. */
export interface LoginModel extends OxLoginData {
  username: string;
  password: string;
  /** Address of the application server. */
  serverUrl: string;
  /** The message that the sign-in screen shows. */
  statusText: string;
}

/** Leads from a user's name to the server and the kind of sign-in, and knows the session's token. */
@Injectable({ providedIn: 'root' })
export class AuthenticationService {
  private readonly basicInfoService = inject(BasicInfoService);
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly oxSessionService = inject(OxSessionService);
  private readonly proxyService = inject(ProxyService);
  private readonly router = inject(Router);
  private readonly session = inject(ClientSession);
  private readonly userService = inject(UserService);
  private loginModel = emptyLoginModel();

  constructor() {
    this.session.changedElsewhere.subscribe(() =>
      Object.assign(this.loginModel, emptyLoginModel()),
    );
  }

  /**
   * The shared model. Each read fills an empty user name and server address from the saved session:
   * a screen takes it once, or its box could not be cleared.
   */
  get model(): LoginModel {
    const { loginModel, oxSessionService } = this;
    loginModel.username ||= oxSessionService.userId;
    loginModel.serverUrl ||= oxSessionService.serverUrl;
    return loginModel;
  }

  set model(model: LoginModel) {
    this.loginModel = model;
  }

  /** Whether a token is stored. Reads the settings: no template should ask. */
  get isAuthenticated(): boolean {
    return Boolean(this.session.token);
  }

  /** Whether the user wants to stay signed in after the app was closed. */
  get doRememberMe(): boolean | undefined {
    return this.oxLocalStorage.get<boolean>(StorageKeys.VYR_REMEMBER_ME);
  }

  getToken(): string | undefined {
    return this.session.token;
  }

  /** The server of the user named in the model, or the zones to choose it from. */
  getZoneServerData(): Observable<ZoneServerData> {
    const { basicInfoService, loginModel } = this;
    return basicInfoService
      .getWebServerData()
      .pipe(
        switchMap((server) =>
          server.Proxy
            ? this.proxyService
                .getZonesForUser(loginModel.username)
                .pipe(
                  switchMap((zones) =>
                    zones?.length === 1
                      ? basicInfoService.getWebServerData(zones[0].WebUrl).pipe(map(withoutChoice))
                      : of({ WebServerData: server, ZoneLoginPackages: zones ?? [] }),
                  ),
                )
            : of(withoutChoice(server)),
        ),
      );
  }

  /** Names the application server and user of all later calls. */
  setServerConnection(serverUrl: string): void {
    this.loginModel.serverUrl = serverUrl;
    this.session.connect(this.loginModel);
  }

  /**
   * Connects to the server and opens the step that fits the user's kinds of sign-in. Completes when the
   * step is open.
   */
  proceedWithLogin(server: WebServerData): Observable<unknown> {
    const { loginModel } = this;
    return defer(() => {
      if (server.Version) {
        this.validateMinimumVersion(server.Version);
      }
      this.setServerConnection(server.ServerUrl);
      return this.userService.getAuthenticationProvidersForUser(loginModel.username);
    }).pipe(
      switchMap((answer) => {
        const step = stepOf(resultOf(answer));
        if (!step) {
          loginModel.statusText = appStrings.userNotFound;
          return of(undefined);
        }
        return from(this.router.navigate(['/login', step]));
      }),
    );
  }

  /** Fails with a text for the user when the server is older than the client needs. */
  validateMinimumVersion(version: string | null | undefined): void {
    validateServerVersion(version);
  }
}

function emptyLoginModel(): LoginModel {
  return { username: '', password: '', serverUrl: '', statusText: '' };
}

function withoutChoice(server: WebServerData): ZoneServerData {
  return { WebServerData: server, ZoneLoginPackages: null };
}

/** The address of the next step below "/login". */
function stepOf(providers: AuthProviderType[] | null | undefined): string | undefined {
  if (!providers?.length) {
    return undefined;
  }
  if (!providers.includes(AuthProviderType.ZIDP)) {
    return 'independent';
  }
  return providers.every((provider) => provider === AuthProviderType.ZIDP)
    ? 'zidp'
    : 'authproviders';
}
