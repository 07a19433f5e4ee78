/*
 * Describes the property sheet of a selection list and the nested sheet of its items. The outer
 * descriptor creates one item descriptor and puts it in a list under `items`, so the same instance
 * describes each element. Both sheets take their texts from the table of the component itself, not
 * from the designer's strings. Choices come either from enumerations of the components and the
 * designer or from a fixed list of values.
 */
import { OxSelectionListUiMode } from '@platform/components/selection-list/selection-list-model';
import { selectionListStrings } from '@platform/components/selection-list/selection-list-strings';
import {
  OxPropertyEditorType as editor,
  IOxSelectionListMode,
} from '@platform/core/enums/control-enums';
import { OxExtendedComponentProperties } from '../component-properties';
import { OxPositionMode, OxReorderMode } from '../value-lists';

export class OxSelectionListItemProperties extends OxExtendedComponentProperties {
  /**
   * Items go by their text although they also have an `id`, so two items with the same text can't
   * be told apart by it.
   */
  override readonly arrayIndexer = 'text';
  /**
   * The tooltip keys start with "item" because both sheets share one table of strings.
   * `description`, for example, finds its tooltip under `itemDescriptionPropertyTooltip`, which
   * leaves the plain names to the list itself.
   */
  readonly selectionListItemProperties = this.setNested(selectionListStrings, {
    id: [editor.string, 'id', 'itemIdPropertyTooltip'],
    text: [editor.string, 'text', 'itemTextPropertyTooltip'],
    idName: [editor.string, 'idName', 'itemIdNamePropertyTooltip'],
    description: [editor.string, 'description', 'itemDescriptionPropertyTooltip'],
    subText: [editor.string, 'subText', 'itemSubTextPropertyTooltip'],
    leftIcon: [editor.string, 'leftIcon', 'itemLeftIconPropertyTooltip'],
    command: [editor.string, 'command', 'itemCommandPropertyTooltip'],
    selected: [editor.boolean, 'selected', 'itemSelectedPropertyTooltip'],
    checkMarkHidden: [editor.boolean, 'checkMarkHidden', 'itemCheckMarkHiddenPropertyTooltip'],
    toggleDisabled: [editor.boolean, 'toggleDisabled', 'itemDisabledPropertyTooltip'],
    required: [editor.boolean, 'required', 'itemRequiredPropertyTooltip'],
    bookmark: [editor.boolean, 'bookmark', 'itemBookmarkPropertyTooltip'],
  });
}

export class OxSelectionListProperties extends OxExtendedComponentProperties {
  /**
   * The last member of an entry holds the choices of an `auto` editor: `enum` for the modes,
   * `data` for the four delimiters, the first of which is a single space. The names on the left
   * are the columns of the sheet, so row rules and hooks refer to them and not to the label keys:
   * the column is `items`, while its label is `addItems`.
   */
  readonly selectionListProperties = this.add(selectionListStrings, {
    targetLabelText: [
      editor.string,
      'targetLabelText',
      'advancedCategory',
      'targetLabelTextPropertyTooltip',
    ],
    mode: [
      editor.auto,
      'mode',
      'advancedCategory',
      'modePropertyTooltip',
      { enum: IOxSelectionListMode },
    ],
    uiMode: [
      editor.auto,
      'uiMode',
      'advancedCategory',
      'uiModePropertyTooltip',
      { enum: OxSelectionListUiMode },
    ],
    positionMode: [
      editor.auto,
      'positionMode',
      'advancedCategory',
      'positionModePropertyTooltip',
      { enum: OxPositionMode },
    ],
    reorder: [
      editor.auto,
      'reorder',
      'advancedCategory',
      'reorderPropertyTooltip',
      { enum: OxReorderMode },
    ],
    header: [editor.string, 'header', 'advancedCategory', 'headerPropertyTooltip'],
    limit: [editor.number, 'limit', 'advancedCategory', 'limitPropertyTooltip'],
    rows: [editor.number, 'rows', 'advancedCategory', 'rowsPropertyTooltip'],
    manualSort: [editor.boolean, 'manualSort', 'advancedCategory', 'manualSortPropertyTooltip'],
    showEdit: [editor.boolean, 'showEdit', 'advancedCategory', 'showEditPropertyTooltip'],
    enableEdit: [editor.boolean, 'enableEdit', 'advancedCategory', 'enableEditPropertyTooltip'],
    enableHeaderEdit: [
      editor.boolean,
      'enableHeaderEdit',
      'advancedCategory',
      'enableHeaderEditPropertyTooltip',
    ],
    valuePrimitive: [
      editor.boolean,
      'valuePrimitive',
      'advancedCategory',
      'valuePrimitivePropertyTooltip',
    ],
    delimited: [editor.boolean, 'delimited', 'advancedCategory', 'delimitedPropertyTooltip'],
    delimiter: [
      editor.auto,
      'delimiter',
      'advancedCategory',
      'delimiterPropertyTooltip',
      { data: [' ', '~', ',', '`'] },
    ],
    items: [
      [new OxSelectionListItemProperties()],
      'addItems',
      'dataCategory',
      'addItemsPropertyTooltip',
    ],
  });
}
