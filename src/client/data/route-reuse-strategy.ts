import { Injectable, inject } from '@angular/core';
import { BaseRouteReuseStrategy, ChildrenOutletContexts, PRIMARY_OUTLET } from '@angular/router';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { signInPaths } from '@client/data/session/sign-in-navigation';

/** Keeps screens between navigations as usual, except when they are to be built anew. */
@Injectable({ providedIn: 'root' })
export class ClientRouteReuseStrategy extends BaseRouteReuseStrategy {
  /** How many navigations are under way that build their screens anew; the last one counts. */
  rebuilds = 0;
  private readonly outlets = inject(ChildrenOutletContexts);

  override shouldReuseRoute(
    future: ActivatedRouteSnapshot,
    current: ActivatedRouteSnapshot,
  ): boolean {
    return (
      super.shouldReuseRoute(future, current) &&
      (!future.routeConfig ||
        // The sign-in shell carries what the user has typed.
        (this.hasScreen && (!this.isRebuilding || isSignInRoute(future))))
    );
  }

  get isRebuilding(): boolean {
    return this.rebuilds > 0;
  }

  /** Takes the screen away at once, without waiting for a navigation; the next one brings another. */
  removeScreen(): void {
    this.outlets.getContext(PRIMARY_OUTLET)?.outlet?.deactivate();
  }

  private get hasScreen(): boolean {
    return this.outlets.getContext(PRIMARY_OUTLET)?.outlet?.isActivated ?? false;
  }
}

/** Whether the route is the sign-in or one of its steps. */
export function isSignInRoute({ pathFromRoot }: ActivatedRouteSnapshot): boolean {
  return pathFromRoot.some(({ routeConfig }) => signInPaths.includes(routeConfig?.path ?? ''));
}
