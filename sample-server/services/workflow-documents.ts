import type { Company } from '../company/company.ts';
import type { StoredDocument } from '../company/documents.ts';
import type { WorkflowDocument } from '../company/workflow-documents.ts';
import type { Call } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { requireRight } from './document-rights.ts';

interface DocumentInWorkflow {
  stored: StoredDocument;
  document: WorkflowDocument;
}

/** Finds a document by the id that it has within its workflow. */
export function documentInWorkflow(company: Company, id: unknown): DocumentInWorkflow {
  const stored = company.documents.find(({ WFDocument }) => WFDocument?.Id === id);
  if (!stored) throw new ServerError(`Nothing in a workflow has the id ${id}.`);
  return { stored, document: stored.WFDocument! };
}

/** The documents of a request, all of which the user may change. */
export function documentsInWorkflow({ company, user, request }: Call): StoredDocument[] {
  const documents = (request.WFDocumentIds as string[]).map(
    (id) => documentInWorkflow(company, id).stored,
  );
  for (const stored of documents) requireRight(stored, user, 'modify');
  return documents;
}
