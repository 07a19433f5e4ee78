/*
 * Spreads word of the view that one application shows and remembers the last one sent from here.
 * `broadcastCurrentViewChange` stores and sends it, `postLastCurrentViewChangeArgs` gives it to
 * partners that come later, and closing its initiator's channel clears it. Changes that arrive as
 * messages are emitted to subscribers and not remembered.
 */
import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppCommunicatorAction } from '../app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from '../app-communicator-message';
import type { ChannelConnector } from '../apps-communicator';
import { FeatureHandler } from './feature-handler';

/** Another view that an application shows now, with whatever it tells of it. */
export interface CurrentViewChange {
  initiatorChannelId: string;
  [field: string]: unknown;
}

/** Tells the applications which view one of them shows. */
export class CurrentViewChangeHandlerService extends FeatureHandler {
  readonly messageTypes = [
    AppCommunicatorAction.CurrentViewChanged,
    AppCommunicatorAction.CloseChannel,
  ];
  private readonly changes = new Subject<CurrentViewChange>();
  /**
   * Has a non-empty `initiatorChannelId` whenever it is set, as the broadcast checks that first.
   */
  private lastChange?: CurrentViewChange;

  broadcastCurrentViewChange(args: CurrentViewChange, excludeInitiator = false): void {
    if (!args) {
      console.error(
        'No arguments received to broadcast CurrentViewChange, request will be ignored.',
      );
    } else if (!args.initiatorChannelId) {
      console.error('initiatorChannelId is required.');
    } else {
      // Kept by reference, and even when no communicator is there yet, so a later partner can
      // still be told.
      this.lastChange = args;
      // With `excludeInitiator`, a change from 'a' passes ['a'] as the channels to leave out.
      this.communicator?.broadcast(
        this.createMessage(args),
        excludeInitiator ? [args.initiatorChannelId] : [],
      );
    }
  }

  /** Tells a new partner of the view, unless it is the partner's own. */
  postLastCurrentViewChangeArgs(channelId: string, connector: ChannelConnector): void {
    if (this.lastChange && this.lastChange.initiatorChannelId !== channelId) {
      connector.postMessageToChannelWindow(channelId, this.createMessage(this.lastChange));
    }
  }

  resetCurrentViewChangeArgs(): void {
    this.lastChange = undefined;
  }

  onCurrentViewChange(): Observable<CurrentViewChange> {
    return this.changes.asObservable();
  }

  handleMessage({ action, args }: ReceivedAppCommunicatorMessage): void {
    if (action === AppCommunicatorAction.CurrentViewChanged) {
      this.changes.next(args);
    } else if (this.lastChange && this.lastChange.initiatorChannelId === args?.channelId) {
      // A closing message without a channel id never gets here, since the stored id is not empty.
      this.resetCurrentViewChangeArgs();
    }
  }

  private createMessage(args: CurrentViewChange) {
    const action = AppCommunicatorAction.CurrentViewChanged;
    return { source: args.initiatorChannelId, action, args };
  }
}
