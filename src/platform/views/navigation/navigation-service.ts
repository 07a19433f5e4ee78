import { Injectable, NgZone } from '@angular/core';
import { Subject, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { sortByUserProps } from '@platform/core/utils/lists';
import { oxIsOneOfCi, oxStrEqCi } from '@platform/core/utils/text';
import { isNullOrUndefined } from '@platform/core/utils/types';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxRowChangeResult } from '@platform/data/views/current-row';
import type { OxDataView } from '@platform/data/views/data-view';
import { OxShellService } from '@platform/shell/shell-service';
import { OxViewService } from '@platform/shell/view/view-service';
import type { OxCrumbDropDownItem } from './crumb-bar/crumb-item';
import type {
  OxColumnCaption,
  OxNavDataItem,
  OxNavigationPage,
  OxPageVisibility,
  OxSysPage,
  OxSysTab,
} from './navigation-model';
import { OxNavigationState } from './navigation-state';
import { captionValue, fillPageCaption } from './page-caption';
import {
  applyExpansionDefaults,
  buildPageTree,
  findDisabledNodes,
  findExpansionDefaults,
  findPage,
  findPageNodes,
  findWayToRoot,
  flattenPageTree,
  indexPageTree,
  keepOpenLevels,
  orderPages,
  placeAmongPeers,
  splitBindings,
  unique,
  withoutPages,
} from './page-tree';

/** In captions, dates look the same in every language. */
const captionDateFormat = 'MM/dd/yyyy';

/**
 * Leads through data-driven pages. An application describes them, and the tabs they belong to, by the
 * rows of two data views; the crumb bar, the tabs, the tree and the page map share what is known here.
 */
@Injectable({ providedIn: 'root' })
export class OxNavigationService extends OxNavigationState {
  private readonly switches = new Subject<boolean>();
  private readonly initialPages = new Subject<OxNavigationPage>();
  private readonly choices = new Subject<OxCrumbDropDownItem>();
  private visibleTree?: OxNavDataItem[];

  constructor(
    sharedService: OxSharedService,
    viewService: OxViewService,
    zone: NgZone,
    private readonly shellService: OxShellService,
    private readonly activities: OxGenericActivityService,
    private readonly international: OxInternationalizationService,
  ) {
    super(sharedService, viewService, zone);
  }

  // Loading and switching

  /**
   * Takes pages and tabs, or leaves those that aren't given, and switches the navigation on when there
   * are both.
   */
  setNavigationData(
    pages?: readonly OxSysPage[],
    tabs?: readonly OxSysTab[],
    hideTree?: boolean,
    skipEnable?: boolean,
  ): void {
    const { sysPageDataView, sysTabDataView } = this.model;
    this.relatedDataViews = [];
    if (tabs) {
      dataLayer.model?.add(sysTabDataView, [...tabs]);
    }
    if (pages) {
      dataLayer.model?.add(
        sysPageDataView,
        pages.map(({ extendedProps, ...page }) => ({ ...page, ...extendedProps })),
      );
    }
    if (!skipEnable) {
      const hasBoth = !!this.sysPagesView?.hasData() && !!this.sysTabsView?.hasData();
      this.enableNavigation(hasBoth, hideTree);
    }
  }

  enableNavigation(isOn: boolean, hideTree?: boolean): void {
    if (isOn && this.navigationEnabled()) {
      return;
    }
    this.lastViewedTabPage = '';
    this.clearCurrentSysPage();
    const { view } = this.shellService;
    if (isOn) {
      this.shellTitle = view.title;
      this.isTreeShown = hideTree ? false : this.isTreeShown;
    } else if (this.shellTitle !== undefined) {
      view.title = this.shellTitle;
      this.shellTitle = undefined;
    }
    this.viewService.enableNavigation(isOn);
    this.switches.next(isOn);
  }

  onEnabledChange(): Observable<boolean> {
    return this.switches.asObservable();
  }

