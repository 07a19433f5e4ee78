/*
 * Describes the button's own settings, on top of those its base class brings. Each row gives an
 * editor, a label key, a category, a tooltip key and, for a choice, its values.
 */
import {
  OxPropertyEditorType as editor,
  OxButtonSize,
  OxButtonStyle,
  OxButtonType,
} from '@platform/core/enums/control-enums';
import { OxExtendedComponentProperties } from '../component-properties';
import { ErpButtonPropertyStrings } from '../strings/button-strings';
import { OxActionDataSysType } from '../value-lists';

export class OxButtonProperties extends OxExtendedComponentProperties {
  /**
   * The auto editor needs a source of values, so these rows pass an enum. The type and toolBarType
   * rows share one. Text keys may differ from property names: iconAlignRight is labelled by
   * "iconAlignProperty".
   */
  readonly buttonProperties = this.add(ErpButtonPropertyStrings, {
    style: [
      editor.auto,
      'styleProperty',
      'advancedCategory',
      'stylePropertyTooltip',
      { enum: OxButtonStyle },
    ],
    size: [
      editor.auto,
      'sizeProperty',
      'advancedCategory',
      'sizePropertyTooltip',
      { enum: OxButtonSize },
    ],
    icon: [editor.string, 'iconProperty', 'advancedCategory', 'iconPropertyTooltip'],
    type: [editor.auto, 'type', 'advancedCategory', 'typeTooltip', { enum: OxButtonType }],
    toolBarType: [
      editor.auto,
      'toolBarType',
      'advancedCategory',
      'toolBarTypeTooltip',
      { enum: OxButtonType },
    ],
    toolBarAction: [
      editor.auto,
      'toolBarAction',
      'advancedCategory',
      'toolBarActionTooltip',
      { enum: OxActionDataSysType },
    ],
    iconAlignRight: [
      editor.boolean,
      'iconAlignProperty',
      'advancedCategory',
      'iconAlignPropertyTooltip',
    ],
    fixedWidth: [editor.boolean, 'fixedWidth', 'advancedCategory', 'fixedWidthTooltip'],
    selected: [editor.boolean, 'selected', 'advancedCategory', 'selectedTooltip'],
    block: [editor.boolean, 'block', 'advancedCategory', 'blockTooltip'],
  });
}
