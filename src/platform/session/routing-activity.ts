/*
 * Puts a route change to the registered handlers and carries their answers back in the caller's
 * arguments object. Entering runs them in the phase before the activity. Leaving runs them in the
 * phase after it, but only once the view lock has agreed; a refusal there ends the matter without
 * asking them.
 */
import { Inject, Injectable } from '@angular/core';
import { of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxActivityService } from '@platform/core/activities/activity-service';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OX_VIEW_LOCK_PORT } from '@platform/core/ports/view-lock-port';
import type { OxViewLockPort } from '@platform/core/ports/view-lock-port';

/** The arguments of route changes; handlers answer in them. */
export interface OxRoutingArguments {
  canActivate?: boolean;
  canDeactivate?: boolean;
  [member: string]: unknown;
}

/** The activities before a route is entered and before it is left. */
@Injectable({ providedIn: 'root' })
export class OxRoutingActivity extends OxGenericActivityService {
  override readonly activityName = 'OxRoutingActivity';

  constructor(
    sharedService: OxSharedService,
    activityService: OxActivityService,
    @Inject(OX_VIEW_LOCK_PORT) private readonly viewLockService: OxViewLockPort,
  ) {
    super(sharedService, activityService);
  }

  onCanActivate(args: OxRoutingArguments): Observable<OxActivityResult[]> {
    return this.performCancellableActivity(args, OxActivityPhase.onBeforeActivity);
  }

  /** Asks the user first when the view is locked. */
  onDeactivate(args: OxRoutingArguments): Observable<OxActivityResult[]> {
    // Both branches give an observable, so the steps below are the same whether or not locking is
    // switched off.
    const mayLeave = this.viewLockService.disableUILockingFeature
      ? of(true)
      : this.viewLockService.handleRouteChange();
    return mayLeave.pipe(
      switchMap((isAllowed) => {
        if (isAllowed) {
          return this.performCancellableActivity(args, OxActivityPhase.onAfterActivity);
        }
        // The handlers are skipped, so the refusal is written here. The list has one entry with
        // the caller's own `args` as its result, which lets a caller read both outcomes in the
        // same way.
        args.canDeactivate = false;
        const type = this.getActivityType(OxActivityPhase.onAfterActivity);
        return of([{ type, result: args, cancel: false }]);
      }),
    );
  }
}
