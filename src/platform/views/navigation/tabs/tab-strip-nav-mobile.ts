/*
 * Puts a strip of tabs over the current page on phones and ties the shell's back button to the
 * hierarchy of pages. A new tab row rebuilds navDataItems through the navigation service and opens
 * the first of those pages if none is current. Row changes in the view of pages then set the title
 * and the current page, while the back button leads to the row of the parent page. The back
 * handler and the class on the outer element belong to shared objects, so ngOnDestroy has to take
 * them back.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxMenuBarService } from '@platform/shell/menu-bar/menu-bar-service';
import { OxShellService } from '@platform/shell/shell-service';
import { OxViewService } from '@platform/shell/view/view-service';
import { OxTabStrip } from '../../tab-strip/tab-strip';
import type { OxNavDataItem } from '../navigation-model';
import { OxTabNavigation } from './tab-navigation';

const phoneClass = 'ox-content-nav';

/** Tabs over the pages of phones. The bar of the shell shows the page's title and leads back to the page above. */
@Component({
  selector: 'ox-tab-strip-nav-mobile',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxTabStrip],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-tab-strip-nav-mobile">
      <ox-tab-strip [model]="tabModel" />
    </div>

    <ng-template #tabTemplate>
      <div class="ox-tree-nav-container">
        <div class="ox-tree-nav-main">
          @if (template && currentSysPageId) {
            <ng-container [ngTemplateOutlet]="template" />
          }
        </div>
      </div>
    </ng-template>
  `,
  styleUrl: './tab-strip-nav-mobile.scss',
})
export class OxTabStripNavMobile extends OxTabNavigation {
  private readonly bindingEvents = inject(OxBindingEventService);
  private readonly menuBar = inject(OxMenuBarService).menuBar;
  private readonly shell = inject(OxShellService);
  private readonly viewService = inject(OxViewService);
  /** Who answered the back button before. */
  private formerBackHandler = this.menuBar.oxOnBackButton;
  /**
   * Kept in a field because ngOnDestroy compares it with the installed handler; an arrow function
   * made on the spot would never be equal.
   */
  private readonly goToBack = () => this.showPageAbove();
  /**
   * The surrounding element that carries phoneClass. It stays unset while navigation is disabled
   * and is null when there is no such ancestor.
   */
  private content?: HTMLElement | null;

  /**
   * Static, because ngOnInit already hands the template to createTabs, before the view's other
   * queries are resolved.
   */
  @ViewChild('tabTemplate', { static: true }) private readonly tabTemplate!: TemplateRef<unknown>;

  override getDefaultModel(): Partial<OxBindableModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxTabStripNavMobile',
      configKey: 'ox-tab-strip-nav-mobile',
    };
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    const { menuBar, navigation, shell } = this;
    navigation.model.tabStripNavMobileModel = this.model;
    shell.setActionData(this.viewService.getActionsModel()?.data ?? []);
    // The call names no state, so it has its counterpart in ngOnDestroy.
    shell.toggleBackButton();
    menuBar.oxOnBackButton = this.goToBack;
    Object.assign(this.tabModel, {
      data: this.createTabs(this.tabTemplate, {}),
      height: '100vh',
    });
    // Must come before showDefaultTab, so that a row change caused by opening the first page is
    // already heard.
    this.followPages();
    // The view of pages may not exist yet, in which case followPages did nothing; this tries again
    // once the view is added.
    this.subs.sink = this.bindingEvents
      .subscribeToViewEvents([OxBindingEventType.ViewAdded], () => [
        navigation.model.sysPageDataView,
      ])
      .subscribe(() => this.followPages());
    this.showDefaultTab();
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    if (this.navigation.navigationEnabled()) {
      this.content = this.elementReference.nativeElement.closest<HTMLElement>('.ox-content');
      this.content?.classList.add(phoneClass);
    }
    if (this.oxComponentShared.browserSupportsResizeObservers(window)) {
      this.watchLines();
    }
  }

  /** Several lines of tabs would leave little room for the page, and scroll away with it. */
  private watchLines(): void {
    const tabList = this.elementReference.nativeElement.querySelector<HTMLElement>('.ox-tab-list')!;
    const observer = new ResizeObserver(() => {
      const [tab] = tabList.children;
      // With tabs 40 pixels high the limit is 60: one line of 40 stays below it, two lines of 80
      // exceed it. Without a tab there is nothing to measure, and the class is removed.
      const hasLines = !!tab && tabList.clientHeight > 1.5 * tab.clientHeight;
      tabList.classList.toggle('ox-tab-lines', hasLines);
    });
    observer.observe(tabList);
    this.subs.add(() => observer.disconnect(), 'lines');
  }

  override ngOnDestroy(): void {
    const { menuBar, navigation } = this;
    // Another instance may have registered its model in the meantime; that one must stay.
    if (navigation.model.tabStripNavMobileModel === this.model) {
      navigation.model.tabStripNavMobileModel = undefined;
    }
    this.content?.classList.remove(phoneClass);
    this.shell.toggleBackButton();
    // Restores the former handler only while this component's own is installed, so that a later
    // one isn't overwritten.
    if (menuBar.oxOnBackButton === this.goToBack) {
      menuBar.oxOnBackButton = this.formerBackHandler;
    }
    super.ngOnDestroy();
  }

  // Pages

  /** Shows each page that becomes the current one, with its title. */
  private followPages(): void {
    const { navigation } = this;
    const pages = navigation.sysPagesView;
    if (pages) {
      this.subs.addByKey(
        'pages',
        pages.onRowChanged().subscribe(({ row }) => {
          // Skips a negative row, which has no page, and an event whose row is no longer the
          // current one, since curDataRow would then belong to another page.
          if (row >= 0 && row === pages.row) {
            navigation.loadPageCaption(pages);
            navigation.setCurrentSysPage(pages.curDataRow as OxNavDataItem);
          }
        }),
      );
    }
  }

  private showDefaultTab(): void {
    const { navigation } = this;
    const { sysPagesView, sysTabsView } = navigation;
    if (!sysTabsView) {
      return;
    }
    const defaultTab = sysTabsView.findRowIndex((tab) => tab['defaultTab']);
    // Without a default tab the negative index becomes 0, the first tab.
    sysTabsView.row = Math.max(defaultTab, 0);
    // Pages may name the tab by its title.
    const { page, tabName } = this.currentTab ?? {};
    const byName = navigation.buildTabTree(tabName);
    this.navDataItems = byName.length ? byName : navigation.buildTabTree(page);
    this.showFirstPage();
    navigation.loadPageCaption(sysPagesView);
  }

  /**
   * After a row change, leavePage has already cleared the current page, so the new tab opens at
   * its first one. When the view was merely added or loaded, a current page is kept.
   */
  protected override showTab(): void {
    this.navDataItems = this.navigation.buildTabTree(this.currentTab?.page);
    this.showFirstPage();
  }

  /**
   * Opens the first top page unless some page is current already. A tab without pages clears the
   * current page, so that none of another tab remains.
   */
  private showFirstPage(): void {
    const { navigation } = this;
    const [topPage] = this.navDataItems ?? [];
    if (!topPage) {
      navigation.clearCurrentSysPage();
    } else if (!navigation.getCurrentSysPage()) {
      navigation.setCurrentSysPage(topPage);
      navigation.goToRowOfPage(topPage.pageId);
    }
  }

  /**
   * Answers the back button. It moves only the row; the subscription of followPages then makes the
   * parent the current page.
   */
  private showPageAbove(): void {
    const { navigation } = this;
    const { sysPagesView } = navigation;
    const page = navigation.getCurrentSysPage();
    if (!page || !sysPagesView?.hasData()) {
      return;
    }
    navigation.goToRowOfPage(page.parentPageId);
    // A page without a parent has no row to go to, so back leaves no page current and the tab's
    // content empty.
    if (!page.parentPageId) {
      navigation.clearCurrentSysPage();
    }
  }
}
