/*
 * Extends the general connection between applications with launching, printers, attachments and a
 * choice of connector that depends on where the page runs. Public calls are passed to handlers or
 * broadcast to partners, while incoming messages enter through handleMessage. The service has to
 * be initialized first, then given providers, and only then can it post a context, because that
 * step reads them. The connector is resolved again when the context is posted, when its site
 * changes and when the host is gone, and launching follows the connector each time it had been
 * given to one.
 */
import type { Observable } from 'rxjs';
import { AppConnectionService } from './app-connection-service';
import { AppCommunicatorAction } from './app-communicator-message';
import type {
  AppCommunicatorContext,
  ReceivedAppCommunicatorMessage,
} from './app-communicator-message';
import { AppsCommunicator } from './apps-communicator';
import { CommunicatorLogger } from './communicator-logger';
import type { AppConnector } from './connectors/app-connector';
import { ConnectorResolver } from './connectors/connector-resolver';
import { WebBridgeConnector, ownChannelId } from './connectors/web-bridge-connector';
import { ClientAttachmentHandlerService } from './handlers/client-attachment-handler-service';
import type { AttachmentRequest } from './handlers/client-attachment-handler-service';
import { ClientPrinterHandlerService } from './handlers/client-printer-handler-service';
import type { PrinterRequest } from './handlers/client-printer-handler-service';
import type { LaunchAvailability, LaunchProvider } from './handlers/launch-handler-service';
import { LaunchContextHelper } from './launch-context-helper';
import { ErpProvidersService } from './providers-service';
import type { AppProviders, ContextProvider } from './providers-service';
import { WebAppLauncher } from './web-app-launcher';
import type { LaunchOptions } from './web-app-launcher';

/**
 * The connection service of ERP platforms. It also launches applications in windows of their own, and
 * works with the ERP desktop shell and the ERP web-access site.
 */
export class ErpConnectionService extends AppConnectionService {
  override readonly platform = 'erp';
  readonly clientPrintersHandler = new ClientPrinterHandlerService();
  readonly clientAttachmentHandler = new ClientAttachmentHandlerService();
  /**
   * Has no value until initializeHandlers has run; launchWebApp and greetPartner rely on it.
   */
  webAppLauncher!: WebAppLauncher;
  /**
   * Set by createProvidersService. beforePost reads it without a check, so posting a context
   * before providers are given fails.
   */
  erpProviders?: ErpProvidersService;
  /** The channel on which this page's launcher has called. */
  private launcherChannelId?: string;
  /**
   * Tells takeContext whether launching has to move along with a new connector. It stays false
   * while the application's own launch provider is in use, so that a change of site does not
   * replace that provider.
   */
  private isLaunchingByConnector = false;

  constructor() {
    super(AppCommunicatorAction.InitializeHostWindow);
  }

  /** Makes a page that no other application hosts the host of others, and its own partner. */
  static initializeStandaloneHost(providers: AppProviders): ErpConnectionService {
    const communicator = new AppsCommunicator();
    // The channel to the page itself comes first, since the last step posts the context and token
    // on it.
    communicator.createChannel(true, window, ownChannelId);
    const service = new ErpConnectionService();
    service.initialize(communicator);
    service.initiateAppCommunication(providers);
    service.postInitialContextAndToken(ownChannelId);
    return service;
  }

  /** Goes on without the host of the channel, as the page's own partner. */
  convertToStandalone(channelId: string, context?: AppCommunicatorContext): void {
    // Messages on the channel go to this window from here on. The connector is resolved before
    // launchByConnector, which looks at what the current connector can do.
    this.appsCommunicator.setTargetWindowOnChannel(channelId, window);
    this.resolveConnector(context);
    this.launchByConnector();
  }

  /** Opens another application in a window of its own. */
  launchWebApp(
    url: string,
    company?: string,
    site?: string,
    whoLaunched?: string,
    valueIn?: unknown,
    options?: LaunchOptions,
  ): void {
    this.webAppLauncher.launch(url, company, site, whoLaunched, valueIn, options);
  }

