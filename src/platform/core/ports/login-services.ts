import { Injectable } from '@angular/core';
import type { Type } from '@angular/core';
import type { OxAzureAdPort } from './azure-ad-port';
import type { OxIdentityProviderPort } from './identity-provider-port';
import type { OxLoginPort, OxLoginScreen } from './login-port';

/**
 * The classes behind the ports of the platform's own login. The start loads them for applications and
 * sessions that use them; for all others the ports do nothing.
 */
@Injectable({ providedIn: 'root' })
export class OxLoginServices {
  login?: Type<OxLoginPort>;
  loginScreen?: Type<OxLoginScreen>;
  azureAd?: Type<OxAzureAdPort>;
  identityProvider?: Type<OxIdentityProviderPort>;
}
