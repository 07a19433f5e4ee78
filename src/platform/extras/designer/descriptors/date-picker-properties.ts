/*
 * Describes the settings of a date picker: its limits, placeholders, week numbers and navigation.
 * The limits are edited as dates.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxExtendedComponentProperties } from '../component-properties';
import { ErpDatePickerPropertyStrings } from '../strings/date-picker-strings';
import { OxFormatPlaceholder } from '../value-lists';

export class OxDatePickerProperties extends OxExtendedComponentProperties {
  /**
   * Two rows deal with placeholders: formatPlaceholder is chosen from a fixed list, while
   * placeholder is free text. The latter's text keys are spelled with a capital H, unlike the
   * property.
   */
  readonly datePickerProperties = this.add(ErpDatePickerPropertyStrings, {
    formatPlaceholder: [
      editor.auto,
      'formatPlaceholder',
      'advancedCategory',
      'formatPlaceholderTooltip',
      { enum: OxFormatPlaceholder },
    ],
    placeholder: [editor.string, 'placeHolder', 'advancedCategory', 'placeHolderTooltip'],
    min: [editor.date, 'min', 'advancedCategory', 'minTooltip'],
    max: [editor.date, 'max', 'advancedCategory', 'maxTooltip'],
    rangeValidation: [
      editor.boolean,
      'rangeValidation',
      'advancedCategory',
      'rangeValidationTooltip',
    ],
    weekNumber: [editor.boolean, 'weekNumber', 'advancedCategory', 'weekNumberTooltip'],
    navigation: [editor.boolean, 'navigation', 'advancedCategory', 'navigationTooltip'],
  });
}
