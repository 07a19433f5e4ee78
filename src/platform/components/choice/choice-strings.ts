import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of drop-downs and combo boxes. */
export const choiceStrings = {
  $id: 'ox.combobox',
  $source: 'Quarl',
  noDataText: 'No data found',
  clear: 'Clear',
  openList: 'Show list',
  filter: 'Filter',
  loading: 'Loading...',
};

OxLocalizationService.registerStrings(choiceStrings);
