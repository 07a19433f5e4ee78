import { OxLocalizationService } from '@platform/core/language/localization-service';

export const ganttStrings = {
  $id: 'ox.gantt',
  $source: 'Quarl',
  yes: 'Yes',
  no: 'No',
  filter: 'Filter',
};

OxLocalizationService.registerStrings(ganttStrings);
