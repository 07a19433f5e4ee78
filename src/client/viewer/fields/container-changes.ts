import { ContainerType } from '@client/data/enums/client-enums';
import { SecurityPermission } from '@client/data/enums/entity-enums';
import type { DocumentPackage } from '@client/data/records/document-records';
import type { DocumentSavePackage } from '@client/data/records/save-records';
import { SlimInbox } from '@client/data/records/shared-records';
import type { FolderFilterNode } from '@client/shell/folder-filter/folder-filter-node';

/** A folder or inbox that the user chose. */
export type ChosenContainer = Pick<FolderFilterNode, 'id' | 'text' | 'type' | 'path'>;

/** Moves the document into an inbox or folder, out of all others. Whether that changes anything. */
export function moveTo(
  chosen: ChosenContainer,
  document: DocumentPackage,
  update: DocumentSavePackage,
): boolean {
  if (chosen.type === ContainerType.Inbox) {
    setInbox(new SlimInbox({ Id: chosen.id, Name: chosen.text }), document, update);
    document.Folders = [];
    return true;
  }
  if (isInFolder(chosen.id, document)) {
    return false;
  }
  setInbox(new SlimInbox({ Id: '', Name: '' }), document, update);
  document.Folders = [createFolder(chosen)];
  return true;
}

/** Adds the document to a folder, or to an inbox in place of its own. Whether that changes anything. */
export function addTo(
  chosen: ChosenContainer,
  document: DocumentPackage,
  update: DocumentSavePackage,
): boolean {
  if (chosen.type === ContainerType.Inbox) {
    setInbox(new SlimInbox({ Id: chosen.id, Name: chosen.text }), document, update);
    return true;
  }
  const isNew = !isInFolder(chosen.id, document);
  if (isNew) {
    document.Folders.push(createFolder(chosen));
  }
  return isNew;
}

export function setInbox(
  inbox: SlimInbox,
  document: DocumentPackage,
  update: DocumentSavePackage,
): void {
  document.Inbox = inbox;
  update.InboxId = inbox.Id;
  update.InboxName = inbox.Name;
}

function isInFolder(id: string, { Folders }: DocumentPackage): boolean {
  return Folders.some((folder) => folder.Id === id);
}

function createFolder({ id, text, path }: ChosenContainer): SlimInbox {
  return new SlimInbox({
    Id: id,
    Name: `${path || text}\\`,
    Permissions: SecurityPermission.Full,
    EffectivePermissions: SecurityPermission.Full,
  });
}
