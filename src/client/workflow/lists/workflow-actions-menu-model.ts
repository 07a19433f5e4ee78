/*
 * Declares as data the menu for items of a workflow queue: its set id, the preference for the
 * favourites and the entries. Whatever is done with them happens in the base class. The workflow
 * queue makes an instance through the createMenu of its settings.
 */
import { userPreferences } from '@client/data/constants/user-preferences';
import type { MenuEntry } from '@client/data/context-menu-view-model';
import { WorkflowActionId as Action } from '@client/data/enums/action-enums';
import { ResultActionsMenuModel } from '@client/shell/action-menu/result-actions-menu-model';

/** The actions on the items of a workflow queue. */
export class WorkflowActionsMenuModel extends ResultActionsMenuModel<Action> {
  protected override readonly menuSetId = 'Workflow_Actions';
  protected override readonly favourites = userPreferences.workflowFavourites;
  /**
   * The four entries that act on a workflow name Workflow as their third element, and its own
   * entry stands before them.
   */
  protected override readonly entries: readonly MenuEntry<Action>[] = [
    [Action.View, 'resultActionsView'],
    [Action.Email, 'email'],
    [Action.SaveCopy, 'resultActionsDownload'],
    [Action.Workflow, 'workflow'],
    [Action.AssignWorkflow, 'assignWorkflow', Action.Workflow],
    [Action.ChangeAssignee, 'changeAssignee', Action.Workflow],
    [Action.RestartWorkFlow, 'restartWf', Action.Workflow],
    [Action.TerminateWorkflow, 'terminateWf', Action.Workflow],
    [Action.Delete, 'deleteDocument'],
    [Action.ColumnChooser, 'columnChooser'],
  ];
}
