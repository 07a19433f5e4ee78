import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { EMPTY, filter, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBrowserSteps } from '@platform/shell/browser-steps';
import { OxShellService } from '@platform/shell/shell-service';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { userPreferences } from '@client/data/constants/user-preferences';
import type { SubmitOption } from '@client/data/constants/user-preferences';
import { ExceptionResolution, WorkflowState } from '@client/data/enums/workflow-enums';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { Notices } from '@client/data/notices';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { Sent } from '@client/data/records/record';
import { WFDocumentDataPackage } from '@client/data/records/workflow-records';
import type { TaskUIData, WFDocument } from '@client/data/records/workflow-records';
import { isRefused, resultOf } from '@client/data/server/answers';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { appStrings } from '@client/strings/app-strings';
import { OpenDocument } from '@client/viewer/open-document';
import { MyApprovalService } from '../my-approval/my-approval-service';
import { BegunTasks } from '../tasks/begun-tasks';
import { WorkflowTaskEntry, WorkflowTasks, writeInputs } from '../tasks/workflow-task-entry';

/**
 * The open document in its workflow, with the answers to its tasks. Each viewer screen provides one,
 * so that the answers outlive the panel that shows them. The answers of the server are taken only
 * while the document that they belong to is still the open one.
 */
