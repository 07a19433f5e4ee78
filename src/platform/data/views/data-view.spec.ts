/*
 * Checks what a data view tells its listeners, and which record stays current, while rows are
 * added, deleted, loaded, sorted, filtered or shared with another view. A test builds views in a
 * fresh model, empties the list of events once its set-up is done, makes its change and compares
 * the events with the rows shown. The list is filled by one subscription to the binding events,
 * which also checks the row of an event at the moment it is heard. The nested group repeats this
 * for views below a parent, where a change has to reach children and grandchildren.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxBindingEventType } from '../binding/binding-event';
import type { OxBindingEvent } from '../binding/binding-event';
import { OxBindingEventService } from '../binding/binding-event-service';
import { OxDataViewModelService } from '../data-view-model-service';
import type { OxDataRow } from '../tables/data-row';
import type { OxTableChange } from '../tables/table-change';
import type { OxDataView } from './data-view';

/**
 * Puts the names of the shown rows into one string, so that order and content are compared at
 * once. Reading the rows this way also settles the current row, so a call can itself move a view
 * that has rows but no current one.
 */
const names = (view: OxDataView) => view.data.map((row) => row['name']).join('');

/**
 * Puts each item first in turn, followed by the permutations of the others: a, b, c gives abc,
 * acb, bac, bca, cab, cba. A list of fewer than two items is its own only order, which ends the
 * recursion. The given list stays as it is, because toSpliced copies.
 */
function permutationsOf<T>(items: T[]): T[][] {
  return items.length < 2
    ? [items]
    : items.flatMap((item, place) =>
        permutationsOf(items.toSpliced(place, 1)).map((others) => [item, ...others]),
      );
}

