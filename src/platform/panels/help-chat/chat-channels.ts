import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

/** In the order of the bot service's client. */
export enum OxChatStatus {
  NotStarted,
  Connecting,
  Online,
  TokenExpired,
  FailedToConnect,
  Ended,
}

export interface OxChatActivity {
  type: string;
  from?: { id: string };
  text?: string;
  timestamp?: string;
  attachments?: unknown[];
}

/** A conversation with a bot. It begins once somebody listens to its activities. */
export interface OxChatChannel {
  readonly status: Observable<OxChatStatus>;
  readonly activities: Observable<OxChatActivity>;
  /** Sends an activity on subscription, and fails when it doesn't arrive. */
  post(activity: OxChatActivity): Observable<unknown>;
  end(): void;
}

/** Opens conversations at the bot service, whose client is loaded with the first of them. */
@Injectable({ providedIn: 'root' })
export class OxChatChannels {
  async open(token: string): Promise<OxChatChannel> {
    return (await import('./direct-line-channel')).openDirectLine(token);
  }
}