@Injectable()
export class WorkflowPanelViewModel {
  /** The tasks of the step at which the document waits. */
  tasksData: WorkflowTaskEntry[] = [];
  /** Where the user goes once a submit has completed the workflow. */
  selectedSubmittedAction: SubmitOption;
  /** Whether something has been sent; after a failure it stays so until the document comes anew. */
  private isLocked = false;
  /** The documents for which answers are awaited, by their ids within the workflow. */
  private readonly running = new Set<string>();
  private readonly approvals = inject(MyApprovalService);
  private readonly begunTasks = inject(BegunTasks);
  private readonly browserSteps = inject(OxBrowserSteps);
  private readonly destroyRef = inject(DestroyRef);
  private readonly document = inject(OpenDocument);
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);
  private readonly preferences = inject(UserPreferenceService);
  private readonly router = inject(Router);
  private readonly shell = inject(OxShellService);
  private readonly workflowService = inject(WorkflowService);

  constructor() {
    this.selectedSubmittedAction = this.preferences.read(userPreferences.workflowSubmit);
    this.events
      .onEvents([ViewerEvents.SubmitActionsSelected])
      .pipe(takeUntilDestroyed())
      .subscribe(({ data }) => this.chooseNavigation(data as SubmitOption));
  }

  get WFDocumentDataPackage(): WFDocumentDataPackage {
    return this.document.package!.getWorkflowData();
  }

  get state(): WorkflowState | undefined {
    return this.WFDocumentDataPackage.WFDocument.State;
  }

  /** Whether a step waits for a program that reads text, not for a user. */
  get isOCRTask(): boolean {
    return this.state === WorkflowState.AtAction + WorkflowState.QueuedForService;
  }

  /** Whether the step needs another program. */
  get isUnsupported(): boolean {
    return this.isOCRTask || this.tasksData.some(({ kind }) => !kind);
  }

  /** Whether the user has to do something about the answers first. */
  get isRequiredFieldMissing(): boolean {
    return this.tasksData.some((task) => task.isRequiredFailed || task.isUnreadable);
  }

  get disableSubmitBtns(): boolean {
    return this.isLocked || this.isUnsupported;
  }

  get disableBackBtn(): boolean {
    return this.disableSubmitBtns || !this.WFDocumentDataPackage.WFHasHistory;
  }

  get disableExceptionBtns(): boolean {
    return this.isLocked;
  }

  /**
   * Takes up the document as it has come, or as it has been decided on since. Answers to tasks that are
   * still there stay.
   */
  getWorkflowDetails(): void {
    const { TaskUIData, WFDocument } = this.WFDocumentDataPackage;
    const step = stepOf(WFDocument);
    const former = this.begunTasks.get(step) ?? [];
    this.reportDecision(TaskUIData);
    this.tasksData = TaskUIData.map(
      (data) =>
        former.find((task) => task.matches(data))?.update(data) ?? new WorkflowTaskEntry(data),
    );
    this.begunTasks.leaveOtherSteps(step, WFDocument.Id!);
    this.begunTasks.set(step, this.tasksData);
    this.isLocked = this.running.has(WFDocument.Id!);
  }

  submitBtnClick(): void {
    const isSure = this.preferences.read(userPreferences.checkAssigneeBeforeSubmit);
    if (isSure || this.WFDocumentDataPackage.WFDocument.IsAssignee) {
      this.submitWF();
    } else {
      this.askAssignee();
    }
  }

  /** Sends the answers, unless one is missing or can't be read. */
  submitWF(): void {
    const { tasksData, workflowService } = this;
    if (!tasksData.map((task) => task.check()).every(Boolean)) {
      return;
    }
    const Inputs = writeInputs(tasksData);
    this.change((WFDocumentId) =>
      workflowService.processWorkflowDocumentUI({ WFDocumentId, Inputs }),
    ).subscribe(() => {
      this.events.broadcast(ViewerEvents.OnWorkflowSubmission);
      if (this.state === WorkflowState.Complete) {
        this.goOn();
      }
    });
  }

  backBtnClick(): void {
    const { workflowService } = this;
    this.change((WFDocumentId) =>
      workflowService.documentBackSteps({ WFDocumentId, StepCount: 1 }),
    ).subscribe();
  }

  resolveException(Method: ExceptionResolution): void {
    const { workflowService } = this;
    this.change((WFDocumentId) =>
      workflowService.resolveException({ WFDocumentId, Method }),
    ).subscribe(() => {
      if (Method === ExceptionResolution.Remove) {
        this.events.broadcast(ViewerEvents.RemoveFromWorkFlow, { fromWorkFlowException: true });
      }
    });
  }

  /** Whether the document with this id within its workflow is still the open one. */
  private isOpen(id: string): boolean {
    return !this.destroyRef.destroyed && this.document.package?.getWFDocument().Id === id;
  }

  /** The choice holds until the user signs out. */
  private chooseNavigation(action: SubmitOption): void {
    this.selectedSubmittedAction = action;
    this.preferences.setUserPreferenceLocal(userPreferences.workflowSubmit.key, action);
  }

  /** Changes where the document stands. Emits once it stands there, if it is still open. */
  private change(
    request: (id: string) => Observable<Sent<WFDocumentDataPackage>>,
  ): Observable<unknown> {
    const { WFDocument } = this.WFDocumentDataPackage;
    const id = WFDocument.Id!;
    const step = stepOf(WFDocument);
    if (this.running.has(id)) {
      return EMPTY;
    }
    this.isLocked = true;
    this.running.add(id);
    const end = () => {
      this.running.delete(id);
      // The way back leads to a list that may show the step.
      this.events.broadcast(RetrieveEvents.RefreshGridResult);
    };
    const recover = () => {
      end();
      if (this.isOpen(id)) {
        // The server may have done it all the same. What the user has answered stays.
        this.document.reloadDetails();
      }
    };
    const succeed = (answer: Sent<WFDocumentDataPackage>) => {
      end();
      if (resultOf(answer)) {
        // What was answered has been sent, and counts no more if the document comes here again.
        this.begunTasks.delete(step);
      }
    };
    return request(id).pipe(
      tap({ next: succeed, error: recover }),
      filter((answer) => this.isOpen(id) && this.take(answer)),
    );
  }

  private take(answer: Sent<WFDocumentDataPackage>): boolean {
    const data = resultOf(answer);
    if (!data) {
      if (isRefused(answer)) {
        this.notices.fail(appStrings.workflowNotChanged);
      }
      this.document.reloadDetails();
      return false;
    }
    this.document.package!.getEntity().WFDocumentDataPackage = new WFDocumentDataPackage(data);
    this.getWorkflowDetails();
    return true;
  }

  /** Answers the tasks that ask for an approval by the decision that stands. */
  private reportDecision(tasks: readonly TaskUIData[]): void {
    const state = this.approvals.findDecision(this.document.package!);
    const decision = state ? { ApprovalState: state, Reason: '' } : {};
    for (const task of tasks) {
      if (task.UIKey?.includes(WorkflowTasks.UserApprovalTask)) {
        task.Data = JSON.stringify(decision);
      }
    }
  }

  private askAssignee(): void {
    const { neverAgain, submit, validateAssignee } = appStrings;
    const option = { labelText: neverAgain, isChosen: true };
    askToConfirm(this.shell, {
      title: submit,
      message: validateAssignee,
      option,
      run: () => {
        const { key } = userPreferences.checkAssigneeBeforeSubmit;
        this.preferences.setUserPreferenceLocal(key, String(option.isChosen));
        this.submitWF();
      },
    });
  }

  /** Shows the next document of the series; after the last one, leads to where the user wants to be. */
  private goOn(): void {
    const { document, selectedSubmittedAction: action } = this;
    if (document.isLeaving || action === 'submitNone') {
      return;
    }
    if (document.entityViewed < document.numSeries) {
      document.goToEntity(document.entityViewed + 1);
      return;
    }
    // The choice counts once.
    this.selectedSubmittedAction = 'submitNone';
    if (action === 'submitNext:Referred') {
      this.browserSteps.goBack();
    } else {
      void this.router.navigateByUrl(action === 'submitNext:Retrieve' ? '/retrieve' : '/workflow');
    }
  }
}

function stepOf({ CurrentStepId, Id }: WFDocument): string {
  return `${Id} ${CurrentStepId}`;
}
