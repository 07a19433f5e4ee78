import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  QueryList,
  ViewChildren,
  inject,
} from '@angular/core';
import type { AnimationCallbackEvent, DoCheck, OnInit, Type } from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type { OxComponentModel } from '@platform/components/base/component-model';
import { getLayoutValue } from '@platform/components/base/layout-value';
import type { OxDialogRef } from '@platform/core/dialogs/dialog-ref';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxExpansion, OxPosition } from '@platform/core/enums/shell-enums';
import type { OxRenderMode } from '@platform/core/enums/shell-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxShellService } from '../shell-service';
import { OxSidebar } from '../side-bar/sidebar';
import type { OxSidebarModel } from '../side-bar/sidebar-model';
import { OxViewLockService } from '../view/view-lock-service';
import { OxViewService } from '../view/view-service';
import { calculateMax, startingWidth } from './panel-width';
import { showActivityPanel } from './show-activity-panel';
import { OxSlidingPanelActivity } from './sliding-panel-activity';
import type { OxSlidingPanelModel, OxSlidingPanelRequest } from './sliding-panel-model';

/** A panel of the stack. */
interface Entry {
  model: OxSlidingPanelModel;
  component: Type<unknown>;
  /** What had the focus before the panel opened. */
  focusedBefore: Element | null;
  /** The dialog from which the panel was opened, if that lets panels lie above it. */
  dialog?: OxDialogRef;
}

interface OxSlidingPanelStackModel extends OxComponentModel {
  /** The side bars of the panels, the lowest first. */
  sidebarComponent?: OxSidebar[];
  firstSidebarComponent?: OxSidebar;
}

/**
 * The stack of panels that slide in from the right over the screen: dialogs, pickers, messages. Each
 * has a side bar of its own; only the top one can be used, and Escape or a click beside it closes it.
 */
