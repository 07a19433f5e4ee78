import { OxPosition } from '@platform/core/enums/shell-enums';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import { oxStrKey } from '@platform/core/utils/text';
import { OxMenuBarItemId } from './menu-bar-item';
import type { OxMenuBarItem, OxMenuBarModel } from './menu-bar-item';

function menuBarItem(id: OxMenuBarItemId, icon: string, index: number): OxMenuBarItem {
  const label = oxStrKey(menuBarStrings.$id, id.toLowerCase());
  return { id, label, icon: `./assets/img/${icon}`, index };
}

function panelItem(id: OxMenuBarItemId, icon: string, index: number): OxMenuBarItem {
  const sidebar = { position: OxPosition.Left, menuBarPinning: true };
  return { ...menuBarItem(id, icon, index), sidebar };
}

function menuItem(): OxMenuBarItem {
  const item = panelItem(OxMenuBarItemId.Menu, 'outline-apps-24px.svg', 2);
  item.sidebar!.componentLoader = async () =>
    (await import('@platform/panels/menu-panel/menu-panel')).OxShellMenuPanel;
  return item;
}

/** The menu bar before an application changes it. Items without a panel wait for one. */
export function createDefaultMenuBar(): OxMenuBarModel {
  const id = OxMenuBarItemId;
  return {
    primary: {
      home: { ...menuBarItem(id.Home, 'baseline-home-24px.svg', 0), route: 'home', isHome: true },
      search: panelItem(id.Search, 'outline-search-24px.svg', 1),
      menu: menuItem(),
      add: panelItem(id.Add, 'outline-add-24px.svg', 5),
      videos: panelItem(id.Videos, 'baseline-ondemand_video-24px.svg', 6),
      charts: panelItem(id.Charts, 'baseline-bar_chart-24px.svg', 7),
      monitor: panelItem(id.Monitor, 'baseline-desktop_windows-24px.svg', 8),
      history: panelItem(id.History, 'outline-history-24px.svg', 9),
      notes: panelItem(id.Notes, 'baseline-list_alt-24px.svg', 9),
    },
    secondary: {
      collaborate: panelItem(id.Collaborate, 'chat-24px.svg', 0),
      help: panelItem(id.Help, 'baseline-help-24px.svg', 1),
      notifications: panelItem(id.Notifications, 'baseline-notifications-24px.svg', 2),
      account: panelItem(id.Account, 'baseline-account_circle-24px.svg', 3),
    },
    view: {},
  };
}
