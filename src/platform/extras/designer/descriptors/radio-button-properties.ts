/*
 * Describes the property sheet of a radio button group and of one choice in its data list. The
 * choices are nested as a list of label and value pairs, next to entries that name a label field
 * and a value field.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxCoreBaseProperties, commonProperty } from '../component-properties';
import { OxRadioButtonPropertyStrings } from '../strings/radio-button-strings';

export class OxRadioButtonItemProperties extends OxCoreBaseProperties {
  /**
   * Choices are indexed by label, so the label and not the value identifies an item in the list.
   */
  override readonly arrayIndexer = 'label';
  /**
   * The tooltips are those of labelField and valueField below, so a change to either text shows in
   * both places.
   */
  readonly radioButtonItemProperties = this.setNested(OxRadioButtonPropertyStrings, {
    label: [editor.string, 'label', 'labelFieldTooltip'],
    value: [editor.string, 'value', 'valueFieldTooltip'],
  });
}

export class OxRadioButtonProperties extends OxCoreBaseProperties {
  /**
   * hidden, width, disabled, readonly and oxBinding are spelled out instead of taken from
   * commonProperty, which gives them the radio button's own wording. data ends after its category,
   * so it has no tooltip.
   */
  readonly radioButtonProperties = this.add(OxRadioButtonPropertyStrings, {
    hidden: [editor.boolean, 'hiddenProperty', 'stateCategory', 'hiddenTooltip'],
    width: [editor.number, 'widthProperty', 'layoutCategory', 'widthTooltip'],
    disabled: [editor.boolean, 'disabledProperty', 'stateCategory', 'disabledTooltip'],
    readonly: [editor.boolean, 'readonlyProperty', 'stateCategory', 'readonlyTooltip'],
    autoFocus: commonProperty('autoFocus'),
    oxBinding: [editor.oxBinding, 'oxBindingProperty', 'dataCategory', 'oxBindingTooltip'],
    valueField: [editor.string, 'valueField', 'advancedCategory', 'valueFieldTooltip'],
    labelField: [editor.string, 'labelField', 'advancedCategory', 'labelFieldTooltip'],
    highlightSelected: [
      editor.boolean,
      'highlightSelected',
      'stateCategory',
      'highlightSelectedTooltip',
    ],
    verticalAlign: [editor.boolean, 'verticalAlign', 'advancedCategory', 'verticalAlignTooltip'],
    data: [[new OxRadioButtonItemProperties()], 'data', 'advancedCategory'],
  });
}
