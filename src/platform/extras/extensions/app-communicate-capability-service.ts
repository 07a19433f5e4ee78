import { Injectable } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { addUrlParameter } from '@platform/core/utils/addresses';
import { OxAppCommunicatorHostService } from './app-communicator-host-service';
import { OxAppCommunicateRequestType, OxCapabilityId } from './capability';
import type { OxAppCommunicateRequest, OxCapabilityArguments } from './capability';
import { OxCapabilityRegistryActivity } from './capability-registry-activity';

/** Exchanges messages with embedded widgets for their components. */
@Injectable({ providedIn: 'root' })
export class OxAppCommunicateCapabilityService extends OxServiceBase implements OnDestroy {
  constructor(
    sharedService: OxSharedService,
    private readonly log: OxLogService,
    private readonly capabilityRegistry: OxCapabilityRegistryActivity,
    private readonly communicator: OxAppCommunicatorHostService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxAppCommunicateCapabilityService', configKey: 'ox.app.extensions' };
  }

  registerCapability(): void {
    this.capabilityRegistry.registerCapability<OxAppCommunicateRequest>({
      capability: { id: OxCapabilityId.IAppCommunicate },
      handler: (args) => this.answer(args),
    });
  }

  ngOnDestroy(): void {
    this.capabilityRegistry.unregisterHandler(OxCapabilityId.IAppCommunicate);
  }

  private answer(
    args: OxCapabilityArguments<OxAppCommunicateRequest>,
  ): OxCapabilityArguments<OxAppCommunicateRequest> {
    const request = args.capability.model!;
    const { channelId, urlToUpdate, actionMessage } = request;
    switch (request.requestType) {
      case OxAppCommunicateRequestType.CreateChannel:
        if (urlToUpdate && !(channelId && urlToUpdate.includes('channelid'))) {
          request.channelId = this.communicator.createChannel(false, undefined, channelId);
          request.urlToUpdate = this.addParameter('channelid', request.channelId, urlToUpdate);
        }
        break;
      case OxAppCommunicateRequestType.PostMessage:
        this.communicator.postMessageToChannel(channelId ?? '', actionMessage!);
        break;
      case OxAppCommunicateRequestType.BroadcastMessage:
        this.communicator.broadcast(actionMessage!);
        break;
      case OxAppCommunicateRequestType.UseBroadcastChannel:
        if (urlToUpdate && !urlToUpdate.includes('useBroadcast')) {
          request.urlToUpdate = this.addParameter('useBroadcast', 1, urlToUpdate);
        }
        break;
    }
    return args;
  }

  private addParameter(name: string, value: string | number, address: string): string {
    const newAddress = addUrlParameter(name, value, address);
    this.log.debug(`OxAppCommCapability: Url updated with ${name} = ${newAddress}`);
    return newAddress;
  }
}
