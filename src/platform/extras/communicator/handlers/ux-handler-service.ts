import { AppCommunicatorAction } from '../app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from '../app-communicator-message';
import type { AppsCommunicator } from '../apps-communicator';
import { FeatureHandler } from './feature-handler';

/** Something about the host's window, such as its title. */
export interface UXProperty {
  propertyName: string;
  propertyValue: unknown;
}

export interface UXProvider {
  changeUXProperties(properties: UXProperty[]): void;
}

/** The properties with which a window gets a new title. */
export function titleProperties(title: string): UXProperty[] {
  return [{ propertyName: 'title', propertyValue: title }];
}

/** Lets partners change the title and look of the host's window. */
export class UxHandlerService extends FeatureHandler {
  readonly messageTypes = [
    AppCommunicatorAction.SetUXProperties,
    AppCommunicatorAction.SetWindowTitle,
  ];
  private provider?: UXProvider;

  initiateUXProvider(communicator: AppsCommunicator, uxProvider: UXProvider | undefined): void {
    this.initialize(communicator);
    this.provider = uxProvider;
  }

  changeWindowTitle(title: string): void {
    this.provider?.changeUXProperties(titleProperties(title));
  }

  handleMessage({ action, args }: ReceivedAppCommunicatorMessage): void {
    if (action === AppCommunicatorAction.SetWindowTitle) {
      this.changeWindowTitle(args);
    } else {
      this.provider?.changeUXProperties(args);
    }
  }
}
