/*
 * Shows the exception of the open document as a link, with a button for each way out below it. It
 * holds no workflow state: the texts come from the panel's view model, which also carries out the
 * chosen way and disables the buttons while a change is on its way. The link opens a further panel
 * with the details, which this component builds and removes through the shell.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { ExceptionResolution } from '@client/data/enums/workflow-enums';
import { GenericDialogViewModel } from '@client/data/generic-dialog-view-model';
import type { PromptDialogBody } from '@client/shell/prompt-panel/prompt-dialog-body';
import { PromptPanel } from '@client/shell/prompt-panel/prompt-panel';
import { appStrings } from '@client/strings/app-strings';
import type { WorkflowPanelViewModel } from './workflow-panel-view-model';

/** Tells why the server could not do a step, and offers the ways out. */
@Component({
  selector: 'app-workflow-exceptions',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton],
  template: `
    <div>
      {{ strings.workflowInException }}
      <button type="button" class="link-button" (click)="showExceptionDetails()">
        {{ workflowVM().WFDocumentDataPackage.WFDocument.Exception }}
      </button>
    </div>
    @for (way of ways; track way.method) {
      <ox-button
        [block]="true"
        [buttonStyle]="secondary"
        [labelText]="strings[way.text]"
        [disabled]="workflowVM().disableExceptionBtns"
        (oxOnClick)="workflowVM().resolveException(way.method)"
      />
    }
  `,
  styleUrl: '../../../platform/components/link-button.scss',
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--ox-space-1);
    }
  `,
})
export class WorkflowExceptions {
  readonly workflowVM = input.required<WorkflowPanelViewModel>();

  protected readonly strings = appStrings;
  protected readonly secondary = OxButtonStyle.Secondary;
  /**
   * The order is that of the buttons. `as const` keeps each `text` a literal, so that
   * `strings[way.text]` is checked against the known strings.
   */
  protected readonly ways = [
    { text: 'retryWf', method: ExceptionResolution.Retry },
    { text: 'restartWf', method: ExceptionResolution.Restart },
    { text: 'terminateWf', method: ExceptionResolution.Terminate },
    { text: 'removeFromWf', method: ExceptionResolution.Remove },
  ] as const;
  private readonly shell = inject(OxShellService);

  protected showExceptionDetails(): void {
    // Read at the click, so the details belong to the document that is open then. Without any, the
    // message is an empty text.
    const { ExceptionDetail } = this.workflowVM().WFDocumentDataPackage.WFDocument;
    const details = new GenericDialogViewModel<PromptDialogBody>({
      title: appStrings.workflowExceptionDetail,
      hideClose: true,
      dialogBody: { message: [String(ExceptionDetail ?? '')] },
      buttons: [
        {
          id: 'close',
          labelText: appStrings.close,
          // May refer to `details` before it is assigned, because it runs only at a click. The
          // same object that was pushed names the panel to remove.
          oxOnClick: () => this.shell.popSlidePanel(details),
        },
      ],
    });
    this.shell.pushSlidePanel(PromptPanel, details);
  }
}
