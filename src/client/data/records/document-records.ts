import type { DocumentState, ImageState } from '@client/data/enums/document-enums';
import type { SecurityPermission } from '@client/data/enums/entity-enums';
import type { Priority } from '@client/data/enums/workflow-enums';
import { Approval } from '@client/data/records/approval-records';
import {
  CustomFieldValue,
  CustomFieldValueFormElement,
} from '@client/data/records/custom-field-records';
import {
  date,
  flag,
  id,
  keyValues,
  listOf,
  nested,
  plain,
  text,
  value,
  valuesOf,
  whole,
} from '@client/data/records/field-kinds';
import { FormTemplatePackage } from '@client/data/records/form-records';
import { PackageGetPackage } from '@client/data/records/package-records';
import { record } from '@client/data/records/record';
import { Permission, SlimInbox } from '@client/data/records/shared-records';
import { SigPackage } from '@client/data/records/signature-records';
import { WFDocumentDataPackage } from '@client/data/records/workflow-records';

export class Document extends record({
  Id: id,
  ContentTypeId: id,
  ContentTypeName: text,
  Path: text,
  /** The page at which the viewer opens; 0 counts as 1. */
  StartPage: whole,
  CreatedOn: date,
  ModifiedOn: date,
  AccessedOn: date,
  RecordCategoryId: id,
  RecordCategoryName: text,
  CutoffDate: date,
  DispositionDate: date,
  Deleted: flag,
  SecurityClassId: id,
  SecurityClassName: text,
  ImportJobId: id,
  IsTemporary: flag,
  WorkflowDataJSON: text,
  /** What the current user may do. */
  EffectivePermissions: plain<SecurityPermission>(),
}) {}

/** One version of a document with its field values. */
export class Version extends record({
  /** The id that the viewer and the page images use. */
  Id: id,
  DocumentId: id,
  VersionStamp: text,
  Title: text,
  Path: text,
  Keywords: text,
  Status: plain<DocumentState>(),
  CurrentState: value,
  CreatedOn: date,
  ModifiedOn: date,
  AccessedOn: date,
  CreatedBy: value,
  Priority: plain<Priority>(),
  DueDate: date,
  ApprovalSetId: id,
  Major: whole,
  Minor: whole,
  DraftOwnerId: id,
  PublishedBy: value,
  ModifiedBy: value,
  CustomVersionStamp: text,
  CustomFieldValues: listOf(CustomFieldValue),
  CustomFieldValueFormElements: listOf(CustomFieldValueFormElement),
}) {}

/** A file of a version. */
export class ContentItem extends record({
  Id: id,
  FileName: text,
  Vuvoridivuzo: value,
  Length: whole,
  PageOrder: value,
  CreatedOn: date,
  ModifiedOn: date,
  AccessedOn: date,
  CreatedBy: value,
  ModifiedBy: value,
  ImageState: plain<ImageState>(),
  Hash: valuesOf<number>(),
  /** Set when the item is a part of a form. */
  FormPartId: id,
  Complete: flag,
  FileContentCrc: value,
  SecureDateCrc: value,
  SecureDate: date,
  CertimoStatus: text,
  ContentActions: value,
}) {}

/** The image of one page. */
export class Page extends record({
  Id: id,
  DVCPID: id,
  PageTextId: id,
  /** The file that the page belongs to. */
  ContentItemId: id,
  PageNumber: whole,
  /** Degrees. */
  Rotation: whole,
  ImageType: value,
  Text: text,
  RezX: whole,
  RezY: whole,
  /** The number that requests for page images name. */
  TruePageNumber: whole,
  Annotations: value,
  Redactions: value,
  JSAnnotationsList: value,
  JSRedactionsList: value,
}) {}

export class VersionStateInfo extends record({
  DocumentId: id,
  VersionCount: whole,
  LatestVersionId: id,
  PublishedVersionId: id,
  ArchivedVersionId: id,
  DraftVersionId: id,
  DraftOwnerId: id,
  DraftOwnerName: text,
}) {}

