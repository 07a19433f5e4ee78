/*
 * Rebuilds the shell's menu when it is opened and, once that has happened, at each change of the
 * layout. A filling makes new items from the entries that the layout leaves, keeps them for
 * lookups by id, and then renews the favourites' texts from their captions. Changes to the
 * favourites all run through saveFavorites, which brings the field, the user's stored list and the
 * panel into step.
 */
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { combineLatest, filter, startWith } from 'rxjs';
import { OxStoreMode } from '@platform/core/enums/object-enums';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionService } from '@platform/session/session-service';
import type { OxMenuItem, OxMenuItemOptions } from '@platform/shell/application-menu/menu-item';
import type { OxShellListItemClick } from '@platform/shell/application-menu/menu-panel-model';
import { OxMenuBarItemId } from '@platform/shell/menu-bar/menu-bar-item';
import { OxShellService } from '@platform/shell/shell-service';
import { SearchModelService } from '@client/data/results/search-model-service';
import { appStrings } from '@client/strings/app-strings';
import { menuEntries, shownEntries } from './main-entries';
import type { MainEntry, MainLayout } from './main-entries';
import { MainLayoutService } from './main-layout-service';

/** An entry of the menu that the user marked with the star. */
interface MenuFavorite {
  id: string;
  text: string;
}

const favoritesPath = 'OxFavorites';
/** Stands until the layout is known: an empty menu would lead nowhere. */
const firstLayout: MainLayout = { canCapture: true };

/** Fills the shell's menu panel with the main screens and the user's favourites among them. */
@Injectable()
export class MainMenu {
  private readonly router = inject(Router);
  private readonly searchModelService = inject(SearchModelService);
  private readonly settings = inject(OxLocalStorageService);
  private readonly shell = inject(OxShellService);
  /** The favourites stay with the user who has signed in, however they write their name. */
  private readonly userSettings = {
    storeMode: OxStoreMode.user,
    userId: inject(OxSessionService).userId.toLowerCase(),
  };
  /**
   * The items of the latest filling. They carry the stars and the actions, so the favourites find
   * both here by id.
   */
  private items: OxMenuItem[] = [];
  /**
   * Fields are initialised in order, so settings and userSettings have to stand above this one. A
   * user with nothing stored starts with an empty list.
   */
  private favorites: MenuFavorite[] = this.settings.get(favoritesPath, this.userSettings) ?? [];

  /**
   * The first layout is there at once, so combineLatest waits just for the first click. From then
   * on a new layout refills the panel without one. takeUntilDestroyed without an argument needs
   * the injection context that the constructor gives.
   */
  constructor() {
    const menuClicks = inject(OxEventService)
      .on(OxEvents.OxMenuBarItemClick)
      .pipe(filter((id) => id === OxMenuBarItemId.Menu));
    // Each opening fills the panel, so that it speaks the language of the moment.
    combineLatest([inject(MainLayoutService).layout.pipe(startWith(firstLayout)), menuClicks])
      .pipe(takeUntilDestroyed())
      .subscribe(([layout]) => this.load(layout));
    // The panel outlives the session.
    inject(DestroyRef).onDestroy(() => {
      // Clears only what is on show; the stored favourites stay for the user's next session.
      this.shell.loadMenu({ items: [] });
      this.shell.loadFavorites({ lists: [] });
    });
  }

  /**
   * The items have to be set before the favourites are saved, because findItem looks the new
   * captions up in them.
   */
  private load(layout: MainLayout): void {
    const entries = shownEntries(menuEntries, layout);
    this.items = entries.map((entry) => this.itemOf(entry, layout));
    this.shell.loadMenu({
      items: this.items,
      onFavoriteAction: (item) => {
        this.toggleFavorite(item);
        return true;
      },
    });
    // A favourite {id: 'View', text: 'View'} becomes {id: 'View', text: 'Ver'} if the caption is
    // now 'Ver'. One whose screen the layout hides finds no item and keeps its last text, so it is
    // not lost.
    this.saveFavorites(
      this.favorites.map(({ id, text }) => ({ id, text: this.findItem(id)?.caption ?? text })),
    );
    this.shell.toggleMenuPanelTabs({ favorites: true, recent: false });
  }

  /**
   * The caption is read from appStrings here and stays fixed until the next filling. Approvals go
   * by another text as long as there are no tabs.
   */
  private itemOf({ id, address, icon, text }: MainEntry, { tabs }: MainLayout): OxMenuItem {
    return {
      id,
      icon,
      caption: appStrings[text === 'approvals' && !tabs ? 'approvalRequests' : text],
      favorite: this.favorites.some((favorite) => favorite.id === id),
      action: (_item, options) => this.open(address, options),
    };
  }

  private open(address: string, options?: OxMenuItemOptions): void {
    if (options?.externalNavigation) {
      // The address becomes a fragment of the current page: '/viewer' opens '#/viewer' in a new
      // window or tab.
      window.open(`#${address}`);
    } else {
      void this.router.navigateByUrl(address);
    }
  }

  private async openSearchPanel(): Promise<void> {
    // Imported on demand, so the search panel's code is loaded with its first use. The sidebar
    // stays open until that is done.
    const { Search } = await import('@client/retrieve/search/search');
    this.shell.oxMenuBarService.collapseSidebar();
    this.shell.showSlidePanel(Search, this.searchModelService.getModel());
  }

  private findItem(id: string | undefined): OxMenuItem | undefined {
    return this.items.find((item) => item.id === id);
  }

  // Favourites

  private toggleFavorite(item: OxMenuItem): void {
    const { id = '', caption: text = '' } = item;
    // Compared by id and not by object, since each filling replaces the items.
    if (this.favorites.some((favorite) => favorite.id === id)) {
      this.removeFavorite(id);
    } else {
      item.favorite = true;
      this.saveFavorites([...this.favorites, { id, text }]);
    }
  }

  private removeFavorite(id: string | undefined): void {
    // The id may come from the list of favourites, so the item with the star has to be looked up.
    // A hidden screen has none, but its favourite can still be removed.
    const item = this.findItem(id);
    if (item) {
      item.favorite = false;
    }
    this.saveFavorites(this.favorites.filter((favorite) => favorite.id !== id));
  }

  /** Stores the favourites and shows them. */
  private saveFavorites(favorites: MenuFavorite[]): void {
    // Callers pass a new array each time, so a list handed out earlier is not changed.
    this.favorites = favorites;
    this.settings.set(favoritesPath, favorites, this.userSettings);
    const favoritesFolder = {
      id: '1',
      category: 'favorites',
      items: favorites,
      oxOnListItemClick: ({ event }: OxShellListItemClick, options?: OxMenuItemOptions) => {
        const item = this.findItem(event.id);
        // As a favourite, search opens its panel over the current screen instead of leaving it for
        // '/retrieve'. With external navigation it takes the item's own action like the others.
        // Without an item nothing happens.
        if (item?.id === 'search' && !options?.externalNavigation) {
          void this.openSearchPanel();
        } else {
          item?.action?.(item, options);
        }
      },
    };
    this.shell.loadFavorites({
      flat: true,
      lists: [favoritesFolder],
      oxOnFavoriteItemAction: ({ id }) => this.removeFavorite(id),
    });
  }
}