describe('OxDataView', () => {
  let model: OxDataViewModelService;
  // The subscription reads this variable anew for each event, so a test drops what its set-up
  // caused by assigning an empty list.
  let events: OxBindingEvent[];
  /** What a view told: the kind of each event with its row and the one before. */
  const told = (viewName = 'Orders') =>
    events
      .filter((event) => event.view === viewName)
      .map(({ event, row, oldRow }) => `${event} ${row} ${oldRow}`);
  // Makes one row of each character: abc gives three rows named a, b and c, in that order.
  const addView = (text: string, id = 'Orders') =>
    model.add(
      id,
      [...text].map((name) => ({ name })),
    );

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    model = TestBed.inject(OxDataViewModelService);
    events = [];
    OxBindingEventService.subscriber().subscribe((event) => {
      events.push(event);
      // Whoever hears of a row finds it in the view.
      const isAhead = event.event === OxBindingEventType.RowChanging;
      // RowChanging is exempt because trySetRow publishes it before the row moves, and a handler
      // may still refuse the move.
      expect(isAhead || model.view(event)!.row === event.row).toBe(true);
    });
  });

  // A case holds its title, the names of the rows, the current row, the change, the events
  // expected in order and details of the first of them. An event reads as kind, row now, row
  // before. With abc at row 2, deleting row 0 gives RowDeleted 1 2: the same record c has slid
  // from 2 to 1, and currentRow is false since the deleted row was another one.
  it.each<[string, string, number, (view: OxDataView) => void, string[], Partial<OxBindingEvent>]>([
    [
      'the first row is added',
      '',
      -1,
      (view) => view.addRow({ name: 'x' }, true),
      ['RowAdded 0 -1', 'RowChanging 0 -1', 'RowChanged 0 -1'],
      { currentRow: true },
    ],
    [
      'a row is added at the end',
      'abc',
      2,
      (view) => view.addRow({ name: 'x' }),
      ['RowAdded 2 2'],
      { changedRow: 3, currentRow: false, isRowCountChanged: true },
    ],
    [
      'a row is inserted before the current one',
      'abc',
      2,
      (view) => view.addRow({ name: 'x' }, false, 0),
      ['RowAdded 3 2', 'RowChanged 3 2'],
      { changedRow: 0 },
    ],
    [
      'the current row is deleted',
      'abcde',
      2,
      (view) => view.deleteRow(),
      ['RowDeleted 2 2'],
      { changedRow: 2, currentRow: true, isContentChanged: true },
    ],
    [
      'the current row, the last one, is deleted',
      'abc',
      2,
      (view) => view.deleteRow(),
      ['RowDeleted 1 2', 'RowChanging 1 2', 'RowChanged 1 2'],
      { changedRow: 2, currentRow: true },
    ],
    [
      'the only row is deleted',
      'a',
      0,
      (view) => view.deleteRow(),
      ['RowDeleted -1 0', 'RowChanging -1 0', 'RowChanged -1 0'],
      { currentRow: true, rowCount: 0 },
    ],
    [
      'a row before the current one is deleted',
      'abc',
      2,
      (view) => view.deleteRow(0),
      ['RowDeleted 1 2', 'RowChanging 1 2', 'RowChanged 1 2'],
      { changedRow: 0, currentRow: false },
    ],
    [
      'the table is loaded',
      'abcd',
      3,
      (view) => view.load([{ name: 'x' }]),
      ['ViewLoaded 0 3', 'RowChanged 0 3'],
      { isContentChanged: true },
    ],
    [
      'the table is loaded with nothing',
      'ab',
      1,
      (view) => view.load([]),
      ['ViewLoaded -1 1', 'RowChanged -1 1'],
      { rowCount: 0, oldRowCount: 2 },
    ],
    [
      'saved rows are appended',
      'abc',
      2,
      (view) => view.table.append([{ name: 'x' }]),
      ['ViewLoaded 2 2'],
      { rowCount: 4 },
    ],
    [
      'a value changes',
      'abc',
      1,
      (view) => view.set('name', 'x'),
      ['ValueChanged 1 1'],
      { column: 'name', value: 'x', oldValue: 'b', changedRow: 1, currentRow: true },
    ],
    [
      'a row is replaced',
      'abc',
      1,
      (view) => view.replaceRow(1, { name: 'x' }),
      ['RowReplaced 1 1'],
      { changedRow: 1, currentRow: true },
    ],
    [
      'the changes are committed',
      'abc',
      1,
      (view) => view.commit(),
      ['Commit 1 1'],
      { isRowCountChanged: false },
    ],
    [
      'the changes are rolled back',
      'abc',
      1,
      (view) => view.rollback(),
      ['Rollback 1 1'],
      { rowCount: 3 },
    ],
  ])('tells that %s', (_, rows, current, change, sequence, details) => {
    const view = addView(rows);
    view.row = current;
    events = [];
    change(view);
    expect(told()).toEqual(sequence);
    // Only the listed fields of the first event are compared; the sequence above covers its row
    // and oldRow.
    expect(events[0]).toMatchObject(details);
  });

  // The current row is a, at 0. Renamed to z it sorts last, so its index becomes 4 and changedRow
  // gives the place after the sorting, not the one where the value was written.
  it('keeps the current record when its sort column changes', () => {
    const view = addView('abcde');
    view.sort.set('name');
    const record = view.dataRow();
    events = [];
    view.set('name', 'z');
    expect(told()).toEqual(['ValueChanged 4 0', 'RowChanged 4 0']);
    expect(events[0]).toMatchObject({ changedRow: 4, dataViewFilterChanged: true });
    expect(view.dataRow()).toBe(record);
  });

  // The record leaves the view while its own change is being told, so the events first say -1. The
  // data getter doesn't settle a new current row during the telling; row 0 follows as a second
  // RowChanged.
  it('moves on from a record that a change took out of the filter', () => {
    const view = addView('abc');
    view.filter.set("name <> 'z'");
    events = [];
    view.set('name', 'z');
    expect(names(view)).toBe('bc');
    expect(told()).toEqual(['ValueChanged -1 0', 'RowChanged -1 0', 'RowChanged 0 -1']);
  });

  // A row that the filter hides has no place in the view, so addRow skips the step that would make
  // it current, although that was asked for, and returns -1.
  it('stays at its record when a new row is filtered out', () => {
    const view = addView('abc');
    view.filter.set("name <> 'x'");
    view.row = 2;
    events = [];
    expect(view.addRow({ name: 'x' }, true)).toBe(-1);
    expect([view.get('name'), told()]).toEqual(['c', []]);
  });

  // Handlers are asked about a proposed row, not about the current record sliding to another
  // index. Here c goes from 2 to 3 when x is put on top, back to 2 when x is deleted and to 1 when
  // the table loses a. Row 1 is therefore the current one when it is replaced, and its successor
  // becomes current.
  it('keeps the record that was current, even when handlers refuse every change of row', () => {
    const view = addView('abcd');
    view.row = 2;
    const record = view.dataRow();
    view.onRowChanging(() => false, 'guard');
    view.addRow({ name: 'x' }, true, 0);
    expect(view.dataRow()).toBe(record);
    view.deleteRow(0);
    view.table.deleteRow(0);
    expect(view.dataRow()).toBe(record);
    view.replaceRow(1, { name: 'new' });
    expect(view.dataRow()).toEqual({ name: 'new' });
  });

  it('goes by its record when listeners move rows in the middle of a change', () => {
    const view = addView('abcd');
    view.row = 2;
    let moves = 0;
    OxBindingEventService.subscriber().subscribe(() => {
      // An inserted row causes events of its own, which come back to this listener. The counter
      // ends that after three rows, and setting it to 0 arms the listener for the next change.
      if (moves++ < 3) {
        view.addRow({ name: String(moves) }, false, 0);
      }
    });
    // The position asked for is 0, but rows may be put above x before addRow returns. The index
    // returned is looked up at the end and has to lead to x.
    const index = view.addRow({ name: 'x' }, false, 0);
    expect([view.get('name'), view.get('name', index)]).toEqual(['c', 'x']);
    moves = 0;
    view.deleteRow(0);
    expect(view.get('name')).toBe('c');
    moves = 0;
    // The index means d at the time of the call. trySetRow takes the record at that index before
    // it publishes RowChanging, so rows inserted on top by the listener don't turn the proposal
    // into another record.
    view.row = view.count - 1;
    expect(view.get('name')).toBe('d');
  });

  it.each<[string, (view: OxDataView) => void]>([
    ['a row is added', (view) => view.addRow({ name: 'x' }, true, 0)],
    ['the current row is deleted', (view) => view.deleteRow()],
    ['the rows are loaded', (view) => view.load([...'wxyz'].map((name) => ({ name })))],
    ['the view gets new rows', (view) => view.clear([...'wxyz'].map((name) => ({ name })))],
    ['the filter changes', (view) => view.filter.set("name <> 'b'")],
  ])('leaves the row that a listener chose when %s', (_, change) => {
    const view = addView('abcd');
    view.row = 1;
    let chosen: OxDataRow | undefined;
    OxBindingEventService.subscriber().subscribe(() => {
      if (!chosen) {
        // Noted before the row is set, because setting it publishes events that call this listener
        // again.
        chosen = view.dataRow(view.lastRowIndex);
        view.row = view.lastRowIndex;
      }
    });
    events = [];
    change(view);
    expect(view.dataRow()).toBe(chosen);
    // Whoever follows the events alone has to end at the row where the view really is, so the last
    // RowChanged must not name a row that was given up for the chosen one.
    const last = events.filter(({ event }) => event === OxBindingEventType.RowChanged).at(-1);
    expect(last?.row).toBe(view.row);
  });

  it('looks only at changed rows to keep a filtered list in order', () => {
    let reads = 0;
    const row = (place: number): OxDataRow => ({
      place,
      // Counts the reads of the name, which the filter and the sort both need. The names are the
      // digits 0 to 6, and the filter hides those with 3.
      get name() {
        reads++;
        return `${place % 7}`;
      },
    });
    const view = model.add(
      'Orders',
      Array.from({ length: 1000 }, (_, place) => row(place)),
      {
        filter: "name <> '3'",
        sort: 'name desc',
      },
    );
    view.row = 500;
    const current = view.dataRow();
    view.deleteRow(100);
    // Three changes are measured: 1002 gets the name 1 and is shown, one shown row goes, and 1004
    // gets the name 3 and is hidden. Reading the names of all thousand rows again would go far
    // beyond the limit of 100.
    reads = 0;
    view.addRow(row(1002), false, 20);
    view.deleteRow(700);
    view.addRow(row(1004));
    expect(reads).toBeLessThan(100);
    expect(view.dataRow()).toBe(current);
    // The rows that were kept in order change by change must equal those built from scratch. Since
    // place is compared too, this includes the order among rows of the same name.
    const followed = view.data;
    view.refresh();
    expect(view.data).toEqual(followed);
  });

  it('tells that the current row was loaded again, among others of a silent batch', () => {
    const view = model.add('Orders', [{ id: 1 }, { id: 2 }, { id: 3 }]);
    view.row = 1;
    events = [];
    const rows = [1, 2, 3].map((id) => ({ id, name: 'new' }));
    // The rows are loaded silently, and the table is told once, at the end. That one event names
    // row 2 as the changed one, yet has currentRow set, because the current row 1 was loaded again
    // in the same batch.
    view.table.loadBatchDataRows(rows, [['id']], {
      onDataRow: () => ({ loadOption: 'overwrite', silent: true }),
      onBatchLoadComplete: (change) => view.table.notifyTableChange(change as OxTableChange),
    });
    expect(told()).toEqual(['RowReplaced 1 1']);
    expect(events[0]).toMatchObject({ changedRow: 2, currentRow: true });
  });

  it('tells of a batch once, after which the same record is current', () => {
    const view = addView('abcdef');
    view.sort.set('name');
    view.row = 4;
    view.table.onColumnChanging(({ value }) => value !== 'no');
    const [a, b] = view.data;
    events = [];
    // The view keeps up inside the batch, so an index counts the rows left by the step before.
    // Without a and b, row 1 is d, whose new value is refused, and row 0 is c, which becomes y and
    // sorts last. With x added the view shows defxy, and the current e has gone from 4 to 1.
    view.table.runBatch(() => {
      [a, b].forEach((row) => view.deleteRow(row));
      view.set('name', 'no', 1);
      view.set('name', 'y', 0);
      expect(view.get('name', view.addRow({ name: 'x' }))).toBe('x');
    });
    expect(told()).toEqual(['ViewLoaded 1 4', 'RowChanged 1 4']);
    expect(events[0]).toMatchObject({ oldRowCount: 6, rowCount: 5 });
    expect(names(view)).toBe('defxy');
    expect(view.get('name')).toBe('e');
    events = [];
    // Row 1 is deleted three times, taking e, f and x in turn. That leaves d and y, so the index
    // stays 1 while the record changes, and no RowChanged follows.
    view.table.runBatch(() => [1, 1, 1].forEach((index) => view.deleteRow(index)));
    expect([view.get('name'), told()]).toEqual(['y', ['ViewLoaded 1 1']]);
    view.table.runBatch(() => undefined);
    expect(told()).toHaveLength(1);
  });

  it('restores a deleted row without losing the current one', () => {
    const view = addView('abc');
    view.deleteRow(0);
    view.row = 1;
    // With the second argument true, the 0 goes to the table unchanged instead of being looked up
    // among the shown rows. It names the deleted a, whose return moves c from 1 to 2.
    view.rejectDataRowChanges(0, true);
    expect(names(view)).toBe('abc');
    expect(view.get('name')).toBe('c');
  });

  it('tells whether a new row was refused, by a handler or by an application', () => {
    const view = addView('abc');
    const verdicts: boolean[] = [];
    const propose = (index: number) =>
      view.trySetRow(index).subscribe(({ cancelled }) => verdicts.push(cancelled));
    const id = model
      .getDataModelActivity()
      .registerDataViewRowChangingHandler(() => OxCancelObject.CancelObject);
    propose(1);
    model.getDataModelActivity().unregisterHandler(id);
    view.onRowChanging(() => false, 'guard');
    propose(1);
    view.unRegisterRowChanging('guard');
    // An index beyond the rows is ignored without asking anyone, so it counts as not cancelled
    // although the row doesn't move. The verdict alone doesn't prove that a row became current.
    propose(9);
    propose(1);
    expect(verdicts).toEqual([true, true, false, false]);
    expect(view.row).toBe(1);
  });

  it('follows the rows of a shared table with a current row of its own', () => {
    const view = addView('abc');
    const other = model.addFrom('Other', view);
    other.filter.set("name > 'a'");
    other.row = 1;
    events = [];
    view.set('name', 'x', 2);
    // The same table row is 2 in one view and 1 in the other, whose filter hides a. Each view
    // counts by the rows that it shows.
    expect(events.map(({ view: id, changedRow }) => [id, changedRow])).toEqual([
      ['Orders', 2],
      ['Other', 1],
    ]);
    view.clearDataRow(1);
    expect([view.row, other.row, names(other)]).toEqual([0, 0, 'x']);
    events = [];
    // The view that clears its rows holds back its RowChanged, while the other view over the same
    // table publishes one.
    view.clearViewData();
    expect(told()).toEqual(['ViewLoaded -1 0']);
    expect(told('Other')).toEqual(['ViewLoaded -1 0', 'RowChanged -1 0']);
  });

  it('writes into a record, wherever it is shown', () => {
    const view = addView('abc');
    const [a, b] = view.data;
    view.sort.set('name');
    view.filter.set("name <> 'b'");
    const outcomes: boolean[] = [];
    const write = (row: OxDataRow, value: string) =>
      view.setAsync('name', value, ({ cancelled }) => outcomes.push(cancelled), row);
    view.set('name', 'x', a);
    // A record is passed on as it is, not looked up among the shown rows, so b can be written
    // while the filter hides it. Its new value y brings it back into view.
    write(b, 'y');
    expect(names(view)).toBe('cxy');
    view.deleteRow(a);
    // The record is no longer in the table, so the write ends as cancelled and the callback still
    // hears of it.
    write(a, 'z');
    expect([names(view), outcomes]).toEqual(['cy', [false, true]]);
  });

  it('moves a row by its sequence column', () => {
    const rows = [1, 2, 3, 4].map((order) => ({ order, name: `r${order}` }));
    const view = model.add('Orders', rows, { sort: 'order' });
    // The moved row trades values with each neighbour it passes. First r1 gets 2 and r2 gets 1,
    // then r1 gets 3 and r3 gets 2, so the values stay 1 to 4 without gaps and r1 ends at index 2.
    expect(view.updateSequence('order', 0, 2)).toBe(2);
    expect(names(view)).toBe('r2r3r1r4');
    expect(view.row).toBe(2);
    view.updateSequence('order', 2, 0);
    expect(names(view)).toBe('r1r2r3r4');
  });

  it('survives a filter that asks for the very rows it filters', () => {
    const view = addView('abc');
    // The filter asks for the row count of the view whose rows are just being built. The data
    // getter leaves the current row alone during that time.
    view.filter.set('[Orders].[$rowCount] > 2');
    expect(view.count).toBe(3);
  });

  describe('below a parent', () => {
    let customers: OxDataView;
    let orders: OxDataView;
    const row = (customer: string | undefined, name: string): OxDataRow => ({ customer, name });

    beforeEach(() => {
      // The third customer has no value in the key column, as a row that isn't saved yet. No order
      // belongs to it at first.
      customers = model.add('Customers', [{ customer: 'x' }, { customer: 'y' }, { name: 'new' }]);
      orders = model.add('Orders', [row('x', '1'), row('y', '2'), row('x', '3')]);
      orders.setParent('customers', ['customer']);
    });

    it('shows what belongs to the current row of the parent', () => {
      expect(names(orders)).toBe('13');
      orders.row = 1;
      events = [];
      customers.row = 1;
      expect(names(orders)).toBe('2');
      expect(told()).toEqual(['ViewLoaded 0 1', 'RowChanged 0 1']);
    });

    it('tells of the rows of the next parent when the current one is deleted, at every level', () => {
      const { RowDeleted } = OxBindingEventType;
      // Holds what a listener would believe that reads the current name when told. A deletion of
      // another row is skipped, as it doesn't announce a new current record; if the record changed
      // nonetheless, a further event has to say so.
      const known = new Map<string, unknown>();
      OxBindingEventService.subscriber().subscribe((event) => {
        if (event.event !== RowDeleted || event.currentRow) {
          known.set(event.view!, model.view(event)!.get('name'));
        }
      });
      // Each row is written as its name and that of its parent.
      const addChild = (id: string, rows: string[], parent: OxDataView) => {
        const view = model.add(
          id,
          rows.map(([name, parentName]) => ({ name, parentName })),
        );
        view.setParent(parent, { childColumn: 'parentName', parentColumn: 'name' });
        return view;
      };
      // A text such as ca is a row c below a. All 24 orders of the middle rows are paired with all
      // 6 of the lower ones, since the place of a row decides whether the current index changes
      // when its parent goes.
      for (const middleRows of permutationsOf(['ca', 'da', 'eb', 'fb'])) {
        for (const lowerRows of permutationsOf(['gc', 'he', 'if'])) {
          const top = addView('ab', 'Top');
          const middle = addChild('Middle', middleRows, top);
          const lower = addChild('Lower', lowerRows, middle);
          middle.row = middle.lastRowIndex;
          for (const view of [top, middle]) {
            // Deleting a at the top takes c and d with it, and g below c. The middle view then
            // shows e and f below b. Deleting its current row in the next round leaves the other
            // one, whose child the lower view must show.
            view.deleteRow();
            for (const [child, parent] of [
              [middle, top],
              [lower, middle],
            ]) {
              const parentName = parent.get('name');
              expect(child.data).toEqual(
                child.tableData.filter((row) => row['parentName'] === parentName),
              );
              expect(known.get(child.id)).toBe(child.get('name'));
            }
          }
        }
      }
    });

    it('follows silently, when asked, wherever its rows are read first', () => {
      // This listener reads the rows at each event, so they may be built before the view has dealt
      // with the new parent row itself. The result must not depend on who comes first; the index
      // stays 1 even though only one row is shown.
      OxBindingEventService.subscriber().subscribe(() => orders.count);
      orders.setParent('customers', ['customer']);
      orders.silentResetUponParentChange(true);
      orders.row = 1;
      events = [];
      customers.row = 1;
      expect([names(orders), orders.row, told()]).toEqual(['2', 1, []]);
    });

    it('deletes and clears the rows of a parent row with it, down to the grandchildren', () => {
      const lines = model.add('Lines', [{ name: '1' }, { name: '2' }]);
      lines.setParent(orders, { childColumn: 'name' });
      customers.deleteRow(0);
      expect(orders.tableData).toEqual([row('y', '2')]);
      expect(orders.deletedRows()).toHaveLength(2);
      expect(lines.tableData).toEqual([{ name: '2' }]);
      customers.clearViewData();
      expect([orders.tableData, lines.tableData]).toEqual([[], []]);
      expect(orders.deletedRows()).toEqual([]);
    });

    it('loses the rows of all parents that are deleted in a batch, and tells of it once', () => {
      customers.row = 2;
      events = [];
      customers.table.runBatch(() => {
        customers.deleteRow(0);
        // The second customer has moved up to 0 by now, so both saved customers go. Their orders
        // are gone within the batch, although the current customer is a third one and the view
        // showed none of them.
        customers.deleteRow(0);
        expect(orders.tableData).toEqual([]);
      });
      expect(orders.deletedRows()).toHaveLength(3);
      expect(told('Customers')).toEqual(['ViewLoaded 0 2', 'RowChanged 0 2']);
      expect(told().filter((event) => !event.startsWith('RowChanged'))).toHaveLength(1);
    });

    it.each<[string, (customer: OxDataRow) => void]>([
      ['replaced', (customer) => customers.replaceRow(0, { ...customer, customer: 'y' })],
      [
        'loaded again',
        (customer) => {
          const row = { ...customer, id: 1, customer: 'y' };
          customers.table.loadDataRow(row, 'overwrite', [['id']]);
        },
      ],
      [
        'taken back',
        () => {
          customers.set('customer', 'y');
          // The commit makes y the value that a rollback returns to. The moves to row 1 and back
          // let the orders follow x again before it is taken back.
          customers.commit();
          customers.set('customer', 'x');
          customers.row = 1;
          customers.row = 0;
          customers.rollback();
        },
      ],
    ])('shows what belongs to a parent row that was %s', (_, change) => {
      customers.dataRow()!['id'] = 1;
      change(customers.dataRow()!);
      expect(names(orders)).toBe('2');
    });

    it('stays at its row when a newer record of the same parent comes', () => {
      orders.row = 1;
      events = [];
      // The record is another one but has the same key, so the same orders belong to it and their
      // view has nothing to tell.
      customers.replaceRow(0, { customer: 'x', name: 'newer' });
      expect(orders.get('name')).toBe('3');
      expect(told()).toEqual([]);
    });

    it('lets an unsaved parent row take only unsaved rows with it', () => {
      orders.load([row(undefined, 'saved')]);
      orders.addRow(row(undefined, 'new'));
      // Both orders lack a customer, as does the deleted row. Only the added one goes; the loaded
      // one can't belong to a parent that was never saved.
      customers.deleteRow(2);
      expect(orders.tableData.map((order) => order['name'])).toEqual(['saved']);
    });

    it('finds descendants, and ends when a row is its own ancestor', () => {
      const rows = ['a:', 'b:a', 'c:b', 'd:a', 'e:f', 'f:e'].map((text) => {
        const [id, parent] = text.split(':');
        return { id, parent, name: id };
      });
      const nodes = model.add('Nodes', rows);
      const below = model.addFrom('Below', nodes);
      below.setParent(nodes, { childColumn: 'parent', parentColumn: 'id' }, { recursive: true });
      // Children come before grandchildren: b and d are below a, and c is below b.
      expect(names(below)).toBe('bdc');
      nodes.row = 4;
      // The rows e and f are each other's parent. The search from e finds f and stops there
      // instead of showing e below itself.
      expect(names(below)).toBe('f');
    });

    it('lets functions decide over several columns', () => {
      orders.setParent(customers, {
        childColumns: ['customer', 'name'],
        parentColumns: ['customer'],
        // The function decides instead of a comparison of column pairs, which is why the column
        // lists may differ in length. For x it keeps order 2; for y it keeps 1 and 3, which
        // postFilter then turns round.
        filter: (child, parent) => child['customer'] !== parent['customer'],
        postFilter: (_, rows) => ({ data: [...rows].reverse() }),
      });
      expect(names(orders)).toBe('2');
      customers.row = 1;
      expect(names(orders)).toBe('31');
    });
  });
});
