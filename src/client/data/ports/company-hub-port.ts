import { InjectionToken, Injector, inject } from '@angular/core';

/** What the start of the client uses of the real-time connection to the company's server. */
export interface CompanyHubPort {
  init(): void;
}

/** Loads the hub's client when the connection is wanted. */
export const COMPANY_HUB_PORT = new InjectionToken<CompanyHubPort>('CompanyHubPort', {
  providedIn: 'root',
  factory: () => {
    const injector = inject(Injector);
    return {
      async init() {
        const { CompanyInstanceHubService } =
          await import('@client/data/hub/company-instance-hub-service');
        injector.get(CompanyInstanceHubService).init();
      },
    };
  },
});
