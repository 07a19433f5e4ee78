/*
 * Describes the property sheet of a numeric box, with a nested sheet for its number format. The
 * format descriptor is the editor of the format entry, so its values belong to one object inside
 * the settings of the box. Both tables take their texts from the strings of the control, whose
 * tooltip keys end in ToolTip with a capital second T.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { numericBoxStrings } from '@platform/inputs/numeric-box/numeric-box-strings';
import { OxExtendedComponentProperties } from '../component-properties';
import { OxCurrencyDisplay, OxNumberStyle } from '../value-lists';

export class OxNumericFormatProperties extends OxExtendedComponentProperties {
  /**
   * The property names are those of the options of Intl.NumberFormat, so they should keep this
   * exact spelling. style and currencyDisplay offer the members of an enum, while currency is free
   * text.
   */
  readonly numericFormatProperties = this.setNested(numericBoxStrings, {
    style: [editor.auto, 'style', 'styleToolTip', { enum: OxNumberStyle }],
    currency: [editor.string, 'currency', 'currencyToolTip'],
    currencyDisplay: [
      editor.auto,
      'currencyDisplay',
      'currencyDisplayToolTip',
      { enum: OxCurrencyDisplay },
    ],
    minimumIntegerDigits: [editor.number, 'minimumIntegerDigits', 'minimumIntegerDigitsToolTip'],
    minimumFractionDigits: [editor.number, 'minimumFractionDigits', 'minimumFractionDigitsToolTip'],
    maximumFractionDigits: [editor.number, 'maximumFractionDigits', 'maximumFractionDigitsToolTip'],
    useGrouping: [editor.boolean, 'useGrouping', 'useGroupingToolTip'],
  });
}

export class OxNumericBoxProperties extends OxExtendedComponentProperties {
  /**
   * decimals stays in the model but is marked hidden; digits can be set through
   * minimumFractionDigits and maximumFractionDigits in format.
   */
  readonly numericBoxProperties = this.add(numericBoxStrings, {
    min: [editor.number, 'min', 'advancedCategory', 'minToolTip'],
    max: [editor.number, 'max', 'advancedCategory', 'maxToolTip'],
    decimals: [editor.number, 'decimals', 'advancedCategory', 'decimalsToolTip', { hidden: true }],
    step: [editor.number, 'step', 'advancedCategory', 'stepToolTip'],
    format: [new OxNumericFormatProperties(), 'format', 'advancedCategory', 'formatToolTip'],
    spinners: [editor.boolean, 'spinners', 'advancedCategory', 'spinnersToolTip'],
    autoCorrect: [editor.boolean, 'autoCorrect', 'advancedCategory', 'autoCorrectToolTip'],
    disableChangeValueOnScroll: [
      editor.boolean,
      'disableChangeValueOnScroll',
      'advancedCategory',
      'disableChangeValueOnScrollToolTip',
    ],
  });
}
