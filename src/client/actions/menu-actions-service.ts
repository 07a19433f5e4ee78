/*
 * Maps the ids of menu entries to functions and calls the one that belongs to a pressed entry,
 * with whatever its menu was opened for. Entries from lists get the selected rows, those of the
 * viewer get the model of the open document, and nothing checks at run time that id and selection
 * fit together. Small builder methods make the similar entries: they fix a dialog or an event
 * while the table is built and take the selection when the entry is pressed. Most of the work is
 * passed on to other services; moving, the audit trail and the events to the viewer are started
 * here.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { oxStrKey } from '@platform/core/utils/text';
import { OxShellService } from '@platform/shell/shell-service';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { ApprovalActions } from '@client/data/constants/approval-actions';
import {
  ApprovalRequestsActionId,
  RetrieveActionId,
  ViewerActionId,
  WorkflowActionId,
} from '@client/data/enums/action-enums';
import { EntityType } from '@client/data/enums/entity-enums';
import { AuditInfoDisplay } from '@client/data/enums/client-enums';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import type { MenuActionsPort } from '@client/data/ports/menu-actions-port';
import { typeOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { SearchGridResultService } from '@client/data/results/search-grid-result-service';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import type { ColumnChooserData } from '@client/shell/column-chooser/column-chooser';
import { openColumnChooser } from '@client/shell/column-chooser/open-column-chooser';
import { FolderFilter } from '@client/shell/folder-filter/folder-filter';
import type { FolderFilterData } from '@client/shell/folder-filter/folder-filter';
import { appStrings } from '@client/strings/app-strings';
import { WorkflowDialogs } from '@client/workflow/assignment/workflow-dialogs';
import type {
  DocumentDialog,
  RowsDialog,
  SearchDialog,
} from '@client/workflow/assignment/workflow-dialogs';
import { MyApprovalService } from '@client/workflow/my-approval/my-approval-service';
import type { ApprovalAction } from '@client/workflow/my-approval/my-approval-view-model';
import { ApprovalDialogs } from './approvals/approval-dialogs';
import { DeleteService } from './delete-service';
import { ExportService } from './export-service';
import { ImportActions } from './import/import-actions';
import { MergeService } from './merge-service';
import { RecordsDialogs } from './records/records-dialogs';
import type { RecordsDialogName } from './records/records-dialogs';
import { RemoveService } from './remove-service';
import { SecurityActions } from './security/security-actions';
import { SendingDialogs } from './sending/sending-dialogs';

/**
 * The rows are read-only because the list that they come from still uses them; actions filter or
 * map them into new arrays.
 */
type Rows = readonly ResultRow[];
/** What an entry does with what its menu was opened for: the selected rows, or the open document. */
type Action = (selection: never) => void;

/** Runs the actions of all action menus, by their ids. */
@Injectable({ providedIn: 'root' })
export class MenuActionsService implements MenuActionsPort {
  private readonly approvalDialogs = inject(ApprovalDialogs);
  private readonly deleteService = inject(DeleteService);
  private readonly events = inject(VyrEventService);
  private readonly exportService = inject(ExportService);
  private readonly importActions = inject(ImportActions);
  private readonly mergeService = inject(MergeService);
  private readonly myApproval = inject(MyApprovalService);
  private readonly notices = inject(Notices);
  private readonly recordsDialogs = inject(RecordsDialogs);
  private readonly removeService = inject(RemoveService);
  private readonly results = inject(SearchGridResultService);
  private readonly router = inject(Router);
  private readonly security = inject(SecurityActions);
  private readonly sending = inject(SendingDialogs);
  private readonly shell = inject(OxShellService);
  private readonly workflowDialogs = inject(WorkflowDialogs);

