/*
 * Drives a real side bar with two small panels to check how panels are kept, destroyed and sized.
 * Each test hands `showPanel` a record; the side bar writes the created component and the width
 * back into it, so passing the same record again is what brings a panel back. The width tests go
 * through the settings, where the width service looks before it falls back to defaults.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { OxExpansion, OxPosition } from '@platform/core/enums/shell-enums';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionService } from '@platform/session/session-service';
import { OxBasePanel } from './base-panel';
import type { OxBasePanelModel } from './base-panel';
import { OxSidebar } from './sidebar';
import type { OxSidebarModel } from './sidebar-model';
import { OxSidebarService } from './sidebar-service';
import { OxSidebarWidth } from './sidebar-width';

@Component({
  selector: 'ox-test-menu',
  template: '<input />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Menu extends OxBasePanel {
  /**
   * The object name matters: the width service picks out the menu panel by it and adds the
   * extension's width.
   */
  override getDefaultModel() {
    return { ...super.getDefaultModel(), objectName: 'OxShellMenuPanel', configKey: 'menu' };
  }
}

@Component({
  selector: 'ox-test-help',
  template: 'help',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Help extends OxBasePanel {
  /**
   * `stayInDOM` makes the side bar hide this panel where `Menu` is detached from the page, so the
   * two cover both ways of keeping one.
   */
  override getDefaultModel(): OxBasePanelModel {
    return { ...super.getDefaultModel(), objectName: 'Help', configKey: 'help', stayInDOM: true };
  }
}

describe('OxSidebar', () => {
  let fixture: ComponentFixture<OxSidebar>;
  let sidebar: OxSidebar;
  let service: OxSidebarService;

  beforeEach(() => {
    // Panels are activated by a timer after the side bar opens, so the tests move the clock
    // themselves.
    vi.useFakeTimers();
    localStorage.clear();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
    fixture = TestBed.createComponent(OxSidebar);
    fixture.detectChanges();
    sidebar = fixture.componentInstance;
    service = TestBed.inject(OxSidebarService);
  });

  afterEach(() => {
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });

  it('keeps each panel for its next opening and tells it what happens', () => {
    const [menu, help]: OxSidebarModel[] = [{ component: Menu }, { component: Help }];
    const open = (model: OxSidebarModel) => {
      sidebar.showPanel(model);
      sidebar.setExpansion(OxExpansion.Expanded);
      // Matches the side bar's settling time; with less, `activate` would not have run yet.
      vi.advanceTimersByTime(200);
      fixture.detectChanges();
    };
    open(menu);
    const menuPanel = sidebar.panelInstance!;
    // The spies come after the first opening, so the single `activate` expected below is the one
    // from the return to the menu.
    const [activate, deactivate] = [
      vi.spyOn(menuPanel, 'activate'),
      vi.spyOn(menuPanel, 'deactivate'),
    ];
    fixture.nativeElement.querySelector('input').value = 'typed';
    open(help);
    expect(deactivate).toHaveBeenCalledTimes(1);
    expect(fixture.nativeElement.querySelector('input')).toBeNull();
    open(menu);
    expect(sidebar.panelInstance).toBe(menuPanel);
    expect(activate).toHaveBeenCalledTimes(1);
    // Detaching keeps the elements themselves, and with them what was typed.
    expect(fixture.nativeElement.querySelector('input').value).toBe('typed');
    expect(fixture.nativeElement.textContent).toContain('help');
    expect(help.componentRef!.location.nativeElement.style.display).toBe('none');
  });

  it('creates a panel anew that is not to be kept', () => {
    const passing = { component: Menu, componentModel: { shouldDestroyOnClose: true } };
    sidebar.showPanel(passing);
    const { panelInstance } = sidebar;
    // Showing another panel destroys the first one's view; the record still holds it, but its
    // `destroyed` flag leads to a new component.
    sidebar.showPanel({ component: Help });
    sidebar.showPanel(passing);
    expect(sidebar.panelInstance).not.toBe(panelInstance);
  });

  // With a window of 1000, 900 + 400 is cut to 1000. With nothing stored, panel and extension each
  // take `sideBarWidth`, together 620. A closed extension counts as 0, so its 300 is left out and
  // 400 remains.
  it.each([
    { stored: 900, extension: 400, isExtended: true, width: 1000 },
    { stored: undefined, extension: undefined, isExtended: true, width: 620 },
    { stored: 400, extension: 300, isExtended: false, width: 400 },
  ])('gives the menu its width: %o', ({ stored, extension, isExtended, width }) => {
    vi.stubGlobal('innerWidth', 1000);
    service.saveWidth('OxShellMenuPanel', stored);
    service.saveWidth('OxShellMenuPanel', extension, true);
    const componentModel: OxBasePanelModel = { extensionModel: { extended: isExtended } };
    sidebar.showPanel({ component: Menu, componentModel });
    expect(sidebar.model.width).toBe(width);
  });

  it('keeps the width of a right-hand panel for its user under its title', () => {
    TestBed.inject(OxSessionService).model.userId = 'John.Doe';
    const componentModel = { title: 'Document 1.2' };
    sidebar.showPanel({ component: Help, componentModel, position: OxPosition.Right, width: 444 });
    TestBed.inject(OxSidebarWidth).save(sidebar);
    const settings = TestBed.inject(OxLocalStorageService);
    // The user id is lower-cased and keeps its point, which makes a deeper path. The title becomes
    // camel case and its point an underscore, so `Document 1.2` ends as `document1_2`.
    expect(settings.get('john.doe.document1_2_width')).toBe(444);
  });
});
