/*
 * Adds two filters, one for the user and one for the workflow, to the shared work list. The
 * filters show what the list was last asked for, or the first request while there is none. A
 * choice goes through choose, which copies the current request, stores the filter as a preference
 * and searches; on the next visit createRequest reads that preference back. In the menus emptyGuid
 * stands for "all", while requests leave the field undefined, and idOf translates from one to the
 * other.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { finalize } from 'rxjs';
import { emptyGuid } from '@platform/core/utils/guid';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { OxDropdownButton } from '@platform/shell/actions/dropdown-button';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { userPreferences } from '@client/data/constants/user-preferences';
import { ContextMenuType } from '@client/data/enums/action-enums';
import { EntityType } from '@client/data/enums/entity-enums';
import { PredefinedSearch } from '@client/data/enums/search-enums';
import { UserLocalService } from '@client/data/lookups/user-local-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { UserService } from '@client/data/proxies/user-service';
import type { User } from '@client/data/records/session-records';
import type { SlimWorkflow } from '@client/data/records/workflow-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { copyOf } from '@client/shell/results/result-list';
import { appStrings } from '@client/strings/app-strings';
import { WorkList } from './work-list';
import type { WorkListSettings } from './work-list';
import { WorkRequests } from './work-requests';
import { WorkflowActionsMenuModel } from './workflow-actions-menu-model';
import { WorkflowQueueList } from './workflow-queue-list';
import type { QueueRequest } from './workflow-queue-list';

/** The workflows of the filter by what they take. */
const workflowGroups = [
  { id: 'document', takes: EntityType.DocumentVersion },
  { id: 'package', takes: EntityType.Package },
  { id: 'universal', takes: EntityType.DocumentVersion + EntityType.Package },
] as const;

type Filter = Pick<QueueRequest, 'UserId' | 'WorkflowId'>;

/** Lists what waits in workflows: for everybody, or for a chosen user. */
@Component({
  selector: 'app-workflow',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, OxDropdownButton, WorkList],
  templateUrl: './workflow-queue.html',
  styleUrl: './workflow-queue.scss',
})
export class WorkflowQueue {
  protected readonly strings = appStrings;
  /** Stands in for that of the list while the list has none. */
  private firstRequest?: QueueRequest;
  /**
   * Fields are set in the order in which they stand. The injected services must come before the
   * queues and workflows, which use them while they are made, and the queues before the model that
   * takes them.
   */
  private readonly dataStore = inject(DataStoreService);
  private readonly list = inject(WorkflowQueueList);
  private readonly preferences = inject(UserPreferenceService);
  private readonly requests = inject(WorkRequests);
  private readonly userLocalService = inject(UserLocalService);
  private readonly userService = inject(UserService);
  protected readonly settings: WorkListSettings = {
    title: 'workflow',
    address: '/workflow',
    contextMenuType: ContextMenuType.Workflow,
    columns: userPreferences.workflowColumns,
    list: this.list,
    // An arrow function, because the work list calls it apart from the settings.
    createRequest: () => this.createRequest(),
    createMenu: (actions) => new WorkflowActionsMenuModel(actions),
  };
  /** Empty for users who may not see the queues of others. */
  protected readonly queues = this.createQueues();
  protected readonly queueModel: OxComboBoxModel = {
    data: this.queues,
    textField: 'name',
    valueField: 'id',
    preventAutoFocus: true,
  };
  protected readonly workflows = this.createWorkflows();

  /**
   * A request without a user shows as the "all" entry of the combo box.
   */
  protected get queueId(): string {
    return this.filter.UserId ?? emptyGuid;
  }

  /**
   * Falls back to "all" both when no workflow is chosen and when the chosen one is not among those
   * offered.
   */
  protected get selectedWF(): string {
    const { WorkflowId } = this.filter;
    return this.workflows.find(({ id }) => id === WorkflowId)?.caption ?? appStrings.all;
  }

