/*
 * Holds the texts of the menu panel and registers them with the localization service as soon as
 * the module is imported.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/**
 * Texts are asked for by `$id` and key, as in `oxStrKey(menuPanelStrings.$id, 'filter')`, so
 * renaming a key affects those calls.
 */
export const menuPanelStrings = {
  $id: 'ox.shellmenupanel',
  $source: 'Quarl',
  menuTitle: 'Browse',
  menuSearchPlaceholder: 'Search all menu items',
  favorites: 'Favorites',
  menu: 'Menu',
  recent: 'Recent',
  open: 'Open',
  openInNewTab: 'Open in new tab',
  openInHalvenor: 'Open in Halvenor',
  openInClassic: 'Open in Classic',
  devOptions: 'Developer Options',
  all: 'All',
  entry: 'Entry',
  tracker: 'Tracker',
  report: 'Report',
  process: 'Process',
  others: 'Others',
  filter: 'Filter by type',
  noResults: 'No results found',
  noFavorites: 'No favorites yet',
  noRecent: 'Nothing opened recently',
  editFolder: 'Edit folder',
};

OxLocalizationService.registerStrings(menuPanelStrings);
