import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import type { SearchRequest } from '@client/data/records/search-records';
import type { WFDocument } from '@client/data/records/workflow-records';
import type { AppStringKey } from '@client/strings/app-strings';

interface Dialog {
  does: 'assign' | 'changeAssignee' | 'restart' | 'terminate' | 'remove';
  title: AppStringKey;
  ok: AppStringKey;
  cancel: AppStringKey;
}

const cancel = 'cancel';
const assign: Dialog = { does: 'assign', title: 'assignWorkflow', ok: 'assign', cancel: 'close' };
const change: Dialog = { does: 'assign', title: 'changeWorkflow', ok: 'assign', cancel };
const pass: Dialog = { does: 'changeAssignee', title: 'changeAssignee', ok: 'assign', cancel };
const restart: Dialog = { does: 'restart', title: 'restartWf', ok: 'restart', cancel };
const terminate: Dialog = { does: 'terminate', title: 'terminateWf', ok: 'terminate', cancel };
const remove: Dialog = { does: 'remove', title: 'remove', ok: 'ok', cancel };

/** What the dialogs do, with the keys of their texts, by the events that name them. */
export const workflowDialogs = {
  [RetrieveEvents.AssignWorkflow]: assign,
  [RetrieveEvents.ChangeAssignee]: pass,
  [RetrieveEvents.RestartWorkFlow]: restart,
  [RetrieveEvents.TerminateWorkflow]: terminate,
  [RetrieveEvents.BatchChangeWf]: change,
  [RetrieveEvents.BatchRestartWf]: restart,
  [ViewerEvents.AssignWorkflow]: assign,
  [ViewerEvents.ChangeAssignee]: pass,
  [ViewerEvents.RestartWorkflow]: restart,
  [ViewerEvents.TerminateWorkflow]: terminate,
  [ViewerEvents.RemoveFromWorkFlow]: remove,
};

export type WorkflowDialogName = keyof typeof workflowDialogs;

/** What a dialog is to act on. */
export interface WorkflowDialogData {
  eventName: WorkflowDialogName;
  /** The ids that the documents have in their workflows. */
  wfDocIds: readonly string[];
  versionIds: readonly string[];
  packageIds: readonly string[];
  /** How many rows were selected; not all of them may be in a workflow. */
  selected?: number;
  /** Where the open document stands, for a change of that step alone. */
  seen?: WFDocument;
  /** The event that lets the viewer follow, when the open document is changed. */
  viewerEvent?: string;
  /** For a change of all that a search has found, and how much that is. */
  search?: { request: SearchRequest; total: number };
}

/** What the user enters in a workflow dialog. Boxes that were never touched stay unset, and aren't sent. */
export class AssignWorkflowDialogModel {
  selectedWorkflow?: string;
  selectedUserGroup?: string;
  recordWFEnabled?: boolean;
  retainWFHistoryEnabled?: boolean;
  removeChatHistoryEnabled?: boolean;
  sendEmailOption?: boolean;

  constructor(
    readonly data: WorkflowDialogData,
    /** What follows an assignment. */
    public additionalActionOption: 'addActViewItems' | 'addActViewQueue' | 'addActNone',
  ) {}
}
