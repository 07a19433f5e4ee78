/*
 * Shows the user's open tasks at a workflow step, with a split button for submitting them. The
 * panel's view model, handed in by the parent, supplies the state and the tasks from which
 * `isShown` is worked out on each read, so no copy can grow stale here. One menu entry broadcasts
 * an event at once; the other opens a slide panel with further submit actions.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ViewEncapsulation,
  inject,
  input,
} from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxSplitButton } from '@platform/inputs/split-button/split-button';
import type { OxSplitButtonItem } from '@platform/inputs/split-button/split-button';
import { OxShellService } from '@platform/shell/shell-service';
import { ViewerEvents } from '@client/data/client-events';
import { WorkflowState } from '@client/data/enums/workflow-enums';
import { VyrEventService } from '@client/data/event-service';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { ErrorLines } from '@client/shell/controls/error-lines';
import { appStrings } from '@client/strings/app-strings';
import type { WorkflowPanelViewModel } from '../panel/workflow-panel-view-model';
import { SubmitActions } from './submit-actions';
import { UnsupportedTask } from './unsupported-task';
import { UserApprovalTask } from './user-approval-task';
import { UserPromptTask } from './user-prompt-task';
import { WorkflowTasks as Kinds } from './workflow-task-entry';

/** What the user has to do at the step where a document waits, and the ways on and back. */
@Component({
  selector: 'app-workflow-tasks',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [ErrorLines, OxButton, OxSplitButton, UnsupportedTask, UserApprovalTask, UserPromptTask],
  templateUrl: './workflow-tasks.html',
  styleUrl: './workflow-tasks.scss',
})
export class WorkflowTasks {
  readonly workflowVM = input.required<WorkflowPanelViewModel>();
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();

  protected readonly strings = appStrings;
  /**
   * The enum is imported under another name because this class is itself called `WorkflowTasks`.
   * It is a member because a template can reach only what the class holds.
   */
  protected readonly Kinds = Kinds;
  protected readonly secondary = OxButtonStyle.Secondary;
  /**
   * The handlers use `events` and `shell`, which are initialised further down. That works because
   * the arrow functions read them on the click, not while this array is built.
   */
  protected readonly data: OxSplitButtonItem[] = [
    {
      text: appStrings.submitNone,
      click: () => this.events.broadcast(ViewerEvents.SubmitActionsSelected, 'submitNone'),
    },
    { text: appStrings.submitNext, click: () => this.showSubmitActions() },
  ];
  private readonly events = inject(VyrEventService);
  private readonly shell = inject(OxShellService);

  /**
   * An OCR task shows the area even with an empty `tasksData`. Otherwise both conditions must
   * hold: `AtUIAction` with no tasks stays hidden, and so do two tasks in another state.
   */
  protected get isShown(): boolean {
    const { isOCRTask, state, tasksData } = this.workflowVM();
    return isOCRTask || (state === WorkflowState.AtUIAction && tasksData.length > 0);
  }

  private showSubmitActions(): void {
    const model = new SlidePanelModel({
      title: appStrings.workflowSubmitActions,
      hideClose: false,
      onCancelHandler: () => this.shell.collapseSlidingPanel(),
    });
    this.shell.pushSlidePanel(SubmitActions, model);
  }
}
