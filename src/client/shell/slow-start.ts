import { Component, Injectable, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { defer, finalize } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { restStrings } from '@platform/core/strings/rest-strings';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { appStrings } from '@client/strings/app-strings';

/** How long users wait for their first screen until they are told why, in milliseconds. */
const patience = 10_000;

/** Knows when the first screen waits for its data too long. */
@Injectable({ providedIn: 'root' })
export class SlowStart {
  readonly isLate = signal(false);
  private askAgain?: () => void;
  private timer?: number;
  private readonly connectivity = inject(OxConnectivityService);
  private readonly events = inject(OxEventService);

  /** Follows a load for as long as a screen waits for it. */
  watch<T>(load: Observable<T>, askAgain: () => void): Observable<T> {
    return defer(() => {
      const outages = this.events.on(OxEvents.OxConnectivityLost).subscribe(() => this.wait());
      this.askAgain = askAgain;
      this.wait();
      return load.pipe(
        finalize(() => {
          outages.unsubscribe();
          this.end();
        }),
      );
    });
  }

  tryAgain(): void {
    this.wait();
    this.askAgain?.();
  }

  private wait(): void {
    this.end();
    // An outage has notices of its own, and nothing can be asked until it ends.
    if (!this.connectivity.isConnectivityLost) {
      this.timer = window.setTimeout(() => this.isLate.set(true), patience);
    }
  }

  private end(): void {
    clearTimeout(this.timer);
    this.isLate.set(false);
  }
}

/** Says that the server hasn't answered yet, and lets the user ask again. */
@Component({
  selector: 'app-slow-start-notice',
  imports: [OxButton],
  host: { '[class.is-below-logo]': '!router.navigated' },
  template: `
    @if (slowStart.isLate()) {
      <div class="notice" role="alert">
        {{ strings.serverSilent }}
        <ox-button [labelText]="retry" (oxOnClick)="slowStart.tryAgain()" />
      </div>
    }
  `,
  styles: `
    :host {
      position: fixed;
      inset: auto 0 var(--ox-space-3);
      z-index: var(--ox-layer-toast);
      display: grid;
      justify-content: center;
      pointer-events: none;
    }

    :host.is-below-logo {
      inset-block: calc(50% + var(--ox-space-6)) auto;
    }

    .notice {
      display: grid;
      justify-items: center;
      gap: var(--ox-space-2);
      margin: 0 var(--ox-space-2);
      padding: var(--ox-space-2);
      border-radius: var(--ox-radius);
      background: var(--ox-color-surface);
      box-shadow: var(--ox-shadow-floating);
      pointer-events: auto;
    }
  `,
})
export class SlowStartNotice {
  protected readonly retry = restStrings.retry;
  protected readonly router = inject(Router);
  protected readonly slowStart = inject(SlowStart);
  protected readonly strings = appStrings;
}
