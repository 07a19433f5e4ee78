import { isFramed } from '@platform/core/utils/window';
import { AppConnector, ConnectorType } from './app-connector';
import type { ConnectorOwner } from './app-connector';

/** For pages in a browser: in a frame, or at the top of their window. */
export class WebHostConnector extends AppConnector {
  constructor(owner: ConnectorOwner, type: ConnectorType) {
    const isHosted = type === ConnectorType.WebHosted;
    super(
      owner,
      type,
      { canPublishAndSubscribe: true, canRetrieveInitialContext: !isHosted },
      isHosted ? window.parent : undefined,
    );
  }

  override isConnected(): boolean {
    return isFramed();
  }
}

/** For single-page applications, which need nothing else than other pages. */
export class SpaConnector extends WebHostConnector {
  constructor(owner: ConnectorOwner) {
    super(owner, ConnectorType.SPA);
  }
}
