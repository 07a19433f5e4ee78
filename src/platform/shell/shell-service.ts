import { Injectable } from '@angular/core';
import type { Type } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxRenderMode } from '@platform/core/enums/shell-enums';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OxNewVersion } from '@platform/core/new-version';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxShellPort } from '@platform/core/ports/shell-port';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import { oxStrKey } from '@platform/core/utils/text';
import { isFramed } from '@platform/core/utils/window';
import type { OxActionItem } from './actions/action-items';
import { OxMenuPanelContents } from './application-menu/menu-panel-contents';
import type {
  OxShellFavoritesModel,
  OxShellMenuModel,
  OxShellMenuPanelModel,
  OxShellRecentModel,
} from './application-menu/menu-panel-model';
import type { OxMenuBarGroup, OxMenuBarItem } from './menu-bar/menu-bar-item';
import { OxMenuBarService } from './menu-bar/menu-bar-service';
import type { OxIndicator, OxShellModel } from './shell-model';
import type { OxBasePanel, OxBasePanelModel } from './side-bar/base-panel';
import {
  changePanel,
  fillPanel,
  setExtensionContext,
  takePanelWidth,
} from './side-bar/panel-models';
import type { OxWidePanelModel } from './side-bar/panel-models';
import type { OxPanelExtensionModel } from './side-bar/shell-panel-content';
import type { OxSidebar } from './side-bar/sidebar';
import type { OxLoadedPanel, OxSidebarModel } from './side-bar/sidebar-model';
import { openPanelContainer } from './slide-outs/open-panel-container';
import type { OxSlidingPanel } from './slide-outs/sliding-panel';
import type {
  OxSlidingPanelAnswer,
  OxSlidingPanelContainerModel,
  OxSlidingPanelModel,
  OxSlidingPanelRequest,
} from './slide-outs/sliding-panel-model';
import type { OxStatusModel } from './view/status';
import type { OxViewModel } from './view/view-model';

interface OxShellServiceModel extends OxModel {
  shell: OxShellModel;
  /** What the phone bar shows of the current view. */
  view: OxViewModel;
  /** Called once the frame stands. */
  onLoad: () => void;
  inHelpMode?: boolean;
  helpHandler?: (target: unknown) => void;
}

/** Fields of the panels behind the menu bar that are read or changed here. */
interface FilledPanelModel extends OxBasePanelModel {
  accountPanelModel?: Record<string, unknown>;
  notificationModel?: NotificationModel;
}

interface NotificationModel {
  items: { id?: string }[];
}

type PanelKey = 'menu' | 'search' | 'add' | 'help' | 'account' | 'notifications' | 'collaborate';

/** The width of the desktop's menu bar, in pixels. */
const menuBarWidth = 50;

/** The screens' entry into the application's frame: its panels, bars, title, actions and help. */
@Injectable({ providedIn: 'root' })
export class OxShellService extends OxServiceBase<OxShellServiceModel> implements OxShellPort {
  private readonly helpModeChanges = new BehaviorSubject(false);
  /** Whether help mode is on: now, and at every change. */
  readonly helpMode = this.helpModeChanges.asObservable();
  /** The number of live frames of slide-out panels. */
  numberOfSlideOutOpen = 0;
  /** The ids of the slide-out panels that frame another application, the latest last. */
  readonly openIframeSlidingPanelList: (string | undefined)[] = [];
  windowSize?: { width: number; height: number };
  /** Brings the slide-out panels into the page; set by the frame. */
  loadSlidingPanels?: () => Promise<void>;
  /** Opens the list of keyboard shortcuts, or closes it, once the shortcuts have been loaded. */
  toggleKeyboardShortcutPanel: (width?: number) => void = () => undefined;
  /** What was asked of the slide-out panels before they stood. */
  private readonly waitingForPanels: ((panels: OxSlidingPanel) => void)[] = [];
  private readonly menuPanel = new OxMenuPanelContents(this.oxMenuBarService);

