/*
 * Shows the progress of an upload in one row: uploaded files out of the total, a message from the
 * parent, and the failed files. It counts nothing itself. The `status` role lets screen readers
 * announce changes without interrupting.
 */
import { Component, input } from '@angular/core';
import { appStrings } from '@client/strings/app-strings';
import type { BatchStatus } from './capture-records';

/** Tells how an upload is getting on. */
@Component({
  selector: 'app-upload-status-bar',
  host: { role: 'status' },
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      gap: var(--ox-space-half) var(--ox-space-2);
      border-radius: var(--ox-radius);
      padding: var(--ox-space-1) var(--ox-space-2);
      background: var(--ox-color-info-soft);
    }

    .message {
      font-weight: 600;
    }

    /* The counts stay side by side, however long the message is. */
    @media (max-width: 600px) {
      .message {
        flex-basis: 100%;
        order: -1;
      }
    }
  `,
  template: `
    @let count = counts();
    <span>{{ strings.uploadedFiles }}{{ count.uploadedCount }}/{{ count.totalDocsCount }}</span>
    <span class="message">
      {{ message() }} <i class="mdi mdi-cloud-upload" aria-hidden="true"></i>
    </span>
    <span>{{ strings.failedFiles }}{{ count.failedCount }}</span>
  `,
})
export class UploadStatusBar {
  /**
   * With 3 of 5 files uploaded and 1 failed, the bar shows 3/5 on one side and 1 on the other.
   */
  readonly counts = input.required<BatchStatus>();
  /**
   * Shown as plain text, so markup in it would appear as characters.
   */
  readonly message = input.required<string>();

  protected readonly strings = appStrings;
}
