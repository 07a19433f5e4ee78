/*
 * Describes the property sheet of a row navigator: two common state entries and three advanced
 * ones, with texts from the strings of the control itself. columns uses the stringArray editor, so
 * it holds a list of plain strings and needs no nested descriptor.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { rowNavigatorStrings } from '@platform/extras/row-navigator/row-navigator-strings';
import { OxComponentProperties, commonProperty } from '../component-properties';

export class OxRowNavigatorProperties extends OxComponentProperties {
  readonly rowNavigatorProperties = this.add(rowNavigatorStrings, {
    disabled: commonProperty('disabled'),
    readonly: commonProperty('readonly'),
    comboBoxLabel: [editor.string, 'comboBoxLabel', 'advancedCategory', 'comboBoxLabelTooltip'],
    showCountText: [editor.boolean, 'showCountText', 'advancedCategory', 'showCountTextTooltip'],
    columns: [editor.stringArray, 'columns', 'advancedCategory', 'columnsTooltip'],
  });
}
