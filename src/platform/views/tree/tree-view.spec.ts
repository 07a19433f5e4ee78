/*
 * Drives the tree component through a small host, as a page would: tests press rows or keys,
 * change the host's fields or the data, then look at the rendered rows and the logged events.
 * Timers are faked, so work that the tree puts off happens only when a test advances the time.
 * After a change the fixture must detect changes before the rows are read, which the helpers
 * press, pressKeys and wait do themselves.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { of } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxMessageHandlerService } from '@platform/shell/messages/message-handler-service';
import { OxMessageButtonResult } from '@platform/shell/messages/message-types';
import { pressKey } from '../../../testing/keys-and-inputs';
import type { OxTreeKey, OxTreeViewModel } from './tree-model';
import { OxTreeView } from './tree-view';
import { OxTreeViewActivity } from './tree-view-activity';

/**
 * The tests assign plain fields from outside; with OnPush, detectChanges could pass over the host
 * and leave the tree with the old values.
 */
@Component({
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTreeView],
  template: `
    @if (isShown) {
      <ox-tree-view
        [model]="model"
        [(expandedKeys)]="expandedKeys"
        (oxOnSelectionChange)="log($event)"
        (oxOnExpand)="log($event)"
        (oxOnCollapse)="log($event)"
      />
    }
  `,
})
class HostComponent {
  isShown = true;
  expandedKeys: OxTreeKey[] = [];
  readonly events: string[] = [];
  /**
   * The nodes are a flat list joined by parentId, and expandBy makes the expanded keys plain ids
   * such as 'a'.
   */
  model: OxTreeViewModel = {
    id: 'menu',
    nodes: [
      { id: 'a', parentId: null, text: 'Apples' },
      { id: 'b', parentId: 'a', text: 'Boskop' },
      { id: 'c', parentId: null, text: 'Cherries' },
    ],
    idField: 'id',
    parentIdField: 'parentId',
    expandBy: 'id',
  };
  log({ eventId, event }: OxComponentEventArgs): void {
    // The index isn't always a position: opening by the toggle logs 'oxOnExpand 0', while folding
    // by a second press logs 'oxOnCollapse a'.
    this.events.push(`${eventId} ${event.index}`);
  }
}

