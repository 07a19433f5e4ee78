/*
 * Decides whose queue to show and passes the matching conditions on assignee and workflow to the
 * ordinary search.
 */
import type { Call } from '../operation.ts';
import { fieldCalled, type Condition } from '../search/criteria.ts';
import { waitingKinds } from '../search/entries.ts';
import { isIn, search } from '../search/search.ts';

/** What waits for the chosen user and the user's roles or, when none is chosen, for anybody. */
export function getWorkflowItems({ company, user, request }: Call) {
  const { ExcludeGroups, UserId, WorkflowId, ...others } = request;
  const isRestricted = company.settings.some(
    ({ Name, Value }) => Name === 'workflowQueuesRestricted' && Value === 'true',
  );
  // Under the restriction, anybody but an instance admin gets their own queue, whatever UserId was
  // sent.
  const queueId = isRestricted && !user.record.InstanceAdmin ? user.record.Id : UserId;
  const queue = company.accounts.find(({ record }) => record.Id === queueId)?.record;
  const assignee = fieldCalled('DFWfAssigneeId');
  const conditions: Condition[] = [
    queue
      ? isIn('DFWfAssigneeId', [queue.Id, ...(ExcludeGroups ? [] : queue.RoleMembership)])
      : (entry) => entry.valuesOf(assignee).length > 0,
    ...(WorkflowId ? [isIn('DFWfId', [WorkflowId])] : []),
  ];
  // Later spreads win, so waitingKinds and the 0 replace what the request holds under the same
  // names.
  return search(company, user, { ...others, ...waitingKinds, PredefinedSearch: 0 }, ...conditions);
}
