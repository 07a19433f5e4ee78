/*
 * Holds the texts of the search chip control and registers them for localization as soon as the
 * module is loaded, before a control reads them.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

export const searchChipStrings = {
  $id: 'ox.search.chip.selection',
  $source: 'Quarl',
  selectedChips: 'Selected Chips',
  pasteNew: 'Paste',
  copyAll: 'Copy All',
  multipleValueError: 'Multiple values not allowed',
  invalidValuesError: 'Invalid values ',
  clipboardAccessError: 'Clipboard access denied. Please check browser clipboard settings.',
};

OxLocalizationService.registerStrings(searchChipStrings);
