import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  Injector,
  ViewChild,
  ViewContainerRef,
  inject,
} from '@angular/core';
import type { AfterViewInit, DoCheck, OnDestroy, OnInit } from '@angular/core';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { filter } from 'rxjs';
import { OxBaseComponent } from '@platform/components/base/base-component';
import { getLayoutValue } from '@platform/components/base/layout-value';
import type { OxGestureEvent } from '@platform/components/gestures/gesture-recognizer';
import { OxBreakpoint } from '@platform/core/enums/object-enums';
import { OxExpansion, OxPosition, OxRenderMode } from '@platform/core/enums/shell-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxNewVersion } from '@platform/core/new-version';
import { measureWindow } from '@platform/core/utils/window';
import type { OxWindowMeasure } from '@platform/core/utils/window';
import { OxMenuBarItemId } from './menu-bar/menu-bar-item';
import type { OxMenuBarItem } from './menu-bar/menu-bar-item';
import { OxMenuBarService } from './menu-bar/menu-bar-service';
import type { OxShellModel } from './shell-model';
import { OxShellProgressBar } from './shell-progress-bar';
import { OxShellService } from './shell-service';
import type { OxSidebarModel } from './side-bar/sidebar-model';
import type { OxSlidingPanel } from './slide-outs/sliding-panel';
import { OxToastLoader } from './toasts/toast-loader';
import { OxViewService } from './view/view-service';

/** How near to the left edge a swipe begins that opens the phone menu, in pixels. */
const menuSwipeStart = 50;
/** How long after a failure the parts of the frame are asked for again, in milliseconds. */
const retryDelay = 5000;
const scrollBarWidth = 15;

/**
 * The frame around every screen. It is small, so that the sign-in screen stands soon; menu bar, side
 * bar and slide-out panels are loaded when a screen needs them.
 */