  /**
   * This and the next four are fields with arrow functions, so that several entries can share them
   * as plain values without losing "this". They must stand above the table, which reads them while
   * it is built; below it they would still be undefined.
   */
  private readonly view = (rows: Rows) =>
    this.results.showSelectedItems(this.results.generateViewerData(rows));
  private readonly deleteRows = (rows: Rows) => this.deleteService.askForRows(rows);
  private readonly emailRows = (rows: Rows) => this.sending.emailRows(rows);
  private readonly saveCopies = (rows: Rows) => this.sending.saveRows(rows);
  private readonly changeSecurity = (rows: Rows) => this.security.openForRows(rows);
  /**
   * The menus share one table, so equal ids in two enums would mean one entry, and the later one
   * would win. Partial makes the type admit that an id may have no entry.
   */
  private readonly actions: Readonly<Partial<Record<string, Action>>> = {
    [RetrieveActionId.View]: this.view,
    [WorkflowActionId.View]: this.view,
    [ApprovalRequestsActionId.View]: this.view,
    // The chooser gets the id of the entry itself as its data, which tells it whose columns are
    // meant. The selection is ignored, so this also works with no rows selected.
    [RetrieveActionId.ColumnChooser]: () => this.chooseColumns(RetrieveActionId.ColumnChooser),
    [WorkflowActionId.ColumnChooser]: () => this.chooseColumns(WorkflowActionId.ColumnChooser),
    [ApprovalRequestsActionId.ColumnChooser]: () =>
      this.chooseColumns(ApprovalRequestsActionId.ColumnChooser),
    // The rows go on unfiltered here and in the entries below; the service that gets them picks
    // the types it can handle and reports when too few are left. Merge, for example, drops folders
    // and then needs two documents.
    [RetrieveActionId.Merge]: (rows: Rows) => this.mergeService.askForRows(rows),
    [RetrieveActionId.MoveTo]: (rows: Rows) => this.moveTo(rows),
    // The first argument is the name of the export method to use, the same name that the export
    // proxy has for it.
    [RetrieveActionId.ExportToCsv]: (rows: Rows) =>
      this.exportService.export('ExportSelectedToCSV', rows),
    [RetrieveActionId.ExportToHtml]: (rows: Rows) =>
      this.exportService.export('ExportSelectedToHTML', rows),
    [RetrieveActionId.Delete]: this.deleteRows,
    [WorkflowActionId.Delete]: this.deleteRows,
    [ApprovalRequestsActionId.Delete]: this.deleteRows,
    [ViewerActionId.Delete]: this.forDocument((data) =>
      this.deleteService.askForDocument(data.documentId()!),
    ),
    [RetrieveActionId.RemoveInboxAndFolder]: (rows: Rows) =>
      this.removeService.removeContainers(rows),
    [RetrieveActionId.RemoveFolder]: (rows: Rows) => this.removeService.removeFromFolders(rows),
    [RetrieveActionId.RemoveInbox]: (rows: Rows) => this.removeService.removeFromInboxes(rows),
    [RetrieveActionId.Email]: this.emailRows,
    [WorkflowActionId.Email]: this.emailRows,
    [ApprovalRequestsActionId.Email]: this.emailRows,
    // This isn't wrapped in forDocument, because an open package can be emailed as well; the same
    // goes for saving a copy.
    [ViewerActionId.Email]: (data: ViewerDataModel) => this.sending.emailOpenDocument(data),
    [RetrieveActionId.SaveCopy]: this.saveCopies,
    [WorkflowActionId.SaveCopy]: this.saveCopies,
    [ApprovalRequestsActionId.SaveCopy]: this.saveCopies,
    [ViewerActionId.SaveCopy]: (data: ViewerDataModel) => this.sending.saveOpenDocument(data),
    [ViewerActionId.AuditTrail]: this.forDocument((data) => this.showAuditTrail(data)),
    [ViewerActionId.Import]: this.forDocument((data) => this.importActions.openForDocument(data)),
    [RetrieveActionId.ModifySecurity]: this.changeSecurity,
    [ApprovalRequestsActionId.ModifySecurity]: this.changeSecurity,
    [RetrieveActionId.RecordCategory]: this.keepRows('recordCategory'),
    [RetrieveActionId.Freeze]: this.keepRows('freeze'),
    [RetrieveActionId.UnFreeze]: this.keepRows('unfreeze'),
    [RetrieveActionId.SetCutOffDate]: this.keepRows('cutoff'),
    [ViewerActionId.Freeze]: this.keepDocument('freeze'),
    [ViewerActionId.UnFreeze]: this.keepDocument('unfreeze'),
    [ViewerActionId.SetCutOffDate]: this.keepDocument('cutoff'),
    [RetrieveActionId.AssignWorkflow]: this.changeRows(RetrieveEvents.AssignWorkflow),
    [WorkflowActionId.AssignWorkflow]: this.changeRows(RetrieveEvents.AssignWorkflow),
    [RetrieveActionId.ChangeAssignee]: this.changeRows(RetrieveEvents.ChangeAssignee),
    [WorkflowActionId.ChangeAssignee]: this.changeRows(RetrieveEvents.ChangeAssignee),
    [RetrieveActionId.RestartWorkFlow]: this.changeRows(RetrieveEvents.RestartWorkFlow),
    [WorkflowActionId.RestartWorkFlow]: this.changeRows(RetrieveEvents.RestartWorkFlow),
    [RetrieveActionId.TerminateWorkflow]: this.changeRows(RetrieveEvents.TerminateWorkflow),
    [WorkflowActionId.TerminateWorkflow]: this.changeRows(RetrieveEvents.TerminateWorkflow),
    [RetrieveActionId.BatchChangeWf]: this.changeAll(RetrieveEvents.BatchChangeWf),
    [ApprovalRequestsActionId.BatchChangeWf]: this.changeAll(RetrieveEvents.BatchChangeWf),
    [RetrieveActionId.BatchRestartWf]: this.changeAll(RetrieveEvents.BatchRestartWf),
    [ApprovalRequestsActionId.BatchRestartWf]: this.changeAll(RetrieveEvents.BatchRestartWf),
    [ViewerActionId.AssignWorkflow]: this.changeDocument(ViewerEvents.AssignWorkflow),
    [ViewerActionId.ChangeAssignee]: this.changeDocument(ViewerEvents.ChangeAssignee),
    [ViewerActionId.RestartWorkflow]: this.changeDocument(ViewerEvents.RestartWorkflow),
    [ViewerActionId.TerminateWorkflow]: this.changeDocument(ViewerEvents.TerminateWorkflow),
    [ViewerActionId.RemoveFromWorkflow]: this.changeDocument(ViewerEvents.RemoveFromWorkFlow),
    [ViewerActionId.Approve]: this.decide(ApprovalActions.Approve),
    [ViewerActionId.RecallApproval]: this.decide(ApprovalActions.RecallApproval),
    [ViewerActionId.Deny]: this.decide(ApprovalActions.Deny),
    [ViewerActionId.RecallDenial]: this.decide(ApprovalActions.RecallDenial),
    // Rows and the open model take different ways into the same service, since their ids are found
    // in different places.
    [RetrieveActionId.RequestApproval]: (rows: Rows) => this.approvalDialogs.requestForRows(rows),
    [ViewerActionId.RequestApproval]: (data: ViewerDataModel) =>
      this.approvalDialogs.requestForOpen(data),
    [ViewerActionId.SetRequired]: (data: ViewerDataModel) => this.approvalDialogs.setRequired(data),
    // The selection isn't passed on: the viewer that hears the event has its document open. For
    // rows, moveTo sends them along and uses another event.
    [ViewerActionId.MoveTo]: () =>
      this.askWhereTo(appStrings.ok, { event: ViewerEvents.MoveToSelected }),
    [ViewerActionId.FitWidth]: this.tellViewer(ViewerEvents.ZoomTo, ViewerActionId.FitWidth),
    [ViewerActionId.FitHeight]: this.tellViewer(ViewerEvents.ZoomTo, ViewerActionId.FitHeight),
    [ViewerActionId.FitWindow]: this.tellViewer(ViewerEvents.ZoomTo, ViewerActionId.FitWindow),
    [ViewerActionId.ViewImage]: this.tellViewer(ViewerEvents.ViewImage),
    [ViewerActionId.ViewNative]: this.tellViewer(ViewerEvents.ViewNative),
    [ViewerActionId.ViewSigned]: this.tellViewer(ViewerEvents.ViewSigned),
    [ViewerActionId.AlswaysShow]: this.showAuditInfo(AuditInfoDisplay.AlwaysShow),
    [ViewerActionId.AlwaysHide]: this.showAuditInfo(AuditInfoDisplay.AlwaysHide),
    [ViewerActionId.Inherit]: this.showAuditInfo(AuditInfoDisplay.Inherit),
  };

