/*
 * Decides which actions the menu over search results offers, how they nest, and when one is
 * hidden. The table of entries and the favourites preference go to the base class as fields. It
 * also gets a hiding rule here, which weighs the kind of device against the number of rows.
 */
import { userPreferences } from '@client/data/constants/user-preferences';
import type { MenuEntry } from '@client/data/context-menu-view-model';
import { RetrieveActionId as Action } from '@client/data/enums/action-enums';
import type { MenuActionsPort } from '@client/data/ports/menu-actions-port';
import type { ResultRow } from '@client/data/results/result-row';
import { ResultActionsMenuModel } from '@client/shell/action-menu/result-actions-menu-model';

/**
 * The third element names the entry under which an action nests; without it the action stands at
 * the top level. Text keys may repeat, as 'restartWf' does under Workflow and BatchActions, so the
 * action is what tells two entries apart.
 */
const entries: readonly MenuEntry<Action>[] = [
  [Action.View, 'resultActionsView'],
  [Action.Email, 'email'],
  [Action.Export, 'export'],
  [Action.ExportToCsv, 'exportToCSV', Action.Export],
  [Action.ExportToHtml, 'exportToHTML', Action.Export],
  [Action.Merge, 'merge'],
  [Action.ModifySecurity, 'changeSecurity'],
  [Action.MoveTo, 'moveTo'],
  [Action.RecordManagement, 'tk_RecordsManagement'],
  [Action.RecordCategory, 'recordCategory', Action.RecordManagement],
  [Action.Freeze, 'freeze', Action.RecordManagement],
  [Action.UnFreeze, 'unfreeze', Action.RecordManagement],
  [Action.SetCutOffDate, 'cutoff', Action.RecordManagement],
  [Action.Remove, 'remove'],
  [Action.RemoveInboxAndFolder, 'removeFolderOrInbox', Action.Remove],
  [Action.RemoveFolder, 'removeFromFolders', Action.Remove],
  [Action.RemoveInbox, 'removeFromInbox', Action.Remove],
  [Action.RequestApproval, 'requestApproval'],
  [Action.SaveCopy, 'resultActionsDownload'],
  [Action.Workflow, 'workflow'],
  [Action.AssignWorkflow, 'assignWorkflow', Action.Workflow],
  [Action.ChangeAssignee, 'changeAssignee', Action.Workflow],
  [Action.RestartWorkFlow, 'restartWf', Action.Workflow],
  [Action.TerminateWorkflow, 'terminateWf', Action.Workflow],
  [Action.BatchActions, 'batchActions'],
  [Action.BatchChangeWf, 'changeWorkflow', Action.BatchActions],
  [Action.BatchRestartWf, 'restartWf', Action.BatchActions],
  [Action.Delete, 'delete'],
  [Action.ColumnChooser, 'columnChooser'],
];

/**
 * Matched by the id alone, without a look at the parent: ExportToCsv is hidden because it is
 * listed itself, not because Export is.
 */
const notOnPhones: readonly Action[] = [
  Action.Export,
  Action.ExportToCsv,
  Action.ExportToHtml,
  Action.Merge,
  Action.RecordManagement,
  Action.Remove,
];
const onlyForSelection: readonly Action[] = [Action.Email, Action.Freeze, Action.UnFreeze];

/** The actions on the results of a search. */
export class RetrieveActionsMenuModel extends ResultActionsMenuModel<Action> {
  protected override readonly menuSetId = 'Retrieve_Actions';
  protected override readonly entries = entries;
  protected override readonly favourites = userPreferences.retrieveFavourites;

  constructor(
    actions: MenuActionsPort,
    private readonly isMobile: boolean,
  ) {
    // isMobile and the fields above get their values after this call returns, so the base
    // constructor can't rely on them or on isHidden.
    super(actions);
  }

  /**
   * Either reason is enough. On a phone Merge is hidden even with three rows; on a desktop Email
   * is hidden with no rows and passes with one.
   */
  protected override isHidden(id: Action, rows: readonly ResultRow[]): boolean {
    return (
      (this.isMobile && notOnPhones.includes(id)) || (!rows.length && onlyForSelection.includes(id))
    );
  }
}
