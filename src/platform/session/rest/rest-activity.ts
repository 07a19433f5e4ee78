/*
 * Passes the arguments of a caller to the inherited activity machinery, under one fixed name and
 * in one phase, and hands back the observable of the results for the caller to subscribe to.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';

/** Activities that callers run around their own REST calls. */
@Injectable({ providedIn: 'root' })
export class OxRestActivity extends OxGenericActivityService {
  override readonly activityName = 'OxRestActivity';

  onRestCall(args: unknown): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity);
  }
}
