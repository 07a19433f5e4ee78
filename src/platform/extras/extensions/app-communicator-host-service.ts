import { Injectable } from '@angular/core';
import { OxPlatformKind } from '@platform/core/enums/object-enums';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { AppChannel } from '../communicator/app-channel';
import type { AppConnectionService } from '../communicator/app-connection-service';
import type { AppCommunicatorMessage } from '../communicator/app-communicator-message';
import { AppsCommunicator } from '../communicator/apps-communicator';
import { ConnectorFactory } from '../communicator/connector-factory';
import type {
  AppProviders,
  ContextProvider,
  TokenProvider,
} from '../communicator/providers-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxAppCommunicatorProvidersService } from './app-communicator-providers';

interface CommunicatorSection {
  debug?: unknown;
  /** The namespace of the ERP web services. */
  erpNamespace?: string;
}

/**
 * The platform's end of all conversations with other applications. It is their partner until an
 * application makes it the host.
 */
@Injectable({ providedIn: 'root' })
export class OxAppCommunicatorHostService extends OxServiceBase {
  readonly appCommunicatorLibrary = new AppsCommunicator();
  readonly connectorFactory = new ConnectorFactory();
  /** Whether the configuration asks for the communicator's debug lines. */
  debugEnabled = false;
  private connection?: AppConnectionService;

  constructor(
    sharedService: OxSharedService,
    private readonly providers: OxAppCommunicatorProvidersService,
    sessionScope: OxSessionScope,
  ) {
    super(sharedService);
    // Or the former user's windows would get the token of the next.
    sessionScope.onUserChange(() => this.appCommunicatorLibrary.closeChannelsWithToken());
  }

  /** The connection service, ready for use. */
  get connectionService(): AppConnectionService {
    this.connection ??= this.connect();
    return this.connection;
  }

  get defaultTokenProvider(): TokenProvider {
    return this.providers.tokenProvider;
  }

  get defaultContextProvider(): ContextProvider {
    return this.providers.contextProvider;
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxAppCommunicatorHostService', configKey: 'ox.appcommunicator' };
  }

  override onInitialize(): void {
    this.connection ??= this.connect();
    super.onInitialize();
  }

  /** Makes the platform the host; it stands in for the providers that aren't given. */
  initiateAppCommunicatorLibrary(providers?: AppProviders): void {
    if (providers) {
      providers.defaultProviders = this.providers;
    }
    this.connectionService.initiateAppCommunication(providers ?? this.providers);
  }

  /** Makes a channel, or completes the one that has the id already; returns its id. */
  createChannel(
    open?: boolean,
    targetWindow?: Window | null,
    id?: string,
    data?: Record<string, unknown>,
    crossOrigin?: boolean,
    openerForExternalWindow?: boolean,
  ): string {
    return this.appCommunicatorLibrary.createChannel(
      open,
      targetWindow,
      id,
      data,
      crossOrigin,
      openerForExternalWindow,
    );
  }

  closeChannel(id: string): void {
    this.appCommunicatorLibrary.closeChannel(id);
  }

  closeAllChannels(): void {
    this.appCommunicatorLibrary.closeAllChannels();
  }

  broadcast(message: AppCommunicatorMessage): void {
    this.appCommunicatorLibrary.broadcast(message);
  }

  postMessageToChannel(channelOrId: AppChannel | string, message: AppCommunicatorMessage): void {
    this.appCommunicatorLibrary.postMessageToChannel(channelOrId, message);
  }

  private connect(): AppConnectionService {
    const { oxSysConfigSvc } = this.sharedService;
    const application = oxSysConfigSvc.section<{ platform?: OxPlatformKind }>('ox.application');
    const { debug, erpNamespace } =
      oxSysConfigSvc.section<CommunicatorSection>('ox.appcommunicator') ?? {};
    this.debugEnabled = debug !== undefined && debug !== false;
    const connection = this.connectorFactory.createPlatformSpecificConnector(
      application?.platform ?? OxPlatformKind.custom,
    );
    connection.initialize(this.appCommunicatorLibrary, {
      debugMode: this.debugEnabled,
      erpNamespace,
    });
    return connection;
  }
}
