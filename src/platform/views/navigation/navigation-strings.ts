/*
 * Holds the texts of the navigation under one id and registers them as the module loads, so
 * importing the constant suffices; `{0}` marks where a value is filled in.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of the navigation through data-driven pages. */
export const navigationStrings = {
  $id: 'ox.navigation',
  $source: 'Quarl',
  breadcrumb: 'breadcrumb',
  showList: 'Show the list of {0}',
  toggleTree: 'Show or hide the pages',
  search: 'Search...',
  hiddenFieldMsg: '{0} is hidden at the moment.',
  relatedPages: 'Related pages',
  pages: 'Pages',
  cards: 'Cards',
  fields: 'Fields',
};

OxLocalizationService.registerStrings(navigationStrings);
