/*
 * Plays a user's way through list screens and the viewer, with fake timers and lists that merely
 * record calls, to show which list is refreshed and which is only told of a change. The steps
 * build on each other, so the expected numbers of calls are running totals.
 */
import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { Subject, of } from 'rxjs';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import type { ResultList } from './result-list';
import { ResultUpdates } from './result-updates';

describe('ResultUpdates', () => {
  afterEach(() => vi.useRealTimers());

  it('refreshes the list on the way of the user, and tells all others of a change', async () => {
    vi.useFakeTimers();
    const router = {
      events: new Subject<NavigationEnd>(),
      url: '',
      navigateByUrl: vi.fn().mockResolvedValue(true),
    };
    const createList = () => ({ noteChange: vi.fn(), refresh: vi.fn(() => of()), stop: vi.fn() });
    const [search, queue] = [createList(), createList()];
    const location = { path: () => router.url };
    TestBed.configureTestingModule({
      providers: [
        { provide: Router, useValue: router },
        { provide: Location, useValue: location },
      ],
    });
    const events = TestBed.inject(VyrEventService);
    const updates = TestBed.inject(ResultUpdates);
    const goTo = (url: string) => {
      // The faked location reads this address, which decides after a deletion whether the viewer
      // is empty. The address in the event decides whether the list is still followed.
      router.url = url;
      router.events.next(new NavigationEnd(1, url, url));
    };
    updates.follow(search as unknown as ResultList, '/retrieve');
    updates.follow(queue as unknown as ResultList, '/workflow');
    // Following the queue has let go of the search list, whose running search is stopped.
    expect(search.stop).toHaveBeenCalledOnce();

    goTo('/viewer/documentversion?Id=1');
    events.broadcast(RetrieveEvents.RefreshGridResult, 'merged');
    events.broadcast(ViewerEvents.Delete);
    goTo('/viewer');
    await vi.advanceTimersByTimeAsync(2000);
    expect(search.noteChange).toHaveBeenCalledExactlyOnceWith('merged');
    // After 2000 ms only the change is due. The deletion waits for 2500 ms and then causes the
    // second refresh.
    expect(queue.refresh).toHaveBeenCalledOnce();
    // Advancing asynchronously also lets the awaited navigation settle, after which the update
    // runs.
    await vi.advanceTimersByTimeAsync(500);
    expect(router.navigateByUrl).toHaveBeenCalledExactlyOnceWith('/workflow', {
      replaceUrl: true,
    });
    expect(queue.refresh).toHaveBeenCalledTimes(2);

    // Who has opened another document meanwhile goes on reading it.
    events.broadcast(ViewerEvents.Delete);
    goTo('/viewer/documentversion?Id=2');
    await vi.advanceTimersByTimeAsync(2500);
    // The address names a document, so nothing navigates, yet the followed list is refreshed.
    expect(router.navigateByUrl).toHaveBeenCalledOnce();
    expect(queue.refresh).toHaveBeenCalledTimes(3);

    events.broadcast(RetrieveEvents.RefreshGridResult);
    goTo('/home');
    expect(queue.stop).toHaveBeenCalledOnce();
    await vi.advanceTimersByTimeAsync(2000);
    // Going to '/home' unfollowed the queue before the delay was over, so it notes the fourth
    // change without a fourth refresh.
    expect(queue.noteChange).toHaveBeenCalledTimes(4);
    expect(queue.refresh).toHaveBeenCalledTimes(3);
    expect(search.refresh).not.toHaveBeenCalled();
  });
});
