import type { Observable } from 'rxjs';
import { newGuid } from '@platform/core/utils/guid';
import type { AppChannel } from './app-channel';
import { AppCommunicatorAction } from './app-communicator-message';
import type {
  AppCommunicatorMessage,
  AppMessageProvider,
  ReceivedAppCommunicatorMessage,
} from './app-communicator-message';
import { BroadcastChannelService } from './broadcast-channel-service';
import { CommunicatorLogger } from './communicator-logger';
import { ForeignSenders, isOwnOrigin } from './foreign-senders';
import { MessageDispatcher } from './message-dispatcher';

/** What carries the messages of the channels out of the page. */
export interface ChannelConnector {
  postMessageToChannelWindow(
    channel: AppChannel | string | undefined,
    message: AppCommunicatorMessage,
  ): void;
  closeBroadcast(): void;
}

/** How many messages wait in all for a channel that doesn't exist yet; the oldest go. */
const maxOrphans = 500;
/** Tools and shells that post messages of their own to every page. */
const otherSources = ['Lumvex', 'shell'];
const storeToolsName = '@ngrx/store-devtools';

/** Keeps the channels of the page and hands the messages that arrive on them to their providers. */
export class AppsCommunicator implements AppMessageProvider {
  readonly messageTypes = [AppCommunicatorAction.CreateChannel, AppCommunicatorAction.CloseChannel];
  /** Set by the connection service. */
  appConnector?: ChannelConnector;
  private readonly channels: AppChannel[] = [];
  private readonly providers: AppMessageProvider[] = [];
  private readonly foreignSenders = new ForeignSenders(this.channels);
  private readonly dispatcher = new MessageDispatcher();
  private orphans: MessageEvent[] = [];
  private broadcastService?: BroadcastChannelService;

  constructor() {
    window.addEventListener('message', (event) => this.receiveMessageFromChannel(event));
    this.registerMessageProvider(this);
  }

  /** Every handled message, after its providers. */
  get messageDispatched(): Observable<ReceivedAppCommunicatorMessage> {
    return this.dispatcher.MessageDispatched();
  }

  /** The page's one end of the broadcast channel: a second one would hear the first. */
  get broadcastChannelService(): BroadcastChannelService {
    this.broadcastService ??= new BroadcastChannelService(this);
    return this.broadcastService;
  }

  /** Makes a channel, or completes the one that has the id already; returns its id. */
  createChannel(
    open = false,
    targetWindow?: Window | null,
    id?: string,
    data?: Record<string, unknown>,
    crossOrigin = true,
    openerForExternalWindow = false,
  ): string {
    const members = { targetWindow: targetWindow ?? undefined, data };
    return this.addChannel(open, id, { ...members, crossOrigin, openerForExternalWindow });
  }

  /** Makes the channel to the application that framed or opened this page. */
  createChannelToHost(id: string, targetWindow: Window | undefined, crossOrigin: boolean): void {
    this.foreignSenders.isHostCalled = true;
    this.addChannel(true, id, { targetWindow, crossOrigin, isWithHost: true });
  }

  openChannel(channelOrId: AppChannel | string): void {
    const channel = this.getChannel(channelOrId);
    if (channel) {
      channel.isOpen = true;
    }
  }

  /** Takes out an open channel and tells the others; a closed one stays. */
  closeChannel(id: string): void {
    CommunicatorLogger.logDebugMessage(`Closing channel ${id}`);
    const channel = this.getChannelForId(id);
    if (channel?.isOpen) {
      channel.isOpen = false;
      this.broadcast({ action: AppCommunicatorAction.ChannelClosed, args: { channelId: id } });
      this.channels.splice(this.channels.indexOf(channel), 1);
      // Who keeps something for the partner here hears of it, too.
      this.handleReceivedMessage({
        action: AppCommunicatorAction.ChannelClosed,
        channelId: id,
        args: { channelId: id },
      });
    }
  }

  closeAllChannels(): void {
    this.closeChannels(() => true);
    this.appConnector?.closeBroadcast();
    this.orphans = [];
  }

  /** Leaves the broadcast channel for good; whatever is published later reaches nobody. */
  closeBroadcast(): void {
    this.broadcastService?.closeBroadcast();
  }

  /** Ends the conversations with all partners that were given a token. */
  closeChannelsWithToken(): void {
    this.closeChannels(({ hasToken }) => hasToken);
  }

  /** Posts the message to every open channel. */
  broadcast(message: AppCommunicatorMessage, excludedChannelIds: readonly string[] = []): void {
    CommunicatorLogger.logDebugMessage('Broadcasting Message ', message);
    for (const channel of [...this.channels]) {
      if (channel.isOpen && !excludedChannelIds.includes(channel.id)) {
        this.postMessageToChannel(channel, message);
      }
    }
  }

  postMessageToChannel(channelOrId: AppChannel | string, message: AppCommunicatorMessage): void {
    this.appConnector?.postMessageToChannelWindow(channelOrId, message);
  }

  /** Names the partner's window and opens the channel. */
  setTargetWindowOnChannel(channelOrId: AppChannel | string, targetWindow?: Window): void {
    const channel = this.getChannel(channelOrId);
    if (channel) {
      channel.targetWindow = targetWindow;
      if (targetWindow === window) {
        channel.origin = undefined;
      }
      channel.isOpen = true;
    }
  }

