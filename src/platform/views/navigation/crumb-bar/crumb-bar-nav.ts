import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { Router } from '@angular/router';
import { ModelField } from '@platform/components/base/model-field';
import { OxValueComponent } from '@platform/components/base/value-component';
import { OxGrowingList } from '@platform/components/growing-list/growing-list';
import { OxPopover } from '@platform/components/tooltip/popover';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { searchBoxStrings } from '@platform/core/strings/search-box-strings';
import { oxFormat, oxStrEqCi } from '@platform/core/utils/text';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import type { OxDataView } from '@platform/data/views/data-view';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import { filterByText } from '@platform/kit/list/list-navigation';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import type { OxCrumbBar, OxCrumbBarNavModel, OxNavDataItem, OxSysPage } from '../navigation-model';
import { OxNavigationService } from '../navigation-service';
import { navigationStrings } from '../navigation-strings';
import { whenPageOpens } from '../open-page-binding';
import { captionValue, fillPageCaption, valueText } from '../page-caption';
import type { WriteDate } from '../page-caption';
import { findPageNodes } from '../page-tree';
import type { OxCrumbDropDownItem, OxCrumbItem } from './crumb-item';
import { OxCrumbPath, recordText, viewOfPage } from './crumb-path';

/** An application performs it to take back the choice of a record that it was told of. */
const cancelActivity = 'onGenericEventCancelled';
const searchDelay = 200;

const rowEvents = [OxBindingEventType.RowChanged, OxBindingEventType.RowReplaced];
const followedEvents = [
  ...rowEvents,
  OxBindingEventType.RowAdded,
  OxBindingEventType.RowDeleted,
  OxBindingEventType.ViewLoaded,
  OxBindingEventType.ViewAdded,
  OxBindingEventType.Rollback,
];

/**
 * The way from the first page over records and pages to the current one. Behind each step there is a list
 * of what else may be chosen there. The bar also writes the title of the view.
 */
@Component({
  selector: 'ox-crumb-bar-nav',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxGrowingList, OxPopover, OxSearchBox],
  templateUrl: './crumb-bar-nav.html',
  styleUrl: './crumb-bar-nav.scss',
  host: { '(document:click)': 'documentClick($event)' },
})
export class OxCrumbBarNav extends OxValueComponent<OxCrumbBarNavModel> implements OxCrumbBar {
  /** The top pages of the current tab. */
  @Input() @ModelField() items?: OxNavDataItem[];

  /** The steps, the first page first. */
  currentItems: OxCrumbItem[] = [];
  /** Whether the list of a step is open, and of which. */
  popupAction = false;
  popupItemIndex = 0;
  /** What the open list shows. */
  filteredItems: OxCrumbDropDownItem[] = [];
  /** Whether the record that the tab is about is new and not saved yet. */
  isRowModeAdded = false;
  /** The title that the current page gives the view. */
  currentCaption = '';
  protected searchModel: OxSearchBoxModel = {};
  protected readonly strings = navigationStrings;
  private searchTerm = '';
  private path?: OxCrumbPath;
  /** The views that the caption takes values from. */
  private currentDataViews: string[] = [];
  /** Whether a record was chosen in the first list that the tab doesn't show yet. */
  private isRootRecordChosen = false;
  /** What the record is called that the tab was about last. */
  private topRecordText = '';
  private readonly activities = inject(OxGenericActivityService);
  private readonly bindingEvents = inject(OxBindingEventService);
  private readonly international = inject(OxInternationalizationService);
  private readonly navigation = inject(OxNavigationService);
  private readonly popups = inject(OxPopupService);
  private readonly router = inject(Router);

  constructor() {
    super();
    this.initializeModel();
  }

