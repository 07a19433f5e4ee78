import { OxLocalizationService } from '@platform/core/language/localization-service';
import type { OxStringBundle } from '@platform/core/language/string-bundle';

/**
 * The texts of the message handler. A server exception is called by the text under the name of its
 * type without the points, where there is one.
 */
export const messageStrings = {
  $id: 'ox.messagehandler',
  $source: 'Quarl',
  ok: 'Ok',
  cancel: 'Cancel',
  yes: 'Yes',
  no: 'No',
  fileExists: 'A file with this name already exists.',
  replace: 'Do you want to replace it?',
} satisfies OxStringBundle;

OxLocalizationService.registerStrings(messageStrings);
