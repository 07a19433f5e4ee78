import { getUrlParameter } from '@platform/core/utils/addresses';
import { AppCommunicatorAction } from './app-communicator-message';
import type {
  AppCommunicatorMessage,
  ContextAndToken,
  ReceivedAppCommunicatorMessage,
} from './app-communicator-message';
import type { AppsCommunicator } from './apps-communicator';
import { CommunicatorLogger } from './communicator-logger';

/** Stands for the application that opened the sender, or for the host that answers it. */
export const openerName = 'opener';

/** The communicator's way to all pages of its own origin, over a channel that they share. */
export class BroadcastChannelService {
  private channel?: BroadcastChannel = new BroadcastChannel('appcommChannel');

  constructor(private readonly communicator: AppsCommunicator) {
    this.channel?.addEventListener('message', ({ data }) => this.receive(data));
    CommunicatorLogger.logDebugMessage('BroadcastChannel: Set up BroadcastChannel Service');
  }

  /** Whether the page's address asks for the first context over the broadcast channel. */
  static get isBroadcastRequired(): boolean {
    return getUrlParameter('useBroadcast', window.location.href) === '1';
  }

  readyForCommunication(channelId: string): void {
    this.postMessageOnBroadcastChannel({
      action: AppCommunicatorAction.ReadyForComms,
      source: channelId,
      target: openerName,
    });
  }

  postInitialContextAndToken(channelId: string, contextAndToken: ContextAndToken): void {
    this.postMessageOnBroadcastChannel({
      action: AppCommunicatorAction.InitialContextAndToken,
      args: contextAndToken,
      source: openerName,
      target: channelId,
    });
  }

  /** Posts the message to all who listen; once the channel is closed, to nobody. */
  postMessageOnBroadcastChannel(message: AppCommunicatorMessage): void {
    CommunicatorLogger.logDebugMessage(
      `BroadcastChannel: Posting broadcast message to channel, sender=${message.source}, target=${message.target}`,
    );
    this.channel?.postMessage(message);
  }

  closeBroadcast(): void {
    this.channel?.close();
    this.channel = undefined;
  }

  /** Whether the message is meant for this page. */
  canProcessMessage({ action, target, channelId }: ReceivedAppCommunicatorMessage): boolean {
    if (target === openerName) {
      return this.communicator.getChannelForId(channelId)?.openerForExternalWindow === true;
    }
    if (target && !this.communicator.getChannelForId(target)) {
      CommunicatorLogger.logDebugMessage(`BroadcastChannel: Target Channel not found - ${action}`);
      return false;
    }
    return true;
  }

  private receive({ action, source, target, args }: AppCommunicatorMessage): void {
    const message: ReceivedAppCommunicatorMessage = {
      target,
      channelId: source ?? '',
      action,
      args,
      receivedOnBC: true,
    };
    if (this.canProcessMessage(message)) {
      CommunicatorLogger.logDebugMessage(
        `BroadcastChannel: Received Message on broadcast channel - ${action}`,
      );
      this.communicator.handleReceivedMessage(message);
    }
  }
}
