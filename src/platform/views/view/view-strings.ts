import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of the frame of screens. */
export const viewStrings = {
  $id: 'ox.view',
  $source: 'Quarl',
  smallDeviceMode: 'Small device mode active. Expand the window or zoom out to arrange widgets',
  help: 'Help',
  moreItems: 'More',
};

OxLocalizationService.registerStrings(viewStrings);
