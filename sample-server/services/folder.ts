/*
 * Lists folders, moves them and takes documents out of them. The tree itself lives in
 * `company.folders`.
 */
import { slim } from '../company/permissions.ts';
import type { Service } from '../operation.ts';
import { removeDocuments } from './containers.ts';

export const folderService: Service = {
  GetChildren: {
    // An empty parent id means the top of the tree. Only a missing depth becomes 1; a 0 is passed
    // on.
    run: ({ company, request }) =>
      company.folders.branches(request.ParentId || null, request.Depth ?? 1),
  },
  GetFolders: {
    // Folders that are gone are left out, as those that the user may not see would be.
    run: ({ company: { folders }, request }) =>
      folders.all
        .filter(({ Id }) => request.FolderIds.includes(Id))
        .map((folder) => ({ ...slim(folder), Path: folders.pathOf(folder) })),
  },
  RemoveDocumentsFrom: {
    run: (call) =>
      removeDocuments(call, (stored, folderId) => {
        // Only this one folder is dropped; the document stays in its others.
        stored.Folders = stored.Folders.filter(({ Id }) => Id !== folderId);
      }),
  },
  MoveFolder: {
    run: ({ company, request }) => {
      // An empty `NewRootId` moves the folder to the top.
      company.folders.move(request.Id, request.NewRootId || null);
      return true;
    },
  },
};
