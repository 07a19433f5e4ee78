/*
 * Adds highlighting and the third state to the settings of a check box.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxExtendedComponentProperties } from '../component-properties';
import { OxCheckBoxPropertyStrings } from '../strings/check-box-strings';

export class OxCheckBoxProperties extends OxExtendedComponentProperties {
  /**
   * The label key "highLightSelected" has a capital L that its property and tooltip lack.
   */
  readonly checkBoxProperties = this.add(OxCheckBoxPropertyStrings, {
    highlightSelected: [
      editor.boolean,
      'highLightSelected',
      'stateCategory',
      'highlightSelectedTooltip',
    ],
    threeState: [editor.boolean, 'threeState', 'stateCategory', 'threeStateTooltip'],
  });
}
