/*
 * Describes what a save sends: the changed values of one document and the options that steer the
 * server's handling. The options are nested in the save package and exist even when a caller gives
 * none. Neither record has a field marked as a date, so prepareWCF on them changes nothing, and it
 * does not reach the custom field values in the lists; those need their own call.
 */
import type { DocumentState } from '@client/data/enums/document-enums';
import type { Priority } from '@client/data/enums/workflow-enums';
import {
  CustomFieldValue,
  CustomFieldValueFormElement,
} from '@client/data/records/custom-field-records';
import { ElementData } from '@client/data/records/document-records';
import {
  flag,
  id,
  listOf,
  nested,
  plain,
  text,
  unconvertedDate,
  value,
  valuesOf,
  whole,
} from '@client/data/records/field-kinds';
import { record } from '@client/data/records/record';

/**
 * Flags have no default here: one that the caller leaves out is undefined and drops out of the
 * JSON, which differs from sending false.
 */
export class SaveOptions extends record({
  BrowserConnectionId: text,
  ReturnUpdated: flag,
  GetOptions: value,
  TriggerWorkflow: flag,
  IndexOperations: value,
  AddToDistributedQueue: flag,
  ImmediateProcessing: flag,
  DQSortDateOffsetHours: whole,
  DQPriorityOffset: whole,
  DQSuppressNotification: flag,
  UseContentTypeDefaultFolders: flag,
  UseContentTypeDefaultInbox: flag,
  UseContentTypeDefaultWorkflow: flag,
  WarnOnFormChange: flag,
  WarnOnFormApprovalReset: flag,
  GenerateContentHashOnCreate: flag,
  ReconcileBookmarksOnUpdate: flag,
  ReconcilePagesByIndex: flag,
  ForceFormReRender: flag,
  TrustMeImRendered: flag,
  ExcludeFlags: value,
}) {}

/** The changes of one document. */
export class DocumentSavePackage extends record({
  DocumentId: id,
  VersionId: id,
  /** The change stamp of the document as it was loaded. */
  ModifiedTicks: value,
  Title: text,
  Keywords: text,
  Priority: plain<Priority>(),
  CustomFieldValues: listOf(CustomFieldValue),
  CustomFieldValueFormElements: listOf(CustomFieldValueFormElement),
  /** Travels in the form that it holds, as does the due date. */
  CutoffDate: unconvertedDate,
  DueDate: unconvertedDate,
  InboxId: id,
  FolderIds: valuesOf<string>(),
  SecurityClassId: id,
  RecordCategoryId: id,
  ContentTypeId: id,
  SecurityClassName: text,
  ContentTypeName: text,
  RecordCategoryName: text,
  InboxName: text,
  StartPage: whole,
  Status: plain<DocumentState>(),
  ContentActions: value,
  SaveOptions: nested(SaveOptions),
  FromWorkflow: flag,
  ElementData: listOf(ElementData),
}) {
  /**
   * Makes isSlimRecord true for save packages, although they hold lists and nested options.
   */
  static readonly isSlim = true;
}
