/*
 * Carries out what a user does to a document at its workflow step: answering tasks, stepping back
 * or resolving an exception. The changing operations share one wrapper that finds the document,
 * requires the right to modify it, applies the change, audits it and answers with the resulting
 * workflow state. An error thrown while applying skips the audit. A submission goes through the
 * step's tasks and looks for an open branch before it stores answers and moves the document.
 */
import { findDecision, stands, type Approval } from '../company/approvals.ts';
import { note, stepOf, workflowStates } from '../company/workflow-documents.ts';
import {
  getWorkflow,
  moveToStep,
  removeFromWorkflow,
  restartWorkflow,
  retryStep,
  stepBack,
  terminateWorkflow,
} from '../company/workflow-moves.ts';
import type { Branch, Task } from '../company/workflows.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';
import { workflowPackageOf } from './workflow-data.ts';
import { documentInWorkflow } from './workflow-documents.ts';

/** Looks up the document of a task; what the change leaves of its workflow is the answer. */
function change(call: Call, apply: (found: Found) => void) {
  const { company, user, request } = call;
  const found = documentInWorkflow(company, request.WFDocumentId);
  requireRight(found.stored, user, 'modify');
  apply(found);
  audit(call, found.stored, 'Workflow', found.document.CurrentStepName);
  // Read again from the stored document, since the change may have taken it out of its workflow.
  // Then there is no package to build and the answer holds null.
  const { WFDocument } = found.stored;
  return WFDocument ? workflowPackageOf(WFDocument, user) : { WFDocument: null, TaskUIData: [] };
}

type Found = ReturnType<typeof documentInWorkflow>;

function submit(call: Call) {
  const { user, request } = call;
  return change(call, ({ stored, document }) => {
    if (document.State !== workflowStates.atUserStep) {
      throw new ServerError(`"${stored.Version.Title}" waits for nothing that a user could do.`);
    }
    const step = stepOf(getWorkflow(document.WorkflowId), document.CurrentStepId);
    const inputs: Record<string, unknown> = JSON.parse(request.Inputs);
    const decision = findDecision(stored.Approvals, user.record.Id);
    for (const task of step.Tasks) {
      const input = inputs[task.TaskId];
      // An approval is compared with the user's decision on each submission, while other inputs
      // are checked only if they differ from the saved ones.
      if (task.UIKey === 'UserApprovalTask') checkDecision(task, input, decision);
      else if (input !== document.inputs[task.TaskId]) checkInput(task, String(input ?? ''));
    }
    // The first open branch in the step's order is taken, so the order matters when several are
    // open.
    const branch = step.Branches.find((candidate) => isOpen(candidate, stored.Approvals));
    if (!branch) throw new ServerError(`${step.Name} needs a decision first.`);
    // Answers are stored only after the checks above have passed, so a refused submission leaves
    // the saved inputs alone. Only prompts keep an answer.
    for (const task of step.Tasks.filter(({ UIKey }) => UIKey === 'UserPromptTask')) {
      document.inputs[task.TaskId] = String(inputs[task.TaskId] ?? '');
    }
    note(document, `${user.record.Username} has chosen "${branch.Label}".`, new Date());
    moveToStep(stored, branch.DestinationStepId);
  });
}

/**
 * A denial that stands outweighs approvals: with one of each, IsDenied is open and IsApproved is
 * not. With neither, both are closed, and only a branch with another condition lets the document
 * go on.
 */
function isOpen({ Condition }: Branch, approvals: readonly Approval[]): boolean {
  const isDenied = approvals.some((approval) => stands(approval, 'denied'));
  if (Condition === 'IsDenied') return isDenied;
  if (Condition !== 'IsApproved') return true;
  return !isDenied && approvals.some((approval) => stands(approval, 'approved'));
}

/** A decision is made by a call of its own; the input only tells which one the user saw. */
function checkDecision(task: Task, input: unknown, decision: Approval | undefined): void {
  const { IsRequired } = JSON.parse(task.Settings);
  if (IsRequired && !decision) throw new ServerError('Approve or deny this first.');
  const seen = (input as { ApprovalState?: string } | undefined)?.ApprovalState;
  // Stays undefined without a decision, which matches an input without ApprovalState, so an
  // optional approval can be passed over. If the input says Approved but the decision is now a
  // denial, the submission is refused.
  const state = decision && (stands(decision, 'approved') ? 'Approved' : 'Denied');
  if (seen !== state) throw new ServerError('Your decision is no longer the one that you saw.');
}

/** The same in every language. */
const inputForms: Record<string, RegExp> = {
  Boolean: /^(true|false)$/,
  Date: /^\d{1,2}\/\d{1,2}\/\d{4}, \d{1,2}:\d\d:\d\d [AP]M$/,
  DateTime: /^\d{1,2}\/\d{1,2}\/\d{4}, \d{1,2}:\d\d:\d\d [AP]M$/,
  Integer: /^-?\d+$/,
  Long: /^-?\d+$/,
  Decimal: /^-?\d+(\.\d+)?$/,
  BigDecimal: /^-?\d+(\.\d+)?$/,
};

function checkInput({ Settings, UIKey }: Task, input: string): void {
  if (UIKey === 'PrintTask') throw new ServerError('This can only be done at a desktop.');
  const { IsRequired, Type, UserPromptString } = JSON.parse(Settings);
  // Ends the check for other kinds of task and for optional prompts left empty. An empty input
  // that gets past this line belongs to a required prompt.
  if (UIKey !== 'UserPromptTask' || (!input && !IsRequired)) return;
  if (!input) throw new ServerError(`"${UserPromptString}" needs an answer.`);
  const form = inputForms[Type];
  // A Type without a form accepts any text. As an Integer, "-12" passes and "1.5" does not; a
  // Decimal takes both.
  if (form && !form.test(input)) {
    throw new ServerError(`"${input}" is no answer to "${UserPromptString}".`);
  }
}

/** Ways out of a failed step by the numbers under which they travel. */
const resolutions = [
  ({ stored }: Found) => retryStep(stored),
  ({ stored }: Found) => terminateWorkflow(stored),
  ({ stored }: Found) => removeFromWorkflow(stored),
  ({ stored }: Found) => restartWorkflow(stored),
];

function resolveException(call: Call) {
  // Method is an index into the list: 0 retries, 1 terminates, 2 removes and 3 restarts. A 4 finds
  // nothing and is refused before the document is looked up.
  const resolve = resolutions[call.request.Method];
  if (!resolve) throw new ServerError(`There is no resolution ${call.request.Method}.`);
  return change(call, resolve);
}

/** What a user does at the step where a document waits. */
export const workflowTaskOperations: Service = {
  ProcessWorkflowDocumentUI: { run: submit },
  DocumentBackSteps: {
    run: (call) => change(call, ({ stored }) => stepBack(stored, call.request.StepCount)),
  },
  ResolveException: { run: resolveException },
  GetWFRecording: {
    run: ({ company, request }) =>
      documentInWorkflow(company, request.WFDocumentId).document.Recording,
  },
  SetWorkflowState: {
    run: (call) => {
      // Without StopRecording the recording stays as it is, but the call still needs the right to
      // modify and is audited.
      change(call, ({ document }) => {
        if (call.request.StopRecording) document.Recording = '';
      });
      return true;
    },
  },
};
