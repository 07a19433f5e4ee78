/*
 * Offers named steps in the start of a view, at which registered handlers are run through the
 * generic activity service. Preparing the data is a step of its own, and it runs as a cancellable
 * activity, unlike the steps before and after the view's start.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { OxActivityService } from '@platform/core/activities/activity-service';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import type { OxActivityFunction } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxSharedService } from '@platform/core/objects/shared-service';

/**
 * Registering and performing must use this same name. It keeps the data handlers apart from those
 * of onPreViewInit, which run in the same phase without a name.
 */
const dataInitActivity = 'pre-view-data-init';

/** Lets applications take part in the start of every view. */
@Injectable({ providedIn: 'root' })
export class OxViewActivity extends OxGenericActivityService {
  override readonly activityName = 'OxViewActivity';

  constructor(sharedService: OxSharedService, activityService: OxActivityService) {
    super(sharedService, activityService);
  }

  onPreViewInit(args: unknown): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onBeforeActivity);
  }

  onPostViewInit(args: unknown): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onAfterActivity);
  }

  /** Registers who prepares the data of views, and may cancel. Returns the handler's id. */
  registerViewDataInitHandler(answer: OxActivityFunction, id?: string): string {
    return this.registerHandler(OxActivityPhase.onBeforeActivity, answer, id, dataInitActivity);
  }

  onViewDataInit(args: unknown): Observable<OxActivityResult[]> {
    // The cancellable variant is what lets a handler stop the preparation of data; the caller has
    // to subscribe to learn the results.
    return this.performCancellableActivity(
      args,
      OxActivityPhase.onBeforeActivity,
      dataInitActivity,
    );
  }
}
