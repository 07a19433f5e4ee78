import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import type { OxContextMenuModel } from '@platform/components/menu/context-menu';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import type { OxMenuItem, OxMenuItemOptions } from '@platform/shell/application-menu/menu-item';
import type {
  OxShellFavoritesFolder,
  OxShellListEntry,
} from '@platform/shell/application-menu/menu-panel-model';
import { isFolder } from './menu-folders';
import type { OxHeldKeys, OxMenuPanelCallbacks, OxMenuPanelState } from './menu-panel-callbacks';
import { menuPanelStrings as strings } from './menu-panel-strings';

type OpenEntry<T> = (entry: T, event?: OxHeldKeys, options?: OxMenuItemOptions) => void;

/** The rows that fill the menu before it opens. */
const filledRows = '.ox-has-context-menu';

/**
 * The one context menu of the panel. A row fills it when the pointer goes down on it, and when the
 * menu is asked for with a key.
 */
export class OxMenuPanelContextMenu {
  readonly model: OxContextMenuModel = {
    items: [],
    // Away from the rows that fill it, there is nothing to open.
    oxOnPopupOpen: ({ event }: OxComponentEventArgs<unknown, Event>) => {
      if (!(event.target as Element).closest(filledRows)) {
        this.clear();
      }
    },
  };

  constructor(
    private readonly panel: OxMenuPanelState,
    private readonly callbacks: OxMenuPanelCallbacks,
  ) {}

  addItemsToMenu(item: OxMenuItem, event: Event): void {
    if (isFolder(item)) {
      this.clear();
    } else {
      this.fill(item, event, (...args) => this.callbacks.itemClickAction(...args));
    }
  }

  addItemsToFavs(entry: OxShellListEntry, event: Event): void {
    this.fill(entry, event, (...args) => this.callbacks.favoriteClickAction(...args));
  }

  addItemsToRecents(entry: OxShellListEntry, event: Event): void {
    this.fill(entry, event, (...args) => this.callbacks.recentItemClick(...args));
  }

  /** Fills the menu for the entry that was touched in a phone's list of a folder. */
  addItemsToFavsList(folder: OxShellFavoritesFolder, event: Event): void {
    const element = (event.target as Element).closest<HTMLElement>('[data-id]');
    const id = element?.dataset['id'];
    const entry = folder.items?.find((candidate) => String(candidate.id) === id);
    if (!entry) {
      this.clear();
      return;
    }
    const payload = { eventId: 'listClick', event: entry, model: folder };
    this.show(element!, [
      { text: strings.open, onAction: () => folder.oxOnListItemClick?.(payload) },
      {
        text: strings.openInNewTab,
        onAction: () => folder.oxOnListItemClick?.(payload, { externalNavigation: true }),
      },
    ]);
  }

  clear(): void {
    this.model.items = [];
  }

  private fill<T>(entry: T, { currentTarget }: Event, open: OpenEntry<T>): void {
    const items: OxContextMenuItem[] = [
      { text: strings.open, onAction: () => open(entry) },
      { text: strings.openInNewTab, onAction: () => open(entry, { ctrlKey: true }) },
    ];
    if (this.panel.model.showDevContextMenuItems) {
      items.push({
        text: strings.devOptions,
        items: [
          {
            text: strings.openInHalvenor,
            onAction: () => open(entry, undefined, { forceHalvenor: true }),
          },
          {
            text: strings.openInClassic,
            onAction: () => open(entry, undefined, { forceClassic: true }),
          },
        ],
      });
    }
    this.show(currentTarget as Element, items);
  }

  /** A long touch opens the menu at the element. */
  private show(element: Element, items: OxContextMenuItem[]): void {
    this.model.userData = element;
    this.model.items = items;
  }
}
