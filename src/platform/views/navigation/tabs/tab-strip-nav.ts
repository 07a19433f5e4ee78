import {
  ChangeDetectionStrategy,
  Component,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import { OxTemplateOutlet } from '@platform/components/factories/template-outlet';
import { OxSplitter } from '@platform/components/splitter/splitter';
import { OxSplitterPane } from '@platform/components/splitter/splitter-pane';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { OxShellService } from '@platform/shell/shell-service';
import { OxTabStrip } from '../../tab-strip/tab-strip';
import type { OxSysPage } from '../navigation-model';
import { navigationStrings } from '../navigation-strings';
import { OxAppNavComponent } from '../page-map/app-nav';
import { IOxTreeViewNav } from '../tree-nav/tree-view-nav';
import { OxTabNavigation } from './tab-navigation';
import type { OxNavTabData, OxVisitedTab } from './tab-navigation';

/** The kind of tree over data, whose pane is folded by itself. */
export const erpDataTree = 'ErpDataTree';

const defaultSliderSize = '200px';
const usualRightEdge = 25;
/** The usual width of a scroll bar; a pane with less has none. */
const scrollBarWidth = 15;

/**
 * Tabs over the pages of wide screens. Beside the current page stands the map of pages, or a tree, in a pane
 * that the user can resize and fold. The row of tabs keeps its place below the header of the view.
 */
@Component({
  selector: 'ox-tab-strip-nav',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    IOxTreeViewNav,
    NgTemplateOutlet,
    OxAppNavComponent,
    OxSplitter,
    OxSplitterPane,
    OxTabStrip,
    OxTemplateOutlet,
  ],
  templateUrl: './tab-strip-nav.html',
  styleUrl: './tab-strip-nav.scss',
})
export class OxTabStripNav extends OxTabNavigation {
  showTree = false;
  /** Whether the user can switch the tree off and on. */
  showToggleButton = false;
  protected treeCollapse = false;
  protected sliderSize = defaultSliderSize;
  /** Where the tree begins, in pixels from the top of the window. */
  protected treeNavTop?: number;
  protected readonly strings = navigationStrings;
  private isDataTreeCollapse = false;
  private isNavTreeCollapse = false;
  /** Whether the tab that is being entered was left with its tree. */
  private navTreeState?: boolean;
  private readonly activities = inject(OxGenericActivityService);
  private readonly shell = inject(OxShellService);

  @ViewChild('tabTemplate', { static: true }) private readonly tabTemplate!: TemplateRef<unknown>;
  @ViewChild('navTreeTemplate', { static: true })
  private readonly navTreeTemplate!: TemplateRef<unknown>;

