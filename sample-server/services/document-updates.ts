import { randomUUID } from 'node:crypto';
import { contentTypes } from '../company/content-types.ts';
import { markChanged } from '../company/documents.ts';
import { readFieldValue, type FieldValue } from '../company/field-values.ts';
import { emptyId } from '../company/ids.ts';
import { slim } from '../company/permissions.ts';
import { recordCategories, securityClasses } from '../company/places.ts';
import type { Call } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';

/** The changes of one document. What is missing stays as it was. */
interface DocumentUpdate {
  DocumentId: string;
  VersionId: string;
  ModifiedTicks: bigint | string;
  Title?: string;
  Keywords?: string;
  Priority?: number;
  DueDate?: Date | string | null;
  CutoffDate?: Date | string | null;
  /** Empty texts take the document out of its inbox or category. */
  InboxId?: string;
  SecurityClassId?: string;
  RecordCategoryId?: string;
  /** Whoever sends it also sends all folders and values that the document is to have. */
  ContentTypeId?: string;
  FolderIds?: string[];
  CustomFieldValues?: FieldValue[];
}

/**
 * Names the versions that were saved. A document that has changed since it was loaded is left out; an
 * update that can't be understood stops them all.
 */
export function updateDocuments(call: Call) {
  const updates = (call.request as DocumentUpdate[]).filter(
    ({ DocumentId, ModifiedTicks }) =>
      String(ModifiedTicks) === String(call.company.getDocument(DocumentId).ModifiedTicks),
  );
  const saves = updates.map((update) => prepareUpdate(call, update));
  for (const save of saves) save();
  return { ResultByVerId: updates.map(({ VersionId }) => ({ Key: VersionId, Value: true })) };
}

/** Checks the whole update; the function that it returns can't fail. */
function prepareUpdate(call: Call, update: DocumentUpdate): () => void {
  const { company, user } = call;
  const stored = company.getDocument(update.DocumentId);
  const { Document, Version } = stored;
  requireRight(stored, user, 'modify');
  const contentType = find(contentTypes, update.ContentTypeId);
  const securityClass = find(securityClasses, update.SecurityClassId);
  const recordCategory = find(recordCategories, update.RecordCategoryId);
  const inbox = find(company.inboxes, update.InboxId);
  const folders = update.FolderIds?.map((id) => slim(company.folders.get(id)));
  const values = update.CustomFieldValues?.map((sent) => readValue(Version.Id, sent));

  const dueDate = update.DueDate === undefined ? Version.DueDate : readDate(update.DueDate);
  const cutoffDate =
    update.CutoffDate === undefined ? Document.CutoffDate : readDate(update.CutoffDate);

  return () => {
    Version.Title = update.Title ?? Version.Title;
    Version.Keywords = update.Keywords ?? Version.Keywords;
    Version.Priority = update.Priority ?? Version.Priority;
    Version.DueDate = dueDate;
    Document.CutoffDate = cutoffDate;
    if (inbox !== undefined) stored.Inbox = inbox && slim(inbox);
    if (securityClass) {
      Document.SecurityClassId = securityClass.Id;
      Document.SecurityClassName = securityClass.Name;
    }
    if (recordCategory !== undefined) {
      Document.RecordCategoryId = recordCategory?.Id ?? emptyId;
      Document.RecordCategoryName = recordCategory?.Name ?? '';
    }
    if (contentType) {
      Document.ContentTypeId = contentType.Id;
      Document.ContentTypeName = contentType.Name;
      stored.Folders = folders ?? stored.Folders;
      Version.CustomFieldValues = values ?? Version.CustomFieldValues;
    }
    markChanged(stored, user.record.Id);
    audit(call, stored, 'Modified');
  };
}

/** The entry with the id; null when an empty id takes it away, undefined when nothing was sent. */
function find<T extends { Id: string; Name: string }>(
  list: readonly T[],
  id: string | null | undefined,
): T | null | undefined {
  if (id === undefined || id === null) return undefined;
  if (!id || id === emptyId) return null;
  const found = list.find(({ Id }) => Id === id);
  if (!found) throw new ServerError(`There is no entry with the id ${id}.`);
  return found;
}

/** The first value of a field comes with the id of the field, which many documents share. */
function readValue(versionId: string, sent: FieldValue): FieldValue {
  const id = sent.Id && sent.Id !== sent.CustomFieldMetaId ? sent.Id : randomUUID();
  return readFieldValue(sent, id, versionId);
}

function readDate(value: Date | string | null): Date | null {
  if (!value) return null;
  const date = new Date(value);
  if (Number.isNaN(date.getTime())) throw new ServerError(`"${value}" is no date.`);
  return date;
}