describe('OxTreeView', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  // Shared by all tests, so whoever counts its calls has to reset it first.
  const ask = vi.fn();

  beforeEach(() => {
    // Must come before the component is created, or timers it starts at once would be real ones.
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideRouter([]),
        { provide: OxMessageHandlerService, useValue: { handleMessage: ask } },
      ],
    });
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    fixture.detectChanges();
  });

  afterEach(() => vi.useRealTimers());

  // Queries the page each time, because opening, folding or new nodes change which rows are
  // rendered.
  const rows = () =>
    Array.from(fixture.nativeElement.querySelectorAll('[role="treeitem"]')) as HTMLElement[];
  const row = (text: string) => rows().find(({ textContent }) => textContent?.includes(text))!;
  const texts = () => rows().map(({ textContent }) => textContent!.trim());
  const selected = () =>
    rows()
      .filter((element) => element.getAttribute('aria-selected') === 'true')
      .map(({ textContent }) => textContent!.trim());
  function press(element: HTMLElement | null): void {
    element!.click();
    fixture.detectChanges();
  }
  // Detects changes after each key, since the next may need the result: ArrowDown reaches Boskop
  // only once ArrowRight has rendered it.
  function pressKeys(...keys: string[]): void {
    for (const key of keys) {
      pressKey(key);
      fixture.detectChanges();
    }
  }
  function wait(time: number): void {
    vi.advanceTimersByTime(time);
    fixture.detectChanges();
  }
  // Fills the menu for the first row directly through the component, so the menu needn't be opened
  // on the page.
  function menuItem(text: string): OxContextMenuItem {
    const { menu, treeRows } = host.model.componentInstance;
    menu.update(treeRows.rows[0]);
    return menu.items.find((item: OxContextMenuItem) => item.text === text);
  }

  it('opens and closes nodes and tells of it, but not when the owner changes the keys', () => {
    press(row('Apples').querySelector('.ox-tree-toggle'));
    expect(texts()).toEqual(['Apples', 'Boskop', 'Cherries']);
    expect(host.expandedKeys).toEqual(['a']);
    host.expandedKeys = [];
    fixture.detectChanges();
    expect(texts()).toEqual(['Apples', 'Cherries']);
    // Only the press on the toggle is told. It selects nothing, and the host's own emptying of the
    // keys logs no collapse.
    expect(host.events).toEqual(['oxOnExpand 0']);
  });

  it('tells of each press, and folds the open node on a second one', () => {
    host.expandedKeys = ['a'];
    fixture.detectChanges();
    press(row('Cherries'));
    press(row('Cherries'));
    press(row('Apples'));
    press(row('Apples'));
    wait(200);
    // Cherries is the third row on show but has index 1, its place among the top nodes. Its second
    // press is told too, yet folds nothing as it has no children.
    expect(host.events).toEqual([
      'oxOnSelectionChange 1',
      'oxOnSelectionChange 1',
      'oxOnSelectionChange 0',
      'oxOnSelectionChange 0',
      'oxOnCollapse a',
    ]);
    expect(texts()).toEqual(['Apples', 'Cherries']);
  });

  it('opens a node again that is pressed while it folds', () => {
    // Opens Apples on each selection with a new array, so the binding sees a change even if the
    // content is the same.
    host.model.oxOnSelectionChange = () => (host.expandedKeys = ['a']);
    press(row('Apples'));
    press(row('Apples'));
    press(row('Apples'));
    wait(200);
    // No time passes between the presses, so the third one meets the fold begun by the second. The
    // first two events are the selections before it.
    expect(host.events.slice(2)).toEqual(['oxOnCollapse a', 'oxOnSelectionChange 0']);
    expect(texts()).toEqual(['Apples', 'Boskop', 'Cherries']);
  });

  it('shows the former selection again when a handler refuses the new one', () => {
    press(row('Cherries'));
    // The refusal is an Observable that emits true, so a handler may also answer later.
    host.model.oxOnBeforeSelectionChange = ({ event }) => (event.cancelled = of(true));
    press(row('Apples'));
    // Runs the timers that are due at once, after which the former selection is back.
    wait(0);
    expect(selected()).toEqual(['Cherries']);
    // The one event is that of Cherries; the refused press isn't told.
    expect(host.events).toHaveLength(1);
  });

  it('lets the keyboard walk without selecting', () => {
    // ArrowRight opens Apples, ArrowDown moves on to Boskop, and the letter c jumps to the row
    // that starts with it. Only Enter selects.
    host.model.componentInstance.setFocus();
    pressKeys('ArrowRight', 'ArrowDown');
    expect(document.activeElement).toBe(row('Boskop'));
    pressKeys('c');
    expect(document.activeElement).toBe(row('Cherries'));
    expect(selected()).toEqual([]);
    pressKeys('Enter');
    expect(selected()).toEqual(['Cherries']);
    // The row that a closed node hides hands the focus on to that node.
    row('Boskop').focus();
    host.expandedKeys = [];
    fixture.detectChanges();
    expect(document.activeElement).toBe(row('Apples'));
  });

  it.each([
    [1000, undefined, true],
    [1001, OxMessageButtonResult.No, false],
    [1001, OxMessageButtonResult.Yes, true],
  ])('expands %i nodes together after the answer %s: %s', (count, result, isExpanded) => {
    // Clears the calls of the case before, which toHaveBeenCalledTimes would otherwise count as
    // well.
    ask.mockReset().mockReturnValue(of({ result }));
    host.model.showBaseTools = true;
    // One parent with count children: 1000 of them open without a question, 1001 bring it up.
    host.model.nodes = [
      { id: 'a', parentId: null, text: 'All' },
      ...Array.from({ length: count }, (_, id) => ({ id, parentId: 'a', text: `${id}` })),
    ];
    fixture.detectChanges();
    menuItem('Expand All').onAction!({}, {});
    wait(10);
    expect(ask).toHaveBeenCalledTimes(result ? 1 : 0);
    expect(rows().length > 1).toBe(isExpanded);
    // Even with over a thousand nodes open, only a part of them is rendered.
    expect(rows().length).toBeLessThan(60);
  });

  it('follows its data views and the orders of the application', async () => {
    const rowsOf = (...names: string[]) => names.map((Name) => ({ SysRowID: Name, Name }));
    const view = TestBed.inject(OxDataViewModelService).add('Fruits', rowsOf('Apple', 'Pear'));
    const binding = {
      id: 'fruit',
      oxBinding: 'Fruits',
      displayColumns: ['Name'],
      selectOnLoad: true,
    };
    host.model = { id: 'fruits', enableAutoSelect: true, treeBindings: [binding] };
    // The async variant also lets promises settle between timers; the bindings service writes
    // selected keys in a microtask, which the plain one wouldn't wait for.
    const settle = async (time: number) => {
      await vi.advanceTimersByTimeAsync(time);
      fixture.detectChanges();
    };
    fixture.detectChanges();
    await settle(300);
    expect(selected()).toEqual(['Apple']);
    // From the view to the tree: a new current row moves the selection. The order below goes the
    // other way and ends with row 2 current.
    view.row = 1;
    await settle(0);
    expect(selected()).toEqual(['Pear']);
    // Two changes before one wait: the tree shows the added row and the new text together. Row 0
    // keeps its SysRowID 'Apple', only its Name changes.
    view.addRow({ SysRowID: 'Plum', Name: 'Plum' });
    view.set('Name', 'Quince', 0);
    await settle(100);
    expect(texts()).toEqual(['Quince', 'Pear', 'Plum']);
    // 'FRUITS' reaches the tree with the id 'fruits', as case doesn't count.
    TestBed.inject(OxTreeViewActivity).onSelectNode({ component: 'FRUITS', sysRowID: 'Plum' });
    await settle(0);
    expect([selected(), view.row]).toEqual([['Plum'], 2]);
  });

  it('leaves its model without its own callbacks and menu', () => {
    host.isShown = false;
    fixture.detectChanges();
    // The model belongs to the host and outlives the tree, so what the tree put there must be gone
    // before another tree uses it.
    const { oxOnExpand, contextMenuModel, selectedKeys } = host.model;
    expect([oxOnExpand, contextMenuModel, selectedKeys]).toEqual([undefined, undefined, []]);
  });
});
