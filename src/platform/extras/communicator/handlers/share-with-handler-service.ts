import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppCommunicatorAction } from '../app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from '../app-communicator-message';
import type { AppsCommunicator } from '../apps-communicator';
import { CommunicatorLogger } from '../communicator-logger';
import { FeatureHandler } from './feature-handler';

/** Data that one application hands to another. */
export interface ShareRequest {
  source?: string;
  target: { appChannelId?: string; key?: string };
  [field: string]: unknown;
}

/** Passes data from one application to another, by way of the host. */
export class ShareWithHandlerService extends FeatureHandler {
  readonly messageTypes = [AppCommunicatorAction.DoShare];
  private readonly shared = new Subject<ShareRequest>();
  private isHost = false;

  /** Makes the application a partner, whatever it was before. */
  override initialize(communicator: AppsCommunicator): void {
    super.initialize(communicator);
    this.isHost = false;
  }

  initializeForHost(): void {
    this.isHost = true;
  }

  /** Hands the data to the target, as far as this is the host, and to the application itself. */
  shareData(request: ShareRequest): void {
    const { target, source } = request;
    if (!target) {
      CommunicatorLogger.logMessage('Target application  is required to share data.');
      return;
    }
    if (!target.appChannelId && !target.key) {
      CommunicatorLogger.logMessage('Target application key or channel is required to share data.');
      return;
    }
    if (this.isHost && target.appChannelId) {
      const action = AppCommunicatorAction.DoShare;
      this.communicator?.postMessageToChannel(target.appChannelId, {
        source,
        action,
        args: request,
      });
    }
    if (this.shared.observed) {
      CommunicatorLogger.logDebugMessage('Triggering onShareWith');
      this.shared.next(request);
    }
  }

  doShareWith(request: ShareRequest): void {
    if (this.isHost) {
      this.shareData(request);
    } else {
      this.broadcast(AppCommunicatorAction.DoShare, request);
    }
  }

  onShareWith(): Observable<ShareRequest> {
    return this.shared.asObservable();
  }

  handleMessage({ args }: ReceivedAppCommunicatorMessage): void {
    this.shareData(args);
  }
}
