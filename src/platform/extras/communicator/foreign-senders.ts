import type { AppChannel } from './app-channel';
import { AppCommunicatorAction } from './app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from './app-communicator-message';

/** What holds a token or a context. Only a page's host may send it, and only its partners get it. */
export const confidentialActions: readonly AppCommunicatorAction[] = [
  AppCommunicatorAction.InitialContextAndToken,
  AppCommunicatorAction.ContextChanged,
  AppCommunicatorAction.TokenRenewed,
];

const bridgeActions: readonly AppCommunicatorAction[] = [
  AppCommunicatorAction.BridgeTokenAvailable,
  AppCommunicatorAction.BridgeContextAvailable,
  AppCommunicatorAction.BridgeContextItemsChanged,
];

/** Files and sandboxed frames all have this origin, so it tells nobody apart. */
const opaqueOrigin = 'null';

/** Whether a message comes from the page's own origin. Only the page's own script leaves it empty. */
export function isOwnOrigin(origin: string): boolean {
  return origin === '' || (origin !== opaqueOrigin && origin === window.location.origin);
}

/**
 * Decides which messages from other origins count. Whoever knows the id of a channel may speak there
 * first; from then on the channel belongs to that origin.
 */
export class ForeignSenders {
  /** Whether the page has called its host, the window that framed or opened it. */
  isHostCalled = false;

  constructor(private readonly channels: readonly AppChannel[]) {}

  /** Whether the window is the page's host, once the page has called it. */
  isHost(sender: Window | undefined): boolean {
    const host = window.parent === window ? window.opener : window.parent;
    return this.isHostCalled && Boolean(sender) && sender === host;
  }

  mayHandle(message: ReceivedAppCommunicatorMessage, channel: AppChannel | undefined): boolean {
    const { sender, foreignOrigin: origin, action, args } = message;
    const isFromHost = this.isHost(sender);
    switch (action) {
      case AppCommunicatorAction.CreateChannel:
      case AppCommunicatorAction.CloseChannel:
        return isFromHost || this.ownsChannel(origin, args?.channelId, action);
      case AppCommunicatorAction.ChannelClosed:
        if (!isFromHost && !this.ownsChannel(origin, args?.channelId, action)) {
          return false;
        }
        break;
      case AppCommunicatorAction.InitializeHostWindow:
        if (sender !== window.opener) {
          return false;
        }
        break;
      case AppCommunicatorAction.ReadyForComms:
        // Or the token would go to whoever has opened the page.
        if (channel?.isWithHost) {
          return false;
        }
        break;
    }
    if (
      !channel ||
      bridgeActions.includes(action) ||
      (!isFromHost && (channel.isWithHost || confidentialActions.includes(action)))
    ) {
      return false;
    }
    return this.claim(channel, message);
  }

  /** Whether a partner that has spoken asks for a channel of its own, or for a new one. */
  private ownsChannel(
    origin: string | undefined,
    channelId: unknown,
    action: AppCommunicatorAction,
  ): boolean {
    const channel = this.channels.find(({ id }) => id === channelId);
    return channel
      ? channel.origin === origin
      : action === AppCommunicatorAction.CreateChannel &&
          this.channels.some((spoken) => spoken.origin === origin);
  }

  private claim(channel: AppChannel, message: ReceivedAppCommunicatorMessage): boolean {
    const { sender, foreignOrigin } = message;
    if (channel.origin) {
      return channel.origin === foreignOrigin;
    }
    if (channel.targetWindow && channel.targetWindow !== sender) {
      return false;
    }
    if (foreignOrigin !== opaqueOrigin) {
      channel.origin = foreignOrigin;
    }
    return true;
  }
}
