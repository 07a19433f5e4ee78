/*
 * Opens the slide panels for requesting approvals and for setting how many are required. Both
 * kinds go through one method that pushes a dialog with OK buttons and its data to the shell. For
 * a request, the data is a starting number and a callback, so the same dialog serves selected rows
 * and the open record without knowing which it was opened for.
 */
import { Injectable, inject } from '@angular/core';
import type { Type } from '@angular/core';
import { OxShellService } from '@platform/shell/shell-service';
import { Notices } from '@client/data/notices';
import type { ResultRow } from '@client/data/results/result-row';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { createOkButtons } from '@client/shell/dialogs/dialog-buttons';
import { appStrings } from '@client/strings/app-strings';
import { selectionOf } from '../selection';
import { ApprovalRequestService } from './approval-request-service';
import { RequestApprovalDialog } from './request-approval-dialog';
import type { ApprovalSubject } from './request-approval-dialog';
import { SetRequiredDialog } from './set-required-dialog';

/** Opens the dialogs that say who is to approve something, and how many must. */
@Injectable({ providedIn: 'root' })
export class ApprovalDialogs {
  private readonly approvalRequests = inject(ApprovalRequestService);
  private readonly notices = inject(Notices);
  private readonly shell = inject(OxShellService);

  requestForRows(rows: readonly ResultRow[]): void {
    const { documentIds, packageIds } = selectionOf(rows);
    // One document or package is enough. Otherwise the notice depends on the selection: rows of
    // other kinds get a text of their own, and no rows at all get the default one.
    if (documentIds.length + packageIds.length) {
      this.openRequest({
        approvalsRequired: 1,
        // Keeps the rows as they were when the dialog was opened; nothing is sent until the dialog
        // calls this with a wish.
        request: (wish) => this.approvalRequests.requestForRows(rows, wish),
      });
    } else {
      this.notices.askToSelect(rows.length ? appStrings.mustSelectOneDocOrPackage : undefined);
    }
  }

  requestForOpen(data: ViewerDataModel): void {
    // Starts from the record's present number, or 0 when it has none, whereas a request for rows
    // starts from 1.
    this.openRequest({
      approvalsRequired: data.getEntity().ApprovalsRequired ?? 0,
      request: (wish) => this.approvalRequests.requestForOpen(data, wish),
    });
  }

  setRequired(data: ViewerDataModel): void {
    this.open(SetRequiredDialog, appStrings.setRequired, data);
  }

  private openRequest(subject: ApprovalSubject): void {
    this.open(RequestApprovalDialog, appStrings.requestApproval, subject);
  }

  private open(dialog: Type<unknown>, title: string, data: unknown): void {
    const model = new SlidePanelModel({ title, buttons: createOkButtons(), data });
    this.shell.pushSlidePanel(dialog, model);
  }
}
