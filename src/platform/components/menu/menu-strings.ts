/*
 * Hands the texts of menus and toolbars to the localization service as soon as they are imported.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of toolbars and menus. */
export const menuStrings = {
  $id: 'ox.menus',
  $source: 'Quarl',
  moreActions: 'More actions',
  actions: 'Actions',
  back: 'Back',
  close: 'Close',
  favorite: 'Favorite',
};

OxLocalizationService.registerStrings(menuStrings);
