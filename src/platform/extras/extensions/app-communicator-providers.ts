import { Injectable } from '@angular/core';
import { BehaviorSubject, NEVER, filter, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxEvents } from '@platform/core/events';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxAuthMethod } from '@platform/session/auth-method';
import { AuthenticationMode } from '../communicator/app-communicator-message';
import type {
  AppCommunicatorContext,
  AppCommunicatorToken,
} from '../communicator/app-communicator-message';
import type {
  AppProviders,
  ContextProvider,
  TokenProvider,
} from '../communicator/providers-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxSessionService } from '@platform/session/session-service';
import type { OxTokenData } from '@platform/session/token/token-data';
import { OxTokenService } from '@platform/session/token/token-service';

const authenticationModes: Record<OxAuthMethod, AuthenticationMode> = {
  [OxAuthMethod.Unknown]: AuthenticationMode.NotSet,
  [OxAuthMethod.AzureAD]: AuthenticationMode.Azure,
  [OxAuthMethod.IdP]: AuthenticationMode.IdP,
  [OxAuthMethod.SSO]: AuthenticationMode.SSO,
  [OxAuthMethod.UsernamePassword]: AuthenticationMode.Token,
};

/** Hands the platform's access token to partner applications. */
@Injectable({ providedIn: 'root' })
export class OxAppCommunicatorTokenProviderService extends OxServiceBase implements TokenProvider {
  private renewal?: BehaviorSubject<OxTokenData | undefined>;

  constructor(
    sharedService: OxSharedService,
    private readonly log: OxLogService,
    private readonly tokenService: OxTokenService,
    private readonly session: OxSessionService,
    private readonly sessionScope: OxSessionScope,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return {
      objectName: 'OxAppCommunicatorTokenProviderService',
      configKey: 'ox.appcommunicator',
    };
  }

  GetInitialToken(): Observable<AppCommunicatorToken | null> {
    const { tokenData } = this.tokenService;
    return of(tokenData ? this.convert(tokenData) : null);
  }

  /** The renewals since the first call; the last one of the signed-in user is replayed. */
  OnTokenRenewed(): Observable<AppCommunicatorToken | null> {
    if (!this.tokenService.tokenData) {
      return of(null);
    }
    this.renewal ??= this.followRenewals();
    return this.renewal.pipe(
      filter((record) => record !== undefined),
      map((record) => {
        this.log.info('OxTokenProvider: returning onTokenRenewed');
        return this.convert(record);
      }),
    );
  }

  private followRenewals(): BehaviorSubject<OxTokenData | undefined> {
    const renewal = new BehaviorSubject<OxTokenData | undefined>(undefined);
    this.sharedService.oxEventSvc
      .on<OxTokenData | undefined>(OxEvents.OxTokenRenewed)
      .pipe(filter(Boolean))
      .subscribe((record) => {
        this.log.info('OxTokenProvider: Token renewed');
        renewal.next(record);
      });
    this.sessionScope.onUserChange(() => renewal.next(undefined));
    return renewal;
  }

  private convert({ token, expiresInSecs }: OxTokenData): AppCommunicatorToken {
    return {
      accessToken: token ?? '',
      expiresIn: expiresInSecs,
      tokenType: 'Bearer',
      authenticationMode: authenticationModes[this.session.authMethod],
    };
  }
}

/** Tells partner applications which server is in use, and by whom. */
@Injectable({ providedIn: 'root' })
export class OxAppCommunicatorContextProviderService
  extends OxServiceBase
  implements ContextProvider
{
  constructor(
    sharedService: OxSharedService,
    private readonly tokenService: OxTokenService,
    private readonly session: OxSessionService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return {
      objectName: 'OxAppCommunicatorContextProviderService',
      configKey: 'ox.appcommunicator',
    };
  }

  GetInitialContext(): Observable<AppCommunicatorContext | null> {
    const { serverUrl, userId } = this.session;
    return of(this.tokenService.tokenData ? { appServer: serverUrl, user: userId } : null);
  }

  ChangeContextItems(_items: unknown): void {
    // Partners can't change the platform's server or user.
  }

  OnContextChanged(): Observable<AppCommunicatorContext> {
    return NEVER;
  }

  OnContextItemsChanged(): Observable<unknown> {
    return NEVER;
  }
}

/** What the platform offers partner applications by itself. */
@Injectable({ providedIn: 'root' })
export class OxAppCommunicatorProvidersService extends OxServiceBase implements AppProviders {
  constructor(
    sharedService: OxSharedService,
    readonly tokenProvider: OxAppCommunicatorTokenProviderService,
    readonly contextProvider: OxAppCommunicatorContextProviderService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxAppCommunicatorProvidersService', configKey: 'ox.appcommunicator' };
  }
}
