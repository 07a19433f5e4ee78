/*
 * Checks the navigation service from the outside, on a few hand-made rows of pages and tabs. Apart
 * from the caption case, which adds its own views to the data model, a test first hands rows to
 * setNavigationData and then builds a tab's tree or asks for a page. What counts is the state left
 * behind: the current page, the order of the rows, the collected column captions and the title of
 * a plain object that stands in as the view.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxShellService } from '@platform/shell/shell-service';
import { OxViewService } from '@platform/shell/view/view-service';
import type { OxSysPage } from './navigation-model';
import { OxNavigationService } from './navigation-service';

/**
 * Page b comes before a although its peer order is higher, so a test can tell sorted rows from
 * rows left as given.
 */
const pages: OxSysPage[] = [
  { pageId: 'root', pageCaption: 'Start' },
  { pageId: 'b', parentPageId: 'root', tabId: 'sales', oxBindingPeerOrder: 2, oxBinding: 'b.id' },
  { pageId: 'a', parentPageId: 'root', tabId: 'sales', oxBindingPeerOrder: 1, oxBinding: 'a.id' },
  { pageId: 'stock', parentPageId: 'root', tabId: 'stock', oxBinding: 'stock.id' },
];
/**
 * The page value matches the tabId of the pages, and it is what buildTabTree takes.
 */
const tabs = [{ tabId: 'sales', page: 'sales' }];

