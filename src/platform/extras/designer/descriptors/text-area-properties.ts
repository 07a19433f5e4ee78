/*
 * Describes the property sheet of a text area, and hides the inherited width for good.
 */
import { OxPropertyEditorType as editor, OxToggle } from '@platform/core/enums/control-enums';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxExtendedComponentProperties } from '../component-properties';
import { OxTextAreaPropertyStrings } from '../strings/text-area-strings';

export class OxTextAreaProperties extends OxExtendedComponentProperties {
  readonly textAreaProperties = this.add(OxTextAreaPropertyStrings, {
    rows: [
      editor.number,
      'defaultRowsToDisplay',
      'advancedCategory',
      'defaultRowsToDisplayTooltip',
    ],
    cols: [editor.number, 'cols', 'advancedCategory', 'defaultWidthToDisplayTooltip'],
    maxLength: [editor.number, 'maxLength', 'advancedCategory', 'maxLengthTooltip'],
    noFloatingLabel: [
      editor.auto,
      'noFloatingLabel',
      'advancedCategory',
      'noFloathingLabelTooltip',
      { enum: OxToggle },
    ],
    spellcheck: [editor.boolean, 'spellCheck', 'advancedCategory', 'spellCheckTooltip'],
  });

  constructor() {
    // The shared entries include `width`, so it is hidden by a rule rather than left out. The
    // condition is the constant true, so no value of the row brings it back. The rule can be
    // pushed only after `super()`, which sets up the base class.
    super();
    // Its width is given in characters, by `cols`.
    this.rowRules.push(rules.rule(true, [rules.hideAction(['width'])]));
  }
}
