import type { StoredFavourite } from '@client/data/constants/user-preferences';
import { appStrings } from '@client/strings/app-strings';

/** The id of the menu's root; entries of the first level have it as their parent. */
const rootId = '1';

export interface ContextMenuItem {
  /** The id of an action, or of a group. */
  id: string;
  caption: string;
  parentId?: string;
  folder?: boolean;
  hidden?: boolean;
  icon?: string;
  favorite?: boolean;
  /** Where the entry stands in the menu, shown in the list of favourites. */
  description?: string;
}

/** A menu of several levels; those that mark favourites name their set. */
export interface ContextMenuModel {
  items: ContextMenuItem[];
  menuSetId?: string;
  rootMenuId?: string;
  onAction?: (item: ContextMenuItem) => void;
  onFavoriteAction?: (item: ContextMenuItem) => void;
}

/** What the list of favourite actions works on. */
export class FavoritesInputModel {
  menuItems: ContextMenuItem[] = [];
  /** The preference that holds the favourites. */
  userPrefKey = '';
  /** The selection that the actions are for. */
  data?: unknown;
}

/** Base of every action menu: its entries, and which of them are the user's favourites. */
export abstract class ContextMenuViewModelBase {
  title?: string;
  /** Whether the favourites are listed in place of the whole menu. */
  showFavoritesOnly = false;
  hideClose = true;
  favsInputModel = new FavoritesInputModel();
  menuModel: ContextMenuModel = { items: [] };
  rootMenuItem: ContextMenuItem = { id: rootId, caption: appStrings.actions };

  /** Builds the menu for what its panel was opened with. */
  abstract initialize(panelData: unknown): void;

  /** Marks the saved favourites in the menu, and lists them when only they are shown. */
  fillMenuItems(saved: readonly Pick<StoredFavourite, 'id' | 'favorite'>[]): void {
    const { items } = this.menuModel;
    if (!items.length) {
      return;
    }
    for (const { id, favorite } of saved) {
      const item = items.find((entry) => entry.id === id);
      if (item) {
        item.favorite = favorite;
      }
    }
    if (this.showFavoritesOnly) {
      this.favsInputModel.menuItems = items
        .filter(({ favorite }) => favorite)
        .map((item) => Object.assign(item, { parentId: rootId }));
    }
  }
}
