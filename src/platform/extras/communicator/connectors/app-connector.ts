import type { Observable } from 'rxjs';
import type { AppChannel } from '../app-channel';
import { AppCommunicatorAction } from '../app-communicator-message';
import type {
  AppCommunicatorContext,
  AppCommunicatorMessage,
  AppCommunicatorToken,
  ContextAndToken,
} from '../app-communicator-message';
import type { AppsCommunicator, ChannelConnector } from '../apps-communicator';
import { BroadcastChannelService } from '../broadcast-channel-service';
import { CommunicatorLogger } from '../communicator-logger';
import { confidentialActions } from '../foreign-senders';

/** How the page is hosted. */
export enum ConnectorType {
  Unknown = 'Unknown',
  /** In a frame. */
  WebHosted = 'WebHosted',
  /** At the top of its window. */
  WebHost = 'WebHost',
  /** In a window that another application opened. */
  WebHostedStandalone = 'WebHostedStandalone',
  /** In the ERP desktop shell. */
  WebBridge = 'WebBridge',
  SPA = 'SPA',
  /** Beside an ERP web-access site. */
  Duro = 'Duro',
}

export const CommunicatorStrings = {
  PostMessageFailChannelNotFound: 'The message was not posted: its channel does not exist.',
  PostMessageTargetWindowNotSet: 'The message was not posted: no window is known for the channel',
};

/** What a connector uses of the connection service that created it. */
export interface ConnectorOwner {
  readonly appsCommunicator: AppsCommunicator;
  /** The last ones received. */
  readonly currentContext?: AppCommunicatorContext;
  readonly currentToken?: AppCommunicatorToken;
  /** Replays the first context and token received. */
  onInitialConnection(): Observable<ContextAndToken>;
  onContextChanged(): Observable<AppCommunicatorContext>;
  onTokenRenewed(): Observable<AppCommunicatorToken>;
  /** Goes on without the host of the channel, where the service can. */
  convertToStandalone?(channelId: string, context?: AppCommunicatorContext): void;
}

export interface BroadcastSupport {
  canPublishAndSubscribe: boolean;
  canRetrieveInitialContext: boolean;
}

/** A menu of the ERP application to launch. */
export interface LaunchRequest {
  menuId?: string;
  companyId?: string;
  appServer?: string;
  site?: string;
  valueIn?: { id?: string; value?: unknown }[];
}

/** The request with the company and site in use, unless it names others. */
export function completeLaunchRequest(
  request: LaunchRequest,
  { currentContext }: ConnectorOwner,
): LaunchRequest {
  return {
    ...request,
    companyId: request.companyId || currentContext?.company,
    site: request.site || currentContext?.site,
  };
}

/** Carries messages out of the page in the way that fits how the page is hosted. */
export class AppConnector implements ChannelConnector {
  readonly hostedInBrowser: boolean = true;
  readonly appsCommunicator: AppsCommunicator;
  readonly strings = CommunicatorStrings;
  /** Answers partners without asking the page's own opener first, which has answered once. */
  suspendOpenerCallbackForContext = false;

  constructor(
    protected readonly erpConnection: ConnectorOwner,
    readonly connectorType: ConnectorType,
    readonly broadcastSupport?: BroadcastSupport,
    readonly hostWin?: Window,
  ) {
    this.appsCommunicator = erpConnection.appsCommunicator;
    // Listens from now on, before the page itself has anything to say there.
    void this.broadcastChannelService;
  }

  get broadcastChannelService(): BroadcastChannelService | undefined {
    return this.broadcastSupport && this.appsCommunicator.broadcastChannelService;
  }

  get useBroadcastForInitialContext(): boolean {
    return this.broadcastSupport?.canRetrieveInitialContext === true;
  }

  isConnected(): boolean {
    return false;
  }

  /** Opens the channel to the page's host and tells the host that the page is ready. */
  readyForCommunication(channelId: string): void {
    const { isBroadcastRequired } = BroadcastChannelService;
    this.appsCommunicator.createChannelToHost(channelId, this.hostWin, isBroadcastRequired);
    if (this.useBroadcastForInitialContext && isBroadcastRequired) {
      this.broadcastChannelService?.readyForCommunication(channelId);
    } else if (this.hostWin) {
      this.postMessageToChannelWindow(channelId, { action: AppCommunicatorAction.ReadyForComms });
    }
  }

  readyForPublications(channelId: string): void {
    this.postMessageToChannelWindow(channelId, {
      action: AppCommunicatorAction.ReadyForPublications,
    });
  }

  postInitialContextAndToken(channelId: string, contextAndToken: ContextAndToken): void {
    const channel = this.appsCommunicator.getChannelForId(channelId);
    if (this.useBroadcastForInitialContext && channel?.crossOrigin === false) {
      channel.hasToken = true;
      this.broadcastChannelService?.postInitialContextAndToken(channelId, contextAndToken);
    } else {
      this.postMessageToChannelWindow(channelId, {
        action: AppCommunicatorAction.InitialContextAndToken,
        args: contextAndToken,
      });
    }
  }

  postMessageToChannelWindow(
    channelOrId: AppChannel | string | undefined,
    message: AppCommunicatorMessage,
  ): void {
    const channel = this.appsCommunicator.getChannel(channelOrId);
    if (!channel) {
      CommunicatorLogger.logMessage(this.strings.PostMessageFailChannelNotFound);
    } else if (!channel.targetWindow) {
      CommunicatorLogger.logMessage(`${this.strings.PostMessageTargetWindowNotSet} ${channel.id}`);
    } else if (channel.isOpen) {
      this.postToWindow(channel, channel.targetWindow, message);
    }
  }

  hostChannelClosed(channelId: string): void {
    this.appsCommunicator.closeChannel(channelId);
  }

  /** Completes what a launch request leaves open. */
  updateLaunchContext(request: LaunchRequest): LaunchRequest {
    return request;
  }

  closeBroadcast(): void {
    this.appsCommunicator.closeBroadcast();
  }

  /** Ends what a connector does by itself, once another has taken its place. */
  release(): void {}

  /** Posts to the channel's own origin only; tokens and contexts also while that isn't known. */
  protected postToWindow(
    channel: AppChannel,
    targetWindow: Window,
    message: AppCommunicatorMessage,
  ): void {
    const isConfidential = confidentialActions.includes(message.action);
    message.source = channel.id;
    channel.hasToken ||= isConfidential;
    try {
      // "/" is the page's own origin.
      targetWindow.postMessage(message, channel.origin ?? (isConfidential ? '/' : '*'));
    } catch (error) {
      CommunicatorLogger.logError(`The message "${message.action}" could not be posted.`, error);
    }
  }
}
