/*
 * Moves documents into workflows, to other assignees, back to the start and out again. Each
 * operation first settles which documents are meant, from version ids, a stored search or
 * documentsInWorkflow, and then hands them to change with the move to make. That function applies
 * the move and writes the audit entry for one document after another. Checks therefore belong
 * before it, so that a refusal leaves the documents as they were.
 */
import type { StoredDocument } from '../company/documents.ts';
import { assigneeName } from '../company/people.ts';
import {
  assignWorkflow,
  changeAssignee,
  getWorkflow,
  removeFromWorkflow,
  restartWorkflow,
  terminateWorkflow,
} from '../company/workflow-moves.ts';
import type { Call, Service } from '../operation.ts';
import { overridable, ServerError } from '../protocol.ts';
import { search } from '../search/search.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';
import { documentsInWorkflow } from './workflow-documents.ts';

/**
 * A single bit, 2 to the power of 26, that is tested in a workflow's EntityRequirement with &.
 */
const takesDocuments = 67108864;

/**
 * Arrives as the whole request for single versions, and as the Action within the request for a
 * batch.
 */
interface Assignment {
  WorkflowId: string;
  VersionIds: string[];
  PackageIds?: string[];
  SaveHistory?: boolean;
  Record?: boolean;
}

function assign(call: Call, assignment: Assignment, documents: readonly StoredDocument[]): true {
  const { user } = call;
  const workflow = getWorkflow(assignment.WorkflowId);
  // The workflow must have the bit for documents set. A single package in the request is enough to
  // refuse all of it.
  if (!(workflow.EntityRequirement & takesDocuments) || assignment.PackageIds?.length) {
    throw new ServerError(`${workflow.Name} can't take all of these.`);
  }
  // Every document is checked before the first one changes, so one missing right stops the whole
  // assignment.
  for (const stored of documents) requireRight(stored, user, 'modify');
  const frozen = documents.find(({ FreezeIds }) => FreezeIds.length);
  // The message names the first frozen document, even if there are more. A call that is marked as
  // overridden goes on despite it.
  if (frozen && !call.isOverridden) {
    throw overridable(`"${frozen.Version.Title}" is frozen. Assign the workflow all the same?`);
  }
  return change(call, documents, (stored) =>
    assignWorkflow(stored, workflow, {
      ownerId: user.record.Id,
      keepsChat: assignment.SaveHistory,
      isRecorded: assignment.Record,
    }),
  );
}

/** Every document that the stored search finds, however many rows it asked for. */
function findDocuments({ company, user, request }: Call): StoredDocument[] {
  // MaxRows and Start are taken out so that paging doesn't limit the result, and Action because it
  // is no part of the search.
  const { Action, MaxRows, Start, FieldedCriteria = [], ...others } = request;
  // A search without conditions comes with an empty one.
  const criteria = FieldedCriteria.filter((criterion: object) => 'DatabaseField' in criterion);
  const { Results } = search(company, user, { ...others, FieldedCriteria: criteria });
  const ids = new Set(Results.map(({ Id }) => Id));
  // The search gives rows, but the moves need the stored documents, so these are picked by id.
  // They come in the order of the company's list, not of the search.
  return company.documents.filter(({ Document }) => ids.has(Document.Id));
}

function change(
  call: Call,
  documents: readonly StoredDocument[],
  apply: (stored: StoredDocument) => void,
): true {
  for (const stored of documents) {
    // The move comes before the audit entry, which thus names the step the document has reached.
    // If it is in no workflow any more, the entry gets no step.
    apply(stored);
    audit(call, stored, 'Workflow', stored.WFDocument?.CurrentStepName);
  }
  return true;
}

/** How documents get into workflows, to other people in them, and out again. */
export const workflowAssignmentOperations: Service = {
  AssignWorkflow: {
    run: (call) => {
      const assignment: Assignment = call.request;
      const documents = assignment.VersionIds.map((id) => call.company.getDocumentOfVersion(id));
      return assign(call, assignment, documents);
    },
  },
  BatchAssignWorkflow: { run: (call) => assign(call, call.request.Action, findDocuments(call)) },
  ChangeAssignee: {
    run: (call) => {
      const { AssigneeId } = call.request;
      const name = assigneeName(AssigneeId);
      // An id that leads to no name is refused here, before any document has changed hands.
      if (!name) throw new ServerError('Choose who is to be the assignee.');
      return change(call, documentsInWorkflow(call), (stored) =>
        changeAssignee(stored, AssigneeId, name),
      );
    },
  },
  ResetWorkflows: {
    run: (call) => {
      const { ClearChat, Record } = call.request;
      return change(call, documentsInWorkflow(call), (stored) =>
        restartWorkflow(stored, ClearChat, Record),
      );
    },
  },
  BatchResetWorkflow: {
    run: (call) => {
      const { ClearChat, Record } = call.request.Action;
      // The search may also find documents that are in no workflow. They are left out, so they
      // need no right and are not restarted.
      const documents = findDocuments(call).filter(({ WFDocument }) => WFDocument);
      for (const stored of documents) requireRight(stored, call.user, 'modify');
      return change(call, documents, (stored) => restartWorkflow(stored, ClearChat, Record));
    },
  },
  TerminateWorkflows: { run: (call) => change(call, documentsInWorkflow(call), terminateWorkflow) },
  RemoveItemsFromWorkflow: {
    // The move is passed as it stands, since change calls it with the stored document alone.
    run: (call) => change(call, documentsInWorkflow(call), removeFromWorkflow),
  },
};
