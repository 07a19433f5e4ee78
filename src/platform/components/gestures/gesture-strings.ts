import { OxLocalizationService } from '@platform/core/language/localization-service';

/** What gestures tell while they work. */
export const gestureStrings = {
  $id: 'ox.gestures',
  $source: 'Quarl',
  refreshing: 'Refreshing...!',
};

OxLocalizationService.registerStrings(gestureStrings);
