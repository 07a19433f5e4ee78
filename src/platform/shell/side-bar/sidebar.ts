import {
  ChangeDetectionStrategy,
  Component,
  ViewChild,
  ViewContainerRef,
  ViewEncapsulation,
  forwardRef,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy, OnInit, ViewRef } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { OxBaseComponent } from '@platform/components/base/base-component';
import { getLayoutValue } from '@platform/components/base/layout-value';
import { createSizeBroadcaster } from '@platform/components/base/size-broadcaster';
import { followPointer } from '@platform/components/gestures/follow-pointer';
import type { OxGestureEvent } from '@platform/components/gestures/gesture-recognizer';
import { trackGestures } from '@platform/components/gestures/motion-tracker';
import { sideBarWidth } from '@platform/core/constants';
import { OxExpansion, OxPosition } from '@platform/core/enums/shell-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import { dataLayer } from '@platform/data/data-layer';
import { OxMenuBarService } from '../menu-bar/menu-bar-service';
import type { OxBasePanel } from './base-panel';
import { OX_PANEL_HOST } from './sidebar-model';
import type { OxLoadedPanel, OxPanelHost, OxSidebarModel } from './sidebar-model';
import { OxSidebarService } from './sidebar-service';
import { OxSidebarWidth } from './sidebar-width';

/** How long after an opening or closing the panel is told, in milliseconds: it has its place then. */
const settlingTime = 200;

/** The swipes that close a side bar on a phone, by its position. */
const closingSwipes: Record<string, OxPosition> = {
  swipeleft: OxPosition.Left,
  swiperight: OxPosition.Right,
  swipedown: OxPosition.BottomRight,
};

/**
 * Slides in from an edge of the screen with one panel at a time. It creates the panel from its class,
 * keeps it for the next opening, and tells it when it opens and closes.
 */
