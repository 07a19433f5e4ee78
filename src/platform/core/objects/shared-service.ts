import { Injectable, NgZone } from '@angular/core';
import { OxEventService } from '../event-service';
import { readStartArguments } from '../start/start-arguments';
import { OxSysConfigService } from '../start/sys-config-service';
import { OxObjectManager } from './object-manager';
import type { OxManagedObject } from './object-manager';

/** The bundle that every platform service is constructed with. */
@Injectable({ providedIn: 'root' })
export class OxSharedService {
  readonly theRootPath = '.';
  private readonly startArguments = readStartArguments(window.location.href);
  private cachedViewService?: OxManagedObject;

  constructor(
    readonly zone: NgZone,
    readonly oxObjectManagerSvc: OxObjectManager,
    readonly oxSysConfigSvc: OxSysConfigService,
    readonly oxEventSvc: OxEventService,
  ) {}

  /** The service named "OxViewService", once there is one. */
  get viewService(): OxManagedObject | undefined {
    return (this.cachedViewService ??= this.oxObjectManagerSvc.getServiceByName('OxViewService'));
  }

  rootPath(subPath?: string): string {
    return subPath ? `${this.theRootPath}/${subPath}` : this.theRootPath;
  }

  assetsPath(subPath?: string): string {
    return this.rootPath(subPath ? `assets/${subPath}` : 'assets');
  }

  /** The first value of an argument of the start address, its name in any case. */
  getInputArgument(name: string): string | undefined {
    return this.startArguments.get(name.toLowerCase())?.[0];
  }

  /** Adds a CSS class to the model's `classes`, which is replaced so that the change is noticed. */
  addModelClass(model: { classes?: string[] } | undefined, className: string | undefined): void {
    if (model && className && !model.classes?.includes(className)) {
      model.classes = [...(model.classes ?? []), className];
    }
  }
}
