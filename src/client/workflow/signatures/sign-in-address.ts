import { deploymentSettings } from '@client/data/constants/deployment-settings';

export interface SignInRequest {
  /** The host name of the service's account server. */
  domain: string;
  /** Whether the company only tries the e-signature service. */
  isTrial: boolean;
  /** Where the server's hub finds this page. */
  connectionId: string;
  sessionToken: string;
  serverUrl: string;
}

/**
 * The page on which users sign in at the e-signature service. From there the browser goes on to our
 * server, which knows by the state whom to tell. Since that holds the session's token, the address may
 * be neither logged nor shown.
 */
export function createSignInAddress(request: SignInRequest): string {
  const { connectionId, domain, isTrial, serverUrl, sessionToken } = request;
  const state = JSON.stringify({
    ConnectionId: connectionId,
    IsTrialAccount: isTrial,
    IsDesignatedUser: false,
    Token: sessionToken,
  });
  const query = [
    'response_type=code',
    'prompt=login',
    'scope=signature',
    `client_id=${deploymentSettings.docuSignClientId}`,
    `state=${encodeURIComponent(state)}`,
    `redirect_uri=${serverUrl}/DocuSignHandlers/DocuSignAuthenticationHandler.ashx`,
  ].join('&');
  return `https://${domain}/oauth/auth?${query}`;
}
