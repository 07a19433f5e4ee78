/*
 * Tests the tabs for wide screens together with the real navigation and data services, inside a
 * small host component. Every test starts with two tabs, sales and stock, and compares the lit tab
 * and the tree nodes, or the current data view, before and after an action. Tab changes are
 * allowed or refused through onRowChanging, and pages are hidden through the same event that the
 * tree listens to.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, TemplateRef, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OxEvents } from '@platform/core/events';
import { OxEventService } from '@platform/core/event-service';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxViewService } from '@platform/shell/view/view-service';
import type { OxSysPage } from '../navigation-model';
import { OxNavigationService } from '../navigation-service';
import { OxTabStripNav } from './tab-strip-nav';

@Component({
  imports: [OxTabStripNav],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-tab-strip-nav />
    <ng-template #page><input /></ng-template>
  `,
})
class HostComponent {
  /**
   * Handed to setTabContent as the page's content. Its input lets a test tell whether the page was
   * kept or built anew.
   */
  @ViewChild('page', { static: true }) page!: TemplateRef<unknown>;
}

/**
 * The caption equals the id, so the texts found in the tree can be compared with page ids.
 */
const page = (pageId: string, tabId: string, parentPageId = 'root'): OxSysPage => ({
  pageId,
  tabId,
  parentPageId,
  itemCaption: pageId,
});

/**
 * Gives sales the top page customer with three children, and stock the top page shelf with one.
 * The root itself has no tab and appears in none of the expected trees.
 */
const pages: OxSysPage[] = [
  { pageId: 'root' },
  page('customer', 'sales'),
  ...['address', 'terms', 'notes'].map((pageId) => page(pageId, 'sales', 'customer')),
  page('shelf', 'stock'),
  page('article', 'stock', 'shelf'),
];

describe('OxTabStripNav', () => {
  let fixture: ComponentFixture<HostComponent>;
  let navigation: OxNavigationService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), { provide: OX_TOAST_PORT, useValue: {} }],
    });
    TestBed.inject(OxDataViewModelService);
    TestBed.inject(OxViewService).model.view = {};
    navigation = TestBed.inject(OxNavigationService);
    // Has to be set before the component is created, because its ngOnInit reads the flag to choose
    // between the tree and the map of pages.
    navigation.useLegacyNavTree = true;
    const tabs = ['sales', 'stock'].map((id) => ({ tabId: id, tabName: id, page: id }));
    // The tabs are built once in ngOnInit from these rows, so the data must be there first.
    navigation.setNavigationData(pages, tabs);
    fixture = TestBed.createComponent(HostComponent);
    navigation.setTabContent(fixture.componentInstance.page);
    // Only elements attached to the document can take the focus, which the first test checks.
    document.body.append(fixture.nativeElement);
    refresh();
  });

  function refresh(): void {
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
    TestBed.tick();
  }

  const element = () => fixture.nativeElement as HTMLElement;
  const tab = (text: string) =>
    Array.from(element().querySelectorAll<HTMLElement>('[role=tab]')).find(
      ({ textContent }) => textContent!.trim() === text,
    )!;
  /** The lit tab, and the nodes of the tree beside its page. The marked one has a star. */
  const shown = () =>
    Array.from(
      element().querySelectorAll('[role=tab][aria-selected=true], [role=treeitem]'),
      (item) =>
        item.textContent!.trim() + (item.matches('[role=treeitem][aria-selected=true]') ? '*' : ''),
    );

  // While the answer is open, the old tab stays lit and gets the focus back. The second click on
  // stock works because the refusal has cleared the row being asked about; otherwise onTabSelect
  // would ignore it.
  it('shows another tab with its tree once it is allowed, however late', () => {
    const answer = new Subject<boolean>();
    navigation.sysTabsView!.onRowChanging(() => answer);
    const sales = ['sales', 'customer*', 'address', 'terms', 'notes'];
    const input = element().querySelector('input');
    tab('stock').focus();
    tab('stock').click();
    refresh();
    expect(shown()).toEqual(sales);
    expect(document.activeElement).toBe(tab('sales'));
    answer.next(false);
    refresh();
    expect(shown()).toEqual(sales);
    // The very same input element proves that a refusal doesn't rebuild the page.
    expect(element().querySelector('input')).toBe(input);

    tab('stock').click();
    answer.next(true);
    refresh();
    expect(shown()).toEqual(['stock', 'shelf*', 'article']);
    expect(document.activeElement).toBe(tab('stock'));
  });

  it('stays at the data of its page when another tab is refused', () => {
    const dataModel = TestBed.inject(OxDataViewModelService);
    ['customers', 'articles'].forEach((id) => dataModel.add(id, [{}]));
    // Binds a page of the other tab to data, so that asking for the tab also tries to open the
    // view articles.
    dataModel.view('sysPages')!.addRow({ pageId: 'stock', oxBinding: 'articles' });
    dataModel.setCurrentBinding(OxBindingService.parseBinding('customers.name'));
    const views: string[] = [];
    dataModel.onViewChanged().subscribe(({ current }) => views.push(current.id));
    navigation.sysTabsView!.onRowChanging(() => false);
    tab('stock').click();
    // Both moves are recorded: articles is opened on trial, then customers comes back. The final
    // binding alone wouldn't show that anything was tried.
    expect(views).toEqual(['articles', 'customers']);
    expect(dataModel.currentBinding).toMatchObject({ view: 'customers', column: 'name' });
  });

  it('keeps the current page marked when others are hidden', () => {
    const hide = (controlId: string, hidden = true) => {
      TestBed.inject(OxEventService).broadcast(OxEvents.OxTreeNodeVisibleStatus, {
        controlId,
        hidden,
      });
      refresh();
    };
    // The page terms is the second child of the top node, hence 0_1. Once address is hidden, notes
    // takes that place, so a mark kept by key would land on the wrong page.
    navigation.updateTree('terms', '0_1');
    hide('address');
    expect(shown()).toEqual(['sales', 'customer', 'terms*', 'notes']);
    hide('terms');
    // A hidden page can't carry the mark, so it falls to the top node; the next step shows that
    // terms gets it back.
    expect(shown()).toEqual(['sales', 'customer*', 'notes']);
    hide('terms', false);
    expect(shown()).toEqual(['sales', 'customer', 'terms*', 'notes']);
  });
});
