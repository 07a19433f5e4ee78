import { Injectable } from '@angular/core';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxAppCommunicateCapabilityService } from './app-communicate-capability-service';
import type { OxBindingCapabilityService } from './binding-capability-service';
import { OxExtensionMethod } from './capability';
import type { OxBroadcastSubscribeModel, OxCapabilityArguments } from './capability';
import { OxCapabilityRegistryActivity } from './capability-registry-activity';
import { OxSubscribeCapabilityService } from './subscribe-capability-service';
import { OxUrlInterpolateCapabilityService } from './url-interpolate-capability-service';
import { OxUrlResolveCapabilityService } from './url-resolve-capability-service';

/** Puts the platform's own capabilities to work. Without it nobody answers the widgets. */
@Injectable({ providedIn: 'root' })
export class OxAppCapabilityService extends OxServiceBase {
  private readonly services: readonly OxBindingCapabilityService[];

  constructor(
    sharedService: OxSharedService,
    capabilityRegistry: OxCapabilityRegistryActivity,
    urlResolveService: OxUrlResolveCapabilityService,
    appCommunicateService: OxAppCommunicateCapabilityService,
    subscribeService: OxSubscribeCapabilityService,
    urlInterpolateService: OxUrlInterpolateCapabilityService,
  ) {
    super(sharedService);
    this.services = [subscribeService, urlInterpolateService];
    urlResolveService.registerCapability();
    appCommunicateService.registerCapability();
    // At once: the widget that this service is made for may register on this very turn.
    capabilityRegistry.createAndRegisterHandler(
      OxExtensionMethod.registerCapability,
      OxActivityPhase.onActivity,
      (args) => this.registerCapabilityHandler(args),
      OxExtensionMethod.registerCapability,
    );
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxAppCapabilityService', configKey: 'ox.app.extensions' };
  }

  /** Gives a new capability to the services that provide it. */
  registerCapabilityHandler(
    args: OxCapabilityArguments<OxBroadcastSubscribeModel>,
  ): OxCapabilityArguments<OxBroadcastSubscribeModel> {
    for (const service of this.services) {
      if (service.handlesCapability(args.capability)) {
        service.registerCapability(args.capability);
      }
    }
    return args;
  }
}
