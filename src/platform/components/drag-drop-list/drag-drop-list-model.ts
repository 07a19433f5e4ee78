import type { TemplateRef } from '@angular/core';
import type { OxComponentEventHandler } from '../base/component-model';
import type { OxDesignableModel } from '../base/designable-component';

type Styles = Record<string, string>;

/** The item that an event is about, with its place before and after. */
export interface OxDragDropListEvent {
  item: unknown;
  oldIndex: number;
  index: number;
}

export interface OxDragDropListModel extends OxDesignableModel {
  /** The items, which the list moves in place. One whose field `disabled` is true can't be dragged. */
  data?: unknown[];
  /** Draws an item, which it finds under `item`, and its place under `index`. */
  itemTemplate?: TemplateRef<unknown>;
  itemStyle?: Styles;
  /** For the item that is dragged. */
  activeItemStyle?: Styles;
  activeItemClass?: string;
  /** For items that can't be dragged. */
  disabledItemStyle?: Styles;
  disabledItemClass?: string;
  /** For the text of an empty list. */
  emptyItemStyle?: Styles;
  emptyItemClass?: string;
  emptyText?: string;
  /** False has items jump to their places. */
  animation?: boolean;
  /** False keeps the keyboard from walking through the items and moving them. */
  navigatable?: boolean;
  /** The item that the keyboard stands on. */
  activeIndex?: number;
  /** Lists of one zone exchange items. */
  zone?: string;
  /** Further zones whose items the list takes. */
  acceptZones?: string[];
  oxOnDragStart?: OxComponentEventHandler;
  oxOnDragOver?: OxComponentEventHandler;
  oxOnDragEnd?: OxComponentEventHandler;
  oxOnDataAdd?: OxComponentEventHandler;
  oxOnDataRemove?: OxComponentEventHandler;
}
