import { InjectionToken } from '@angular/core';
import { of } from 'rxjs';
import type { Observable } from 'rxjs';

/** What controls and the router's guard use of the view locks. */
export interface OxViewLockPort {
  /** Stops the event and returns true while a view is locked. */
  preventEventIfLockInProgress(event: unknown): boolean;
  /** Whether locks never hold up navigation. */
  readonly disableUILockingFeature: boolean;
  /** Asks the user before locked views are left, and answers whether they may be. */
  handleRouteChange(): Observable<boolean>;
}

/** The view lock service; without a shell nothing is ever locked. */
export const OX_VIEW_LOCK_PORT = new InjectionToken<OxViewLockPort>('OxViewLockPort', {
  providedIn: 'root',
  factory: () => ({
    preventEventIfLockInProgress: () => false,
    disableUILockingFeature: false,
    handleRouteChange: () => of(true),
  }),
});
