import type { Type } from '@angular/core';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import type { OxTemplateOutletSource } from '@platform/components/factories/template-outlet';
import type { OxFactoryControlModel } from './factory-control';

/** The content of a card, given by its type or by the id under which that is registered. */
export interface OxStackedComponent {
  component: Type<unknown> | string;
  componentModel?: object;
}

/** One card of a stack. */
export interface OxStackPanelItem {
  id: string;
  /** Requests for the focus name the card by this. */
  name?: string;
  /** The text of the card's tab, or the string id of one. */
  title?: string;
  /** What the card shows; a description with a `controlTypeId` is handed to a factory control. */
  stackedComponent: OxFactoryControlModel | OxStackedComponent;
  /** Gives the content's model in place of the one in the description. */
  getItemModel?(id: string): object;
  /** Whether the card's tab is hidden. */
  isItemHidden?(id: string): boolean;
  /** Whether the content exists. This and all below is written by the stack. */
  opened?: boolean;
  isFactory?: boolean;
  factoryModel?: OxFactoryControlModel;
  templateModel?: OxTemplateOutletSource;
}

export interface OxPanelCardStackModel extends OxBindableModel {
  /** The cards in the order of their tabs. */
  panels?: OxStackPanelItem[];
  /** The place of the current card among all cards; -1 for none. */
  currentIndex?: number;
  /** Whether the stack is unfolded. */
  expanded?: boolean;
  title?: string;
  hideTitle?: boolean;
  fullScreen?: boolean;
  /** Whether an open card shows no header when that would hold neither controls nor actions. */
  hideEmptyPanelCardHeaders?: boolean;
  oxOnStateChanged?: OxComponentEventHandler;
  oxOnCurrentIndexChanged?: OxComponentEventHandler;
}

export type OxStackStateArgs = OxComponentEventArgs<OxPanelCardStackModel, { expanded: boolean }>;
export type OxStackIndexArgs = OxComponentEventArgs<
  OxPanelCardStackModel,
  { currentIndex: number; previousIndex: number }
>;
