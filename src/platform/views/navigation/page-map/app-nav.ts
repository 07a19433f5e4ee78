/*
 * Draws a map around the current row of the pages, searches the pages, cards and fields near it,
 * and opens what the user picks. Events of the bindings and changes of page visibility lead, after
 * a short rest, to `buildNavigationItems`, which reads the map from the state of the navigation
 * service and merges it into the component's model. The same step gathers the list that the search
 * runs on, so a search finds only what the last drawn map reached. Opening goes through the data
 * first, then the row, and only then is the focus set.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, ViewEncapsulation, inject } from '@angular/core';
import { debounceTime, filter, tap } from 'rxjs';
import { OxDesignableComponent } from '@platform/components/base/designable-component';
import type { OxDesignableModel } from '@platform/components/base/designable-component';
import { OxSvgIcon } from '@platform/components/svg-icon/svg-icon';
import { escapeHtml } from '@platform/core/escape-html';
import { OxEvents } from '@platform/core/events';
import { oxFormat, oxStrEqCi } from '@platform/core/utils/text';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { isViewAmong } from '@platform/data/binding/view-key';
import { dataLayer } from '@platform/data/data-layer';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import { OxMessageHandlerService } from '@platform/shell/messages/message-handler-service';
import { OxMessageLevel, OxMessageType } from '@platform/shell/messages/message-types';
import { OxVirtualPageType } from '../navigation-model';
import type { OxPageVisibility } from '../navigation-model';
import { OxNavigationService } from '../navigation-service';
import { navigationStrings } from '../navigation-strings';
import { whenPageOpens } from '../open-page-binding';
import { findPage } from '../page-tree';
import { OxPageMapReader, searchPages } from './page-map';
import type { OxAppNavItem, OxPageMap, OxSearchResult } from './page-map';

/**
 * The map and the search results lie side by side in one model. Both are partial because neither
 * exists before the first map is drawn or the first search is made.
 */
type OxAppNavModel = OxDesignableModel & Partial<OxPageMap> & Partial<OxSearchResult>;

/** What gets the focus on the page that is opened. */
type FocusTarget = Pick<OxAppNavItem, 'id' | 'text' | 'oxBinding'>;

/** How long events must rest before the map is drawn anew, in milliseconds. */
const restTime = 100;
const searchDelay = 200;

const { RowRule, ViewLoaded, RowReplaced, RowChanged } = OxBindingEventType;

/**
 * The map of data-driven pages: where the user is, what the page holds and which pages lie below it. A
 * search finds the pages, cards and fields around.
 */
@Component({
  selector: 'ox-app-nav',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxSearchBox, OxSvgIcon],
  templateUrl: './app-nav.html',
  styleUrl: './app-nav.scss',
})
export class OxAppNavComponent extends OxDesignableComponent<OxAppNavModel> {
  protected readonly strings = navigationStrings;
  protected isSearching = false;
  protected readonly searchModel: OxSearchBoxModel = {
    placeholder: navigationStrings.search,
    title: '',
    searchValue: '',
    debounceTime: searchDelay,
    autoFocus: false,
    onChange: (text) => this.onSearchValueChange(text),
  };
  /**
   * Keyed by the type of an entry; a type that isn't listed here has no icon.
   */
  protected readonly icons: Partial<Record<string, string>> = {
    [OxVirtualPageType.Page]: 'mdi mdi-card-multiple',
    [OxVirtualPageType.Card]: 'mdi mdi-card-text',
    [OxVirtualPageType.List]: 'mdi mdi-format-list-bulleted-square',
    [OxVirtualPageType.Field]: 'mdi mdi-form-textbox',
  };
  /** All that a search can find. */
  private flatSearchList: OxAppNavItem[] = [];
  private readonly bindingEvents = inject(OxBindingEventService);
  private readonly messages = inject(OxMessageHandlerService);
  private readonly navigation = inject(OxNavigationService);

