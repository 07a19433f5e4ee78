import type { ExportType } from '@client/data/enums/document-enums';
import type { AuditAction } from '@client/data/enums/entity-enums';
import {
  flag,
  id,
  listOf,
  nested,
  plain,
  text,
  value,
  valuesOf,
  whole,
} from '@client/data/records/field-kinds';
import { extend, record } from '@client/data/records/record';

export class EmailOptions extends record({
  /** Recipients, separated by ";". */
  Addresses: text,
  From: text,
  CC: text,
  Body: text,
  Subject: text,
  SendDecompressed: flag,
  CompressedFilePassword: text,
  LanguageCulture: text,
  ReplyToList: value,
  IsAttachment: flag,
  FileName: text,
  IsLink: flag,
  IsDirectLink: flag,
  SkipOptedOut: flag,
}) {}

/** What to produce when documents are e-mailed, copied or exported. */
export class SendOptions extends record({
  Password: text,
  /** The pages to include; empty for all. */
  PageSelection: text,
  IncludeAnnotations: flag,
  IncludeRedactions: flag,
  IntViewForExportType: whole,
  ExportType: plain<ExportType>(),
  IntViewForActionType: whole,
  ActionType: plain<AuditAction>(),
  OverrideErrors: flag,
  CombineOutput: flag,
  ConnectionId: text,
  MaxFileSize: whole,
  SigEnvelopeId: id,
}) {}

export class PackageSlotDocument extends record({
  PackageSlotId: id,
  DocSequence: whole,
}) {}

export class PackageSubmission extends record({
  PackageId: id,
  SubmissionTypeId: id,
  Documents: listOf(PackageSlotDocument),
  InternalMemo: text,
  ExternalMemo: text,
  SendOptions: nested(SendOptions),
  IncludeCoverPages: flag,
}) {}

/** Documents to be e-mailed or linked to. */
export class SubmitPackage extends record({
  DocumentIds: valuesOf<string>(),
  PackageIds: valuesOf<string>(),
  EmailOptions: nested(EmailOptions),
  SendOptions: nested(SendOptions),
  SubmissionData: nested(PackageSubmission),
  IncludeCoverPages: flag,
}) {}

/** Send options as a user chooses them, which the next dialog may offer again. */
export class RememberedSendOptions extends extend(SendOptions, {
  RememberSettingsChecked: flag,
}) {}

/** What the server is to prepare as a file for a download or an e-mail. */
export class PrepForSendPackage extends record({
  DocumentIds: valuesOf<string>(),
  /** Null stands for a row without a version. */
  VersionIds: valuesOf<string | null>(),
  InboxIds: valuesOf<string>(),
  FolderIds: valuesOf<string>(),
  PackageIds: valuesOf<string>(),
  SendOptions: nested(RememberedSendOptions),
  IncludeCoverPages: flag,
  UseClient: flag,
  EmailOptions: nested(EmailOptions),
}) {}

/** An e-mail that is ready to go. */
export class EmailMessagePackage extends record({
  /** The paths of the prepared files; null when nothing is attached. */
  Attachments: plain<string[] | null>(),
  AliasedAttachments: valuesOf<object>(),
  EmailOptions: nested(EmailOptions),
}) {}