@Component({
  selector: 'ox-shell',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxShellProgressBar, RouterOutlet],
  templateUrl: './shell.html',
  styleUrl: './shell.scss',
  host: {
    '(document:keydown.escape)': 'closeMenuByKey($event)',
    '(window:resize)': 'onResize()',
    '(window:orientationchange)': 'onOrientationChange()',
  },
})
export class OxShell
  extends OxBaseComponent<OxShellModel>
  implements OnInit, AfterViewInit, DoCheck, OnDestroy
{
  @ViewChild('menuOutlet', { read: ViewContainerRef, static: true })
  private readonly menuOutlet!: ViewContainerRef;
  @ViewChild('panelOutlet', { read: ViewContainerRef, static: true })
  private readonly panelOutlet!: ViewContainerRef;
  @ViewChild('content', { static: true }) private readonly content!: ElementRef<HTMLElement>;

  readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  /** The window as last measured. */
  metrics?: OxWindowMeasure;
  /** Opens the phone menu; it stands in no group of the menu bar. */
  readonly mobileMenuPanelItem: OxMenuBarItem = {
    id: '',
    label: '',
    icon: '',
    index: 0,
    sidebar: {
      position: OxPosition.Left,
      componentLoader: async () =>
        (await import('./menu-bar/mobile-menu-panel')).OxShellMobileMenuPanel,
    },
  };
  protected informationRight = `${scrollBarWidth}px`;
  // Copied once a check, since parts further down may change them meanwhile.
  protected sidebarMargin = '';
  protected slidingPanelMargin = '';
  protected menuBarVisible = false;
  protected isPhoneBarShown = false;

  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly injector = inject(Injector);
  private readonly menuBarService = inject(OxMenuBarService);
  private readonly newVersion = inject(OxNewVersion);
  private readonly router = inject(Router);
  private readonly shellService = inject(OxShellService);
  private readonly toastLoader = inject(OxToastLoader);
  private readonly viewService = inject(OxViewService);
  private isMenuPending = false;
  /** Since a screen first wanted the menu bar. Its room is kept free while it loads. */
  private isMenuWanted = false;
  private loadingPanels?: Promise<void>;

  override getDefaultModel(): Partial<OxShellModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxShell',
      configKey: 'ox-shell',
      mode: { modeText: 'Test Mode', disabled: false },
      indicator: { disabled: false },
      view: { title: '' },
    };
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    const { oxEvents } = this.oxComponentShared;
    this.metrics = measureWindow(window);
    this.shellService.windowSize = this.metrics.size;
    this.shellService.shell = this.model;
    this.shellService.loadSlidingPanels = () => this.loadSlidingPanels();
    this.subs.sink = this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(() => this.followNavigation());
    this.subs.sink = oxEvents
      .on<ResizeObserverEntry>(OxEvents.OxParentSizeChanged)
      .subscribe((entry) => this.moveInformation(entry));
    this.subs.sink = oxEvents.on(OxEvents.OxMenuBarItemClick).subscribe((id) => {
      if (id === OxMenuBarItemId.Home) {
        this.informationRight = `${scrollBarWidth}px`;
      }
    });
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const { renderer, zone } = this.oxComponentShared;
    const content = this.content.nativeElement;
    const container = content.parentElement!;
    this.subs.sink = renderer.listen(container, 'click', ({ target }) => {
      // Content out of reach lets a click through to what is behind it.
      if (target === container || content.contains(target)) {
        this.closeMenu();
      }
    });
    // A drag reports itself many times a second.
    zone.runOutsideAngular(() => {
      for (const name of ['drop', 'dragover']) {
        this.subs.sink = renderer.listen('window', name, (event) => this.handOverFiles(event));
      }
    });
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    const { menuBar } = this.menuBarService;
    this.sidebarMargin = getLayoutValue(this.shellService.sidebarMarginValue);
    this.slidingPanelMargin = getLayoutValue(this.shellService.slidingPanelMarginValue);
    const hasMenuBar = this.isMenuWanted && !menuBar.disabled;
    this.menuBarVisible = hasMenuBar && !this.isMobile;
    this.isPhoneBarShown = hasMenuBar && this.isMobile && !menuBar.hidden;
    if (this.isMenuMissing && !this.isMenuPending) {
      this.placeMenuLater(0);
    }
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    const { model, shellService } = this;
    model.menuBarComponent = model.sidebarComponent = undefined;
    model.slidingPanelComponent = model.firstSidebarComponent = undefined;
    this.menuBarService.menuBar.sidebarComponent = undefined;
    shellService.loadSlidingPanels = undefined;
  }

  // The parts that are loaded when they are needed

  /** Whether the screen on show wants the menu bar and it doesn't stand yet. */
  private get isMenuMissing(): boolean {
    return (
      !this.model.menuBarComponent && this.router.navigated && !this.menuBarService.menuBar.disabled
    );
  }

  /** Asks again on a later turn: a screen that wants no menu bar says so while it is created. */
  private placeMenuLater(delay: number): void {
    this.isMenuPending = true;
    const timer = setTimeout(() => {
      if (!this.isMenuMissing) {
        this.isMenuPending = false;
        return;
      }
      this.isMenuWanted = true;
      this.placeMenu().then(
        () => (this.isMenuPending = false),
        (error: unknown) => {
          this.oxComponentShared.oxLog.error('The menu bar could not be loaded.', error);
          this.newVersion.report(error, () => this.placeMenuLater(retryDelay));
        },
      );
    }, delay);
    this.subs.add(() => clearTimeout(timer), 'placeMenu');
  }

  private async placeMenu(): Promise<void> {
    const [Bar, { OxSidebar }] = await Promise.all([
      this.isMobile
        ? import('./menu-bar/mobile-menu-bar').then((file) => file.OxMobileMenuBarComponent)
        : import('./menu-bar/menu-bar').then((file) => file.OxMenuBarComponent),
      import('./side-bar/sidebar'),
      this.loadSlidingPanels(),
    ]);
    if (this.ngDestroyCompleted) {
      return;
    }
    const bar = this.menuOutlet.createComponent<InstanceType<typeof Bar>>(Bar).instance;
    const sidebar = this.menuOutlet.createComponent(OxSidebar).instance;
    if ('oxOnClickMenu' in bar) {
      this.subs.sink = bar.oxOnClickMenu.subscribe(() => this.onClickMenu());
    }
    this.model.menuBarComponent = bar;
    this.model.sidebarComponent = sidebar;
    this.menuBarService.menuBar.sidebarComponent = sidebar;
    this.changeDetector.detectChanges();
    void this.listenToGestures();
    this.shellService.model.onLoad?.();
    void this.initializeHotKey();
  }

  /** Binds the keyboard shortcuts. */
  private async initializeHotKey(): Promise<void> {
    const { OxShellHotKeys } = await import('./hot-keys/shell-hot-keys');
    if (!this.ngDestroyCompleted) {
      this.injector.get(OxShellHotKeys).initialize(this);
    }
  }

  private async listenToGestures(): Promise<void> {
    const { trackGestures } = await import('@platform/components/gestures/motion-tracker');
    if (!this.ngDestroyCompleted) {
      this.subs.sink = trackGestures(this.content.nativeElement, this.oxComponentShared, (event) =>
        this.answerGesture(event),
      );
    }
  }

  /** Brings the slide-out panels into the page, once. */
  private loadSlidingPanels(): Promise<void> {
    this.loadingPanels ??= import('./slide-outs/sliding-panel').then(
      ({ OxSlidingPanel }) => {
        if (!this.ngDestroyCompleted) {
          this.placeSlidingPanels(this.panelOutlet.createComponent(OxSlidingPanel).instance);
        }
      },
      (error: unknown) => {
        this.loadingPanels = undefined;
        throw error;
      },
    );
    return this.loadingPanels;
  }

  private placeSlidingPanels(panels: OxSlidingPanel): void {
    this.changeDetector.detectChanges();
    this.model.slidingPanelComponent = panels;
    this.shellService.panelsReady(panels);
  }

  // What the frame shows

  protected get isModeShown(): boolean {
    return !this.model.mode.disabled;
  }

  protected get isIndicatorShown(): boolean {
    const { indicator } = this.model;
    return !this.isMobile && !!indicator && !indicator.disabled;
  }

  /** Keeps the strip at the top right clear of a scroll bar. */
  private moveInformation(entry: ResizeObserverEntry | undefined): void {
    const border = entry?.borderBoxSize?.[0];
    const content = entry?.contentBoxSize?.[0];
    if (border && content) {
      const difference = border.inlineSize - content.inlineSize;
      this.informationRight = difference < scrollBarWidth ? '0px' : `${scrollBarWidth}px`;
    }
  }

  /** Takes menu bar, indicator and banner away for good. */
  disableShell(): void {
    const { indicator, mode } = this.model;
    this.menuBarService.menuBar.disabled = true;
    mode.disabled = true;
    if (indicator) {
      indicator.disabled = true;
    }
  }

  /** Shows a new screen from its top, and gives it back what lay out of reach under a side bar. */
  protected startScreen(): void {
    // Its room is free from the first moment, unless the new screen has said that it wants none.
    this.isMenuWanted ||= !this.menuBarService.menuBar.disabled;
    const { nativeElement: content } = this.content;
    content.scrollTop = 0;
    content.inert = false;
  }

  // Menu

  private followNavigation(): void {
    const sidebar = this.model.sidebarComponent;
    const staysOpen = sidebar?.isPinned && sidebar.panelInstance;
    sidebar?.setExpansion(staysOpen ? OxExpansion.Expanded : OxExpansion.Collapsed);
    if (this.router.routerState.snapshot.root.firstChild?.data['showShell'] === false) {
      this.disableShell();
    }
    // The screen itself comes first.
    setTimeout(() => this.toastLoader.prepare());
  }

  /** Closes what the menu bar has open over the content. */
  closeMenu(): void {
    const sidebar = this.model.sidebarComponent;
    if (sidebar && !sidebar.isPinned) {
      this.menuBarService.collapseSidebar();
    }
    this.menuBarService.collapseEllipses();
  }

  /** Slide-out panels lie above the menu and have the key first. */
  protected closeMenuByKey(event: Event): void {
    if (!event.defaultPrevented && !this.shellService.isSlidingPanelExtended) {
      this.closeMenu();
    }
  }

  isMenuOpen(id: string): boolean {
    const { activeMenuBarItem } = this.menuBarService.menuBar;
    return !!activeMenuBarItem?.active && activeMenuBarItem.id === id;
  }

  /** Opens the phone menu. */
  onClickMenu(): void {
    this.menuBarService.activateMenuBarItem(this.mobileMenuPanelItem);
  }

  autoCollapseSidebar(sidebar: OxSidebarModel, isExpanded: boolean): void {
    if (sidebar.mode === OxRenderMode.Auto || sidebar.mode === OxRenderMode.Push) {
      sidebar.expansion = isExpanded ? OxExpansion.Expanded : OxExpansion.Collapsed;
    }
  }

  /** A swipe from the left edge opens the menu of a phone. */
  private answerGesture({ type, center, deltaX }: OxGestureEvent): boolean {
    if (this.isMobile && type === 'swiperight' && center.x - deltaX <= menuSwipeStart) {
      this.onClickMenu();
    }
    return true;
  }

  // The window

  protected onResize(): void {
    const last = this.metrics;
    if (!last) {
      return;
    }
    const { oxEvents } = this.oxComponentShared;
    const current = measureWindow(window);
    this.metrics = current;
    this.shellService.windowSize = current.size;
    if (current.breakpoint !== last.breakpoint) {
      oxEvents.broadcast(
        current.breakpoint === OxBreakpoint.Small
          ? OxEvents.BreakpointCollapsed
          : OxEvents.BreakpointExtended,
        current,
      );
    }
    oxEvents.broadcast(OxEvents.ShellSizeChanged, { current, last: last.size });
  }

  /** Makes the browser lay the page out again, which some forget after a rotation. */
  protected onOrientationChange(): void {
    const { style } = document.body;
    const { marginTop } = style;
    style.marginTop = '1px';
    this.oxComponentShared.zone.runOutsideAngular(() =>
      setTimeout(() => (style.marginTop = marginTop)),
    );
  }

  /** Files dropped beside every target go to the screen on show, never to the browser. */
  private handOverFiles(event: DragEvent): void {
    if (!event.dataTransfer?.types.includes('Files')) {
      return;
    }
    event.preventDefault();
    const view = this.viewService.model.view;
    const handler = event.type === 'drop' ? view?.oxOnFileDrop : view?.oxOnFileDragging;
    if (handler) {
      this.oxComponentShared.zone.run(() => handler(event));
    }
  }
}
