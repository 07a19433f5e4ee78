import { OxObjectKind } from '../enums/object-enums';
import { OxEvents } from '../events';
import { OxConfigurableObject } from './configurable-object';
import type { OxModel } from './model-object';
import type { OxSharedService } from './shared-service';

/** Base of every platform service: registers it and starts its work once it is configured. */
export class OxServiceBase<TModel extends OxModel = OxModel> extends OxConfigurableObject<TModel> {
  constructor(readonly sharedService: OxSharedService) {
    super(sharedService.oxSysConfigSvc);
    this.setObjectKind(OxObjectKind.Service);
    sharedService.oxObjectManagerSvc.add(this);
    this.onConfigured().subscribe(() => this.onInitialize());
  }

  get model(): TModel {
    return this.getModel();
  }

  /** The merged configuration section. */
  configObject(): OxConfigurableObject['config'] {
    return this.config;
  }

  /**
   * The service's start work, run each time its configuration has been merged. Overrides call this
   * one at their end.
   */
  onInitialize(): void {
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxServiceOnInitialize, this.model);
  }
}
