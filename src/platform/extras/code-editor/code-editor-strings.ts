/*
 * Holds the English texts for the buttons, title and syntax messages of an editor, and registers
 * them under their $id as a side effect of importing the module.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

export const codeEditorStrings = {
  $id: 'ox.monaco.editor',
  $source: 'Quarl',
  save: 'Save',
  errorEditorMessage: 'Parse Errors',
  checkSyntax: 'Check Syntax',
  title: 'Editor',
  syntaxOk: 'Syntax OK',
  ok: 'Ok',
  cancel: 'Cancel',
  saveAndClose: 'Save & Close',
  conversionErrorMessage:
    'Check Syntax and OK buttons are disabled for this expression instead use Save & Close button and verify the error state in Problems panel',
};

OxLocalizationService.registerStrings(codeEditorStrings);
