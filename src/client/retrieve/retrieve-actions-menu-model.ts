import { userPreferences } from '@client/data/constants/user-preferences';
import { ContextMenuViewModelBase } from '@client/data/context-menu-view-model';
import type { MenuEntry } from '@client/data/context-menu-view-model';
import { RetrieveActionId as Action } from '@client/data/enums/action-enums';
import type { MenuActionsPort } from '@client/data/ports/menu-actions-port';
import type { ResultRow } from '@client/data/results/result-row';
import type { ActionMenuData } from '@client/shell/action-menu/app-context-menu';

/** What the actions of result lists work on. */
export interface ResultsMenuData extends ActionMenuData {
  gridSelectedRows: ResultRow[];
}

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
export class RetrieveActionsMenuModel extends ContextMenuViewModelBase {
  constructor(
    private readonly actions: MenuActionsPort,
    private readonly isMobile: boolean,
  ) {
    super();
  }

  override initialize({ gridSelectedRows }: ResultsMenuData): void {
    const { id: rootMenuId } = this.rootMenuItem;
    const isHidden = (id: Action) =>
      (this.isMobile && notOnPhones.includes(id)) ||
      (!gridSelectedRows.length && onlyForSelection.includes(id));
    this.menuModel = {
      menuSetId: 'Retrieve_Actions',
      rootMenuId,
      items: this.createItems(entries, isHidden),
      onAction: ({ id }) => this.actions.triggerAction(id!, gridSelectedRows),
    };
    this.favsInputModel.userPrefKey = userPreferences.retrieveFavourites.key;
    this.favsInputModel.data = gridSelectedRows;
  }
}
