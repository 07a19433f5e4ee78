import { InjectionToken, inject } from '@angular/core';
import { OxLoginServices } from './login-services';

/** What start-up asks of the sign-in through Azure AD. */
export interface OxAzureAdPort {
  /** Gives the stored configuration back to the sign-in. */
  restore(): void;
  /** Whether the page was opened as the return of a sign-in of the session saved at this path. */
  isCallBack(sessionPath: string): boolean;
  /** The same for a sign-out. */
  isLogoutCallBack(sessionPath: string): boolean;
  handleCallback(): Promise<unknown>;
  handleLogoutCallback(): Promise<unknown>;
  /** Goes on to the address at which the sign-in started. */
  afterCallback(): void;
  inTokenRenew(): boolean;
  doSilentLogin(): Promise<unknown>;
}

/** The sign-in through Azure AD; without one the page is never the return of a sign-in. */
export const OX_AZURE_AD_PORT = new InjectionToken<OxAzureAdPort>('OxAzureAdPort', {
  providedIn: 'root',
  factory: () => {
    const { azureAd } = inject(OxLoginServices);
    return azureAd
      ? inject(azureAd)
      : {
          restore: () => undefined,
          isCallBack: () => false,
          isLogoutCallBack: () => false,
          handleCallback: () => Promise.resolve(),
          handleLogoutCallback: () => Promise.resolve(),
          afterCallback: () => undefined,
          inTokenRenew: () => false,
          doSilentLogin: () => Promise.resolve(),
        };
  },
});
