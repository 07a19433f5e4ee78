import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxExtensionMethod } from './capability';
import type { OxCapabilityArguments } from './capability';

/** Where widgets ask for capabilities, and where those who provide them register. */
@Injectable({ providedIn: 'root' })
export class OxCapabilityRegistryActivity extends OxGenericActivityService {
  override readonly activityName = 'CapabilityRegistry';

  /** Asks for the capability. The list stays empty when nobody provides it. */
  performCapability<TModel>(args: OxCapabilityArguments<TModel>): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity, args.capability.id);
  }

  /** Announces a capability. Its handler, if given, takes the place of an earlier one. */
  registerCapability<TModel>(args: OxCapabilityArguments<TModel>): Observable<OxActivityResult[]> {
    const { capability, handler } = args;
    if (handler) {
      this.registerHandler(OxActivityPhase.onActivity, handler, capability.id, capability.id);
    }
    return this.announce(args);
  }

  /** Announces a capability, and keeps its handler beside earlier ones. */
  addAndRegisterCapability<TModel>(
    args: OxCapabilityArguments<TModel>,
  ): Observable<OxActivityResult[]> {
    const { capability, handler } = args;
    if (handler) {
      this.addAndRegisterHandler(OxActivityPhase.onActivity, handler, capability.id, capability.id);
    }
    return this.announce(args);
  }

  private announce(args: unknown): Observable<OxActivityResult[]> {
    return this.performActivity(
      args,
      OxActivityPhase.onActivity,
      OxExtensionMethod.registerCapability,
    );
  }
}
