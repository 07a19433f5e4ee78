import type { OxGridColumn } from '@platform/grid/model/grid-column';
import { appStrings } from '@client/strings/app-strings';

/**
 * The columns of a user who has chosen none, for the queue as for the requests. Their widths are stored
 * for other clients; here `client/shell/results/result-columns.ts` finds those that are shown.
 */
export function createDefaultColumns(): OxGridColumn[] {
  const columns: OxGridColumn[] = [
    { field: 'extension', title: appStrings.type, width: 80 },
    { field: 'title', title: appStrings.title, width: 150 },
    { field: 'DFWfId', title: appStrings.wfName, width: 150 },
    { field: 'DFWfStep', title: appStrings.wfStep, width: 150 },
    { field: 'DFWfOwnerId', title: appStrings.wfOwner, width: 150 },
    { field: 'DFWfAssigneeId', title: appStrings.wfAssignee, width: 150 },
    { field: 'DFPriority', title: appStrings.priority, width: 100 },
    { field: 'dueDate', title: appStrings.dueDate, width: 100, filter: 'date' },
    { field: 'appDisplay', title: appStrings.approvals, width: 180, minResizableWidth: 100 },
  ];
  return [
    { field: 'Id', title: appStrings.id, hidden: true, class: 'grid' },
    ...columns.map((column, index) => ({
      minResizableWidth: 80,
      ...column,
      orderIndex: index + 1,
    })),
  ];
}
