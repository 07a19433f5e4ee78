import { Injectable } from '@angular/core';
import { BaseRouteReuseStrategy } from '@angular/router';
import type { ActivatedRouteSnapshot } from '@angular/router';

/** The addresses under which the sign-in shell stands. */
const signInPaths = ['login', 'logout', 'SilentRedirect'];

/** Keeps screens between navigations as usual, except when they are to be built anew. */
@Injectable({ providedIn: 'root' })
export class ClientRouteReuseStrategy extends BaseRouteReuseStrategy {
  /** Whether the navigation under way builds its screens anew. */
  isRebuilding = false;

  override shouldReuseRoute(
    future: ActivatedRouteSnapshot,
    current: ActivatedRouteSnapshot,
  ): boolean {
    return (
      super.shouldReuseRoute(future, current) &&
      // The sign-in shell carries what the user has typed.
      (!this.isRebuilding || !future.routeConfig || isSignInRoute(future))
    );
  }
}

function isSignInRoute({ pathFromRoot }: ActivatedRouteSnapshot): boolean {
  return pathFromRoot.some(({ routeConfig }) => signInPaths.includes(routeConfig?.path ?? ''));
}
