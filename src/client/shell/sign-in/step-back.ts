import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { Router } from '@angular/router';

/**
 * Whether the browser's Back or Forward leads to an entry that the router has shown before: those
 * carry the number of their navigation. An address that somebody opens has none.
 */
export function isStepBack(): boolean {
  const state = inject(Location).getState() as { navigationId?: number } | null;
  return inject(Router).currentNavigation()?.trigger === 'popstate' && Boolean(state?.navigationId);
}
