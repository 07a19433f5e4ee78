/*
 * Lets people request, give, refuse and recall approvals on documents and packages. Both kinds are
 * first turned into a Subject, which carries the stored entity, the id of its approval set and a
 * way to note what was done, so that the same code serves both. approvalOperations builds a
 * service around the finder for one kind. Each operation finds its subjects before it changes
 * them, so an unknown id stops the call early.
 */
import { randomUUID } from 'node:crypto';
import {
  approvalStates,
  decide,
  recall,
  requestApproval,
  type Approval,
} from '../company/approvals.ts';
import type { StoredDocument } from '../company/documents.ts';
import { assigneeName } from '../company/people.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';

/** A document or package on which people decide. */
interface Subject {
  title: string;
  /** Packages have none. */
  versionId?: string;
  setId: string;
  /**
   * Decisions are saved by assigning to these members, so this has to be the stored object and not
   * a copy of it.
   */
  entity: { Approvals: Approval[]; ApprovalsRequired: number };
  note(action: string): void;
}

function findDocument(call: Call, { VersionId }: EntityIds): Subject {
  const stored = call.company.getDocumentOfVersion(VersionId);
  requireRight(stored, call.user, 'approve');
  const { ApprovalSetId, Id, Title } = stored.Version;
  const note = (action: string) => audit(call, stored, 'Approval State', action);
  return { title: Title, versionId: Id, setId: ApprovalSetId, entity: stored, note };
}

function findPackage({ company }: Call, { PackageId }: EntityIds): Subject {
  const stored = company.packages.find(({ Id }) => Id === PackageId);
  if (!stored) throw new ServerError(`There is no package with the id ${PackageId}.`);
  // For a package the note does nothing, which spares the callers from telling the two kinds
  // apart.
  return { title: stored.Title, setId: stored.ApprovalSetId, entity: stored, note: () => {} };
}

/**
 * Each approval is copied with the id of its set added; the stored approvals stay without it.
 */
function approvalSetOf({ entity, setId }: Pick<Subject, 'entity' | 'setId'>) {
  return {
    Id: setId,
    NumberRequired: entity.ApprovalsRequired,
    Approvals: entity.Approvals.map((approval) => ({ ...approval, ApprovalSetId: setId })),
  };
}

/** What is asked and decided on a document, as it travels. */
export function approvalsOf(stored: StoredDocument) {
  return approvalSetOf({ entity: stored, setId: stored.Version.ApprovalSetId }).Approvals;
}

const decisions = {
  [approvalStates.approved]: 'approved',
  [approvalStates.denied]: 'denied',
} as const;

/** Approves, denies or, with a state of 0, takes back what the user has decided before. */
function setDecisions({ user, request }: Call, subjects: readonly Subject[]) {
  const { Reason, State } = request;
  // A state without an entry gives undefined. That is let through for 0 alone, where it means a
  // recall.
  const decision = decisions[State];
  if (!decision && State !== 0) throw new ServerError(`${State} is no decision.`);
  const now = new Date();
  // All new lists are worked out before the first is assigned. If the third of three subjects
  // fails here, the first two haven't been given new lists yet.
  const approvals = subjects.map(({ entity }) =>
    decision
      ? decide(entity.Approvals, user.record, decision, Reason ?? '', now)
      : recall(entity.Approvals, user.record, now),
  );
  subjects.forEach(({ entity, note }, index) => {
    entity.Approvals = approvals[index]!;
    note(decision ?? 'recalled');
  });
  return subjects.map(approvalSetOf);
}

interface ApprovalRequest {
  UserOrGroupId: string;
  NumberRequired?: number;
  SendNotification?: boolean;
}

function ask(call: Call, requests: readonly ApprovalRequest[], subjects: readonly Subject[]) {
  // Every request is checked before the first is carried out, so a bad count in the second can't
  // leave the first one done. A missing count is checked as 0 and passes.
  for (const { NumberRequired, UserOrGroupId } of requests) {
    if (!assigneeName(UserOrGroupId)) {
      throw new ServerError('Choose somebody who is to approve this.');
    }
    checkCount(NumberRequired ?? 0);
  }
  subjects.forEach((subject, index) => {
    // Requests and subjects run in parallel: the subjects were mapped from the requests, so one
    // index fits both.
    const { NumberRequired, SendNotification, UserOrGroupId } = requests[index]!;
    const { entity, note } = subject;
    entity.Approvals = requestApproval(entity.Approvals, UserOrGroupId, new Date());
    // Without a number the former one stays. A 0 counts as a number and replaces it.
    entity.ApprovalsRequired = NumberRequired ?? entity.ApprovalsRequired;
    note(`requested from ${assigneeName(UserOrGroupId)}`);
    if (SendNotification) notify(call, UserOrGroupId, subject);
  });
  return subjects.map(approvalSetOf);
}

/** Sends everybody who was asked a link with a key that signs its owner in. */
function notify({ address, company }: Call, id: string, { title, versionId }: Subject): void {
  // The id may be that of a person or of a role; with a role, each account that has it gets its
  // own key and mail.
  const asked = company.accounts.filter(({ record }) =>
    [record.Id, ...record.RoleMembership].includes(id),
  );
  for (const account of asked) {
    const key = randomUUID();
    if (versionId) company.approvalLinks.set(key, { account, versionId });
    // A package has no version to open, so no key is stored for it and its mail goes out with an
    // empty body.
    const link = versionId ? `${address}/MobileApprovals?key=${key}` : '';
    company.mails.push({
      to: [String(account.record['UserPrincipalName'])],
      subject: `Please approve "${title}"`,
      body: link && `<a href="${link}">Open it</a>`,
      attachments: [],
    });
  }
}

function checkCount(count: number): void {
  // Nothing is converted here: 0 and 3 pass, while 1.5, -1, a missing value and the text "2" are
  // refused.
  if (!Number.isInteger(count) || count < 0) {
    throw new ServerError(`${count} is no number of approvals.`);
  }
}

/** The answer is the id of the approval set. */
function changeRequired({ request }: Call, { entity, note, setId }: Subject): string {
  checkCount(request.NumberRequired);
  entity.ApprovalsRequired = request.NumberRequired;
  note(`${request.NumberRequired} required`);
  return setId;
}

/** What names a document or a package in a request. */
interface EntityIds {
  VersionId?: string;
  PackageId?: string;
}

function approvalOperations(
  listName: 'VersionIds' | 'PackageIds',
  find: (call: Call, ids: EntityIds) => Subject,
): Service {
  return {
    SetCurrentUserApproval: {
      run: (call) => {
        // Clients send a list with nothing in it for the other kind.
        const ids: string[] = call.request[listName].filter(Boolean);
        // The id is handed over under both names, and each finder reads only its own.
        const subjects = ids.map((id) => find(call, { VersionId: id, PackageId: id }));
        return setDecisions(call, subjects);
      },
    },
    RequestApproval: {
      run: (call) => {
        const requests: (ApprovalRequest & EntityIds)[] = call.request;
        const subjects = requests.map((request) => find(call, request));
        return ask(call, requests, subjects);
      },
    },
    SetApprovalsRequired: { run: (call) => changeRequired(call, find(call, call.request)) },
  };
}

export const documentApprovalOperations = approvalOperations('VersionIds', findDocument);
export const packageWorksService = approvalOperations('PackageIds', findPackage);
