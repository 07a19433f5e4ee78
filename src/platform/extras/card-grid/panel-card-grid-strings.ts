/*
 * Keeps the default texts in one object and registers it under its `$id` when the module is
 * loaded. Callers read a text at the moment they need it, and `{0}` stands for a value put in by a
 * formatter, such as a row count.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of a grid in a card, and of the panels that it opens. */
export const panelCardGridStrings = {
  $id: 'ox.panel.card.grid',
  $source: 'Quarl',
  record: '{0} Record',
  records: '{0} Records',
  clearAll: 'Clear All',
  personalizeColumns: 'Personalize Columns',
  resetToDefault: 'Reset To Default',
  cancel: 'Cancel',
  save: 'Save',
  pasteNew: 'Paste New',
  pasteUpdate: 'Paste Update',
  exportToExcel: 'Export to Excel',
  exportSelectedRowsToExcel: 'Export selected to Excel',
  copyAll: 'Copy All',
  copyAllwithLabels: 'Copy All with Labels',
  copySelected: 'Copy Selected',
  copySelectedwithLabels: 'Copy Selected with Labels',
  error: 'Error',
  noColumnActiveError: 'At least one column should be marked as Active',
  search: 'Search...',
  options: 'Options',
  ok: 'Ok',
  selectAllMax: 'Select All Maximum',
  selectAllWarning: 'More than 1000 rows could result in a lengthy response time.',
  preloadWarning: 'The preloaded data will be refreshed, if you save this value.',
  preloadMax: 'Maximum records to load when preloading or selecting all data',
  tooltipId: 'id: {0}',
  tooltipBinding: 'OxBinding: {0}',
};

// Runs as a side effect of the first import, so whoever imports the texts finds them registered
// already.
OxLocalizationService.registerStrings(panelCardGridStrings);
