/*
 * Runs the crumb bar against real navigation and data services, with view models filled by hand.
 * Each test calls showBar, which loads the customers, sets the pages and creates the component;
 * the tests then move by navigateTo or by clicks in a crumb's dropdown list. They check the crumb
 * titles, the list entries, the page reached and the current row of the views.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { of } from 'rxjs';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxViewService } from '@platform/shell/view/view-service';
import type { OxSysPage } from '../navigation-model';
import { OxNavigationService } from '../navigation-service';
import { OxCrumbBarNav } from './crumb-bar-nav';

const tabId = 'customer';
/**
 * A single chain by parentPageId: root, customer, orders, order, items, delivery. Captions come
 * from fixed text, from a pattern or from the bound fields, so order, bound to id and date, reads
 * "7 - 3/12/2026".
 */
const pages: OxSysPage[] = [
  { pageId: 'root', itemCaption: 'Customers', oxBinding: 'list.name' },
  { pageId: tabId, tabId, parentPageId: 'root', oxBinding: 'customer.name' },
  {
    pageId: 'orders',
    tabId,
    parentPageId: tabId,
    oxBinding: 'customer.name',
    itemCaption: 'Orders',
  },
  { pageId: 'order', tabId, parentPageId: 'orders', oxBinding: 'orders.id,orders.date' },
  { pageId: 'items', tabId, parentPageId: 'order', oxBinding: 'orders.id' },
  {
    pageId: 'delivery',
    tabId,
    parentPageId: 'items',
    oxBinding: 'deliveries.date',
    pageCaption: 'Delivery on {deliveries.date}',
  },
];

describe('OxCrumbBarNav', () => {
  let fixture: ComponentFixture<OxCrumbBarNav>;
  let dataModel: OxDataViewModelService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    dataModel = TestBed.inject(OxDataViewModelService);
    TestBed.inject(OxViewService).model.view = {};
    // One date is an ISO string and the other a Date, and both must come out in the same short
    // form. Date counts months from 0, so month 2 is March.
    dataModel.add('orders', [
      { id: 7, date: '2026-03-12' },
      { id: 8, date: new Date(2026, 2, 13) },
    ]);
    dataModel.add('deliveries', [{ date: new Date(2026, 1, 15) }]);
  });

  /** Shows the bar over a list of customers, one of which the tab shows. */
  function showBar(names: string[], shown: OxDataRow): void {
    dataModel.add(
      'list',
      names.map((name) => ({ name })),
    );
    dataModel.add('customer', [shown]);
    // Data and pages must be in place before the component is created; the tab starts on the
    // customer page.
    TestBed.inject(OxNavigationService).setNavigationData(pages, [{ tabId, page: tabId }]);
    fixture = TestBed.createComponent(OxCrumbBarNav);
    refresh();
  }

  function refresh(): void {
    // Marking comes first so that detectChanges also refreshes a component that is checked only
    // when marked.
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  }

  const texts = (selector: string, root: ParentNode = fixture.nativeElement) =>
    Array.from(root.querySelectorAll(selector), (element) => element.textContent!.trim());
  // Searches the whole document, not just the fixture's element, for the entries of the open list.
  const entries = () => texts('.ox-crumbBar-dropdown-list button', document);

  function openList(index: number): void {
    fixture.nativeElement.querySelectorAll('.ox-crumb-button-arrow')[index].click();
    refresh();
  }

  function choose(text: string): void {
    const buttons = document.querySelectorAll<HTMLElement>('.ox-crumbBar-dropdown-list button');
    // Needs an open list. A text that is not there gives index -1, so the click throws and the
    // test fails.
    buttons[entries().indexOf(text)].click();
    refresh();
  }

  it('tells the way over pages and records, and what else there is', () => {
    showBar(['Ann', 'Ben'], { name: 'Ben' });
    expect(texts('.ox-crumb-title')).toEqual(['Customers']);
    fixture.componentInstance.navigateTo('items');
    refresh();
    // The page on show is not among the titles: items is open, and the way ends at its parent,
    // order.
    const way = ['Customers', 'Ben', 'Orders', '7 - 3/12/2026'];
    expect(texts('.ox-crumb-title')).toEqual(way);
    // Index 2 is the arrow of Orders, whose list offers the rows of that view. Choosing row 8
    // opens order, so the way shortens to three titles.
    openList(2);
    expect(entries()).toEqual(['7 - 3/12/2026', '8 - 3/13/2026']);
    choose('8 - 3/13/2026');
    expect(texts('.ox-crumb-title')).toEqual(['Customers', 'Ben', 'Orders']);
    expect(TestBed.inject(OxNavigationService).getPageID()).toBe('order');
    expect(dataModel.view('orders')?.get('id')).toBe(8);
  });

  it('begins at the first page again when the navigation is switched on once more', () => {
    showBar(['Ann'], { name: 'Ann' });
    fixture.componentInstance.navigateTo('delivery');
    fixture.destroy();
    // Creates the bar anew without setting the navigation data again, so the return from delivery
    // to the customer page is the component's own doing. That page has no caption, hence the empty
    // text.
    fixture = TestBed.createComponent(OxCrumbBarNav);
    refresh();
    expect(TestBed.inject(OxNavigationService).getPageID()).toBe(tabId);
    expect(fixture.componentInstance.currentCaption).toBe('');
  });

  it('writes dates short that were edited', () => {
    showBar(['Ann'], { name: 'Ann' });
    fixture.componentInstance.navigateTo('delivery');
    refresh();
    expect(fixture.componentInstance.currentCaption).toBe('Delivery on 2/15/2026');
    // The last crumb's arrow lists the deliveries; month 1 of the Date is February.
    openList(texts('.ox-crumb-title').length - 1);
    expect(entries()).toEqual(['2/15/2026']);
  });

  it('lists first the customer on show, whom the list lacks', () => {
    showBar(['Ann', 'Ben'], { name: 'Zoe' });
    openList(0);
    // Zoe is only in the customer view, yet leads the list and is marked active. Choosing Ben then
    // moves the current row of the list view.
    expect(entries()).toEqual(['Zoe', 'Ann', 'Ben']);
    expect(texts('.ox-active', document)).toEqual(['Zoe']);
    choose('Ben');
    expect(dataModel.view('list')?.get('name')).toBe('Ben');
  });

  // When refused, the list stays on Ann, the added row survives and the binding remains in orders.
  // When allowed, Ben becomes current, the added row is gone and the binding moves to customer.
  it.each([
    [false, 'Ann', 1, 'orders'],
    [true, 'Ben', 0, 'customer'],
  ])('drops a new customer only when that is allowed: %s', (isAllowed, current, count, view) => {
    showBar(['Ann', 'Ben'], { name: 'Ann' });
    const customer = dataModel.view('customer')!;
    openList(0);
    // RowMod "A" marks the row as added, which is how the last check finds it again.
    customer.addRow({ name: 'Cleo', RowMod: 'A' });
    dataModel.view('list')!.onRowChanging(() => of(isAllowed));
    // Starts the binding outside the customer view, so that a move to it can be told from no move.
    dataModel.setCurrentBinding(OxBindingService.parseBinding('orders.id'));
    choose('Ben');
    expect(dataModel.currentBinding?.view).toBe(view);
    expect(dataModel.view('list')?.get('name')).toBe(current);
    expect(customer.findRow(({ RowMod }) => RowMod === 'A') ? 1 : 0).toBe(count);
  });
});