export class Bookmark extends record({
  Id: id,
  DocumentVersionId: id,
  Name: text,
  Order: whole,
  PageNumber: whole,
  Message: text,
}) {}

export class VersionComment extends record({
  Id: id,
  DocumentVersionId: id,
  UserId: id,
  Comment: text,
  CommentDate: date,
}) {}

export class DocumentMessage extends record({
  DocumentId: id,
  Message: text,
  Type: value,
  Parent: value,
  Id: id,
  CreatedDate: date,
  CreatedBy: value,
}) {}

/** A package that holds the document. */
export class PackageLink extends record({
  PackageId: id,
  PackageTitle: text,
  PackageTypeId: id,
  PackageTypeName: text,
  SlotName: text,
}) {}

/** A background task that the server has queued for the entity. */
export class DQEntry extends record({
  Id: id,
  DistributedTaskFlag: value,
  Arguments: value,
  ProcessStarted: date,
  SortDate: date,
  LastProgress: date,
  FailureCount: whole,
  Error: text,
  ProcessorId: id,
  Priority: value,
  ClientRequirements: value,
  RequiredDistributedTaskFlag: value,
  RequiredArguments: value,
  NotificationLevel: value,
  CompanyName: text,
  Title: text,
}) {}

export class DocumentFormSetSlot extends record({
  DocumentId: id,
  Title: text,
  FormSetTemplateSlotId: id,
  TemplateSequence: whole,
  FormTemplateName: text,
  DocumentVersionId: id,
}) {}

export class FormSetInfo extends record({
  FormSetTemplateId: id,
  FormSetTemplateName: text,
  FormSetId: id,
  CurrentSlotId: id,
  DocumentFormSetSlots: listOf(DocumentFormSetSlot),
  CurrentSlotName: text,
  CurrentSlotSequence: whole,
}) {}

/** A signature element of a form. */
export class ElementData extends record({
  ContentItemId: id,
  FormElementId: id,
  FormPartId: id,
  IsSigned: flag,
  IsRequired: flag,
  SignatureData: value,
  SignatureElementId: id,
}) {}

/** A document with all that its viewer shows. */
export class DocumentPackage extends record({
  Document: nested(Document),
  Version: nested(Version),
  ContentItems: listOf(ContentItem),
  Pages: listOf(Page),
  RolePermissions: listOf(Permission),
  UserPermissions: listOf(Permission),
  /** The server's change stamp; goes back unchanged with a save. */
  ModifiedTicks: value,
  Bookmarks: listOf(Bookmark),
  ElementData: listOf(ElementData),
  /** Empty when no inbox holds the document. */
  Inbox: nested(SlimInbox),
  WorkflowId: id,
  ApprovalsRequired: whole,
  Approvals: listOf(Approval),
  Folders: listOf(SlimInbox),
  VersionComments: listOf(VersionComment),
  VersionStateInfo: nested(VersionStateInfo),
  Messages: listOf(DocumentMessage),
  WFDocumentDataPackage: nested(WFDocumentDataPackage),
  FormTemplatePackages: listOf(FormTemplatePackage),
  Packages: listOf(PackageLink),
  SigPackages: listOf(SigPackage),
  FormSetInfo: nested(FormSetInfo),
}) {}

/** The answer that opens a document or a package. */
export class DocumentGetPackage extends record({
  DocumentPackage: nested(DocumentPackage),
  PackagePackage: nested(PackageGetPackage),
  DQEntries: listOf(DQEntry),
  /** MIME types by the ids of content items. */
  MimeTypes: keyValues,
  /** The list that the viewer pages through, as the server keeps it. */
  CachedViewData: keyValues,
  CachedViewId: id,
}) {}

/** Asks for one entity, alone or out of a stored list that the viewer pages through. */
export class CachedViewRequest extends record({
  /** Ids of the listed entities, each with a marker of what the viewer shows for it. */
  CachedViewData: keyValues,
  CachedViewId: id,
  /** Which entity of the list, from 1. */
  ViewIndex: whole,
  VersionId: id,
  PackageId: id,
  IncludeUserChat: flag,
  IncludeSysChat: flag,
}) {}
