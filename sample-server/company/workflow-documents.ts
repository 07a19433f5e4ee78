import { emptyId } from './ids.ts';
import type { Paper } from './paperwork.ts';
import { userId } from './people.ts';
import type { Step, Workflow } from './workflows.ts';

/** Flags; whatever has ended is inactive. */
export const workflowStates = {
  atUserStep: 17,
  waitingForService: 65,
  exception: 8,
  inactive: 256,
  complete: 768,
  terminated: 1280,
};

/** What was written while a document went through its workflow, by users or by the server. */
export interface ChatEntry {
  date: Date;
  /** Empty for the server's own entries. */
  userName: string;
  /** Markup. */
  text: string;
}

/** Where a document stands in its workflow. */
export interface WorkflowDocument {
  Id: string;
  EntityId: string;
  VersionId: string;
  WorkflowId: string;
  WorkflowName: string;
  State: number;
  Exception: string | null;
  ExceptionDetail: string | null;
  CurrentStepId: string;
  CurrentStepName: string;
  CurrentActionName: string;
  /** A user or a role. */
  AssigneeId: string;
  OwnerId: string;
  AssignedOn: Date;
  Started: Date;
  Completed: Date | null;
  /** What a developer of workflows wants to know, as a JSON text; empty when nobody asked for it. */
  Recording: string;
  chat: ChatEntry[];
  /** The steps that lie behind, the last one at the end. */
  pastStepIds: string[];
  /** What was entered for the tasks, by their ids. */
  inputs: Record<string, string>;
}

export function isActive(document: WorkflowDocument | null): document is WorkflowDocument {
  return document !== null && !(document.State & workflowStates.inactive);
}

export function stepOf({ Steps }: Workflow, id: string): Step {
  return Steps.find((step) => step.Id === id) ?? Steps[0]!;
}

/** Puts a document at the first step of a workflow. */
export function startWorkflow(
  workflow: Workflow,
  ids: { Id: string; EntityId: string; VersionId: string },
  ownerId: string,
  now: Date,
): WorkflowDocument {
  const document: WorkflowDocument = {
    ...ids,
    WorkflowId: workflow.Id,
    WorkflowName: workflow.Name,
    State: workflowStates.atUserStep,
    Exception: null,
    ExceptionDetail: null,
    CurrentStepId: '',
    CurrentStepName: '',
    CurrentActionName: '',
    AssigneeId: emptyId,
    OwnerId: ownerId,
    AssignedOn: now,
    Started: now,
    Completed: null,
    Recording: '',
    chat: [{ date: now, userName: '', text: `${workflow.Name} has begun.` }],
    pastStepIds: [],
    inputs: {},
  };
  enterStep(document, workflow.Steps[0]!, now);
  return document;
}

export function enterStep(document: WorkflowDocument, step: Step, now: Date): void {
  document.State = workflowStates.atUserStep;
  document.Exception = null;
  document.ExceptionDetail = null;
  document.CurrentStepId = step.Id;
  document.CurrentStepName = step.Name;
  document.CurrentActionName = step.Name;
  document.AssigneeId = step.AssigneeId;
  document.AssignedOn = now;
  document.Completed = null;
  note(document, `${step.Name} has begun.`, now);
}

export function endWorkflow(
  document: WorkflowDocument,
  state: 'complete' | 'terminated',
  now: Date,
): void {
  document.State = workflowStates[state];
  document.Exception = null;
  document.ExceptionDetail = null;
  document.Completed = now;
  note(document, `${document.WorkflowName} is ${state}.`, now);
}

/** Writes down what happens, in the chat and in the recording. */
export function note(document: WorkflowDocument, text: string, date: Date): void {
  document.chat.push({ date, userName: '', text });
  if (!document.Recording) return;
  const recording = JSON.parse(document.Recording);
  recording.Event.push({ Time: date.toISOString(), Text: text });
  document.Recording = JSON.stringify(recording);
}

const day = 86_400_000;

/** The nth document, some days after it was put into its workflow. The newest are on their way. */
export function createWorkflowDocument(
  workflow: Workflow,
  ids: { Id: string; EntityId: string; VersionId: string },
  n: number,
  { daysAgo, workflowStep }: Pick<Paper, 'daysAgo' | 'workflowStep'>,
  assigned: Date,
): WorkflowDocument {
  const document = startWorkflow(workflow, ids, userId('Anna Keller'), assigned);
  document.chat.push(...createComments(n, assigned));
  const isOpen = daysAgo < 60;
  const last = isOpen ? (workflowStep ?? n % workflow.Steps.length) : workflow.Steps.length - 1;
  for (const step of workflow.Steps.slice(1, last + 1)) {
    document.pastStepIds.push(document.CurrentStepId);
    enterStep(document, step, assigned);
  }
  if (!isOpen) {
    endWorkflow(document, 'complete', new Date(assigned.getTime() + 3 * day));
  } else if (workflowStep !== undefined) {
    return document;
  } else if (n % 13 === 5) {
    document.State = workflowStates.exception;
    document.Exception = 'The order was not found in the bookkeeping.';
    document.ExceptionDetail = `The query "Orders" of the bookkeeping gave no row for version ${ids.VersionId}. Enter the order there and try again, or take the document out of its workflow.`;
  } else if (n % 13 === 7) {
    document.State = workflowStates.waitingForService;
    document.CurrentActionName = 'Text recognition';
  }
  return document;
}

/** Users paste whatever they like; the last one has markup that no client may run. */
function createComments(n: number, date: Date): ChatEntry[] {
  const comments: [userName: string, text: string][] = [
    ['priya.nair', 'The prices are those of the last offer.'],
    ['lukas.brandt', '<span style="color: #a33">Two boards were too short.</span>'],
    [
      'grace.okafor',
      'See <b>page 2</b>.<img src="missing.png" onerror="document.title = \'The chat has run a script\'">',
    ],
  ];
  return comments.slice(0, n % 4).map(([userName, text]) => ({ date, userName, text }));
}
