import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type { OxMultiLevelMenuModel } from '@platform/shell/application-menu/multi-level-menu-model';
import type { StoredFavourite } from '@client/data/constants/user-preferences';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';

/** The id of the menu's root; entries of the first level have it as their parent. */
const rootId = '1';

/** An action or a group of them with its caption, and the group that it is in, if any. */
export type MenuEntry<Id extends string> = readonly [id: Id, caption: AppStringKey, group?: Id];

/** What the list of favourite actions works on. */
export class FavoritesInputModel {
  menuItems: OxMenuItem[] = [];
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
  menuModel: OxMultiLevelMenuModel & { items: OxMenuItem[] } = { items: [] };
  readonly rootMenuItem = { id: rootId, caption: appStrings.actions };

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

  /** The menu's items, each with the way that leads to it. */
  protected createItems<Id extends string>(
    entries: readonly MenuEntry<Id>[],
    isHidden: (id: Id) => boolean,
  ): OxMenuItem[] {
    const { id: rootId, caption: rootCaption } = this.rootMenuItem;
    const captions = new Map(entries.map(([id, caption]) => [id, appStrings[caption]]));
    return entries.map(([id, , group]) => ({
      id,
      caption: captions.get(id)!,
      parentId: group ?? rootId,
      favorite: false,
      description: group ? `${rootCaption}/${captions.get(group)}` : rootCaption,
      hidden: isHidden(id),
    }));
  }
}
