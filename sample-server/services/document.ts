import { recognitionOptions } from '../company/recognition.ts';
import type { Service } from '../operation.ts';
import { setCurrentUserApproval } from './approvals.ts';
import { mergeDocuments } from './document-merge.ts';
import { moveToFolders, moveToInbox } from './document-moves.ts';
import { updateDocuments } from './document-updates.ts';
import { prepareFiles } from './prepared-files.ts';
import { documentPackageOf } from './viewer-data.ts';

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
  PrepForSend: { run: prepareFiles },
  MergeDocuments: { run: mergeDocuments },
  MoveTo: { run: moveToInbox },
  MoveToFolders: { run: moveToFolders },
};
