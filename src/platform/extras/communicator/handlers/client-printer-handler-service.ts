/*
 * Brings the list of printers from the host's provider to the application that asked. A request
 * goes to the provider on the host and is broadcast on a partner. The list comes back as a
 * message, which is emitted here if this application has asked, or else sent on by the host to the
 * requestor's channel.
 */
import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppCommunicatorAction } from '../app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from '../app-communicator-message';
import type { AppsCommunicator } from '../apps-communicator';
import { ProvidedFeatureHandler } from './feature-handler';

export interface PrinterRequest {
  requestorChannelId: string;
  [field: string]: unknown;
}

export interface ClientPrintersProvider {
  /** Asks for the printers; the list arrives as a message. */
  getClientPrinters(request: PrinterRequest): void;
}

/** Lets partners ask for the printers of the user's machine. */
export class ClientPrinterHandlerService extends ProvidedFeatureHandler<ClientPrintersProvider> {
  readonly messageTypes = [
    AppCommunicatorAction.GetClientPrinters,
    AppCommunicatorAction.ClientPrintersList,
  ];
  private readonly printerLists = new Subject<unknown>();
  /**
   * Set by the first request and kept from then on.
   */
  private hasAsked = false;

  initiateClientPrinterProvider(
    communicator: AppsCommunicator,
    provider: ClientPrintersProvider,
  ): void {
    this.provide(communicator, provider);
  }

  getClientPrinters(request: PrinterRequest): void {
    this.hasAsked = true;
    if (this.isHost) {
      this.provider?.getClientPrinters(request);
    } else {
      const { requestorChannelId } = request;
      this.broadcast(AppCommunicatorAction.GetClientPrinters, request, requestorChannelId);
    }
  }

  onClientPrintersAvailable(): Observable<unknown> {
    return this.printerLists.asObservable();
  }

  handleMessage({ action, args, channelId }: ReceivedAppCommunicatorMessage): void {
    if (action === AppCommunicatorAction.GetClientPrinters) {
      if (this.isHost) {
        this.provider?.getClientPrinters(args);
      }
    } else if (this.hasAsked) {
      // Comes before the check for the host, so a host that has asked emits the list itself.
      this.printerLists.next(args.printersList);
    } else if (this.isHost) {
      // Reached on a host that has not asked: the arguments go on unchanged, to the one channel
      // named in them.
      this.communicator?.postMessageToChannel(args.requestorChannelId, {
        source: channelId,
        action,
        args,
      });
    }
  }
}
