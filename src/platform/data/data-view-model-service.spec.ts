/*
 * Runs the real data model service from Angular's test injector, with its binding, queue and view
 * parts, instead of mocks. The tests cover finding and replacing views, copies and snapshots,
 * writes that arrive as binding events, the order of queued user actions, and refusals of a new
 * current view. Constructing the service makes it the live data model, and only the live one
 * answers a broadcast write, so each test needs its instance before it broadcasts. Subjects stand
 * for answers that are still open, so a test can look at the state in between before it lets an
 * answer through.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OxBindingSourceType } from '@platform/core/enums/data-enums';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import { OxBindingEventType } from './binding/binding-event';
import type { OxBindingEvent } from './binding/binding-event';
import { OxBindingEventService } from './binding/binding-event-service';
import { OxBindingService } from './binding/binding-service';
import { OxCloneMode, OxDataViewModelService } from './data-view-model-service';
import { OxViewChangeState } from './views/view-change';

/**
 * Makes one row per character: 'ab' gives `{ name: 'a' }` and `{ name: 'b' }`. Each call makes new
 * records, so equal names never mean the same row.
 */
const rowsOf = (text: string) => [...text].map((name) => ({ name }));

describe('OxDataViewModelService', () => {
  let model: OxDataViewModelService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    model = TestBed.inject(OxDataViewModelService);
  });

  // A plain string is taken whole as an id, so 'Orders.Name' finds nothing, while a parsed binding
  // is looked up by its view part.
  it('finds views by id, in brackets or any case', () => {
    const view = model.add('Orders', rowsOf('ab'));
    expect(model.view('[orders]')).toBe(view);
    expect(model.view(OxBindingService.parseBinding('ORDERS.Name'))).toBe(view);
    expect(model.view('Orders.Name')).toBeUndefined();
    expect(model.items).toEqual(['Orders']);
  });

  it('reloads a view that is to stay, or lets it show another table, untouched', () => {
    const view = model.add('Orders', rowsOf('ab'));
    // Listening starts after the first add, so the list holds one entry for each of the five later
    // adds. Only 'Other' is new; even the last add, which makes another instance, replaces a known
    // id and reports false.
    const added: (boolean | undefined)[] = [];
    OxBindingEventService.subscribeToViewEvents([OxBindingEventType.ViewAdded]).subscribe((event) =>
      added.push(event.isNewDataView),
    );
    expect(model.add('[orders]', rowsOf('c'), { preserveInstance: true })).toBe(view);
    expect(view.count).toBe(1);
    const other = model.add('Other', rowsOf('xyz'));
    // The unsaved row shows whether the table was reloaded: when a view is given the table it
    // already shows, the row must survive.
    view.table.addRow({ name: 'unsaved' });
    model.add('Orders', view.table, { preserveInstance: true });
    expect(view.hasAdded).toBe(true);
    model.addFrom('Orders', other, { preserveInstance: true });
    expect(view.table).toBe(other.table);
    // The view shares the table of 'Other' at this point. Starting over with plain rows must give
    // it a table of its own, or 'q' would replace the three rows of 'Other'.
    view.initialize('Orders', view.table);
    view.initialize('Orders', rowsOf('q'));
    expect(other.count).toBe(3);
    expect(model.add('Orders')).not.toBe(view);
    expect(added).toEqual([false, true, false, false, false]);
  });

  it('copies views and their rows', () => {
    const source = model.add('Source', [{ SysRowID: 1, name: 'a' }, { name: 'b' }]);
    source.row = 1;
    const clone = model.clone('Source', 'Clone', OxCloneMode.AllRowsAndPosition)!;
    expect([clone.row, clone.dataRow()]).toEqual([1, source.dataRow()]);
    // The clone has its own list of rows, so emptying it leaves both rows in the source.
    clone.clearViewData();
    expect(source.count).toBe(2);
    expect(model.clone('Source', 'Empty')?.count).toBe(0);
    const snapshot = model.addSnapshotFrom('Snapshot', source, "name = 'a'")!;
    // The snapshot fixed its rows when it was made, so a later row stays out even though it
    // matches the criteria.
    source.addRow({ name: 'a' });
    expect(snapshot.count).toBe(1);
  });

  // Membership follows records, not the criteria. The snapshot starts with a and b; x takes the
  // place of a, the new row stays out, and b leaves when deleted and returns when that is undone.
  // The rollback brings back a as well, giving 'ab'. Loading equal names at the end gives new
  // records, so nothing is left to show.
  it('keeps the rows of a snapshot through new records, deletions and their undoing', () => {
    const source = model.add('Source', rowsOf('abc'));
    const snapshot = model.addSnapshotFrom('Snapshot', source, "name <> 'c'")!;
    const names = () => snapshot.data.map((row) => row['name']).join('');
    source.replaceRow(0, { name: 'x' });
    source.addRow({ name: 'new' });
    expect(names()).toBe('xb');
    source.deleteRow(1);
    expect(names()).toBe('x');
    source.rejectDataRowChanges(0, true);
    expect(names()).toBe('xb');
    source.deleteRow(0);
    source.rollback();
    expect(names()).toBe('ab');
    source.load(rowsOf('ab'));
    expect(names()).toBe('');
  });

  describe('writing what a control asks for', () => {
    // Broadcasts a write as a bound control would, by default to Orders.name. The callback
    // receives the value that now stands and whether the write was refused.
    const write = (details: Partial<OxBindingEvent>) => {
      const callback = vi.fn();
      OxBindingEventService.broadcast({
        event: OxBindingEventType.ValueChanging,
        sourceType: OxBindingSourceType.OxValue,
        view: 'Orders',
        column: 'name',
        callback,
        ...details,
      });
      return callback;
    };

    // The edited record is a, but b is current when x arrives, so x goes to a; y names no record
    // and goes to b. Once the edited record is deleted, z is refused and the callback gets y, the
    // value of the row that is current then.
    it('writes into the record that was edited, not into whichever is current by now', () => {
      const view = model.add('Orders', rowsOf('abc'));
      const dataRow = view.dataRow();
      view.row = 1;
      expect(write({ value: 'x', dataRow })).toHaveBeenCalledExactlyOnceWith('x', false);
      write({ value: 'y' });
      expect(view.data.map((row) => row['name'])).toEqual(['x', 'y', 'c']);
      view.deleteRow(0);
      expect(write({ value: 'z', dataRow })).toHaveBeenCalledExactlyOnceWith('y', true);
      expect(view.data.map((row) => row['name'])).toEqual(['y', 'c']);
    });

    it('reports the value that stayed when a handler refuses', () => {
      const view = model.add('Orders', rowsOf('a'));
      view.table.onColumnChanging(() => false);
      expect(write({ value: 'x' })).toHaveBeenCalledExactlyOnceWith('a', true);
    });

    it('reports the value of the record that was edited, wherever that is by then', () => {
      const view = model.add('Orders', rowsOf('abc'), { sort: 'name' });
      const dataRow = view.dataRow();
      // The write changes a to z, which the sort moves behind c, and this handler deletes b in the
      // middle of it. The callback must still find the edited record, at its new place.
      const id = view.table.onColumnChanged(() => view.table.deleteRow(1));
      expect(write({ value: 'z', dataRow })).toHaveBeenCalledExactlyOnceWith('z', false);
      view.table.unRegisterColumnChanged(id);
      // Moving to c before refusing tells the two records apart: the callback must report z from
      // the edited record, not c from the current row.
      view.table.onColumnChanging(() => {
        view.row = 0;
        return false;
      });
      expect(write({ value: 'x', dataRow })).toHaveBeenCalledExactlyOnceWith('z', true);
      expect(view.get('name')).toBe('c');
    });

    // The write is dropped before it reaches the view, so the control gets no answer at all, not
    // even a refusal.
    it('leaves views alone that take no binding events', () => {
      model.add('Orders', rowsOf('a'), { bindingEvents: false });
      expect(write({ value: 'x' })).not.toHaveBeenCalled();
    });
  });

  it('lets the queue of a closed side bar run out', () => {
    const bus = TestBed.inject(OxEventService);
    const log: string[] = [];
    const end = new Subject<boolean>();
    // Logs a name when the action gets its turn. With a subject as its answer the action holds up
    // its queue until the subject emits; without one it ends at once.
    const run = (name: string, answer?: Subject<boolean>) =>
      model.runUIChangeEvent({ eventType: name }, () => {
        log.push(name);
        return answer;
      });
    const mainEnd = new Subject<boolean>();
    run('main', mainEnd);
    bus.broadcast(OxEvents.SidebarOpened, { position: 'right' });
    run('side', end);
    run('side waits');
    // From here new actions go to the main queue again, where 'main' is still open. The side bar's
    // queue keeps its own order, so 'side waits' runs as soon as 'side' ends, independently of
    // 'main'.
    bus.broadcast(OxEvents.SidebarClosed, { position: 'right' });
    run('main waits');
    end.next(true);
    expect(log).toEqual(['main', 'side', 'side waits']);
    mainEnd.next(true);
    expect(log).toEqual(['main', 'side', 'side waits', 'main waits']);
  });

  describe('changing the current view', () => {
    const { Started, Changed, Cancelled, Unchanged } = OxViewChangeState;
    let states: OxViewChangeState[];
    const control = (value: string) => {
      const component = {
        readonly: false,
        getNativeValue: () => value,
        preventBlurByViewChange: vi.fn(),
        takeFocusBack: vi.fn(),
      };
      // Checks the object against the port without widening its type, so the mock functions stay
      // available to the assertions.
      return component satisfies OxBoundControlPort;
    };
    // The first control is the one being left, the second the one being entered. The queue is not
    // skipped, so a change of view takes its turn among the user's actions.
    const go = (binding: string, ...components: OxBoundControlPort[]) =>
      model.setCurrentBinding(
        OxBindingService.parseBinding(binding),
        components[0],
        components[1],
        (state) => states.push(state),
        true,
      );

    // A first binding makes Orders the current view, so later calls have something to leave. The
    // states it reported are then thrown away.
    beforeEach(() => {
      vi.useFakeTimers();
      states = [];
      ['Orders', 'Lines', 'Notes'].forEach((id) => model.add(id, rowsOf('ab')));
      go('Orders.name');
      states = [];
    });

    afterEach(() => vi.useRealTimers());

    // The first call changes only the column and the second nothing, and both count as unchanged.
    // The column is still remembered, which is why the previous binding ends up as 'id'.
    it('asks only when the view changes', () => {
      const handler = vi.fn(() => true);
      model.onViewChanging(handler);
      go('Orders.id');
      go('Orders.id');
      expect(states).toEqual([Unchanged, Unchanged]);
      expect(handler).not.toHaveBeenCalled();
      go('Lines.name');
      expect(states.slice(2)).toEqual([Started, Changed]);
      expect(model.currentDataView?.id).toBe('Lines');
      expect(model.previousBinding?.column).toBe('id');
    });

    it('goes back to the previous control and value after a refusal', () => {
      const [previous, current] = [control('a'), control('typed')];
      const answer = new Subject<boolean>();
      model.onViewChanging(() => answer);
      go('Lines.name', previous, current);
      model.view('Lines')!.set('name', 'typed');
      const behind = vi.fn();
      model.runUIChangeEvent({ eventType: 'click' }, behind);
      // The change to Lines is still undecided, so this request is ignored rather than queued, and
      // no further state is reported.
      go('Notes.name');
      expect(states).toEqual([Started]);
      answer.next(false);
      vi.runAllTimers();
      expect(states).toEqual([Started, Cancelled]);
      expect(model.currentDataView?.id).toBe('Orders');
      expect(previous.takeFocusBack).toHaveBeenCalledOnce();
      expect(model.view('Lines')!.get('name')).toBe('a');
      // The click queued behind the refused change still gets its turn, but is told that it is
      // cancelled.
      expect(behind).toHaveBeenCalledExactlyOnceWith(true);
    });

    // The group remembers its own last view. Orders to Lines asks; going to Notes and back does
    // not, because the group stays at Lines. The final step from Notes to Orders asks again, with
    // Lines as the previous view although Notes was the one left.
    it('asks the handler of a group only when the group moves on', () => {
      const previousIds: string[] = [];
      model.onViewChanging(
        ({ previous }) => previousIds.push(previous.id),
        'group',
        () => ['orders', 'lines'],
      );
      ['Lines.name', 'Notes.name', 'Lines.name', 'Notes.name', 'Orders.name'].forEach((binding) =>
        go(binding),
      );
      expect(previousIds).toEqual(['Orders', 'Lines']);
    });
  });
});
