/*
 * Draws a small form whose text lives in `WorkflowComments`, not in the component. Each input
 * event writes the text there under the open document, and the box reads it back from there.
 * Submitting stops the browser's own submission, which would load the page anew, and passes the
 * document to `send`; that takes the text out, so the box becomes empty.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { IconButton } from '@client/shell/controls/icon-button';
import { appStrings } from '@client/strings/app-strings';
import { WorkflowComments } from './workflow-comments';

/** Adds a comment to the history of the open document in its workflow. */
@Component({
  selector: 'app-workflow-chat',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [IconButton, OxTextBox],
  template: `
    <form (submit)="$event.preventDefault(); comments.send(bulkViewerDataPackage())">
      <i class="mdi mdi-chat-outline" aria-hidden="true"></i>
      <ox-text-box
        modelUpdateOn="change"
        [aria-label]="strings.chatChat"
        [placeholder]="strings.chatChat"
        [value]="comments.read(bulkViewerDataPackage())"
        (input)="comments.write(bulkViewerDataPackage(), $any($event.target).value)"
      />
      <button
        appIconButton
        type="submit"
        class="mdi mdi-send"
        [title]="strings.send"
        [attr.aria-label]="strings.send"
      ></button>
    </form>
  `,
  styles: `
    form {
      display: flex;
      align-items: center;
      gap: var(--ox-space-1);
    }

    ox-text-box {
      flex: 1;
      min-width: 0;
    }

    i {
      color: var(--ox-color-text-muted);
      font-size: 1.375rem;
    }
  `,
})
export class WorkflowChat {
  /**
   * Also chooses the text in the box: another document brings its own begun comment.
   */
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();

  protected readonly strings = appStrings;
  /**
   * Provided in root, so what was begun here outlives this component.
   */
  protected readonly comments = inject(WorkflowComments);
}
