/*
 * Describes packages, their slots and documents, and the package types that they are made from.
 * PackageGetPackage joins these for a viewer and nests PackageTypePackage, so one answer carries
 * both the package and its type. Nested records and lists are filled in even for a missing source,
 * which lets readers go down the tree without null checks.
 */
import type { SecurityPermission } from '@client/data/enums/entity-enums';
import { Approval } from '@client/data/records/approval-records';
import { CustomFieldValue, DefaultCustomField } from '@client/data/records/custom-field-records';
import {
  date,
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
import { Permission, SlimInbox } from '@client/data/records/shared-records';
import { SigPackage } from '@client/data/records/signature-records';
import { WFDocumentDataPackage } from '@client/data/records/workflow-records';

/**
 * The three date fields become server texts only when prepareWCF is called on this record itself;
 * a call on the enclosing PackageGetPackage converts just EarliestSlotDue. An unset DueDate still
 * exists as a key, so it is then sent as instant 0. SecurityClassName stands before Id because the
 * table's order is the sending order.
 */
export class Package extends record({
  SecurityClassName: text,
  Id: id,
  PackageTypeId: id,
  Title: text,
  DueDate: date,
  CreatedOn: date,
  ModifiedOn: date,
  CreatedBy: value,
  ModifiedBy: value,
  ApprovalSetId: id,
  Keywords: text,
  Flags: value,
  SecurityClassId: id,
  Path: text,
}) {}

/**
 * A slot of an actual package, tied to its PackageTypeSlot by PackageTypeSlotId. Min and Max are
 * taken as sent, with no default or check, so either may be undefined.
 */
export class PackageSlot extends record({
  IsReceived: flag,
  IsReady: flag,
  Id: id,
  PackageId: id,
  PackageTypeSlotId: id,
  RequiredContentTypeId: id,
  Name: text,
  Sequence: whole,
  Min: whole,
  Max: whole,
  DueDate: date,
  Requirements: value,
}) {}

/** A document in a slot of a package. */
export class PackageDocument extends record({
  PackageId: id,
  VersionId: id,
  Title: text,
  Keywords: text,
  ModifiedOn: date,
  CreatedOn: date,
  CurrentState: value,
  CustomFieldValues: listOf(CustomFieldValue),
  DocumentId: id,
  SecurityClassId: id,
  EffectivePermissions: plain<SecurityPermission>(),
  SlotId: id,
  DocSequence: whole,
  ApprovalsRequired: whole,
  ApprovalCount: whole,
  DenialCount: whole,
  IsApproved: flag,
  IsDenied: flag,
  WorkflowName: text,
  WorkflowState: value,
  IsIncompleteForm: flag,
}) {}

export class PackageType extends record({
  Id: id,
  Name: text,
  SecurityClassId: id,
  Description: text,
  Category: text,
  Allowed: value,
  DefaultWorkflowId: id,
  DefaultSecurityClassId: id,
  ProcessingTime: value,
  ApprovalsRequired: whole,
  DisplayMask: value,
  EffectivePermissions: plain<SecurityPermission>(),
  HideUnnecessaryPanels: flag,
  Permissions: value,
}) {}

/**
 * The slot as the type defines it: it has a ProcessingTime where PackageSlot has a DueDate, and it
 * adds default form, document and workflow ids.
 */
export class PackageTypeSlot extends record({
  Id: id,
  PackageTypeId: id,
  Name: text,
  RequiredContentTypeId: id,
  RequiredWorkflowId: id,
  DefaultFormId: id,
  DefaultDocumentId: id,
  DefaultDocumentTitle: text,
  Sequence: whole,
  Min: whole,
  Max: whole,
  ProcessingTime: value,
  Requirements: value,
}) {}

/**
 * PackageTypeID follows the inherited fields when sent. Its capital D matters: members are looked
 * up by exact name, so a source with PackageTypeId would leave the field undefined.
 */
export class PackageTypeDefaultCustomField extends extend(DefaultCustomField, {
  PackageTypeID: id,
}) {}

export class PackageTypePackage extends record({
  PackageType: nested(PackageType),
  Slots: listOf(PackageTypeSlot),
  DefaultCustomFields: listOf(PackageTypeDefaultCustomField),
}) {}

/** A package with all that its viewer shows. */
export class PackageGetPackage extends record({
  Package: nested(Package),
  Slots: listOf(PackageSlot),
  RolePermissions: listOf(Permission),
  UserPermissions: listOf(Permission),
  CustomFieldValues: listOf(CustomFieldValue),
  ApprovalsRequired: whole,
  Approvals: listOf(Approval),
  /** The server's change stamp; goes back unchanged with a save. */
  ModifiedTicks: value,
  EffectivePermissions: plain<SecurityPermission>(),
  PackageTypeName: text,
  Received: value,
  SlotsReady: value,
  SlotsOverdue: value,
  EarliestSlotDue: date,
  IsApproved: flag,
  IsDenied: flag,
  Documents: listOf(PackageDocument),
  PackageTypePackage: nested(PackageTypePackage),
  WFDocumentDataPackage: nested(WFDocumentDataPackage),
  SigPackages: listOf(SigPackage),
}) {}

/**
 * Declares no isSlim of its own, so isSlimRecord answers with what SlimInbox holds. Instances also
 * count as SlimInbox in instanceof tests.
 */
export class SlimPackageType extends extend(SlimInbox, {
  Category: text,
}) {}

/**
 * SlotNames is a copy of the source's list, so changing it leaves the source alone.
 */
export class SubmissionType extends record({
  Id: id,
  Name: text,
  Description: text,
  SlotNames: valuesOf<string>(),
}) {}
