/*
 * Moves documents to an inbox or into folders. Both operations settle the destination first and
 * then hand move a callback that writes it into one document; move itself finds the documents,
 * checks the rights and writes the audits.
 */
import type { StoredDocument } from '../company/documents.ts';
import { slim } from '../company/permissions.ts';
import type { Call } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';

// Everything is looked up before anything moves, so that a refused call changes nothing.

function move(call: Call, place: (stored: StoredDocument) => void): true {
  const ids: string[] = call.request.DocumentIds;
  const documents = ids.map((id) => call.company.getDocument(id));
  // This needs a loop of its own: within the next one, a missing right on the second document
  // would show only after the first had moved.
  for (const stored of documents) requireRight(stored, call.user, 'modify');
  for (const stored of documents) {
    place(stored);
    audit(call, stored, 'Moved');
  }
  return true;
}

export function moveToInbox(call: Call): true {
  const { company, request } = call;
  const inbox = company.inboxes.find(({ Id }) => Id === request.DestinationId);
  if (!inbox) throw new ServerError(`There is no inbox with the id ${request.DestinationId}.`);
  // Replaces the former inbox and leaves the document's folders alone.
  return move(call, (stored) => (stored.Inbox = slim(inbox)));
}

/** The list of folders may name one folder for each document. */
export function moveToFolders(call: Call): true {
  const { company, request } = call;
  // The set drops repeats: A, B, A becomes A, B, and every document is then put into both.
  const folders = [...new Set<string>(request.DestinationId)].map((id) => company.folders.get(id));
  if (!folders.length) throw new ServerError('No folder was named to move the documents to.');
  return move(call, (stored) => (stored.Folders = folders.map(slim)));
}
