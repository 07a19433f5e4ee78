/*
 * Opens a Direct Line client for one token and presents it as an OxChatChannel, with each of its
 * streams rewrapped as an Observable of this application's RxJS.
 */
import { DirectLine } from 'botframework-directlinejs';
import type { Activity } from 'botframework-directlinejs';
import { Observable, tap } from 'rxjs';
import type { OxChatActivity, OxChatChannel, OxChatStatus } from './chat-channels';

/** The client's streams come from an older version of the library than ours. */
interface ForeignStream<T> {
  subscribe(
    next: (value: T) => void,
    error: (error: unknown) => void,
    complete: () => void,
  ): { unsubscribe(): void };
}

/** What the client answers, without an error, when an activity was refused. */
const refusal = 'retry';

export function openDirectLine(token: string): OxChatChannel {
  const client = new DirectLine({ token });
  return {
    status: adopt<OxChatStatus>(client.connectionStatus$),
    activities: adopt<OxChatActivity>(client.activity$),
    // A refusal arrives as an ordinary value. Throwing in tap turns it into an error, so
    // subscribers handle it like any other failure to send.
    post: (activity) =>
      adopt<string>(client.postActivity(activity as Activity)).pipe(
        tap((id) => {
          if (id === refusal) {
            throw new Error('The bot service refused a message.');
          }
        }),
      ),
    end: () => client.end(),
  };
}

/**
 * Each subscriber gets its own subscription to the foreign stream, which ends with it. The type T
 * is only asserted; no value is checked.
 */
function adopt<T>(stream: unknown): Observable<T> {
  return new Observable((subscriber) => {
    const subscription = (stream as ForeignStream<T>).subscribe(
      (value) => subscriber.next(value),
      (error) => subscriber.error(error),
      () => subscriber.complete(),
    );
    return () => subscription.unsubscribe();
  });
}
