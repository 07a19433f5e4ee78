import { flag, id, value, valuesOf } from '@client/data/records/field-kinds';
import { extend, record } from '@client/data/records/record';
import { SearchRequest } from '@client/data/records/search-records';

/** Puts documents and packages into a workflow. */
export class AssignWorkflowRequest extends record({
  WorkflowId: id,
  RemoveFromId: id,
  VersionIds: valuesOf<string>(),
  PackageIds: valuesOf<string>(),
  /** Whether to take them out of the workflow that they may be in. */
  ReplaceWorkflow: flag,
  SaveHistory: flag,
  Record: flag,
}) {}

export class ResetWorkflowsRequest extends record({
  WFDocumentIds: valuesOf<string>(),
  ClearChat: flag,
  Record: flag,
}) {}

/** Does what `Action` asks for with every document that a search finds. */
export class BatchWorkflowRequest extends extend(SearchRequest, {
  Action: value,
}) {}

export class WFDocumentListRequest extends record({
  WFDocumentIds: valuesOf<string>(),
}) {}

/** Gives workflow documents to a user or group. */
export class ChangeAssigneeRequest extends record({
  WFDocumentIds: valuesOf<string>(),
  Id: id,
  DocumentIds: valuesOf<string>(),
  AssigneeId: id,
  SendNotification: flag,
}) {}