  /** Shows another queue or workflow, and remembers it for the next time. */
  protected choose(changes: Filter): void {
    // Builds on the latest request, even if its answer is still to come, so that two quick choices
    // add up: a user picked first is kept when a workflow is picked next.
    const former = this.list.wanted ?? this.createRequest();
    // Start goes back to 0, since a position in the former list means nothing in another one.
    const request = copyOf(former, { Start: 0, ...changes });
    // Stored before the answer is here, which is why a failed search has to store the former
    // choice again below.
    this.remember(request);
    this.list
      .search(request)
      .pipe(
        finalize(() => {
          // Runs on success, on failure and when the search is dropped. Say A is shown and B is
          // chosen: if B fails, the list shows and wants A again, so A is stored. If C was chosen
          // meanwhile, what is wanted differs from what is shown, and nothing is stored over C.
          const { request: shown, wanted } = this.list;
          // A failure has brought the former choice back.
          if (shown && shown === wanted && shown !== request) {
            this.remember(shown);
          }
        }),
      )
      .subscribe();
  }

  /**
   * Turns the "all" entry, and a choice that is empty or missing, into undefined, which a request
   * takes as no filter.
   */
  protected idOf(choice: unknown): string | undefined {
    return choice && choice !== emptyGuid ? String(choice) : undefined;
  }

  private get filter(): Filter {
    return this.list.wanted ?? this.firstRequest ?? {};
  }

  private remember({ UserId, WorkflowId }: Filter): void {
    // No user is stored as emptyGuid, the id of the "all" entry, whereas no workflow is stored as
    // undefined. createRequest copes with both.
    const filters = { userId: UserId ?? emptyGuid, workflowId: WorkflowId };
    const entry = this.preferences.entryOf(userPreferences.workflowFilters, filters);
    this.userService.setPreferences([entry]).subscribe();
  }

  private createRequest(): QueueRequest {
    const { userId, workflowId } = this.preferences.read(userPreferences.workflowFilters);
    // A stored choice counts only while the menus still offer it. A workflow that has since been
    // hidden from the filter is dropped, and so is a stored user when the queues are empty.
    const isOffered = (items: readonly { id: string }[], id?: string | null) =>
      items.some((item) => item.id === id);
    // Object.assign changes the new request itself, so the field and the caller share one object.
    // The filters can thus show the first choice before the list has taken the request over.
    this.firstRequest = Object.assign(this.requests.create(PredefinedSearch.MyWorkflows), {
      UserId: isOffered(this.queues, userId) ? this.idOf(userId) : undefined,
      WorkflowId: isOffered(this.workflows, workflowId) ? this.idOf(workflowId) : undefined,
      ExcludeGroups: this.preferences.read(userPreferences.workflowExcludeGroups),
    });
    return this.firstRequest;
  }

  private createQueues(): { id: string; name: string }[] {
    const { userLocalService } = this;
    const user = this.dataStore.peek<User>(DataStoreKeys.CurrentUser);
    // Without a signed-in user in the store, or without the right to choose, even the "all" entry
    // is left out.
    if (!user || !userLocalService.mayChooseQueue()) {
      return [];
    }
    const all = { id: emptyGuid, name: appStrings.all };
    const users = userLocalService.getFilteredUserQueues(user);
    return [all, ...users.map(({ Id, Username }) => ({ id: Id!, name: Username ?? '' }))];
  }

  private createWorkflows(): OxActionItem[] {
    // While the store has no workflows, the menu consists of "all" alone.
    const known = this.dataStore.peek<SlimWorkflow[]>(DataStoreKeys.Workflows) ?? [];
    const onAction = (_model: object, { id }: OxActionItem) =>
      this.choose({ WorkflowId: this.idOf(id) });
    const groups = workflowGroups.map(({ id: parent, takes }) => {
      const members = known
        .filter(({ EntityRequirement, HideFromFilter }) => {
          // Compares for equality, so each workflow falls into one group at most: one that takes
          // both documents and packages stands under "universal" and not under the other two as
          // well.
          return EntityRequirement === takes && !HideFromFilter;
        })
        .map(({ Id, Name }) => ({ id: Id!, caption: Name, parent, onAction }));
      const group = { id: parent, caption: appStrings[parent], icon: 'mdi mdi-file-document' };
      // A group without members loses its heading too. With two workflows for documents and none
      // else, the menu holds "all", the document heading and those two.
      return members.length ? [group, ...members] : [];
    });
    // Headings have no onAction; only this entry and the workflows themselves lead to a choice.
    return [{ id: emptyGuid, caption: appStrings.workflow_all, onAction }, ...groups.flat()];
  }
}
