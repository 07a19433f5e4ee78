/*
 * Gathers the operations of the workflow service into one table by name. A few queries are
 * answered here, and the operations for tasks, chat and assignments are spread in from their own
 * modules. Of two entries with the same name, the later one would win.
 */
import { slimWorkflows } from '../company/workflows.ts';
import type { Service } from '../operation.ts';
import { search } from '../search/search.ts';
import { workflowAssignmentOperations } from './workflow-assignments.ts';
import { workflowChatOperations } from './workflow-chat.ts';
import { workflowPackageOf } from './workflow-data.ts';
import { documentInWorkflow } from './workflow-documents.ts';
import { getWorkflowItems } from './workflow-queue.ts';
import { workflowTaskOperations } from './workflow-tasks.ts';

export const workflowService: Service = {
  GetSlim: { run: () => slimWorkflows },
  GetWorkflowItems: { run: getWorkflowItems },
  GetApprovalRequestItems: {
    run: ({ company, user, request }) => search(company, user, request),
  },
  GetWFDocumentByVersion: {
    // Gives the document part alone, without tasks or branches. A version outside a workflow gets
    // the empty WFDocument back.
    run: ({ company, user, request }) => {
      const { WFDocument } = company.getDocumentOfVersion(request);
      return WFDocument && workflowPackageOf(WFDocument, user).WFDocument;
    },
  },
  GetWFDocumentData: {
    // The request is the workflow id itself, not an object that holds it.
    run: ({ company, user, request }) =>
      workflowPackageOf(documentInWorkflow(company, request).document, user),
  },
  ...workflowTaskOperations,
  ...workflowChatOperations,
  ...workflowAssignmentOperations,
};