  override getDefaultModel(): Partial<OxAppNavModel> {
    return { ...super.getDefaultModel(), objectName: 'OxAppNavComponent', configKey: 'ox-app-nav' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { navigation } = this;
    // The filter stands before the rest time, so events that don't concern the map can't put off a
    // redraw that is due.
    this.subs.sink = this.bindingEvents
      .subscriber()
      .pipe(
        filter((event) => this.changesMap(event)),
        debounceTime(restTime),
      )
      .subscribe(() => this.buildNavigationItems());
    // Each change is noted before the rest time, which lets only the last of a burst through. When
    // two pages are hidden within 100 ms, both are recorded and the map is drawn once.
    this.subs.sink = this.oxComponentShared.oxEvents
      .on<OxPageVisibility>(OxEvents.OxTreeNodeVisibleStatus)
      .pipe(
        tap((change) => navigation.setHiddenNodeAsPerRowRuleNode(change)),
        debounceTime(restTime),
      )
      .subscribe(() => this.buildNavigationItems());
    // The cards of a stack are found through it.
    navigation.hidePages(({ hide, parentCardStackId }) => !!hide || !!parentCardStackId);
    // Draws the first map without waiting for an event, after the pages to hide have been noted.
    this.buildNavigationItems();
  }

  /**
   * Moving to another row matters only in the view of the pages. In a related view, `RowChanged`
   * alone gives false, but together with `isRowCountChanged` it gives true, as rows that come or
   * go can enable or disable pages.
   */
  private changesMap({ event, view, isRowCountChanged }: OxBindingEvent): boolean {
    const { model, relatedDataViews } = this.navigation;
    const isOfPages = oxStrEqCi(view, model.sysPageDataView);
    return (
      (isOfPages && event === RowChanged) ||
      ((isOfPages || isViewAmong(view, relatedDataViews)) &&
        (!!isRowCountChanged || [RowRule, ViewLoaded, RowReplaced].includes(event)))
    );
  }

  /** Draws the map around the current page; it stays as it is while there is none. */
  buildNavigationItems(): void {
    const { navigation, model } = this;
    // Has to run before the reader is made: it works out `disabledPages` anew, and the reader is
    // given that list. The tree it returns isn't needed here.
    navigation.filterOutTreeDataAsPerInvisibleRowRule();
    const { sysPages } = navigation;
    const reader = new OxPageMapReader(sysPages, navigation.hiddenPages, navigation.disabledPages);
    const map = reader.read(navigation.sysPageRow);
    // When nothing differs, the model keeps its present objects and the search list isn't gathered
    // again.
    if (map && !isShown(map, model)) {
      Object.assign(model, map);
      // The search begins at the first of the parent pages. With parents A and B above page C it
      // starts from A; without parents it starts from C itself.
      const top = findPage(sysPages, map.parentPages[0]?.id ?? map.currentSysPageId);
      this.flatSearchList = top ? reader.listForSearch(top, navigation.gridCaptions.value) : [];
    }
  }

  // Search

  private onSearchValueChange(text: string): void {
    // Blanks alone don't count as a search, though the text is passed on as it was typed.
    this.isSearching = !!text.trim();
    Object.assign(this.model, searchPages(this.flatSearchList, text, this.model));
  }

  /**
   * Sections without a match are dropped, so before the first search the result is empty.
   */
  protected get searchSections(): { title: string; items: OxAppNavItem[] }[] {
    const { searchByPage = [], searchByCard = [], searchByField = [] } = this.model;
    return [
      { title: this.strings.pages, items: searchByPage },
      { title: this.strings.cards, items: searchByCard },
      { title: this.strings.fields, items: searchByField },
    ].filter(({ items }) => items.length > 0);
  }

  protected onSearchItemClick({
    id,
    type,
    text,
    oxBinding,
    parentPageId = '',
  }: OxAppNavItem): void {
    // A field has no row of its own to open. For field F on page P, P is opened and F stays the
    // target of the focus.
    const pageId = type === OxVirtualPageType.Field ? parentPageId : id;
    this.onPageChange(pageId, { id, text, oxBinding });
  }

  // Opening an entry

  /** Goes to a page or a part of one, unless somebody refuses it. A card in a stack gets the focus there. */
  protected onPageChange(pageId: string, target?: FocusTarget): void {
    const { navigation } = this;
    const { sysPages } = navigation;
    const entry = findPage(sysPages, pageId);
    // For a card in a stack, the entry of the stack is opened in its place. If that can't be
    // found, nothing happens.
    const page = entry?.parentCardStackId ? findPage(sysPages, entry.parentCardStackId) : entry;
    if (!page) {
      return;
    }
    // The data must be current before the row is proposed. If the row is then refused, `goBack`
    // restores the former data, so that data and page don't drift apart.
    whenPageOpens(page.oxBinding, (goBack) =>
      navigation.tryOpenPage(page).subscribe(({ cancelled }) => {
        if (cancelled) {
          goBack();
        } else {
          // Only a card in a stack hands over its id; any other entry was opened itself.
          this.focusOpened(page === entry ? undefined : pageId, target);
        }
      }),
    );
  }

  private focusOpened(cardId: string | undefined, target: FocusTarget | undefined): void {
    const { oxEvents } = this.oxComponentShared;
    if (cardId) {
      oxEvents.broadcast(OxEvents.OxSetFocus, { id: cardId });
    }
    // A field that rules hide can't take the focus, so a message names it instead.
    if (target && isHiddenByRules(target)) {
      const message = oxFormat(this.strings.hiddenFieldMsg, escapeHtml(target.text));
      const level = OxMessageLevel.info;
      this.messages.handleMessage({ type: OxMessageType.Toast, level, message });
    } else if (target) {
      // The page is drawn by then.
      setTimeout(() => oxEvents.broadcast(OxEvents.OxSetFocus, target));
    }
  }
}

/**
 * Compares only the properties that the new map brings, by their JSON text; search results in the
 * model play no part.
 */
function isShown(map: OxPageMap, model: OxAppNavModel): boolean {
  return Object.entries(map).every(
    ([name, value]) => JSON.stringify(value) === JSON.stringify(model[name as keyof OxPageMap]),
  );
}

/**
 * Without a column, a view or a current row the answer is false, so the target gets the focus and
 * no message appears.
 */
function isHiddenByRules({ oxBinding }: FocusTarget): boolean {
  const { view: viewId, column } = OxBindingService.parseBinding(oxBinding);
  const view = column ? dataLayer.model?.view(viewId) : undefined;
  const row = view?.curDataRow;
  return !!view && !!row && view.isColumnHiddenByRules(row, column!);
}
