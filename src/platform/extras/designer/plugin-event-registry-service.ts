/*
 * Gives the application a single service that exposes the plug-in event service and tells its base
 * class its name and configuration key.
 */
import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxPluginEventService } from '@platform/extras/extensions/plugin-event-service';

/** Announces that the events of plug-ins can be registered; the platform itself has none. */
@Injectable({ providedIn: 'root' })
export class OxPluginEventRegistryService extends OxServiceBase {
  constructor(
    readonly pluginEventService: OxPluginEventService,
    sharedService: OxSharedService,
  ) {
    // `pluginEventService` is assigned only after this call, so code that runs in the base
    // constructor can't use it yet.
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxPluginEventRegistryService', configKey: 'ox.app.extensions' };
  }
}
