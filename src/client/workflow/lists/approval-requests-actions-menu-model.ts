/*
 * Declares as data what the base menu model needs for approval requests: the id of the menu set,
 * the preference that holds the favourites, and the table of entries. The class adds no methods,
 * so all behaviour comes from the base class. The approval requests screen makes an instance
 * through the createMenu of its settings.
 */
import { userPreferences } from '@client/data/constants/user-preferences';
import type { MenuEntry } from '@client/data/context-menu-view-model';
import { ApprovalRequestsActionId as Action } from '@client/data/enums/action-enums';
import { ResultActionsMenuModel } from '@client/shell/action-menu/result-actions-menu-model';

/** The actions on requests for approvals. */
export class ApprovalRequestsActionsMenuModel extends ResultActionsMenuModel<Action> {
  protected override readonly menuSetId = 'ApprovalRequests_Actions';
  protected override readonly favourites = userPreferences.approvalRequestFavourites;
  /**
   * The two batch entries name BatchActions as their third element, and the entry of BatchActions
   * itself stands before them.
   */
  protected override readonly entries: readonly MenuEntry<Action>[] = [
    [Action.View, 'resultActionsView'],
    [Action.Email, 'email'],
    [Action.ModifySecurity, 'changeSecurity'],
    [Action.SaveCopy, 'resultActionsDownload'],
    [Action.BatchActions, 'batchActions'],
    [Action.BatchChangeWf, 'changeWorkflow', Action.BatchActions],
    [Action.BatchRestartWf, 'restartWf', Action.BatchActions],
    [Action.Delete, 'deleteDocument'],
    [Action.ColumnChooser, 'columnChooser'],
  ];
}
