import { Injectable } from '@angular/core';
import type {
  AccountInfo,
  AuthenticationResult,
  IPublicClientApplication,
} from '@azure/msal-browser';
import { OxLogService } from '@platform/core/log/log-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionService } from '../session-service';

/** The registration by which a browser signs in at Azure AD, and the pages to come back to. */
export interface OxAzureClientConfig {
  clientId: string;
  authority?: string;
  redirectUri: string;
  postLogoutRedirectUri?: string;
}

export interface OxAzureSignIn {
  userName: string;
  accessToken: string;
  expiresOn: Date;
}

/** The settings path that is set while a renewal has sent the page away. */
export const renewalPath = 'OxAdState';

/** Speaks to Azure AD by the client library, which it loads when somebody signs in there. */
@Injectable({ providedIn: 'root' })
export class OxAzureSignInService {
  private client?: IPublicClientApplication;
  private opening?: Promise<IPublicClientApplication>;
  private config?: OxAzureClientConfig;
  // The router writes its own address there while the library still loads.
  private readonly answer = window.location.hash;

  constructor(
    private readonly oxLocalStorage: OxLocalStorageService,
    private readonly log: OxLogService,
    private readonly session: OxSessionService,
  ) {}

  private get scopes(): string[] {
    return [`${this.config?.clientId}/user_impersonation`];
  }

  /** The client of the first configuration, whatever comes later. */
  initializeSignInClient(config: OxAzureClientConfig): Promise<IPublicClientApplication> {
    this.opening ??= this.createClient(config).catch((error: unknown) => {
      this.opening = undefined;
      throw error;
    });
    return this.opening;
  }

  /** Drops a client that was made for another registration. */
  dropOtherClient({ clientId, authority }: OxAzureClientConfig): void {
    if (clientId !== this.config?.clientId || authority !== this.config.authority) {
      this.client = undefined;
      this.opening = undefined;
    }
  }

  /** Leaves the page; done when the user comes back to it without signing in. */
  async loginWithRedirect(selectAccount: boolean): Promise<void> {
    const client = await this.opening;
    // A sign-in or sign-out that has never come back would stand in the way.
    await client?.handleRedirectPromise(this.answer).catch(() => null);
    const prompt = selectAccount ? 'select_account' : undefined;
    await Promise.race([
      client?.loginRedirect({ scopes: this.scopes, prompt }),
      new Promise((resolve) => window.addEventListener('pageshow', resolve, { once: true })),
    ]);
  }

  /** Renews the sign-in. Delivers nothing when the page has left for the user to answer. */
  async acquireToken(): Promise<OxAzureSignIn | undefined> {
    this.log.info(`Acquiring token to renew ${new Date().toLocaleString()}`);
    const client = await this.opening;
    const account = this.getUserAccount(this.session.azureUserId);
    return this.askSilently(account?.username, () =>
      client?.acquireTokenSilent({ scopes: this.scopes, account }),
    );
  }

  /** Signs in again whoever is signed in at Azure AD. Delivers nothing when the page has left. */
  async doSilentLogin(): Promise<OxAzureSignIn | undefined> {
    this.log.info(`Logging in silently ${new Date().toLocaleString()}`);
    const client = await this.opening;
    const loginHint = this.session.azureUserId || undefined;
    return this.askSilently(loginHint, () => client?.ssoSilent({ scopes: this.scopes, loginHint }));
  }

  /** The sign-in whose return opened the page, if one did. */
  async handleWindowCallback(): Promise<OxAzureSignIn | null> {
    const client = await this.opening;
    const result = (await client?.handleRedirectPromise(this.answer)) ?? null;
    this.handleRedirectResponse(result);
    return result && toSignIn(result);
  }

  handleRedirectResponse(result: AuthenticationResult | null): void {
    this.setActiveAccount(result?.account ?? this.getUserAccount());
  }

  /** The account of that name, else the one in use, else the first that is known. */
  getUserAccount(username?: string): AccountInfo | undefined {
    const { client } = this;
    const account = username
      ? client?.getAccount({ username })
      : (client?.getActiveAccount() ?? client?.getAllAccounts()[0]);
    return account ?? undefined;
  }

  setActiveAccount(account: AccountInfo | undefined): void {
    this.client?.setActiveAccount(account ?? null);
  }

  /** Leaves the page to sign the user out. */
  async logout(address = this.config?.postLogoutRedirectUri): Promise<void> {
    const client = await this.opening;
    const account = this.getUserAccount();
    await client?.logoutRedirect({ account, postLogoutRedirectUri: address || undefined });
  }

  /** Signs the account in use out, in a window of its own. */
  async logoutSilently(): Promise<void> {
    await this.client?.logoutPopup({ account: this.client.getActiveAccount() });
  }

  private async createClient(config: OxAzureClientConfig): Promise<IPublicClientApplication> {
    this.config = config;
    const { LogLevel, createStandardPublicClientApplication } = await import('@azure/msal-browser');
    const { log } = this;
    const writers = new Map<number, (message: string) => void>([
      [LogLevel.Error, (message) => log.error(message)],
      [LogLevel.Info, (message) => log.info(message)],
      [LogLevel.Warning, (message) => log.warn(message)],
      [LogLevel.Verbose, (message) => log.debug(message)],
    ]);
    const client = await createStandardPublicClientApplication({
      auth: {
        clientId: config.clientId,
        authority: config.authority || undefined,
        redirectUri: config.redirectUri,
        postLogoutRedirectUri: config.postLogoutRedirectUri || undefined,
      },
      // A new tab finds the accounts there.
      cache: { cacheLocation: 'localStorage' },
      system: {
        loggerOptions: {
          logLevel: LogLevel.Info,
          piiLoggingEnabled: false,
          loggerCallback: (level, message) => (writers.get(level) ?? console.log)(message),
        },
      },
    });
    this.client = client;
    return client;
  }

  private async askSilently(
    loginHint: string | undefined,
    request: () => Promise<AuthenticationResult> | undefined,
  ): Promise<OxAzureSignIn | undefined> {
    const { InteractionRequiredAuthError } = await import('@azure/msal-browser');
    try {
      const result = await request();
      this.setActiveAccount(result?.account);
      return result && toSignIn(result);
    } catch (error) {
      if (!(error instanceof InteractionRequiredAuthError)) {
        throw error;
      }
      this.oxLocalStorage.set(renewalPath, 'renewal');
      await this.client?.acquireTokenRedirect({ scopes: this.scopes, loginHint });
      return undefined;
    }
  }
}

function toSignIn({ account, accessToken, expiresOn }: AuthenticationResult): OxAzureSignIn {
  return { userName: account.username, accessToken, expiresOn: expiresOn ?? new Date() };
}
