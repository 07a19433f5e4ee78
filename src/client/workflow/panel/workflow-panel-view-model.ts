import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { filter, finalize, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBrowserSteps } from '@platform/shell/browser-steps';
import { OxShellService } from '@platform/shell/shell-service';
import { ViewerEvents } from '@client/data/client-events';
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
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { appStrings } from '@client/strings/app-strings';
import { OpenDocument } from '@client/viewer/open-document';
import { MyApprovalService } from '../my-approval/my-approval-service';
import { BegunTasks } from '../tasks/begun-tasks';
import { StepChanges } from '../tasks/step-changes';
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
  /**
   * Counts the steps that have come to the screen. With each, what the user can do there is drawn anew:
   * no press that was meant for the step before may reach it.
   */
  stepCount = 0;
  /** Where the document stands, as far as the count knows. */
  private place = '';
  /** The document as it was loaded before the last change: its approvals may count no more. */
  private outdated?: ViewerDataModel;
  /** The document as it was loaded at an earlier step. */
  private movedOn?: ViewerDataModel;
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
  private readonly stepChanges = inject(StepChanges);
  private readonly workflowService = inject(WorkflowService);

  constructor() {
    this.selectedSubmittedAction = this.preferences.read(userPreferences.workflowSubmit);
    this.events
      .onEvents([ViewerEvents.SubmitActionsSelected])
      .pipe(takeUntilDestroyed())
      .subscribe(({ data }) => this.chooseNavigation(data as SubmitOption));
    this.stepChanges.ended
      .pipe(
        filter((id) => this.isOpen(id)),
        takeUntilDestroyed(),
      )
      .subscribe(() => (this.outdated = this.document.package));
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

  /** Whether the decision that is known was made at an earlier step. */
  get isDecisionOutdated(): boolean {
    return this.movedOn === this.document.package;
  }

  /** Whether a change is on its way, or nobody knows yet whether the step has its approval. */
  get isLocked(): boolean {
    const { outdated, tasksData } = this;
    const isUnsure =
      outdated === this.document.package &&
      tasksData.some(({ kind }) => kind === WorkflowTasks.UserApprovalTask);
    return isUnsure || this.stepChanges.isRunning(this.WFDocumentDataPackage.WFDocument);
  }

  get disableSubmitBtns(): boolean {
    // The question before some submits would lie over the next document.
    return !this.document.isReady || this.isLocked || this.isUnsupported;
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
    const place = `${step} ${WFDocument.State}`;
    if (place !== this.place) {
      this.place = place;
      this.stepCount++;
    }
    const former = this.begunTasks.get(step) ?? [];
    this.reportDecision(TaskUIData);
    this.tasksData = TaskUIData.map(
      (data) =>
        former.find((task) => task.matches(data))?.update(data) ?? new WorkflowTaskEntry(data),
    );
    this.begunTasks.leaveOtherSteps(step, WFDocument.Id!);
    this.begunTasks.set(step, this.tasksData);
  }

  submitBtnClick(): void {
    const { WFDocument } = this.WFDocumentDataPackage;
    const { tasksData } = this;
    // The document may come anew, and at another step, while the question is open.
    const submit = () => this.submitWF(WFDocument, tasksData);
    const isSure = this.preferences.read(userPreferences.checkAssigneeBeforeSubmit);
    if (isSure || WFDocument.IsAssignee) {
      submit();
    } else {
      this.askAssignee(submit);
    }
  }

  /** Sends the answers that the user has given at a step, unless one is missing or can't be read. */
  submitWF(seen: WFDocument, tasks: readonly WorkflowTaskEntry[]): void {
    if (!tasks.map((task) => task.check()).every(Boolean)) {
      return;
    }
    const Inputs = writeInputs(tasks);
    const setSent = (isSent: boolean) => tasks.forEach((task) => (task.isSent = isSent));
    setSent(true);
    this.change(seen, (WFDocumentId) =>
      this.workflowService.processWorkflowDocumentUI({ WFDocumentId, Inputs }),
    )
      .pipe(finalize(() => setSent(false)))
      .subscribe(() => {
        this.events.broadcast(ViewerEvents.OnWorkflowSubmission);
        if (this.state === WorkflowState.Complete) {
          this.goOn();
        }
      });
  }

  backBtnClick(): void {
    this.change(this.WFDocumentDataPackage.WFDocument, (WFDocumentId) =>
      this.workflowService.documentBackSteps({ WFDocumentId, StepCount: 1 }),
    ).subscribe();
  }

  resolveException(Method: ExceptionResolution): void {
    this.change(this.WFDocumentDataPackage.WFDocument, (WFDocumentId) =>
      this.workflowService.resolveException({ WFDocumentId, Method }),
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

  /**
   * Moves the document on from where the user has seen it. Emits once it stands elsewhere, if it is
   * still open.
   */
  private change(
    seen: WFDocument,
    request: (id: string) => Observable<Sent<WFDocumentDataPackage>>,
  ): Observable<unknown> {
    const id = seen.Id!;
    return this.stepChanges.make(request(id), seen).pipe(
      tap((answer) => {
        if (resultOf(answer)) {
          // What was answered has been sent, and counts no more if the document comes here again.
          this.begunTasks.delete(stepOf(seen));
        }
      }),
      filter((answer) => this.isOpen(id) && this.take(answer)),
    );
  }

  private take(answer: Sent<WFDocumentDataPackage>): boolean {
    const data = resultOf(answer);
    if (!data) {
      if (isRefused(answer)) {
        this.notices.fail(appStrings.workflowNotChanged);
      }
      return false;
    }
    this.document.package!.getEntity().WFDocumentDataPackage = new WFDocumentDataPackage(data);
    this.movedOn = this.document.package;
    // A step may lead to itself.
    this.place = '';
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

  private askAssignee(agree: () => void): void {
    const { neverAgain, submit, validateAssignee } = appStrings;
    const option = { labelText: neverAgain, isChosen: true };
    askToConfirm(this.shell, {
      title: submit,
      message: validateAssignee,
      option,
      run: () => {
        const { key } = userPreferences.checkAssigneeBeforeSubmit;
        this.preferences.setUserPreferenceLocal(key, String(option.isChosen));
        agree();
      },
    });
  }

  /**
   * Shows the next document of the series; after the last one, leads to where the user wants to be. An
   * open panel keeps the document that it was opened for.
   */
  private goOn(): void {
    const { document, selectedSubmittedAction: action, shell } = this;
    if (document.isLeaving || shell.isSlidingPanelExtended || action === 'submitNone') {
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
