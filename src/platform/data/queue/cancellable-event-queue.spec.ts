/*
 * Pins down how proposed changes are decided and how user actions take turns. Handlers and actions
 * answer with plain values, exceptions or streams, and a Subject stands in for an answer still on
 * its way, so a test can look at the state before and after it arrives. The queue tests record in
 * `log` which action ran and whether it ran as cancelled. They use fake timers because a refusal
 * with nothing behind it holds the queue for 50 ms.
 */
import { NEVER, Subject, throwError } from 'rxjs';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxCancellableEventQueue } from './cancellable-event-queue';
import type { OxUIChangeEvent } from './cancellable-event-queue';
import { OxCancellableHandler } from './cancellable-handler';

describe('OxCancellableHandler', () => {
  it.each<[string, () => unknown, boolean]>([
    ['true', () => true, true],
    ['nothing', () => undefined, true],
    ['false', () => false, false],
    ['a cancel object', () => new OxCancelObject(3), false],
    ['a failing stream', () => throwError(() => new Error('no')), false],
    [
      'an exception',
      () => {
        throw new Error('broken');
      },
      false,
    ],
  ])('takes %s as an answer', (_, answer, expected) => {
    // The throwing and failing cases are logged as well as refused, and without a log service that
    // goes to `console.error`.
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const registry = new OxCancellableHandler<number>();
    registry.onChange(() => true, 'first');
    registry.onChange(answer, 'second');
    const verdict = vi.fn();
    registry.invoke(7, verdict);
    // With answers [true, false] the first refusal is at index 1, hence 'second'; with no refusal
    // the id is empty.
    expect(verdict).toHaveBeenCalledExactlyOnceWith(7, expected, expected ? '' : 'second');
  });

  it('decides one change after the other, however late the handlers answer', () => {
    const registry = new OxCancellableHandler<string>();
    const answer = new Subject<boolean>();
    const asked: string[] = [];
    registry.onChange((data) => {
      asked.push(data);
      return data === 'a' ? answer : true;
    });
    const log: string[] = [];
    registry.invoke('a', (data, accepted) => log.push(`${data} ${accepted}`));
    registry.invoke('b', (data, accepted) => log.push(`${data} ${accepted}`));
    // The open answer keeps the registry busy, so the handler has not even been asked about 'b'.
    expect(asked).toEqual(['a']);
    answer.next(false);
    expect(log).toEqual(['a false', 'b true']);
  });
});