  launchAttachment(xFileRefNum: number): void {
    this.broadcast(AppCommunicatorAction.LaunchAttachment, { xFileRefNum });
  }

  launchAttachmentWithData(fileInfo: unknown): void {
    // Shares its action with launchAttachment; the two differ only in the key they send, fileInfo
    // here and xFileRefNum there.
    this.broadcast(AppCommunicatorAction.LaunchAttachment, { fileInfo });
  }

  launchWebForm(
    url: string,
    title?: string,
    external?: boolean,
    showWebNavControls?: boolean,
    useOTAC?: boolean,
  ): void {
    // Options left out are sent as undefined; no defaults are filled in here.
    const request = { url, title, external, showWebNavControls, useOTAC };
    this.broadcast(AppCommunicatorAction.LaunchWebForm, request);
  }

  launchAvailable(): Observable<LaunchAvailability> {
    return this.launchHandler.LaunchAvailable();
  }

  /**
   * Returns nothing itself; what the handler reports comes through onClientPrintersAvailable.
   */
  getClientPrinters(request: PrinterRequest): void {
    this.clientPrintersHandler.getClientPrinters(request);
  }

  onClientPrintersAvailable(): Observable<unknown> {
    return this.clientPrintersHandler.onClientPrintersAvailable();
  }

  existsClientAttachment(request: AttachmentRequest): boolean {
    return this.clientAttachmentHandler.existsClientAttachment(request);
  }

  launchClientAttachment(request: AttachmentRequest): void {
    this.clientAttachmentHandler.launchClientAttachment(request);
  }

  uploadClientAttachment(request: AttachmentRequest): unknown {
    return this.clientAttachmentHandler.uploadClientAttachment(request);
  }

  deleteClientAttachment(request: AttachmentRequest): boolean {
    return this.clientAttachmentHandler.deleteClientAttachment(request);
  }

  getPathFromFileDialog(request: AttachmentRequest): boolean {
    return this.clientAttachmentHandler.getPathFromFileDialog(request);
  }

  /**
   * A launcher's call is handled here alone and does not reach the base class.
   */
  override handleMessage(message: ReceivedAppCommunicatorMessage): void {
    if (message.action === AppCommunicatorAction.InitializeHostWindow) {
      this.answerLauncher(message);
    } else {
      super.handleMessage(message);
    }
  }

  protected override createProvidersService(providers: AppProviders): ErpProvidersService {
    // The same instance is kept and returned, so beforePost sees the ERP providers that the base
    // class works with.
    this.erpProviders = new ErpProvidersService(providers);
    return this.erpProviders;
  }

  protected override initializeHandlers(): void {
    super.initializeHandlers();
    this.webAppLauncher = new WebAppLauncher(this.appsCommunicator);
    this.clientPrintersHandler.initialize(this.appsCommunicator);
    this.clientAttachmentHandler.initialize(this.appsCommunicator);
  }

  protected override initializeHostHandlers(providers: ErpProvidersService): void {
    super.initializeHostHandlers(providers);
    // Both are optional, and a handler without a provider is simply not set up to serve others.
    const { clientPrintersProvider, clientAttachmentProvider } = providers;
    if (clientPrintersProvider) {
      this.clientPrintersHandler.initiateClientPrinterProvider(
        this.appsCommunicator,
        clientPrintersProvider,
      );
    }
    if (clientAttachmentProvider) {
      this.clientAttachmentHandler.initiate(this.appsCommunicator, clientAttachmentProvider);
    }
  }

  protected override afterInitialize(): void {
    // In a shell the page has its own channel, its providers and its first context posted before
    // the base class goes on.
    if (this.connector instanceof WebBridgeConnector) {
      this.becomeHostInShell(this.connector);
    }
    super.afterInitialize();
  }

