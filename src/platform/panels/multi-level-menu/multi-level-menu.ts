/*
 * Drives a menu that is held as a flat list of entries and shown one level at a time. A level is
 * shown by setting the current parent and its rows, while the crumb bar's model keeps the path to
 * it; opening a folder extends that path and following a crumb shortens it. Each change detection
 * check first brings the search up to date and then chooses between its rows and those of the
 * level. Pointer, context menu and keyboard all end in the same navigation, which opens a folder
 * or runs an entry.
 */
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  Input,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { DoCheck, OnInit } from '@angular/core';
import { take } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxDesignableComponent } from '@platform/components/base/designable-component';
import { ModelField } from '@platform/components/base/model-field';
import { OxGrowingList } from '@platform/components/growing-list/growing-list';
import { OxContextMenu } from '@platform/components/menu/context-menu';
import type { OxContextMenuModel } from '@platform/components/menu/context-menu';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { oxStrEqCi, oxStrKey } from '@platform/core/utils/text';
import { dataLayer } from '@platform/data/data-layer';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type { OxMultiLevelMenuModel } from '@platform/shell/application-menu/multi-level-menu-model';
import { OxMenuStar } from '../menu-panel/menu-star';
import { OxCrumbBar } from './crumb-bar';
import type { OxCrumbBarModel, OxCrumbClick } from './crumb-bar';
import {
  areSameRows,
  captionOf,
  findMenuItems,
  hasTag,
  rowsOfLevel,
  rowsOfSearch,
} from './menu-rows';
import type { OxMenuRow } from './menu-rows';
import { multiLevelMenuStrings } from './multi-level-menu-strings';

/** What OX_EVENT_MENU_FAV_CHANGED carries. */
interface FavoritesChange {
  menuSetId?: string;
  removedFavorites?: { menuId: string }[];
  /**
   * Counts only when no removed favourites are named.
   */
  clear?: boolean;
}

const { $id } = multiLevelMenuStrings;
/**
 * The first crumb carries no userData, and that is what leads followCrumb back to the top level.
 */
const rootCrumbId = '$root$';
/** How many characters a search begins with. */
const leastSearchLength = 3;

