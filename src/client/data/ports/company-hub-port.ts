import { InjectionToken } from '@angular/core';

/** What the start of the client uses of the real-time connection to the company's server. */
export interface CompanyHubPort {
  init(): void;
}

/** The hub's client; without it the server sends nothing by itself. */
export const COMPANY_HUB_PORT = new InjectionToken<CompanyHubPort>('CompanyHubPort', {
  providedIn: 'root',
  factory: () => ({ init: () => undefined }),
});
