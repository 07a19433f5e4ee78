/*
 * Brings models to the panels of the menu bar, whether or not a panel exists yet. The load methods
 * merge into the model of an existing panel at once; otherwise they leave a callback in the item's
 * onLoad, which fills the model once it is handed over. The menu panel is fed by several calls, so
 * its models are also kept in one shared record from which a single callback can deliver them
 * together. Changes to the account panel are chained behind the callback already waiting. A
 * separate part opens a slide-out container as an Observable and loads its component on
 * subscription.
 */
import { Observable } from 'rxjs';
import { copyProperties } from '@platform/core/objects/copy-properties';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type {
  OxShellFavoritesModel,
  OxShellMenuModel,
  OxShellMenuPanelModel,
  OxShellRecentModel,
} from '../application-menu/menu-panel-model';
import type { OxMenuBarItem } from '../menu-bar/menu-bar-item';
import { OxMenuBarService } from '../menu-bar/menu-bar-service';
import type {
  OxSlidingPanelAnswer,
  OxSlidingPanelContainerModel,
  OxSlidingPanelModel,
} from '../slide-outs/sliding-panel-model';
import type { OxBasePanel, OxBasePanelModel } from './base-panel';
import type { OxPanelExtensionModel } from './shell-panel-content';

/** A panel's model as it is filled here: each field belongs to one kind of panel. */
type PanelModel = OxBasePanelModel;

/**
 * Only the ids are read here, to tell new notifications from those already shown.
 */
interface NotificationModel {
  items: { id?: string }[];
}

interface WideModel {
  panelWidth?: number | string;
}

/** The fields of the account panel that hold the lists to choose from. */
type AccountList =
  | 'userNameList'
  | 'companyNameList'
  | 'siteNameList'
  | 'wsNameList'
  | 'countryNameList'
  | 'languageNameList';
/**
 * These names are keys of the userProfile record inside the account model, whereas the lists above
 * lie directly in that model.
 */
type AccountName = 'companyName' | 'siteName' | 'wsName' | 'userName' | 'profileImage';

/**
 * Used only where the caller's options give no width.
 */
const containerWidth = 600;

/**
 * Hands models to the panels behind the menu bar. A panel is created when it is opened first: until
 * then the latest model for it waits with its item.
 */
export abstract class OxPanelLoading<TModel extends OxModel> extends OxServiceBase<TModel> {
  /** What waits for the menu panel. */
  readonly shellMenuModelProxy: Pick<
    OxShellMenuPanelModel,
    'menuModel' | 'recentModel' | 'favoritesModel' | 'disableFavorites' | 'disableRecent'
  > = { menuModel: { items: [] }, recentModel: {}, favoritesModel: {} };

  constructor(
    sharedService: OxSharedService,
    readonly oxMenuBarService: OxMenuBarService,
  ) {
    super(sharedService);
  }

  /**
   * openSlidingPanelContainer calls this with the loaded component and the options it has
   * completed.
   */
  abstract showSlidePanel(component: unknown, model: OxSlidingPanelModel): void;

  /** The menu panel, once it has been opened. */
  get menuInstance(): OxBasePanel | undefined {
    return this.oxMenuBarService.menu.panel;
  }

  // Menu, favourites and recent entries

  loadMenu(menuModel: OxShellMenuModel, extensionModel?: OxPanelExtensionModel): void {
    // Kept as well as passed on, because each load call for a panel not yet opened replaces the
    // waiting callback. After loadMenu(a) and loadRecent(b) only the second callback is left, yet
    // it delivers both a and b from this record.
    this.shellMenuModelProxy.menuModel = menuModel;
    this.loadMenuPanel({ menuModel }, extensionModel, (model) =>
      this.copyShellMenuProxyToModel(model),
    );
  }

  /**
   * Only the first entry of the lists is used.
   */
  loadRecent(
    { lists: [recentModel] }: { lists: OxShellRecentModel[] },
    extensionModel?: OxPanelExtensionModel,
  ): void {
    this.shellMenuModelProxy.recentModel = recentModel;
    this.loadMenuPanel({ recentModel }, extensionModel, (model) =>
      this.copyShellMenuProxyToModel(model),
    );
  }