/** Shows the levels of a menu one at a time, with the way back and a search through all of them. */
@Component({
  selector: 'ox-multi-level-menu',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxContextMenu, OxCrumbBar, OxGrowingList, OxMenuStar, OxSearchBox],
  templateUrl: './multi-level-menu.html',
  styleUrl: './multi-level-menu.scss',
})
export class OxMultiLevelMenu
  extends OxDesignableComponent<OxMultiLevelMenuModel>
  implements OnInit, DoCheck
{
  @Input() @ModelField() menuSetId?: string;
  /**
   * Written by the host and by the search box alike; the next check compares it with the last term
   * and searches if needed.
   */
  @Input() @ModelField() searchTerm?: string;
  @Input() @ModelField() items?: OxMenuItem[];
  @Input() @ModelField() onFavoriteAction?: OxMultiLevelMenuModel['onFavoriteAction'];
  @Input() @ModelField() openLinkExternal?: OxMultiLevelMenuModel['openLinkExternal'];

  /** The rows of the level on show. */
  currentItems: OxMenuRow[] = [];
  /** The rows of the last search. */
  searchItems: OxMenuRow[] = [];
  /** The entry whose level is on show; none at the top. */
  currentParent?: OxMenuItem;
  /** What is drawn: the level or the search, narrowed as the model asks. */
  protected rows: OxMenuRow[] = [];
  /** The row that the search box's keys have reached. */
  protected activeIndex = -1;
  protected readonly strings = multiLevelMenuStrings;
  protected readonly captionOf = captionOf;
  /**
   * Its items are replaced by a new array at each step, not changed in place.
   */
  protected readonly crumbBarModel: OxCrumbBarModel = {
    items: [],
    oxOnItemClick: ({ event }: OxComponentEventArgs<unknown, OxCrumbClick>) =>
      this.followCrumb(event.index),
  };
  protected readonly searchBoxModel: OxSearchBoxModel = {
    placeholder: oxStrKey($id, 'search'),
    title: oxStrKey($id, 'searchTitle'),
    searchValue: '',
    debounceTime: 200,
    // On a phone the keyboard would cover the menu.
    autoFocus: !inject(OxFeatureDetectionService).browserIsMobile(),
    // Only stores the term. The search itself runs in ngDoCheck.
    onChange: (term) => (this.searchTerm = term),
  };
  /**
   * One model serves all the rows and is filled anew for the row in question.
   */
  protected readonly contextMenuModel: OxContextMenuModel = { items: [] };
  /**
   * The trimmed, lower-case term that searchItems belongs to, or empty when no search is on.
   * Emptying it makes the next check search again, even for the same term.
   */
  private lastSearchTerm = '';
  private knownFilter: OxMultiLevelMenuModel['isListed'];
  /**
   * The unfiltered rows that updateRows saw last. They are compared by identity, so a level or
   * search must bring a new array to be noticed.
   */
  private knownRows: OxMenuRow[] = [];
  private readonly activities = inject(OxGenericActivityService);
  private readonly changeDetector = inject(ChangeDetectorRef);

  @ViewChild('growing') private growingList?: OxGrowingList<OxMenuRow>;
  @ViewChild(OxSearchBox) private searchBox?: OxSearchBox;

  override getDefaultModel(): Partial<OxMultiLevelMenuModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxMultiLevelMenu',
      configKey: 'ox-multi-level-menu',
      menuSetId: '',
      items: [],
      searchTerm: '',
      keyboardNavigation: true,
      openLinkExternal: true,
    };
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    // The items must be there before the top level is shown, because its rows are worked out from
    // them once.
    this.loadItemsFromView();
    this.showTopLevel();
    this.subs.sink = this.oxComponentShared.oxEvents
      .on<FavoritesChange>(OxEvents.OxMenuFavoritesChanged)
      .subscribe((change) => this.followFavorites(change));
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    // The search comes first, as it may replace the rows that updateRows then picks up.
    this.search();
    this.updateRows();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // Before the view is ready, ngOnInit takes care of the first level. Later a new list makes the
    // old rows and path stale, so the menu returns to the top and a term still present is searched
    // for in the new entries.
    if (key === 'items' && this.ngAfterViewInitCompleted) {
      this.lastSearchTerm = '';
      this.showTopLevel();
    }
  }

  /** Reads the items again and starts at the top. */
  refresh(): void {
    this.loadItemsFromView();
    this.searchTerm = '';
    this.searchBoxModel.searchTerm = '';
    this.showTopLevel();
  }

  private loadItemsFromView(): void {
    const { itemsView, idColumn, parentIdColumn, captionColumn } = this.model;
    // Without a view the items given by the host stay. A view that can't be found, or has no data,
    // gives an empty list.
    if (itemsView) {
      this.items = (dataLayer.model?.view(itemsView)?.data ?? []).map((row) => ({
        id: row[idColumn || 'id'],
        parentId: row[parentIdColumn || 'parentId'],
        caption: row[captionColumn || 'caption'],
      }));
    }
  }

  // Levels

  /** The entries of the level on show. */
  getCurrentItems(): OxMenuItem[] {
    return this.currentItems.map(({ item }) => item);
  }

  hasItems(): boolean {
    // Counts the whole level, before isListed narrows it and even while a search is on show.
    return this.currentItems.length > 0;
  }

  hasSearchItems(): boolean {
    return this.searchItems.length > 0;
  }

  private showTopLevel(): void {
    this.showLevel(undefined);
    this.crumbBarModel.items = [{ id: rootCrumbId, title: oxStrKey($id, 'allMenu'), active: true }];
  }

  private showLevel(parent: OxMenuItem | undefined): void {
    this.currentParent = parent;
    // An empty id falls back to the root as well. With the root "main", the top level shows the
    // entries whose parentId is "main"; without a root, those that have no parent.
    this.currentItems = rowsOfLevel(this.items ?? [], parent?.id || this.model.rootMenuId);
    this.activeIndex = -1;
  }

  /** Opens a folder or runs an entry, externally when Ctrl is held and the model allows it. */
  navigate(row: OxMenuRow, event?: { ctrlKey?: boolean }): void {
    const { items = [] } = this;
    // A row may hold an object that isn't in the list, such as one that onSearch made. It is then
    // looked up by id, and if that fails too, nothing happens.
    const item = items.includes(row.item)
      ? row.item
      : items.find(({ id }) => id !== undefined && id === row.item.id);
    if (!item) {
      return;
    }
    if (row.isFolder) {
      this.openFolder(item);
    } else {
      this.run(item, !!this.openLinkExternal && !!event?.ctrlKey);
    }
  }

  private openFolder(item: OxMenuItem): void {
    this.showLevel(item);
    // Opening the root entry itself adds no crumb, because its level is the top level that the
    // first crumb already stands for.
    if (!oxStrEqCi(item.id, this.model.rootMenuId)) {
      const { items: crumbs = [] } = this.crumbBarModel;
      this.crumbBarModel.items = [
        ...crumbs.map((crumb) => ({ ...crumb, active: false })),
        { title: item.caption, id: item.id, userData: item, active: true },
      ];
    }
    this.finishNavigation();
  }

  private followCrumb(index: number): void {
    // Cuts the path behind the chosen step: for All, Actions, More and index 1, All and Actions
    // remain, and Actions becomes the active end.
    const crumbs = this.crumbBarModel.items!.slice(0, index + 1);
    const last = crumbs[index];
    this.crumbBarModel.items = [...crumbs.slice(0, index), { ...last, active: true }];
    this.showLevel(last.userData as OxMenuItem | undefined);
    this.finishNavigation();
  }

  /** Brings the new level into sight, with the focus if it was on what has gone. */
  private finishNavigation(): void {
    const element = this.elementReference.nativeElement;
    // Has to be asked before the redraw, which may remove the focused element and the focus with
    // it.
    const hadFocus = element.contains(document.activeElement);
    // detectChanges draws this component's template without calling its own ngDoCheck, so the rows
    // must be renewed by hand or the old level would be drawn.
    this.updateRows();
    this.changeDetector.detectChanges();
    element.querySelector('ox-crumb-bar')?.scrollIntoView?.({ block: 'nearest' });
    if (hadFocus && !element.contains(document.activeElement)) {
      element.querySelector<HTMLElement>('.ox-menu-opener')?.focus({ preventScroll: true });
    }
    // Comes last, so that the handler finds the new level already drawn.
    this.model.onNavigation?.(this.currentParent, this.getCurrentItems());
  }

  private run(item: OxMenuItem, isExternal: boolean): void {
    const { action } = item;
    // An entry's own action goes before the model's onAction, which serves entries without one.
    if (!action) {
      this.model.onAction?.(item, this.model);
    } else if (isExternal) {
      // Puts the external action off until the present event has been dealt with, so the activity
      // below is started before it.
      setTimeout(() => action.call(item, item, { externalNavigation: true }));
    } else {
      action.call(item, item);
    }
    const args = { menuId: this.model.id ?? this.objectId, item };
    this.activities
      .performActivity(args, OxActivityPhase.onActivity, OxGenericActivityId.MultiLevelMenuAction)
      .pipe(take(1))
      .subscribe();
  }

  // Search

  private search(): void {
    const term = (this.searchTerm ?? '').trim().toLocaleLowerCase();
    // The length is taken after trimming: "ab " has two characters and ends the search.
    if (term.length < leastSearchLength) {
      this.lastSearchTerm = '';
      // This makes a new array at each check, but causes no redraw, since updateRows looks at the
      // level while there is no term.
      this.searchItems = [];
    } else if (term !== this.lastSearchTerm) {
      const { items = [], model } = this;
      this.lastSearchTerm = term;
      // An empty array from onSearch is a valid result and is kept; only null or undefined leads
      // to the built-in search.
      const found = model.onSearch?.(items, term, hasTag) ?? findMenuItems(items, term);
      const rows = rowsOfSearch(found, items, model.rootMenuId);
      // Equal results keep the old array, so that the list isn't rebuilt and the row reached by
      // the keys stays marked.
      if (!areSameRows(rows, this.searchItems)) {
        this.searchItems = rows;
        this.activeIndex = -1;
      }
    }
  }

  /** Whether less than a whole level is asked for. */
  protected get isNarrowed(): boolean {
    return !!this.lastSearchTerm || !!this.model.isListed;
  }

  /** Keeps the list as long as it would be the same. */
  private updateRows(): void {
    const rows = this.lastSearchTerm ? this.searchItems : this.currentItems;
    const { isListed } = this.model;
    // The filter runs when the rows or the function itself change, not at each check. A function
    // that starts to answer differently has no effect until one of them is replaced.
    if (rows !== this.knownRows || isListed !== this.knownFilter) {
      this.knownRows = rows;
      this.knownFilter = isListed;
      this.rows = isListed ? rows.filter(({ item }) => isListed(item)) : rows;
    }
  }

  // Pointer

  protected clickRow(row: OxMenuRow, event: MouseEvent): void {
    if (!this.preventIfViewLockInProgress('oxOnClick', event)) {
      // The keyboard's clicks count none.
      this.navigate(row, event.detail ? event : undefined);
    }
  }

  /** The middle button opens externally. */
  protected pressRow(row: OxMenuRow, event: MouseEvent): void {
    // A folder opens as usual. For an entry, the held Ctrl that is passed on counts only if
    // openLinkExternal is set.
    if (event.button === 1) {
      this.stopPropagation(event);
      this.navigate(row, { ctrlKey: true });
    }
  }

  /** Comes before the menu opens, so that it never shows the entry touched before. */
  protected fillContextMenu(row: OxMenuRow, { currentTarget }: Event): void {
    // The browser clears currentTarget once the event has been dispatched, so it is kept here for
    // later use.
    this.contextMenuModel.userData = currentTarget;
    this.contextMenuModel.items = row.isFolder
      ? []
      : [
          { text: this.strings.open, onAction: () => this.navigate(row) },
          {
            text: this.strings.openInNewTab,
            onAction: () => this.navigate(row, { ctrlKey: true }),
          },
        ];
  }

  // Keys of the search box

  protected handleSearchBoxKey(event: KeyboardEvent): void {
    // The browser's own handling is stopped only for a key that did something here; other keys go
    // on working in the text.
    if (this.model.keyboardNavigation && this.hasItems() && this.useKey(event.key)) {
      event.preventDefault();
    }
  }

  private useKey(key: string): boolean {
    if (/^(Arrow(Up|Down)|Enter)$/.test(key)) {
      this.searchTyped();
    }
    // Read after searchTyped, which may have replaced the rows and reset the index.
    const { rows, activeIndex } = this;
    const row = rows[activeIndex];
    const { items: crumbs = [] } = this.crumbBarModel;
    switch (key) {
      case 'ArrowDown':
        // From -1 this leads to the first row, and in a list of five from index 4 back to 0.
        this.activate((activeIndex + 1) % rows.length);
        return true;
      case 'ArrowUp':
        // With no row marked, or the first one, this leads to the last: for five rows to index 4,
        // and from index 3 to 2.
        this.activate((activeIndex > 0 ? activeIndex : rows.length) - 1);
        return true;
      case 'ArrowRight':
      case 'Enter':
        if (row) {
          this.activeIndex = -1;
          // Passes no event, so a held Ctrl doesn't make the keyboard open an entry externally.
          this.navigate(row);
        }
        return !!row;
      case 'ArrowLeft': {
        // In a text the key moves the caret.
        const leadsUp = !this.searchBox?.searchTerm && crumbs.length > 1;
        this.activeIndex = -1;
        if (leadsUp) {
          // The last crumb is the present level, so its parent is the last but one: index 1 in a
          // path of three.
          this.followCrumb(crumbs.length - 2);
        }
        return leadsUp;
      }
      default:
        return false;
    }
  }

  /** The key means what was typed just before, which the search box reports only after a pause. */
  private searchTyped(): void {
    this.searchTerm = this.searchBox?.searchTerm;
    // The same order as in ngDoCheck, done at once so that the key acts on the rows for the text
    // now in the box.
    this.search();
    this.updateRows();
  }

  private activate(index: number): void {
    this.activeIndex = this.rows.length ? index : -1;
    // The list is asked to show the row before its element is looked up, and an element that is
    // missing isn't scrolled to.
    this.growingList?.showUpTo(index);
    this.growingList?.element.children[index]?.scrollIntoView?.({ block: 'nearest' });
  }

  // Favourites

  private followFavorites({ menuSetId, removedFavorites, clear }: FavoritesChange): void {
    const { model, items = [] } = this;
    // A menu without a menuSetId ignores all changes, even one that names no set either.
    if (!model.menuSetId || menuSetId !== model.menuSetId) {
      return;
    }
    const removed = new Set(removedFavorites?.map(({ menuId }) => menuId));
    for (const item of items) {
      // Named favourites go before clear: if "7" is named and clear is set too, only entry "7"
      // loses its star. An entry is only ever unmarked here, not marked.
      if (removed.size ? removed.has(item.id ?? '') : clear) {
        item.favorite = false;
      }
    }
  }
}
