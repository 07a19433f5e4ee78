import type { OxMenuItem, OxMenuItemOptions } from '@platform/shell/application-menu/menu-item';
import type {
  OxShellFavoritesFolder,
  OxShellListEntry,
  OxShellListItemClick,
  OxShellMenuPanelModel,
} from '@platform/shell/application-menu/menu-panel-model';

/** The keys held while an entry is chosen. */
export interface OxHeldKeys {
  ctrlKey?: boolean;
  metaKey?: boolean;
}

/** What the callbacks need to know of the panel. */
export interface OxMenuPanelState {
  readonly model: OxShellMenuPanelModel;
  /** The id of the favourites folder whose entries are listed. */
  readonly currentFavFolderId?: string;
}

/** Hands what the user chose to the callbacks of the application. */
export class OxMenuPanelCallbacks {
  constructor(private readonly panel: OxMenuPanelState) {}

  // Opening

  itemClickAction(item: OxMenuItem, event?: OxHeldKeys, options?: OxMenuItemOptions): void {
    const { menuModel } = this.panel.model;
    const { action } = item;
    if (action) {
      this.executeClickAction((present) => action.call(item, item, present), event, options);
    } else {
      menuModel.onAction?.(item, menuModel);
    }
  }

  favoriteClickAction(
    entry: OxShellListEntry,
    event?: OxHeldKeys,
    options?: OxMenuItemOptions,
  ): void {
    const { lists, flat } = this.panel.model.favoritesModel;
    const folder = this.findFolder(entry) ?? (flat ? lists?.[0] : undefined);
    if (folder) {
      const payload: OxShellListItemClick = { eventId: 'listClick', event: entry, model: folder };
      this.executeClickAction(
        (present) => folder.oxOnListItemClick?.(payload, present),
        event,
        options,
      );
    }
  }

  recentItemClick(entry: OxShellListEntry, event?: OxHeldKeys, options?: OxMenuItemOptions): void {
    const { recentModel } = this.panel.model;
    const payload: OxShellListItemClick = { eventId: 'recent', event: entry, model: recentModel };
    this.executeClickAction(
      (present) => recentModel.oxOnListItemClick?.(payload, present),
      event,
      options,
    );
  }

  private executeClickAction(
    action: (options?: OxMenuItemOptions) => void,
    event: OxHeldKeys | undefined,
    options: OxMenuItemOptions | undefined,
  ): void {
    if (this.shouldNavigateExternal(event)) {
      setTimeout(() => action({ externalNavigation: true }));
    } else {
      action(options);
    }
  }

  private shouldNavigateExternal(event: OxHeldKeys | undefined): boolean {
    return !!this.panel.model.menuModel.openLinkExternal && !!(event?.ctrlKey || event?.metaKey);
  }

  // Favourites

  addFavorite(item: OxMenuItem): void {
    this.panel.model.menuModel.onFavoriteAction?.(item);
  }

  /** The folder that a search result comes from, else the one whose entries are listed. */
  findFolder({ extras }: OxShellListEntry): OxShellFavoritesFolder | undefined {
    const folderId = extras?.folderId ?? this.panel.currentFavFolderId;
    return folderId === undefined ? undefined : this.findFolderById(folderId);
  }

  private findFolderById(folderId: string | undefined): OxShellFavoritesFolder | undefined {
    return this.panel.model.favoritesModel.lists?.find(({ id }) => id === folderId);
  }

  onEditItemClick(entry: OxShellListEntry): void {
    this.panel.model.favoritesModel.oxOnFavoriteItemAction?.(entry, this.findFolder(entry));
  }

  /** The same for an entry in a phone's list, which may show a copy of the folder. */
  onListEditItem({ id }: OxShellFavoritesFolder, entry: OxShellListEntry): void {
    this.panel.model.favoritesModel.oxOnFavoriteItemAction?.(entry, this.findFolderById(id));
  }

  editFolder(folder: OxShellFavoritesFolder): void {
    this.panel.model.favoritesModel.oxOnFavoriteFolderAction?.(
      this.findFolderById(folder.id) ?? folder,
    );
  }
}
