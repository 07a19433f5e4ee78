import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { AppComboBox } from '../controls/combo-box';
import { collectAnswers } from './prompt-dialog-body';
import type { PromptDialogBody } from './prompt-dialog-body';

interface PromptPanelModel extends OxSlidingPanelModel {
  dialogBody?: PromptDialogBody;
}

/**
 * The slide-out that tells or asks something. Its buttons are the caller's, and close the panel
 * themselves:
 *
 *     const prompt = new GenericDialogViewModel<PromptDialogBody>({
 *       title: appStrings.error,
 *       hideClose: true,
 *       dialogBody: { message: [reason] },
 *       buttons: [{ id: 'close', labelText: appStrings.close, oxOnClick: () => this.close() }],
 *     });
 *     this.shell.pushSlidePanel(PromptPanel, prompt);
 */
@Component({
  selector: 'app-prompt-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, OxBaseSlidingPanelComponent, OxCheckBox, OxTextArea, OxTextBox],
  templateUrl: './prompt-panel.html',
  styleUrls: ['../dialogs/action-dialog.scss', './prompt-panel.scss'],
})
export class PromptPanel extends OxBasePanel<PromptPanelModel> implements OnInit {
  private readonly shell = inject(OxShellService);

  override getDefaultModel(): Partial<PromptPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'PromptPanel',
      configKey: 'app-prompt-panel',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    if (!model.title) {
      // Names the panel that has no title of its own.
      model.status ??= OxMessageStatus.Warning;
    }
    const { onCancelHandler: tellOwner } = model;
    model.onCancelHandler = () => {
      this.shell.collapseSlidingPanel();
      tellOwner?.();
    };
  }

  /** Gathers the answers into the model's data. */
  getData(): void {
    this.model.data = collectAnswers(this.body);
  }

  protected get body(): PromptDialogBody {
    return this.model.dialogBody ?? {};
  }
}
