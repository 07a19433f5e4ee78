/*
 * Picks the connector by how the page is hosted and keeps it, so that one resolver hands out a
 * single connector however often it is asked.
 */
import { CommunicatorLogger } from '../communicator-logger';
import { ConnectorType } from './app-connector';
import type { AppConnector, ConnectorOwner } from './app-connector';
import { SpaConnector, WebHostConnector, isFramed } from './web-host-connector';

export interface ConnectorOptions {
  /** Whether the application is a single-page one that needs no other host. */
  spa?: boolean;
}

/** Creates the connector that fits how the page is hosted. */
export class ConnectorResolver {
  private connector?: AppConnector;

  get Connector(): AppConnector | undefined {
    return this.connector;
  }

  resolveConnector(connection: ConnectorOwner, options: ConnectorOptions = {}): AppConnector {
    // The first call decides: a later one with another connection or other options still gets the
    // connector made before.
    this.connector ??= this.createConnector(connection, options);
    CommunicatorLogger.logDebugMessage(`Connector created, type=${this.connector.connectorType}`);
    return this.connector;
  }

  private createConnector(connection: ConnectorOwner, options: ConnectorOptions): AppConnector {
    // Being framed counts before the options, so a framed page with spa set still gets a WebHosted
    // connector.
    if (isFramed()) {
      return new WebHostConnector(connection, ConnectorType.WebHosted);
    }
    if (options.spa) {
      return new SpaConnector(connection);
    }
    return new WebHostConnector(connection, ConnectorType.WebHost);
  }
}
