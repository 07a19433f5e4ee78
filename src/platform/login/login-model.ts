import type { TemplateRef } from '@angular/core';
import type { OxLoginData } from '@platform/core/ports/login-port';
import { OxAuthMethod } from '@platform/session/auth-method';
import type { OxAzureRegistration } from '@platform/session/azure-ad/azure-ad-auth-service';
import type { OxConnection } from '@platform/session/session-service';
import type { OxTokenOptions } from '@platform/session/token/token-service';

type LoginHook<T = unknown> = (model: OxLoginModel) => Promise<T>;

/** What a user enters to sign in, and how the application takes part in it. */
export interface OxLoginModel extends OxLoginData, OxConnection {
  serverUrl: string;
  tenantId: string;
  username: string;
  password: string;
  authMethod: OxAuthMethod;
  availableAuthMethods: OxAuthMethod[];
  azureADSettings?: OxAzureRegistration;
  azureADSettingsList: OxAzureRegistration[];
  /** Whether a user may have no password. */
  allowBlankPassword: boolean;
  /** Whether the configured server takes the place of the entered one. */
  hideServerName?: boolean;
  /** Signs in for an e-signature: the session goes on. */
  avoidPreviousSessionTermination?: boolean;
  /** Options that go before those of the sign-in. */
  tokenOptions?: OxTokenOptions;
  /** The route to open after the sign-in. */
  routeBackTo?: string;
  customImage?: string;
  /** A message above the form. */
  customMessage?: string;
  /** Whether the application tells of its state, and the user has to wait. */
  statusUpdateVisible?: boolean;
  readOnlyUsername?: boolean;
  hideResetApp?: boolean;
  /** The application's own fields, below the password. */
  extensionTemplate?: TemplateRef<unknown>;

  preLoginAction?: LoginHook;
  /** Signs in; by default the login service does. */
  loginAction?: (model: OxLoginModel, inDemoMode: boolean) => Promise<unknown>;
  /** Runs before the sign-in; a failure ends it. */
  fnCustomValidation?: LoginHook;
  /** Runs when the token has come; a failure ends the sign-in. */
  fnOnTokenRetrieved?: (model: OxLoginModel, inDemoMode: boolean) => Promise<unknown>;
  fnOnSuccess?: (model: OxLoginModel) => void;
  /** The application is only reset when this answers true. */
  fnOnResetApp?: (model: OxLoginModel) => boolean;
  /** Runs before the entered server is used; a failure ends the step. */
  fnOnServerEntered?: LoginHook;
}

/** What a user has entered before anything is known. */
export function emptyLoginModel(): OxLoginModel {
  return {
    serverUrl: '',
    tenantId: '',
    username: '',
    password: '',
    demoPwd: '',
    allowBlankPassword: false,
    hideServerName: false,
    authMethod: OxAuthMethod.Unknown,
    availableAuthMethods: [],
    azureADSettingsList: [],
  };
}
