import { Injectable } from '@angular/core';
import type { Type } from '@angular/core';
import type { OxIdentityProviderPort } from './identity-provider-port';

/**
 * The classes behind the ports of the platform's own login. The start loads them for applications and
 * sessions that use them; for all others the ports do nothing.
 */
@Injectable({ providedIn: 'root' })
export class OxLoginServices {
  identityProvider?: Type<OxIdentityProviderPort>;
}
