import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import type { Navigation } from '@angular/router';
import { filter, skip } from 'rxjs';

/**
 * Tells when the open screen is opened again: by its entry in a menu, or by the way back from an earlier
 * visit of the same address. To be called while the screen is made.
 */
export function whenOpenedAgain(react: (navigation: Navigation | null) => void): void {
  const router = inject(Router);
  router.events
    .pipe(
      filter((event) => event instanceof NavigationEnd),
      // The first one is the end of the way here.
      skip(1),
      takeUntilDestroyed(),
    )
    .subscribe(() => react(router.currentNavigation()));
}
