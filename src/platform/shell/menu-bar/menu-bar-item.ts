import type { TemplateRef } from '@angular/core';
import type {
  OxComponentEventHandler,
  OxComponentModel,
} from '@platform/components/base/component-model';
import type { OxBasePanel } from '../side-bar/base-panel';
import type { OxSidebar } from '../side-bar/sidebar';
import type { OxPanelModel, OxSidebarModel } from '../side-bar/sidebar-model';
import type { OxViewModel } from '../view/view-model';

/** The ids that clicks on the menu bar are reported with. */
export enum OxMenuBarItemId {
  Home = 'Home',
  Search = 'Search',
  Menu = 'Menu',
  Add = 'Add',
  Videos = 'Videos',
  Charts = 'Charts',
  Monitor = 'Monitor',
  History = 'History',
  Notes = 'Notes',
  Collaborate = 'Collaborate',
  Help = 'Help',
  Notifications = 'Notifications',
  Account = 'Account',
}

export interface OxMenuBarItem {
  id: string;
  /** A text, or the string id of one. */
  label: string;
  title?: string;
  /** The file of the SVG icon. */
  icon: string;
  /** The order within the group. */
  index: number;
  /** Where an item without a side bar leads. */
  route?: string;
  isHome?: boolean;
  sidebar?: OxSidebarModel;
  hidden?: boolean;
  disabled?: boolean;
  active?: boolean;
  /** The panel, once it has been opened. */
  panel?: OxBasePanel;
  /** Called with the model of the panel that was created. */
  onLoad?(panelModel: OxPanelModel): void;
  /** Whether `onLoad` is called at every opening. */
  loadMenuBarItem?: boolean;
  /** False lets a click only be reported. */
  activateOnClick?: boolean;
}

export type OxMenuBarGroup = 'primary' | 'secondary';

/** One record, shared by the menu-bar service, both bars and the phone menu. */
export interface OxMenuBarModel extends OxComponentModel {
  primary: Record<string, OxMenuBarItem>;
  secondary: Record<string, OxMenuBarItem>;
  /** What the phone bar shows of the current view. */
  view: OxViewModel;
  activeMenuBarItem?: OxMenuBarItem;
  /** Whether the bar takes no room and no clicks. */
  disabled?: boolean;
  hidden?: boolean;
  /** Whether the side bars of the menu bar stay open beside the content. */
  pinned?: boolean;
  allowPinning?: boolean;
  /** Whether the overflow list is open. */
  ellipsesActive?: boolean;
  showNotificationStatus?: boolean;
  showBackButton?: boolean;
  /** The side bar beside the menu bar, once the shell stands. */
  sidebarComponent?: OxSidebar;
  oxOnClickMenu?: OxComponentEventHandler;
  oxOnBackButton?: OxComponentEventHandler;
  oxOnTitleClick?: OxComponentEventHandler;
  /** Draws what the phone bar shows besides; it is given the model. */
  bodyTemplate?: TemplateRef<unknown>;
}

/** How many items the menu bar shows before the rest moves into its overflow list. */
const mostPrimaryItems = 6;

/** The items of a group that are drawn, in their order. Panels that don't exist yet have no item. */
export function shownMenuBarItems(group: Record<string, OxMenuBarItem>): OxMenuBarItem[] {
  return Object.values(group)
    .filter(
      ({ hidden, sidebar }) =>
        hidden !== true && (!sidebar || sidebar.component || sidebar.componentLoader),
    )
    .sort((one, other) => one.index - other.index);
}

/** The items in the three places where the bars show them. */
export function arrangeMenuBarItems({ primary, secondary }: OxMenuBarModel) {
  const shown = shownMenuBarItems(primary);
  return {
    primaryItems: shown.slice(0, mostPrimaryItems),
    ellipsesItems: shown.slice(mostPrimaryItems),
    secondaryItems: shownMenuBarItems(secondary),
  };
}
