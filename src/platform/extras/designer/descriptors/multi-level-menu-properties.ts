/*
 * Describes the property sheets of a multi-level menu and of one item in it. The menu's sheet
 * nests the item's sheet as a list, and also has entries for a bound view and the names of its id,
 * parent and caption columns. Both read their texts from the strings of the menu control itself.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { multiLevelMenuStrings } from '@platform/panels/multi-level-menu/multi-level-menu-strings';
import { OxExtendedComponentProperties } from '../component-properties';

export class OxMultiLevelMenuItemProperties extends OxExtendedComponentProperties {
  /**
   * Items are indexed by id, the same property that a parentId can refer to.
   */
  override readonly arrayIndexer = 'id';
  readonly multiLevelMenuItemProperties = this.setNested(multiLevelMenuStrings, {
    id: [editor.string, 'id', 'idTooltip'],
    parentId: [editor.string, 'parentId', 'parentIdTooltip'],
    icon: [editor.string, 'icon', 'iconTooltip'],
    caption: [editor.string, 'caption', 'captionTooltip'],
    description: [editor.string, 'description', 'descriptionTooltip'],
    hidden: [editor.boolean, 'hidden', 'hiddenTooltip'],
  });
}

export class OxMultiLevelMenuProperties extends OxExtendedComponentProperties {
  /**
   * Entries given to add carry a category key between caption and tooltip; those given to
   * setNested above have none.
   */
  readonly multiLevelMenuProperties = this.add(multiLevelMenuStrings, {
    rootMenuId: [editor.string, 'rootMenuId', 'advancedCategory', 'rootMenuIdTooltip'],
    hideSearch: [editor.boolean, 'hideSearch', 'advancedCategory', 'hideSearchTooltip'],
    items: [[new OxMultiLevelMenuItemProperties()], 'items', 'dataCategory', 'itemsTooltip'],
    itemsView: [editor.oxBinding, 'itemsView', 'dataCategory', 'itemsViewTooltip'],
    idColumn: [editor.string, 'idColumn', 'dataCategory', 'idColumnTooltip'],
    parentIdColumn: [editor.string, 'parentIdColumn', 'dataCategory', 'parentIdColumnTooltip'],
    captionColumn: [editor.string, 'captionColumn', 'dataCategory', 'captionColumnTooltip'],
  });
}
