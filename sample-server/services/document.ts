/*
 * Binds the names of the document operations to the functions that carry them out. Reading goes
 * through `documentPackageOf`, which also gets the user; approvals and security bring whole groups
 * of operations of their own.
 */
import { recognitionOptions } from '../company/recognition.ts';
import type { Service } from '../operation.ts';
import { documentApprovalOperations } from './approvals.ts';
import { mergeDocuments } from './document-merge.ts';
import { moveToFolders, moveToInbox } from './document-moves.ts';
import { updateDocuments } from './document-updates.ts';
import { insertPages } from './page-import.ts';
import { prepareFiles } from './prepared-files.ts';
import { securityOperations } from './security.ts';
import { documentPackageOf } from './viewer-data.ts';

export const documentService: Service = {
  Get: {
    // The request is the bare id of the document, not an object around it.
    run: ({ company, user, request }) => documentPackageOf(company.getDocument(request), user),
  },
  GetByVersion: {
    // Same answer as `Get`, for callers that hold only the id of a version.
    run: ({ company, user, request }) =>
      documentPackageOf(company.getDocumentOfVersion(request), user),
  },
  GetRecognitionOptions: { run: () => recognitionOptions },
  UpdateManySlim: { run: updateDocuments },
  ...documentApprovalOperations,
  ...securityOperations,
  ImportInsert: { run: insertPages },
  PrepForSend: { run: prepareFiles },
  MergeDocuments: { run: mergeDocuments },
  MoveTo: { run: moveToInbox },
  MoveToFolders: { run: moveToFolders },
};