  /**
   * An id without an entry does nothing, and no error is raised.
   */
  triggerAction(actionId: string, selection: unknown): void {
    // The cast matches Action, whose parameter is never so that functions for rows and functions
    // for the viewer model fit into one table. The compiler therefore can't notice a selection of
    // the wrong kind; the caller must pass the one that belongs to the id.
    this.actions[actionId]?.(selection as never);
  }

  /** An action that the viewer has for documents only. */
  private forDocument(run: (data: ViewerDataModel) => void): Action {
    // The test for a document runs at each press, not when the table is built, because the open
    // model differs from press to press.
    return (data: ViewerDataModel) => {
      // A package has no document id and gets the warning instead. Behind this test the id is
      // certain, which is what lets the Delete entry assert it with an exclamation mark.
      if (data.documentId()) {
        run(data);
      } else {
        this.notices.warn(appStrings.mustSelectOneDoc);
      }
    };
  }

  private showAuditTrail(data: ViewerDataModel): void {
    this.shell.collapseSlidingPanel();
    // The names in the query don't match those of the model: EntityId carries the document id, and
    // DocumentId carries the version id.
    const queryParams = { EntityId: data.documentId(), DocumentId: data.versionId() };
    // Nobody waits for the navigation; void marks the promise as left alone on purpose.
    void this.router.navigate(['auditTrail'], { queryParams });
  }