  override getDefaultModel(): Partial<OxCrumbBarNavModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxCrumbBarNav',
      configKey: 'ox-crumb-bar-nav',
      items: [],
    };
  }

  // Life cycle

  override initializeModel(): void {
    super.initializeModel();
    const { model } = this.navigation;
    this.model.oxBinding = model.sysPageDataView;
    model.crumbBarNavModel = this.model;
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const followedViews = () => [...this.currentDataViews, ...this.navigation.relatedDataViews];
    this.subs.sink = this.bindingEvents
      .subscribeToViewEvents(followedEvents, followedViews)
      .subscribe((event) => this.followRecords(event));
    this.activities.registerHandler(
      OxActivityPhase.onActivity,
      (isCancelled: unknown) => isCancelled && this.takeChoiceBack(),
      cancelActivity,
      cancelActivity,
    );
  }

  override ngOnDestroy(): void {
    const { navigation } = this;
    // Another bar may have come before this one leaves.
    if (navigation.model.crumbBarNavModel === this.model) {
      navigation.model.crumbBarNavModel = undefined;
      navigation.navDataItems = undefined;
    }
    this.activities.unregisterHandler(cancelActivity);
    super.ngOnDestroy();
  }

  /** Begins anew, at the tab that is to be shown first. */
  protected override vOnInitialBindingValue(): void {
    const { navigation } = this;
    const { sysPagesView, sysTabsView } = navigation;
    if (!sysPagesView || !sysTabsView) {
      return;
    }
    navigation.lastViewedTabPage = '';
    sysTabsView.row = Math.max(
      sysTabsView.findRowIndex((tab) => tab['defaultTab']),
      0,
    );
    const [topPage] = navigation.buildTabTree(sysTabsView.get('page'));
    if (topPage) {
      navigation.setCurrentSysPage(topPage);
    } else {
      navigation.clearCurrentSysPage();
    }
    this.reLoadCrumb(false, true);
  }

  // Following the pages and their data

  override bindingEventsHandler({ event }: OxBindingEvent): void {
    if (event === OxBindingEventType.RowChanged) {
      const page = this.navigation.sysPageRow;
      if (page) {
        this.navigation.setCurrentSysPage(page);
        this.showWay();
      }
    } else if (event === OxBindingEventType.ViewLoaded || event === OxBindingEventType.ViewAdded) {
      this.vOnInitialBindingValue();
    }
  }

  private followRecords({ event, view }: OxBindingEvent): void {
    const { navigation, items = [] } = this;
    const [topPage] = items;
    if (topPage && navigation.navigationEnabled() && !navigation.getCurrentSysPage()) {
      navigation.setCurrentSysPage(topPage);
    }
    const isTopView = !!topPage && oxStrEqCi(viewOfPage(topPage.oxBinding)?.viewName, view);
    if (!isTopView) {
      this.showWay();
      return;
    }
    if (rowEvents.includes(event)) {
      navigation.clearDisabled();
      navigation.expandedKeys = ['0'];
      navigation.setNodeIndexes(items);
      navigation.treeNavModel?.expandedKeyChange();
    }
    this.isRootRecordChosen = false;
    const isOther = this.readTopRecordText() !== this.topRecordText;
    if (isOther || this.isRowModeAdded) {
      this.reLoadCrumb();
    } else {
      this.showWay();
    }
  }

  private get topView(): OxDataView | undefined {
    return viewOfPage(this.items?.[0]?.oxBinding);
  }

  private readTopRecordText(): string {
    return recordText(this.topView?.curDataRow, this.items?.[0]?.oxBinding, this.writeDate);
  }

  // The way

  reLoadCrumb(addedMode = false, tabChange = false): void {
    const { navigation, items = [] } = this;
    const [topPage] = items;
    this.topRecordText = this.readTopRecordText();
    this.isRootRecordChosen &&= !tabChange;
    if (tabChange || navigation.sysPagesView?.row === 0) {
      const { lastViewedTabPage } = navigation;
      const [lastPage] = tabChange ? findPageNodes(items, lastViewedTabPage, 'pageId') : [];
      this.navigateTo((lastPage ?? topPage)?.pageId);
    }
    this.showWay(addedMode);
  }

  /** Goes to a page of the current tab. */
  navigateTo(pageId: string | undefined): void {
    if (pageId && findPageNodes(this.items, pageId, 'pageId').length) {
      // The way follows the row, once nobody has refused it.
      this.navigation.goToRowOfPage(pageId);
    }
  }

  refreshDropdownItems(): void {
    this.showWay();
  }

  private showWay(addedMode = false): void {
    const { navigation, items = [] } = this;
    const [rootPage] = navigation.sysPages;
    this.isRowModeAdded = addedMode || this.topView?.get('RowMod') === 'A';
    if (!rootPage || !items.length) {
      this.currentItems = [];
      return;
    }
    const currentPageId = navigation.getPageID();
    this.path = new OxCrumbPath({
      nodes: items,
      rootPage,
      currentPageId: navigation.shownPage?.pageId ?? '',
      hiddenPages: navigation.hiddenPages,
      isRootRecordChosen: this.isRootRecordChosen,
      writeDate: this.writeDate,
    });
    this.currentItems = this.path.build(this.rootTitle(rootPage), this.isRowModeAdded);
    const [node] = findPageNodes(items, currentPageId, 'pageId');
    if (node) {
      navigation.updateTree(currentPageId, String(node.id));
    }
    this.reloadCaption();
    this.updateList();
  }

  private rootTitle({ itemCaption = '' }: OxSysPage): string {
    return this.oxComponentShared.titleSet ? (this.navigation.shellTitle ?? '') : itemCaption;
  }

  // The title of the view

  reloadCaption(): void {
    const { pageCaption = '' } = this.navigation.shownPage ?? {};
    this.currentDataViews = [];
    this.currentCaption = fillPageCaption(pageCaption, (binding) => this.readValue(binding));
    this.navigation.setViewTitle(this.currentCaption);
    this.oxComponentShared.oxEvents.broadcast(OxEvents.TitleSetFromCrumbar);
  }

  private readValue(binding: string): string {
    const { view, column = '' } = OxBindingService.parseBinding(binding);
    this.currentDataViews.push(view);
    const value = this.dataModel?.view(view)?.get(column);
    return (this.isDate(binding) ? captionValue : valueText)(value, this.writeDate);
  }

  /** Whether an application says at once that a column holds dates. */
  private isDate(binding: string): boolean {
    let datatype: unknown;
    this.activities
      .ask<{ datatype?: string }[]>('GetExtendedProperty', binding)
      .subscribe((properties) => (datatype = properties?.[0]?.datatype));
    return datatype === 'datetime';
  }

  private readonly writeDate: WriteDate = (date) =>
    this.international.formatDate(this.international.parseDate(date) ?? date);

  // The user's choices

  protected onOxCrumbBarItemClick(crumb: OxCrumbItem, index: number): void {
    whenPageOpens(crumb.oxBinding, () => {
      const { routerLink, reqItem, navData, pageId = '', id } = crumb;
      if (routerLink) {
        void this.router.navigateByUrl(routerLink);
      } else if (reqItem.isData) {
        this.navigation.updateTree(navData.pageId, String(navData.id));
      } else {
        this.navigation.updateTree(pageId, id);
      }
      this.oxEventHandler('oxOnClick', { item: crumb, index });
    });
  }

  protected selectDropDownItem(entry: OxCrumbDropDownItem, index: number): void {
    whenPageOpens(this.currentItems[index].oxBinding, (goBack) => {
      if (entry.isBindingData) {
        this.chooseRecord(entry, index, goBack);
      } else {
        this.navigateTo(entry.navData.pageId);
        this.closeList();
      }
    });
  }

  private chooseRecord(entry: OxCrumbDropDownItem, index: number, goBack: () => void): void {
    const view = entry.dataView!;
    const { topView } = this;
    // The rows may have moved while the choice waited for its turn.
    const row = view.data.indexOf(entry.dataRow!);
    const isInRootList = index === 0;
    if (row < 0) {
      // The tab shows this record already, which the first page doesn't list.
      this.reLoadCrumb();
      view.row = 0;
      return;
    }
    const isNewRecordLeft = isInRootList && !!topView?.hasAdded;
    const isShown = isInRootList ? row > 0 && topView?.row === row : true;
    if (view.row === row && isShown && !isNewRecordLeft) {
      return;
    }
    const isLastStep = index === this.currentItems.length - 1;
    view.trySetRow(row, isNewRecordLeft).subscribe(({ cancelled }) => {
      if (cancelled) {
        goBack();
        return;
      }
      if (isNewRecordLeft) {
        dropNewRecords(topView, view);
      }
      if (isInRootList) {
        this.isRootRecordChosen = true;
        this.reLoadCrumb();
      }
      if (!isLastStep) {
        this.navigation.updateTree(entry.navData.pageId, String(entry.navData.nodeIndex));
      }
      this.navigation.emitCrumbBarDropDownEvent(entry);
      this.closeList();
    });
  }

  /** Shows the record again that the tab is about. */
  private takeChoiceBack(): void {
    this.isRootRecordChosen = false;
    this.showWay();
  }

  // The list behind a step

  protected popUp(index: number, isByKey: boolean): void {
    this.popupAction = !this.popupAction;
    this.popupItemIndex = index;
    this.searchTerm = '';
    this.searchModel = {
      title: '',
      placeholder: searchBoxStrings.search,
      searchValue: '',
      debounceTime: searchDelay,
      autoFocus: isByKey,
      onChange: (term) => {
        this.searchTerm = term;
        this.updateList();
      },
    };
    this.updateList();
  }

  /** Fills the open list with what there is to choose now. */
  private updateList(): void {
    const crumb = this.currentItems[this.popupItemIndex];
    this.popupAction &&= !!crumb?.hasDropDownItems;
    if (this.popupAction) {
      crumb.dropDownItems = this.path!.list(crumb);
      this.filteredItems = filterByText(crumb.dropDownItems, this.searchTerm, ({ description }) =>
        this.getString(description),
      );
    }
  }

  /** Opens a long list at what is chosen in it. */
  protected showActiveEntry(list: OxGrowingList<OxCrumbDropDownItem>): void {
    const index = this.filteredItems.findIndex(({ active }) => active);
    list.showUpTo(index);
    list.element.children[index]?.scrollIntoView({ block: 'center' });
  }

  private closeList(): void {
    this.popupAction = false;
  }

  /** Closes the list by a key, which leaves the focus where it was opened. */
  protected leaveList(arrow: HTMLElement): void {
    this.closeList();
    arrow.focus();
  }

  protected moveFocus(event: Event, step: number): void {
    const list = event.currentTarget as HTMLElement;
    const stops = Array.from(list.querySelectorAll<HTMLElement>('input, li > button'));
    stops[stops.indexOf(document.activeElement as HTMLElement) + step]?.focus();
    event.preventDefault();
  }

  protected documentClick({ target }: Event): void {
    // What a press has removed from the page was part of the list.
    const isGone = !(target as Node).isConnected;
    if (this.popupAction && !isGone && !this.isWithin(target)) {
      this.closeList();
    }
  }

  private isWithin(target: EventTarget | null): boolean {
    return this.popups.isWithin(this.elementReference.nativeElement, target);
  }

  protected itemTrackBy(_index: number, { id }: OxCrumbDropDownItem): string | number {
    return id;
  }

  protected listLabel({ title }: OxCrumbItem): string {
    return oxFormat(this.strings.showList, this.getString(title));
  }
}

/** Drops the record that was left before it was saved, unless the application has loaded others by now. */
function dropNewRecords(topView: OxDataView | undefined, rootView: OxDataView): void {
  if (topView === rootView) {
    rootView.clearRows(rootView.addedRows());
  } else if (topView?.hasAdded) {
    topView.clear();
  }
}
