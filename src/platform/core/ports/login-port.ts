import { InjectionToken, inject } from '@angular/core';
import type { Type } from '@angular/core';
import { of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxLoginServices } from './login-services';

/** The login data that the application hands to the login screen. */
export interface OxLoginData {
  username?: string;
  password?: string;
  /** An `OxAuthMethod`. */
  authMethod?: number;
  [field: string]: unknown;
}

/** What start-up asks of the login service. */
export interface OxLoginPort {
  /** Whether the page was opened as the return of an identity provider's sign-in. */
  isIdpCallback: boolean;
  /** The same for Azure AD. */
  isAzureCallback: boolean;
  readonly authConfig: { authMethod?: number; shouldShowLogin: boolean };
  /** Delivers whether a login is needed. */
  initialize(tenantId: string, inDemoMode: boolean): Observable<{ shouldShowLogin: boolean }>;
  /** Whether the signed-in user is the one expected. */
  validateUserId(loginModel: OxLoginData | undefined): Observable<boolean>;
}

/** What the root component uses of a login screen. */
export interface OxLoginScreen {
  preLoginAction?: (...values: never[]) => unknown;
  /** Emits once the user has signed in. */
  login: { subscribe(next: () => void): { unsubscribe(): void } };
  setLoginModel(loginModel: OxLoginData): void;
}

/** The login service; without one no login is ever needed. */
export const OX_LOGIN_PORT = new InjectionToken<OxLoginPort>('OxLoginPort', {
  providedIn: 'root',
  factory: () => {
    const { login } = inject(OxLoginServices);
    return login
      ? inject(login)
      : {
          isIdpCallback: false,
          isAzureCallback: false,
          authConfig: { shouldShowLogin: false },
          initialize: () => of({ shouldShowLogin: false }),
          validateUserId: () => of(true),
        };
  },
});

/** The component shown as the platform's login screen, if the application has one. */
export const OX_LOGIN_COMPONENT_TYPE = new InjectionToken<Type<OxLoginScreen> | undefined>(
  'OxLoginComponentType',
  { providedIn: 'root', factory: () => inject(OxLoginServices).loginScreen },
);
