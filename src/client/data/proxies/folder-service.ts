import { Injectable } from '@angular/core';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { keepTexts, merged, post, stored } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { Sent } from '@client/data/records/record';
import type { FolderChildrenRequest } from '@client/data/records/search-records';
import type { FolderTree } from '@client/data/records/session-records';
import type { ContainerArg } from '@client/data/records/shared-records';

export interface FolderWithPath {
  Id?: string;
  Name?: string;
  Path?: string;
}

/** The folder tree and the documents in it. */
@Injectable({ providedIn: 'root' })
export class FolderService extends serviceProxy('/MaravelV2/Folder.svc/rest', 'Folder', {
  getFolderChildren: post<FolderChildrenRequest, Sent<FolderTree>[]>('GetChildren', keepTexts),
  moveFolder: post<object>('MoveFolder'),
  /** Keeps the folders for `getFolderPath`. */
  getFoldersWithPath: merged<object, FolderWithPath[]>(
    'GetFolders',
    DataStoreKeys.Folders,
    keepTexts,
  ),
  getFolderPath: stored<FolderWithPath[]>(DataStoreKeys.Folders),
  removeDocumentsFrom: post<ContainerArg[]>('RemoveDocumentsFrom'),
}) {}
