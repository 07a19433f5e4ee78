import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { DoCheck, OnInit } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type {
  OxSlidingPanelButton,
  OxSlidingPanelModel,
} from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { appStrings } from '@client/strings/app-strings';
import { IconButton } from '../controls/icon-button';
import { SupportEmailService } from './support-email-service';

/** Writes an e-mail to the support team. The panel's model brings the buttons. */
@Component({
  selector: 'app-email-support',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [IconButton, OxBaseSlidingPanelComponent, OxButton, OxFocusKeeper, OxTextArea],
  templateUrl: './email-support.html',
  styleUrls: ['../dialogs/action-dialog.scss', './email-support.scss'],
})
export class EmailSupport extends OxBasePanel<OxSlidingPanelModel> implements DoCheck, OnInit {
  protected readonly strings = appStrings;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly emails = inject(SupportEmailService);
  protected readonly email = this.emails.getUnsentEmail();
  private readonly shell = inject(OxShellService);
  private sendButton?: OxSlidingPanelButton;

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'EmailSupport',
      configKey: 'app-email-support',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    for (const button of model.buttons ?? []) {
      if (button.id === 'send') {
        button.oxOnClick = () => this.send();
        button.style = OxButtonStyle.Primary;
        this.sendButton = button;
      } else if (button.id === 'cancel') {
        button.oxOnClick = () => this.close();
        button.style = OxButtonStyle.Secondary;
      }
    }
    model.onCancelHandler = () => this.close();
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    if (this.sendButton) {
      this.sendButton.disabled = this.emails.sending.isBusy;
    }
  }

  protected attach(chooser: HTMLInputElement): void {
    for (const file of chooser.files ?? []) {
      this.emails.attach(this.email, file);
    }
    // Only then can the same file be chosen again.
    chooser.value = '';
  }

  private send(): void {
    this.emails.send(this.email).subscribe(() => this.close());
  }

  private close(): void {
    this.shell.popSlidePanel(this.model);
  }
}
