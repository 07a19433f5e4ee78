/*
 * Checks how the menu-bar service opens, closes, loads and orders its items. The service is the
 * real one, while the side bar is a small fake that records the models it is asked to show and
 * remembers whether it is expanded. The tests replace loaders or components on the default items
 * and then read that record.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxExpansion } from '@platform/core/enums/shell-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxMenuBarService } from './menu-bar-service';

@Component({ template: '' })
class Panel {}

describe('OxMenuBarService', () => {
  let service: OxMenuBarService;
  let shown: unknown[];

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: '**', component: Panel }])],
    });
    service = TestBed.inject(OxMenuBarService);
    shown = [];
    // The service writes to the side bar's model when it collapses, so even an empty one must be
    // there.
    service.menuBar.sidebarComponent = {
      model: {},
      isExpanded: false,
      showPanel: (model: unknown) => {
        shown.push(model);
        return { firstLoad: true };
      },
      setExpansion(expansion: OxExpansion) {
        this.isExpanded = expansion === OxExpansion.Expanded;
      },
    } as any;
  });

  it('opens a panel and closes it with the second click on its item, except on phones', () => {
    const { menu } = service;
    // With a component in place nothing has to be loaded, so the panel opens within the call and
    // the test needn't wait.
    menu.sidebar!.component = Panel;
    service.activateMenuBarItem(menu);
    expect(shown).toEqual([menu.sidebar]);
    expect(menu.active).toBe(true);
    expect(service.menuBar.sidebarComponent?.isExpanded).toBe(true);
    service.activateMenuBarItem(menu);
    expect(service.menuBar.sidebarComponent?.isExpanded).toBe(false);

    // The configuration, which comes later than the service, may make a phone of any device.
    TestBed.inject(OxFeatureDetectionService).features.browserIsMobile = true;
    // On a phone no panel counts as open for a click, so the second click shows it again instead
    // of closing it.
    service.activateMenuBarItem(menu);
    service.activateMenuBarItem(menu);
    expect(service.menuBar.sidebarComponent?.isExpanded).toBe(true);
  });

  it('shows the panel that was asked for last, whichever is loaded first', async () => {
    let finishHelp!: (type: typeof Panel) => void;
    service.help.sidebar!.componentLoader = () => new Promise((resolve) => (finishHelp = resolve));
    service.menu.sidebar!.componentLoader = () => Promise.resolve(Panel);
    service.activateMenuBarItem(service.help);
    service.activateMenuBarItem(service.menu);
    // One turn of the microtask queue lets the menu's loader finish while help is still waiting.
    // When help is loaded afterwards, it is no longer the wanted item, and its panel isn't shown.
    await Promise.resolve();
    finishHelp(Panel);
    await Promise.resolve();
    expect(shown).toEqual([service.menu.sidebar]);
  });

  it('says that a panel could not be loaded, and tries again', async () => {
    const error = vi.spyOn(TestBed.inject(OxDialogService), 'error').mockReturnValue(undefined);
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const load = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(Panel);
    service.menu.sidebar!.componentLoader = load;
    service.activateMenuBarItem('menu');
    await vi.waitFor(() => expect(error).toHaveBeenCalled());
    expect(service.menu.active).toBe(false);
    // The failed attempt left no component behind, so the loader is called again, and this time it
    // gives the panel.
    service.activateMenuBarItem('menu');
    await vi.waitFor(() => expect(shown).toEqual([service.menu.sidebar]));
  });

  it('moves the items up from the place of a new one', () => {
    // Place 5 belongs to add, which moves to 6 and starts the shifting; videos then goes from 6 to
    // 7, and so on up to history and notes, from 9 to 10. Items below 5 stay. The key "scan" is
    // the label in lower case.
    const custom = { id: 'Scan', label: 'Scan', icon: '', index: 5 };
    service.addCustomMenuItems('primary', [custom]);
    const places = Object.entries(service.menuBar.primary).map(([key, { index }]) => [key, index]);
    expect(Object.fromEntries(places)).toEqual({
      home: 0,
      search: 1,
      menu: 2,
      scan: 5,
      add: 6,
      videos: 7,
      charts: 8,
      monitor: 9,
      history: 10,
      notes: 10,
    });
  });
});
