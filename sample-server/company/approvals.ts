import { randomUUID } from 'node:crypto';
import { ServerError } from '../protocol.ts';
import { assigneeName, isRole, type User } from './people.ts';

/** Flags of a decision or of the request for one. A decision that no longer counts has `was`. */
export const approvalStates = { approved: 1, denied: 2, fromGroup: 4, was: 4096, requested: 8192 };

export interface Approval {
  Id: string;
  /** Whose decision it is; while it is requested, it may be a role. */
  UserId: string;
  UserName: string;
  CreatedOn: Date;
  Reason: string;
  State: number;
}

export function isRequested({ State }: Approval): boolean {
  return (State & approvalStates.requested) > 0;
}

/** Whether somebody has decided so and has not taken it back. */
export function stands({ State }: Approval, decision: 'approved' | 'denied'): boolean {
  return (State & approvalStates[decision]) > 0 && !(State & approvalStates.was);
}

/** The decision of a user that counts. */
export function findDecision(approvals: readonly Approval[], userId: string) {
  return approvals.find(
    (approval) =>
      approval.UserId === userId && (stands(approval, 'approved') || stands(approval, 'denied')),
  );
}

function createApproval(userId: string, State: number, Reason: string, CreatedOn: Date): Approval {
  return {
    Id: randomUUID(),
    UserId: userId,
    UserName: assigneeName(userId),
    CreatedOn,
    Reason,
    State,
  };
}

/** Takes back what a user has decided; the entry stays for the history. */
function withdraw(approvals: readonly Approval[], userId: string): Approval[] {
  const decision = findDecision(approvals, userId);
  return approvals.map((approval) =>
    approval === decision ? { ...approval, State: approval.State | approvalStates.was } : approval,
  );
}

/** Asks a user or the members of a role, whose earlier decisions no longer count. */
export function requestApproval(approvals: readonly Approval[], id: string, now: Date): Approval[] {
  const state = approvalStates.requested | (isRole(id) ? approvalStates.fromGroup : 0);
  return [
    ...withdraw(approvals, id).filter((other) => other.UserId !== id || !isRequested(other)),
    createApproval(id, state, `Requested from:${assigneeName(id)}`, now),
  ];
}

/** Puts a user's decision in the place of the request that it answers. */
export function decide(
  approvals: readonly Approval[],
  { Id, RoleMembership }: Pick<User, 'Id' | 'RoleMembership'>,
  decision: 'approved' | 'denied',
  reason: string,
  now: Date,
): Approval[] {
  const requests = approvals.filter(isRequested);
  const answered =
    requests.find(({ UserId }) => UserId === Id) ??
    requests.find(({ UserId }) => RoleMembership.includes(UserId));
  const state = approvalStates[decision] | ((answered?.State ?? 0) & approvalStates.fromGroup);
  return [
    ...withdraw(approvals, Id).filter((other) => other !== answered),
    createApproval(Id, state, reason, now),
  ];
}

/** Takes a user's decision back and asks for another. */
export function recall(approvals: readonly Approval[], { Id }: User, now: Date): Approval[] {
  if (!findDecision(approvals, Id)) throw new ServerError('You have decided nothing to recall.');
  return requestApproval(approvals, Id, now);
}
