import { inject } from '@angular/core';
import type { Type } from '@angular/core';
import type { CanDeactivateFn, Data, Route } from '@angular/router';
import { OxRoutingActivity } from '@platform/session/routing-activity';
import { ClientRouteReuseStrategy, isSignInRoute } from '@client/data/route-reuse-strategy';
import { mayLeave } from './ask-before-leaving';

/**
 * Asks about running work and unsaved edits. The way to the sign-in is never held up, nor a page that
 * starts over for another user: its screen is gone already.
 */
const mayLeaveScreen: CanDeactivateFn<unknown> = (screen, activatedRoute, state, nextState) => {
  const isReload =
    withoutAnchor(state.url) === withoutAnchor(nextState.url) &&
    !inject(ClientRouteReuseStrategy).isRebuilding;
  if (!screen || isReload || isSignInRoute(nextState.root.firstChild ?? nextState.root)) {
    return true;
  }
  return mayLeave(inject(OxRoutingActivity), { activatedRoute, routerState: state, nextState });
};

function withoutAnchor(url: string): string {
  return url.split('#')[0];
}

/** The route of a screen, which is loaded when it is opened first and asks before it is left. */
export function screenRoute(
  path: string,
  loadComponent: () => Promise<Type<unknown>>,
  data?: Data,
): Route {
  return {
    path,
    data,
    loadComponent,
    canDeactivate: [mayLeaveScreen],
    // Another document at the same path is asked about, too.
    runGuardsAndResolvers: 'always',
  };
}
