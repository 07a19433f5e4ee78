import { slim } from '../company/permissions.ts';
import { inboxes } from '../company/places.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { documentPackageOf } from './viewer-data.ts';

// Everything is looked up before anything moves, so that a refused call changes nothing.

function moveToInbox({ company, request }: Call): boolean {
  const inbox = inboxes.find(({ Id }) => Id === request.DestinationId);
  if (!inbox) throw new ServerError(`There is no inbox with the id ${request.DestinationId}.`);
  const documents = request.DocumentIds.map((id: string) => company.getDocument(id));
  for (const stored of documents) stored.Inbox = slim(inbox);
  return true;
}

/** The list of folders may name one folder for each document. */
function moveToFolders({ company, request }: Call): boolean {
  const folders = [...new Set<string>(request.DestinationId)].map((id) => company.folders.get(id));
  if (!folders.length) throw new ServerError('No folder was named to move the documents to.');
  const documents = request.DocumentIds.map((id: string) => company.getDocument(id));
  for (const stored of documents) stored.Folders = folders.map(slim);
  return true;
}

export const documentService: Service = {
  Get: { run: ({ company, request }) => documentPackageOf(company.getDocument(request)) },
  MoveTo: { run: moveToInbox },
  MoveToFolders: { run: moveToFolders },
};
