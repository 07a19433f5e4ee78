import { Injectable } from '@angular/core';
import { Subject, filter, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxObjectKind } from './enums/object-enums';
import { OxEvents } from './events';
import { OxConfigurableObject } from './objects/configurable-object';
import type { OxModel } from './objects/model-object';
import { OxObjectManager } from './objects/object-manager';
import { OxSysConfigService } from './start/sys-config-service';

/** A named event with its payload. */
export interface OxEvent<T = unknown> {
  key: string;
  data: T;
}

/**
 * The platform's event bus. Delivery is synchronous and nothing is kept: an event reaches only the
 * listeners subscribed when it is broadcast.
 */
@Injectable({ providedIn: 'root' })
export class OxEventService extends OxConfigurableObject {
  private readonly bus = new Subject<OxEvent>();

  constructor(sysConfigService: OxSysConfigService, objectManager: OxObjectManager) {
    super(sysConfigService);
    objectManager.add(this);
    this.onInitialize();
  }

  get model(): OxModel {
    return this.getModel();
  }

  override getDefaultModel(): OxModel {
    return {
      objectKind: OxObjectKind.Service,
      objectName: 'OxEventService',
      configKey: 'ox.event',
    };
  }

  onInitialize(): void {
    this.broadcast(OxEvents.OxServiceOnInitialize, this.model);
  }

  /** Runs the handlers of all current listeners before it returns. */
  broadcast(key: string, data?: unknown): void {
    this.bus.next({ key, data });
  }

  /** The payloads of later events of exactly this name. */
  on<T = unknown>(key: string): Observable<T> {
    return this.bus.pipe(
      filter((event) => event.key === key),
      map((event) => event.data as T),
    );
  }

  /** Later events of any of these names, with their names. */
  onEvents<T = unknown>(keys: readonly string[]): Observable<OxEvent<T>> {
    return this.bus.pipe(filter((event): event is OxEvent<T> => keys.includes(event.key)));
  }

  onBeforeUnload(handler: (event: BeforeUnloadEvent) => void): void {
    window.addEventListener('beforeunload', handler);
  }

  removeOnBeforeUnload(handler: (event: BeforeUnloadEvent) => void): void {
    window.removeEventListener('beforeunload', handler);
  }
}
