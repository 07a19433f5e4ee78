import { AppConnectionService } from './app-connection-service';

/** Makes the connection service that fits the kind of platform. */
export class ConnectorFactory {
  createPlatformSpecificConnector(_platform?: string): AppConnectionService {
    return new AppConnectionService();
  }
}
