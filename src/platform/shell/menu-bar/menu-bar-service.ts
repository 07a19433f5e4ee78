import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxExpansion, OxPosition } from '@platform/core/enums/shell-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OxLogService } from '@platform/core/log/log-service';
import { OxNewVersion } from '@platform/core/new-version';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import { oxStrKey } from '@platform/core/utils/text';
import { OxSessionScope } from '@platform/session/session-scope';
import type { OxSidebar } from '../side-bar/sidebar';
import type { OxSidebarModel } from '../side-bar/sidebar-model';
import { createDefaultMenuBar } from './default-menu-bar';
import type { OxMenuBarGroup, OxMenuBarItem, OxMenuBarModel } from './menu-bar-item';

interface OxMenuBarServiceModel extends OxModel {
  menuBar: OxMenuBarModel;
}

/** Owns the items of the menu bar and opens what stands behind them. */
@Injectable({ providedIn: 'root' })
export class OxMenuBarService extends OxServiceBase<OxMenuBarServiceModel> {
  readonly strings = menuBarStrings;
  private readonly activeItem = new Subject<OxMenuBarItem>();
  /** Emits each item that has been activated. */
  readonly activeItemObservable = this.activeItem.asObservable();
  /** The item whose panel is to open; another one may be asked for while it loads. */
  private wantedItem?: OxMenuBarItem;
  private focusedBefore: Element | null = null;

  constructor(
    sharedService: OxSharedService,
    private readonly router: Router,
    private readonly dialogs: OxDialogService,
    private readonly localization: OxLocalizationService,
    private readonly log: OxLogService,
    private readonly newVersion: OxNewVersion,
    private readonly features: OxFeatureDetectionService,
    sessionScope: OxSessionScope,
  ) {
    super(sharedService);
    sessionScope.onUserChange(() => this.destroyPanels());
    sharedService.oxEventSvc
      .on<boolean>(OxEvents.OxNotificationPanelStatus)
      .subscribe((isShown) => this.setNotificationStatus(isShown));
    sharedService.oxEventSvc
      .on<OxSidebarModel>(OxEvents.SidebarClosed)
      .subscribe((sidebar) => this.deactivateItem(sidebar));
  }

  override getDefaultModel(): OxMenuBarServiceModel {
    return {
      objectName: 'OxMenuBarService',
      configKey: 'ox.menubar',
      menuBar: createDefaultMenuBar(),
    };
  }

  /** Whether the menu bar is a phone bar. */
  get isMobile(): boolean {
    return this.features.browserIsMobile();
  }

  get menuBar(): OxMenuBarModel {
    return this.model.menuBar;
  }

  get home(): OxMenuBarItem {
    return this.menuBar.primary['home'];
  }

  get search(): OxMenuBarItem {
    return this.menuBar.primary['search'];
  }

  get menu(): OxMenuBarItem {
    return this.menuBar.primary['menu'];
  }

  get add(): OxMenuBarItem {
    return this.menuBar.primary['add'];
  }

  get videos(): OxMenuBarItem {
    return this.menuBar.primary['videos'];
  }

  get charts(): OxMenuBarItem {
    return this.menuBar.primary['charts'];
  }

  get monitor(): OxMenuBarItem {
    return this.menuBar.primary['monitor'];
  }

  get history(): OxMenuBarItem {
    return this.menuBar.primary['history'];
  }

  get notes(): OxMenuBarItem {
    return this.menuBar.primary['notes'];
  }

  get collaborate(): OxMenuBarItem {
    return this.menuBar.secondary['collaborate'];
  }

  get help(): OxMenuBarItem {
    return this.menuBar.secondary['help'];
  }

  get notifications(): OxMenuBarItem {
    return this.menuBar.secondary['notifications'];
  }

  get account(): OxMenuBarItem {
    return this.menuBar.secondary['account'];
  }

  private get sidebar(): OxSidebar | undefined {
    return this.menuBar.sidebarComponent;
  }

  // Activation

  /**
   * Opens the panel of an item or goes to its route. On a desktop the item whose panel is open closes
   * it again. A key names an item too, but never closes anything.
   */
  activateMenuBarItem(itemOrKey: OxMenuBarItem | string): void {
    const { menuBar } = this;
    if (typeof itemOrKey !== 'string' && this.isPanelOpen(itemOrKey)) {
      this.collapseSidebar();
      return;
    }
    const item =
      typeof itemOrKey === 'string'
        ? (menuBar.primary[itemOrKey] ?? menuBar.secondary[itemOrKey])
        : itemOrKey;
    if (!item || menuBar.disabled) {
      return;
    }
    if (menuBar.activeMenuBarItem) {
      menuBar.activeMenuBarItem.active = false;
    }
    menuBar.activeMenuBarItem = item;
    item.active = true;
    if (item.sidebar) {
      this.showPanel(item);
    } else if (item.route) {
      this.navigate(item.route);
    }
    this.activeItem.next(item);
  }

  private isPanelOpen({ label, sidebar }: OxMenuBarItem): boolean {
    return (
      !this.isMobile &&
      !!sidebar &&
      !!this.sidebar?.isExpanded &&
      label === this.menuBar.activeMenuBarItem?.label
    );
  }

  /** Leaves for a route and closes the side bar. */
  navigate(route: string | undefined): void {
    if (route) {
      void this.router.navigateByUrl(route);
    }
    this.collapseSidebar();
  }

