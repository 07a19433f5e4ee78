/*
 * Puts together the settings with which the shared work list shows approval requests, and leaves
 * the searching, the menu and the rows to it. The component keeps no state of its own: the rows
 * live in the injected list, and a new request comes from the shared maker of requests.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { userPreferences } from '@client/data/constants/user-preferences';
import { ContextMenuType } from '@client/data/enums/action-enums';
import { PredefinedSearch } from '@client/data/enums/search-enums';
import { ApprovalRequestsActionsMenuModel } from './approval-requests-actions-menu-model';
import { ApprovalRequestsList } from './approval-requests-list';
import { WorkList } from './work-list';
import type { WorkListSettings } from './work-list';
import { WorkRequests } from './work-requests';

/** Lists what the user is asked to approve. */
@Component({
  selector: 'app-approvalRequests',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [WorkList],
  template: `<app-work-list [settings]="settings" />`,
})
export class ApprovalRequests {
  private readonly requests = inject(WorkRequests);
  protected readonly settings: WorkListSettings = {
    title: 'approvals',
    address: '/approvalRequests',
    contextMenuType: ContextMenuType.ApprovalRequests,
    columns: userPreferences.approvalRequestColumns,
    list: inject(ApprovalRequestsList),
    // Must stay an arrow function: the work list takes createRequest out of the settings and calls
    // it by itself, so a plain method would lose its `this`.
    createRequest: () => this.requests.create(PredefinedSearch.MyApprovals),
    createMenu: (actions) => new ApprovalRequestsActionsMenuModel(actions),
  };
}
