import { AppCommunicatorAction } from '@platform/extras/communicator/app-communicator-message';
import {
  OxAppCommunicateRequestType,
  OxCapabilityId,
} from '@platform/extras/extensions/capability';
import type {
  OxBroadcastSubscribeModel,
  OxCapabilityArguments,
} from '@platform/extras/extensions/capability';
import type { OxCapabilityRegistryActivity } from '@platform/extras/extensions/capability-registry-activity';

/**
 * Sends a widget the values that it follows. The registry keeps one such handler for all widgets, also
 * when the one that registered it is gone.
 */
export function publishValues(
  registry: OxCapabilityRegistryActivity,
  args: OxCapabilityArguments<OxBroadcastSubscribeModel>,
): OxCapabilityArguments<OxBroadcastSubscribeModel> {
  const { channelId, publishers = [] } = args.capability.model!;
  const values = publishers.map(({ subscriber, publisher, condition, value }) => ({
    Like: subscriber,
    OxiBinding: publisher,
    Condition: condition,
    NewValue: String(value ?? ''),
  }));
  registry.performCapability({
    capability: {
      id: OxCapabilityId.IAppCommunicate,
      model: {
        requestType: OxAppCommunicateRequestType.PostMessage,
        channelId,
        actionMessage: { action: AppCommunicatorAction.Publish, args: values },
      },
    },
  });
  return args;
}