  /** Whether the channel's partner has a window that is still there. */
  validateChannelWindow(channelOrId: AppChannel | string): boolean {
    const targetWindow = this.getChannel(channelOrId)?.targetWindow;
    return Boolean(targetWindow && !targetWindow.closed);
  }

  getChannel(channelOrId: AppChannel | string | undefined): AppChannel | undefined {
    return typeof channelOrId === 'string' ? this.getChannelForId(channelOrId) : channelOrId;
  }

  getChannelForId(id: string): AppChannel | undefined {
    return this.getChannelAndIndexForId(id).channel;
  }

  getChannelAndIndexForId(id: string): { channel?: AppChannel; index: number } {
    const index = this.channels.findIndex((channel) => channel.id === id);
    return { channel: this.channels[index], index };
  }

  registerMessageProvider(provider: AppMessageProvider): void {
    this.providers.push(provider);
  }

  /** Hands the message to all who act on it; one that fails keeps it from no other. */
  handleReceivedMessage(message: ReceivedAppCommunicatorMessage): void {
    for (const provider of [...this.providers]) {
      if (provider.messageTypes.includes(message.action)) {
        try {
          provider.handleMessage(message);
        } catch (error) {
          CommunicatorLogger.logError(
            `The message "${message.action}" could not be handled.`,
            error,
          );
        }
      }
    }
    this.dispatcher.dispatch(message);
  }

  handleMessage({ action, args, sender, foreignOrigin }: ReceivedAppCommunicatorMessage): void {
    const id: unknown = args?.channelId;
    if (typeof id !== 'string') {
      return;
    }
    if (action === AppCommunicatorAction.CloseChannel) {
      this.closeChannel(id);
    } else {
      const isWithHost = this.foreignSenders.isHost(sender);
      const origin = isWithHost ? undefined : foreignOrigin;
      this.addChannel(false, id, { data: args.data, isWithHost, origin });
    }
  }

  generateGUID(): string {
    return newGuid();
  }

  private receiveMessageFromChannel(event: MessageEvent): void {
    const { data, origin } = event;
    if (!data) {
      return;
    }
    const { action, args } = data;
    const channelId = sourceOf(event);
    const channel = this.getChannelForId(channelId);
    if (!channel && !this.messageTypes.includes(action)) {
      this.keepForLater(event);
      return;
    }
    const sender = (event.source as Window | null) ?? undefined;
    const foreignOrigin = isOwnOrigin(origin) ? undefined : origin;
    const message = { sender, foreignOrigin, channelId, action, args };
    if (foreignOrigin !== undefined) {
      if (!this.foreignSenders.mayHandle(message, channel)) {
        CommunicatorLogger.logDebugMessage(`Refused a message from ${foreignOrigin}`);
        return;
      }
    } else if (channel && action === AppCommunicatorAction.ReadyForComms) {
      // The sender takes the channel over, so that answers go to its origin.
      channel.origin = origin || undefined;
    }
    CommunicatorLogger.logDebugMessage(`Received Message - ${action}`);
    this.handleReceivedMessage(message);
  }

  /** Keeps a message until there is a channel for it, unless it was never meant for one. */
  private keepForLater(event: MessageEvent): void {
    const source = sourceOf(event);
    if (
      event.data.name === storeToolsName ||
      !source ||
      source.includes('devtools') ||
      otherSources.includes(source)
    ) {
      return;
    }
    CommunicatorLogger.logDebugMessage('Received message from unknown source: ', event.data);
    this.orphans.push(event);
    this.orphans.splice(0, this.orphans.length - maxOrphans);
  }

  private addChannel(open: boolean, id: string | undefined, members: Partial<AppChannel>): string {
    const present = id ? this.getChannelForId(id) : undefined;
    if (present) {
      present.data = members.data ? { ...present.data, ...members.data } : present.data;
      present.targetWindow ??= members.targetWindow;
      present.isOpen ||= open;
      return present.id;
    }
    const channel: AppChannel = {
      crossOrigin: true,
      openerForExternalWindow: false,
      isWithHost: false,
      awaitsContext: true,
      hasToken: false,
      ...members,
      id: id || this.generateGUID(),
      isOpen: open,
    };
    this.channels.push(channel);
    this.replayOrphans(channel.id);
    return channel.id;
  }

  private replayOrphans(channelId: string): void {
    const waiting = this.orphans.filter((event) => sourceOf(event) === channelId);
    this.orphans = this.orphans.filter((event) => !waiting.includes(event));
    for (const event of waiting) {
      CommunicatorLogger.logDebugMessage(`Replaying event for channel ${channelId}`);
      this.receiveMessageFromChannel(event);
    }
  }

  private closeChannels(isConcerned: (channel: AppChannel) => boolean): void {
    for (const channel of this.channels.filter(isConcerned)) {
      this.closeChannel(channel.id);
    }
  }
}

/** The id of the channel that the message names; "" when it names none. */
function sourceOf({ data }: MessageEvent): string {
  return typeof data.source === 'string' ? data.source : '';
}
