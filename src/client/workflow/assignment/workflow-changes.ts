/*
 * Turns a filled dialog model into one call of the workflow service and deals with its answer.
 * `run` checks that there is something to act on, lets `send` choose the operation and subscribes
 * to the answer. A refusal ends in a notice. Otherwise a new assignee is first noted in the open
 * document, and `finish` then tells viewer and lists and may lead the user on. Changes for a whole
 * search take the same path, with a request made by `createBatchRequest`.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { Observable } from 'rxjs';
import { RetrieveEvents } from '@client/data/client-events';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { userPreferences } from '@client/data/constants/user-preferences';
import { EntityType } from '@client/data/enums/entity-enums';
import { Concatenation } from '@client/data/enums/search-enums';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { Notices } from '@client/data/notices';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import { FieldedCriterion } from '@client/data/records/search-records';
import {
  AssignWorkflowRequest,
  BatchWorkflowRequest,
  ChangeAssigneeRequest,
  ResetWorkflowsRequest,
  WFDocumentListRequest,
} from '@client/data/records/workflow-requests';
import { SearchGridResultService } from '@client/data/results/search-grid-result-service';
import { isRefused } from '@client/data/server/answers';
import { awaitOverride } from '@client/data/server/overridable-exception';
import { DataStoreService } from '@client/data/store/data-store-service';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import { StepChanges } from '../tasks/step-changes';
import { workflowDialogs } from './assign-workflow-dialog-model';
import type { AssignWorkflowDialogModel, WorkflowDialogData } from './assign-workflow-dialog-model';

/** What users read when the server refuses a change without saying why. */
const refusals: Partial<Record<string, AppStringKey>> = {
  restart: 'workflowRestartFailedMsg',
  remove: 'removeFromWfFailed',
};

