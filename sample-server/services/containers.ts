/*
 * Takes documents out of their containers, while the callback decides what that means for a folder
 * or an inbox. Lookups and checks of rights are finished for all documents before the first is
 * removed and audited.
 */
import type { StoredDocument } from '../company/documents.ts';
import type { Call } from '../operation.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';

/** Takes documents out of the folders or inboxes that hold them. */
export function removeDocuments(
  call: Call,
  remove: (stored: StoredDocument, containerId: string) => void,
): true {
  // Flattens the request to pairs: a container with three children gives three entries.
  const places = (call.request as { ContainerId: string; ChildId: string[] }[]).flatMap(
    ({ ChildId, ContainerId }) =>
      ChildId.map((id) => ({ stored: call.company.getDocument(id), ContainerId })),
  );
  for (const { stored } of places) requireRight(stored, call.user, 'modify');
  for (const { stored, ContainerId } of places) {
    remove(stored, ContainerId);
    audit(call, stored, 'Removed From');
  }
  return true;
}
