import type { ParamMap } from '@angular/router';
import { OxAuthMethod } from '@platform/session/auth-method';
import type { OxAzureRegistration } from '@platform/session/azure-ad/azure-ad-auth-service';
import type { OxIdPSettings } from '@platform/session/identity-provider/idp-auth-service';

/** How much of the way to a sign-in is known. */
export enum OxAuthStatus {
  Unknown,
  NeedsServerUrl,
  NeedsTenantId,
  Complete,
}

/** What a server says about the ways to sign in to it. */
export interface OxAuthAnswer {
  TokenAuthentication?: { AzureBindingEnabled?: boolean; UsesWindowsBinding?: boolean };
  AzureADSettings?: OxAzureRegistration;
  AzureADSettingsList?: OxAzureRegistration[];
  IdentityProvider?: OxIdPSettings & { Enabled?: boolean };
  BasicAuthentication?: { Enabled?: boolean };
  ProductType?: string;
}

/** The ways to sign in to the server, and the one to use. */
export interface OxAuthConfig {
  /** Whether somebody has to sign in. */
  shouldShowLogin: boolean;
  status: OxAuthStatus;
  authMethod: OxAuthMethod;
  /** The text by which the start address or the last session chose the method. */
  requestedAuthMethod: string | null;
  availableAuthMethods: OxAuthMethod[];
  azureADSettings: OxAzureRegistration | null;
  azureADSettingsList: OxAzureRegistration[];
  idpSettings: OxIdPSettings | null;
  /** The tenant whose Azure AD settings were found. */
  tenantId: string | null;
}

/** The methods as start addresses name them. */
const methodsByText = new Map([
  ['basic', OxAuthMethod.UsernamePassword],
  ['idp', OxAuthMethod.IdP],
  ['aad', OxAuthMethod.AzureAD],
  ['sso', OxAuthMethod.SSO],
]);

/** The method that a start address names, in any case. */
export function authMethodOf(text: string): OxAuthMethod | undefined {
  return methodsByText.get(text.toLowerCase());
}

/** What nothing is known about any server. */
export function noServerSettings(): Pick<
  OxAuthConfig,
  'azureADSettings' | 'azureADSettingsList' | 'idpSettings' | 'tenantId'
> {
  return { azureADSettings: null, azureADSettingsList: [], idpSettings: null, tenantId: null };
}

/** Notes the methods that a server offers. The one to use stands first. */
export function takeOfferedMethods(
  config: OxAuthConfig,
  answer: OxAuthAnswer,
  tenantId: string,
): void {
  const { TokenAuthentication, AzureADSettings, IdentityProvider, BasicAuthentication } = answer;
  config.authMethod = OxAuthMethod.UsernamePassword;
  config.availableAuthMethods = [];
  config.requestedAuthMethod = null;
  const take = (method: OxAuthMethod) => {
    config.authMethod = method;
    config.availableAuthMethods.push(method);
  };
  if (TokenAuthentication?.AzureBindingEnabled) {
    config.authMethod = OxAuthMethod.AzureAD;
    config.status = OxAuthStatus.NeedsTenantId;
    if (AzureADSettings) {
      take(OxAuthMethod.AzureAD);
      config.azureADSettings = AzureADSettings;
      config.azureADSettingsList = answer.AzureADSettingsList ?? [AzureADSettings];
      config.tenantId = tenantId;
      config.status = OxAuthStatus.Complete;
    }
  } else if (TokenAuthentication?.UsesWindowsBinding) {
    take(OxAuthMethod.SSO);
  } else if (IdentityProvider?.Enabled) {
    take(OxAuthMethod.IdP);
    config.idpSettings = IdentityProvider;
    config.status = OxAuthStatus.Complete;
  }
  if (BasicAuthentication?.Enabled) {
    config.availableAuthMethods.push(OxAuthMethod.UsernamePassword);
  }
}

/** Whether the address leaves it to the page to sign the user of the machine in. */
export function allowsSilentSso(query: ParamMap): boolean {
  const isOther = authMethodOf(query.get('authmode') ?? 'sso') !== OxAuthMethod.SSO;
  const hasEndedOther =
    query.get('isSessionExpired') === 'true' && (query.get('authMethod') ?? 'sso') !== 'sso';
  return !isOther && !hasEndedOther && !query.has('userLogout');
}
