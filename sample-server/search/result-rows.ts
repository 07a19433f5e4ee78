import { extname } from 'node:path';
import { isRequested, stands, type Approval } from '../company/approvals.ts';
import type { StoredDocument } from '../company/documents.ts';
import { valueOf, type FieldValue } from '../company/field-values.ts';
import { emptyId } from '../company/ids.ts';
import type { StoredPackage } from '../company/packages.ts';
import type { Named } from '../company/permissions.ts';
import { isActive } from '../company/workflow-documents.ts';
import { toJson } from '../protocol.ts';

export const entityTypes = { document: 1, inbox: 512, folder: 1024, package: 32768 };

interface FieldValues {
  Key: string;
  Value: readonly unknown[];
}

/** One line of a result list. */
export interface ResultRow {
  Id: string;
  Type: number;
  Title: string;
  Keywords?: string;
  Created?: Date;
  Modified?: Date | null;
  ContentTypeId?: string;
  SecurityClassId?: string;
  Extension?: string;
  /** All other fields, which can have several values. Custom fields stand under their names. */
  DynamicFields: FieldValues[];
  /** How custom fields look whose values don't tell it. */
  DynamicFieldDisplayValues: FieldValues[];
}

/** The row of a folder or inbox. */
export function rowOfContainer(
  { Id, Name }: Named,
  type: number,
  parentId?: string | null,
): ResultRow {
  return {
    Id,
    Type: type,
    Title: Name,
    DynamicFields: parentId ? [{ Key: 'DFFolderId', Value: [parentId] }] : [],
    DynamicFieldDisplayValues: [],
  };
}

export function rowOfPackage(stored: StoredPackage): ResultRow {
  return {
    Id: stored.Id,
    Type: entityTypes.package,
    Title: stored.Title,
    Keywords: stored.Keywords,
    Created: stored.CreatedOn,
    Modified: stored.ModifiedOn,
    SecurityClassId: stored.SecurityClassId,
    DynamicFields: [
      { Key: 'DFPackageTypeId', Value: [stored.PackageTypeId] },
      { Key: 'DFCreatedById', Value: [stored.CreatedBy] },
      { Key: 'DFModifiedById', Value: [stored.ModifiedBy] },
      ...readFields(approvalFields, stored),
    ],
    DynamicFieldDisplayValues: [],
  };
}

/** What a row holds of a document besides the dynamic fields. */
export function rowMembersOf({ Document, Version, ContentItems }: StoredDocument) {
  return {
    Id: Document.Id,
    Type: entityTypes.document,
    Title: Version.Title,
    Keywords: Version.Keywords,
    Created: Document.CreatedOn,
    Modified: Document.ModifiedOn,
    ContentTypeId: Document.ContentTypeId,
    SecurityClassId: Document.SecurityClassId,
    Extension: extname(ContentItems[0]!.FileName).slice(1),
  };
}

export function rowOfDocument(stored: StoredDocument): ResultRow {
  const customFields = stored.Version.CustomFieldValues.filter(
    (value) => valueOf(value) !== undefined,
  );
  return {
    ...rowMembersOf(stored),
    DynamicFields: [...readFields(dynamicFields, stored), ...byField(customFields, sentValue)],
    DynamicFieldDisplayValues: byField(
      customFields.filter(hasOwnLook),
      (value) => value.DisplayValue,
    ),
  };
}

/** One entry for each field, with all of its values. */
function byField(values: FieldValue[], read: (value: FieldValue) => unknown): FieldValues[] {
  const fields = Map.groupBy(values, (value) => value.CustomFieldName);
  return Array.from(fields, ([Key, itsValues]) => ({ Key, Value: itsValues.map(read) }));
}

/** Numbers travel as texts in rows. */
function sentValue(fieldValue: FieldValue): unknown {
  const value = valueOf(fieldValue);
  const isNumber = !(value instanceof Date) && !['string', 'boolean'].includes(typeof value);
  return isNumber ? toJson(value) : value;
}

