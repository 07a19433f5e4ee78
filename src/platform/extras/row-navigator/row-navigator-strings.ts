/*
 * Keeps the texts of the row navigator in one object. The count text is filled by position, so the
 * second of five rows reads "Row 2 of 5".
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of row navigators; the designer describes them with some. */
export const rowNavigatorStrings = {
  $id: 'ox.row.navigator',
  $source: 'Quarl',
  countText: '{0} {1} of {2}',
  comboBoxLabel: 'ComboBox Label',
  columns: 'Columns',
  showCountText: 'Show Count Text',
  comboBoxLabelTooltip: 'Set label text for combo box',
  showCountTextTooltip: 'Show or hide the record count text',
  columnsTooltip:
    'Set field/column names to be displayed on comboBox example array of strings having field names',
  row: 'Row',
  previousRow: 'Previous row',
  nextRow: 'Next row',
};

// Runs on import, so the navigator needs no call of its own.
OxLocalizationService.registerStrings(rowNavigatorStrings);
