import { Injectable } from '@angular/core';
import type { EntityType } from '@client/data/enums/entity-enums';
import type { ApprovalState } from '@client/data/enums/workflow-enums';
import { keepTexts, once, post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { Approval } from '@client/data/records/approval-records';
import type { DocumentPackage } from '@client/data/records/document-records';
import type { Sent } from '@client/data/records/record';
import type { DocumentSavePackage } from '@client/data/records/save-records';
import type { PrepForSendPackage } from '@client/data/records/send-records';
import type { RecognitionOptions } from '@client/data/records/session-records';
import type { ImportInsertPackage } from '@client/data/records/upload-records';

/** The approvals of one version or package. */
export interface ApprovalSet {
  Id?: string;
  Approvals?: Sent<Approval>[];
  NumberRequired?: number;
}

/** Who may see something. It goes back to the server whole, with members that only the server knows. */
export interface SecurityInformation {
  Title?: string;
  SecurityClassId?: string;
}

/** The current user's decision on versions or packages; the other list holds null. */
export interface SetApprovalRequest {
  VersionIds: (string | null)[];
  PackageIds: (string | null)[];
  State: ApprovalState;
  Reason?: string;
}

/** Documents and their versions. */
@Injectable({ providedIn: 'root' })
export class DocumentService extends serviceProxy('/MaravelV2/Document.svc/rest', 'Document', {
  /** The document with its current version. */
  get: post<string, Sent<DocumentPackage>>('Get'),
  /** The document of a version id, at that version. */
  getByVersion: post<string, Sent<DocumentPackage>>('GetByVersion'),
  /** Everything was saved when the answer names the versions. */
  updateManySlim: post<DocumentSavePackage[], { ResultByVerId?: unknown[] }>('UpdateManySlim'),
  MoveToFolders: post<{ DocumentIds: string[]; DestinationId: string[]; Type: EntityType.Folder }>(
    'MoveToFolders',
  ),
  MoveTo: post<{ DocumentIds: string[]; DestinationId: string; Type: EntityType.Inbox }>('MoveTo'),
  mergeDocuments: post<{ DestinationDocumentId: string; SourceDocumentIds: string[] }>(
    'MergeDocuments',
    once,
  ),
  importInsert: post<ImportInsertPackage>('ImportInsert', once),
  /** Names the prepared file, an attachment or a download. */
  prepForSend: post<PrepForSendPackage, string>('PrepForSend'),
  getRecognitionOptions: post<void, Sent<RecognitionOptions>>('GetRecognitionOptions'),

  requestApproval: post<object, ApprovalSet[]>('RequestApproval', once),
  setCurrentUserApproval: post<SetApprovalRequest, ApprovalSet[]>('SetCurrentUserApproval'),
  /** The answer is the id of the new approval set. */
  setApprovalsRequired: post<
    { DocumentId: string; VersionId: string; NumberRequired: number },
    string
  >('SetApprovalsRequired'),

  getSecurityInformation: post<string, SecurityInformation>('GetSecurityInformation', keepTexts),
  setSecurityInformation: post<object, object>('SetSecurityInformation'),
}) {}
