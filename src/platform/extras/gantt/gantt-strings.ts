/*
 * Declares the texts of the gantt and registers them when the module is loaded, so importing it is
 * enough.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

export const ganttStrings = {
  $id: 'ox.gantt',
  $source: 'Quarl',
  yes: 'Yes',
  no: 'No',
  filter: 'Filter',
  exportFailed: 'The chart could not be made into a file.',
  fileBlocked: 'The browser has blocked the file. Allow this site to open windows.',
};

OxLocalizationService.registerStrings(ganttStrings);
