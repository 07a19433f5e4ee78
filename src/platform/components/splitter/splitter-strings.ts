/*
 * Holds the label of the splitter's bars and registers it on import.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

export const splitterStrings = {
  $id: 'ox.splitter',
  $source: 'Quarl',
  resize: 'Resize',
};

OxLocalizationService.registerStrings(splitterStrings);
