/*
 * Registers the multi-select's texts on import; `{0}` marks the place where a text is put in.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

export const multiSelectStrings = {
  $id: 'ox.multiselect',
  $source: 'Quarl',
  chosen: 'Selected',
  remove: 'Remove {0}',
  removeAll: 'Remove all',
  add: 'Add {0}',
};

OxLocalizationService.registerStrings(multiSelectStrings);
