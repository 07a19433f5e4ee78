/*
 * Shows the form for one e-mail to support and hands files and the order to send to a service that
 * outlives the panel. The draft belongs to that service, so text and files are still there after
 * closing and opening again. Its busy state is copied to the send button at each check, and the
 * panel closes once sending has succeeded.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { DoCheck } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { appStrings } from '@client/strings/app-strings';
import { IconButton } from '../controls/icon-button';
import { ActionDialog } from '../dialogs/action-dialog';
import { SupportEmailService } from './support-email-service';

/** Writes an e-mail to the support team. The panel's model brings the buttons. */
@Component({
  selector: 'app-email-support',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [IconButton, OxBaseSlidingPanelComponent, OxButton, OxFocusKeeper, OxTextArea],
  templateUrl: './email-support.html',
  styleUrls: ['../dialogs/action-dialog.scss', './email-support.scss'],
})
export class EmailSupport extends ActionDialog implements DoCheck {
  protected override readonly commands = { send: () => this.send() };
  protected readonly strings = appStrings;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly emails = inject(SupportEmailService);
  /**
   * One object for the service's whole life: it is emptied in place, so this reference stays valid
   * after a sending.
   */
  protected readonly email = this.emails.email;

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'EmailSupport',
      configKey: 'app-email-support',
    };
  }

  /** An e-mail may still be on its way when the panel is opened again. */
  override ngDoCheck(): void {
    super.ngDoCheck();
    const sendButton = this.model.buttons?.find(({ id }) => id === 'send');
    if (sendButton) {
      sendButton.disabled = this.emails.sending.isBusy;
    }
  }

  protected attach(chooser: HTMLInputElement): void {
    // The list may be null, which adds nothing. Each file is weighed together with those attached
    // before it, so when several are too much together, the earlier ones stay.
    for (const file of chooser.files ?? []) {
      this.emails.attach(file);
    }
    // Only then can the same file be chosen again.
    chooser.value = '';
  }

  private send(): void {
    // A refusal emits nothing here, so the panel stays open with the draft untouched.
    this.emails.send().subscribe(() => this.close());
  }
}
