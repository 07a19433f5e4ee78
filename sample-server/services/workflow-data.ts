/*
 * Turns a stored workflow document into the answer for a client: its fields with names resolved,
 * the branches of its current step and the tasks with the inputs saved so far. Chat, inputs and
 * past steps are kept out of the copied fields; of the past steps, the answer tells only whether
 * there are some.
 */
import type { UserAccount } from '../company/company.ts';
import { assigneeName } from '../company/people.ts';
import { stepOf, workflowStates, type WorkflowDocument } from '../company/workflow-documents.ts';
import { getWorkflow } from '../company/workflow-moves.ts';
import { entityTypes } from '../search/result-rows.ts';

/** Where a document stands in its workflow, with what the user can do there. */
export function workflowPackageOf(document: WorkflowDocument, { record }: UserAccount) {
  const { chat, inputs, pastStepIds, ...others } = document;
  const step = stepOf(getWorkflow(document.WorkflowId), document.CurrentStepId);
  // In another state the task list is empty, though the branches are still sent.
  const isWaiting = document.State === workflowStates.atUserStep;
  return {
    WFDocument: {
      ...others,
      EntityType: entityTypes.document,
      AssigneeName: assigneeName(document.AssigneeId),
      OwnerName: assigneeName(document.OwnerId),
      IsAssignee: [record.Id, ...record.RoleMembership].includes(document.AssigneeId),
      IsOwner: record.Id === document.OwnerId,
    },
    WFHasHistory: pastStepIds.length > 0,
    WFBranches: step.Branches,
    TaskUIData: isWaiting
      ? step.Tasks.map((task) => ({ ...task, Data: inputs[task.TaskId] ?? null }))
      : [],
  };
}