  override getDefaultModel(): Partial<OxBindableModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxTabStripNav',
      configKey: 'ox-tab-strip-nav',
    };
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    const { navigation } = this;
    navigation.model.tabStripNavModel = this.model;
    const isAppNav = !navigation.useLegacyNavTree;
    const data = this.createTabs(this.tabTemplate, {
      isAppNav,
      treeTemplate: this.navTreeTemplate,
    });
    Object.assign(this.tabModel, { data, height: '200px' });
    const firstTab = data.find(({ selected }) => selected);
    if (firstTab) {
      this.getSplitterSize(treeKindOf(firstTab.userData));
    }
    this.enableTree();
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const { oxEvents } = this.oxComponentShared;
    this.subs.sink = oxEvents
      .on<ResizeObserverEntry>(OxEvents.OxParentSizeChanged)
      .subscribe((entry) => {
        this.setTabStripNavPositioning(entry);
        this.setNavTreeTop();
      });
    this.setTabStripNavPositioning();
    // The layer with the tree is being checked.
    void Promise.resolve().then(() => this.setNavTreeTop());
    const { OxSideBarSizeChanged, SidebarPinned, SidebarOpened, SidebarClosed } = OxEvents;
    this.subs.sink = oxEvents
      .onEvents([OxSideBarSizeChanged, SidebarPinned, SidebarOpened, SidebarClosed])
      .subscribe(() => this.setTabStripNavPositioning());
  }

  override ngOnDestroy(): void {
    const { model } = this.navigation;
    if (model.tabStripNavModel === this.model) {
      model.tabStripNavModel = undefined;
    }
    super.ngOnDestroy();
  }

  // The tree of the current tab

  /** Builds the pages of the current tab, and decides whether a tree is of use beside them. */
  enableTree(): void {
    const { navigation } = this;
    this.navDataItems = navigation.buildTabTree(this.currentTab?.page);
    const [topPage] = this.navDataItems;
    if (topPage) {
      this.showTree = navigation.showTree() ?? !!topPage.nodes;
      this.showToggleButton = this.showTree;
      this.restoreTree();
    }
  }

  protected override showTab(): void {
    const { navigation } = this;
    this.enableTree();
    const [topPage] = this.navDataItems!;
    if (!topPage) {
      navigation.clearCurrentSysPage();
      return;
    }
    navigation.crumbBarNavModel?.reLoadCrumb(false, true);
    if (!navigation.getCurrentSysPage()) {
      navigation.setCurrentSysPage(topPage);
    }
    const isDataTree = this.findTreeKind() === erpDataTree;
    this.getSplitterSize(isDataTree ? erpDataTree : undefined);
    this.treeCollapse = isDataTree ? this.isDataTreeCollapse : this.isNavTreeCollapse;
    this.showTree = !!topPage.nodes && !this.treeCollapse;
    if (this.showTree) {
      this.restoreTree();
    }
  }

  private restoreTree(): void {
    if (this.showToggleButton) {
      this.showTree = this.navTreeState ?? this.showTree;
    }
  }

  protected override leavePage(): void {
    super.leavePage();
    this.showTree = false;
    this.showToggleButton = false;
  }

  protected override describeVisit(): OxVisitedTab {
    return { ...super.describeVisit(), navTree: this.showTree };
  }

  protected override takeUpVisit(visit: OxVisitedTab | undefined): void {
    super.takeUpVisit(visit);
    this.navTreeState = visit?.navTree;
  }

  toggleTree(): void {
    if (this.treeCollapse) {
      // A tree without its pane would cover the page.
      this.setCollapsed(false);
    } else {
      this.showTree = !this.showTree;
    }
  }

  /** The kind of tree that an application has put beside the current page. */
  private findTreeKind(): string | undefined {
    const page = this.navigation.getCurrentSysPage() as OxSysPage | undefined;
    const tab = this.tabModel.data?.find(({ title }) => title === page?.tabId);
    return treeKindOf(tab?.userData);
  }

  // The pane beside the page

  protected onSizeChange(size: string): void {
    this.sliderSize = size;
    this.activities.performActivity(
      { size, type: this.findTreeKind() },
      OxActivityPhase.onActivity,
      OxGenericActivityId.SaveSplitterSize,
    );
  }

  protected setCollapsed(isCollapsed: boolean): void {
    this.treeCollapse = isCollapsed;
    if (this.findTreeKind()) {
      this.isDataTreeCollapse = isCollapsed;
    } else {
      this.isNavTreeCollapse = isCollapsed;
    }
    this.showTree = !isCollapsed;
  }

  /** Takes the size that an application remembers for a kind of tree. */
  getSplitterSize(treeKind: string | undefined): void {
    this.activities
      .ask<string>(OxGenericActivityId.GetSplitterSize, treeKind)
      .subscribe((size) => (this.sliderSize = String(size || defaultSliderSize)));
  }

  // Places

  /** Puts the row of tabs below the header of the view, clear of the scroll bar of a pane. */
  setTabStripNavPositioning(entry?: ResizeObserverEntry): void {
    const { header, tabList } = this;
    if (header && tabList) {
      Object.assign(tabList.style, {
        top: `${header.offsetHeight - 2}px`,
        left: this.getTabStripLeft(),
        right: `${rightEdgeFor(entry)}px`,
        height: '70px',
      });
    }
  }

  setNavTreeTop(): void {
    const { header, tabList } = this;
    if (header && tabList) {
      this.treeNavTop = header.offsetHeight + tabList.offsetHeight - 8;
    }
  }

  getTabStripLeft(): string {
    const { menuBarMarginValue, sidebarMarginValue: margin } = this.shell;
    return `calc(${menuBarMarginValue}px + ${typeof margin === 'number' ? `${margin}px` : margin} + 10px)`;
  }

  private get header(): HTMLElement | null | undefined {
    const view = this.elementReference.nativeElement.closest('.ox-view');
    return view?.querySelector<HTMLElement>('.ox-view-fixed-header');
  }

  private get tabList(): HTMLElement | null {
    return this.elementReference.nativeElement.querySelector('.ox-tab-list');
  }
}

function treeKindOf(userData: unknown): string | undefined {
  const { treeTemplate } = (userData ?? {}) as OxNavTabData;
  return treeTemplate && 'component' in treeTemplate ? treeTemplate.component : undefined;
}

function rightEdgeFor(entry: ResizeObserverEntry | undefined): number {
  if (!entry) {
    return usualRightEdge;
  }
  const [borderBox] = entry.borderBoxSize;
  const [contentBox] = entry.contentBoxSize;
  const width = borderBox.inlineSize - contentBox.inlineSize;
  return Math.ceil(width) < scrollBarWidth ? 10 : width + 10;
}
