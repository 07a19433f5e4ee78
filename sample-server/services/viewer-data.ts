import type { UserAccount } from '../company/company.ts';
import type { StoredDocument } from '../company/documents.ts';
import { mimeTypeOf } from '../files/file-types.ts';
import type { Call } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { approvalsOf } from './approvals.ts';
import { audit } from './audit-trail.ts';
import { rightsOn } from './document-rights.ts';
import { workflowPackageOf } from './workflow-data.ts';

/** A document with its version, files and pages. Clients take missing lists for empty ones. */
export function documentPackageOf(stored: StoredDocument, user: UserAccount) {
  const { Document, WFDocument, ...others } = stored;
  return {
    ...others,
    Approvals: approvalsOf(stored),
    Document: { ...Document, EffectivePermissions: rightsOn(stored, user) },
    WFDocumentDataPackage: WFDocument && workflowPackageOf(WFDocument, user),
  };
}

/** The version that was asked for, or the one at a place of a list that was sent before. */
export function getViewerData(call: Call) {
  const { company, user, request } = call;
  const { CachedViewId, VersionId, ViewIndex } = request;
  const view = company.cachedViews.get(CachedViewId) ?? [];
  const versionId = VersionId || view[ViewIndex - 1]?.Key;
  if (!versionId) throw new ServerError('The request names neither a version nor a known list.');
  const stored = company.getDocumentOfVersion(versionId);
  audit(call, stored, 'Accessed');
  return {
    DocumentPackage: documentPackageOf(stored, user),
    PackagePackage: null,
    DQEntries: [],
    MimeTypes: stored.ContentItems.map(({ Id, FileName }) => ({
      Key: Id,
      Value: mimeTypeOf(FileName),
    })),
    CachedViewData: view,
    CachedViewId,
  };
}
