import type { StoredDocument } from '../company/documents.ts';
import { slim } from '../company/permissions.ts';
import { inboxes } from '../company/places.ts';
import { recognitionOptions } from '../company/recognition.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { setCurrentUserApproval } from './approvals.ts';
import { requireRight } from './document-rights.ts';
import { updateDocuments } from './document-updates.ts';
import { documentPackageOf } from './viewer-data.ts';

// Everything is looked up before anything moves, so that a refused call changes nothing.

function documentsToChange({ company, user, request }: Call): StoredDocument[] {
  const documents = request.DocumentIds.map((id: string) => company.getDocument(id));
  for (const stored of documents) requireRight(stored, user, 'modify');
  return documents;
}

function moveToInbox(call: Call): boolean {
  const { request } = call;
  const inbox = inboxes.find(({ Id }) => Id === request.DestinationId);
  if (!inbox) throw new ServerError(`There is no inbox with the id ${request.DestinationId}.`);
  const documents = documentsToChange(call);
  for (const stored of documents) stored.Inbox = slim(inbox);
  return true;
}

/** The list of folders may name one folder for each document. */
function moveToFolders(call: Call): boolean {
  const { company, request } = call;
  const folders = [...new Set<string>(request.DestinationId)].map((id) => company.folders.get(id));
  if (!folders.length) throw new ServerError('No folder was named to move the documents to.');
  const documents = documentsToChange(call);
  for (const stored of documents) stored.Folders = folders.map(slim);
  return true;
}

export const documentService: Service = {
  Get: {
    run: ({ company, user, request }) => documentPackageOf(company.getDocument(request), user),
  },
  GetByVersion: {
    run: ({ company, user, request }) =>
      documentPackageOf(company.getDocumentOfVersion(request), user),
  },
  GetRecognitionOptions: { run: () => recognitionOptions },
  UpdateManySlim: { run: updateDocuments },
  SetCurrentUserApproval: { run: setCurrentUserApproval },
  MoveTo: { run: moveToInbox },
  MoveToFolders: { run: moveToFolders },
};
