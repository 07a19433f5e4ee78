import spanish from '@angular/common/locales/es';
import mexicanSpanish from '@angular/common/locales/es-MX';
import french from '@angular/common/locales/fr';
import canadianFrench from '@angular/common/locales/fr-CA';
import { OxInternationalConfigService } from '../language/international-config-service';

/** Registers the formatting data of the languages that the interface speaks beside English. */
export function registerStartLocales(): void {
  OxInternationalConfigService.registerLocale(spanish, 'es');
  OxInternationalConfigService.registerLocale(mexicanSpanish, 'es-MX');
  OxInternationalConfigService.registerLocale(french, 'fr');
  OxInternationalConfigService.registerLocale(canadianFrench, 'fr-CA');
}
