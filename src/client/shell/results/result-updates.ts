import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { delay, filter, finalize, map, merge, of, switchMap, take, takeUntil } from 'rxjs';
import type { Subscription } from 'rxjs';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import type { ResultList } from './result-list';

/** A deletion that the user has insisted on is announced by the address that it was sent to. */
const insistedDeletion = 'MaravelV2/SearchResult.svc/rest/Delete';

/** The server needs a moment until searches tell of a change, in milliseconds. */
const delays = { change: 2000, deletionInViewer: 2500 };

/**
 * Searches again after what changes the results of a list, on its screen and in a document that was
 * opened from there. It ends when the user goes anywhere else.
 */
@Injectable({ providedIn: 'root' })
export class ResultUpdates {
  private readonly events = inject(VyrEventService);
  private readonly router = inject(Router);
  private followed?: ResultList;
  private following?: Subscription;

  /** To be called by each screen of results when it opens, with its address, such as "/retrieve". */
  follow(list: ResultList, address: string): void {
    // Back from a document, a change made there may still be waiting.
    if (list === this.followed && !this.following?.closed) {
      return;
    }
    this.followed = list;
    this.following?.unsubscribe();
    const after = (event: string, time: number) =>
      this.events.on(event).pipe(switchMap((payload) => of(payload).pipe(delay(time))));
    const changes = after(RetrieveEvents.RefreshGridResult, delays.change).pipe(
      map((payload) => (typeof payload === 'string' ? payload : undefined)),
    );
    const deletions = merge(
      after(ViewerEvents.Delete, delays.deletionInViewer),
      after(insistedDeletion, delays.change),
    ).pipe(
      // Who is there already keeps what is selected and in sight.
      switchMap(async () => this.router.url === address || this.router.navigateByUrl(address)),
      map(() => undefined),
    );
    const isElsewhere = this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map(({ urlAfterRedirects }) => urlAfterRedirects.split(/[/?#]/)[1]),
      filter((screen) => screen !== 'viewer' && `/${screen}` !== address),
      take(1),
    );
    this.following = merge(changes, deletions)
      .pipe(
        switchMap((mergedId) => list.refresh(mergedId)),
        takeUntil(isElsewhere),
        finalize(() => list.stop()),
      )
      .subscribe();
  }
}
