/*
 * Gathers the ids a workflow change needs and opens the fitting dialog. Rows of a list, the open
 * document and a whole search each have their own entry, and all three end in `open` with the same
 * kind of data. Terminating and removing need only a question; the others get the slide-out, whose
 * OK leads through `confirm`. Either way WorkflowChanges runs the one model that was created on
 * opening.
 */
import { Injectable, inject } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { ViewerEvents } from '@client/data/client-events';
import type { RetrieveEvents } from '@client/data/client-events';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { userPreferences } from '@client/data/constants/user-preferences';
import { Utilities } from '@client/data/conversions/utilities';
import { EntityType } from '@client/data/enums/entity-enums';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { Notices } from '@client/data/notices';
import type { ListAnswer } from '@client/data/proxies/workflow-service';
import type { SearchRequest } from '@client/data/records/search-records';
import { firstValueOfField, typeOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { DataStoreService } from '@client/data/store/data-store-service';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { createOkButtons } from '@client/shell/dialogs/dialog-buttons';
import { appStrings } from '@client/strings/app-strings';
import { AssignWorkflowDialogModel, workflowDialogs } from './assign-workflow-dialog-model';
import type { WorkflowDialogData, WorkflowDialogName } from './assign-workflow-dialog-model';
import { WorkflowChanges } from './workflow-changes';
import { WorkflowDialog } from './workflow-dialog';

/** What the dialogs can be opened for. */
export type RowsDialog = Extract<WorkflowDialogName, `Retrieve.${string}`>;
/**
 * Picked from the keys of `workflowDialogs` by prefix, so a new `Viewer.` event there is accepted
 * here as well. The removal is named on its own because its event lacks the prefix.
 */
export type DocumentDialog = Extract<WorkflowDialogName, `Viewer.${string}` | 'RemoveFromWorkFlow'>;
export type SearchDialog = (typeof RetrieveEvents)['BatchChangeWf' | 'BatchRestartWf'];

/** Opens the dialogs that put documents into workflows, or change their place there. */
@Injectable({ providedIn: 'root' })
export class WorkflowDialogs {
  private readonly changes = inject(WorkflowChanges);
  private readonly dataStore = inject(DataStoreService);
  private readonly notices = inject(Notices);
  private readonly preferences = inject(UserPreferenceService);
  private readonly shell = inject(OxShellService);

  /** For the selected rows of a list. */
  openForRows(eventName: RowsDialog, rows: readonly ResultRow[]): void {
    const { versionIds, wfDocIds } = findIds(eventName, rows);
    // Packages can only be part of an assignment. For other kinds a selected package adds nothing
    // here, but still counts among the selected rows.
    const packageIds =
      workflowDialogs[eventName].does === 'assign'
        ? rows.filter((row) => typeOf(row) === EntityType.Package).map(({ Id }) => Id)
        : [];
    // One id of any sort is enough to open. The number of rows goes along so that the dialog can
    // say when only some of them are concerned.
    if (wfDocIds.length || versionIds.length || packageIds.length) {
      this.open({ eventName, wfDocIds, versionIds, packageIds, selected: rows.length });
    } else {
      // Rows without a usable id get the hint about documents in a workflow; with no rows at all,
      // the notice falls back to its own text.
      this.notices.askToSelect(rows.length ? appStrings.selectDocumentInWorkflow : undefined);
    }
  }

  /** For the document that the viewer shows. */
  openForDocument(eventName: DocumentDialog, document: ViewerDataModel): void {
    const { LatestVersionId } = document.DocumentPackage.VersionStateInfo;
    const place = document.getWFDocument();
    const { Id } = place;
    const { AssignWorkflow, RefreshWorkflow, RemoveFromWorkFlow } = ViewerEvents;
    // These two events are passed back to the viewer under their own names. For the others, such
    // as a restart, it hears `RefreshWorkflow` instead.
    const ownEvents: readonly string[] = [AssignWorkflow, RemoveFromWorkFlow];
    // `seen` is left out for an assignment, which thus isn't held to the step the user saw. A
    // document outside any workflow yields no workflow id, and WorkflowChanges then warns instead
    // of sending any change but an assignment.
    this.open({
      eventName,
      wfDocIds: Id ? [Id] : [],
      versionIds: LatestVersionId ? [LatestVersionId] : [],
      packageIds: [],
      seen: eventName !== AssignWorkflow && Id ? place : undefined,
      viewerEvent: ownEvents.includes(eventName) ? eventName : RefreshWorkflow,
    });
  }

  /** For all that the search of the list on screen has found. The server hears what is selected, too. */
  openForSearch(eventName: SearchDialog, rows: readonly ResultRow[]): void {
    const request = this.dataStore.peek<SearchRequest>(DataStoreKeys.SearchRequest);
    const result = this.dataStore.peek<ListAnswer>(DataStoreKeys.SearchResult);
    // A total of 0 is treated like a missing search: there is nothing to change, so only the
    // warning appears. Otherwise the total becomes both the number in the question and the row
    // limit of the request.
    if (request && result?.Total) {
      const search = { request, total: result.Total };
      this.open({ eventName, ...findIds(eventName, rows), packageIds: [], search });
    } else {
      this.notices.show(appStrings.searchForBatch, OxToastType.Warning);
    }
  }

  private open(data: WorkflowDialogData): void {
    const { cancel, does, ok, title: titleKey } = workflowDialogs[data.eventName];
    const title = appStrings[titleKey];
    const okText = appStrings[ok];
    // The stored preference decides which follow-up is chosen when the dialog opens.
    const option = this.preferences.read(userPreferences.workflowAddAction);
    const dialog = new AssignWorkflowDialogModel(data, option);
    // Only kinds with a text here skip the slide-out. For the rest the lookup yields undefined,
    // which the cast hides from the compiler, so the check below is needed.
    const texts = {
      terminate: appStrings.terminateWfMessage,
      remove: appStrings.removeFromWfMessage,
    };
    const text = texts[does as keyof typeof texts];
    if (text) {
      // The number filled in is that of the workflow ids, not of the selected rows: with 5 rows
      // and 3 ids the user is asked about 3.
      const message = Utilities.FormatString(text, data.wfDocIds.length);
      askToConfirm(this.shell, { title, message, okText, run: () => this.changes.run(dialog) });
      return;
    }
    this.shell.pushSlidePanel(
      WorkflowDialog,
      new SlidePanelModel({
        title,
        buttons: createOkButtons(okText, appStrings[cancel]),
        data: dialog,
        // The model is the one the slide-out edits, so by the time OK is pressed it holds what the
        // user entered.
        onOkHandler: () => this.confirm(dialog, title),
      }),
    );
  }

  /** A change of many documents is asked about once more. */
  private confirm(dialog: AssignWorkflowDialogModel, title: string): void {
    const { search } = dialog.data;
    const run = () => this.changes.run(dialog);
    // After OK, a change for a search that found 568 documents first asks with that number and
    // runs only from the question. Without a search it runs at once.
    if (search) {
      const message = Utilities.FormatString(appStrings.batchWFPrompt, search.total);
      askToConfirm(this.shell, { title, message, run });
    } else {
      run();
    }
  }
}

/** The ids by which the server knows the documents of some rows. */
function findIds(eventName: WorkflowDialogName, rows: readonly ResultRow[]) {
  // Rows without a value are dropped, so the result can be shorter than the rows and its positions
  // don't match theirs. Three rows of which one is in no workflow give two workflow ids.
  const idsIn = (key: string) =>
    rows.map((row) => firstValueOfField(row, key) as string).filter(Boolean);
  // Version ids matter only for an assignment; the other kinds reach documents by their workflow
  // ids. Leaving them empty also keeps `openForRows` from opening a dialog that could change
  // nothing.
  return {
    wfDocIds: idsIn(AppConstants.WFDOCID),
    versionIds: workflowDialogs[eventName].does === 'assign' ? idsIn(AppConstants.VERSIONID) : [],
  };
}