  loadFavorites(
    favoritesModel: OxShellFavoritesModel,
    extensionModel?: OxPanelExtensionModel,
  ): void {
    this.shellMenuModelProxy.favoritesModel = favoritesModel;
    this.loadMenuPanel({ favoritesModel }, extensionModel, (model) => this.copyMenuModels(model));
  }

  /** Shows or hides the tabs of the menu panel. */
  toggleMenuPanelTabs({ favorites, recent }: { favorites?: boolean; recent?: boolean }): void {
    // A flag left out counts as false and hides its tab: { favorites: true } gives
    // disableFavorites false and disableRecent true.
    const tabs = { disableFavorites: !favorites, disableRecent: !recent };
    const { menu } = this.oxMenuBarService;
    if (menu.panel) {
      Object.assign(menu.panel.model, tabs);
    } else {
      Object.assign(this.shellMenuModelProxy, tabs);
      // This replaces a waiting callback, but the menu, recent and favourites models still arrive,
      // since they are read from the shared record.
      menu.onLoad = (model) => this.copyShellMenuProxyToModel(model);
    }
  }

  /** Hides the tab with the recent entries on true. */
  setRecentPanelvisibility(isHidden: boolean): void {
    // Before the panel exists the flag goes to the shared record and reaches the model when a
    // waiting callback copies the tab flags.
    Object.assign(this.menuInstance?.model ?? this.shellMenuModelProxy, {
      disableRecent: isHidden,
    });
  }

  /**
   * Reads the shared record when it is called, so a callback set up early still delivers the
   * latest values. A flag that was never set is written as undefined over what the model had.
   */
  copyShellMenuProxyToModel(model: PanelModel): void {
    const { disableFavorites, disableRecent } = this.shellMenuModelProxy;
    this.copyMenuModels(model);
    Object.assign(model, { disableFavorites, disableRecent });
  }

  private copyMenuModels(model: PanelModel): void {
    const { menuModel, recentModel, favoritesModel } = this.shellMenuModelProxy;
    merge({ menuModel, recentModel, favoritesModel }, model);
  }

  private loadMenuPanel(
    fields: Partial<OxShellMenuPanelModel>,
    extensionModel: OxPanelExtensionModel | undefined,
    fill: (model: PanelModel) => void,
  ): void {
    const { menu } = this.oxMenuBarService;
    // An open panel gets just the fields of this call, so its other tabs keep what they show. A
    // panel still to come has received nothing yet, which is why fill takes its data from the
    // shared record instead.
    if (menu.panel) {
      merge(fields, menu.panel.model, extensionModel);
    } else {
      menu.onLoad = (model) => {
        fill(model);
        // With no fields to copy, this only attaches the extension, and does nothing if none was
        // given.
        merge({}, model, extensionModel);
      };
    }
  }

