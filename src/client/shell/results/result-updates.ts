import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Subject, debounceTime, filter, merge } from 'rxjs';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { MenuActionServicePath } from '@client/data/enums/request-enums';
import { VyrEventService } from '@client/data/event-service';
import type { ResultList } from './result-list';

/** The server needs a moment until searches tell of a change, in milliseconds. */
const delays = { change: 2000, deletionInViewer: 2500 };

/** The address of the viewer once its document has been deleted there. */
const emptyViewer = '/viewer';

/**
 * Searches again after what changes the results of a list, on its screen and in a document that was
 * opened from there. All other lists note that they are outdated, for the next time they are looked at.
 */
@Injectable({ providedIn: 'root' })
export class ResultUpdates {
  /** Emits when searches tell of a change. */
  readonly changed = new Subject<void>();
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  /** The lists that the user has looked at. */
  private readonly lists = new Set<ResultList>();
  /** The one that is on screen, or from which the document there was opened. */
  private followed?: { list: ResultList; address: string };

  constructor() {
    const events = inject(VyrEventService);
    const after = (event: string, time: number) => events.on(event).pipe(debounceTime(time));
    after(RetrieveEvents.RefreshGridResult, delays.change).subscribe((payload) =>
      this.update(typeof payload === 'string' ? payload : undefined),
    );
    merge(
      after(ViewerEvents.Delete, delays.deletionInViewer),
      // The user has insisted on it.
      after(MenuActionServicePath.MenuActionDelete, delays.change),
    ).subscribe(async () => {
      // Who has opened something else meanwhile stays there. The router's address lacks the document.
      if (this.followed && this.location.path() === emptyViewer) {
        // The way back must not lead to the empty viewer.
        await this.router.navigateByUrl(this.followed.address, { replaceUrl: true });
      }
      this.update();
    });
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(({ urlAfterRedirects }) => {
        const [, screen] = urlAfterRedirects.split(/[/?#]/);
        if (screen !== 'viewer' && `/${screen}` !== this.followed?.address) {
          this.unfollow();
        }
      });
  }

  /** To be called by each screen of results when it opens, with its address, such as "/retrieve". */
  follow(list: ResultList, address: string): void {
    if (list !== this.followed?.list) {
      this.unfollow();
    }
    this.lists.add(list);
    this.followed = { list, address };
  }

  private unfollow(): void {
    this.followed?.list.stop();
    this.followed = undefined;
  }

  private update(mergedId?: string): void {
    this.lists.forEach((list) => list.noteChange(mergedId));
    this.followed?.list.refresh().subscribe();
    this.changed.next();
  }
}
