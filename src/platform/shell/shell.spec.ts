/*
 * Runs the shell with a two-route router and checks when the menu bar appears, which events a
 * window resize broadcasts and what happens to a drop. Each test creates its own shell at a width
 * of 1024. The tests act through navigation, window events and the models of shared services, then
 * read the DOM, spies or the event itself.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxMenuBarService } from './menu-bar/menu-bar-service';
import { OxShell } from './shell';
import { OxShellService } from './shell-service';
import { OxViewService } from './view/view-service';

@Component({
  selector: 'ox-test-screen',
  template: 'screen',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Screen {}

@Component({
  selector: 'ox-test-sign-in',
  template: 'sign in',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class SignIn {
  /**
   * The bar is switched off only when the router builds this screen, so a shell that decided
   * before the navigation ended would show it.
   */
  constructor() {
    inject(OxMenuBarService).menuBar.disabled = true;
  }
}

describe('OxShell', () => {
  let fixture: ComponentFixture<OxShell>;

  beforeEach(() => {
    vi.stubGlobal('innerWidth', 1024);
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideRouter([
          { path: 'login', component: SignIn },
          { path: '**', component: Screen },
        ]),
      ],
    });
    fixture = TestBed.createComponent(OxShell);
    fixture.autoDetectChanges();
  });

  afterEach(() => vi.unstubAllGlobals());

  const menuBars = () => fixture.nativeElement.querySelectorAll('ox-menu-bar').length;

  it('brings the menu bar with the first screen that wants one', async () => {
    const onLoad = vi.fn();
    const { menuBar } = TestBed.inject(OxMenuBarService);
    TestBed.inject(OxShellService).model.onLoad = onLoad;
    await TestBed.inject(Router).navigateByUrl('/login');
    // Gives work queued with a timer its turn, so that a bar that comes late is still noticed by
    // the count of zero.
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
    expect(menuBars()).toBe(0);
    menuBar.disabled = false;
    await TestBed.inject(Router).navigateByUrl('/home');
    await vi.waitFor(() => expect(onLoad).toHaveBeenCalledTimes(1), 10_000);
    expect(menuBars()).toBe(1);
    expect(menuBar.sidebarComponent).toBeDefined();
  });

  it.each([
    { from: 1024, to: 800, events: [] },
    { from: 800, to: 799, events: [OxEvents.BreakpointCollapsed] },
    { from: 799, to: 800, events: [OxEvents.BreakpointExtended] },
  ])('tells of another window size: %o', ({ from, to, events }) => {
    const resize = (width: number) => {
      vi.stubGlobal('innerWidth', width);
      window.dispatchEvent(new Event('resize'));
    };
    // Brings the shell to the starting width before the spy exists, so the events of this step are
    // not counted.
    resize(from);
    const broadcast = vi.spyOn(TestBed.inject(OxEventService), 'broadcast');
    resize(to);
    const names = broadcast.mock.calls.map(([name]) => name);
    // 800 still belongs to the wide side: 1024 to 800 crosses nothing, 800 to 799 collapses and
    // 799 to 800 extends. The size event follows in every case, after the breakpoint event.
    expect(names).toEqual([...events, OxEvents.ShellSizeChanged]);
  });

  it.each([
    { types: ['Files'], isTaken: true },
    { types: ['text/plain'], isTaken: false },
  ])('hands dropped files to the view: %o', ({ types, isTaken }) => {
    const oxOnFileDrop = vi.fn();
    TestBed.inject(OxViewService).model.view = { oxOnFileDrop };
    // It has to be cancelable, since preventDefault has no effect on other events and
    // defaultPrevented would stay false.
    const event = Object.assign(new Event('drop', { cancelable: true }), {
      dataTransfer: { types },
    });
    window.dispatchEvent(event);
    expect(event.defaultPrevented).toBe(isTaken);
    expect(oxOnFileDrop).toHaveBeenCalledTimes(isTaken ? 1 : 0);
  });
});