  constructor(
    sharedService: OxSharedService,
    readonly oxMenuBarService: OxMenuBarService,
    private readonly dialogs: OxDialogService,
    private readonly newVersion: OxNewVersion,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxShellServiceModel {
    return {
      objectName: 'OxShellService',
      configKey: 'ox.shell',
      shell: { mode: { modeText: 'Quarl Platform' } },
      view: {},
      onLoad: () => undefined,
    };
  }

  get shell(): OxShellModel {
    return this.model.shell;
  }

  set shell(shell: OxShellModel) {
    this.model.shell = shell;
  }

  get view(): OxViewModel {
    return this.model.view;
  }

  set view(view: OxViewModel) {
    this.model.view = view;
  }

  /** Whether the application runs in a frame of another page. */
  get isIframe(): boolean {
    return isFramed();
  }

  // Slide-out panels

  /** Shows a panel, or several, in place of those that are open. */
  showSlidePanel(
    component: Type<unknown>,
    models: OxSlidingPanelModel | OxSlidingPanelModel[],
    mode?: OxRenderMode,
    pinned?: boolean,
    allowPinning?: boolean,
  ): void {
    this.withPanels((panels) => panels.show(component, models, mode, pinned, allowPinning));
  }

  /** Shows a panel on top of those that are open. */
  pushSlidePanel(
    component: Type<unknown>,
    models: OxSlidingPanelModel | OxSlidingPanelModel[],
  ): void {
    this.withPanels((panels) => panels.push(component, models));
  }

  /** Takes panels away: all, the last one or the given one. */
  popSlidePanel(target: 'all' | 'last' | OxSlidingPanelModel): void {
    this.withPresentPanels((panels) => panels.pop(target));
  }

  /** Takes away the panels of the screen that is left; pinned ones stay beside the next. */
  popForNextScreen(): void {
    this.withPresentPanels((panels) => panels.popForNextScreen());
  }

  /** Opens a panel whose component and model an activity's handlers may supply. */
  showSlidePanelActivity(request: OxSlidingPanelRequest): void {
    this.withPanels((panels) => panels.renderSlidePanel(request));
  }

  /** Closes every panel; they come back with `toggleSlidingPanel`. */
  collapseSlidingPanel(): void {
    this.withPresentPanels((panels) => panels.collapse());
  }

  toggleSlidingPanel(): void {
    this.withPresentPanels((panels) => panels.toggle());
  }

  /** The models of the slide-out panels, the top one last, but for those that only their owners close. */
  get passingPanels(): OxSlidingPanelModel[] {
    return (this.shell.slidingPanelComponent?.list ?? []).filter(({ survives }) => !survives);
  }

  getPanelNumber(): number {
    return this.shell.slidingPanelComponent?.list.length ?? 0;
  }

  getPanelWidth(): number | undefined {
    return this.shell.slidingPanelComponent?.max;
  }

  /** Runs what waited for the slide-out panels, once they stand. */
  panelsReady(panels: OxSlidingPanel): void {
    this.waitingForPanels.splice(0).forEach((action) => action(panels));
  }

  private withPanels(action: (panels: OxSlidingPanel) => void): void {
    const { slidingPanelComponent } = this.shell;
    if (slidingPanelComponent) {
      action(slidingPanelComponent);
    } else {
      this.waitingForPanels.push(action);
      this.loadSlidingPanels?.().catch((error: unknown) => this.giveUpWaiting(error));
    }
  }

  /** Tells the user, who would be surprised if the panel came once the connection is back. */
  private giveUpWaiting(error: unknown): void {
    if (this.waitingForPanels.splice(0).length > 0) {
      const { $id } = menuBarStrings;
      const message = OxLocalizationService.getStringById(oxStrKey($id, 'loadFailed'));
      this.newVersion.report(error, () => this.dialogs.error(message));
    }
  }

  /** Without any panel there is nothing to do, and nothing to load. */
  private withPresentPanels(action: (panels: OxSlidingPanel) => void): void {
    if (this.shell.slidingPanelComponent || this.waitingForPanels.length > 0) {
      this.withPanels(action);
    }
  }

  private get firstSidebar(): OxSidebar | undefined {
    return this.shell.firstSidebarComponent;
  }

  /** Whether slide-out panels are open. */
  get isSlidingPanelExtended(): boolean {
    return this.shell.slidingPanelComponent?.hasSlidingPanel() ?? false;
  }

  /** Whether slide-out panels stand beside the content. */
  get isSlidingPanelOpened(): boolean {
    const sidebar = this.firstSidebar;
    return !!sidebar?.isExpanded && (sidebar.model.mode === OxRenderMode.Push || sidebar.isPinned);
  }

  /** Opens a panel with a template of the caller's on subscription, and delivers how it ended. */
  openSlidingPanelContainer<T = unknown>(
    options: OxSlidingPanelContainerModel,
  ): Observable<OxSlidingPanelAnswer<T>> {
    return openPanelContainer(this, options);
  }

  closeSlidingPanelContainer(
    { container }: OxSlidingPanelContainerModel,
    cancelled = false,
    data?: unknown,
  ): void {
    container?.complete(cancelled, data);
  }

  // Phone bar, indicator and banner

  /** Shows a title in the phone bar, on the next turn. */
  setTitle(title: string): void {
    setTimeout(() => (this.view.title = title));
  }

  setShowStatus(isShown: boolean): void {
    setTimeout(() => (this.view.showStatus = isShown));
  }

  setStatus(status: OxStatusModel | undefined): void {
    (this.shell.view ??= {}).status = status;
    this.view.status = status;
  }

  setActionData(items: OxActionItem[]): void {
    this.view.actionData = items;
    this.shell.menuBarComponent?.setActionData(items);
  }

  toggleMenuIcons(): void {
    this.shell.menuBarComponent?.actions?.data?.forEach(
      (item) => (item.showInToolBar = !item.showInToolBar),
    );
  }

  toggleMenuButton(): void {
    this.view.showMenuButton = !this.view.showMenuButton;
  }

  /** Shows a list of texts, or the names of user, plant and company. */
  setIndicator({ items, companyName, plantName, userName }: OxIndicator): void {
    Object.assign(
      (this.shell.indicator ??= {}),
      items ? { items } : { companyName, plantName, userName },
    );
  }

  toggleIndicator(): void {
    const indicator = (this.shell.indicator ??= {});
    indicator.disabled = !indicator.disabled;
  }

  // Menu bar

  toggleMenuBar(): void {
    this.oxMenuBarService.toggleMenuBar();
  }

  toggleBackButton(): void {
    const { menuBar } = this.oxMenuBarService;
    menuBar.showBackButton = !menuBar.showBackButton;
  }

  /** Hides the item for the history, or shows it again. */
  setHistoryMenuVisibility(isHidden: boolean): void {
    this.oxMenuBarService.history.hidden = isHidden;
  }

  /** Sets one property of several items, named by their keys. */
  manageMenuBarItems(
    values: Partial<Record<OxMenuBarGroup, Record<string, unknown>>>,
    property: keyof OxMenuBarItem,
  ): void {
    for (const group of ['primary', 'secondary'] as const) {
      for (const [key, value] of Object.entries(values[group] ?? {})) {
        const item = this.oxMenuBarService.menuBar[group][key];
        if (item) {
          Object.assign(item, { [property]: value });
        }
      }
    }
  }

  /** Opens a panel of the application's own in the side bar of the menu bar. */
  loadSidebar(model: OxSidebarModel): OxLoadedPanel | undefined {
    const sidebar = this.shell.sidebarComponent;
    const panel = sidebar?.showPanel(model);
    this.oxMenuBarService.expandSidebar();
    return panel;
  }

  get isSideBarExpanded(): boolean {
    return this.shell.sidebarComponent?.isExpanded ?? false;
  }

  // What the panels behind the menu bar show. A panel that was never opened gets it when it is.

  /** The menu panel, once it has been opened. */
  get menuInstance(): OxBasePanel<OxShellMenuPanelModel> | undefined {
    return this.oxMenuBarService.menu.panel as OxBasePanel<OxShellMenuPanelModel> | undefined;
  }

  /** What waits for the menu panel. */
  get shellMenuModelProxy(): OxMenuPanelContents['kept'] {
    return this.menuPanel.kept;
  }

  copyShellMenuProxyToModel(model: OxBasePanelModel): void {
    this.menuPanel.copyTo(model);
  }

  loadMenu(menuModel: OxShellMenuModel, extensionModel?: OxPanelExtensionModel): void {
    this.menuPanel.fill({ menuModel }, extensionModel);
  }

  loadRecent(
    { lists: [recentModel] }: { lists: OxShellRecentModel[] },
    extensionModel?: OxPanelExtensionModel,
  ): void {
    this.menuPanel.fill({ recentModel }, extensionModel);
  }

  loadFavorites(
    favoritesModel: OxShellFavoritesModel,
    extensionModel?: OxPanelExtensionModel,
  ): void {
    this.menuPanel.fill({ favoritesModel }, extensionModel);
  }

  /** Shows or hides the tabs of the menu panel. */
  toggleMenuPanelTabs({ favorites, recent }: { favorites?: boolean; recent?: boolean }): void {
    this.menuPanel.setTabs({ disableFavorites: !favorites, disableRecent: !recent });
  }

  /** Hides the tab with the recent entries on true. */
  setRecentPanelvisibility(isHidden: boolean): void {
    (this.menuInstance?.model ?? this.shellMenuModelProxy).disableRecent = isHidden;
  }

  /** Puts a search of the application's own in place of that of the menu panel. */
  loadCustomSearch(onSearch: OxShellMenuModel['onSearch']): void {
    const menuModel = this.menuInstance?.model.menuModel;
    if (menuModel) {
      menuModel.onSearch = onSearch;
    }
  }

  loadDefaultSearch(): void {
    this.loadCustomSearch(undefined);
  }

  setDevOptsContextMenuItems(isShown: boolean): void {
    Object.assign(this.menuInstance?.model ?? {}, { showDevContextMenuItems: isShown });
  }

  loadSearch(searchModel: OxWidePanelModel, extensionModel?: OxPanelExtensionModel): void {
    const { search } = this.oxMenuBarService;
    fillPanel(search, { searchModel }, extensionModel);
    takePanelWidth(search, 'searchModel');
  }

  loadAddPanel(addPanelModel: object, extensionModel?: OxPanelExtensionModel): void {
    fillPanel(this.oxMenuBarService.add, { addPanelModel }, extensionModel);
  }

  loadHistoryPanel(
    { historyModel }: { historyModel: object },
    extensionModel?: OxPanelExtensionModel,
  ): void {
    fillPanel(this.oxMenuBarService.history, { historyModel }, extensionModel);
  }

  loadHelp(helpModel: object, extensionModel?: OxPanelExtensionModel): void {
    const { help } = this.oxMenuBarService;
    fillPanel(help, { helpModel }, extensionModel);
    (help.panel as { refreshData?(): void } | undefined)?.refreshData?.();
  }

  loadUserDetails(accountPanelModel: object, extensionModel?: OxPanelExtensionModel): void {
    fillPanel(this.oxMenuBarService.account, { accountPanelModel }, extensionModel);
  }

  /** Also lights the dot on the menu bar when an open panel gets a notification that is new to it. */
  loadNotificationPanel(
    notificationModel: NotificationModel,
    extensionModel?: OxPanelExtensionModel,
  ): void {
    const { notifications } = this.oxMenuBarService;
    const shown = (notifications.panel?.model as FilledPanelModel | undefined)?.notificationModel;
    const isKnown = ({ id }: { id?: string }) => shown?.items?.some((item) => item.id === id);
    if (notifications.panel && !notificationModel.items.every(isKnown)) {
      this.oxMenuBarService.setNotificationStatus(true);
    }
    fillPanel(notifications, { notificationModel }, extensionModel);
  }

  loadCollaborate(
    collaboratePanelModel: OxWidePanelModel,
    extensionModel?: OxPanelExtensionModel,
  ): void {
    const { collaborate } = this.oxMenuBarService;
    fillPanel(collaborate, { collaboratePanelModel }, extensionModel);
    takePanelWidth(collaborate, 'collaboratePanelModel');
  }

  // What the extensions of these panels show

  readonly updateMenuExtensionContext = this.extensionContextSetter('menu');
  readonly updateSearchExtensionContext = this.extensionContextSetter('search');
  readonly updateAddExtensionContext = this.extensionContextSetter('add');
  readonly updateHelpExtensionContext = this.extensionContextSetter('help');
  readonly updateUserDetailsExtensionContext = this.extensionContextSetter('account');
  readonly updateNotificationExtensionContext = this.extensionContextSetter('notifications');
  readonly updateCollaborateExtensionContext = this.extensionContextSetter('collaborate');

  private extensionContextSetter(key: PanelKey) {
    return (context: unknown) => setExtensionContext(this.oxMenuBarService[key], context);
  }

  // Fields of the account panel

  readonly updateAccountCompanyName = this.profileSetter('companyName');
  readonly updateAccountSiteName = this.profileSetter('siteName');
  readonly updateAccountWSName = this.profileSetter('wsName');
  readonly updateAccountUserName = this.profileSetter('userName');
  readonly updateAccountProfileImage = this.profileSetter('profileImage');
  readonly updateAccountUserNameList = this.accountListSetter('userNameList');
  readonly updateAccountCompanyNameList = this.accountListSetter('companyNameList');
  readonly updateAccountSiteNameList = this.accountListSetter('siteNameList');
  readonly updateAccountWSNameList = this.accountListSetter('wsNameList');
  readonly updateAccountCountryNameList = this.accountListSetter('countryNameList');
  readonly updateAccountLangNameList = this.accountListSetter('languageNameList');

  get accountPanelModelInstance(): Record<string, unknown> | undefined {
    const { panel } = this.oxMenuBarService.account;
    return (panel?.model as FilledPanelModel | undefined)?.accountPanelModel;
  }

  updateAccountLogoUrl(address: string): void {
    this.updateAccountPanelData('logoUrl', address);
  }

  updateAccountPanelData(key: string, value: unknown): void {
    this.changeAccount((accountModel) => (accountModel[key] = value));
  }

  updateAccountPanelItemData(key: string, subkey: string, value: unknown): void {
    this.changeAccount((accountModel) =>
      Object.assign((accountModel[key] ??= {}) as object, { [subkey]: value }),
    );
  }

  private profileSetter(name: string) {
    return (value: string) => this.updateAccountPanelItemData('userProfile', name, value);
  }

  private accountListSetter(name: string) {
    return (list: object) => this.updateAccountPanelData(name, list);
  }

  private changeAccount(change: (accountModel: Record<string, unknown>) => void): void {
    changePanel(this.oxMenuBarService.account, (model: FilledPanelModel) =>
      change((model.accountPanelModel ??= {})),
    );
  }

  // Room that the frame takes from the content

  get menuBarMarginValue(): number {
    return this.oxMenuBarService.menuBar.disabled ? 0 : menuBarWidth;
  }

  /** The width of the menu bar's side bar while it stands beside the content. */
  get sidebarMarginValue(): number | string {
    const sidebar = this.shell.sidebarComponent;
    return sidebar ? marginOf(sidebar) : 0;
  }

  get slidingPanelMarginValue(): number | string {
    return this.firstSidebar ? marginOf(this.firstSidebar) : 0;
  }

  // Help

  setHelpMode(isOn: boolean): void {
    this.model.inHelpMode = isOn;
    this.helpModeChanges.next(isOn);
  }

  toggleHelpMode(): void {
    this.setHelpMode(!this.model.inHelpMode);
  }

  /** Sets who shows the help of a field. */
  configureHelp(handler: (target: unknown) => void): void {
    this.model.helpHandler = handler;
  }

  showHelp(target: unknown): void {
    this.model.helpHandler?.(target);
  }
}

function marginOf(sidebar: OxSidebar): number | string {
  const { mode, width = 0 } = sidebar.model;
  return sidebar.isExpanded && (mode === OxRenderMode.Push || sidebar.isPinned) ? width : 0;
}
