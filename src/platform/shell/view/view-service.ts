import { Inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { OxBaseComponent } from '@platform/components/base/base-component';
import { OxOrientation } from '@platform/core/enums/control-enums';
import { OxPlatformKind } from '@platform/core/enums/object-enums';
import { OxKeyCode } from '@platform/core/enums/shell-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OX_HOT_KEY_PORT } from '@platform/core/ports/hot-key-port';
import type { OxHotKeyPort } from '@platform/core/ports/hot-key-port';
import type { OxProgressBarPort } from '@platform/core/ports/progress-bar-port';
import type { OxViewServicePort } from '@platform/core/ports/view-service-port';
import type { OxActionItem, OxActionsModel } from '../actions/action-items';
import { OxTemplateTools } from '../actions/template-tools';
import { OxShellService } from '../shell-service';
import {
  findFirstTabStop,
  getFocusableElement,
  hasFocusInReach,
  isFocusable,
  searchFocus,
} from './focus-search';
import type { OxViewModel } from './view-model';

interface OxViewServiceModel extends OxModel {
  /** The model of the view on show; unset while there is none. */
  view?: OxViewModel;
}

/** A key press, as the browser or a control reports it. */
interface KeyPress {
  keyCode?: number;
  /** The id of the control that was pressed, when the control tells it. */
  id?: string;
}

/** Knows the screen on show: its actions, its context menu and who gets its focus. */
@Injectable({ providedIn: 'root' })
export class OxViewService
  extends OxServiceBase<OxViewServiceModel>
  implements OxViewServicePort, OxProgressBarPort
{
  /** The view service in use. */
  static current?: OxViewService;

  readonly platform = OxPlatformKind.custom;
  /** Whether work runs that the page shows; its last value comes at once. */
  readonly showProgressBarFlag = new BehaviorSubject(false);
  isDesignMode = false;
  readonly isFocusable = isFocusable;
  readonly getFocusableElement = getFocusableElement;
  private footerButtons: Element[] = [];

  constructor(
    sharedService: OxSharedService,
    private readonly features: OxFeatureDetectionService,
    private readonly shellService: OxShellService,
    private readonly templateTools: OxTemplateTools,
    @Inject(OX_HOT_KEY_PORT) private readonly hotKeys: OxHotKeyPort,
  ) {
    super(sharedService);
    OxViewService.current = this;
    sharedService.oxEventSvc
      .on(OxEvents.OxViewInitialized)
      .subscribe(() => this.indexViewComponents());
  }

  override getDefaultModel(): OxViewServiceModel {
    return {
      view: {},
      objectName: 'OxViewService',
      configKey: `ox.${OxPlatformKind.custom}.view`,
    };
  }

  private get view(): OxViewModel | undefined {
    return this.model.view;
  }

  // Progress and design mode

  showProgressBar(isShown = true): void {
    if (this.view) {
      this.view.showProgressBar = isShown;
    }
    this.showProgressBarFlag.next(isShown);
  }

  getProgressBar(): boolean {
    return this.view?.showProgressBar ?? false;
  }

  /** Shows every component as it is edited in a designer, or as it is used. */
  setDesignMode(isOn = true): void {
    this.isDesignMode = isOn;
    for (const component of this.sharedService.oxObjectManagerSvc.components) {
      (component as OxBaseComponent).model.isDesignMode = isOn;
    }
  }

  // Focus

  /** Switches the layout for page navigation. */
  enableNavigation(enable = false): void {
    if (this.view) {
      this.view.enableNavigation = enable;
    }
    this.indexViewComponents();
  }

  navigationEnabled(): boolean | undefined {
    return this.view?.enableNavigation;
  }

  /** Brings the focus to the start of the view, then to the control that wants it. */
  indexViewComponents(focusFirst = true): void {
    const element = this.view?.componentElementRef?.nativeElement;
    if (element && this.view?.autoTabIndex && focusFirst) {
      this.setFocusTo(findFirstTabStop(element));
    }
    this.setFocus();
  }

  /** Focuses the control that wants it: under the element, in the open panel or in the view. */
  setFocus(root?: Element): void {
    this.footerButtons = [];
    const { view } = this;
    const isInPanel = this.shellService.isSlidingPanelExtended;
    const searchRoot = root ?? (isInPanel ? document : view?.componentElementRef?.nativeElement);
    if (view && searchRoot) {
      const { target, footerButtons } = searchFocus(searchRoot, isInPanel);
      this.footerButtons = footerButtons;
      this.setFocusTo(target);
    }
  }

  /** Focuses the component that holds the element, and clicks it if asked for. */
  setFocusToElementComponent(element: HTMLElement, click = false): void {
    const component = this.sharedService.oxObjectManagerSvc.findClosestComponent(element) as
      OxBaseComponent | undefined;
    if (!component) {
      element.focus();
      return;
    }
    const { model } = component;
    if (model.preventAutoFocus) {
      return;
    }
    component.setFocus(true);
    // A component of several controls, such as the actions in the header, gives it to none of them. On
    // phones nobody goes on by keys, and a frame around the first button would puzzle.
    const isTaken = component.elementReference.nativeElement.contains(document.activeElement);
    if (!isTaken && !this.features.browserIsMobile()) {
      element.focus({ preventScroll: true });
    }
    if (click) {
      model.oxOnClick?.({ eventId: 'oxOnClick', event: model, model });
    }
  }

  private setFocusTo(element: HTMLElement | undefined): void {
    if (element) {
      this.setFocusToElementComponent(element);
    }
  }

  // Keys in slide-out panels

  /**
   * Acts on Enter and Escape while a slide-out panel is open. Escape presses of the browser are left
   * to the panels, which hear them after open popups and dialogs had their turn.
   */
  executeActionOnKeyDown(event: unknown, _eventId?: string): void {
    const { keyCode, id } = (event ?? {}) as KeyPress;
    if (!this.shellService.isSlidingPanelExtended) {
      return;
    }
    if (keyCode === OxKeyCode.Enter) {
      this.executePrimaryButtonAction(id);
    } else if (keyCode === OxKeyCode.Esc && !(event instanceof Event)) {
      this.escape();
    }
  }

  /** Closes the top slide-out panel as the Escape key does: the stack of panels hears the event. */
  escape(): void {
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxEscapeKeyDown);
    // The stack gives the focus back to what had it before the panel, if that is still there.
    if (this.shellService.isSlidingPanelExtended && !hasFocusInReach()) {
      this.setFocus();
    }
  }

  /** Presses the footer button with this id. */
  executePrimaryButtonAction(id: string | undefined): void {
    const button = id && this.footerButtons.find((element) => element.id === id);
    if (button) {
      this.setFocusToElementComponent(button as HTMLElement, true);
    }
  }

  // Actions and context menu

  /** Installs the actions of the screen: shortcuts, context menu and phone bar follow. */
  setActionsModel(actions: OxActionsModel | undefined, hideDefaultActions?: boolean): void {
    const { view } = this;
    this.hotKeys.cleanActionHotkeys();
    if (!view) {
      return;
    }
    if (actions) {
      actions.data = this.templateTools.takeFrom(actions.data);
    }
    view.actions = actions;
    view.onSetActionsModel?.(actions);
    this.hotKeys.loadActions(actions?.data, view.title, hideDefaultActions);
    this.setContextMenuModel(actions);
    this.shellService.setActionData(actions?.data ?? []);
  }

  getActionsModel(): OxActionsModel | undefined {
    return this.view?.actions;
  }

  setContextMenuModel(actions: OxActionsModel | undefined): void {
    const { view } = this;
    if (view) {
      view.contextMenu = {
        items: (actions?.data ?? []).map((action) => ({
          id: action.id,
          sysType: action.sysType,
          text: action.caption,
          icon: action.icon,
          disabled: action.disabled,
          oxBinding: action.oxBinding,
          showInDataTree: action.showInDataTree,
          divider: action.divider,
          sequence: action.sequence,
          onAction: (model, item) => action.onAction?.(model, item),
        })),
      };
      view.onSetContextMenuModel?.(actions);
    }
  }

  /** Forgets the template tools, so that those of the next actions count. */
  resetSysTypeToolOverriding(): void {
    this.templateTools.clear();
  }

  getActionItem(id: string): OxActionItem | undefined {
    return this.view?.actions?.data?.find((item) => item.id === id);
  }

  getActionItemIndex(id: string): number {
    return this.view?.actions?.data?.findIndex((item) => item.id === id) ?? -1;
  }

  removeActionItem(id: string): void {
    const index = this.getActionItemIndex(id);
    if (index >= 0) {
      this.view!.actions!.data!.splice(index, 1);
    }
  }

  /** Inserts an action, without an index at the front. */
  insertActionItem(
    item: OxActionItem | undefined,
    index?: number,
    iconOrientation = OxOrientation.Horizontal,
  ): void {
    const { view } = this;
    if (!item || !view) {
      return;
    }
    const actions = (view.actions ??= { iconOrientation });
    (actions.data ??= []).splice(Math.max(index ?? 0, 0), 0, item);
    if (this.features.browserIsMobile()) {
      this.shellService.setActionData(actions.data);
    }
  }
}
