/*
 * Adapts menu items, favourites and recent entries to one interface, so that the same rows can
 * show them all. Each function returns an object of small readers and handlers; opening and
 * starring go to the callbacks, and filling the context menu goes to the panel's single menu.
 */
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type { OxShellListEntry } from '@platform/shell/application-menu/menu-panel-model';
import type { OxMenuPanelCallbacks, OxMenuPanelState } from './menu-panel-callbacks';
import type { OxMenuPanelContextMenu } from './menu-panel-context-menu';

/** What the rows of a list need to know of its entries. */
export interface OxMenuPanelEntries<T> {
  textOf(entry: T): string | undefined;
  /** Icon classes. */
  iconOf(entry: T): string | undefined;
  descriptionOf(entry: T): string | undefined;
  /** Whether search results show the description below the text. */
  describesResults?: boolean;
  /**
   * Where this is false, as for recent entries, isFavorite and toggleFavorite may be missing.
   */
  haveStars(): boolean;
  isFavorite?(entry: T): boolean | undefined;
  toggleFavorite?(entry: T): void;
  open(entry: T, event: MouseEvent): void;
  /**
   * Call it while the event is being handled: the menu is attached to currentTarget, which the
   * browser resets afterwards.
   */
  fillContextMenu(entry: T, event: Event): void;
}

/**
 * The readers shared by favourites and recent entries, which have the same type.
 */
const listEntry = {
  textOf: ({ text }: OxShellListEntry) => text,
  iconOf: ({ leftIcon }: OxShellListEntry) => leftIcon,
  descriptionOf: ({ description }: OxShellListEntry) => description,
};

export function entriesOfMenu(
  panel: OxMenuPanelState,
  callbacks: OxMenuPanelCallbacks,
  contextMenu: OxMenuPanelContextMenu,
): OxMenuPanelEntries<OxMenuItem> {
  return {
    textOf: ({ caption }) => caption,
    iconOf: ({ icon }) => icon,
    descriptionOf: ({ description }) => description,
    describesResults: true,
    // Read from the model at each call, so a later change of disableFavorites takes effect.
    haveStars: () => !panel.model.disableFavorites,
    isFavorite: ({ favorite }) => favorite,
    toggleFavorite: (item) => callbacks.addFavorite(item),
    // The mouse event carries ctrlKey and metaKey, which decide on external opening.
    open: (item, event) => callbacks.itemClickAction(item, event),
    fillContextMenu: (item, event) => contextMenu.addItemsToMenu(item, event),
  };
}

export function entriesOfFavorites(
  callbacks: OxMenuPanelCallbacks,
  contextMenu: OxMenuPanelContextMenu,
): OxMenuPanelEntries<OxShellListEntry> {
  return {
    ...listEntry,
    haveStars: () => true,
    // An entry in this list is a favourite by definition, so its star is always set.
    isFavorite: () => true,
    toggleFavorite: (entry) => callbacks.onEditItemClick(entry),
    open: (entry, event) => callbacks.favoriteClickAction(entry, event),
    fillContextMenu: (entry, event) => contextMenu.addItemsToFavs(entry, event),
  };
}

export function recentEntriesOf(
  callbacks: OxMenuPanelCallbacks,
  contextMenu: OxMenuPanelContextMenu,
): OxMenuPanelEntries<OxShellListEntry> {
  return {
    ...listEntry,
    haveStars: () => false,
    open: (entry, event) => callbacks.recentItemClick(entry, event),
    fillContextMenu: (entry, event) => contextMenu.addItemsToRecents(entry, event),
  };
}
