/*
 * Shows two buttons whose captions and actions depend on the decision that stands, and emits the
 * action the user picks. It changes nothing itself: the parent handles the output, and the service
 * tells how the user has decided. Captions and clicks both go by the same private getter, so a
 * button does what it says.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { ApprovalActions } from '@client/data/constants/approval-actions';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import { OpenDocument } from '@client/viewer/open-document';
import { MyApprovalService } from './my-approval-service';
import type { ApprovalAction } from './my-approval-view-model';

/** Lets the user approve or deny the open document. A decision that stands can be taken back. */
@Component({
  selector: 'app-approval-buttons',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton],
  template: `
    @let isOff = disabled() || !document.isReady;
    <ox-button [labelText]="approveText" [disabled]="isOff" (oxOnClick)="approve()" />
    <ox-button
      [labelText]="denyText"
      [buttonStyle]="outline"
      [disabled]="isOff"
      (oxOnClick)="deny()"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: var(--ox-space-1);
    }
  `,
})
export class ApprovalButtons {
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();
  readonly disabled = input(false);
  /** Whether the decision that is known belongs to an earlier question. */
  readonly isDecisionOutdated = input(false);

  /** What the user wants to do. */
  readonly decide = output<ApprovalAction>();

  /** Tells "Deny" from "Approve" at a glance. */
  protected readonly outline = OxButtonStyle.Outline;
  protected readonly document = inject(OpenDocument);
  private readonly approvals = inject(MyApprovalService);

  /**
   * After an approval this button reads as recall, while the other still offers to deny. The user
   * can therefore change an approval into a denial without recalling it first.
   */
  protected get approveText(): string {
    return this.decision === 'Approved' ? appStrings.recall : appStrings.approve;
  }

  protected get denyText(): string {
    return this.decision === 'Denied' ? appStrings.recall : appStrings.deny;
  }

  protected approve(): void {
    const { Approve, RecallApproval } = ApprovalActions;
    // Looks the decision up at the click, as the caption does when it is rendered: "Approved"
    // gives RecallApproval, and a denial or no decision gives Approve.
    this.decide.emit(this.decision === 'Approved' ? RecallApproval : Approve);
  }

  protected deny(): void {
    const { Deny, RecallDenial } = ApprovalActions;
    this.decide.emit(this.decision === 'Denied' ? RecallDenial : Deny);
  }

  private get decision(): 'Approved' | 'Denied' | undefined {
    // A decision on an earlier question counts as none, so both buttons offer a new decision and
    // neither a recall.
    return this.isDecisionOutdated()
      ? undefined
      : this.approvals.findDecision(this.bulkViewerDataPackage());
  }
}
