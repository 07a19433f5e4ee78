import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { OxActivityService } from '@platform/core/activities/activity-service';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxSlidingPanelRequest } from './sliding-panel-model';

/** Lets whoever knows the kind of a panel supply its component and model. */
@Injectable({ providedIn: 'root' })
export class OxSlidingPanelActivity extends OxGenericActivityService {
  override readonly activityName = 'OxSlidingPanelActivity';

  constructor(sharedService: OxSharedService, activityService: OxActivityService) {
    super(sharedService, activityService);
  }

  /** Delivers the request as each handler answered it. */
  onSlidingPanelOpen(request: OxSlidingPanelRequest): Observable<OxActivityResult[]> {
    return this.performActivity(request, OxActivityPhase.onBeforeActivity);
  }
}
