/*
 * Builds the record that the menu bar starts with: a group of main items, a group of secondary
 * ones and an empty view. Apart from home, which leads to a route, the items carry a side-bar
 * model with a loader in place of a component. The menu-bar service takes the record into its own
 * model, calls a loader when a panel without a component is to open, and stores the component in
 * that same side-bar model.
 */
import { OxPosition } from '@platform/core/enums/shell-enums';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxSidebarModel } from '../side-bar/sidebar-model';
import { OxMenuBarItemId } from './menu-bar-item';
import type { OxMenuBarItem, OxMenuBarModel } from './menu-bar-item';

/**
 * The label is a string id, not a text: the item's id in lower case, so that "Home" gives "home",
 * joined to the id of the menu-bar strings.
 */
function menuBarItem(id: OxMenuBarItemId, icon: string, index: number): OxMenuBarItem {
  const label = oxStrKey(menuBarStrings.$id, id.toLowerCase());
  return { id, label, icon: `./assets/img/${icon}`, index };
}

/** Opens a panel that is loaded when it is needed first. */
function panelItem(
  id: OxMenuBarItemId,
  icon: string,
  index: number,
  componentLoader: OxSidebarModel['componentLoader'],
): OxMenuBarItem {
  // Every call makes a new object. The service recognises a closed panel by comparing this object
  // with the active item's, so two items must not share one.
  const sidebar = { position: OxPosition.Left, menuBarPinning: true, componentLoader };
  return { ...menuBarItem(id, icon, index), sidebar };
}

/**
 * Search, add and history come from this one module; once it is loaded, a further import gives the
 * same module again.
 */
const loadCategoryPanels = () => import('@platform/panels/shell-panels/category-panels');
const loadHeadingPanels = () => import('@platform/panels/shell-panels/heading-panels');

/** The menu bar before an application changes it. */
export function createDefaultMenuBar(): OxMenuBarModel {
  const id = OxMenuBarItemId;
  // The order may have gaps and equal numbers: nothing stands between 2 and 5, and history and
  // notes both have 9. The sort is stable, so these two keep the order written here. With six
  // places in the bar, home to charts are drawn there, and monitor, history and notes go into the
  // overflow list.
  return {
    primary: {
      home: { ...menuBarItem(id.Home, 'baseline-home-24px.svg', 0), route: 'home', isHome: true },
      search: panelItem(
        id.Search,
        'outline-search-24px.svg',
        1,
        async () => (await loadCategoryPanels()).OxShellSearchPanel,
      ),
      menu: panelItem(
        id.Menu,
        'outline-apps-24px.svg',
        2,
        async () => (await import('@platform/panels/menu-panel/menu-panel')).OxShellMenuPanel,
      ),
      add: panelItem(
        id.Add,
        'outline-add-24px.svg',
        5,
        async () => (await loadCategoryPanels()).OxShellAddPanel,
      ),
      videos: panelItem(
        id.Videos,
        'baseline-ondemand_video-24px.svg',
        6,
        async () => (await loadHeadingPanels()).OxShellVideosPanel,
      ),
      charts: panelItem(
        id.Charts,
        'baseline-bar_chart-24px.svg',
        7,
        async () => (await loadHeadingPanels()).OxShellChartsPanel,
      ),
      monitor: panelItem(
        id.Monitor,
        'baseline-desktop_windows-24px.svg',
        8,
        async () => (await loadHeadingPanels()).OxShellMonitorPanel,
      ),
      history: panelItem(
        id.History,
        'outline-history-24px.svg',
        9,
        async () => (await loadCategoryPanels()).OxShellHistoryPanel,
      ),
      notes: panelItem(
        id.Notes,
        'baseline-list_alt-24px.svg',
        9,
        async () => (await loadHeadingPanels()).OxShellNotesPanel,
      ),
    },
    secondary: {
      collaborate: panelItem(
        id.Collaborate,
        'chat-24px.svg',
        0,
        async () => (await import('@platform/panels/shell-panels/social-panel')).OxShellSocialPanel,
      ),
      help: panelItem(
        id.Help,
        'baseline-help-24px.svg',
        1,
        async () => (await import('@platform/panels/help-panel/help-panel')).OxShellHelpPanel,
      ),
      notifications: panelItem(
        id.Notifications,
        'baseline-notifications-24px.svg',
        2,
        async () =>
          (await import('@platform/panels/shell-panels/notification-panel'))
            .OxShellNotificationPanel,
      ),
      account: panelItem(
        id.Account,
        'baseline-account_circle-24px.svg',
        3,
        async () =>
          (await import('@platform/panels/account-panel/account-panel')).OxShellAccountPanel,
      ),
    },
    view: {},
  };
}
