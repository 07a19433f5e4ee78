/*
 * Ties the tabs, trees, search, keyboard and folder list of the menu panel together around one
 * mutable model. The search, callbacks, context menu and keys helpers receive the component
 * itself, read its state and call back into it. On each check the model is compared with what was
 * known last, so new items repeat a running search and a new root is opened. A chosen folder
 * travels from the tree event to `expandPanel`, which marks the model as extended and widens the
 * side bar; `hideSecondaryPanel` takes both back.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  QueryList,
  ViewChild,
  ViewChildren,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewChecked, AfterViewInit, DoCheck } from '@angular/core';
import { timer } from 'rxjs';
import type { OxGrowingList } from '@platform/components/growing-list/growing-list';
import { OxContextMenu } from '@platform/components/menu/context-menu';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import { sideBarWidth } from '@platform/core/constants';
import { IOxSelectionListMode } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { oxStrKey } from '@platform/core/utils/text';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import { OxDropdownButton } from '@platform/shell/actions/dropdown-button';
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type {
  OxShellFavoritesFolder,
  OxShellFavoritesModel,
  OxShellMenuModel,
  OxShellMenuPanelModel,
  OxShellRecentModel,
} from '@platform/shell/application-menu/menu-panel-model';
import { OxMenuBarItemId } from '@platform/shell/menu-bar/menu-bar-item';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import { OxShellPanelFooter } from '@platform/shell/side-bar/shell-panel-footer';
import { OxShellPanelHeader } from '@platform/shell/side-bar/shell-panel-header';
import { OxSidebarService } from '@platform/shell/side-bar/sidebar-service';
import { OxTabStrip } from '@platform/views/tab-strip/tab-strip';
import type { OxTabSelectArgs, OxTabStripItem } from '@platform/views/tab-strip/tab-strip-model';
import { OxTabContentDirective, OxTabStripTab } from '@platform/views/tab-strip/tab-strip-tab';
import { OxTreeViewItemTemplate } from '@platform/views/tree/tree-item-template';
import type { OxTreeKey, OxTreeNodeEventArgs, OxTreeRecord } from '@platform/views/tree/tree-model';
import { OxTreeView } from '@platform/views/tree/tree-view';
import { OxMultiLevelMenu } from '../multi-level-menu/multi-level-menu';
import { OxShellFavoritesFilterPipe } from './favorites-filter';
import { entriesOfFolder, isFolder } from './menu-folders';
import { OxMenuPanelCallbacks } from './menu-panel-callbacks';
import { OxMenuPanelContextMenu } from './menu-panel-context-menu';
import { entriesOfFavorites, entriesOfMenu, recentEntriesOf } from './menu-panel-entries';
import { OxMenuPanelKeys } from './menu-panel-keys';
import { OxMenuPanelList } from './menu-panel-list';
import { OxMenuPanelSearch } from './menu-panel-search';
import type { OxMenuPanelTab } from './menu-panel-search';
import { menuPanelStrings } from './menu-panel-strings';
import { OxMenuStar } from './menu-star';
import { OxShellPanelListFilterPipe } from './panel-list-filter';

type MenuNodeArgs = OxTreeNodeEventArgs<OxMenuItem>;
type FolderNodeArgs = OxTreeNodeEventArgs<OxShellFavoritesFolder>;

/** The side bar keeps the panel's widths under this name. */
const panelName = 'OxShellMenuPanel';

/**
 * The application's menu with the user's favourites and recent entries. It only shows what it is
 * given: whatever the user does goes to the callbacks of its models.
 */
