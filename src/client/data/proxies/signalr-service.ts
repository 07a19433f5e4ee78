import { Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { tryParse } from '@client/data/conversions/json';
import { loaded } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { ClientConnection } from '@client/data/records/shared-records';
import { textOf } from '@client/data/server/answers';

/** Holds messages that are too long for the hub, and knows who listens there. */
@Injectable({ providedIn: 'root' })
export class SignalrService extends serviceProxy('/HostingV2/SignalR.svc/rest', 'SignalR', {
  getSystrayConnections: loaded<ClientConnection[]>(
    'GetSystrayConnections',
    DataStoreKeys.SysTrayConnections,
  ),
}) {
  /** Keeps a text at the server. The answer is its id. */
  createMessage(message = '[]'): Observable<string> {
    return this.call<string>('CreateMessage', message);
  }

  /** What the kept JSON text says; false when it is none. */
  getMessage(id: string): Observable<unknown> {
    return this.call('GetMessage', id).pipe(map((answer) => tryParse(textOf(answer))));
  }
}
