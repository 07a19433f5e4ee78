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
