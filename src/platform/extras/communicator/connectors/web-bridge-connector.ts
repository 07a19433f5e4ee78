import { BehaviorSubject, of } from 'rxjs';
import type { Observable } from 'rxjs';
import type { AppChannel } from '../app-channel';
import { AppCommunicatorAction } from '../app-communicator-message';
import type {
  AppCommunicatorContext,
  AppCommunicatorMessage,
  AppCommunicatorToken,
  AppMessageProvider,
  ContextAndToken,
  ReceivedAppCommunicatorMessage,
} from '../app-communicator-message';
import { CommunicatorLogger } from '../communicator-logger';
import type {
  AttachmentRequest,
  ClientAttachmentProvider,
} from '../handlers/client-attachment-handler-service';
import type {
  ClientPrintersProvider,
  PrinterRequest,
} from '../handlers/client-printer-handler-service';
import { LaunchType } from '../handlers/launch-handler-service';
import type {
  AttachmentToLaunch,
  LaunchAvailability,
  LaunchProvider,
  WebFormRequest,
} from '../handlers/launch-handler-service';
import type { UXProperty, UXProvider } from '../handlers/ux-handler-service';
import { MessageDispatcher } from '../message-dispatcher';
import type { ContextProvider, TokenProvider } from '../providers-service';
import { AppConnector, ConnectorType } from './app-connector';
import type { ConnectorOwner, LaunchRequest } from './app-connector';
import { callShell, hasShellFunction, isConnectedToShell } from './shell-functions';
import type { ShellFunction } from './shell-functions';

/** The channel of a host to its own window. */
export const ownChannelId = 'self';

