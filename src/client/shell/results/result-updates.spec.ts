import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { Subject, of } from 'rxjs';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import type { ResultList } from './result-list';
import { ResultUpdates } from './result-updates';

describe('ResultUpdates', () => {
  afterEach(() => vi.useRealTimers());

  it('follows changes on the list and in its documents, and lets go of who leaves', async () => {
    vi.useFakeTimers();
    const routerEvents = new Subject<NavigationEnd>();
    const navigateByUrl = vi.fn().mockResolvedValue(true);
    const refresh = vi.fn(() => of(undefined));
    const stop = vi.fn();
    TestBed.configureTestingModule({
      providers: [{ provide: Router, useValue: { events: routerEvents, navigateByUrl } }],
    });
    const events = TestBed.inject(VyrEventService);
    const goTo = (url: string) => routerEvents.next(new NavigationEnd(1, url, url));
    const list = { refresh, stop } as unknown as ResultList;
    TestBed.inject(ResultUpdates).follow(list, '/workflow');

    goTo('/viewer/documentversion?Id=1');
    events.broadcast(RetrieveEvents.RefreshGridResult, 'merged');
    events.broadcast(ViewerEvents.Delete);
    await vi.advanceTimersByTimeAsync(2000);
    expect(refresh).toHaveBeenCalledExactlyOnceWith('merged');
    await vi.advanceTimersByTimeAsync(500);
    expect(navigateByUrl).toHaveBeenCalledExactlyOnceWith('/workflow');
    expect(refresh).toHaveBeenCalledTimes(2);

    events.broadcast(ViewerEvents.Delete);
    goTo('/home');
    expect(stop).toHaveBeenCalledOnce();
    await vi.advanceTimersByTimeAsync(5000);
    expect(navigateByUrl).toHaveBeenCalledOnce();
  });
});