  /** Forgets the current page, the hidden ones, and who shows them. */
  clearData(): void {
    this.nodesMarkedForHiding.length = 0;
    Object.assign(this.model, this.getDefaultModel(), {
      currentSysPage: undefined,
      crumbBarNavModel: undefined,
      treeNavModel: undefined,
      tabStripNavModel: undefined,
      tabStripNavMobileModel: undefined,
      tabContentTemplate: undefined,
      topRowContentTemplate: undefined,
    });
    this.lastViewedTabPage = '';
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxNavigationClearData);
  }

  // The tree

  /** Builds the tree of a tab for all who show it. */
  buildTabTree(tab: string | undefined): OxNavDataItem[] {
    const { crumbBarNavModel } = this.model;
    this.resetExpandedKeysDefaults();
    const nodes = this.convertSysPagesToNavData(this.sysPages, tab ?? '');
    this.clearDisabled();
    this.expandedKeys = ['0'];
    this.setNodeIndexes(nodes);
    this.setExpandedKeysCollection();
    this.navDataItems = nodes;
    if (crumbBarNavModel) {
      crumbBarNavModel.items = nodes;
    }
    return nodes;
  }

  /** The top pages of a tab, with those below them. The list itself is put into the order of the tree. */
  convertSysPagesToNavData(pages: OxSysPage[] | undefined, tab: string): OxNavDataItem[] {
    this.relatedDataViews = [];
    this.currentSelectedTab = tab;
    if (!pages?.length) {
      return [];
    }
    this.setExpandNavigationLevels(pages[0]);
    const { sysPagesView } = this;
    if (pages === sysPagesView?.data) {
      sysPagesView.arrange((rows) => orderPages(rows as OxSysPage[]));
    } else {
      orderPages(pages);
    }
    const nodes = buildPageTree(pages, tab);
    this.noteRelatedViews(flattenPageTree(nodes));
    this.initCaptionsForRelatedViews();
    return nodes;
  }

  private noteRelatedViews(pages: readonly OxNavigationPage[]): void {
    for (const binding of pages.flatMap(({ oxBinding }) => splitBindings(oxBinding))) {
      const { view } = OxBindingService.parseBinding(binding);
      if (view && oxIsOneOfCi(view, this.relatedDataViews) < 0) {
        this.relatedDataViews.push(view);
      }
    }
  }

  /** Numbers the nodes, opens them all and finds those that are disabled. */
  setNodeIndexes(nodes: OxNavDataItem[]): OxNavDataItem[] {
    indexPageTree(nodes);
    const children = flattenPageTree(nodes).filter((node) => !nodes.includes(node));
    this.expandedKeys = unique([...this.expandedKeys, ...keysOf(children)]);
    const { open, closed } = findExpansionDefaults(nodes);
    this.defaultExpandedKeys = unique([...this.defaultExpandedKeys, ...open]);
    this.defaultCollapsedKeys = unique([...this.defaultCollapsedKeys, ...closed]);
    const disabled = findDisabledNodes(nodes, this.sysPages, isDataReady);
    this.disabledKeys = [...this.disabledKeys, ...keysOf(disabled)];
    this.disabledPages = [...this.disabledPages, ...disabled.map(({ pageId }) => pageId)];
    return nodes;
  }

  clearDisabled(): void {
    this.disabledKeys = [];
    this.disabledPages = [];
  }

  /** Takes note that a page is hidden, or no longer so. */
  setHiddenNodeAsPerRowRuleNode(change?: OxPageVisibility): void {
    if (!change) {
      return;
    }
    const { controlId, hidden } = change;
    const place = this.nodesMarkedForHiding.indexOf(controlId);
    if (hidden && place < 0) {
      this.nodesMarkedForHiding.push(controlId);
    } else if (!hidden && place >= 0) {
      this.nodesMarkedForHiding.splice(place, 1);
    }
  }

  /** Hides the pages whose rows ask for it. */
  hidePages(isHidden: (page: OxSysPage) => boolean): void {
    for (const { pageId } of this.givenPages.filter(isHidden)) {
      this.setHiddenNodeAsPerRowRuleNode({ controlId: pageId, hidden: true });
    }
  }

  /** A copy of the tree without the hidden pages. Its nodes are numbered anew, apart from the tree's. */
  filterOutTreeDataAsPerInvisibleRowRule(): OxNavDataItem[] {
    const { expandedKeys } = this;
    const nodes = this.model.crumbBarNavModel?.items ?? this.navDataItems ?? [];
    indexPageTree(nodes);
    this.clearDisabled();
    this.visibleTree = this.setNodeIndexes(withoutPages(nodes, this.hiddenPages));
    this.expandedKeys = expandedKeys;
    return this.visibleTree;
  }

  get parsedData(): OxNavDataItem[] {
    return this.visibleTree ?? this.filterOutTreeDataAsPerInvisibleRowRule();
  }

  /** The current page, when it is one of the tree that isn't hidden. */
  getCurrentPageItemFromCrumbBar(): string | undefined {
    const pageId = this.getCurrentSysPage()?.pageId;
    return findPageNodes(this.parsedData, pageId, 'pageId')[0]?.pageId;
  }

  // Which nodes are open. Only the older tree asks for it.

  setExpandNavigationLevels(page: OxSysPage): void {
    this.expandNavLevel = page.expandNavigationLevels ?? 0;
  }

  setExpandedKeysCollection(): void {
    if (this.useLegacyNavTree) {
      this.setExpandedKeysByNavigationLevels();
      this.calculateExpandedNodes(this.expandedKeys);
      this.setExpandedKeysFromStorage();
    }
  }

  setExpandedKeysByNavigationLevels(): void {
    this.expandedKeys = keepOpenLevels(this.expandedKeys, this.expandNavLevel);
  }

  calculateExpandedNodes(keys: readonly string[]): void {
    const { defaultExpandedKeys, defaultCollapsedKeys } = this;
    this.expandedKeys = applyExpansionDefaults(keys, defaultExpandedKeys, defaultCollapsedKeys);
  }

  /** Takes the nodes that the user left open, if an application remembers them. */
  setExpandedKeysFromStorage(): void {
    const tab = this.currentSelectedTab;
    this.activities.ask<string>(OxGenericActivityId.GetTreeExpandedState, tab).subscribe((keys) => {
      if (keys && tab === this.currentSelectedTab) {
        this.expandedKeys = keys.split(',');
      }
    });
  }

  updateExpandedKeysInStorage(): void {
    const { currentSelectedTab: tabId, expandedKeys: expandedkeys } = this;
    this.activities.performActivity(
      { tabId, expandedkeys },
      OxActivityPhase.onActivity,
      OxGenericActivityId.SetTreeExpandedState,
    );
  }

  resetExpandedKeysDefaults(): void {
    this.defaultExpandedKeys = [];
    this.defaultCollapsedKeys = [];
    this.expandNavLevel = 0;
    this.currentSelectedTab = '';
  }

  // Captions and properties

  /** Makes the caption of the view's current page the title on show. */
  loadPageCaption(view: OxDataView | undefined): void {
    const caption: string | undefined = view?.get('pageCaption');
    this.setViewTitle(
      caption && fillPageCaption(caption, (binding) => this.readCaptionValue(binding)),
    );
  }

  /** Sets the title on show; without one, the title from before the navigation comes back. */
  setViewTitle(title: string | undefined): void {
    const { view } = this.shellService;
    view.title = title || (this.shellTitle ?? view.title);
  }

  private readCaptionValue(text: string): string {
    const { view, column = '' } = OxBindingService.parseBinding(text);
    const { international } = this;
    return captionValue(dataLayer.model?.view(view)?.get(column), (date) =>
      international.formatDate(international.parseDate(date) ?? date, captionDateFormat),
    );
  }

  reloadPageCaption(): void {
    this.crumbBarNavModel?.reloadCaption();
  }

  /** Asks, once for each view, what the columns of the pages' data are called. */
  initCaptionsForRelatedViews(): void {
    const views = this.relatedDataViews.filter(
      (view) => !this.initializedCaptionViews.includes(view),
    );
    if (!views.length) {
      return;
    }
    this.activities
      .ask<OxColumnCaption[]>(OxGenericActivityId.GetGridColumnCaptions, views)
      .subscribe((captions) => {
        this.initializedCaptionViews.push(...views);
        if (captions) {
          const isNamed = ({ oxBinding }: OxColumnCaption) =>
            captions.some((caption) => oxStrEqCi(caption.oxBinding, oxBinding));
          const others = this.gridCaptions.value.filter((caption) => !isNamed(caption));
          this.gridCaptions.next([...others, ...captions]);
        }
      });
  }

  /** A column of the current page or of the given one; if wanted, of the nearest page above that has it. */
  getSysPageProperty<T = unknown>(name: string, inherit = false, pageId?: string): T | undefined {
    const { sysPages } = this;
    const way = findWayToRoot(sysPages, pageId ? findPage(sysPages, pageId) : this.sysPageRow);
    return (inherit ? way : way.slice(0, 1)).find((page) => !isNullOrUndefined(page[name]))?.[name];
  }

  // The pages of an entity type. The first one leads to the others.

  /** Goes to the page of an entity type, and returns it unless the user is there already. */
  setSysPageForEntityType(
    entityType: string,
    asList = false,
    refreshCrumb = false,
  ): OxSysPage | undefined {
    const { sysPagesView } = this;
    const entryPage = this.findEntityParentPage(entityType);
    const isHere = sysPagesView?.get('entityType') === entityType;
    let target = this.findEntityChildPage(entityType);
    if (asList && entryPage) {
      sysPagesView?.set('isEntityList', true, entryPage);
      target = entryPage;
    } else if (!asList && isHere && sysPagesView?.curDataRow !== entryPage) {
      if (refreshCrumb) {
        this.crumbBarNavModel?.refreshDropdownItems();
      }
      return undefined;
    }
    if (target) {
      this.navigateToPage(target.pageId);
    }
    return target;
  }

  findEntityParentPage(entityType: string): OxSysPage | undefined {
    return this.pagesOfEntity(entityType).find((page) => {
      const parent = findPage(this.givenPages, page.parentPageId);
      return parent && parent.entityType !== entityType;
    });
  }

  findEntityChildPage(entityType: string): OxSysPage | undefined {
    const pages = sortByUserProps(this.pagesOfEntity(entityType), 1, placeAmongPeers);
    return pages.length === 1
      ? pages[0]
      : pages.find(
          (page) => findPage(this.givenPages, page.parentPageId)?.entityType === entityType,
        );
  }

  /** The pages in the order in which they were given. */
  private get givenPages(): readonly OxSysPage[] {
    return (this.sysPagesView?.tableData as OxSysPage[] | undefined) ?? [];
  }

  private pagesOfEntity(entityType: string): OxSysPage[] {
    return this.givenPages.filter((page) => page.entityType === entityType);
  }

  // Moving to a page

  /** Makes the page current that an application begins with. */
  setInitialPage(page: OxSysPage): void {
    const isBelow = (other: OxSysPage) =>
      findWayToRoot(this.givenPages, other).some(({ pageId }) => pageId === page.pageId);
    this.noteRelatedViews([page, ...this.givenPages.filter(isBelow)]);
    this.model.currentSysPage = page;
    this.initialPages.next(page);
  }

  onInitialSysPage(): Observable<OxNavigationPage> {
    return this.initialPages.asObservable();
  }

  navigateToPage(pageId: string): void {
    const crumbBar = this.crumbBarNavModel;
    if (crumbBar) {
      crumbBar.navigateTo(pageId);
    } else {
      this.goToRowOfPage(pageId);
    }
  }

  /** Shows a page as the current one in the older tree; without that, makes its row the current one. */
  updateTree(pageId: string, nodeIndex: string): void {
    if (this.userIsSelectingTreeNode) {
      return;
    }
    if (this.useLegacyNavTree && this.treeNavModel) {
      this.treeNavModel.selectionChange({ event: { dataItem: { pageId }, index: nodeIndex } });
    } else {
      this.goToRowOfPage(pageId);
    }
  }

  /** Proposes the page's row as the current one; without such a page, none is current. */
  goToRowOfPage(pageId: string | undefined): void {
    const page = this.sysPages.find((other) => other.pageId === pageId);
    if (page) {
      this.tryOpenPage(page).subscribe();
    } else if (this.sysPagesView) {
      this.sysPagesView.row = -1;
    }
  }

  /**
   * Proposes the row of a page, or of a part of one, as the current one, and before it the tab that it
   * belongs to. The stream tells whether one of them was refused.
   */
  tryOpenPage(page: OxSysPage): Observable<OxRowChangeResult> {
    const { sysPages, sysPagesView, sysTabsView } = this;
    const openPage = () => sysPagesView!.trySetRow(sysPages.indexOf(page));
    const tabRow = this.findRowOfOtherTab(page);
    if (tabRow < 0) {
      return openPage();
    }
    // Spares the way over the first page of the tab.
    this.lastViewedTabPage = page.pageId;
    return sysTabsView!
      .trySetRow(tabRow)
      .pipe(switchMap((result) => (result.cancelled ? of(result) : openPage())));
  }

  private findRowOfOtherTab({ pageId, tabId }: OxSysPage): number {
    const isInTab =
      !tabId ||
      tabId === this.currentSelectedTab ||
      findPageNodes(this.navDataItems, pageId, 'pageId').length > 0;
    return isInTab ? -1 : (this.sysTabsView?.findRowIndex((tab) => tab['page'] === tabId) ?? -1);
  }

  /** What the user chose in the crumb bar. */
  onDataDropDownClick(): Observable<OxCrumbDropDownItem> {
    return this.choices.asObservable();
  }

  emitCrumbBarDropDownEvent(entry: OxCrumbDropDownItem): void {
    this.choices.next(entry);
  }
}

function keysOf(nodes: readonly OxNavDataItem[]): string[] {
  return nodes.map(({ nodeIndex = '' }) => nodeIndex);
}

/** Whether pages that depend on a binding can be opened: not without data, nor before it is saved. */
function isDataReady(binding: string): boolean {
  const view = dataLayer.model?.view(OxBindingService.parseBinding(binding));
  return !view || (view.hasData() && view.get('RowMod') !== 'A');
}
