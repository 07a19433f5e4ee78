import { DestroyRef, ErrorHandler, inject } from '@angular/core';
import { catchError, defaultIfEmpty, defer, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxRoutingActivity } from '@platform/session/routing-activity';
import type { OxRoutingArguments } from '@platform/session/routing-activity';
import { UnsentWork } from './unsent-work';

/**
 * Lets a screen, or whoever holds what isn't saved yet, say whether the user may go to another screen or
 * document, or log out. The user stays when the question fails or ends without an answer. Call this
 * while the component or service is created.
 */
export function askBeforeLeaving(mayLeave: (isLogOut: boolean) => Observable<boolean>): void {
  const errorHandler = inject(ErrorHandler);
  const routing = inject(OxRoutingActivity);
  const id = routing.registerHandler(
    OxActivityPhase.onAfterActivity,
    ({ isLogOut = false }: OxRoutingArguments) =>
      defer(() => mayLeave(Boolean(isLogOut))).pipe(
        defaultIfEmpty(false),
        catchError((failure: unknown) => {
          errorHandler.handleError(failure);
          return of(false);
        }),
        map((isAllowed) => (isAllowed ? undefined : OxCancelObject.CancelObject)),
      ),
  );
  inject(DestroyRef).onDestroy(() => routing.unregisterHandler(id));
}

/** Asks all of them. The arguments tell of the change of the screen, or `isLogOut`. */
export function mayLeave(
  routing: OxRoutingActivity,
  args: OxRoutingArguments,
): Observable<boolean> {
  return routing
    .onDeactivate(args)
    .pipe(map((results) => args.canDeactivate !== false && !routing.activityCancelled(results)));
}

/**
 * Lets the browser ask before the page is closed or loaded anew, while something would be lost. Call
 * this while the component or service is created.
 */
export function askBeforeReload(hasUnsent: () => boolean): void {
  inject(DestroyRef).onDestroy(inject(UnsentWork).add(hasUnsent));
}
