/*
 * Drives the menu through broadcast clicks and reads the outcome from a bare panel model that the
 * shell fills. Only the layout service and the panel are replaced, so events, storage and shell
 * calls are tested along with MainMenu.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Subject } from 'rxjs';
import { OxStoreMode } from '@platform/core/enums/object-enums';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionService } from '@platform/session/session-service';
import type { OxShellMenuPanelModel } from '@platform/shell/application-menu/menu-panel-model';
import { OxMenuBarItemId } from '@platform/shell/menu-bar/menu-bar-item';
import { OxMenuBarService } from '@platform/shell/menu-bar/menu-bar-service';
import type { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import { appStrings } from '@client/strings/app-strings';
import type { MainLayout } from './main-entries';
import { MainLayoutService } from './main-layout-service';
import { MainMenu } from './main-menu';

describe('MainMenu', () => {
  // A Subject repeats nothing to later followers, so MainMenu has just its own first layout until
  // a test sends one.
  const layout = new Subject<MainLayout>();
  const panel = {
    menuModel: { items: [] },
    favoritesModel: {},
  } as unknown as OxShellMenuPanelModel;

  function openMenu(): void {
    TestBed.inject(OxEventService).broadcast(OxEvents.OxMenuBarItemClick, OxMenuBarItemId.Menu);
  }

  function favorites(): unknown {
    return panel.favoritesModel.lists![0].items;
  }

  beforeEach(() => {
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        MainMenu,
        { provide: MainLayoutService, useValue: { layout } },
      ],
    });
    // Has to be set before MainMenu is created, which reads it in a field. The capital letter lets
    // a test check that favourites are stored under 'ann'.
    TestBed.inject(OxSessionService).userId = 'Ann';
    TestBed.inject(OxMenuBarService).menu.panel = { model: panel } as unknown as OxBasePanel;
    // Injected for its constructor alone, which starts listening for the clicks.
    TestBed.inject(MainMenu);
  });

  it('is filled before the layout is known, and follows it while it is open', () => {
    const ids = () => panel.menuModel.items!.map(({ id }) => id);
    openMenu();
    expect(ids()).toEqual(['search', 'View', 'capture', 'workflow', 'approvalRequests']);
    // No second click is needed, as the last one is combined with the new layout. Workflow goes
    // because of the layout, capture because of the missing right.
    layout.next({ canCapture: false, tabs: { workflow: 'hide' } });
    expect(ids()).toEqual(['search', 'View', 'approvalRequests']);
  });

  it('names the approvals by whether there is a layout', () => {
    const lastCaption = () => panel.menuModel.items!.at(-1)!.caption;
    layout.next({ canCapture: true });
    openMenu();
    expect(lastCaption()).toBe('Approval Requests');
    // Tabs that hide nothing still count as a layout: {} is truthy, so the caption changes.
    layout.next({ canCapture: true, tabs: {} });
    openMenu();
    expect(lastCaption()).toBe('Approvals');
  });

  it("keeps the user's favourites, which follow the language", () => {
    const stored = () =>
      TestBed.inject(OxLocalStorageService).get('OxFavorites', {
        storeMode: OxStoreMode.user,
        userId: 'ann',
      });
    layout.next({ canCapture: true });
    openMenu();
    const view = panel.menuModel.items!.find(({ id }) => id === 'View')!;
    panel.menuModel.onFavoriteAction!(view);
    expect(view.favorite).toBe(true);
    expect(stored()).toEqual([{ id: 'View', text: 'View' }]);

    appStrings.resultActionsView = 'Ver';
    openMenu();
    // Put back at once, since appStrings outlives this test. The favourite keeps 'Ver', which was
    // copied into it at the opening.
    appStrings.resultActionsView = 'View';
    expect(favorites()).toEqual([{ id: 'View', text: 'Ver' }]);

    // Only the id is passed, so the star has to be taken off the item found by it.
    panel.favoritesModel.oxOnFavoriteItemAction!({ id: 'View' });
    expect(favorites()).toEqual([]);
    expect(stored()).toEqual([]);
    expect(panel.menuModel.items!.some(({ favorite }) => favorite)).toBe(false);

    // This item dates from an earlier opening, but toggling goes by id, so the favourite is added
    // again and the reset has something to clear from the panel.
    panel.menuModel.onFavoriteAction!(view);
    TestBed.resetTestingModule();
    expect(panel).toMatchObject({ menuModel: { items: [] }, favoritesModel: { lists: [] } });
  });
});
