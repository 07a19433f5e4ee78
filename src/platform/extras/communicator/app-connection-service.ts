import { ReplaySubject, Subject, combineLatest, filter, of, take } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppCommunicatorAction } from './app-communicator-message';
import type {
  AppCommunicatorContext,
  AppCommunicatorToken,
  AppMessageProvider,
  ContextAndToken,
  ReceivedAppCommunicatorMessage,
} from './app-communicator-message';
import type { AppsCommunicator } from './apps-communicator';
import { BroadcastChannelService, openerName } from './broadcast-channel-service';
import { CommunicatorLogger } from './communicator-logger';
import type { AppConnector, ConnectorOwner, LaunchRequest } from './connectors/app-connector';
import { ConnectorResolver } from './connectors/connector-resolver';
import type { ConnectorOptions } from './connectors/connector-resolver';
import { AppRegisterHandlerService } from './handlers/app-register-handler-service';
import type {
  AppRegistration,
  AppRegistrationChange,
} from './handlers/app-register-handler-service';
import { BroadcastPublishHandlerService } from './handlers/broadcast-publish-handler-service';
import type { IPublishData } from './handlers/broadcast-publish-handler-service';
import { ContextHandlerService } from './handlers/context-handler-service';
import { CurrentViewChangeHandlerService } from './handlers/current-view-change-handler-service';
import type { CurrentViewChange } from './handlers/current-view-change-handler-service';
import { LaunchHandlerService } from './handlers/launch-handler-service';
import { ShareWithHandlerService } from './handlers/share-with-handler-service';
import type { ShareRequest } from './handlers/share-with-handler-service';
import { UxHandlerService, titleProperties } from './handlers/ux-handler-service';
import { ProvidersService } from './providers-service';
import type { AppProviders } from './providers-service';

export interface ConnectionOptions extends ConnectorOptions {
  debugMode?: boolean;
}

/**
 * Connects an application with others in frames and windows of the browser. It is their partner until
 * it passes providers; then it is the host, which gives its partners a context and a token.
 */
export class AppConnectionService implements AppMessageProvider, ConnectorOwner {
  readonly platform?: string;
  readonly messageTypes: readonly AppCommunicatorAction[];
  readonly launchHandler = new LaunchHandlerService();
  readonly contextHandler = new ContextHandlerService();
  readonly currentViewChangeHandler = new CurrentViewChangeHandlerService();
  readonly uxHandler = new UxHandlerService();
  readonly appRegisterHandler = new AppRegisterHandlerService();
  readonly shareWithHandler = new ShareWithHandlerService();
  readonly broadcastPublishHandler = new BroadcastPublishHandlerService();
  appsCommunicator!: AppsCommunicator;
  hostInstance = false;
  spaMode = false;
  /** The last ones received. */
  currentContext?: AppCommunicatorContext;
  currentToken?: AppCommunicatorToken;
  protected providers?: ProvidersService;
  private options: ConnectionOptions = {};
  private initialConnection?: ReplaySubject<ContextAndToken>;
  private readonly changedContexts = new Subject<AppCommunicatorContext>();
  private readonly renewedTokens = new Subject<AppCommunicatorToken>();
  private isWatchingProviders = false;

  constructor(...furtherTypes: AppCommunicatorAction[]) {
    this.messageTypes = [
      AppCommunicatorAction.ReadyForComms,
      AppCommunicatorAction.InitialContextAndToken,
      AppCommunicatorAction.ContextChanged,
      AppCommunicatorAction.TokenRenewed,
      AppCommunicatorAction.ForceRenewToken,
      AppCommunicatorAction.ChannelClosed,
      ...furtherTypes,
    ];
  }

  get connector(): AppConnector {
    return this.appsCommunicator.appConnector as AppConnector;
  }

  set connector(connector: AppConnector) {
    this.connector?.release();
    this.appsCommunicator.appConnector = connector;
  }

  initialize(communicator: AppsCommunicator, options: ConnectionOptions = {}): void {
    if (options.debugMode) {
      this.enableDebugMode(true);
    }
    this.options = options;
    this.appsCommunicator = communicator;
    communicator.registerMessageProvider(this);
    this.resolveConnector();
    this.spaMode = options.spa === true;
    this.initializeHandlers();
    this.afterInitialize();
  }

  /** Makes this application the host of its partners. */
  initiateAppCommunication(providers: AppProviders | undefined): void {
    if (!providers) {
      throw new Error('Initiator application should provide Token and Context provider');
    }
    this.hostInstance = true;
    this.providers = this.createProvidersService(providers);
    if (this.providers.tokenProvider && !this.providers.contextProvider) {
      throw new Error(
        'Token provider should also provide context data. Implement the contextProvider.',
      );
    }
    this.initializeHostHandlers(this.providers);
  }

  /** Tells the host, on the channel that the page's address names, that this page is ready. */
  readyForCommunication(channelId: string): void {
    this.connector.readyForCommunication(channelId);
  }

