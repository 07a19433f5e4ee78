/*
 * Ties handlers to the moments before and after initialisation and logout, by giving the inherited
 * methods a fixed activity name and a phase. A handler is reached only if it was registered for
 * the same name and phase before the activity is performed.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { OxActivityPhase } from '../enums/object-enums';
import type { OxActivityResult } from './activity-service';
import { OxGenericActivityService } from './generic-activity-service';
import type { OxActivityFunction } from './generic-activity-service';

const initActivity = 'ox-application-init';
const logoutActivity = 'ox-application-logout';

/** The activities around the application's initialisation and logout. */
@Injectable({ providedIn: 'root' })
export class OxApplicationActivity extends OxGenericActivityService {
  /**
   * Used only by inherited calls that give no name; the methods below pass their own, so they do
   * not reach handlers registered under this default.
   */
  override readonly activityName = 'OxApplicationActivity';

  registerApplicationInitHandler(
    phase: OxActivityPhase,
    answer: OxActivityFunction,
    id?: string,
  ): string {
    return this.registerHandler(phase, answer, id, initActivity);
  }

  onPreApplicationInit(args: unknown): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onBeforeActivity, initActivity);
  }

  onPostApplicationInit(args: unknown): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onAfterActivity, initActivity);
  }

  registerLogoutHandler(phase: OxActivityPhase, answer: OxActivityFunction, id?: string): string {
    return this.registerHandler(phase, answer, id, logoutActivity);
  }

  /**
   * Performed as not cancellable, so handlers registered above get `cancel` false; a cancel object
   * still arrives as `result`.
   */
  onPreLogout(args: unknown): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onBeforeActivity, logoutActivity);
  }

  onPostLogout(args: unknown): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onAfterActivity, logoutActivity);
  }
}