@Component({
  selector: 'ox-sidebar',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './sidebar.html',
  styleUrl: './sidebar.scss',
  providers: [{ provide: OX_PANEL_HOST, useExisting: forwardRef(() => OxSidebar) }],
})
export class OxSidebar
  extends OxBaseComponent<OxSidebarModel>
  implements OxPanelHost, OnInit, AfterViewInit, OnDestroy
{
  @ViewChild('panelOutlet', { read: ViewContainerRef, static: true })
  private readonly panelOutlet!: ViewContainerRef;

  readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  /** The panel on show. */
  panelInstance?: OxBasePanel;
  protected readonly strings = menuBarStrings;
  private readonly menuBar = inject(OxMenuBarService).menuBar;
  private readonly sidebarService = inject(OxSidebarService);
  private readonly widths = inject(OxSidebarWidth);
  private readonly expansion = new BehaviorSubject(false);
  readonly expansionChanges = this.expansion.asObservable();
  private isClosing = false;
  private isPanelActive = false;
  private shownView?: ViewRef;
  private settling?: ReturnType<typeof setTimeout>;

  override getDefaultModel(): Partial<OxSidebarModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxSidebar',
      configKey: 'ox-sidebar',
      width: `${sideBarWidth}px`,
      position: OxPosition.Left,
      expansion: OxExpansion.Collapsed,
      allowResizing: true,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.initializeModel();
    this.sidebarService.add(this);
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.loadComponent();
    this.listenToGestures();
    this.observeSize();
  }

  override ngOnDestroy(): void {
    clearTimeout(this.settling);
    this.expansion.next(false);
    this.expansion.complete();
    // It may still slide out of sight, out of reach for fingers and keys.
    this.elementReference.nativeElement.inert = true;
    super.ngOnDestroy();
    this.sidebarService.remove(this);
  }

  override initializeModel(): void {
    if (this.isMobile) {
      this.model.allowResizing = false;
    }
  }

  override setModel(model: OxSidebarModel): void {
    const former = this.model;
    super.setModel(model);
    // The owner of the former record opens it again one day.
    if (former !== model) {
      former.expansion = OxExpansion.Collapsed;
    }
  }

  get isExpanded(): boolean {
    return this.model.expansion === OxExpansion.Expanded;
  }

  /**
   * Whether the side bar stands beside the content instead of over it. The menu bar has one pin for
   * all its side bars.
   */
  get isPinned(): boolean {
    return !!(this.model.menuBarPinning ? this.menuBar.pinned : this.model.pinned);
  }

  protected get mayPin(): boolean {
    return !!(this.model.menuBarPinning ? this.menuBar.allowPinning : this.model.allowPinning);
  }

  protected get pinIcon(): string {
    const closeIcon =
      this.model.position === OxPosition.Right ? 'mdi-chevron-double-right' : 'mdi-close';
    return this.isPinned ? closeIcon : 'mdi-pin';
  }

  get calculatedWidth(): string {
    return getLayoutValue(this.model.width);
  }

  // The panel

  /** Shows the panel that the record describes; it stays closed until it is expanded. */
  showPanel(model: OxSidebarModel): OxLoadedPanel {
    if (model !== this.model) {
      this.model = model;
    }
    return this.loadComponent();
  }

  /** Brings the model's panel into the side bar, creating it unless it is kept from before. */
  loadComponent(): OxLoadedPanel {
    const { model } = this;
    if (!model.component) {
      return { viewRef: model.viewRef, componentRef: model.componentRef, firstLoad: true };
    }
    const firstLoad = !model.viewRef || model.viewRef.destroyed;
    const isShown = !firstLoad && this.panelInstance === model.componentRef?.instance;
    if (!isShown) {
      this.putPanelAway();
    }
    if (firstLoad) {
      this.createComponent();
    } else if (!isShown) {
      this.bringPanelBack();
    }
    this.panelInstance = model.componentRef!.instance as OxBasePanel;
    this.shownView = model.viewRef;
    model.componentModel?.onPanelComponentLoaded?.(firstLoad);
    if (firstLoad) {
      if (model.componentModel) {
        this.panelInstance.model = model.componentModel;
      }
      model.width = this.widths.getInitial(this);
      this.sidebarService.notifyPanelChange();
    }
    return { viewRef: model.viewRef, componentRef: model.componentRef, firstLoad };
  }

  private createComponent(): void {
    const { model } = this;
    model.componentRef = this.panelOutlet.createComponent(model.component!);
    model.viewRef = model.componentRef.hostView;
    model.onLoad?.();
  }

  private putPanelAway(): void {
    const { panelInstance } = this;
    if (!panelInstance) {
      return;
    }
    this.deactivatePanel();
    if (panelInstance.model.shouldDestroyOnClose) {
      this.shownView!.destroy();
    } else if (panelInstance.model.stayInDOM) {
      panelInstance.model.hidden = true;
    } else {
      this.panelOutlet.detach(this.panelOutlet.indexOf(this.shownView!));
    }
    this.panelInstance = undefined;
  }

  private bringPanelBack(): void {
    const { viewRef, componentRef } = this.model;
    const panelModel = (componentRef!.instance as OxBasePanel).model;
    if (panelModel.stayInDOM) {
      panelModel.hidden = false;
    } else {
      this.panelOutlet.insert(viewRef!);
    }
  }

  private deactivatePanel(): void {
    if (this.isPanelActive) {
      this.isPanelActive = false;
      this.panelInstance?.deactivate();
    }
  }

  /** Destroys the panel that a record keeps, on show or not; its next opening creates another. */
  destroyPanel(model = this.model): void {
    if (this.panelInstance === model.componentRef?.instance) {
      this.panelInstance = undefined;
    }
    model.componentRef?.destroy();
    model.componentRef = model.viewRef = undefined;
  }

  // Opening and closing

  setExpansion(expansion: OxExpansion): void {
    const { model } = this;
    if (expansion === (model.expansion ?? OxExpansion.Collapsed)) {
      return;
    }
    model.expansion = expansion;
    this.expansion.next(this.isExpanded);
    this.sidebarService.coverView();
    if (this.isExpanded) {
      this.isClosing = false;
      model.width = this.widths.getInitial(this);
      this.oxEventHandler('oxOnExpand', model);
      this.sidebarService.announceOpened(this);
      this.afterSettling(() => {
        this.isPanelActive = true;
        this.panelInstance?.activate();
      });
    } else {
      this.isClosing = true;
      this.waitForEarlierActions((isRefused) => this.endClosing(isRefused));
    }
  }

  /** A closing waits for what the user did before; its look doesn't. */
  private waitForEarlierActions(action: (isRefused: boolean) => void): void {
    if (dataLayer.model) {
      const data = { objectId: this.objectId };
      dataLayer.model.runUIChangeEvent({ eventType: OxEvents.SidebarClosed, data }, action);
    } else {
      action(false);
    }
  }

  private endClosing(isRefused: boolean): void {
    if (!this.isClosing) {
      return;
    }
    if (isRefused && !this.ngDestroyCompleted) {
      this.isClosing = false;
      this.model.expansion = OxExpansion.Expanded;
      this.expansion.next(true);
      this.sidebarService.coverView();
      return;
    }
    this.finishClosing();
    this.sidebarService.announceClosed(this);
  }

  /** Ends a closing that still waits for its turn. */
  finishClosing(): void {
    if (!this.isClosing) {
      return;
    }
    this.isClosing = false;
    this.oxEventHandler('oxOnCollapse', this.model);
    if (!this.ngDestroyCompleted) {
      this.afterSettling(() => {
        this.deactivatePanel();
        if (this.panelInstance?.model.shouldDestroyOnClose && !this.isExpanded) {
          this.destroyPanel();
        }
      });
    }
  }

  private afterSettling(action: () => void): void {
    clearTimeout(this.settling);
    this.settling = setTimeout(action, settlingTime);
  }

  /** Pins the side bar at the user's wish: it stays open beside the content. */
  pinSidebar(): void {
    if (this.model.menuBarPinning) {
      this.menuBar.pinned = true;
    }
    this.model.pinned = true;
    this.oxComponentShared.oxEvents.broadcast(OxEvents.SidebarPinned, true);
    this.panelInstance?.onPinnedChanged(true);
    this.sidebarService.coverView();
  }

  /** Closes the side bar and takes its pin away. */
  collapseSidebar(): void {
    const { model } = this;
    const wasPinned = model.pinned;
    this.setExpansion(OxExpansion.Collapsed);
    if (model.menuBarPinning) {
      this.menuBar.pinned = false;
      this.oxComponentShared.oxEvents.broadcast(OxEvents.SidebarPinned, false);
    }
    if (wasPinned) {
      this.panelInstance?.onPinnedChanged(false);
    }
    model.pinned = false;
  }

  // Width

  /** The width that the user gave the panel; nothing when he left it as it was. */
  get storedWidth(): number | string | undefined {
    return this.widths.getStored(this);
  }

  protected startResizing(press: PointerEvent): void {
    const { model } = this;
    const direction = model.position === OxPosition.Left ? 1 : -1;
    const element = this.oxComponentTopElement!.nativeElement;
    const startWidth = element.offsetWidth;
    const least = this.widths.getLeast(this);
    followPointer(
      press,
      this.oxComponentShared.zone,
      ({ clientX }) => {
        const width = startWidth + direction * (clientX - press.clientX);
        model.width = Math.max(width, least);
        element.style.width = `${model.width}px`;
      },
      () => this.widths.save(this),
    );
  }

  private observeSize(): void {
    const broadcaster = createSizeBroadcaster(
      OxEvents.OxSideBarSizeChanged,
      this.oxComponentShared,
    );
    broadcaster?.observe(this.oxComponentTopElement!.nativeElement);
    this.subs.sink = () => broadcaster?.disconnect();
  }

  // Gestures

  private listenToGestures(): void {
    const element = this.oxComponentTopElement!.nativeElement;
    this.subs.sink = trackGestures(element, this.oxComponentShared, (event) =>
      this.answerGesture(event),
    );
  }

  /** Closes the side bar of a phone on a swipe to its edge; elsewhere such swipes mean nothing. */
  private answerGesture({ type, target }: OxGestureEvent): boolean {
    const closedPosition = closingSwipes[type];
    const isForPanel = closedPosition === this.model.position && !usesSwipes(target as Element);
    if (this.isMobile && isForPanel) {
      this.dismiss();
    }
    return this.isMobile || !closedPosition;
  }

  private dismiss(): void {
    if (this.model.onDismiss) {
      this.model.onDismiss();
    } else {
      this.setExpansion(OxExpansion.Collapsed);
    }
  }
}

/** Whether a swipe there moves a text cursor or scrolls wide content. */
function usesSwipes(element: Element | null): boolean {
  if (!element || element.classList.contains('ox-sidebar')) {
    return false;
  }
  const isWide = element.scrollWidth > element.clientWidth;
  return (
    element.matches('input, textarea') ||
    (isWide && /auto|scroll/.test(getComputedStyle(element).overflowX)) ||
    usesSwipes(element.parentElement)
  );
}