/** Makes the changes that the workflow dialogs ask for, and tells lists and viewer of them. */
@Injectable({ providedIn: 'root' })
export class WorkflowChanges {
  private readonly dataStore = inject(DataStoreService);
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);
  private readonly preferences = inject(UserPreferenceService);
  private readonly results = inject(SearchGridResultService);
  private readonly router = inject(Router);
  private readonly stepChanges = inject(StepChanges);
  private readonly workflowService = inject(WorkflowService);

  /** Does what the dialog was opened for. Without anything to act on, nothing is sent. */
  run(dialog: AssignWorkflowDialogModel): void {
    const { eventName, search, seen, wfDocIds } = dialog.data;
    const { does } = workflowDialogs[eventName];
    // An assignment may pass without workflow ids, since it names its documents by version and
    // package ids. A search passes because its criteria say what is meant.
    if (!search && !wfDocIds.length && does !== 'assign') {
      this.notices.warn(appStrings.selectDocumentInWorkflow);
      return;
    }
    // Taken before sending, since the user can move on while the answer is awaited; `finish`
    // compares it with the address of that moment.
    const { url } = this.router;
    const change = this.send(dialog);
    // With `seen`, the change goes through StepChanges together with the place the user saw, and
    // isn't sent if the server reports another step by then.
    const answers = seen ? this.stepChanges.make(change, seen) : change.pipe(awaitOverride());
    answers.subscribe((answer) => {
      if (isRefused(answer)) {
        // Only a restart and a removal have texts of their own; the other kinds fall back to the
        // general one.
        this.notices.fail(appStrings[refusals[does] ?? 'workflowNotChanged']);
      } else {
        // This comes before `finish`, whose broadcasts may make others read the open document;
        // they then find the new assignee there.
        if (does === 'changeAssignee') {
          this.noteAssignee(dialog);
        }
        this.finish(dialog, url);
      }
    });
  }

  /** Else the server's new assignee would stop what the user does before the open document comes anew. */
  private noteAssignee({ data, selectedUserGroup }: AssignWorkflowDialogModel): void {
    // The store may hold no viewer data, and an open document outside any workflow has no `Id`; in
    // both cases there is nothing to note. The list of ids is compared because a change made from
    // a list may concern other documents than the open one.
    const open = this.dataStore.peek<ViewerDataModel>(DataStoreKeys.ViewerData)?.getWFDocument();
    if (open?.Id && data.wfDocIds.includes(open.Id)) {
      open.AssigneeId = selectedUserGroup;
    }
  }

  /**
   * The names taken apart here are those of the request fields, so the requests below can use them
   * in short form. The switch has no default: under strict null checks, a new kind of dialog
   * without a case fails to compile.
   */
  private send(dialog: AssignWorkflowDialogModel): Observable<unknown> {
    const { workflowService } = this;
    const { eventName, packageIds, search, versionIds, wfDocIds: WFDocumentIds } = dialog.data;
    const { recordWFEnabled: Record, selectedUserGroup: Id } = dialog;
    switch (workflowDialogs[eventName].does) {
      case 'assign': {
        const request = new AssignWorkflowRequest({
          WorkflowId: dialog.selectedWorkflow,
          VersionIds: versionIds,
          PackageIds: packageIds,
          ReplaceWorkflow: true,
          SaveHistory: dialog.retainWFHistoryEnabled,
          Record,
        });
        // Assigning and changing a workflow share this case. Only the presence of `search` decides
        // whether the chosen ids or the criteria of the search are sent.
        return search
          ? workflowService.BatchAssignWorkflow(createBatchRequest(search, request))
          : workflowService.assignWorkflow(request);
      }
      case 'restart': {
        // Stays undefined if the box was never touched, which differs from false, the value of a
        // box that was cleared.
        const ClearChat = dialog.removeChatHistoryEnabled;
        const request = new ResetWorkflowsRequest({ WFDocumentIds, ClearChat, Record });
        return search
          ? workflowService.BatchResetWorkflow(createBatchRequest(search, request))
          : workflowService.resetWorkflows(request);
      }
      case 'changeAssignee': {
        const SendNotification = dialog.sendEmailOption;
        // The chosen user or role is sent twice, as `Id` and as `AssigneeId`.
        return workflowService.changeAssignee(
          new ChangeAssigneeRequest({ WFDocumentIds, Id, AssigneeId: Id, SendNotification }),
        );
      }
      case 'terminate':
        return workflowService.terminateWorkflows(new WFDocumentListRequest({ WFDocumentIds }));
      case 'remove':
        return workflowService.RemoveItemsFromWorkflow(
          new WFDocumentListRequest({ WFDocumentIds }),
        );
    }
  }

  /** The address is that of the screen on which the change was made. */
  private finish(dialog: AssignWorkflowDialogModel, address: string): void {
    const { eventName, search, versionIds, viewerEvent } = dialog.data;
    // Kept as a function because the way to the queue must put the refresh off until the
    // navigation is done, while the other ways call it at once.
    const refreshLists = () => this.events.broadcast(RetrieveEvents.RefreshGridResult);
    this.notices.succeed(appStrings.changesSavedSuccess);
    // The viewer gets the whole dialog, so a listener can read what was chosen.
    if (viewerEvent) {
      this.events.broadcast(viewerEvent, dialog);
    }
    // Only an assignment of chosen documents leads on to another screen. The other kinds, and
    // changes for a search, end with the refresh.
    if (search || workflowDialogs[eventName].does !== 'assign') {
      refreshLists();
      return;
    }
    const { additionalActionOption } = dialog;
    const { Key, Value } = this.preferences.entryOf(
      userPreferences.workflowAddAction,
      additionalActionOption,
    );
    // The choice is stored even for a user who has left the screen. It goes under the preference
    // that WorkflowDialogs reads when it opens the next dialog.
    this.preferences.setUserPreferenceLocal(Key, Value);
    // Who has gone elsewhere in the meantime stays there.
    const next = this.router.url === address ? additionalActionOption : 'addActNone';
    if (next === 'addActViewQueue') {
      // Only then does the queue hear of the change.
      void this.router.navigateByUrl('/workflow').then(refreshLists);
      return;
    }
    refreshLists();
    // A change made from the viewer doesn't bring up the list, and without version ids there would
    // be nothing to list.
    if (next === 'addActViewItems' && !viewerEvent && versionIds.length) {
      // By now others may be selected.
      const type = EntityType.DocumentVersion;
      this.results.showSelectedItems(versionIds.map((id) => ({ id, type })));
    }
  }
}

/**
 * Repeats a search for a change of all that it finds, though the list may have asked for fewer rows.
 * Packages are left alone.
 */
function createBatchRequest(
  { request, total }: Required<WorkflowDialogData>['search'],
  Action: object,
): BatchWorkflowRequest {
  const { AND } = Concatenation;
  // A search by text alone has no fielded criteria. This single criterion, which names no field,
  // then takes their place.
  const everything = new FieldedCriterion({ Concatenation: AND, GroupConcatenation: AND });
  // The spread must stay first, since the lines after it override what it brings. Folder, inbox
  // and content type come through unchanged and keep the change within the bounds of the search,
  // while `MaxRows` grows, say, from 500 to a total of 568.
  return new BatchWorkflowRequest({
    ...request,
    MaxRows: total,
    ResultId: undefined,
    ContentTypeTitle: undefined,
    ContainerName: undefined,
    IncludePackages: false,
    SaveAsRecent: false,
    FieldedCriteria: request.FieldedCriteria.length ? request.FieldedCriteria : [everything],
    Action,
  });
}