describe('OxNavigationService', () => {
  let navigation: OxNavigationService;
  let dataModel: OxDataViewModelService;
  const view = { title: 'Own title' };

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    dataModel = TestBed.inject(OxDataViewModelService);
    navigation = TestBed.inject(OxNavigationService);
    // The object outlives a single test and the service writes to it, so the title has to be set
    // back each time.
    view.title = 'Own title';
    // Both services hold the same object, so a title written through either one shows up in the
    // assertions.
    TestBed.inject(OxShellService).view = view;
    TestBed.inject(OxViewService).model.view = view;
  });

  it('gives the view its title back only when it has taken it', () => {
    navigation.setNavigationData([], []);
    expect(view.title).toBe('Own title');
    navigation.setNavigationData(pages, tabs);
    navigation.loadPageCaption(navigation.sysPagesView);
    expect(view.title).toBe('Start');
    navigation.setNavigationData([]);
    expect(view.title).toBe('Own title');
    expect(navigation.navigationEnabled()).toBe(false);
  });

  it('orders the pages without moving from the current one', () => {
    navigation.setNavigationData(pages, tabs);
    const rows = navigation.sysPagesView!;
    // Row 1 is b in the order given. Sorting puts a there and b at row 2, so the row number must
    // move along for b to stay current.
    rows.row = 1;
    const events: unknown[] = [];
    // Subscribing comes after the row was set, so that only events from building the tree would be
    // caught.
    TestBed.inject(OxBindingEventService)
      .subscriber()
      .subscribe((event) => events.push(event));
    const nodes = navigation.buildTabTree('sales');
    expect(nodes.map(({ pageId }) => pageId)).toEqual(['a', 'b']);
    expect(rows.data.map(({ pageId }) => pageId)).toEqual(['root', 'a', 'b', 'stock']);
    expect([navigation.getPageID(), rows.row]).toEqual(['b', 2]);
    expect(events).toEqual([]);
    // Pages that are set anew come in another view.
    navigation.setNavigationData(pages.slice(0, 2));
    // The slice holds root and b, which leaves one node; two would mean that the earlier rows were
    // still in use.
    expect(navigation.buildTabTree('sales')).toHaveLength(1);
  });

  it('opens a page in its tab, unless that is refused', () => {
    // This tab's own id differs from its page value, so the stock page can only be matched to it
    // by the latter.
    navigation.setNavigationData(pages, [...tabs, { tabId: '2', page: 'stock' }]);
    navigation.buildTabTree('sales');
    let isRefused = true;
    // The flag is read at each attempt. Opening b needs no change of tab and passes even while
    // changes are refused; a refused change must leave both tab and page as they were.
    navigation.sysTabsView!.onRowChanging(() => !isRefused);
    const open = (pageId: string) => {
      navigation.navigateToPage(pageId);
      return [navigation.sysTabsView!.get('page'), navigation.getPageID()];
    };
    expect(open('b')).toEqual(['sales', 'b']);
    expect(open('stock')).toEqual(['sales', 'b']);
    isRefused = false;
    expect(open('stock')).toEqual(['stock', 'stock']);
  });

  it('keeps the column captions of one tab when those of another arrive', () => {
    // Answers with one caption for each view name it is given, so the captions show which views
    // were asked about.
    TestBed.inject(OxGenericActivityService).registerHandler(
      OxActivityPhase.onActivity,
      (views: string[]) => views.map((name) => ({ oxBinding: `${name}.id`, caption: name })),
      undefined,
      OxGenericActivityId.GetGridColumnCaptions,
    );
    navigation.setNavigationData(pages, tabs);
    // Sales comes round twice: its captions must survive the visit to stock and must not be
    // doubled by the return.
    for (const tab of ['sales', 'stock', 'sales']) {
      navigation.buildTabTree(tab);
    }
    expect(navigation.gridCaptions.value.map(({ caption }) => caption)).toEqual([
      'a',
      'b',
      'stock',
    ]);
  });

  it('fills in captions, where only dates are written as such', () => {
    // Months count from zero, so 2 is March.
    const due = new Date(2026, 2, 15);
    dataModel.add('orders', [{ number: '42', date: '2026-03-12', due, name: 'Order 7' }]);
    // The number and the name hold digits but must stay as they are, the unknown view must leave
    // nothing, and a binding used twice must be filled both times.
    const pageCaption =
      '{orders.number} of {orders.date} to {orders.due}: {orders.name}{none.x}, {orders.number}';
    navigation.loadPageCaption(dataModel.add('captions', [{ pageCaption }]));
    expect(view.title).toBe('42 of 03/12/2026 to 03/15/2026: Order 7, 42');
  });

  it.each([
    ['the first page of its own kind below another one', 'order', 'detail'],
    ['the only page, wherever it is', 'customer', 'customers'],
    ['no page of an unknown type', 'nothing', undefined],
  ])('leads to %s', (_case, entityType, pageId) => {
    // Both late and detail have a parent of their own type. Detail wins with 9 against 10, though
    // it is listed later and would lose if the orders were compared as text.
    navigation.setNavigationData(
      [
        { pageId: 'root' },
        { pageId: 'customers', parentPageId: 'root', entityType: 'customer' },
        { pageId: 'orders', parentPageId: 'customers', entityType: 'order' },
        { pageId: 'late', parentPageId: 'orders', entityType: 'order', oxBindingPeerOrder: 10 },
        { pageId: 'detail', parentPageId: 'orders', entityType: 'order', oxBindingPeerOrder: 9 },
      ],
      tabs,
    );
    expect(navigation.setSysPageForEntityType(entityType)?.pageId).toBe(pageId);
    // The page found also becomes the current one; an unknown type leaves the root current.
    expect(navigation.getPageID()).toBe(pageId ?? 'root');
    // With true the answer is orders, whose parent is of another type.
    expect(navigation.setSysPageForEntityType(entityType, true)?.pageId).toBe(
      entityType === 'order' ? 'orders' : pageId,
    );
  });

  it('inherits a property from the nearest page above that has it', () => {
    // The parents form a ring: c leads to b, b to root, and root back to c.
    navigation.setNavigationData([
      { pageId: 'root', parentPageId: 'c', help: 'above' },
      { pageId: 'b', parentPageId: 'root' },
      { pageId: 'c', parentPageId: 'b' },
    ]);
    expect(navigation.getSysPageProperty('help', true, 'c')).toBe('above');
    expect(navigation.getSysPageProperty('help', false, 'c')).toBeUndefined();
    // No page has this property, so the search must end by itself after going round the ring.
    expect(navigation.getSysPageProperty('other', true, 'c')).toBeUndefined();
  });
});
