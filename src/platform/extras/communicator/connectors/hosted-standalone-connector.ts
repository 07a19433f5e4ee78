import type { AppChannel } from '../app-channel';
import type { AppCommunicatorMessage } from '../app-communicator-message';
import { AppConnector, ConnectorType, completeLaunchRequest } from './app-connector';
import type { ConnectorOwner, LaunchRequest } from './app-connector';

/**
 * For pages in a window that another application opened. Once that application is gone, they go on by
 * themselves.
 */
export class HostedStandaloneConnector extends AppConnector {
  constructor(
    owner: ConnectorOwner,
    hostWindow: Window,
    private readonly channelId: string,
  ) {
    super(owner, ConnectorType.WebHostedStandalone, undefined, hostWindow);
    this.readyForCommunication(channelId);
  }

  override isConnected(): boolean {
    return Boolean(this.hostWin);
  }

  override postMessageToChannelWindow(
    channelOrId: AppChannel | string | undefined,
    message: AppCommunicatorMessage,
  ): void {
    const channel = this.appsCommunicator.getChannel(channelOrId);
    if (channel?.id === this.channelId && !this.appsCommunicator.validateChannelWindow(channel)) {
      this.leaveHost();
    }
    super.postMessageToChannelWindow(channelOrId, message);
  }

  override hostChannelClosed(channelId: string): void {
    if (channelId === this.channelId) {
      this.leaveHost();
    } else {
      super.hostChannelClosed(channelId);
    }
  }

  override updateLaunchContext(request: LaunchRequest): LaunchRequest {
    return completeLaunchRequest(request, this.erpConnection);
  }

  private leaveHost(): void {
    this.erpConnection.convertToStandalone?.(this.channelId, this.erpConnection.currentContext);
  }
}
