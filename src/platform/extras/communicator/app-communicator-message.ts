/** What a message between applications asks or tells. Partners know the values. */
export enum AppCommunicatorAction {
  ReadyForComms = 'channel.readyForComms',
  ReadyForPublications = 'channel.readyForPublications',
  ReadyForBroadcastChannel = 'channel.readyForBroadcastChannel',
  InitializeHostWindow = 'channel.initHostWindow',
  ChannelClosed = 'channel.channelClosed',
  InitialContextAndToken = 'context.initialContextAndToken',
  ContextChanged = 'context.contextChanged',
  ChangeContextItems = 'context.changeContextItems',
  ContextItemsChanged = 'context.contextItemsChanged',
  TokenRenewed = 'token.tokenRenewed',
  ForceRenewToken = 'token.forceRenewToken',
  Publish = 'broadcast.publish',
  PublishOnBroadcastChannel = 'broadcast.publishOnBC',
  OnBroadcastChannelMessage = 'broadcast.onBroadcastChannelMessage',
  LaunchAvailable = 'launch.available',
  LaunchApplication = 'launch.application',
  LaunchAttachment = 'launch.attachment',
  LaunchWebForm = 'launch.webForm',
  SetWindowTitle = 'ui.setWindowTitle',
  SetUXProperties = 'ui.setProperties',
  BridgeTokenAvailable = 'bridge.tokenAvailable',
  BridgeContextAvailable = 'bridge.contextAvailable',
  BridgeContextItemsChanged = 'bridge.contextItemsChanged',
  ReportSubmitted = 'report.reportSubmitted',
  GetClientPrinters = 'report.getClientPrinters',
  ClientPrintersList = 'report.clientPrintersList',
  CurrentViewChanged = 'view.currentViewChanged',
  AppRegistrationChanged = 'app.appRegistrationChanged',
  RegisterApp = 'app.registerApp',
  UnregisterApp = 'app.unregisterApp',
  DoShare = 'data.doShare',
  Default = 'appCommunicator.default.message',
  CreateChannel = 'appcommunicator.createChannel',
  CloseChannel = 'appcommunicator.closeChannel',
  CustomActionExecuted = 'appCommunicator.customAction',
  ClientAttachmentLaunch = 'attachment.launch',
  ClientAttachmentDelete = 'attachment.delete',
  ClientAttachmentUpload = 'attachment.upload',
  ClientAttachmentExists = 'attachment.exists',
  ClientAttachmentGetPathFromFileDialog = 'attachment.getPathFromFileDialog',
  ShellFormClosing = 'ui.shellFormClosing',
}

/** A message as it is posted. */
export interface AppCommunicatorMessage {
  /** The id of the conversation's channel, which connectors write. */
  source?: string;
  action: AppCommunicatorAction;
  // Each action has a payload of its own, and other applications write it.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  args?: any;
  /** On the broadcast channel: "opener", a channel id, or empty for every listener. */
  target?: string;
}

/** What the message providers get of a message. */
export interface ReceivedAppCommunicatorMessage {
  /** The window that posted it; the broadcast channel names none. */
  sender?: Window;
  /** The sender's origin, unless it is the page's own. */
  foreignOrigin?: string;
  channelId: string;
  action: AppCommunicatorAction;
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  args?: any;
  target?: string;
  receivedOnBC?: boolean;
}

/** Whoever acts on received messages. */
export interface AppMessageProvider {
  readonly messageTypes: readonly AppCommunicatorAction[];
  handleMessage(message: ReceivedAppCommunicatorMessage): void;
}

/** How a token was obtained. */
export enum AuthenticationMode {
  NotSet = 'NotSet',
  Token = 'Token',
  Azure = 'Azure',
  IdP = 'IdP',
  SSO = 'SSO',
}

export interface AppCommunicatorToken {
  accessToken: string;
  /** In seconds. */
  expiresIn: number;
  tokenType: string;
  authenticationMode: AuthenticationMode;
  /** The user's identity, which Azure tokens need. */
  identity?: string;
}

/** What an application is launched with. */
export interface InitialValueIn {
  ValueIn?: unknown;
  WhoLaunched?: string;
  ContextValue?: unknown;
  MenuItemRow?: { menuId?: string; arguments?: unknown };
  [field: string]: unknown;
}

export interface AppCommunicatorContext {
  appServer?: string;
  user?: string;
  company?: string;
  site?: string;
  /** The address of the ERP web-access site. */
  duroUrl?: string;
  /** Whether the host runs in a browser and not in the ERP desktop shell. */
  hostedInBrowser?: boolean;
  /** The id of the partner's channel. */
  appChannelId?: string;
  /** What the partner was launched with. */
  initialValueIn?: InitialValueIn;
  [field: string]: unknown;
}

export interface ContextAndToken {
  token?: AppCommunicatorToken;
  context: AppCommunicatorContext;
}
