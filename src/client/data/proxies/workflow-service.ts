import { Injectable } from '@angular/core';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { ExceptionResolution } from '@client/data/enums/workflow-enums';
import { keepTexts, once, post, stored } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import type { Sent } from '@client/data/records/record';
import type { SearchRequest } from '@client/data/records/search-records';
import type {
  SlimWorkflow,
  WFDocument,
  WFDocumentDataPackage,
} from '@client/data/records/workflow-records';
import type {
  AssignWorkflowRequest,
  BatchWorkflowRequest,
  ChangeAssigneeRequest,
  ResetWorkflowsRequest,
  WFDocumentListRequest,
} from '@client/data/records/workflow-requests';

/** Rows of a result list and how many the server has in all. */
export interface ListAnswer {
  // Each list has its own columns.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  Results?: Record<string, any>[];
  Total?: number;
}

/** Which comments of a workflow document's history to send, and in which order. */
export interface ChatRequest {
  WFDocumentId: string;
  IncludeUserChat: boolean;
  IncludeSystemChat: boolean;
  HistorySortOrder: string | number;
}

type WorkflowData = Sent<WFDocumentDataPackage>;

/** Workflows, their queues and the documents in them. */
@Injectable({ providedIn: 'root' })
export class WorkflowService extends serviceProxy('/MaravelV2/Workflow.svc/rest', 'Workflow', {
  getSlim: post<void, Sent<SlimWorkflow>[]>('GetSlim', keepTexts),
  getSlimWorkflows: stored<SlimWorkflow[]>(DataStoreKeys.Workflows),
  getDatabaseFields: stored<DatabaseField[]>(DataStoreKeys.DatabaseFields),

  getWorkflowItems: post<SearchRequest, ListAnswer>('GetWorkflowItems'),
  getApprovalRequestItems: post<SearchRequest, ListAnswer>('GetApprovalRequestItems'),

  assignWorkflow: post<AssignWorkflowRequest>('AssignWorkflow', once),
  changeAssignee: post<ChangeAssigneeRequest>('ChangeAssignee'),
  resetWorkflows: post<ResetWorkflowsRequest>('ResetWorkflows', once),
  terminateWorkflows: post<WFDocumentListRequest>('TerminateWorkflows'),
  RemoveItemsFromWorkflow: post<WFDocumentListRequest>('RemoveItemsFromWorkflow'),
  BatchAssignWorkflow: post<BatchWorkflowRequest>('BatchAssignWorkflow', once),
  BatchResetWorkflow: post<BatchWorkflowRequest>('BatchResetWorkflow', once),

  getWFDocumentData: post<string, WorkflowData>('GetWFDocumentData'),
  /** The workflow document of a version id. */
  GetWFDocumentByVersion: post<string, Sent<WFDocument>>('GetWFDocumentByVersion'),
  processWorkflowDocumentUI: post<
    { WFDocumentId: string; Method?: unknown; Inputs: unknown },
    WorkflowData
  >('ProcessWorkflowDocumentUI', once),
  documentBackSteps: post<{ WFDocumentId: string; StepCount: number }, WorkflowData>(
    'DocumentBackSteps',
    once,
  ),
  resolveException: post<{ WFDocumentId: string; Method: ExceptionResolution }, WorkflowData>(
    'ResolveException',
    once,
  ),

  /** The answer is the whole history as HTML text. */
  addToChat: post<ChatRequest & { Message: string }, string>('AddToChat', once),
  /** The history as HTML text, read through `textOf`. */
  GetFormattedChat: post<ChatRequest & { IsHistoryDownload?: boolean }, string>('GetFormattedChat'),

  getWFRecordings: post<{ WFDocumentId: string; StepCount?: number }>('GetWFRecording'),
  setWorkflowState: post<{ WFDocumentId: string; StopRecording: boolean }>('SetWorkflowState'),
}) {}
