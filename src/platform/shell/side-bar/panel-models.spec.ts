/*
 * Runs the shell service's panel calls against the items of its menu bar, before and after a panel
 * exists. Fields loaded early wait in the item's `onLoad`; once `open` has given the item a panel,
 * later calls reach that panel's model directly. The tests read the same model record throughout,
 * so they see both routes. The last test follows a sliding container from its options to its
 * answer.
 */
import { TestBed } from '@angular/core/testing';
import type { OxMenuBarItem } from '../menu-bar/menu-bar-item';
import { OxShellService } from '../shell-service';
import type { OxBasePanel } from './base-panel';

describe('the panels behind the menu bar', () => {
  let shell: OxShellService;

  beforeEach(() => (shell = TestBed.inject(OxShellService)));

  /** Opens an item as the menu bar does. */
  function open(item: OxMenuBarItem, model: Record<string, any> = {}): Record<string, any> {
    // Only `model` is read from a panel here, so a bare record will do. It must be the one that
    // `onLoad` fills, or later changes would land elsewhere.
    item.panel = { model } as unknown as OxBasePanel;
    item.onLoad?.(model);
    return model;
  }

  it('keeps menu, favourites and tabs for the menu panel until it is opened', () => {
    const items = [{ id: 'one', caption: 'One' }];
    shell.loadFavorites({ flat: true });
    shell.loadMenu({ items });
    shell.toggleMenuPanelTabs({ favorites: true, recent: false });
    const model = open(shell.oxMenuBarService.menu, { menuModel: { hideSearch: true } });
    expect(model).toMatchObject({
      menuModel: { items, hideSearch: true },
      favoritesModel: { flat: true },
      disableFavorites: false,
      disableRecent: true,
    });
    // From here on the panel exists, so the changes must show in `model` without another opening;
    // `hideSearch` survives because only the given fields are overwritten.
    shell.toggleMenuPanelTabs({ favorites: false, recent: true });
    shell.loadMenu({ items: [] });
    expect(model).toMatchObject({
      menuModel: { items: [], hideSearch: true },
      disableFavorites: true,
      disableRecent: false,
    });
  });

  it('lights the dot only for notifications that the open panel has not had', () => {
    const { oxMenuBarService } = shell;
    const load = (...ids: string[]) =>
      shell.loadNotificationPanel({ items: ids.map((id) => ({ id })) });
    load('a');
    open(oxMenuBarService.notifications);
    load('a');
    expect(oxMenuBarService.menuBar.showNotificationStatus).toBeFalsy();
    load('a', 'b');
    expect(oxMenuBarService.menuBar.showNotificationStatus).toBe(true);
  });

  it('gives the side bar the width that the content asks for, or else the panel', () => {
    const { collaborate } = shell.oxMenuBarService;
    shell.loadCollaborate({ url: 'https://a.example/' });
    // The loaded content names no width, so the 400px already in the panel's record has to outlast
    // the merge.
    open(collaborate, { collaboratePanelModel: { panelWidth: '400px' } });
    expect(collaborate.sidebar!.width).toBe('400px');
    shell.loadCollaborate({ panelWidth: '500px' });
    expect(collaborate.sidebar!.width).toBe('500px');
  });

  it('adds changes of the account to what waits for its panel', () => {
    shell.loadUserDetails({ logoUrl: 'logo.png' });
    shell.updateAccountUserName('Ann');
    const model = open(shell.oxMenuBarService.account);
    shell.updateAccountCompanyName('Quarl');
    expect(model['accountPanelModel']).toEqual({
      logoUrl: 'logo.png',
      userProfile: { userName: 'Ann', companyName: 'Quarl' },
    });
  });

  it('answers once with how a container panel ended', async () => {
    const show = vi.spyOn(shell, 'showSlidePanel').mockImplementation(() => undefined);
    const options = { title: 'Choose', shouldDestroyOnClose: false } as Record<string, any>;
    const answers: unknown[] = [];
    shell.openSlidingPanelContainer(options).subscribe((answer) => answers.push(answer));
    // The panel is shown asynchronously, hence the wait of up to 10 seconds.
    await vi.waitFor(() => expect(show).toHaveBeenCalled(), 10_000);
    // The caller's own record is changed: its `false` for `shouldDestroyOnClose` gives way to
    // `true`.
    expect(options).toMatchObject({ width: 600, showTitle: true, shouldDestroyOnClose: true });
    options['observer'].next({ cancelled: false, data: 1 });
    expect(answers).toEqual([{ cancelled: false, data: 1 }]);
  });
});
