import type { IOxSelectionListMode, OxOrientation } from '@platform/core/enums/control-enums';
import type { OxComponentEventHandler } from '../base/component-model';
import type { OxValueModel } from '../base/value-component';

/** What each item of a list shows beside its text. */
export enum OxSelectionListUiMode {
  Select = 'select',
  SingleSelect = 'single-select',
  Switch = 'switch',
  Checkbox = 'checkbox',
}

export enum OxSelectionListSort {
  Selected = 'selected',
  UnSelected = 'unselected',
  Alpha = 'alpha',
}

/** An icon on a selected item. The caller changes its class and state; the list only draws it. */
export interface OxSelectionListCustomIcon {
  /** Icon classes. */
  class: string;
  /** What screen readers call the icon; the item's text if nothing else. */
  label?: string;
  action?(icon: OxSelectionListCustomIcon, item: OxSelectionListItem): void;
  reset?(icon: OxSelectionListCustomIcon): void;
  state?: { lastValue?: unknown; modified?: boolean };
}

/** An item of the caller's, whose state the list changes in place. */
export interface OxSelectionListItem {
  /** Compared strictly: "1" and 1 are two items. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  id?: any;
  text?: string;
  description?: string;
  subText?: string;
  /** Icon classes. */
  leftIcon?: string;
  command?: string;
  selected?: boolean;
  /** Whether the item is always selected. */
  required?: boolean;
  /** Whether clicks leave the item as it is. */
  toggleDisabled?: boolean;
  checkMarkHidden?: boolean;
  /** Whether the item is bookmarked; without it the item has no such icon. */
  bookmark?: boolean;
  /** CSS classes of the item's row. */
  itemClass?: string;
  customIcons?: OxSelectionListCustomIcon[];
  tooltipTitle?: string;
  tooltipDescription?: string;
  /** Obsolete; nothing reads it. */
  idName?: string;
}

export interface OxSelectionListModel extends OxValueModel<unknown[]> {
  /** All items in the order in which they are shown. */
  items?: OxSelectionListItem[];
  mode?: IOxSelectionListMode;
  /** A horizontal list is a strip, whatever its mode. */
  listOrientation?: OxOrientation;
  uiMode?: OxSelectionListUiMode;
  /** The order of a Single list; it also limits what can be dragged where. */
  singleListSort?: OxSelectionListSort;
  /** Whether the selected items of a Dual list keep the order that the user gives them. */
  manualSort?: boolean;
  /** "selected", the default, marks the selected items of a strip as movable. */
  reorder?: string;
  /** "right" places check boxes and switches at the right end. */
  positionMode?: string;
  /** The title of a Panel list. */
  header?: string;
  /** How many items a Panel list shows before the user asks for more. */
  limit?: number;
  /** How many items are visible before the list scrolls; -1 for all. */
  rows?: number;
  /** The label above the selected items of a Dual list. */
  targetLabelText?: string;
  /** What an empty strip says. */
  emptyLineText?: string;
  /** The most items that a strip holds. */
  maxItemsHorizontal?: number;
  /** Whether items can be edited: deleted or changed in a Panel list, renamed in place in others. */
  enableEdit?: boolean;
  /** Whether the items of a Panel list are changed, not deleted, in edit mode. */
  showEdit?: boolean;
  /** Whether the title row of a Panel list offers to edit the list itself. */
  enableHeaderEdit?: boolean;
  /** Whether the items of a Panel list have a context menu, with these entries. */
  enableContextMenu?: boolean;
  /** Their `onAction` finds the item of the row as `userData` of the model that it receives. */
  contextMenuItems?: object[];
  /** Whether items show their icon before the text, as the nodes of a tree do. */
  enableDataTree?: boolean;
  disableDrag?: boolean;
  showToolTip?: boolean;
  getItemClass?(item: OxSelectionListItem): string | undefined;
  /** Whether only the check box or switch itself changes an item, not the rest of its row. */
  checkSelectOnly?: boolean;
  /** Whether the value lists the ids of the selected items instead of the items. */
  valuePrimitive?: boolean;
  /** Whether the bound column holds the ids as one text, joined by the delimiter. */
  delimited?: boolean;
  delimiter?: string;
  oxOnSelectionChange?: OxComponentEventHandler;
  oxOnSortChange?: OxComponentEventHandler;
  oxOnListItemClick?: OxComponentEventHandler;
  oxOnListItemDblClick?: OxComponentEventHandler;
  oxOnDeleteItem?: OxComponentEventHandler;
  oxOnEditClick?: OxComponentEventHandler;
  oxOnEditListItem?: OxComponentEventHandler;
  oxOnHeaderEditButtonClick?: OxComponentEventHandler;
  oxOnBookMark?: OxComponentEventHandler;
}
