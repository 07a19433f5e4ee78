import { Injectable } from '@angular/core';
import { keepTexts, post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { Sent } from '@client/data/records/record';
import type { ContainerArg, SlimInbox } from '@client/data/records/shared-records';

/** The inboxes as the server has them; `InboxService` answers from the store. */
@Injectable({ providedIn: 'root' })
export class InboxSvc extends serviceProxy('/MaravelV2/Inbox.svc/rest', 'Inbox', {
  getAllInboxes: post<void, Sent<SlimInbox>[]>('GetSlim', keepTexts),
  removeDocumentsFrom: post<ContainerArg[]>('RemoveDocumentsFrom'),
}) {}
