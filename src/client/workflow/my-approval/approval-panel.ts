import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { ApprovalButtons } from './approval-buttons';
import { MyApprovalService } from './my-approval-service';

/** The card in which the user decides on the open document, where no task of a workflow asks for it. */
@Component({
  selector: 'app-approval',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [ApprovalButtons],
  template: `
    <app-approval-buttons
      [bulkViewerDataPackage]="bulkViewerDataPackage()"
      (decide)="approvals.open($event, bulkViewerDataPackage())"
    />
  `,
})
export class ApprovalPanel {
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();

  protected readonly approvals = inject(MyApprovalService);
}