/** For pages in the ERP desktop shell, which provides all that a host needs. */
export class WebBridgeConnector
  extends AppConnector
  implements
    AppMessageProvider,
    TokenProvider,
    ContextProvider,
    LaunchProvider,
    UXProvider,
    ClientPrintersProvider,
    ClientAttachmentProvider
{
  override readonly hostedInBrowser = false;
  readonly messageTypes = [
    AppCommunicatorAction.BridgeTokenAvailable,
    AppCommunicatorAction.BridgeContextAvailable,
    AppCommunicatorAction.BridgeContextItemsChanged,
  ];
  private readonly tokens = new BehaviorSubject<AppCommunicatorToken | null>(null);
  private readonly contexts = new BehaviorSubject<AppCommunicatorContext | null>(null);
  private readonly contextItems = new BehaviorSubject<unknown>(null);
  private readonly availability = new BehaviorSubject<LaunchAvailability>({
    isAvailable: false,
    launchType: LaunchType.WebBridge,
  });
  private readonly dispatcher = new MessageDispatcher();

  constructor(owner: ConnectorOwner) {
    super(owner, ConnectorType.WebBridge, {
      canPublishAndSubscribe: true,
      canRetrieveInitialContext: false,
    });
    this.appsCommunicator.registerMessageProvider(this);
  }

  override isConnected(): boolean {
    return isConnectedToShell();
  }

  handleMessage(message: ReceivedAppCommunicatorMessage): void {
    const { action, args } = message;
    if (action === AppCommunicatorAction.BridgeTokenAvailable) {
      this.tokens.next(args);
    } else if (action === AppCommunicatorAction.BridgeContextAvailable) {
      this.contexts.next(args);
    } else {
      this.contextItems.next(args);
    }
    this.dispatcher.dispatch(message);
  }

  override readyForCommunication(channelId: string): void {
    this.appsCommunicator.createChannel(true, undefined, channelId);
    CommunicatorLogger.logDebugMessage(`readyForCommunication for Web Bridge: ${channelId}`);
    callShell('BridgeReadyForCommunication');
    this.availability.next({ ...this.availability.value, isAvailable: true });
  }

  override readyForPublications(): void {
    callShell('BridgeReadyForPublications');
  }

  override postInitialContextAndToken(channelId: string, contextAndToken: ContextAndToken): void {
    super.postInitialContextAndToken(channelId, contextAndToken);
    this.OnMessageDispatched();
  }

  /** Posts to other windows; what is meant for this one goes to the shell. */
  override postMessageToChannelWindow(
    channelOrId: AppChannel | string | undefined,
    message: AppCommunicatorMessage,
  ): void {
    const channel = this.appsCommunicator.getChannel(channelOrId);
    const isForWindow =
      channel?.targetWindow !== window ||
      (message.action === AppCommunicatorAction.InitialContextAndToken &&
        channel.id !== ownChannelId);
    if (channel?.isOpen && channel.targetWindow && isForWindow) {
      this.postToWindow(channel, channel.targetWindow, message);
    } else if (channel) {
      callShell('BridgePostMessageToChannelWindow', channel.id, JSON.stringify(message));
    }
  }

  GetInitialToken(): Observable<AppCommunicatorToken | null> {
    return this.askForRecord('BridgeGetInitialToken');
  }

  OnTokenRenewed(): Observable<AppCommunicatorToken | null> {
    return this.follow('BridgeOnTokenRenewed', this.tokens);
  }

  GetInitialContext(): Observable<AppCommunicatorContext | null> {
    return this.askForRecord('BridgeGetInitialContext');
  }

  OnContextChanged(): Observable<AppCommunicatorContext | null> {
    return this.follow('BridgeOnContextChanged', this.contexts);
  }

  OnContextItemsChanged(): Observable<unknown> {
    return this.follow('BridgeOnContextItemsChanged', this.contextItems);
  }

  OnMessageDispatched(): Observable<ReceivedAppCommunicatorMessage | null> {
    return this.follow('BridgeOnMessageDispatched', this.dispatcher.MessageDispatched());
  }

  ChangeContextItems(): void {
    // The shell has a context of its own.
  }

  OnReportSubmitted(): void {
    this.postMessageToChannelWindow(ownChannelId, {
      action: AppCommunicatorAction.ReportSubmitted,
    });
  }

  getClientPrinters(request: PrinterRequest): void {
    this.postMessageToChannelWindow(ownChannelId, {
      source: request.requestorChannelId,
      action: AppCommunicatorAction.GetClientPrinters,
      args: request,
    });
  }

  setWindowTitle(title: string): void {
    callShell('BridgeSetWindowTitle', title);
  }

  changeUXProperties(properties: UXProperty[]): void {
    callShell('BridgeChangeUXProperties', JSON.stringify(properties));
  }

  closeShellApp(): unknown {
    return callShell('BridgeCloseApp');
  }

  launchAvailable(): Observable<LaunchAvailability> {
    return this.availability.asObservable();
  }

  launchApp(request: LaunchRequest): void {
    callShell('BridgeLaunchMenu', JSON.stringify(request));
  }

  launchAttachment(request: AttachmentToLaunch): void {
    callShell('BridgeLaunchAttachment', JSON.stringify(request));
  }

  launchWebForm(request: WebFormRequest): void {
    callShell('BridgeLaunchWebForm', JSON.stringify(request));
  }

  existsClientAttachment(request: AttachmentRequest): boolean {
    return callShell('BridgeExistsClientAttachment', JSON.stringify(request)) === '1';
  }

  launchClientAttachment(request: AttachmentRequest): void {
    const isLaunched = callShell('BridgeLaunchClientAttachment', JSON.stringify(request)) === '1';
    CommunicatorLogger.logDebugMessage(`Client attachment launched: ${isLaunched}`);
  }

  uploadClientAttachment(request: AttachmentRequest): unknown {
    return callShell('BridgeUploadClientAttachment', JSON.stringify(request)) ?? null;
  }

  deleteClientAttachment(request: AttachmentRequest): boolean {
    return callShell('BridgeDeleteClientAttachment', JSON.stringify(request)) === '1';
  }

  getPathFromFileDialog(request: AttachmentRequest): boolean {
    const path = callShell<string>('BridgeGetPathFromFileDialog');
    if (path) {
      request.fileName = path;
    }
    return Boolean(path);
  }

  private askForRecord<T>(name: ShellFunction): Observable<T | null> {
    const text = callShell<string>(name);
    CommunicatorLogger.logDebugMessage(`${name} called.`);
    return of(text ? (JSON.parse(text) as T) : null);
  }

  /** Has the shell report something from now on; without the shell's function nothing comes. */
  private follow<T>(name: ShellFunction, reports: Observable<T>): Observable<T | null> {
    if (!hasShellFunction(name)) {
      return of(null);
    }
    callShell(name);
    return reports;
  }
}
