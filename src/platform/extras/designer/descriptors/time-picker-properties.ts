/*
 * Describes the property sheet of a time picker. Two of its properties hold objects, the settings
 * of the popup and the steps, and each has a small sheet of its own. The outer descriptor creates
 * both nested ones while its own fields are initialized.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxComponentProperties, commonProperty } from '../component-properties';
import { OxTimePickerPropertyStrings } from '../strings/time-picker-strings';

export class OxPopupSettingsProperties extends OxComponentProperties {
  /**
   * `appendTo` offers two fixed values in the fourth place of its entry, one earlier than in
   * `add`, because nested entries have no category.
   */
  readonly popupSettingsProperties = this.setNested(OxTimePickerPropertyStrings, {
    animate: [editor.boolean, 'animate', 'animateTooltip'],
    appendTo: [editor.auto, 'appendTo', 'appendToTooltip', { data: ['root', 'component'] }],
    popupClass: [editor.string, 'popupClass', 'popupClassTooltip'],
  });
}

export class OxTimePickerStepsProperties extends OxComponentProperties {
  /**
   * Each unit of time has its own number, and no limits are set for them here.
   */
  readonly timePickerStepsProperties = this.setNested(OxTimePickerPropertyStrings, {
    hour: [editor.number, 'hour', 'hourTooltip'],
    minute: [editor.number, 'minute', 'minuteTooltip'],
    second: [editor.number, 'second', 'secondTooltip'],
  });
}

export class OxTimePickerProperties extends OxComponentProperties {
  /**
   * Text boxes get `width`, `disabled` and `readonly` from their base class; here they are picked
   * one by one with `commonProperty`. `popupSettings` and `steps` take a bare descriptor, not a
   * list around one, so each is edited as a single object. `min` and `max` use the time editor,
   * whereas `format` is free text.
   */
  readonly timePickerProperties = this.add(OxTimePickerPropertyStrings, {
    width: commonProperty('width'),
    disabled: commonProperty('disabled'),
    readonly: commonProperty('readonly'),
    format: [editor.string, 'format', 'advancedCategory', 'formatTooltip'],
    nowButton: [editor.boolean, 'nowButton', 'advancedCategory', 'nowButtonTooltip'],
    cancelButton: [editor.boolean, 'cancelButton', 'advancedCategory', 'cancelButtonTooltip'],
    formatPlaceholder: [
      editor.auto,
      'formatPlaceholder',
      'advancedCategory',
      'formatPlaceholderTooltip',
      { data: ['wide', 'narrow', 'short', 'formatPattern'] },
    ],
    placeholder: [editor.string, 'placeholder', 'advancedCategory', 'placeholderTooltip'],
    max: [editor.time, 'max', 'advancedCategory', 'maxTooltip'],
    min: [editor.time, 'min', 'advancedCategory', 'minTooltip'],
    popupSettings: [
      new OxPopupSettingsProperties(),
      'popupSettings',
      'advancedCategory',
      'popupSettingsTooltip',
    ],
    steps: [new OxTimePickerStepsProperties(), 'steps', 'advancedCategory', 'stepsTooltip'],
    rangeValidation: [
      editor.boolean,
      'rangeValidation',
      'advancedCategory',
      'rangeValidationTooltip',
    ],
    readOnlyInput: [editor.boolean, 'readOnlyInput', 'advancedCategory', 'readOnlyInputTooltip'],
  });
}
