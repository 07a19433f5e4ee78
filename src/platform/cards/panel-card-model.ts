import type { TemplateRef } from '@angular/core';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import type { OxDragEvent } from '@platform/components/drag-drop/drag-event';
import type { OxDroppableModel } from '@platform/components/drag-drop/droppable';
import type { OxDropdownModel } from '@platform/components/dropdown/dropdown';
import type { OxNavLinkModel } from '@platform/components/nav-link/nav-link';
import type { OxActionItem } from '@platform/shell/actions/action-items';

export interface OxPanelCardFooter {
  /** Whether the user may show and hide the extension. */
  showMore?: boolean;
  navLinkModel?: OxNavLinkModel;
}

export interface OxPanelCardModel extends OxBindableModel {
  /** A text, or the string id of one. */
  title?: string;
  hideTitle?: boolean;
  /** Follows the title while the card is open. */
  subTitle?: string;
  /** Whether the card folds and unfolds smoothly. */
  animate?: boolean;
  /** Whether the card is open. */
  expanded?: boolean;
  disableExpandCollapse?: boolean;
  hideExpandCollapse?: boolean;
  /** Whether the body fills the room that is left in its container or on the page. */
  autoFillContainer?: boolean;
  autoSize?: 'container';
  enableActionButton?: boolean;
  actionData?: OxActionItem[];
  enableAddButton?: boolean;
  /** The classes of an icon in the header that can be clicked. */
  customIcon?: string;
  /** What screen readers call that icon; the title if nothing else. */
  customIconLabel?: string;
  dropDownModel?: OxDropdownModel;
  hideDropDown?: boolean;
  footer?: OxPanelCardFooter;
  /** Whether the card is in full-screen mode. */
  fullScreen?: boolean;
  fullScreenButtonVisible?: boolean;
  /** Whether an action lets the card cover the view. */
  enableFullView?: boolean;
  /** Whether the card covers the view. */
  fullView?: boolean;
  /** Whether the body exists only while the card is open. */
  lazyLoadContent?: boolean;
  /** Whether the body of a folded card stays in the page. */
  keepItemContent?: boolean;
  bodyTemplate?: TemplateRef<unknown>;
  /** The header of the folded card. */
  headerTemplate?: TemplateRef<unknown>;
  /** The header of the open card. */
  expandedHeaderTemplate?: TemplateRef<unknown>;
  /** What stands under the body when the user asks for more. */
  extensionTemplate?: TemplateRef<unknown>;
  /** Whether the extension is shown. */
  expandMore?: boolean;
  showToolTip?: boolean;
  tooltipTitle?: string;
  tooltipDescription?: string;
  hidePanelHeader?: boolean;
  /** Whether the card belongs to a card stack. */
  stacked?: boolean;
  /** The height that the body was given last, in pixels. */
  panelCardBodyHeight?: number;
  /** Sees each drop on the card first; false ends it. */
  onDropItem?: (args: OxCardDropArgs, card: OxPanelCardModel) => boolean | void;
  /** Sees each report of a drag over the card first; false keeps the card from answering it. */
  onDragOver?: (args: OxCardDropArgs, card: OxPanelCardModel) => boolean | void;
  /** May refuse a drag that enters the card by setting the event's `allowDrop` to false. */
  onDropEnterEvaluate?: (
    event: OxDragEvent,
    zone: OxDroppableModel,
    card: OxPanelCardModel,
  ) => void;
  oxOnStateChange?: OxComponentEventHandler;
  oxOnClickAction?: OxComponentEventHandler;
  oxOnClickAdd?: OxComponentEventHandler;
  oxOnClickCustomIcon?: OxComponentEventHandler;
  oxOnClickFullScreen?: OxComponentEventHandler;
  oxOnClickBack?: OxComponentEventHandler;
  oxOnClickFullView?: OxComponentEventHandler;
}

/** A drag as the card's drop zone reports it. */
export type OxCardDropArgs = OxComponentEventArgs<OxDroppableModel, OxDragEvent>;

/** Tells the new state of a card that was folded or unfolded. */
export interface OxPanelCardStateChange {
  items: { expanded: boolean }[];
}

export type OxPanelCardArgs<TEvent = unknown> = OxComponentEventArgs<OxPanelCardModel, TEvent>;
