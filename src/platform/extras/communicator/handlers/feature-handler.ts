import type {
  AppCommunicatorAction,
  AppMessageProvider,
  ReceivedAppCommunicatorMessage,
} from '../app-communicator-message';
import type { AppsCommunicator } from '../apps-communicator';

/** Base of the handlers that each look after one feature of the conversations. */
export abstract class FeatureHandler implements AppMessageProvider {
  abstract readonly messageTypes: readonly AppCommunicatorAction[];
  protected communicator?: AppsCommunicator;

  /** Takes part in the communicator's conversations from now on. */
  initialize(communicator: AppsCommunicator): void {
    if (!this.communicator) {
      this.communicator = communicator;
      communicator.registerMessageProvider(this);
    }
  }

  abstract handleMessage(message: ReceivedAppCommunicatorMessage): void;

  protected broadcast(action: AppCommunicatorAction, args: unknown, source?: string): void {
    this.communicator?.broadcast({ source, action, args });
  }
}

/** Base of the handlers through which partners use what their host provides. */
export abstract class ProvidedFeatureHandler<Provider = unknown> extends FeatureHandler {
  protected isHost = false;
  protected provider?: Provider;

  /** Makes the application a partner, whatever it was before. */
  override initialize(communicator: AppsCommunicator): void {
    super.initialize(communicator);
    this.isHost = false;
  }

  /** Makes the application the host. */
  protected provide(communicator: AppsCommunicator, provider: Provider): void {
    this.initialize(communicator);
    this.isHost = true;
    this.provider = provider;
  }
}