@Component({
  selector: 'ox-sliding-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxSidebar],
  template: `
    <div
      #oxComponentTopElement
      class="ox-component-top-element ox-sliding-panel"
      [class.ox-sliding-panel-mobile]="isMobile"
      [class.ox-above-dialog]="isAboveDialog"
    >
      <!-- The second click of a double one belongs to what opened the panel. -->
      <button
        type="button"
        class="ox-sliding-panel-overlay"
        tabindex="-1"
        aria-hidden="true"
        [hidden]="!isOverlayShown"
        (click)="$event.detail > 1 || collapseOnClick()"
      ></button>
      @for (entry of entries; track entry.model) {
        <ox-sidebar (animate.leave)="slideOut($event)" />
      }
    </div>
  `,
  styles: `
    .ox-above-dialog {
      --ox-layer-panel: calc(var(--ox-layer-dialog) + 50);
    }

    .ox-sliding-panel-overlay {
      position: fixed;
      inset: 0;
      z-index: calc(var(--ox-layer-panel) - 1);
      width: 100%;
      border: 0;
      background: var(--ox-color-backdrop);
      transition:
        opacity var(--ox-motion),
        visibility var(--ox-motion);
    }

    /* The second of two quick presses must not reach what the panel had covered. */
    .ox-sliding-panel-overlay[hidden] {
      display: block;
      opacity: 0;
      visibility: hidden;
      transition:
        opacity var(--ox-motion),
        visibility 0s var(--ox-double-press);
    }
  `,
  host: { '(document:keydown.escape)': 'answerEscape($event)' },
})
export class OxSlidingPanel
  extends OxBaseComponent<OxSlidingPanelStackModel>
  implements OnInit, DoCheck
{
  static readonly calculateMax = calculateMax;

  @ViewChildren(OxSidebar) private readonly sidebars!: QueryList<OxSidebar>;
  protected entries: Entry[] = [];
  protected isOverlayShown = false;
  /** The widest panel's width in pixels; 0 or no number while none is known. */
  max?: number;
  protected readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly activity = inject(OxSlidingPanelActivity);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly dialogs = inject(OxDialogService);
  private readonly shellService = inject(OxShellService);
  private readonly viewLocks = inject(OxViewLockService);
  private readonly viewService = inject(OxViewService);

  override getDefaultModel(): Partial<OxSlidingPanelStackModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxSlidingPanel',
      configKey: 'ox-sliding-panel',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.subs.sink = this.oxComponentShared.oxEvents
      .on(OxEvents.OxEscapeKeyDown)
      .subscribe(() => this.collapseOnClick());
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    this.isOverlayShown = this.showOverlay;
  }

  /** The panels' models, the top one last. */
  get list(): OxSlidingPanelModel[] {
    return this.entries.map(({ model }) => model);
  }

  /** The lowest panel's side bar. */
  get sidebar(): OxSidebar | undefined {
    return this.sidebars?.first;
  }

  /** Whether a panel is open. */
  hasSlidingPanel(): boolean {
    return this.sidebars?.some(({ isExpanded }) => isExpanded) ?? false;
  }

  /** Whether an open panel lies over the screen. */
  get showOverlay(): boolean {
    return this.sidebars?.some(({ isExpanded, isPinned }) => isExpanded && !isPinned) ?? false;
  }

  // Showing

  /** Shows a panel, or several, in place of the present ones; those that survive stay on top. */
  show(
    component: Type<unknown>,
    models: OxSlidingPanelModel | OxSlidingPanelModel[],
    mode?: OxRenderMode,
    pinned?: boolean,
    allowPinning?: boolean,
  ): void {
    const kept = this.entries.filter(({ model }) => !isPassing(model));
    this.place(kept, component, [models].flat(), { mode, pinned, allowPinning });
  }

  /** Shows a panel on top. Panels that were only closed leave first, unless they are given again. */
  push(component: Type<unknown>, models: OxSlidingPanelModel | OxSlidingPanelModel[]): void {
    const wanted = [models].flat();
    const sidebars = this.sidebars.toArray();
    const kept = this.entries.filter(
      ({ model }, index) => sidebars[index].isExpanded || wanted.includes(model),
    );
    this.place(kept, component, wanted, {});
  }

  private place(
    kept: Entry[],
    component: Type<unknown>,
    wanted: OxSlidingPanelModel[],
    options: Pick<OxSidebarModel, 'mode' | 'pinned' | 'allowPinning'>,
  ): void {
    const others = kept.filter(({ model }) => !wanted.includes(model));
    const focusedBefore = this.findFocusedBefore(others);
    const top = this.dialogs.previous();
    const dialog = top?.options.overlappable ? top : undefined;
    const models = [...kept.map(({ model }) => model), ...wanted];
    // A model that is in the stack already keeps its side bar, and its panel what was typed there.
    this.entries = Array.from(new Set([...models.filter(isPassing), ...models]), (model) => {
      const entry = this.entries.find((known) => known.model === model);
      return entry && others.includes(entry)
        ? entry
        : Object.assign(entry ?? { model, component }, { focusedBefore, dialog });
    });
    this.rebuild();
    this.max = this.calculateMaxNow();
    this.entries.forEach((entry, index) =>
      this.openSidebar(
        this.sidebars.get(index)!,
        entry,
        wanted.includes(entry.model) ? options : {},
      ),
    );
    this.enableTop();
    this.markOverlappedDialog();
  }

  /** What has the focus now, or had it before the panel that is replaced. */
  private findFocusedBefore(kept: readonly Entry[]): Element | null {
    const { activeElement } = document;
    const index = this.sidebars
      .toArray()
      .findIndex(({ elementReference }) => elementReference.nativeElement.contains(activeElement));
    const entry = this.entries[index];
    return entry && !kept.includes(entry) ? entry.focusedBefore : activeElement;
  }

  private openSidebar(sidebar: OxSidebar, entry: Entry, options: Partial<OxSidebarModel>): void {
    const { component, model } = entry;
    let sidebarModel: OxSidebarModel = sidebar.model;
    if (sidebarModel.componentModel !== model) {
      const isTop = entry === this.entries.at(-1);
      sidebarModel = {
        component,
        componentModel: model,
        position: OxPosition.Right,
        width: startingWidth(model, isTop, this.max, this.isMobile),
        onDismiss: () => this.collapseOnClick(),
      };
      if (Number(model.width) >= window.innerWidth) {
        model.width = this.max || window.innerWidth;
      }
    }
    Object.assign(sidebarModel, options, {
      storageKey: model.id || model.storageKey,
      statusValue: model.status,
    });
    sidebar.showPanel(sidebarModel);
    sidebar.setExpansion(OxExpansion.Expanded);
  }

  /** Brings the page up to date at once, so that every panel has its side bar. */
  private rebuild(): void {
    this.changeDetector.detectChanges();
    const sidebars = this.sidebars.toArray();
    const [first] = sidebars;
    this.model.sidebarComponent = sidebars;
    this.model.firstSidebarComponent = first;
    this.shellService.shell.firstSidebarComponent = first;
  }

  private calculateMaxNow(): number {
    const { log } = this;
    return calculateMax(this.max, this.list, window.innerWidth, log, this.isMobile);
  }

  private get log() {
    return this.oxComponentShared.oxLog;
  }

  /** Whether the panels lie above the dialog from which the top one was opened. */
  protected get isAboveDialog(): boolean {
    return !!this.dialogs.previous()?.isOverlapped;
  }

  private markOverlappedDialog(): void {
    const overlapped = this.hasSlidingPanel() ? this.entries.at(-1)?.dialog : undefined;
    for (const dialog of this.dialogs.dialogStack) {
      dialog.isOverlapped = dialog === overlapped;
    }
  }

  private enableTop(): void {
    this.sidebars.forEach((sidebar, index) => (sidebar.disabled = index < this.entries.length - 1));
  }

  // Closing

  /** Takes panels away: all, the last one or the given one, which alone may be one that survives. */
  pop(target: 'all' | 'last' | OxSlidingPanelModel): void {
    const last = this.list.filter(isPassing).at(-1);
    this.remove((model) =>
      target === 'all' ? isPassing(model) : model === (target === 'last' ? last : target),
    );
  }

  /** Takes away the panels of the screen that is left; pinned ones stay beside the next. */
  popForNextScreen(): void {
    this.remove((model, { isPinned }) => isPassing(model) && !isPinned);
  }

  private remove(isLeaving: (model: OxSlidingPanelModel, sidebar: OxSidebar) => boolean): void {
    const sidebars = this.sidebars.toArray();
    const leaving = this.entries.filter(({ model }, index) => isLeaving(model, sidebars[index]));
    this.sidebars.forEach((sidebar, index) => {
      if (leaving.includes(this.entries[index])) {
        sidebar.setExpansion(OxExpansion.Collapsed);
      }
    });
    const hadFocus = this.holdsFocus;
    this.entries = this.entries.filter((entry) => !leaving.includes(entry));
    this.rebuild();
    if (this.entries.length === 0) {
      this.max = 0;
    } else {
      this.max = this.calculateMaxNow();
      this.sidebars.forEach((sidebar, index) => {
        const isTop = index === this.entries.length - 1;
        const width = (isTop && this.max) || this.entries[index].model.width || 500;
        sidebar.model.width = sidebar.storedWidth ?? getLayoutValue(width);
      });
      this.enableTop();
    }
    this.markOverlappedDialog();
    if (hadFocus) {
      // What takes the focus is out of reach until the page has followed.
      this.changeDetector.detectChanges();
      this.returnFocus(leaving[0]?.focusedBefore);
    }
  }

  /** Opens the panels again that were closed but not taken away. */
  open(): void {
    this.sidebars.forEach((sidebar) => {
      // Some panels were destroyed when they closed.
      sidebar.loadComponent();
      sidebar.setExpansion(OxExpansion.Expanded);
    });
  }

  /** Lets a panel that was taken away slide out of sight before it leaves the page. */
  protected slideOut({ target, animationComplete }: AnimationCallbackEvent): void {
    const sidebar = target.firstElementChild as HTMLElement;
    sidebar.classList.add('ox-sidebar-leaving');
    sidebar.addEventListener('animationend', animationComplete, { once: true });
  }

  /** Closes all panels but those that survive, or that of a request; they stay in the stack. */
  collapse(request?: OxSlidingPanelRequest): void {
    const hadFocus = this.holdsFocus;
    this.sidebars.forEach((sidebar, index) => {
      const { model } = this.entries[index];
      if (request ? model === request.model : isPassing(model)) {
        sidebar.setExpansion(OxExpansion.Collapsed);
      }
    });
    this.markOverlappedDialog();
    if (hadFocus && !this.hasSlidingPanel()) {
      this.returnFocus(this.entries[0]?.focusedBefore);
    }
  }

  toggle(): void {
    if (this.sidebar?.isExpanded) {
      this.collapse();
    } else {
      this.open();
    }
  }

  /**
   * Closes the top panel on Escape, a click beside it or a swipe, as far as the panel lets itself be
   * closed so. One that is locked by running work stays.
   */
  collapseOnClick(): void {
    const model = this.entries.at(-1)?.model;
    if (
      !model ||
      !this.hasSlidingPanel() ||
      this.viewLocks.isViewLockingInProgress() ||
      model.collapseOnOutsideClick?.(model) === false
    ) {
      return;
    }
    if (model.onCancelHandler) {
      model.onCancelHandler();
    } else if (this.entries.length > 1) {
      this.pop(model);
    } else {
      this.collapse();
    }
  }

  /** Closes the top panel for the way back; answers whether one lies over the screen. */
  dismissTop(): boolean {
    const isOpen = this.showOverlay;
    if (isOpen && !this.viewLocks.isViewLockingInProgress()) {
      // The icon also closes panels that a stray click or Escape must not close.
      const { pressCloseIcon } = this.sidebars.last.model;
      if (!pressCloseIcon?.()) {
        this.collapseOnClick();
      }
    }
    return isOpen;
  }

  /**
   * Closes the top panel, by way of the view service, whose event leads to `collapseOnClick`. Dialogs
   * lie above the panels and have the key first.
   */
  protected answerEscape(event: Event): void {
    if (!event.defaultPrevented && this.hasSlidingPanel() && this.hasKeys) {
      event.preventDefault();
      this.viewService.escape();
    }
  }

  /** Dialogs lie above the panels, unless the top panel was opened from one. */
  private get hasKeys(): boolean {
    return !this.dialogs.previous() || this.isAboveDialog;
  }

  /** Whether a panel has the focus, or, after a click beside it, nothing in particular. */
  private get holdsFocus(): boolean {
    const element = this.oxComponentTopElement!.nativeElement;
    const { activeElement } = document;
    return !activeElement || element.contains(activeElement) || activeElement.contains(element);
  }

  private returnFocus(element: Element | null | undefined): void {
    if (element instanceof HTMLElement && element.isConnected) {
      element.focus();
    }
  }

  /** Shows a panel whose component and model the handlers of an activity supply. */
  renderSlidePanel(request: OxSlidingPanelRequest): void {
    this.subs.sink = showActivityPanel(this, this.activity, request);
  }
}

/** Whether others than its owner may take the panel away. */
function isPassing({ survives }: OxSlidingPanelModel): boolean {
  return !survives;
}
