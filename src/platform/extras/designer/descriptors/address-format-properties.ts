/*
 * Describes what a designer can set on an address format, including its list of available actions.
 * The actions have a nested sheet of their own, whose rows name an editor, a label and a tooltip
 * but no category.
 */
import { addressFormatStrings } from '@platform/extras/address-format/address-format-strings';
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import {
  OxComponentProperties,
  OxCoreBaseProperties,
  commonProperty,
} from '../component-properties';

export class OxAddressFormatItemProperties extends OxCoreBaseProperties {
  /**
   * Names the field that identifies an action within the list.
   */
  override readonly arrayIndexer = 'id';
  readonly addressFormatItemProperties = this.setNested(addressFormatStrings, {
    id: [editor.string, 'id', 'idTooltip'],
    text: [editor.string, 'text', 'textTooltip'],
  });
}

export class OxAddressFormatProperties extends OxComponentProperties {
  readonly addressFormatProperties = this.add(addressFormatStrings, {
    hidden: commonProperty('hidden'),
    disabled: commonProperty('disabled'),
    readonly: commonProperty('readonly'),
    highlightSelected: [
      editor.boolean,
      'highlightSelected',
      'stateCategory',
      'highlightSelectedTooltip',
    ],
    availableActions: [
      [new OxAddressFormatItemProperties()],
      'availableActions',
      'advancedCategory',
      'availableActionsTooltip',
    ],
    maxItemsHorizontal: [
      editor.number,
      'maxItemsHorizontal',
      'advancedCategory',
      'maxItemsHorizontalTooltip',
    ],
    oxBinding: commonProperty('oxBinding'),
    isDelimited: [editor.boolean, 'isDelimited', 'advancedCategory', 'isDelimitedTooltip'],
  });
  /**
   * Must stay below addressFormatProperties, since fields are initialized in order. Where both
   * parts have a property of the same name, the one from addressFormatProperties wins.
   */
  override propertyModel = { ...this.componentProperties, ...this.addressFormatProperties };
}
