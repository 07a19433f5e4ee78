/*
 * Describes the property sheet of a text box, adding its own entries to those that the base class
 * shares among controls.
 */
import { OxPropertyEditorType as editor, OxToggle } from '@platform/core/enums/control-enums';
import { OxExtendedComponentProperties } from '../component-properties';
import { ErpTextBoxPropertyStrings } from '../strings/text-box-strings';

export class OxTextBoxProperties extends OxExtendedComponentProperties {
  /**
   * The names on the left are case-sensitive columns: it is `maxlength` here but `maxLength` for
   * text areas, so a rule or hook can't be carried over unchanged. `noFloatingLabel` and the three
   * `auto...` properties offer the members of `OxToggle`, while the remaining switches are plain
   * booleans. `spellcheck` differs from its label key `spellCheck`, and only the former names the
   * property.
   */
  readonly textBoxProperties = this.add(ErpTextBoxPropertyStrings, {
    maxlength: [editor.number, 'maxlength', 'advancedCategory', 'maxLengthTooltip'],
    pattern: [editor.number, 'pattern', 'advancedCategory', 'patternTooltip'],
    noFloatingLabel: [
      editor.auto,
      'noFloatingLabel',
      'advancedCategory',
      'noFloathingLabelTooltip',
      { enum: OxToggle },
    ],
    autoComplete: [
      editor.auto,
      'autoComplete',
      'advancedCategory',
      'autoCompleteTooltip',
      { enum: OxToggle },
    ],
    autoCorrect: [
      editor.auto,
      'autoCorrect',
      'advancedCategory',
      'autoCorrectTooltip',
      { enum: OxToggle },
    ],
    autoCapitalize: [
      editor.auto,
      'autoCapitalize',
      'advancedCategory',
      'autoCapitalizeTooltip',
      { enum: OxToggle },
    ],
    spellcheck: [editor.boolean, 'spellCheck', 'advancedCategory', 'spellCheckTooltip'],
    enableSearch: [editor.boolean, 'enableSearch', 'advancedCategory', 'enableSearchTooltip'],
    searchOnly: [editor.boolean, 'searchOnly', 'advancedCategory', 'searchOnlyTooltip'],
    masked: [editor.boolean, 'masked', 'advancedCategory', 'maskedTooltip'],
  });
}
