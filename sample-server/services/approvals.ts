import { randomUUID } from 'node:crypto';
import { approvalStates, decide, recall } from '../company/approvals.ts';
import type { StoredDocument } from '../company/documents.ts';
import { emptyId } from '../company/ids.ts';
import type { Call } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';

/** What is asked and decided on a document, as it travels. */
export function approvalSetOf({ Approvals, ApprovalsRequired, Version }: StoredDocument) {
  return {
    Id: Version.ApprovalSetId,
    NumberRequired: ApprovalsRequired,
    Approvals: Approvals.map((approval) => ({
      ...approval,
      ApprovalSetId: Version.ApprovalSetId,
    })),
  };
}

/** Approves, denies or, with a state of 0, takes back what the user has decided before. */
export function setCurrentUserApproval(call: Call) {
  const { company, user, request } = call;
  const { State, Reason } = request;
  const { approved, denied } = approvalStates;
  if (![0, approved, denied].includes(State)) {
    throw new ServerError(`${State} is no decision.`);
  }
  const ids: string[] = request.VersionIds.filter(Boolean);
  const documents = ids.map((id) => company.getDocumentOfVersion(id));
  for (const stored of documents) requireRight(stored, user, 'approve');
  const now = new Date();
  const decisions = documents.map(({ Approvals }) =>
    State === 0
      ? recall(Approvals, user.record, now)
      : decide(
          Approvals,
          user.record,
          State === approved ? 'approved' : 'denied',
          Reason ?? '',
          now,
        ),
  );
  return documents.map((stored, index) => {
    stored.Approvals = decisions[index]!;
    audit(call, stored, 'Approval State', ['Recalled', 'Approved', 'Denied'][State]);
    if (stored.Version.ApprovalSetId === emptyId) stored.Version.ApprovalSetId = randomUUID();
    return approvalSetOf(stored);
  });
}
