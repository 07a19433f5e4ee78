/*
 * Carries values from one partner to all pages in two steps. A request to publish reaches the
 * host, which puts it on the broadcast channel as a `Publish` message; whoever receives that
 * message emits its data to local subscribers. Both steps check the shape of the data first and
 * log what fails.
 */
import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppCommunicatorAction } from '../app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from '../app-communicator-message';
import type { AppsCommunicator } from '../apps-communicator';
import type { BroadcastChannelService } from '../broadcast-channel-service';
import { CommunicatorLogger } from '../communicator-logger';
import { FeatureHandler } from './feature-handler';

/** Values for every page that listens on the broadcast channel. */
export interface IPublishData {
  sourceChannel?: string;
  args: { key: string; [field: string]: unknown }[];
}

/** Publishes partners' values to all pages, by way of the host. */
export class BroadcastPublishHandlerService extends FeatureHandler {
  readonly messageTypes = [
    AppCommunicatorAction.PublishOnBroadcastChannel,
    AppCommunicatorAction.Publish,
  ];
  private readonly published = new Subject<IPublishData>();
  private broadcastChannel?: BroadcastChannelService;
  private isHost = false;

  override initialize(
    communicator: AppsCommunicator,
    connector?: { readonly broadcastChannelService?: BroadcastChannelService },
    isHost = false,
  ): void {
    super.initialize(communicator);
    // Replaced at each call, even by nothing when no connector is given; the host role, once
    // gained, stays.
    this.broadcastChannel = connector?.broadcastChannelService;
    this.isHost ||= isHost;
  }

  initializeAsHost(): void {
    this.isHost = true;
  }

  onPublishDataReceived(): Observable<IPublishData> {
    return this.published.asObservable();
  }

  handleMessage({ action, args, channelId }: ReceivedAppCommunicatorMessage): void {
    if (action === AppCommunicatorAction.Publish) {
      if (isPublishData(args)) {
        this.published.next(args);
      } else {
        CommunicatorLogger.logMessage('Message should be typed as IPublishData');
      }
    } else if (this.isHost) {
      if (isPublishData(args)) {
        // The sender's channel becomes the source. Without a broadcast channel the data is dropped
        // silently.
        this.broadcastChannel?.postMessageOnBroadcastChannel({
          action: AppCommunicatorAction.Publish,
          source: channelId,
          args,
          target: '',
        });
      } else {
        CommunicatorLogger.logMessage('Message to publish should be typed as IPublishData');
      }
    }
  }
}

function isPublishData(data: IPublishData | undefined): data is IPublishData {
  // Looks at the first entry alone: [{ key: 'k' }] passes, [] and [{ key: 1 }] fail, and so does
  // missing data.
  return Array.isArray(data?.args) && typeof data.args[0]?.key === 'string';
}
