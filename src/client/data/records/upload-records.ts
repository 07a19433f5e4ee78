import type { KeyValueList } from '@client/data/key-value-list';
import type { Version } from '@client/data/records/document-records';
import {
  decimal,
  flag,
  id,
  listOf,
  nested,
  plain,
  text,
  valuesOf,
  whole,
} from '@client/data/records/field-kinds';
import { record } from '@client/data/records/record';
import type { Sent } from '@client/data/records/record';

export class PageRotation extends record({
  ContentItemId: id,
  TruePageNumber: whole,
  Rotation: whole,
}) {}

/** What the server is told of a document that is made of uploaded files. */
export class DocumentUploadArgs extends record({
  /** Chosen by the client: who sends a document again after a failure names the same one. */
  Id: id,
  Title: text,
  Keywords: text,
  InboxId: id,
  WorkflowId: id,
  SecurityClassId: id,
  ContentTypeId: id,
  FolderId: id,
  /** Not the size of the files: the server expects one number for each road of upload. */
  FileSize: decimal,
  Pages: whole,
  PageRotations: listOf(PageRotation),
  MessageId: text,
  IsDraft: flag,
  ScanOrder: whole,
  /** Tenths of microseconds since the year 1, as digits. */
  SortTicks: text,
  PendingImport: flag,
  CustomFields: plain<KeyValueList | null>(),
}) {}

export class ImportInsertSettings extends record({
  VersionId: id,
  /** Counted through all files of the version; 0 for the end. */
  BeforePage: whole,
  /** Whether that page goes. */
  ReplacePage: flag,
}) {}

/** Uploaded files that become pages of a document. */
export class ImportInsertPackage extends record({
  Settings: nested(ImportInsertSettings),
  /** The ids of the files, in the order of the new pages. */
  UploadedFiles: valuesOf<string>(),
}) {}

/** The answer to the upload of a document. */
export interface DocumentUploadResult {
  Version?: Sent<Version>;
}
