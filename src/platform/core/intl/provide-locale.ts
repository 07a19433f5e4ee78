import { LOCALE_ID, inject } from '@angular/core';
import type { FactoryProvider } from '@angular/core';
import { OxInternationalConfigService } from '../language/international-config-service';
import { registerStartLocales } from './start-locales';

/** Has the framework's own pipes format by the user's locale, as far as its data is there. */
export function provideLocale(): FactoryProvider {
  registerStartLocales();
  return {
    provide: LOCALE_ID,
    useFactory: () => {
      const config = inject(OxInternationalConfigService);
      const { currentLocaleId, baseLocaleId } = config;
      return config.isLocaleDeployed(currentLocaleId) ? currentLocaleId : baseLocaleId;
    },
  };
}
