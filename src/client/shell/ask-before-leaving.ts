import { DestroyRef, ErrorHandler, inject } from '@angular/core';
import { catchError, defaultIfEmpty, defer, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxRoutingActivity } from '@platform/session/routing-activity';

/**
 * Lets a screen, or a part of one, say whether it may be left for another screen or document. It
 * stays when the question fails or ends without an answer. Call this while the component is created.
 */
export function askBeforeLeaving(mayLeave: () => Observable<boolean>): void {
  const errorHandler = inject(ErrorHandler);
  const routing = inject(OxRoutingActivity);
  const id = routing.registerHandler(OxActivityPhase.onAfterActivity, () =>
    defer(mayLeave).pipe(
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