  /** Puts a search of the application's own in place of that of the menu panel. */
  loadCustomSearch(onSearch: OxShellMenuModel['onSearch']): void {
    // Works on an open menu panel that has a menu model; otherwise the handler is not kept for
    // later.
    const menuModel = this.menuInstance?.model['menuModel'] as OxShellMenuModel | undefined;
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

  // The other panels

  loadSearch(searchModel: WideModel, extensionModel?: OxPanelExtensionModel): void {
    const { search } = this.oxMenuBarService;
    this.load(search, { searchModel }, extensionModel);
    // The width belongs to the item's side bar, not to the panel, so it can be set before the
    // panel exists.
    setPanelWidth(search, searchModel);
  }

  loadAddPanel(addPanelModel: object, extensionModel?: OxPanelExtensionModel): void {
    this.load(this.oxMenuBarService.add, { addPanelModel }, extensionModel);
  }

  loadHistoryPanel(
    { historyModel }: { historyModel: object },
    extensionModel?: OxPanelExtensionModel,
  ): void {
    this.load(this.oxMenuBarService.history, { historyModel }, extensionModel);
  }

  loadHelp(helpModel: object, extensionModel?: OxPanelExtensionModel): void {
    const { help } = this.oxMenuBarService;
    this.load(help, { helpModel }, extensionModel);
    // Runs after the load so that the panel refreshes from the new model. The cast is needed
    // because the base panel type has no refreshData; a panel without it, or none at all, is
    // passed over.
    (help.panel as { refreshData?(): void } | undefined)?.refreshData?.();
  }

  loadUserDetails(accountPanelModel: object, extensionModel?: OxPanelExtensionModel): void {
    this.load(this.oxMenuBarService.account, { accountPanelModel }, extensionModel);
  }

  /** Also lights the dot on the menu bar when an open panel gets a notification that is new to it. */
  loadNotificationPanel(
    notificationModel: NotificationModel,
    extensionModel?: OxPanelExtensionModel,
  ): void {
    const { notifications } = this.oxMenuBarService;
    // Must be read before the load below, which would put the new entries into this very model and
    // make them all look known.
    const shown = notifications.panel?.model['notificationModel'] as NotificationModel | undefined;
    const isKnown = ({ id }: { id?: string }) => shown?.items?.some((item) => item.id === id);
    // With ids 1 and 2 on show, a list of 1, 2 and 3 sets the status because 3 is unknown, while a
    // list of 2 alone does not. An empty list never sets it. If the panel has no notification
    // model yet, every entry counts as new.
    if (notifications.panel && !notificationModel.items.every(isKnown)) {
      this.oxMenuBarService.setNotificationStatus(true);
    }
    this.load(notifications, { notificationModel }, extensionModel);
  }

  loadCollaborate(collaboratePanelModel: WideModel, extensionModel?: OxPanelExtensionModel): void {
    const { collaborate } = this.oxMenuBarService;
    this.load(collaborate, { collaboratePanelModel }, extensionModel);
    setPanelWidth(collaborate, collaboratePanelModel);
  }

  /**
   * The same fill runs now or waits in onLoad. It replaces an earlier callback, so of two loads
   * before the first opening only the second reaches the panel.
   */
  private load(item: OxMenuBarItem, fields: object, extensionModel?: OxPanelExtensionModel): void {
    const fill = (model: PanelModel) => merge(fields, model, extensionModel);
    if (item.panel) {
      fill(item.panel.model);
    } else {
      item.onLoad = fill;
    }
  }

  // What the panels' extensions show

  updateMenuExtensionContext(context: unknown): void {
    setExtensionContext(this.oxMenuBarService.menu, context);
  }

  updateSearchExtensionContext(context: unknown): void {
    setExtensionContext(this.oxMenuBarService.search, context);
  }

  updateAddExtensionContext(context: unknown): void {
    setExtensionContext(this.oxMenuBarService.add, context);
  }

  updateHelpExtensionContext(context: unknown): void {
    setExtensionContext(this.oxMenuBarService.help, context);
  }

  updateUserDetailsExtensionContext(context: unknown): void {
    setExtensionContext(this.oxMenuBarService.account, context);
  }

  updateNotificationExtensionContext(context: unknown): void {
    setExtensionContext(this.oxMenuBarService.notifications, context);
  }

  updateCollaborateExtensionContext(context: unknown): void {
    setExtensionContext(this.oxMenuBarService.collaborate, context);
  }

  // Account panel

  get accountPanelModelInstance(): Record<string, unknown> | undefined {
    // Undefined until the account panel exists; changes still waiting in onLoad can't be seen
    // here.
    return this.oxMenuBarService.account.panel?.model['accountPanelModel'];
  }

  updateAccountCompanyName(name: string): void {
    this.updateAccountProfile('companyName', name);
  }

  updateAccountSiteName(name: string): void {
    this.updateAccountProfile('siteName', name);
  }

  updateAccountWSName(name: string): void {
    this.updateAccountProfile('wsName', name);
  }

  updateAccountUserName(name: string): void {
    this.updateAccountProfile('userName', name);
  }

  updateAccountProfileImage(address: string): void {
    this.updateAccountProfile('profileImage', address);
  }

  updateAccountUserNameList(list: object): void {
    this.updateAccountList('userNameList', list);
  }

  updateAccountCompanyNameList(list: object): void {
    this.updateAccountList('companyNameList', list);
  }

  updateAccountSiteNameList(list: object): void {
    this.updateAccountList('siteNameList', list);
  }

  updateAccountWSNameList(list: object): void {
    this.updateAccountList('wsNameList', list);
  }

  updateAccountCountryNameList(list: object): void {
    this.updateAccountList('countryNameList', list);
  }

  updateAccountLangNameList(list: object): void {
    this.updateAccountList('languageNameList', list);
  }

  updateAccountLogoUrl(address: string): void {
    this.updateAccountPanelData('logoUrl', address);
  }

  updateAccountPanelData(key: string, value: unknown): void {
    this.updateAccount((accountModel) => (accountModel[key] = value));
  }

  /**
   * Sets one field of a nested record and keeps its neighbours, creating the record if it is
   * missing. With key userProfile and subkey siteName, a userName already in the profile stays.
   */
  updateAccountPanelItemData(key: string, subkey: string, value: unknown): void {
    this.updateAccount((accountModel) =>
      Object.assign((accountModel[key] ??= {}) as object, { [subkey]: value }),
    );
  }

  private updateAccountProfile(name: AccountName, value: string): void {
    this.updateAccountPanelItemData('userProfile', name, value);
  }

  private updateAccountList(name: AccountList, list: object): void {
    this.updateAccountPanelData(name, list);
  }

  /** Changes the model of the account panel, or adds the change to what waits for the panel. */
  private updateAccount(change: (accountModel: Record<string, unknown>) => void): void {
    const { account } = this.oxMenuBarService;
    // The account model is created on demand, so a change may come before any account details were
    // loaded.
    const apply = (model: PanelModel) => change((model['accountPanelModel'] ??= {}));
    if (account.panel) {
      apply(account.panel.model);
    } else {
      // The earlier callback is held in a constant, since reading account.onLoad inside the new
      // one would make it call itself. It runs first, so the loaded details come before the
      // changes and of two changes to one field the later wins. Details must be loaded before the
      // changes, because loadUserDetails replaces the whole chain.
      const { onLoad } = account;
      account.onLoad = (model) => {
        onLoad?.(model);
        apply(model);
      };
    }
  }

  // A slide-out panel with a template of the caller's

  /** Opens the panel on subscription and delivers how it ended. */
  openSlidingPanelContainer<T = unknown>(
    options: OxSlidingPanelContainerModel,
  ): Observable<OxSlidingPanelAnswer<T>> {
    // Nothing is loaded or changed until someone subscribes. The caller's options object itself is
    // then completed, and it carries the observer through which the answer is delivered.
    return new Observable((observer) => {
      options.observer = observer as typeof options.observer;
      // The caller's own choices stand for these two, while shouldDestroyOnClose is set whatever
      // the caller passed.
      options.collapseOnOutsideClick ??= () => false;
      options.width ??= containerWidth;
      options.shouldDestroyOnClose = true;
      if (options.title) {
        // A title is shown unless the caller has set showTitle to false; without a title the
        // option is left as it is.
        options.showTitle ??= true;
      }
      import('@platform/panels/sliding-panel-container')
        .then(({ OxBaseSlidingPanelContainerComponent }) => {
          // The subscriber may have left while the component was loading, and then no panel should
          // appear.
          if (!observer.closed) {
            this.showSlidePanel(OxBaseSlidingPanelContainerComponent, options);
          }
        })
        .catch((error: unknown) => observer.error(error));
    });
  }

  closeSlidingPanelContainer(
    { container }: OxSlidingPanelContainerModel,
    cancelled = false,
    data?: unknown,
  ): void {
    // Does nothing when the options have no container. Unless told otherwise, the panel ends as
    // not cancelled.
    container?.complete(cancelled, data);
  }
}

/** Copies the fields into the panel's model, record by record; an extension model is shared. */
function merge(fields: object, model: PanelModel, extensionModel?: OxPanelExtensionModel): void {
  copyProperties(fields, model, { overwrite: true });
  // A call without an extension leaves the model's present one in place.
  if (extensionModel) {
    model.extensionModel = extensionModel;
  }
}

/** Gives the side bar the width that the panel wants. */
function setPanelWidth({ sidebar }: OxMenuBarItem, { panelWidth }: WideModel): void {
  // Only undefined means no wish; a width of 0 is passed on.
  if (sidebar && panelWidth !== undefined) {
    sidebar.width = panelWidth;
  }
}

/**
 * Reaches only a panel that exists and has an extension; otherwise the context is dropped, not
 * kept for later.
 */
function setExtensionContext({ panel }: OxMenuBarItem, context: unknown): void {
  const extensionModel = panel?.model.extensionModel;
  if (extensionModel) {
    extensionModel.extensionContext = context;
  }
}