  readyForPublications(channelId: string): void {
    this.connector.readyForPublications(channelId);
  }

  /** What the host sent first; only what arrives after the first call is kept. */
  onInitialConnection(): Observable<ContextAndToken> {
    this.initialConnection ??= new ReplaySubject(1);
    return this.initialConnection.asObservable();
  }

  onContextChanged(): Observable<AppCommunicatorContext> {
    return this.changedContexts.asObservable();
  }

  onTokenRenewed(): Observable<AppCommunicatorToken> {
    return this.renewedTokens.asObservable();
  }

  /** The items of its context that the host has changed. */
  onContextItemsChanged(): Observable<unknown> {
    return this.contextHandler.OnContextItemsChanged();
  }

  /** Asks the host to change items of its context. */
  changeContextItems(items: unknown): void {
    this.broadcast(AppCommunicatorAction.ChangeContextItems, { items });
  }

  onCurrentViewChange(): Observable<CurrentViewChange> {
    return this.currentViewChangeHandler.onCurrentViewChange();
  }

  broadcastCurrentViewChange(args: CurrentViewChange, excludeInitiator = false): void {
    this.currentViewChangeHandler.broadcastCurrentViewChange(args, excludeInitiator);
  }

  resetCurrentViewChangeArgs(): void {
    this.currentViewChangeHandler.resetCurrentViewChangeArgs();
  }

  /** Asks the host to launch a menu of the ERP application. */
  launchApplication(request: LaunchRequest): void {
    const completed = this.connector.updateLaunchContext(request);
    this.broadcast(AppCommunicatorAction.LaunchApplication, completed);
  }

  registerApplication(registration: AppRegistration): void {
    this.appRegisterHandler.doAppRegistration(registration);
  }

  unregisterApplication(keyOrChannelId: string): void {
    this.appRegisterHandler.doAppUnregistration(keyOrChannelId);
  }

  onAppRegistrationChanged(): Observable<AppRegistrationChange> {
    return this.appRegisterHandler.onAppRegistrationChanged();
  }

  /** Publishes values to all other pages of this origin that listen. */
  publishData(data: IPublishData): void {
    const action = AppCommunicatorAction.PublishOnBroadcastChannel;
    if (this.hostInstance) {
      const channelId = data.sourceChannel ?? '';
      this.broadcastPublishHandler.handleMessage({ action, channelId, args: data });
    } else {
      this.broadcast(action, data);
    }
  }

  onPublishDataReceived(): Observable<IPublishData> {
    return this.broadcastPublishHandler.onPublishDataReceived();
  }

  /** Hands data to another application. */
  doShareWith(request: ShareRequest): void {
    this.shareWithHandler.doShareWith(request);
  }

  onShareWith(): Observable<ShareRequest> {
    return this.shareWithHandler.onShareWith();
  }

  setWindowTitle(title: string): void {
    this.broadcast(AppCommunicatorAction.SetUXProperties, titleProperties(title));
  }

  enableDebugMode(isDebugging: boolean): void {
    CommunicatorLogger.enableDebugMode(isDebugging);
  }

  handleMessage(message: ReceivedAppCommunicatorMessage): void {
    const { action, args } = message;
    switch (action) {
      case AppCommunicatorAction.ReadyForComms:
        if (this.hostInstance) {
          this.answerPartner(message);
        }
        break;
      case AppCommunicatorAction.InitialContextAndToken:
        this.takeInitialContextAndToken(message);
        break;
      case AppCommunicatorAction.ContextChanged:
        if (args) {
          this.takeContext(args);
        }
        break;
      case AppCommunicatorAction.TokenRenewed:
        if (args) {
          this.currentToken = args;
          this.renewedTokens.next(args);
        }
        break;
      case AppCommunicatorAction.ChannelClosed:
        // One that this page has closed itself is gone already.
        if (args?.channelId && this.appsCommunicator.getChannelForId(args.channelId)) {
          this.connector?.hostChannelClosed(args.channelId);
        }
        break;
    }
  }

  /**
   * Gives a partner its first context and token as soon as the providers have both. Each time that a
   * partner says that it is ready, it gets them once.
   */
  postInitialContextAndToken(channelId: string, launchContext?: AppCommunicatorContext): void {
    const { tokenProvider, contextProvider } = this.providers ?? {};
    if (!contextProvider) {
      return;
    }
    combineLatest([
      tokenProvider?.GetInitialToken() ?? of(undefined),
      contextProvider.GetInitialContext(),
    ])
      .pipe(
        filter(([token, context]) => Boolean(context) && (!tokenProvider || Boolean(token))),
        filter(() => this.appsCommunicator.getChannelForId(channelId)?.awaitsContext === true),
        take(1),
      )
      .subscribe({
        next: ([token, context]) =>
          this.postContextAndToken(
            channelId,
            { token: token ?? undefined, context: context! },
            launchContext,
          ),
        error: (error: unknown) =>
          CommunicatorLogger.logError('The providers gave no context and token.', error),
      });
  }

