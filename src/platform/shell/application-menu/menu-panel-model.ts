import type { OxBasePanelModel } from '../side-bar/base-panel';
import type { OxMenuItem, OxMenuItemOptions } from './menu-item';
import type { OxMultiLevelMenuModel } from './multi-level-menu-model';

/** The application's menu, as the menu panel shows it. On phones the multi-level menu shows it. */
export interface OxShellMenuModel extends OxMultiLevelMenuModel {
  /** Whether the entries are one plain list instead of a tree of folders. */
  flat?: boolean;
  /** The result of the callback isn't used. */
  onFavoriteAction?: (item: OxMenuItem) => unknown;
  /** An entry's short name, which a search finds before captions that only contain the text. */
  onGetItemPropAlias?: (item: OxMenuItem) => string | undefined;
  /** Whether an entry repeats another one and is left out of the search by captions. */
  onGetItemPropDuplicate?: (item: OxMenuItem) => boolean | undefined;
  /** Whether two results of a search are the same entry. */
  onCompareEqualId?: (one: OxMenuItem, other: OxMenuItem) => boolean;
  /** Whether the search by captions finds folders too. */
  searchIncludeFolders?: boolean;
}

/** A favourite or a recently used entry. */
export interface OxShellListEntry {
  id?: string;
  text?: string;
  description?: string;
  /** Icon classes. */
  leftIcon?: string;
  /** Search results carry the id of the folder that they come from. */
  extras?: { folderId?: string; [key: string]: unknown };
  /** Marks the only entry of a search without results. */
  notFound?: boolean;
}

/** What tells the host that an entry is to be opened. */
export interface OxShellListItemClick<TModel = unknown> {
  eventId: string;
  event: OxShellListEntry;
  model: TModel;
}

export type OxShellListItemClickHandler = (
  // A phone's list hands on its own event.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  payload: any,
  options?: OxMenuItemOptions,
) => void;

export interface OxShellFavoritesFolder {
  id?: string;
  /** The folder's name. */
  category?: string;
  items?: OxShellListEntry[];
  /** How many entries a phone shows before it offers more. */
  limit?: number;
  oxOnListItemClick?: OxShellListItemClickHandler;
}

export interface OxShellFavoritesModel {
  /** Whether the entries of the first folder are shown as one plain list. */
  flat?: boolean;
  lists?: OxShellFavoritesFolder[];
  /** Whether phones don't offer to edit an entry. */
  disableEditFavorite?: boolean;
  /** Whether phones don't offer to edit a folder. */
  disableEditFolder?: boolean;
  /** The star of a favourite was pressed. */
  oxOnFavoriteItemAction?: (entry: OxShellListEntry, folder?: OxShellFavoritesFolder) => void;
  /** The pencil of a folder was pressed. */
  oxOnFavoriteFolderAction?: (folder: OxShellFavoritesFolder) => void;
}

export interface OxShellRecentModel {
  items?: OxShellListEntry[];
  oxOnListItemClick?: OxShellListItemClickHandler;
}

export interface OxShellMenuPanelModel extends OxBasePanelModel {
  menuModel: OxShellMenuModel;
  favoritesModel: OxShellFavoritesModel;
  recentModel: OxShellRecentModel;
  /** Hides the favourites and the stars of the menu's entries. */
  disableFavorites?: boolean;
  disableRecent?: boolean;
  /** Whether context menus offer the ways to open an entry that developers need. */
  showDevContextMenuItems?: boolean;
}