  // How long documents are kept

  private keepRows(dialog: RecordsDialogName): Action {
    // The dialog's name is fixed when the table is built, the rows arrive with the press. So one
    // method serves four entries that differ only in that name.
    return (rows: Rows) => this.recordsDialogs.openForRows(dialog, rows);
  }

  private keepDocument(dialog: RecordsDialogName): Action {
    // It goes through forDocument, so for an open package the dialog isn't opened and the warning
    // appears.
    return this.forDocument((data) => this.recordsDialogs.openForDocument(dialog, data));
  }

  // Changes of workflows

  private changeRows(dialog: RowsDialog): Action {
    // The dialog is chosen by an event constant. The retrieve and workflow menus use the same
    // constants, so their entries behave alike.
    return (rows: Rows) => this.workflowDialogs.openForRows(dialog, rows);
  }

  private changeAll(dialog: SearchDialog): Action {
    // This opens for a search rather than for chosen rows, so an empty selection is no obstacle.
    // The cast is needed because the parameter takes its type, never, from Action.
    return (rows) => this.workflowDialogs.openForSearch(dialog, rows as readonly ResultRow[]);
  }

  private changeDocument(dialog: DocumentDialog): Action {
    return this.forDocument((data) => this.workflowDialogs.openForDocument(dialog, data));
  }

  /** An action for the open document. */
  private decide(action: ApprovalAction): Action {
    // There is no test for a document here, so an open package reaches the approval service too,
    // and that service decides what to answer.
    return (data: ViewerDataModel) => this.myApproval.open(action, data);
  }

  private showAuditInfo(display: AuditInfoDisplay): Action {
    // The three choices share one event, and the payload tells them apart.
    return this.tellViewer(ViewerEvents.AuditInfoAction, display);
  }

  /** An action that the open document carries out. */
  private tellViewer(event: string, payload?: string): Action {
    // The event goes out before the panel closes. Entries such as ViewImage send no payload, while
    // the Fit entries share ZoomTo and send their own action id to say which fit is meant.
    return () => {
      this.events.broadcast(event, payload);
      this.shell.collapseSlidingPanel();
    };
  }

  private chooseColumns(data: ColumnChooserData): void {
    openColumnChooser(this.shell, 'columnChooser', data);
  }

  /** Asks where to; the screen hears the answer, and moves the rows. */
  private moveTo(rows: Rows): void {
    // One folder among the rows is enough to limit the choice to folders. A document and a folder
    // give true, two documents give false but may still be moved, and inboxes alone lead to the
    // request to select something else.
    const types = rows.map(typeOf);
    // No inbox takes a folder.
    const displayFoldersOnly = types.includes(EntityType.Folder);
    if (displayFoldersOnly || types.includes(EntityType.Document)) {
      const event = RetrieveEvents.MoveToSelected;
      // The rows are passed on whole: an inbox selected next to a document is still among them, so
      // whoever hears the event has to expect other types.
      this.askWhereTo(appStrings.save, { event, displayFoldersOnly, rows });
    } else {
      this.notices.askToSelect(appStrings.multiSelectFolderOrDocument);
    }
  }

  /** Lets the user pick a folder or an inbox, which the event then brings. */
  private askWhereTo(okText: string, data: FolderFilterData): void {
    // Nothing is returned or awaited here. The panel gets the name of the event in its data, and
    // the answer comes back through that event. Since fromContentFields follows the spread, it is
    // true whatever the caller passes.
    this.shell.pushSlidePanel(
      FolderFilter,
      new SlidePanelModel({
        title: oxStrKey(appStrings.$id, 'moveTo'),
        buttons: [
          { id: 'ok', labelText: okText },
          { id: 'cancel', labelText: appStrings.cancel },
        ],
        data: { ...data, fromContentFields: true },
      }),
    );
  }
}
