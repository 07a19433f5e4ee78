/*
 * Puts panels into the shell through its service, with a model for each that carries the texts and
 * handlers. A dialog can open a prompt from its own button, and each of the two closes itself by
 * handing its own model back to the service. Two buttons start work that never ends, one from
 * within a dialog and one from the page, to hold the view lock. The dialog component is also used
 * by the page of panels.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NEVER } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxMessagePanelComponent } from '@platform/panels/message-panel';
import type { OxMessagePanelModel } from '@platform/shell/messages/message-panel-model';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxViewLockService } from '@platform/shell/view/view-lock-service';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { OxView } from '@platform/views/view/view';

/** A dialog with a text of the user's. */
@Component({
  selector: 'app-test-dialog',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxTextBox],
  template: `
    <div class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div style="padding: 16px"><ox-text-box labelText="Name" [autoFocus]="true" /></div>
      </ox-base-sliding-panel>
    </div>
  `,
})
export class TestDialog extends OxBasePanel<OxSlidingPanelModel> {
  /**
   * The inherited defaults are spread first, so the name and key given here win over them.
   */
  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return { ...super.getDefaultModel(), objectName: 'TestDialog', configKey: 'test-dialog' };
  }
}

/** Opens dialogs, prompts and messages on top of each other, and locks them. */
@Component({
  selector: 'app-test-shell-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, OxView],
  template: `
    <ox-view [model]="{ title: 'Test page' }">
      <div style="display: flex; flex-wrap: wrap; gap: 8px">
        <ox-button labelText="Open dialog" (oxOnClick)="openDialog()" />
        <ox-button labelText="Open next dialog" (oxOnClick)="openDialog('Next dialog')" />
        <ox-button labelText="Open message" (oxOnClick)="openMessage()" />
        <ox-button labelText="Work for ever" (oxOnClick)="work()" />
        <ox-button labelText="Put long question" (oxOnClick)="putLongQuestion()" />
      </div>
    </ox-view>
  `,
})
export class TestShellPage {
  private readonly lockService = inject(OxViewLockService);
  private readonly shellService = inject(OxShellService);

  /**
   * Each call builds a new model, so two dialogs don't share state even with the same title.
   */
  protected openDialog(title = 'Dialog'): void {
    const model: OxSlidingPanelModel = {
      title,
      width: 400,
      buttons: [
        {
          labelText: 'Save',
          style: OxButtonStyle.Primary,
          // The handlers use the constant in which they stand. They run after it is assigned, and
          // the service gets the same object that was shown; a copy would be a different one.
          oxOnClick: () => this.shellService.popSlidePanel(model),
        },
        {
          labelText: 'Ask',
          style: OxButtonStyle.Outline,
          // Leaves the dialog open, so the prompt comes while its model is still with the shell.
          oxOnClick: () => this.openPrompt(),
        },
        {
          labelText: 'Save for ever',
          style: OxButtonStyle.Secondary,
          // NEVER neither emits nor completes, so the work under the lock has no end. The
          // subscription isn't kept, so nothing here can cancel it.
          oxOnClick: () => this.lockService.executeWithViewLock(NEVER).subscribe(),
        },
      ],
      onCancelHandler: () => this.shellService.popSlidePanel(model),
    };
    this.shellService.showSlidePanel(TestDialog, model);
  }

  private openPrompt(): void {
    // The message has a line break and a tag in it, which shows how the panel treats both.
    const model: OxMessagePanelModel = {
      status: OxMessageStatus.Question,
      message: 'Do you really want this?\nIt <b>cannot</b> be undone.',
      width: 320,
      onCancelHandler: () => this.shellService.popSlidePanel(model),
    };
    // Pushes the panel, where openDialog and openMessage call showSlidePanel instead. Its cancel
    // handler pops just the prompt's model, not that of the dialog.
    this.shellService.pushSlidePanel(OxMessagePanelComponent, model);
  }

  protected openMessage(): void {
    // Uses the same component as the prompt, but with details and without a cancel handler of its
    // own.
    this.shellService.showSlidePanel(OxMessagePanelComponent, {
      status: OxMessageStatus.Error,
      message: 'The document could not be saved.',
      detailsMessage: 'The server answered:\nno room left',
    } as OxMessagePanelModel);
  }

  protected putLongQuestion(): void {
    // Called on the class itself, so no service is injected for it. The description has 40 lines,
    // "Copy 1" to "Copy 40", and the title is long too, which puts the layout to the test. The
    // answer isn't used.
    OxDialogService.confirm({
      title: 'Delete “Invoice 2026-00317 of Northern Paper” and all of its versions?',
      message: 'These copies are deleted with it.',
      description: Array.from({ length: 40 }, (_, index) => `Copy ${index + 1}`).join('\n'),
    });
  }

  protected work(): void {
    // The same endless work as in the dialog, but started without opening a panel.
    this.lockService.executeWithViewLock(NEVER).subscribe();
  }
}
