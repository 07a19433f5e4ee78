/*
 * Checks how view locks come and go while work runs, under fake timers. The tests start work
 * through a subject that they end by hand, let the timers run, and then read the service's state
 * or the recorded lock broadcasts. Running the timers matters, because the end of work only
 * schedules the unlock, and a panel is locked from a timer too.
 */
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { Subject, throwError } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxViewLockService } from './view-lock-service';
import { OxViewLockTarget } from './view-lock-target';

describe('OxViewLockService', () => {
  let service: OxViewLockService;
  let lockEvents: (boolean | undefined)[];

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    service = TestBed.inject(OxViewLockService);
    lockEvents = [];
    // The broadcast carries the target's own status object, which later switches change, so the
    // flag is copied out as each event arrives.
    TestBed.inject(OxEventService)
      .on<{ lockOn?: boolean }>(OxEvents.OxUILockChanged)
      .subscribe(({ lockOn }) => lockEvents.push(lockOn));
  });

  afterEach(() => vi.useRealTimers());

  // Subscribing takes the lock, and the open subject holds it until the test completes it or makes
  // it fail. The empty error handler keeps a failure from surfacing as an unhandled error.
  function startWork(): Subject<void> {
    const work = new Subject<void>();
    service.executeWithViewLock(work).subscribe({ error: () => undefined });
    return work;
  }

  it('locks the main view until the last piece of work has ended', () => {
    const [first, second] = [startWork(), startWork()];
    const event = new Event('click', { cancelable: true });
    expect(service.preventEventIfLockInProgress(event)).toBe(true);
    expect(event.defaultPrevented).toBe(true);
    first.complete();
    vi.runAllTimers();
    expect(service.isViewLockingInProgress()).toBe(true);
    second.error(new Error('failed'));
    vi.runAllTimers();
    expect(service.preventEventIfLockInProgress(event)).toBe(false);
    expect(lockEvents).toEqual([true, false]);
  });

  it('keeps the lock when work follows at once, and shows the indicator late', () => {
    const indicators: boolean[] = [];
    service.onShowViewLockIndicatorChange.subscribe((isOn) => indicators.push(isOn));
    startWork().complete();
    const next = startWork();
    // The delay counts from the first lock, since the second piece of work found it still on:
    // nothing at 999 ms, the indicator at 1000 ms. The leading false is the value that a new
    // subscriber gets at once.
    vi.advanceTimersByTime(999);
    expect(indicators).toEqual([false]);
    vi.advanceTimersByTime(1);
    next.complete();
    vi.runAllTimers();
    expect(indicators).toEqual([false, true, false]);
    expect(lockEvents).toEqual([true, false]);
  });

  it('does not let ended work touch a newer lock', () => {
    const unlocked = startWork();
    service.stopLastViewLock();
    expect(service.isViewLockingInProgress()).toBe(false);
    startWork();
    // Its holder was already dropped by the forced unlock, so this end schedules nothing and the
    // count of the newer work stays at 1.
    unlocked.complete();
    vi.runAllTimers();
    expect(service.getCurrentLockStatus()).toEqual({ id: 'main', lockOn: true, refCount: 1 });
  });

  it('locks the panel on top and leaves the others usable', () => {
    startWork();
    const panel = new OxViewLockTarget('panel');
    service.addPanel(panel);
    expect(service.preventEventIfLockInProgress(new Event('click'))).toBe(false);
    startWork();
    vi.runAllTimers();
    expect(service.isViewLockingInProgress('panel')).toBe(true);
    expect(service.shouldShowFallbackPanel('panel')).toBe(true);
    // Removal unlocks the panel but keeps its holder, as the work still runs; that is why adding
    // it again locks it at once.
    service.removePanel(panel);
    expect(panel.isLocked).toBe(false);
    service.addPanel(panel);
    expect(panel.isLocked).toBe(true);
    service.updateViewLockStatusForIFrameSlidingPanel('panel', { lockOn: false });
    expect(panel.isLocked).toBe(false);
  });

  it('lets work run without a lock where locking is off', () => {
    service.isDisabled = true;
    startWork();
    expect(lockEvents).toEqual([]);
    service.disableLockingForView = false;
    // The work fails on subscription, yet its lock was taken first. The unlock waits for a timer
    // that isn't run here, hence a single true.
    service
      .executeWithViewLock(throwError(() => new Error()))
      .subscribe({ error: () => undefined });
    expect(lockEvents).toEqual([true]);
  });

  it.each([
    ['default', true],
    ['no', false],
  ])('leaves a locked view only after the answer "%s"', async (id, mayLeave) => {
    const promise = Promise.resolve({ action: { id } });
    vi.spyOn(TestBed.inject(OxDialogService), 'warning').mockReturnValue({ promise } as any);
    const answers: boolean[] = [];
    startWork();
    service.handleRouteChange().subscribe((answer) => answers.push(answer));
    await promise;
    await Promise.resolve();
    expect(answers).toEqual([mayLeave]);
    expect(service.isViewLockingInProgress()).toBe(!mayLeave);
  });

  // A press counts from 300 ms before the lock: one 200 ms earlier is repeated, one 400 ms earlier
  // is not. Of the query only pageId is compared, so the missing tab does no harm.
  it.each([
    { pressedBefore: 200, url: '/list?pageId=1', isRepeated: true },
    { pressedBefore: 400, url: '/list?pageId=1', isRepeated: false },
    { pressedBefore: 200, url: '/list?pageId=2', isRepeated: false },
  ])('repeats a swallowed press: %o', ({ pressedBefore, url, isRepeated }) => {
    const currentUrl = vi.spyOn(TestBed.inject(Router), 'url', 'get');
    const repeat = vi.fn();
    currentUrl.mockReturnValue('/list?pageId=1&tab=2');
    service.addTriggeredAction('save', repeat);
    vi.advanceTimersByTime(pressedBefore);
    const work = startWork();
    // A press is repeated only if the last event came from another control than the pressed one.
    service.currentEvent = { id: 'name' };
    currentUrl.mockReturnValue(url);
    work.complete();
    vi.runAllTimers();
    expect(repeat).toHaveBeenCalledTimes(isRepeated ? 1 : 0);
  });
});