  /** Opens the side bar with the item's panel, which is loaded when it is needed first. */
  showPanel(item: OxMenuBarItem): void {
    const { sidebar } = item;
    if (!sidebar?.component && !sidebar?.componentLoader) {
      return;
    }
    this.wantedItem = item;
    // A panel in place of another one gives the focus back to where it was before the first.
    if (!this.sidebar?.isExpanded) {
      this.focusedBefore = document.activeElement;
    }
    const show = () => {
      if (this.wantedItem === item) {
        this.wantedItem = undefined;
        this.loadComponent(item);
        this.expandSidebar();
      }
    };
    if (sidebar.component || !sidebar.componentLoader) {
      show();
      return;
    }
    sidebar.componentLoader().then(
      (component) => {
        sidebar.component ??= component;
        show();
      },
      (error: unknown) => {
        this.log.error(`The panel of the menu-bar item "${item.id}" could not be loaded.`, error);
        if (this.wantedItem === item) {
          this.wantedItem = undefined;
          item.active = false;
          const message = this.localization.getStringById(
            oxStrKey(menuBarStrings.$id, 'loadFailed'),
          );
          this.newVersion.report(error, () => this.dialogs.error(message));
        }
      },
    );
  }

  /** Brings the item's panel into the side bar. */
  loadComponent(item: OxMenuBarItem): void {
    const { sidebar } = this;
    if (!sidebar || !item.sidebar) {
      return;
    }
    const { componentRef, firstLoad } = sidebar.showPanel(item.sidebar);
    item.panel = sidebar.panelInstance;
    if (item.sidebar.position === OxPosition.Left && !this.isMobile) {
      // Its field is drawn in the next check of the page.
      setTimeout(() => focusPanel(componentRef?.location.nativeElement));
    }
    if (item.panel && (firstLoad || item.loadMenuBarItem)) {
      item.onLoad?.(item.panel.model);
    }
  }

  private deactivateItem(closed: OxSidebarModel): void {
    const { activeMenuBarItem } = this.menuBar;
    if (activeMenuBarItem?.sidebar !== closed) {
      return;
    }
    activeMenuBarItem.active = false;
    if (closed.componentRef?.location.nativeElement.contains(document.activeElement)) {
      this.returnFocus(activeMenuBarItem);
    }
  }

  /** Gives the focus of a closed panel back to what had it before, or else to the item's icon. */
  private returnFocus({ id }: OxMenuBarItem): void {
    const { focusedBefore } = this;
    const isThere = focusedBefore?.isConnected && focusedBefore !== document.body;
    const target = isThere ? focusedBefore : document.getElementById(id);
    (target as HTMLElement | null)?.focus();
  }

  /** Panels are kept for their next opening, with all that the user typed and saw there. */
  private destroyPanels(): void {
    const { primary, secondary } = this.menuBar;
    for (const item of [...Object.values(primary), ...Object.values(secondary)]) {
      if (item.sidebar) {
        this.sidebar?.destroyPanel(item.sidebar);
      }
      item.panel = undefined;
    }
  }

  // Items

  disableAllItems(): void {
    this.disableItems(this.menuBar.primary);
    this.disableItems(this.menuBar.secondary);
  }

  disableItems(group: Record<string, OxMenuBarItem>): void {
    Object.values(group).forEach((item) => (item.disabled = true));
  }

  /** Adds items under their labels; items from the same place on move up. */
  addCustomMenuItems(groupName: OxMenuBarGroup, items: readonly OxMenuBarItem[]): void {
    const group = this.menuBar[groupName];
    let isShifting = false;
    for (const item of items) {
      for (const other of Object.values(group)) {
        if (isShifting && item.index < other.index) {
          other.index++;
        }
        if (item.index === other.index) {
          other.index++;
          isShifting = true;
        }
      }
      group[item.label.toLowerCase()] = item;
    }
  }

  // Side bar

  expandSidebar(): void {
    this.sidebar?.setExpansion(OxExpansion.Expanded);
  }

  collapseSidebar(): void {
    const { sidebar, wantedItem } = this;
    if (wantedItem) {
      // Its panel is still loading, and won't open any more.
      wantedItem.active = false;
      this.wantedItem = undefined;
    }
    if (sidebar) {
      sidebar.model.pinned = false;
      sidebar.setExpansion(OxExpansion.Collapsed);
    }
  }

  /** Opens the side bar and keeps it open beside the content. */
  expandAndPin(): void {
    this.expandSidebar();
    this.menuBar.pinned = true;
    if (this.sidebar?.model.menuBarPinning) {
      this.sharedService.oxEventSvc.broadcast(OxEvents.SidebarPinned);
    }
  }

  unpinAndCollapse(): void {
    this.menuBar.pinned = false;
    this.collapseSidebar();
  }

  // The bar itself

  toggleMenuBar(): void {
    const { menuBar } = this;
    menuBar.disabled = !menuBar.disabled;
    if (menuBar.disabled) {
      this.unpinAndCollapse();
    }
    this.sharedService.oxEventSvc.broadcast(
      menuBar.disabled ? OxEvents.OxMenuBarDisabled : OxEvents.OxMenuBarEnabled,
    );
  }

  toggleEllipses(): void {
    this.menuBar.ellipsesActive = !this.menuBar.ellipsesActive;
  }

  expandEllipses(): void {
    this.menuBar.ellipsesActive = true;
  }

  collapseEllipses(): void {
    this.menuBar.ellipsesActive = false;
  }

  /** Shows or hides the dot on the item for notifications. */
  setNotificationStatus(isShown: boolean): void {
    this.menuBar.showNotificationStatus = isShown;
  }
}

const searchFields = '.ox-search-box .ox-search-input, .ox-autocomplete-input input';

/** Gives the focus to the panel's search field, or else to the panel, which hears the keys then. */
function focusPanel(panel: HTMLElement | undefined): void {
  const input = panel?.querySelector<HTMLInputElement>(searchFields);
  if (input) {
    input.focus();
    // The next word takes the place of the last search.
    input.select();
  } else if (panel) {
    panel.tabIndex = -1;
    panel.focus();
  }
}
