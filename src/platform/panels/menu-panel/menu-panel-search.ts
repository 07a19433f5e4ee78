import { OxTextAlign } from '@platform/core/enums/control-enums';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import type { OxDropdownButtonModel } from '@platform/shell/actions/dropdown-button';
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type {
  OxShellListEntry,
  OxShellMenuPanelModel,
} from '@platform/shell/application-menu/menu-panel-model';
import { hasTag } from '../multi-level-menu/menu-rows';
import { multiLevelMenuStrings } from '../multi-level-menu/multi-level-menu-strings';
import { filterEntries } from './favorites-filter';
import { menuPanelStrings } from './menu-panel-strings';
import { findEntries, hasType, otherTypes } from './menu-search';

export type OxMenuPanelTab = 'menu' | 'favorites' | 'recent';

/** What the search needs of the panel. */
export interface OxMenuPanelSearchHost {
  readonly model: OxShellMenuPanelModel;
  readonly isMobile: boolean;
  readonly currentTab: OxMenuPanelTab;
  hideSecondaryPanel(): void;
  /** Shows the current tab as it is without a search. */
  restoreTab(): void;
  focusSearchBox(): void;
  /** Puts the focus on the first result, once it is drawn. */
  focusFirstResult(): void;
}

const noFilterIcon = 'mdi mdi-filter-outline';
const filterIcon = 'mdi mdi-filter';

/** The panel's search box with the type filter beside it, and what they find. */
export class OxMenuPanelSearch {
  /** The text as typed. */
  searchTerm = '';
  /** Whether results are shown in place of the tabs' usual contents. */
  isSearching = false;
  /** The type that the menu's entries must be of; empty for any. */
  appFilterValue = '';
  /** The entries of the menu that are shown as results. */
  menuSearchData: OxMenuItem[] = [];
  /** The same before the type filter. */
  retriveMenuData: OxMenuItem[] = [];
  recentSearchData: OxShellListEntry[] = [];

  readonly searchModel: OxSearchBoxModel;
  readonly appMenuModel: OxDropdownButtonModel;

  constructor(private readonly panel: OxMenuPanelSearchHost) {
    this.searchModel = {
      title: '',
      placeholder: oxStrKey(multiLevelMenuStrings.$id, 'search'),
      searchValue: '',
      debounceTime: 200,
      // On a phone the keyboard would cover the menu.
      autoFocus: !panel.isMobile,
      onChange: (text) => this.takeText(text),
    };
    this.appMenuModel = {
      text: '',
      tooltip: oxStrKey(menuPanelStrings.$id, 'filter'),
      align: OxTextAlign.Right,
      showCaretIcon: false,
      icon: noFilterIcon,
      translate: true,
      data: [
        this.createChoice('All', 'all', ''),
        this.createChoice('E', 'entry'),
        this.createChoice('T', 'tracker'),
        this.createChoice('R', 'report'),
        this.createChoice('P', 'process'),
        this.createChoice(otherTypes, 'others'),
      ],
    };
  }

  private createChoice(id: string, key: string, value = id) {
    const captionResourceId = oxStrKey(menuPanelStrings.$id, key);
    return { id, captionResourceId, onAction: () => this.getFilterByType(value) };
  }

  /** Whether the type filter is offered: to narrow results, never a whole menu. */
  get isFilterShown(): boolean {
    return this.panel.currentTab === 'menu' && (this.isSearching || !!this.searchTerm);
  }

  /** On phones the multi-level menu searches by itself; here it is only told what for. */
  private get isMenuElsewhere(): boolean {
    return this.panel.isMobile && !this.panel.model.menuModel.flat;
  }

  private takeText(text: string): void {
    this.searchTerm = text;
    this.panel.model.menuModel.searchTerm = text;
    this.search(text);
    // The keyboard of a phone would close with every pause.
    if (text && !this.panel.isMobile) {
      this.panel.focusFirstResult();
    }
  }

  /** Searches what the current tab shows. */
  search(text: string): void {
    if (!text) {
      this.resetSearchResults();
      return;
    }
    const wanted = text.trim().toLocaleLowerCase();
    this.panel.hideSecondaryPanel();
    this.isSearching = true;
    if (this.panel.currentTab === 'menu') {
      this.searchMenuItems(wanted);
    } else if (this.panel.currentTab === 'recent') {
      this.recentSearchData = filterEntries(this.panel.model.recentModel.items, wanted);
    }
  }

  /** Finds the same again among entries that have been loaded anew. */
  refresh(): void {
    if (this.searchTerm) {
      this.search(this.searchTerm);
    }
  }

  private searchMenuItems(text: string): void {
    const { menuModel } = this.panel.model;
    const { items } = menuModel;
    if (items && !this.isMenuElsewhere) {
      this.retriveMenuData =
        menuModel.onSearch?.(items, text, hasTag) ?? findEntries(text, items, menuModel);
      this.menuSearchData = this.filterByType(this.retriveMenuData);
    }
  }

  /** Shows only entries of a type; all of them again for an empty one. */
  getFilterByType(type: string): void {
    const { menuModel } = this.panel.model;
    this.setFilter(type);
    if (!type && !this.searchTerm) {
      this.resetSearchResults();
    } else if (!this.isMenuElsewhere) {
      const all = this.searchTerm ? [] : (menuModel.items ?? []);
      this.panel.hideSecondaryPanel();
      this.isSearching = true;
      this.menuSearchData = this.filterByType(
        this.retriveMenuData.length ? this.retriveMenuData : all,
      );
    }
  }

  private setFilter(type: string): void {
    this.appFilterValue = type;
    this.appMenuModel.icon = type ? filterIcon : noFilterIcon;
    this.panel.model.menuModel.isListed =
      type && this.isMenuElsewhere ? (item) => hasType(item, type) : undefined;
  }

  private filterByType(items: OxMenuItem[]): OxMenuItem[] {
    const type = this.appFilterValue;
    return type ? items.filter((item) => hasType(item, type)) : items;
  }

  /** Ends the search. */
  resetSearchResults(): void {
    this.setFilter('');
    this.isSearching = false;
    this.menuSearchData = [];
    this.retriveMenuData = [];
    this.recentSearchData = [];
    this.panel.restoreTab();
    this.panel.focusSearchBox();
  }

  /** The type filter belongs to the menu and ends when the user leaves it. */
  followTab(): void {
    const isOnMenu = this.panel.currentTab === 'menu';
    this.appMenuModel.disabled = !isOnMenu;
    if (!isOnMenu) {
      this.setFilter('');
    }
    if (this.isSearching) {
      this.search(this.searchTerm);
    }
  }
}