  /** Takes the connector that fits the page, and the site that the context names. */
  protected resolveConnector(context?: AppCommunicatorContext): void {
    this.connector = new ConnectorResolver().resolveConnector(this, context, this.options);
  }

  protected createProvidersService(providers: AppProviders): ProvidersService {
    return new ProvidersService(providers);
  }

  protected initializeHandlers(): void {
    const { appsCommunicator } = this;
    this.launchHandler.initialize(appsCommunicator);
    this.contextHandler.initialize(appsCommunicator);
    this.currentViewChangeHandler.initialize(appsCommunicator);
    this.uxHandler.initialize(appsCommunicator);
    this.appRegisterHandler.initialize(appsCommunicator);
  }

  /** Has the handlers carry out what partners ask for. */
  protected initializeHostHandlers({ uxProvider, contextProvider }: ProvidersService): void {
    const { appsCommunicator } = this;
    this.uxHandler.initiateUXProvider(appsCommunicator, uxProvider);
    if (contextProvider) {
      this.contextHandler.initiateContextProvider(appsCommunicator, contextProvider);
    }
    this.appRegisterHandler.initialize(appsCommunicator, true);
    this.shareWithHandler.initializeForHost();
    this.broadcastPublishHandler.initializeAsHost();
  }

  protected afterInitialize(): void {
    const { appsCommunicator, connector } = this;
    this.shareWithHandler.initialize(appsCommunicator);
    this.broadcastPublishHandler.initialize(appsCommunicator, connector, this.hostInstance);
    CommunicatorLogger.logDebugMessage(
      `Application connection service: initialized, SPA=${this.spaMode}, IsHOST=${this.hostInstance}`,
    );
  }

  /** Completes a partner's context before it is posted. */
  protected beforePost(
    _context: AppCommunicatorContext,
    _launchContext: AppCommunicatorContext | undefined,
    _channelId: string,
  ): void {}

  /** Answers a partner that is ready. */
  protected greetPartner(channelId: string): void {
    this.postInitialContextAndToken(channelId);
  }

  protected takeContext(context: AppCommunicatorContext): void {
    this.currentContext = context;
    this.changedContexts.next(context);
  }

  protected broadcast(action: AppCommunicatorAction, args: unknown): void {
    this.appsCommunicator.broadcast({ action, args });
  }

  /** Whether the first context comes from the page's own opener, over the broadcast channel. */
  private get asksOpener(): boolean {
    return (
      this.connector.useBroadcastForInitialContext && BroadcastChannelService.isBroadcastRequired
    );
  }

  private answerPartner({ channelId, sender, receivedOnBC }: ReceivedAppCommunicatorMessage): void {
    const channel = this.appsCommunicator.getChannelForId(channelId);
    if (!channel) {
      return;
    }
    this.appsCommunicator.setTargetWindowOnChannel(channel, sender);
    channel.awaitsContext = true;
    if (this.asksOpener && !receivedOnBC && !this.connector.suspendOpenerCallbackForContext) {
      this.readyForCommunication(channelId);
    } else {
      this.greetPartner(channelId);
    }
  }

  private takeInitialContextAndToken(message: ReceivedAppCommunicatorMessage): void {
    const { args, channelId, target, receivedOnBC } = message;
    if (this.hostInstance && channelId === openerName) {
      this.postInitialContextAndToken(target ?? '', args?.context);
      if (this.asksOpener && receivedOnBC) {
        this.connector.suspendOpenerCallbackForContext = true;
      }
    } else if (args) {
      this.currentContext = args.context;
      this.currentToken = args.token;
      this.initialConnection?.next(args);
    }
  }

  private postContextAndToken(
    channelId: string,
    { token, context: given }: ContextAndToken,
    launchContext: AppCommunicatorContext | undefined,
  ): void {
    // The provider may hand out the same record to all partners.
    const context = { ...given, hostedInBrowser: this.connector.hostedInBrowser };
    context.appChannelId ||= channelId;
    this.beforePost(context, launchContext, channelId);
    this.watchProviders();
    this.appsCommunicator.getChannelForId(channelId)!.awaitsContext = false;
    this.connector.postInitialContextAndToken(channelId, { token, context });
    this.currentViewChangeHandler.postLastCurrentViewChangeArgs(channelId, this.connector);
    this.appRegisterHandler.postRegisteredApps(channelId, this.connector);
  }

  /** From the first partner on, tells all of them of changed contexts and renewed tokens. */
  private watchProviders(): void {
    if (this.isWatchingProviders) {
      return;
    }
    this.isWatchingProviders = true;
    const { tokenProvider, contextProvider } = this.providers!;
    this.relay(contextProvider?.OnContextChanged(), AppCommunicatorAction.ContextChanged);
    this.relay(tokenProvider?.OnTokenRenewed(), AppCommunicatorAction.TokenRenewed);
  }

  private relay(values: Observable<unknown> | undefined, action: AppCommunicatorAction): void {
    values?.pipe(filter(Boolean)).subscribe((args) => this.broadcast(action, args));
  }
}
