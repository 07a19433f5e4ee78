import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import type { CanMatchFn } from '@angular/router';
import { ClientSession } from '@client/data/session/client-session';

/**
 * Leads signed-in users whom the browser's Back brings to the sign-in on to the home screen. Whoever
 * opens the address itself finds the sign-in there.
 */
export const leadPastSignIn: CanMatchFn = () => {
  const router = inject(Router);
  const isStepBack =
    router.currentNavigation()?.trigger === 'popstate' &&
    // Entries that the router has shown before carry the number of their navigation.
    Boolean((inject(Location).getState() as { navigationId?: number } | null)?.navigationId);
  return isStepBack && inject(ClientSession).token ? router.createUrlTree(['/home']) : true;
};
