/*
 * Turns two requests about hot keys into activities of the generic activity service: one asks the
 * application's handlers for hot keys, the other hands them a list. Both go out in the same phase
 * and differ in the activity id alone.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxHotKeyActivityId } from '@platform/core/enums/shell-enums';
import type { OxModel } from '@platform/core/objects/model-object';
import type { OxHotKeyItem } from './hot-key';

/** What an application answers, or is given. */
export interface OxHotKeyList {
  hotKeys?: OxHotKeyItem[];
}

/** Lets an application keep the user's shortcuts: it is asked for them and told of changes. */
@Injectable({ providedIn: 'root' })
export class OxHotKeyActivityService extends OxGenericActivityService {
  override readonly activityName = 'OxHotKey';

  override getDefaultModel(): OxModel {
    return { ...super.getDefaultModel(), objectName: 'OxHotKeyActivityService' };
  }

  /**
   * Emits a list with the handlers' results. `OxHotKeyService` uses the answer only if the list
   * holds exactly one.
   */
  getHotKeys(args: OxHotKeyList): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity, OxHotKeyActivityId.getHotKeys);
  }

  setHotKeys(args: OxHotKeyList): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity, OxHotKeyActivityId.setHotKeys);
  }
}