@Component({
  selector: 'ox-shell-menu-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxContextMenu,
    OxDropdownButton,
    OxMenuPanelList,
    OxMenuStar,
    OxMultiLevelMenu,
    OxSearchBox,
    OxSelectionList,
    OxShellFavoritesFilterPipe,
    OxShellPanelContent,
    OxShellPanelFooter,
    OxShellPanelHeader,
    OxShellPanelListFilterPipe,
    OxTabContentDirective,
    OxTabStrip,
    OxTabStripTab,
    OxTreeView,
    OxTreeViewItemTemplate,
  ],
  templateUrl: './menu-panel.html',
  styleUrl: './menu-panel.scss',
})
export class OxShellMenuPanel
  extends OxBasePanel<OxShellMenuPanelModel>
  implements AfterViewChecked, AfterViewInit, DoCheck
{
  /**
   * Has to be declared above `search`, whose constructor already reads it to decide on the
   * automatic focus.
   */
  readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  currentTab: OxMenuPanelTab = 'menu';
  /** The entries of the menu's folder that is open, kept while another tab is on show. */
  secondaryPanelMenuData: OxMenuItem[] = [];
  /** The node of the menu's tree that was chosen last, and the one before. */
  currentNodeSelection?: OxMenuItem;
  lastNodeSelected?: OxMenuItem;
  /** The id of the favourites folder that was chosen last. */
  currentFavFolderId?: string;
  /**
   * Replaced by a new array whenever it changes, never altered in place.
   */
  expandedMenuKeys: OxTreeKey[] = [];

  /**
   * The order of these fields matters: the context menu takes the callbacks, and the three sets of
   * entries take both. A helper's constructor must not read fields declared further down, since
   * they are still undefined at that time.
   */
  protected readonly search = new OxMenuPanelSearch(this);
  protected readonly callbacks = new OxMenuPanelCallbacks(this);
  protected readonly contextMenu = new OxMenuPanelContextMenu(this, this.callbacks);
  protected readonly keys = new OxMenuPanelKeys(this);
  protected readonly menuEntries = entriesOfMenu(this, this.callbacks, this.contextMenu);
  protected readonly favoriteEntries = entriesOfFavorites(this.callbacks, this.contextMenu);
  protected readonly recentEntries = recentEntriesOf(this.callbacks, this.contextMenu);
  protected readonly strings = menuPanelStrings;
  protected readonly panelMode = IOxSelectionListMode.Panel;
  protected readonly tabs: Record<OxMenuPanelTab, OxTabStripItem> = {
    menu: { id: 'menu', title: oxStrKey(menuPanelStrings.$id, 'menu'), selected: true },
    favorites: { id: 'favorites', title: oxStrKey(menuPanelStrings.$id, 'favorites') },
    recent: { id: 'recent', title: oxStrKey(menuPanelStrings.$id, 'recent') },
  };
  private readonly sidebarService = inject(OxSidebarService);
  private knownItems?: OxMenuItem[];
  private knownRootMenuId?: string;
  /** Whether the focus was in the panel when the check began. */
  private hadFocus = false;

  @ViewChild(OxTabStrip) readonly tabStrip!: OxTabStrip;
  @ViewChild(OxSearchBox) private readonly searchBox?: OxSearchBox;
  @ViewChild('menuTree') private readonly menuTree?: OxTreeView;
  @ViewChild('favoritesTree') private readonly favoritesTree?: OxTreeView;
  @ViewChildren(OxMenuPanelList) private readonly lists!: QueryList<OxMenuPanelList<unknown>>;

  override getDefaultModel(): Partial<OxShellMenuPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: panelName,
      configKey: 'ox-shell-menu-panel',
      menuModel: {
        items: [],
        menuSetId: 'menu1',
        hideSearch: true,
        keyboardNavigation: true,
        openLinkExternal: true,
      },
      favoritesModel: { lists: [] },
      recentModel: { items: [] },
      extensionModel: {},
      disableFavorites: false,
      disableRecent: false,
    };
  }

  // Life cycle

  override ngDoCheck(): void {
    super.ngDoCheck();
    const { items, rootMenuId } = this.menuModel;
    // Compared by reference, so an application has to assign a new array to have the search
    // repeated; a push into the old one goes unnoticed here.
    if (items !== this.knownItems) {
      this.knownItems = items;
      this.search.refresh();
    }
    // The known id starts as undefined, so a root that is set from the beginning is opened by the
    // first check. The former root is not closed when the id changes.
    if (rootMenuId !== this.knownRootMenuId) {
      this.knownRootMenuId = rootMenuId;
      this.expandNode(rootMenuId);
    }
    // The application may disable the tab that is on show. The menu tab cannot be disabled, so
    // this settles after one change.
    if (this.isCurrentTabHidden) {
      this.showTab('menu');
    }
    // Taken before this check updates the panel's own view, because afterwards a removed row could
    // no longer be recognised as the former holder of the focus.
    this.hadFocus = this.elementReference.nativeElement.contains(document.activeElement);
  }

  /**
   * Browsers make the body the active element when the focused one is removed. Together with
   * `hadFocus` this tells a row that vanished from a focus that the user moved to another control.
   */
  ngAfterViewChecked(): void {
    // The last entry of a list may be gone with the focus; what is typed next is a search all the same.
    if (this.hadFocus && !this.isMobile && document.activeElement === document.body) {
      this.focusSearchBox();
    }
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const { oxEvents, renderer } = this.oxComponentShared;
    this.subs.sink = oxEvents.on(OxEvents.SidebarOpened).subscribe(() => this.closeFolders());
    this.subs.sink = oxEvents.on(OxEvents.OxMenuBarItemClick).subscribe((id) => {
      if (id === OxMenuBarItemId.Menu) {
        this.refreshSecondaryPanel();
      }
    });
    const element = this.elementReference.nativeElement;
    // Listens in the capture phase, so the key reaches `onKeydown` before the tree or the search
    // box. Its `stopPropagation` could not keep the key from them if it ran while the event
    // bubbles up.
    this.subs.sink = renderer.listen(
      element,
      'keydown',
      (event: KeyboardEvent) => this.keys.onKeydown(event),
      { capture: true },
    );
    this.subs.sink = renderer.listen(element, 'keyup', (event) => this.keys.onKeyup(event));
    // Uses focusin because it bubbles, unlike focus, so one listener hears of every row and button
    // inside.
    this.subs.sink = renderer.listen(element, 'focusin', (event) => this.keys.followFocus(event));
  }

  override deactivate(): void {
    super.deactivate();
    // A press on the folder that was open is to open it again, not to close it.
    this.currentNodeSelection = this.lastNodeSelected = this.currentFavFolderId = undefined;
    // With nothing kept here, `restoreTab` on the menu tab closes the side list instead of opening
    // old entries again.
    this.secondaryPanelMenuData = [];
    for (const tree of [this.menuTree, this.favoritesTree]) {
      if (tree) {
        tree.selectedKeys = [];
      }
    }
  }

  // What is shown

  get menuModel(): OxShellMenuModel {
    return this.model.menuModel;
  }

  get favoritesModel(): OxShellFavoritesModel {
    return this.model.favoritesModel;
  }

  get recentModel(): OxShellRecentModel {
    return this.model.recentModel;
  }

  get isSearching(): boolean {
    return this.search.isSearching;
  }

  /** Whether the entries of a folder are listed beside the tabs. */
  get isExtended(): boolean {
    // A missing extension model counts as not extended; `hideSecondaryPanel` relies on that when
    // it asserts that the model exists.
    return !this.isMobile && !!this.model.extensionModel?.extended;
  }

  protected get hasFavorites(): boolean {
    // A flat list counts the entries of the first folder, otherwise the folders themselves count.
    // One empty folder is therefore enough for true when the list is not flat, but not when it is.
    const { flat, lists } = this.favoritesModel;
    return !!(flat ? lists?.[0]?.items : lists)?.length;
  }

  get currentFavFolder(): OxShellFavoritesFolder | undefined {
    // Looked up anew at each reading, so it follows lists that were loaded again and becomes
    // undefined once the folder is gone.
    return this.currentFavFolderId === undefined
      ? undefined
      : this.favoritesModel.lists?.find(({ id }) => id === this.currentFavFolderId);
  }

  /**
   * Gives undefined during a search, even if the tree still exists, so the keyboard navigation
   * turns to the list of results.
   */
  get currentTree(): OxTreeView | undefined {
    const trees = { menu: this.menuTree, favorites: this.favoritesTree, recent: undefined };
    return this.isSearching ? undefined : trees[this.currentTab];
  }

  get currentList(): OxGrowingList<unknown> | undefined {
    // Lists in hidden tab panels may exist at the same time, as may the one beside the tabs; both
    // are passed over to find the list on show.
    return this.growingLists.find(
      ({ element }) => !element.closest('[role=tabpanel][hidden], .ox-menu-panel-secondary'),
    );
  }

  get secondaryList(): OxGrowingList<unknown> | undefined {
    return this.growingLists.find(({ element }) => !!element.closest('.ox-menu-panel-secondary'));
  }

  /**
   * Can be read only once the view has been created, since Angular fills the query then.
   */
  private get growingLists(): OxGrowingList<unknown>[] {
    return this.lists.map(({ growingList }) => growingList);
  }

  /** What the current tab says when it has nothing to show. */
  protected get emptyText(): string {
    const { noFavorites, noRecent, noResults } = this.strings;
    return this.isSearching ? noResults : this.currentTab === 'recent' ? noRecent : noFavorites;
  }

  protected readonly isNodeVisible = (item: OxTreeRecord): boolean =>
    !item['hidden'] && isFolder(item);

  // Tabs

  protected tabSelect({ event }: OxTabSelectArgs): void {
    this.showTab(event.id as OxMenuPanelTab);
  }

  /**
   * The tab has to be set before `followTab`, which reads it to decide what to search. A running
   * text search closes the side list itself, so the tab is restored only without one. A filter by
   * type alone has no text to repeat, so `followTab` ends it and `isSearching` is false by the
   * next line.
   */
  private showTab(tab: OxMenuPanelTab): void {
    this.contextMenu.clear();
    this.currentTab = tab;
    this.search.followTab();
    if (!this.isSearching) {
      this.restoreTab();
    }
  }

  /** Opens the entries again that were open on the current tab. */
  restoreTab(): void {
    if (this.currentTab === 'menu') {
      // An empty array closes the side list, so a tab without an open folder needs no case of its
      // own.
      this.showSecondaryPanel(this.secondaryPanelMenuData);
    } else if (this.currentTab === 'favorites' && this.currentFavFolder?.items?.length) {
      this.expandPanel();
    } else {
      this.hideSecondaryPanel();
    }
  }

  private get isCurrentTabHidden(): boolean {
    const { disableFavorites, disableRecent } = this.model;
    return !!{ menu: false, favorites: disableFavorites, recent: disableRecent }[this.currentTab];
  }

  // Folders of the menu

  /** Shows what the chosen folder holds, or opens the chosen entry. */
  protected navigateMenuTree({ eventId, event: { dataItem } }: MenuNodeArgs): void {
    // Other tree events come here too, and they are handled as the opening of a folder whatever
    // the record says.
    const isPress = eventId === 'oxOnSelectionChange';
    // A second press on the open folder closes its list. The comparison goes by id as well, so it
    // still holds after the menu was loaded again.
    if (isPress && this.isExtended && isSameItem(dataItem, this.currentNodeSelection)) {
      this.hideSecondaryPanel();
      return;
    }
    // Must happen before the next line overwrites the value. With A chosen and B pressed, A
    // becomes the last node and B the current one; a further event for B makes both B, which
    // `collapseParentMenu` checks.
    this.lastNodeSelected = this.currentNodeSelection;
    this.currentNodeSelection = dataItem;
    if (dataItem.folder || !isPress) {
      this.expandNode(dataItem.id);
      this.selectNode(dataItem);
      this.showSecondaryPanel(entriesOfFolder(this.menuModel.items, dataItem.id));
    } else {
      this.hideSecondaryPanel();
      // Emptied so that a return to this tab does not open the folder that was left for this
      // entry.
      this.secondaryPanelMenuData = [];
      this.callbacks.itemClickAction(dataItem);
    }
  }

  /**
   * The first step may close the side list, and `isExtended` is read again after it. If the list
   * was closed, only the selection is put back; if it is still open, it changes to the entries of
   * the folder that was collapsed.
   */
  protected collapseParentMenu({ event: { index, dataItem } }: MenuNodeArgs): void {
    const { currentNodeSelection } = this;
    if (isSameItem(currentNodeSelection, this.lastNodeSelected)) {
      this.hideSecondaryPanel();
    }
    if (this.isExtended) {
      this.showSecondaryPanel(entriesOfFolder(this.menuModel.items, dataItem.id));
      // The tree tells an id in place of the position when it closes a node that was pressed again.
      this.selectNode(index === dataItem.id ? currentNodeSelection : dataItem);
    } else if (currentNodeSelection) {
      this.selectNode(currentNodeSelection);
    }
  }

  private expandNode(id: string | undefined): void {
    // Keeps the keys free of duplicates and ignores a missing id, so callers may pass an optional
    // root.
    if (id && !this.expandedMenuKeys.includes(id)) {
      this.expandedMenuKeys = [...this.expandedMenuKeys, id];
    }
  }

  private selectNode(item: OxMenuItem | undefined): void {
    const { menuTree } = this;
    // The tree selects by row index, not by id, so the row has to be found first. If the item has
    // no row, or is undefined, the present selection stays.
    const row = menuTree?.treeRows.rows.find(({ node }) => isSameItem(node, item));
    if (row) {
      menuTree!.selectedKeys = [row.index];
    }
  }

  /** Closes the folders at the top, which happens whenever a side bar opens. The root stays open. */
  private closeFolders(): void {
    const isFlat = {
      menu: this.menuModel.flat,
      favorites: this.favoritesModel.flat,
      recent: false,
    };
    if (isFlat[this.currentTab] && this.model.extensionModel) {
      this.model.extensionModel.extended = false;
    }
    // Only entries without a parent are closed. With root r, top folders a and b, and the keys r,
    // a and a1, where a1 lies in a, the set ends up as a and b, and the keys become r and a1.
    const roots = new Set<OxTreeKey | undefined>(
      this.menuModel.items?.filter(({ parentId }) => !parentId).map(({ id }) => id),
    );
    roots.delete(this.menuModel.rootMenuId);
    this.expandedMenuKeys = this.expandedMenuKeys.filter((key) => !roots.has(key));
  }

  // Folders of the favourites

  protected navigateFavsTree({ event: { dataItem } }: FolderNodeArgs): void {
    // Only the id is kept; `restoreTab` then finds the folder by it and opens the side list if the
    // folder has items, or closes it if not.
    this.currentFavFolderId = dataItem.id;
    this.restoreTab();
  }

  // The entries of a folder, beside the tabs

  private showSecondaryPanel(entries: OxMenuItem[]): void {
    if (entries.length) {
      // Copied, so the kept array is separate from the one passed in.
      this.secondaryPanelMenuData = [...entries];
      this.expandPanel();
    } else {
      this.hideSecondaryPanel();
    }
  }

  hideSecondaryPanel(): void {
    // Searches and tab changes call this whether or not the list is open. Without the condition
    // each call would set the side bar back to its stored width.
    if (this.isExtended) {
      this.model.extensionModel!.extended = false;
      this.setPanelWidth(this.storedWidth);
    }
  }

  /** Shows entries that the application has loaded anew. */
  private refreshSecondaryPanel(): void {
    // The kept records may be outdated, but the parent id of the first one still tells which
    // folder to read from the new items.
    const [first] = this.secondaryPanelMenuData;
    if (first && this.isExtended && this.currentTab === 'menu') {
      this.secondaryPanelMenuData = entriesOfFolder(this.menuModel.items, first.parentId);
    }
  }

  private expandPanel(): void {
    // While the list is open, a further call must not add its width a second time.
    if (!this.isExtended) {
      const width = this.sidebarService.getWidth(panelName, true) ?? sideBarWidth;
      const present = parseFloat(String(this.panelHost?.model.width ?? this.storedWidth));
      (this.model.extensionModel ??= {}).extended = true;
      // Widths may be numbers or strings such as '320px', so both are parsed before they are
      // added. A present width of 320 and a list of 300 make 620, which a window of 600 cuts down
      // to 600.
      this.setPanelWidth(Math.min(present + parseFloat(String(width)), window.innerWidth));
    }
  }

  private get storedWidth(): number | string {
    return this.sidebarService.getWidth(panelName) ?? sideBarWidth;
  }

  private setPanelWidth(width: number | string): void {
    // Without a host there is nothing to resize, so the width is dropped.
    if (this.panelHost) {
      this.panelHost.model.width = width;
    }
  }

  // Focus

  focusSearchBox(): void {
    this.searchBox?.setFocus();
  }

  focusFirstResult(): void {
    // The search has only changed its data at this point. The timer lets Angular draw the results
    // first, otherwise the focus would look for a row among the old ones.
    this.subs.addByKey(
      'focus',
      timer(0).subscribe(() => this.keys.focusFirstMenuItem()),
    );
  }
}

/** An application that loads its menu anew makes new records of the same entries. */
function isSameItem(item: OxMenuItem | undefined, other: OxMenuItem | undefined): boolean {
  // Records without an id match only if they are the same object, and undefined matches nothing,
  // not even undefined.
  return !!item && (item === other || (!!item.id && item.id === other?.id));
}
