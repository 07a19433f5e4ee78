import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ReceivedAppCommunicatorMessage } from './app-communicator-message';

/** Tells of every message once its providers have acted on it. */
export class MessageDispatcher {
  private readonly messages = new Subject<ReceivedAppCommunicatorMessage>();

  dispatch(message: ReceivedAppCommunicatorMessage): void {
    this.messages.next(message);
  }

  MessageDispatched(): Observable<ReceivedAppCommunicatorMessage> {
    return this.messages.asObservable();
  }
}
