import { OxPlatformKind } from '@platform/core/enums/object-enums';
import { AppConnectionService } from './app-connection-service';
import { ErpConnectionService } from './erp-connection-service';

/** Makes the connection service that fits the kind of platform. */
export class ConnectorFactory {
  createPlatformSpecificConnector(platform?: OxPlatformKind): AppConnectionService {
    return platform === OxPlatformKind.erp
      ? new ErpConnectionService()
      : new AppConnectionService();
  }
}
