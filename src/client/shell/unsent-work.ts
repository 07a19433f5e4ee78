import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { ClientSession } from '@client/data/session/client-session';

/** Knows whether the page holds something of its user that would be lost with it. */
@Injectable({ providedIn: 'root' })
export class UnsentWork {
  private readonly holders = new Set<() => boolean>();
  private readonly session = inject(ClientSession);

  constructor() {
    fromEvent(window, 'beforeunload')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (this.isThere) {
          event.preventDefault();
        }
      });
  }

  /** Whoever has logged out has left what they didn't send. */
  get isThere(): boolean {
    return !this.session.hasLoggedOut && [...this.holders].some((hasUnsent) => hasUnsent());
  }

  /** Adds one who holds some; the function returned takes it out again. */
  add(hasUnsent: () => boolean): () => void {
    this.holders.add(hasUnsent);
    return () => this.holders.delete(hasUnsent);
  }
}
