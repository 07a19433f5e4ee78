import { BehaviorSubject, map } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import { AppCommunicatorAction } from '../app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from '../app-communicator-message';
import type { AppsCommunicator } from '../apps-communicator';
import type { LaunchRequest } from '../connectors/app-connector';
import { FeatureHandler } from './feature-handler';

/** By which way applications are launched. */
export enum LaunchType {
  Duro = 'Duro',
  WebBridge = 'WebBridge',
}

export interface LaunchAvailability {
  isAvailable: boolean;
  launchType?: LaunchType;
  /** Launches through the host; there while launching is available. */
  launchApp?: (request: LaunchRequest) => void;
  launchWebForm?: (request: WebFormRequest) => void;
}

export interface WebFormRequest {
  url: string;
  title?: string;
  external?: boolean;
  showWebNavControls?: boolean;
  useOTAC?: boolean;
}

/** A file of the ERP application, by its number or as a record. */
export interface AttachmentToLaunch {
  xFileRefNum?: number;
  fileInfo?: unknown;
}

export interface LaunchProvider {
  launchAvailable(): Observable<LaunchAvailability>;
  launchApp(request: LaunchRequest): void;
  launchWebForm(request: WebFormRequest): void;
  launchAttachment(request: AttachmentToLaunch): void;
}

/** Lets partners launch applications, forms and files through the host. */
export class LaunchHandlerService extends FeatureHandler {
  readonly messageTypes = [
    AppCommunicatorAction.LaunchAvailable,
    AppCommunicatorAction.LaunchApplication,
    AppCommunicatorAction.LaunchAttachment,
    AppCommunicatorAction.LaunchWebForm,
  ];
  private readonly availability = new BehaviorSubject<LaunchAvailability>({ isAvailable: false });
  private provider?: LaunchProvider;
  private monitoring?: Subscription;

  initiateLaunchProvider(communicator: AppsCommunicator, launchProvider: LaunchProvider): void {
    this.initialize(communicator);
    this.provider = launchProvider;
    this.monitorLaunchAvailableChange();
  }

  /** Tells all partners whether they can launch something, now and at each change. */
  monitorLaunchAvailableChange(): void {
    this.monitoring?.unsubscribe();
    this.monitoring = this.provider
      ?.launchAvailable()
      .subscribe((availability) =>
        this.broadcast(AppCommunicatorAction.LaunchAvailable, availability),
      );
  }

  /** Whether the host can launch something, with the functions that ask it to. */
  LaunchAvailable(): Observable<LaunchAvailability> {
    return this.availability.pipe(
      // A copy, since functions can't be posted.
      map((availability) =>
        availability.isAvailable
          ? {
              ...availability,
              launchApp: (request: LaunchRequest) =>
                this.broadcast(AppCommunicatorAction.LaunchApplication, request),
              launchWebForm: (request: WebFormRequest) =>
                this.broadcast(AppCommunicatorAction.LaunchWebForm, request),
            }
          : availability,
      ),
    );
  }

  handleMessage({ action, args }: ReceivedAppCommunicatorMessage): void {
    switch (action) {
      case AppCommunicatorAction.LaunchAvailable:
        this.availability.next(args);
        break;
      case AppCommunicatorAction.LaunchApplication:
        this.provider?.launchApp(args);
        break;
      case AppCommunicatorAction.LaunchWebForm:
        this.provider?.launchWebForm(args);
        break;
      case AppCommunicatorAction.LaunchAttachment:
        this.provider?.launchAttachment(args);
        break;
    }
  }
}
