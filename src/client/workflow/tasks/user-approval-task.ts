/*
 * Shows the question of an approval task with its buttons and passes the decision on to the
 * approval service. Where the task requires a PIN, the decision first waits for the server's
 * check, and only an answer of exactly true lets it go on. A missing or refused PIN leaves the
 * decision unmade, with a message at the box, and the user has to press a button again.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { focusToReplace } from '@platform/components/base/component-focus';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { UserService } from '@client/data/proxies/user-service';
import { ServerQuestion } from '@client/data/server/server-requests';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import { OpenDocument } from '@client/viewer/open-document';
import { ApprovalButtons } from '../my-approval/approval-buttons';
import { MyApprovalService } from '../my-approval/my-approval-service';
import type { ApprovalAction } from '../my-approval/my-approval-view-model';
import type { WorkflowTaskEntry } from './workflow-task-entry';

/** Asks for the approval of the open document, and before that for the user's PIN where it is needed. */
@Component({
  selector: 'app-user-approval-task',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [ApprovalButtons, OxTextBox],
  template: `
    <p class="task-question">
      {{ task().settings.UserPromptString }}
      @if (task().settings.IsRequired) {
        <span class="ox-field-required" aria-hidden="true">*</span>
      }
    </p>
    @if (task().settings.IsPINRequired) {
      <!-- Browsers fill the password of the sign-in into any other hidden text. -->
      <ox-text-box
        modelUpdateOn="change"
        autocomplete="new-password"
        [masked]="true"
        [labelText]="strings.enterPIN"
        [errorText]="pinValidationErrorMsg"
        [value]="PIN"
        (oxOnValueChange)="PIN = $event.model.value"
      />
    }
    <app-approval-buttons
      [bulkViewerDataPackage]="bulkViewerDataPackage()"
      [disabled]="disabled() || checkingPin.isBusy"
      [isDecisionOutdated]="isDecisionOutdated()"
      (decide)="validatePINAndhandleApprovalsActions($event)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--ox-space-1);
    }
  `,
})
export class UserApprovalTask {
  readonly task = input.required<WorkflowTaskEntry>();
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();
  readonly disabled = input(false);
  readonly isDecisionOutdated = input(false);

  protected readonly strings = appStrings;
  /**
   * While a check runs, its busy state disables the buttons, so a second decision can't start
   * beside the first.
   */
  protected readonly checkingPin = new ServerQuestion();
  protected PIN = '';
  protected pinValidationErrorMsg = '';
  /**
   * Undefined as long as the task requires no PIN, because the template then has no box.
   */
  private readonly pinBox = viewChild(OxTextBox);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly approvals = inject(MyApprovalService);
  private readonly document = inject(OpenDocument);
  private readonly userService = inject(UserService);

  protected validatePINAndhandleApprovalsActions(action: ApprovalAction): void {
    // The PIN is taken at the press. What is typed while the check runs doesn't change what is
    // being checked.
    const { PIN } = this;
    if (!this.task().settings.IsPINRequired) {
      this.approvals.open(action, this.bulkViewerDataPackage());
    } else if (!PIN) {
      // An empty PIN is reported at once, without asking the server.
      this.pinValidationErrorMsg = appStrings.enterPIN;
    } else {
      // Takes away the message of an earlier try, which would otherwise stay beside the box during
      // this check.
      this.pinValidationErrorMsg = '';
      this.checkingPin.ask(this.userService.checkPIN({ PIN })).subscribe((answer) => {
        // Nothing else will do: a text would count as a yes elsewhere.
        if (answer === true) {
          // An accepted PIN serves for one decision. It is cleared even if the document is no
          // longer ready, so the next decision needs it typed again.
          this.PIN = '';
          // The next document may be on its way.
          if (this.document.isReady) {
            // The action is the one pressed before the check, while the package is read only now,
            // after the answer.
            this.approvals.open(action, this.bulkViewerDataPackage());
          }
        } else {
          this.pinValidationErrorMsg = appStrings.incorrectPin;
          this.offerRetry();
        }
      });
    }
  }

  /** Lets the next PIN replace the one that was refused, unless its user has gone on meanwhile. */
  private offerRetry(): void {
    // The task may have changed during the check, and the box may be gone with it.
    const box = this.pinBox();
    // Focus on a button of this task means that the user still waits where the decision was made.
    // If it is anywhere else, for instance in another field, it stays there and only the message
    // appears.
    if (box && this.element.querySelector('button:focus')) {
      focusToReplace(box);
    }
  }
}
