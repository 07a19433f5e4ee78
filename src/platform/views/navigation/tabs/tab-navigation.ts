import { Directive, inject } from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import { OxComponentFactoryService } from '@platform/components/factories/component-factory-service';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import type {
  OxTabSelectEvent,
  OxTabStripItem,
  OxTabStripModel,
} from '../../tab-strip/tab-strip-model';
import type { OxTreeViewModel } from '../../tree/tree-model';
import type { OxNavDataItem, OxSysTab, OxTabTreeTemplate } from '../navigation-model';
import { OxNavigationService } from '../navigation-service';
import { whenPageOpens } from '../open-page-binding';

/** How a tab was left. */
export interface OxVisitedTab {
  /** The page that was current. */
  page: string;
  /** Whether the tree was shown beside it. */
  navTree?: boolean;
}

/** What a tab of the navigation knows besides its title. */
export interface OxNavTabData {
  treeTemplate?: TemplateRef<unknown> | OxTabTreeTemplate;
  /** Whether the map of pages stands beside the tab's pages, and no tree. */
  isAppNav?: boolean;
}

/** Shows a tab for each row of the tabs, and in it the current page. */
@Directive()
export abstract class OxTabNavigation extends OxBindableComponent {
  /** The top pages of the current tab. */
  navDataItems?: OxNavDataItem[];
  protected readonly tabModel: OxTabStripModel = {
    isSelectedByOwner: true,
    oxOnTabSelect: ({ event }) => this.onTabSelect(event),
  };
  private shownPageId?: string;
  /** The row of the tab that is being decided on. */
  private askedRow?: number;
  /** By the ids of the tabs. */
  private readonly lastVisitedTabPage = new Map<string, OxVisitedTab>();
  protected readonly navigation = inject(OxNavigationService);
  private readonly factory = inject(OxComponentFactoryService);

  constructor() {
    super();
    this.initializeModel();
  }

  override initializeModel(): void {
    super.initializeModel();
    (this.model as OxBindableModel).oxBinding = this.navigation.model.sysTabDataView;
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.shownPageId = this.navigation.shownPage?.pageId;
    this.subs.sink = this.navigation.onSysPageChange().subscribe(() => this.beginPage());
  }

  override ngOnDestroy(): void {
    this.navDataItems = undefined;
    super.ngOnDestroy();
  }

  /** The content for the current page. */
  protected get template(): TemplateRef<unknown> | undefined {
    return this.navigation.model.tabContentTemplate;
  }

  protected get currentSysPageId(): string {
    return this.navigation.getCurrentSysPage()?.pageId ?? '';
  }

  protected get currentTab(): OxSysTab | undefined {
    return this.navigation.sysTabsView?.curDataRow as OxSysTab | undefined;
  }

  /** Shows another page from its top. What lies in one page shares its place. */
  private beginPage(): void {
    const pageId = this.navigation.shownPage?.pageId;
    if (pageId !== this.shownPageId) {
      this.shownPageId = pageId;
      const { nativeElement } = this.elementReference;
      const page = nativeElement.querySelector('.ox-tree-nav-main');
      const frame = page?.closest('.ox-splitter-pane, .ox-content');
      if (frame) {
        frame.scrollTop = 0;
      }
    }
  }

  // Tabs

  protected createTabs(template: TemplateRef<unknown>, defaults: OxNavTabData): OxTabStripItem[] {
    const tabs = (this.navigation.sysTabsView?.data ?? []) as OxSysTab[];
    return tabs
      .filter((tab) => Object.keys(tab).length > 0)
      .map(({ tabId: id, tabName: title, defaultTab: selected, oxBinding, page }) => {
        const userData = { ...defaults, ...this.findOwnTree(page) };
        return { id, title, selected, oxBinding, template, userData };
      });
  }

  /** The tree that an application has put beside the pages of a tab. */
  private findOwnTree(page: string | undefined): OxNavTabData | undefined {
    const treeTemplate = page ? this.navigation.getTabTreeTemplate(page) : undefined;
    if (!treeTemplate || !this.factory.get(treeTemplate.component)) {
      return undefined;
    }
    const { componentModel } = treeTemplate;
    if (componentModel) {
      (componentModel as OxTreeViewModel).internal = { isInNav: true };
    }
    return { treeTemplate, isAppNav: false };
  }

  /** Goes to the tab that the user chose. It is shown once nobody has refused it. */
  private onTabSelect(event: OxTabSelectEvent): void {
    const { navigation } = this;
    const { sysTabsView } = navigation;
    if (!sysTabsView) {
      return;
    }
    const isChosen = (tab: OxSysTab) =>
      event.id === undefined ? tab.tabName === event.title : tab.tabId === event.id;
    const index = sysTabsView.findRowIndex((tab) => isChosen(tab as OxSysTab));
    if (index === sysTabsView.row) {
      this.reopenTab();
      return;
    }
    if (index === this.askedRow) {
      return;
    }
    this.askedRow = index;
    if (this.currentTab) {
      this.lastVisitedTabPage.set(this.currentTab.tabId, this.describeVisit());
    }
    const lastVisit = this.lastVisitedTabPage.get(sysTabsView.dataRow(index)?.['tabId']);
    this.takeUpVisit(lastVisit);
    sysTabsView.trySetRow(index).subscribe(({ cancelled }) => {
      this.askedRow = undefined;
      if (cancelled) {
        this.takeUpVisit(undefined);
        event.preventDefault();
      }
    });
  }

  /** Leads from any page back to the tab's first one. */
  private reopenTab(): void {
    const { navigation, navDataItems: [topPage] = [] } = this;
    if (topPage) {
      whenPageOpens(topPage.oxBinding, () => {
        navigation.goToRowOfPage(topPage.pageId);
        if (!navigation.getCurrentSysPage()) {
          navigation.setCurrentSysPage(topPage);
        }
      });
    }
  }

  protected describeVisit(): OxVisitedTab {
    return { page: this.navigation.getPageID() };
  }

  /** Prepares for a tab that is shown as it was left. */
  protected takeUpVisit(visit: OxVisitedTab | undefined): void {
    this.navigation.lastViewedTabPage = visit?.page ?? '';
  }

  // Following the rows of the tabs

  override bindingEventsHandler({ event }: OxBindingEvent): void {
    const { RowChanged, RowChanging, ViewAdded, ViewLoaded, Commit, Rollback } = OxBindingEventType;
    // A proposed tab may still be refused, and every save commits all views.
    if ([RowChanging, Commit, Rollback].includes(event)) {
      return;
    }
    if (![ViewAdded, ViewLoaded].includes(event)) {
      this.leavePage();
    }
    if ([RowChanged, ViewAdded, ViewLoaded].includes(event)) {
      this.tabModel.data?.forEach((tab) => (tab.selected = tab.id === this.currentTab?.tabId));
      this.showTab();
    }
  }

  protected leavePage(): void {
    this.navigation.clearCurrentSysPage();
  }

  /** Shows the pages of the current tab. */
  protected abstract showTab(): void;
}