describe('OxCancellableEventQueue', () => {
  let queue: OxCancellableEventQueue;
  let log: string[];
  const event = (eventType: string, data?: unknown): OxUIChangeEvent => ({ eventType, data });
  /** Queues an action that ends when told to; true stands for a refusal. */
  const runOpen = (name: string) => {
    const end = new Subject<boolean>();
    queue.run(event(name), (cancelled) => {
      log.push(`${name}${cancelled ? ' cancelled' : ''}`);
      return end;
    });
    // False ends the turn as refused, no argument as accepted. A Subject does not replay, so call
    // this only once the action has started.
    return (accepted = true) => end.next(accepted);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    queue = new OxCancellableEventQueue();
    log = [];
  });

  afterEach(() => vi.useRealTimers());

  it('runs actions in turn, and a refusal takes those behind it along', () => {
    const endA = runOpen('a');
    const endB = runOpen('b');
    const endC = runOpen('c');
    expect(log).toEqual(['a']);
    endA();
    expect(log).toEqual(['a', 'b']);
    endB(false);
    expect(log).toEqual(['a', 'b', 'c cancelled']);
    // Accepting clears the cancelled flag that 'c' inherited, so the queue empties at once instead
    // of after 50 ms.
    endC();
    expect(queue.queue).toEqual([]);
  });

  it('cancels what is queued within 50 ms of the last refusal, and nothing later', () => {
    runOpen('a')(false);
    vi.advanceTimersByTime(20);
    queue.run(event('b'), (cancelled) => void log.push(`b ${cancelled}`));
    expect(log).toEqual(['a']);
    vi.advanceTimersByTime(30);
    expect(log).toEqual(['a', 'b true']);
    // The cancelled 'b' ended at 50 ms and, being last, held the queue for another 50. It is free
    // at 100, and 'c' comes at 130.
    vi.advanceTimersByTime(80);
    queue.run(event('c'), (cancelled) => void log.push(`c ${cancelled}`));
    expect(log).toEqual(['a', 'b true', 'c false']);
  });

  it('goes on after an action that throws', () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    queue.run(event('a'), () => {
      throw new Error('broken');
    });
    // The exception counts as a refusal, so 'b' would be cancelled if it were queued before this
    // time is up.
    vi.advanceTimersByTime(50);
    runOpen('b');
    expect(log).toEqual(['b']);
  });

  it('lets a waiting write take the newer value of the same binding', () => {
    // Two equal but distinct objects, since records are compared by identity.
    const rows = [{}, {}];
    const write = (value: string, oxbinding = 'Orders.Name', dataRow = rows[0]) => {
      const change = event('component-value-change', { component: { oxbinding }, value, dataRow });
      queue.run(change, (cancelled) => {
        log.push(`${(change.data as { value: string }).value} ${cancelled}`);
      });
    };
    const end = runOpen('busy');
    write('one');
    write('two');
    write('other', 'Orders.City');
    write('next row', 'Orders.Name', rows[1]);
    expect(queue.queue).toHaveLength(4);
    end();
    // 'one' and 'two' share a turn and its data, so both actions run and both read 'two'.
    expect(log).toEqual(['busy', 'two false', 'two false', 'other false', 'next row false']);
  });

  it('gives a write its own turn once the first one runs', () => {
    const data = { component: { oxbinding: 'Orders.Name' }, value: 1 };
    const end = new Subject<boolean>();
    queue.run(event('component-value-change', data), () => end);
    // The running turn is left out of the search for repeats, so this write is queued rather than
    // merged.
    queue.run(
      event('component-value-change', { ...data, value: 2 }),
      () => void log.push('second'),
    );
    expect(log).toEqual([]);
    end.next(true);
    expect(log).toEqual(['second']);
  });

  it('drops a repeated click, but only of the same control', () => {
    // Same binding, different objects: clicks are matched by the component itself, writes by its
    // binding.
    const [save, close] = [{ oxbinding: 'Orders.Id' }, { oxbinding: 'Orders.Id' }];
    const click = (name: string, component: object) =>
      queue.run(event('component-event-notify', { component }), (cancelled) => {
        log.push(`${name} ${cancelled}`);
      });
    const end = runOpen('busy');
    click('save', save);
    click('save', save);
    click('close', close);
    end();
    // The repeated click is told at once that it is cancelled, ahead of the first click, which
    // still waits behind 'busy'.
    expect(log).toEqual(['busy', 'save true', 'save false', 'close false']);
  });

  it('ends only the running event, and only once', () => {
    const [first, second] = [event('a'), event('b')];
    const released = vi.fn();
    queue.addEvent(first);
    queue.addEvent(second).subscribe(released);
    // Ignored, because 'second' is not at the head; the repeated call for `first` below is ignored
    // for the same reason.
    queue.completeEvent(second);
    expect(released).not.toHaveBeenCalled();
    queue.completeEvent(first);
    queue.completeEvent(first);
    expect(released).toHaveBeenCalledOnce();
    expect(queue.queue).toEqual([second]);
  });

  it('cancels whatever waits when it is released', () => {
    // This turn stays open, so 'b' can get its turn only through the release.
    queue.run(event('a'), () => NEVER);
    runOpen('b');
    queue.release();
    runOpen('c');
    expect(log).toEqual(['b cancelled', 'c cancelled']);
  });
});
