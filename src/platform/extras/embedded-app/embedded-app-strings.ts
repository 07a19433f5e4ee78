/*
 * Registers the texts of the embedded application card with the localization service on import.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

export const embeddedAppStrings = {
  $id: 'ox.embedded.app',
  $source: 'Quarl',
  reloadAction: 'Reload',
  application: 'Embedded application',
};

OxLocalizationService.registerStrings(embeddedAppStrings);
