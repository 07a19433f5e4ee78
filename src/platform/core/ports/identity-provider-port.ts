import { InjectionToken, inject } from '@angular/core';
import { OxLoginServices } from './login-services';

/** What start-up and logout ask of the sign-in through an identity provider. */
export interface OxIdentityProviderPort {
  /** Whether a logout that the user didn't ask for leads to the login. */
  readonly model: { redirectOnTokenExpiry?: boolean };
  /** Whether the page was opened as the return of a sign-in of the session saved at this path. */
  isCallback(sessionPath: string): boolean;
  endSignin(): Promise<unknown>;
  startSignout(navigate: boolean): void;
}

/** The identity provider; without one the page is never the return of a sign-in. */
export const OX_IDENTITY_PROVIDER_PORT = new InjectionToken<OxIdentityProviderPort>(
  'OxIdentityProviderPort',
  {
    providedIn: 'root',
    factory: () => {
      const { identityProvider } = inject(OxLoginServices);
      return identityProvider
        ? inject(identityProvider)
        : {
            model: {},
            isCallback: () => false,
            endSignin: () => Promise.resolve(),
            startSignout: () => undefined,
          };
    },
  },
);
