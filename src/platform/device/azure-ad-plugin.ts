import { containerGlobals } from '@platform/core/start/container';

export interface OxAzureUser {
  uniqueId: string;
}

/** What the container's plug-in answers to a request for a token. */
export interface OxAzureToken {
  accessToken: string;
  expiresOn: Date | string;
  userInfo?: OxAzureUser;
}

interface AuthenticationContext {
  tokenCache: { readItems(): PromiseLike<{ authority: string }[]>; clear(): PromiseLike<unknown> };
  acquireTokenAsync(
    resource: string,
    clientId: string,
    redirectUri: string,
  ): PromiseLike<OxAzureToken>;
  acquireTokenSilentAsync(resource: string, clientId: string): PromiseLike<OxAzureToken>;
}

interface AzureAdPlugin {
  ADAL?: { AuthenticationContext: new (authority: string) => AuthenticationContext };
}

/** Signs in at Azure AD by the container's plug-in, for one authority. */
export function openAzureContext(authority: string): AuthenticationContext {
  const plugin = (containerGlobals()['Microsoft'] as AzureAdPlugin | undefined)?.ADAL;
  if (!plugin) {
    throw new Error('The container can not sign in at Azure AD.');
  }
  return new plugin.AuthenticationContext(authority);
}
