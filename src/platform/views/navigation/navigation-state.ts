import type { NgZone, TemplateRef } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxServiceBase } from '@platform/core/objects/service-base';
import type { OxSharedService } from '@platform/core/objects/shared-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxViewService } from '@platform/shell/view/view-service';
import type {
  OxColumnCaption,
  OxCrumbBar,
  OxNavDataItem,
  OxNavigationLevel,
  OxNavigationModel,
  OxNavigationPage,
  OxSysPage,
  OxTabTreeTemplate,
  OxTreeNavigation,
} from './navigation-model';
import { findWayToRoot } from './page-tree';

/** What is known of data-driven pages: how they are shown, which one is current, and who shows them. */
export abstract class OxNavigationState extends OxServiceBase<OxNavigationModel> {
  /** The indexes of the nodes of the tree that are open. */
  expandedKeys = ['0'];
  expandNavLevel: OxNavigationLevel | 0 = 0;
  defaultExpandedKeys: string[] = [];
  defaultCollapsedKeys: string[] = [];
  /** The tab for which the tree was built last. */
  currentSelectedTab = '';
  disabledKeys: string[] = [];
  disabledPages: string[] = [];
  /** The data views that the pages of the tree are bound to. */
  relatedDataViews: string[] = [];
  initializedCaptionViews: string[] = [];
  readonly nodesMarkedForHiding: string[] = [];
  readonly gridCaptions = new BehaviorSubject<OxColumnCaption[]>([]);
  /** The top nodes of the tree. */
  navDataItems?: OxNavDataItem[];
  /** The page viewed last in the tab that is being selected. */
  lastViewedTabPage?: string;
  /** The title that the view had before the navigation was switched on. */
  shellTitle?: string;
  userIsSelectingTreeNode?: boolean;
  /** Whether the configuration chose the older tree. */
  isNewNavDisabled = false;
  protected isTreeShown?: boolean;
  private readonly tabTreeTemplates = new Map<string, OxTabTreeTemplate>();
  private readonly pageChanges = new Subject<OxNavigationPage>();

  constructor(
    sharedService: OxSharedService,
    protected readonly viewService: OxViewService,
    private readonly zone: NgZone,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxNavigationModel {
    return {
      objectName: 'OxNavigationService',
      configKey: 'ox.navigation',
      sysPageDataView: 'sysPages',
      sysTabDataView: 'sysTabs',
    };
  }

  override onInitialize(): void {
    this.isNewNavDisabled = this.useLegacyNavTree === true;
    super.onInitialize();
  }

  // Switches

  /** Whether the current view is laid out for navigation. */
  navigationEnabled(): boolean {
    return !!this.viewService.navigationEnabled();
  }

  showTree(): boolean | undefined {
    return this.isTreeShown;
  }

  get useLegacyNavTree(): boolean | undefined {
    return this.model.useLegacyNavTree;
  }

  set useLegacyNavTree(useLegacyNavTree: boolean | undefined) {
    this.model.useLegacyNavTree = useLegacyNavTree;
  }

  /** Chooses the tree unless that has been done. */
  setUseLegacyNavTreeFromConfig(useLegacyNavTree: boolean): void {
    if (this.useLegacyNavTree === undefined) {
      this.useLegacyNavTree = useLegacyNavTree;
      this.isNewNavDisabled ||= useLegacyNavTree;
    }
  }

  get hiddenPages(): string[] {
    return this.nodesMarkedForHiding;
  }

  // Current page

  /** Makes a page current; the focus follows when it is drawn. */
  setCurrentSysPage(page: OxNavigationPage): void {
    if (page === this.model.currentSysPage) {
      return;
    }
    this.model.currentSysPage = page;
    this.pageChanges.next(page);
    this.zone.runOutsideAngular(() =>
      setTimeout(() => {
        // Whoever goes along the tabs by keys stays on them.
        if (!document.activeElement?.matches('[role="tab"]:focus-visible')) {
          this.viewService.setFocus();
        }
      }),
    );
  }

  clearCurrentSysPage(): void {
    this.model.currentSysPage = undefined;
  }

  getCurrentSysPage(): OxNavigationPage | undefined {
    return this.model.currentSysPage;
  }

  onSysPageChange(): Observable<OxNavigationPage> {
    return this.pageChanges.asObservable();
  }

  /** The page of the current row of the pages. */
  getPageID(): string {
    return this.sysPagesView?.get('pageId') ?? '';
  }

  /** The pages; each time they are set, a new view takes the place of this one. */
  get sysPagesView(): OxDataView | undefined {
    return dataLayer.model?.view(this.model.sysPageDataView);
  }

  /** Its rows. The first one is the root of all tabs. */
  get sysPages(): OxSysPage[] {
    return (this.sysPagesView?.data ?? []) as OxSysPage[];
  }

  /** Its current row: a page, or a part of one. */
  get sysPageRow(): OxSysPage | undefined {
    return this.sysPagesView?.curDataRow as OxSysPage | undefined;
  }

  /** The page of that row: itself, or the one that holds the part. */
  get shownPage(): OxSysPage | undefined {
    const way = findWayToRoot(this.sysPages, this.sysPageRow);
    return way.find(({ virtualPageType }) => !virtualPageType);
  }

  get sysTabsView(): OxDataView | undefined {
    return dataLayer.model?.view(this.model.sysTabDataView);
  }

  // Components and templates

  /** The live crumb bar. */
  get crumbBarNavModel(): OxCrumbBar | undefined {
    return this.model.crumbBarNavModel?.componentInstance;
  }

  /** The live tree. */
  get treeNavModel(): OxTreeNavigation | undefined {
    return this.model.treeNavModel?.componentInstance;
  }

  setTabContent(template: TemplateRef<unknown> | undefined): void {
    this.model.tabContentTemplate = template;
  }

  setTabHeaderContent(template: TemplateRef<unknown> | undefined): void {
    this.model.topRowContentTemplate = template;
  }

  registerTabTreeTemplate(tab: string, template: OxTabTreeTemplate): void {
    if (tab && template) {
      this.tabTreeTemplates.set(tab, template);
    }
  }

  getTabTreeTemplate(tab: string): OxTabTreeTemplate | undefined {
    return this.tabTreeTemplates.get(tab);
  }

  resetTabTree(): void {
    this.tabTreeTemplates.clear();
  }
}
