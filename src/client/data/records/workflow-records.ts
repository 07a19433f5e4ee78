/*
 * Declares what the client knows of workflows: the state of an item, the branches, tasks and
 * triggers around it, and the short forms of workflows, actions and task kinds.
 * `WFDocumentDataPackage` brings the first group together in one record. The classes it names are
 * handed to `nested` and `listOf` while the module loads, so they have to stand above it.
 */
import type { WorkflowState } from '@client/data/enums/workflow-enums';
import {
  date,
  flag,
  id,
  listOf,
  listOfOwnType,
  nested,
  plain,
  text,
  value,
  whole,
} from '@client/data/records/field-kinds';
import { extend, record } from '@client/data/records/record';
import { ServerException, SlimInbox } from '@client/data/records/shared-records';

/** The state of a document or package in its workflow; empty when it is in none. */
export class WFDocument extends record({
  EntityId: id,
  EntityType: value,
  Id: id,
  WorkflowId: id,
  State: plain<WorkflowState>(),
  AssigneeId: id,
  OwnerId: id,
  AssignedOn: date,
  CurrentStepName: text,
  VersionId: id,
  PackageId: id,
  Exception: value,
  Parameters: value,
  CurrentStepId: id,
  CurrentActionId: id,
  AssigneeName: text,
  OwnerName: text,
  Started: date,
  ActionStarted: date,
  Completed: date,
  ChatHistory: value,
  ExceptionDetail: value,
  IsAssignee: flag,
  IsOwner: flag,
  CurrentActionName: text,
  WorkflowName: text,
  /** JSON text. */
  Recording: text,
}) {}

/** A branch that leaves the current step. */
export class WFBranch extends record({
  Id: id,
  StepId: id,
  Sequence: whole,
  /** The branch's condition; may be empty. */
  Condition: text,
  Label: text,
  Description: text,
  DesignerData: value,
  DestinationStepId: id,
  DestinationStepName: text,
  IsEnabled: flag,
}) {}

/** A task of the current step that waits for input. */
export class TaskUIData extends record({
  TaskId: id,
  /** The kind of input, such as "UserApprovalTask". */
  UIKey: text,
  /** JSON text. */
  Settings: text,
  Data: value,
  Flags: value,
  Exception: nested(ServerException),
}) {}

/**
 * Belongs to a workflow item through `WFDocumentId`, and keeps `TriggerDate` apart from
 * `EffectiveTriggerDate`.
 */
export class WFTrigger extends record({
  Id: id,
  WFDocumentId: id,
  TriggerDate: date,
  DueDateAdjust: value,
  LastSent: date,
  FailureCount: whole,
  NotificationData: value,
  EffectiveRecipients: value,
  EffectiveTriggerDate: date,
}) {}

/**
 * `TaskUIData` is a list in spite of its singular name, even when it holds a single task.
 */
export class WFDocumentDataPackage extends record({
  WFDocument: nested(WFDocument),
  WFHasHistory: flag,
  WFBranches: listOf(WFBranch),
  ChatLog: value,
  TaskUIData: listOf(TaskUIData),
  WFTriggers: listOf(WFTrigger),
}) {}

export class SlimWorkflow extends extend(SlimInbox, {
  HideFromFilter: flag,
  EntityRequirement: whole,
}) {}

/**
 * Gets `Id`, `Name` and both permission fields from `SlimInbox`, so a change there reaches this
 * class and `SlimWorkflow` too.
 */
export class ActionLibraryEntry extends extend(SlimInbox, {
  Type: value,
  EntityRequirement: whole,
}) {}

export class WorkflowTaskInfo extends record({
  TaskClassName: text,
  InArgMin: whole,
  OutArgMin: whole,
  InArgMax: whole,
  OutArgMax: whole,
  SettingsUIKey: text,
  NeedsUserInput: flag,
  NeedsClientService: flag,
  NeedsServer: flag,
  DefaultSetting: value,
  IsTestable: flag,
  DescriptionFormat: text,
  SupportedActionType: value,
  Flags: value,
  SupportedEntities: value,
  Translation: value,
  Dependencies: value,
}) {}

/**
 * Nests arguments of its own type, hence `listOfOwnType`: the class isn't initialized yet while
 * its `extends` clause is evaluated.
 */
export class BuiltInArgument extends record({
  SuffixArguments: listOfOwnType,
  UnmatchedParts: value,
}) {
  /**
   * Type only; a real field here could reset the inherited list to undefined once the base
   * constructor is done.
   */
  declare SuffixArguments: BuiltInArgument[];
}