  protected override greetPartner(channelId: string): void {
    // Ends only the launch on this channel, so a greeting from another partner leaves a running
    // launch alone. The launch context remains on the channel, and a second greeting therefore
    // gets the same values; a partner that was not launched has none.
    this.webAppLauncher.endLaunch(channelId);
    const launchContext = this.appsCommunicator.getChannelForId(channelId)?.launchContext;
    this.postInitialContextAndToken(channelId, launchContext);
  }

  protected override takeContext(context: AppCommunicatorContext): void {
    // Compared before super.takeContext, while the previous context is still at hand. The first
    // context does not count as a change, and neither does a new user or company with the same
    // duroUrl.
    const isOtherSite =
      this.currentContext !== undefined && this.currentContext.duroUrl !== context.duroUrl;
    super.takeContext(context);
    if (isOtherSite) {
      // A connector chosen for the old site would go on launching there.
      this.resolveConnector(context);
      if (this.isLaunchingByConnector) {
        this.launchByConnector();
      }
    }
  }

  protected override beforePost(
    context: AppCommunicatorContext,
    launchContext: AppCommunicatorContext | undefined,
    channelId: string,
  ): void {
    const { appsCommunicator } = this;
    // Works on the context about to be posted, adding what the launch asked for, such as company,
    // site and initialValueIn.
    LaunchContextHelper.updateInitialValueIn(context, launchContext, channelId, appsCommunicator);
    CommunicatorLogger.logDebugMessage(
      `ErpConnectionService: initializing with context, SPA=${this.spaMode}`,
    );
    const { launchProvider, contextProvider } = this.erpProviders!;
    // An application that brings its own launch provider keeps it: the early return leaves the
    // connector as it is. A page in the desktop shell takes this path too, as the connector itself
    // is its launch provider.
    if (launchProvider) {
      this.launchHandler.initiateLaunchProvider(appsCommunicator, launchProvider);
      if (contextProvider) {
        this.contextHandler.initiateContextProvider(appsCommunicator, contextProvider);
      }
      return;
    }
    this.resolveConnector(context);
    this.launchByConnector();
    if (offers<ContextProvider>(this.connector, 'GetInitialContext')) {
      this.contextHandler.initiateContextProvider(appsCommunicator, this.connector);
    }
  }

  /** Answers the application that has opened this window, the first time that it calls. */
  private answerLauncher({ sender, channelId }: ReceivedAppCommunicatorMessage): void {
    // Launchers repeat their call until they are answered, so repeats on the same channel are
    // dropped. A call on a different channel is taken as a new launcher and replaces the
    // connector.
    if (sender && channelId !== this.launcherChannelId) {
      this.launcherChannelId = channelId;
      this.connector = new ConnectorResolver().setConnectorIsHosted(this, sender, channelId)!;
    }
  }

  /**
   * One connector fills all six roles, so token, context, launching, user interface, printers and
   * attachments come from the shell. The channel is created first because the last step posts on
   * it.
   */
  private becomeHostInShell(connector: WebBridgeConnector): void {
    this.appsCommunicator.createChannel(true, window, ownChannelId);
    this.initiateAppCommunication({
      contextProvider: connector,
      tokenProvider: connector,
      launchProvider: connector,
      uxProvider: connector,
      clientPrintersProvider: connector,
      clientAttachmentProvider: connector,
    });
    this.postInitialContextAndToken(ownChannelId);
  }

  /** Has the connector launch applications, if it can. */
  private launchByConnector(): void {
    // Set even if this connector cannot launch, so that a later one, chosen for another site, is
    // still asked.
    this.isLaunchingByConnector = true;
    if (offers<LaunchProvider>(this.connector, 'launchApp')) {
      this.launchHandler.initiateLaunchProvider(this.appsCommunicator, this.connector);
    }
  }
}

/**
 * Checks by name alone, including methods inherited from the connector's class; the type parameter
 * makes the compiler reject a name that the interface lacks.
 */
function offers<T>(connector: AppConnector, operation: keyof T): connector is AppConnector & T {
  return operation in connector;
}
