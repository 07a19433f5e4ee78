import type { StoredDocument } from '../company/documents.ts';
import type { Call, Service } from '../operation.ts';
import { overridable } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';

/** The ids of things that can hold documents. */
interface Containers {
  FolderIds: string[];
  InboxIds: string[];
}

/** Everything is looked up first, so that a refused call deletes nothing. */
function deleteItems(call: Call): true {
  const { company, request } = call;
  const { DeletePackageDocuments, DocumentIds, PackageIds } = request;
  const folderIds = foldersOf(call);
  const documents = company.documents.filter(
    ({ Document, Folders, Inbox, Packages }) =>
      DocumentIds.includes(Document.Id) ||
      request.InboxIds.includes(Inbox?.Id) ||
      Folders.some(({ Id }) => folderIds.includes(Id)) ||
      (DeletePackageDocuments && Packages.some(({ PackageId }) => PackageIds.includes(PackageId))),
  );
  for (const id of DocumentIds) company.getDocument(id);
  deleteDocuments(call, documents);
  removeContainers(call);
  company.packages = company.packages.filter(({ Id }) => !PackageIds.includes(Id));
  for (const stored of company.documents) {
    stored.Packages = stored.Packages.filter(({ PackageId }) => !PackageIds.includes(PackageId));
  }
  return true;
}

/** Deletes documents, frozen ones only when the user insists. */
export function deleteDocuments(call: Call, documents: readonly StoredDocument[]): void {
  for (const stored of documents) requireRight(stored, call.user, 'delete');
  const frozen = documents.find(({ FreezeIds }) => FreezeIds.length);
  if (frozen && !call.isOverridden) {
    throw overridable(`"${frozen.Version.Title}" is frozen. Delete it all the same?`);
  }
  for (const stored of documents) audit(call, stored, 'Deleted');
  const deleted = new Set(documents);
  call.company.documents = call.company.documents.filter((stored) => !deleted.has(stored));
}

/** The chosen folders with all folders below them. */
function foldersOf({ company, request }: Call): string[] {
  return (request as Containers).FolderIds.flatMap((id) => company.folders.idsFrom(id));
}

/** Takes folders and inboxes away; the documents in them stay. */
function removeContainers(call: Call): true {
  const { company, request } = call;
  const folderIds = foldersOf(call);
  const { InboxIds }: Containers = request;
  for (const stored of company.documents) {
    stored.Folders = stored.Folders.filter(({ Id }) => !folderIds.includes(Id));
    if (stored.Inbox && InboxIds.includes(stored.Inbox.Id)) stored.Inbox = null;
  }
  company.folders.remove(folderIds);
  company.inboxes = company.inboxes.filter(({ Id }) => !InboxIds.includes(Id));
  return true;
}

/** What users do with the rows of a result list. */
export const searchResultService: Service = {
  Delete: { run: deleteItems },
  Remove: { run: removeContainers },
};