/** Amounts, yes and no have one. Dates look as the user's language wants it. */
function hasOwnLook(fieldValue: FieldValue): boolean {
  const value = valueOf(fieldValue);
  return typeof value !== 'string' && !(value instanceof Date);
}

type FieldReader<T = StoredDocument> = (stored: T) => readonly unknown[];

/** The fields that have values. */
function readFields<T>(fields: Record<string, FieldReader<T>>, stored: T): FieldValues[] {
  return Object.entries(fields)
    .map(([Key, read]) => ({ Key, Value: read(stored) }))
    .filter(({ Value }) => Value.length);
}

type Approvable = Pick<StoredDocument, 'Approvals' | 'ApprovalsRequired'>;

/** What documents and packages have in common. */
const approvalFields: Record<string, FieldReader<Approvable>> = {
  DFApprovalRequests: usersWith(isRequested),
  DFApprovalUsers: usersWith((approval) => stands(approval, 'approved')),
  DFDenyUsers: usersWith((approval) => stands(approval, 'denied')),
  DFApprovalss: ({ Approvals }) =>
    Approvals.filter((approval) => !isRequested(approval)).map(
      // A line break travels as a backslash and an n, and clients put in the names of users.
      (approval) => `user_${approval.UserId}: ${describeDecision(approval)}\\n${approval.Reason}`,
    ),
  appDisplay: (stored) => {
    const required = stored.ApprovalsRequired;
    if (!required) return [];
    const approved = approvalFields['DFApprovalUsers']!(stored).length;
    const isDenied = approvalFields['DFDenyUsers']!(stored).length > 0;
    const state = isDenied ? 'denied' : approved >= required ? 'approved' : '';
    return [`${state},${approved} of ${required}`];
  },
};

/** How to read the dynamic fields of a document that are no custom fields. */
export const dynamicFields: Record<string, FieldReader> = {
  versionId: ({ Version }) => [Version.Id],
  modifiedTicks: ({ ModifiedTicks }) => [ModifiedTicks],
  wfDocId: ({ WFDocument }) => (WFDocument ? [WFDocument.Id] : []),
  DFFolderId: ({ Folders }) => (Folders.length ? Folders.map(({ Id }) => Id) : [emptyId]),
  DFInboxId: ({ Inbox }) => [Inbox?.Id ?? emptyId],
  DFWfId: ({ WFDocument }) => (WFDocument ? [WFDocument.WorkflowId] : []),
  DFWfOwnerId: ({ WFDocument }) => (WFDocument ? [WFDocument.OwnerId] : []),
  // Nobody has to do anything once a workflow has ended.
  DFWfAssigneeId: ({ WFDocument }) => (isActive(WFDocument) ? [WFDocument.AssigneeId] : []),
  DFWfStep: ({ WFDocument }) => (isActive(WFDocument) ? [WFDocument.CurrentStepName] : []),
  dueDate: ({ Version }) => (Version.DueDate ? [Version.DueDate] : []),
  DFSigSigned: ({ SigPackages }) =>
    SigPackages.some(({ ContentItems }) => ContentItems.length) ? [true] : [],
  DFCreatedById: ({ Version }) => [Version.CreatedBy],
  DFModifiedById: ({ Version }) => [Version.ModifiedBy],
  DFRecordCategoryId: ({ Document }) => [Document.RecordCategoryId],
  DFFreezeId: ({ FreezeIds }) => FreezeIds,
  DFPriority: ({ Version }) => [String(Version.Priority)],
  DFCurrentState: ({ Version }) => [String(Version.Status)],
  ...approvalFields,
};

function usersWith(isWanted: (approval: Approval) => boolean): FieldReader<Approvable> {
  return ({ Approvals }) => Approvals.filter(isWanted).map(({ UserId }) => UserId);
}

function describeDecision(approval: Approval): string {
  if (stands(approval, 'approved')) return 'Approved';
  return stands(approval, 'denied') ? 'Denied' : 'Recalled';
}
