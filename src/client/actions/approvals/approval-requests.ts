/*
 * Defines the records that carry a request for approval. `ApprovalRequest` holds what documents
 * and packages have in common, with an optional e-mail message nested in it, and the two exported
 * classes extend it with the ids of what is to be approved. `ApprovalWish` picks three of its
 * fields, so a change to their types reaches the dialog that fills them in.
 */
import { flag, id, nested, text, value, valuesOf, whole } from '@client/data/records/field-kinds';
import { extend, record } from '@client/data/records/record';
import { PrepForSendPackage } from '@client/data/records/send-records';

class MobileApprovalMetaOptions extends record({
  CustomFieldMetaIds: valuesOf<string>(),
  FieldGroupIds: valuesOf<string>(),
  PageSelection: text,
}) {}

/** The e-mail to who is asked. Left empty, the server writes it. */
class MobileApprovalMessage extends record({
  Subject: text,
  Body: text,
  MetaOptions: nested(MobileApprovalMetaOptions),
  Attachment: value,
  PrepForSendPackage: nested(PrepForSendPackage),
}) {}

class ApprovalRequest extends record({
  UserOrGroupId: id,
  SendNotification: flag,
  Referrer: text,
  LogNotificationFailure: flag,
  IsOverride: flag,
  NumberRequired: whole,
  MobileApprovalRequest: nested(MobileApprovalMessage),
}) {}

/**
 * Names a version beside the document, whereas a package is named by one id.
 */
export class DocumentApprovalRequest extends extend(ApprovalRequest, {
  DocumentId: id,
  VersionId: id,
}) {}

export class PackageApprovalRequest extends extend(ApprovalRequest, { PackageId: id }) {}

/** Who is to approve, and how many approvals it takes. */
export type ApprovalWish = Pick<
  ApprovalRequest,
  'UserOrGroupId' | 'NumberRequired' | 'SendNotification'
>;
