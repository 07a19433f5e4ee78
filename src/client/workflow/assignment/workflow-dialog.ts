/*
 * Shows the fields for a workflow change and writes what the user enters straight into the dialog
 * model handed over as the panel's data. The kind of change, looked up by event name, decides what
 * is loaded on opening: workflows from the server, or assignees from the data store. While an
 * assignment has no workflow chosen, its OK button is off. The panel sends no change itself;
 * WorkflowDialogs supplies the handler for OK and passes the same model on.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { Utilities } from '@client/data/conversions/utilities';
import { Utility } from '@client/data/lookups/utility';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { Sent } from '@client/data/records/record';
import type { User } from '@client/data/records/session-records';
import type { SlimRole } from '@client/data/records/shared-records';
import type { SlimWorkflow } from '@client/data/records/workflow-records';
import { resultOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { ActionDialog } from '@client/shell/dialogs/action-dialog';
import { appStrings } from '@client/strings/app-strings';
import { workflowDialogs } from './assign-workflow-dialog-model';
import type { AssignWorkflowDialogModel } from './assign-workflow-dialog-model';

/** The slide-out in which users say how workflows are to change. `WorkflowDialogs` opens it. */
@Component({
  selector: 'app-workflow-dialog',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, NgTemplateOutlet, OxBaseSlidingPanelComponent, OxCheckBox, OxRadioButton],
  templateUrl: './workflow-dialog.html',
  styleUrl: '../../shell/dialogs/action-dialog.scss',
})
export class WorkflowDialog extends ActionDialog implements OnInit {
  protected override readonly commands = { ok: () => this.confirm() };
  protected readonly strings = appStrings;
  protected readonly box = { autoFocus: this.focusesField };
  protected workflows: Sent<SlimWorkflow>[] = [];
  protected assignees: { Id?: string; Name?: string }[] = [];
  /**
   * The values must match the options of `additionalActionOption` letter by letter, as
   * WorkflowChanges compares them. The compiler doesn't check it here, because in this list they
   * are plain strings.
   */
  protected readonly additionalActionOptions = [
    { value: 'addActViewItems', label: appStrings.viewItems },
    { value: 'addActViewQueue', label: appStrings.viewWfQueue },
    { value: 'addActNone', label: appStrings.none },
  ];
  private readonly dataStore = inject(DataStoreService);
  private readonly utility = inject(Utility);
  private readonly workflowQuestion = new ServerQuestion();
  private readonly workflowService = inject(WorkflowService);

  /**
   * The inherited defaults are spread first, so that the two names below win. `configKey` repeats
   * the component's selector.
   */
  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'WorkflowDialog',
      configKey: 'app-workflow-dialog',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    if (this.does === 'assign') {
      // Clears the choice and turns OK off until a workflow is picked. With packages no list is
      // loaded, so there is none to pick.
      this.chooseWorkflow(undefined);
      if (!this.hasPackages) {
        this.loadWorkflows();
      }
    } else if (this.does === 'changeAssignee') {
      this.assignees = this.createAssignees();
    }
  }

  /**
   * The cast relies on the opener having put such a model into `data`. It is the very object that
   * is later run, so edits need no copying back.
   */
  protected get dialog(): AssignWorkflowDialogModel {
    return this.model.data as AssignWorkflowDialogModel;
  }

  protected get does() {
    return workflowDialogs[this.dialog.data.eventName].does;
  }

  /** There is no workflow for packages. */
  protected get hasPackages(): boolean {
    return this.dialog.data.packageIds.length > 0;
  }

  /** Says that there is nothing to change for some of the selected rows. */
  protected get partText(): string {
    // `selected` is set only when rows of a list were chosen; otherwise 0 stands in and the text
    // stays empty. With 5 rows selected and 3 workflow ids, 3 is less than 5 and the text names
    // both numbers.
    const { selected = 0, wfDocIds } = this.dialog.data;
    return this.does !== 'assign' && wfDocIds.length < selected
      ? Utilities.FormatString(appStrings.onlySomeInWorkflow, wfDocIds.length, selected)
      : '';
  }

  protected chooseWorkflow(id: unknown): void {
    this.dialog.selectedWorkflow = id ? String(id) : undefined;
    // The panel must have been opened with a button whose id is `ok`; without one this throws.
    const okButton = this.model.buttons!.find((button) => button.id === 'ok')!;
    okButton.disabled = !id;
  }

  private loadWorkflows(): void {
    this.workflowQuestion
      .ask(this.workflowService.getSlim())
      .subscribe((answer) => (this.workflows = resultOf(answer) ?? []));
  }

  private createAssignees(): { Id?: string; Name?: string }[] {
    // Users come first, with `Username` moved to `Name`, so that they have the same shape as the
    // roles and one box can offer both. Roles that aren't in the store count as none.
    const users = this.utility.getUsers(this.dataStore.peek<User[]>(DataStoreKeys.Users));
    const roles = this.dataStore.peek<SlimRole[]>(DataStoreKeys.Roles) ?? [];
    return [...users.map(({ Id, Username }) => ({ Id, Name: Username })), ...roles];
  }
}
