/*
 * Moves a stored document through its workflow by changing its WFDocument in place, together with
 * the approvals that hang on the current step. Restarting, going on, retrying and going back all
 * end in goTo, which leaves the old step and then either completes the workflow or enters the next
 * step and asks for its approvals. Requests are withdrawn by the assignee still on the document,
 * so leaveStep has to run before that assignee is replaced.
 */
import { randomUUID } from 'node:crypto';
import { ServerError } from '../protocol.ts';
import { isRequested, requestApproval } from './approvals.ts';
import type { StoredDocument } from './documents.ts';
import { emptyId } from './ids.ts';
import { endWorkflow, enterStep, note, startWorkflow, stepOf } from './workflow-documents.ts';
import { asksForApproval, workflows, type Workflow } from './workflows.ts';

export function getWorkflow(id: unknown): Workflow {
  const workflow = workflows.find(({ Id }) => Id === id);
  if (!workflow) throw new ServerError(`There is no workflow with the id ${id}.`);
  return workflow;
}

export function workflowDocumentOf({ Version, WFDocument }: StoredDocument) {
  if (!WFDocument) throw new ServerError(`"${Version.Title}" is in no workflow.`);
  return WFDocument;
}

export interface AssignmentOptions {
  ownerId: string;
  keepsChat?: boolean;
  isRecorded?: boolean;
}

/** Puts a document at the start of a workflow, out of the one that it may be in. */
export function assignWorkflow(
  stored: StoredDocument,
  workflow: Workflow,
  { ownerId, keepsChat, isRecorded }: AssignmentOptions,
): void {
  const now = new Date();
  const { Document, Version } = stored;
  const ids = { Id: randomUUID(), EntityId: Document.Id, VersionId: Version.Id };
  // Taken before startWorkflow replaces the document and its chat; the kept entries are then put
  // in front of the new ones.
  const chat = keepsChat ? (stored.WFDocument?.chat ?? []) : [];
  leaveStep(stored);
  stored.WFDocument = startWorkflow(workflow, ids, ownerId, now);
  stored.WFDocument.chat.unshift(...chat);
  stored.WorkflowId = workflow.Id;
  // Comes after startWorkflow, so the opening notes stand only in the chat and the recording
  // begins without events.
  record(stored, isRecorded);
  askForApprovals(stored, now);
}

export function restartWorkflow(stored: StoredDocument, clearsChat = false, isRecorded = false) {
  const document = workflowDocumentOf(stored);
  if (clearsChat) document.chat = [];
  document.inputs = {};
  document.pastStepIds = [];
  // Set before goTo, so that the note about the first step gets into the new recording.
  record(stored, isRecorded);
  goTo(stored, getWorkflow(document.WorkflowId).Steps[0]!.Id);
}

/** Goes on at a step or, with the empty id, completes the workflow. */
export function moveToStep(stored: StoredDocument, stepId: string): void {
  const document = workflowDocumentOf(stored);
  document.pastStepIds.push(document.CurrentStepId);
  goTo(stored, stepId);
}

/**
 * Enters the same step anew, which clears an exception, and adds nothing to pastStepIds.
 */
export function retryStep(stored: StoredDocument): void {
  goTo(stored, workflowDocumentOf(stored).CurrentStepId);
}

/**
 * Counts from the end of pastStepIds and drops the target with all that came after it. With steps
 * 0, 1 and 2 behind, a count of 2 goes to step 1 and leaves only step 0. A count beyond the list
 * throws before anything has changed.
 */
export function stepBack(stored: StoredDocument, count: number): void {
  const document = workflowDocumentOf(stored);
  const stepId = document.pastStepIds.at(-count);
  if (!stepId) throw new ServerError('There is no step to go back to.');
  document.pastStepIds.splice(-count);
  goTo(stored, stepId);
}

function goTo(stored: StoredDocument, stepId: string): void {
  const now = new Date();
  const document = workflowDocumentOf(stored);
  leaveStep(stored);
  if (stepId === emptyId) {
    endWorkflow(document, 'complete', now);
  } else {
    enterStep(document, stepOf(getWorkflow(document.WorkflowId), stepId), now);
    askForApprovals(stored, now);
  }
}

export function terminateWorkflow(stored: StoredDocument): void {
  leaveStep(stored);
  endWorkflow(workflowDocumentOf(stored), 'terminated', new Date());
}

export function removeFromWorkflow(stored: StoredDocument): void {
  leaveStep(stored);
  stored.WFDocument = null;
  stored.WorkflowId = emptyId;
}

export function changeAssignee(stored: StoredDocument, assigneeId: string, name: string): void {
  const now = new Date();
  const document = workflowDocumentOf(stored);
  leaveStep(stored);
  document.AssigneeId = assigneeId;
  document.AssignedOn = now;
  note(document, `${name} is the new assignee.`, now);
  askForApprovals(stored, now);
}

function record({ WFDocument }: StoredDocument, isRecorded = false): void {
  WFDocument!.Recording = isRecorded
    ? JSON.stringify({ Workflow: WFDocument!.WorkflowName, Event: [] })
    : '';
}

/** Nobody is asked any longer for a decision that only this step needed. */
function leaveStep(stored: StoredDocument): void {
  // Approvals that are no longer mere requests stay, even those of this assignee, and so do
  // requests to other users.
  stored.Approvals = stored.Approvals.filter(
    (approval) => !isRequested(approval) || approval.UserId !== stored.WFDocument?.AssigneeId,
  );
}

function askForApprovals(stored: StoredDocument, now: Date): void {
  const { AssigneeId, CurrentStepId, WorkflowId } = workflowDocumentOf(stored);
  if (!asksForApproval(stepOf(getWorkflow(WorkflowId), CurrentStepId))) return;
  stored.Approvals = requestApproval(stored.Approvals, AssigneeId, now);
  // Raises the number to at least one but never lowers it: 0 becomes 1, and 3 stays 3.
  stored.ApprovalsRequired = Math.max(stored.ApprovalsRequired, 1);
}
