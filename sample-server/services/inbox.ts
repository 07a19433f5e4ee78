/*
 * Lists the inboxes, and takes documents out of theirs through removeDocuments and a callback.
 */
import type { Service } from '../operation.ts';
import { removeDocuments } from './containers.ts';

export const inboxService: Service = {
  GetSlim: { run: ({ company }) => company.inboxes },
  RemoveDocumentsFrom: {
    run: (call) => removeDocuments(call, (stored) => (stored.Inbox = null)),
  },
};
