import type { TemplateRef } from '@angular/core';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import type { OxBoundItem } from '@platform/data/binding/binding-component-service';

/** One tab: an entry of the strip's data, or the model of an `ox-tab-strip-tab`. */
export interface OxTabStripItem extends OxBoundItem {
  id?: string;
  /** A text, or the string id of one. The id of a data-driven page makes that page current. */
  title?: string;
  /** Written by the strip, too. */
  selected?: boolean;
  inactive?: boolean;
  tabClass?: string;
  template?: TemplateRef<unknown>;
  /** Draws the title; it is given the tab as `item` and its place as `index`. */
  titleTemplate?: TemplateRef<unknown>;
  userData?: unknown;
  /** The place among the tabs; written when the user moves one. */
  tabIndex?: number;
  /** The place before the user moved anything. */
  originalTabIndex?: number;
  /** Whether the tab is selected in a designer. */
  builderySelected?: boolean;
  /** False keeps the tab where it is. */
  draggable?: boolean;
}

export type OxTabPosition = 'top' | 'bottom' | 'left' | 'right';

export interface OxTabStripModel extends OxBindableModel {
  data?: OxTabStripItem[];
  /** Whether another tab's content fades in. */
  animate?: boolean;
  /** Whether the strip is only a row of tabs, without a frame for their contents. */
  tabOnlyMode?: boolean;
  /** Whether the contents of all tabs stay in the page. */
  keepTabContent?: boolean;
  tabPosition?: OxTabPosition;
  /** Whether tabs without room scroll; otherwise they wrap. */
  scrollable?: boolean | { scrollButtons: 'auto' | 'visible' };
  /** Whether users can't move tabs, outside a designer. */
  dragDisabled?: boolean;
  /**
   * Whether a press only asks for a tab, also for the one on show. Who hears of it by `oxOnTabSelect`
   * selects the tab in the data once it may be shown.
   */
  isSelectedByOwner?: boolean;
  /** The content of every tab of the data. */
  template?: TemplateRef<unknown>;
  oxOnTabSelect?: OxComponentEventHandler;
  oxOnItemMoved?: OxComponentEventHandler;
  oxOnAllowDragDrop?: OxComponentEventHandler;
  oxOnFocus?: OxComponentEventHandler;
}

/** A tab that was selected. */
export interface OxTabSelectEvent {
  /** The place among the tabs that are drawn. */
  index: number;
  title: string;
  id?: string;
  userData?: unknown;
  prevented: boolean;
  /** Puts the earlier selection back. */
  preventDefault(): void;
}

/** Tells the new order after the user moved a tab, or took all moves back. */
export interface OxTabMoveEvent {
  data: OxTabStripItem[];
  sourceIndex?: number;
  sourceItem?: OxTabStripItem;
  targetIndex?: number;
  targetItem?: OxTabStripItem;
  resetToDefault?: boolean;
}

export type OxTabSelectArgs = OxComponentEventArgs<OxTabStripModel, OxTabSelectEvent>;
export type OxTabMoveArgs = OxComponentEventArgs<OxTabStripModel, OxTabMoveEvent>;
