import { Injectable } from '@angular/core';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';

/** An event that an extension of the application declares, with whatever else it says of it. */
export interface OxPluginEventModel {
  id: string;
  eventType: string;
  [field: string]: unknown;
}

/** Keeps the events of plug-ins, and who carries out their actions and triggers. */
@Injectable({ providedIn: 'root' })
export class OxPluginEventService extends OxServiceBase {
  /** Set by the application. */
  pluginEventActionHandler?: unknown;
  pluginEventTriggerHandler?: unknown;
  private readonly events = new Map<string, OxPluginEventModel>();

  constructor(
    sharedService: OxSharedService,
    readonly genericActivityService: OxGenericActivityService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxPluginEventService', configKey: 'ox.app.extensions' };
  }

  /** Adds an event, in place of one with the same id. */
  add(model: OxPluginEventModel): void {
    this.events.set(String(model.id), model);
  }

  get(id: string): OxPluginEventModel | undefined {
    return this.events.get(String(id));
  }

  /** The events of a type: first those with whole numbers as ids, by number, then as they were added. */
  getEventsByType(eventType: string): OxPluginEventModel[] {
    // Records list their fields in this very order.
    return Object.values(Object.fromEntries(this.events)).filter(
      (model) => model.eventType === eventType,
    );
  }
}
