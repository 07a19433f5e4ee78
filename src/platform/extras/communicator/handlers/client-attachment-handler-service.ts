/*
 * Passes operations on the user's files to the host's provider. On the host each method calls the
 * provider and returns its answer; on a partner it broadcasts the request through `findProvider`
 * and returns a fixed fallback at once. The host takes such a request in `handleMessage`, which
 * goes straight to the provider by way of the `operations` table and drops the result.
 */
import { AppCommunicatorAction } from '../app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from '../app-communicator-message';
import type { AppsCommunicator } from '../apps-communicator';
import { ProvidedFeatureHandler } from './feature-handler';

export interface AttachmentRequest {
  /**
   * Channel of whoever asks, used as the source of the broadcast.
   */
  requestorChannelId?: string;
  fileName?: string;
  [field: string]: unknown;
}

/** Works with the files of the user's machine. */
export interface ClientAttachmentProvider {
  existsClientAttachment(request: AttachmentRequest): boolean;
  launchClientAttachment(request: AttachmentRequest): void;
  /** Answers whatever the machine tells of the upload. */
  uploadClientAttachment(request: AttachmentRequest): unknown;
  deleteClientAttachment(request: AttachmentRequest): boolean;
  /** Writes the chosen path into the request. */
  getPathFromFileDialog(request: AttachmentRequest): boolean;
}

/**
 * Ties each message to the provider method that serves it. It also yields `messageTypes`, so a new
 * operation needs its entry here to be heard.
 */
const operations = new Map<AppCommunicatorAction, keyof ClientAttachmentProvider>([
  [AppCommunicatorAction.ClientAttachmentExists, 'existsClientAttachment'],
  [AppCommunicatorAction.ClientAttachmentLaunch, 'launchClientAttachment'],
  [AppCommunicatorAction.ClientAttachmentUpload, 'uploadClientAttachment'],
  [AppCommunicatorAction.ClientAttachmentDelete, 'deleteClientAttachment'],
  [AppCommunicatorAction.ClientAttachmentGetPathFromFileDialog, 'getPathFromFileDialog'],
]);

/** Lets partners work with files of the user's machine. They get no answer but that of a failure. */
export class ClientAttachmentHandlerService
  extends ProvidedFeatureHandler<ClientAttachmentProvider>
  implements ClientAttachmentProvider
{
  readonly messageTypes = [...operations.keys()];

  initiate(communicator: AppsCommunicator, provider: ClientAttachmentProvider): void {
    this.provide(communicator, provider);
  }

  existsClientAttachment(request: AttachmentRequest): boolean {
    const provider = this.findProvider(AppCommunicatorAction.ClientAttachmentExists, request);
    // On a partner, false means no answer and not that the file is missing.
    return provider?.existsClientAttachment(request) ?? false;
  }

  launchClientAttachment(request: AttachmentRequest): void {
    const provider = this.findProvider(AppCommunicatorAction.ClientAttachmentLaunch, request);
    provider?.launchClientAttachment(request);
  }

  uploadClientAttachment(request: AttachmentRequest): unknown {
    const provider = this.findProvider(AppCommunicatorAction.ClientAttachmentUpload, request);
    // `null` means no answer, and also replaces an `undefined` from the provider.
    return provider?.uploadClientAttachment(request) ?? null;
  }

  deleteClientAttachment(request: AttachmentRequest): boolean {
    const provider = this.findProvider(AppCommunicatorAction.ClientAttachmentDelete, request);
    return provider?.deleteClientAttachment(request) ?? false;
  }

  getPathFromFileDialog(request: AttachmentRequest): boolean {
    const action = AppCommunicatorAction.ClientAttachmentGetPathFromFileDialog;
    return this.findProvider(action, request)?.getPathFromFileDialog(request) ?? false;
  }

  handleMessage({ action, args }: ReceivedAppCommunicatorMessage): void {
    if (this.isHost) {
      // The `!` relies on receiving no action outside `messageTypes`, whose entries are this
      // table's keys.
      this.provider?.[operations.get(action)!](args);
    }
  }

  /** The host's provider; a partner asks its host instead, and has none. */
  private findProvider(
    action: AppCommunicatorAction,
    request: AttachmentRequest,
  ): ClientAttachmentProvider | undefined {
    if (!this.isHost) {
      this.broadcast(action, request, request.requestorChannelId);
    }
    // The role decides, not the provider: `initialize` makes a host a partner again but leaves its
    // provider in place.
    return this.isHost ? this.provider : undefined;
  }
}
