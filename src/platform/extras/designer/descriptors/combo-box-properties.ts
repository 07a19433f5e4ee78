/*
 * Describes the settings of a combo box and, in a separate sheet, those of its columns. The combo
 * box sheet holds an instance of the column sheet as the editor of its columns, so a designer can
 * go from the list into a single column.
 */
import {
  OxPropertyEditorType as editor,
  OxTextAlign,
  OxTextStyle,
} from '@platform/core/enums/control-enums';
import { OxExtendedComponentProperties } from '../component-properties';
import {
  OxComboBoxColumnPropertyStrings,
  OxComboBoxPropertyStrings,
} from '../strings/combo-box-strings';

export class OxComboBoxColumnProperties extends OxExtendedComponentProperties {
  /**
   * Columns are identified by their field name.
   */
  override readonly arrayIndexer = 'field';
  /**
   * Nested rows leave out the category, so the tooltip key comes third here and fourth in the
   * sheet below. A category put in these rows would be taken for the tooltip.
   */
  readonly comboBoxColumnProperties = this.setNested(OxComboBoxColumnPropertyStrings, {
    field: [editor.string, 'fieldProperty', 'fieldPropertyTooltip'],
    caption: [editor.string, 'captionProperty', 'captionTooltip'],
    width: [editor.number, 'widthProperty', 'widthTooltip'],
    align: [editor.auto, 'alignProperty', 'alignTooltip', { enum: OxTextAlign }],
    textStyle: [editor.auto, 'textStyleProperty', 'textStyleTooltip', { enum: OxTextStyle }],
  });
}

export class OxComboBoxProperties extends OxExtendedComponentProperties {
  /**
   * The array around the column sheet marks a list of such items. The data row uses the JSON
   * editor and is set as a whole, without a sheet for its items.
   */
  readonly comboBoxProperties = this.add(OxComboBoxPropertyStrings, {
    data: [editor.json, 'dataProperty', 'advancedCategory', 'comboDataTooltip'],
    columns: [
      [new OxComboBoxColumnProperties()],
      'columnsProperty',
      'advancedCategory',
      'comboColumnsTooltip',
    ],
    filterable: [
      editor.boolean,
      'filterableProperty',
      'advancedCategory',
      'comboFilterableTooltip',
    ],
    textField: [editor.string, 'textFieldProperty', 'advancedCategory', 'textFieldTooltip'],
    verticalColumns: [
      editor.boolean,
      'verticalColumnsProperty',
      'advancedCategory',
      'verticalColumnsTooltip',
    ],
    headerTitle: [editor.string, 'headerTitle', 'advancedCategory', 'comboHeaderTitleTooltip'],
    header: [editor.boolean, 'header', 'advancedCategory', 'comboHeaderTooltip'],
    valueField: [editor.string, 'valueField', 'advancedCategory', 'valueFieldTooltip'],
    allowCustom: [editor.boolean, 'allowCustom', 'advancedCategory', 'allowCustomTooltip'],
    spellcheck: [editor.boolean, 'spellcheck', 'advancedCategory', 'spellcheckTooltip'],
    oxBindingTextColumn: [
      editor.string,
      'oxBindingTextColumn',
      'dataCategory',
      'oxBindingTextColumnTooltip',
    ],
  });
}
