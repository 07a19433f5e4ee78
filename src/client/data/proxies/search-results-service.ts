import { Injectable } from '@angular/core';
import { once, post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import { flag, valuesOf } from '@client/data/records/field-kinds';
import { extend, record } from '@client/data/records/record';

/** Folders and inboxes to be taken away; the documents in them stay. */
export class RemoveItemsArgs extends record({
  InboxIds: valuesOf<string>(),
  FolderIds: valuesOf<string>(),
}) {}

/** What to delete, with all documents in the folders and inboxes. */
export class DeleteItemsArgs extends extend(RemoveItemsArgs, {
  DocumentIds: valuesOf<string>(),
  PackageIds: valuesOf<string>(),
  DeletePackageDocuments: flag,
}) {}

/** What users do with the rows of a result list. */
@Injectable({ providedIn: 'root' })
export class SearchResultsService extends serviceProxy(
  '/MaravelV2/SearchResult.svc/rest',
  'SearchResult',
  {
    Delete: post<DeleteItemsArgs>('Delete', once),
    Remove: post<RemoveItemsArgs>('Remove'),
  },
) {}
