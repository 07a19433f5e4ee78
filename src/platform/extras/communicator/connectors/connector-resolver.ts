import { isFramed } from '@platform/core/utils/window';
import type { AppCommunicatorContext } from '../app-communicator-message';
import { CommunicatorLogger } from '../communicator-logger';
import { ConnectorType } from './app-connector';
import type { AppConnector, ConnectorOwner } from './app-connector';
import { DuroConnector } from './duro-connector';
import { HostedStandaloneConnector } from './hosted-standalone-connector';
import { callShell, isEmbeddedInShell } from './shell-functions';
import { WebBridgeConnector } from './web-bridge-connector';
import { SpaConnector, WebHostConnector } from './web-host-connector';

export interface ConnectorOptions {
  /** Whether the application is a single-page one that needs no other host. */
  spa?: boolean;
  /** The namespace of the ERP web services, which each deployment has of its own. */
  erpNamespace?: string;
}

/** Creates the connector that fits how the page is hosted. */
export class ConnectorResolver {
  private connector?: AppConnector;

  get Connector(): AppConnector | undefined {
    return this.connector;
  }

  get isEmbedded(): boolean {
    return isEmbeddedInShell();
  }

  /** Whether the shell hosts single-page applications. */
  get spaEnabledInShell(): boolean {
    return callShell('BridgeIsSPAEnabled') === true;
  }

  resolveConnector(
    connection: ConnectorOwner,
    context?: AppCommunicatorContext,
    options: ConnectorOptions = {},
  ): AppConnector {
    this.connector ??= this.createConnector(connection, context, options);
    CommunicatorLogger.logDebugMessage(`Connector created, type=${this.connector.connectorType}`);
    return this.connector;
  }

  /** For a page that another application has opened in a window of its own. */
  setConnectorIsHosted(
    connection: ConnectorOwner,
    hostWindow: Window | undefined,
    channelId: string,
  ): AppConnector | undefined {
    if (hostWindow) {
      this.connector = new HostedStandaloneConnector(connection, hostWindow, channelId);
    }
    return this.connector;
  }

  private createConnector(
    connection: ConnectorOwner,
    context: AppCommunicatorContext | undefined,
    { spa, erpNamespace }: ConnectorOptions,
  ): AppConnector {
    if (isFramed()) {
      return new WebHostConnector(connection, ConnectorType.WebHosted);
    }
    if (spa && (!this.isEmbedded || this.spaEnabledInShell)) {
      return new SpaConnector(connection);
    }
    if (this.isEmbedded) {
      return new WebBridgeConnector(connection);
    }
    return context?.duroUrl
      ? new DuroConnector(connection, erpNamespace)
      : new WebHostConnector(connection, ConnectorType.WebHost);
  }
}
