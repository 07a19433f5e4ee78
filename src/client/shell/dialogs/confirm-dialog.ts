import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { Observable } from 'rxjs';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import type { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { ActionDialog } from './action-dialog';
import { createOkButtons } from './dialog-buttons';

/** Something to be done once the user agrees. */
export interface Question {
  title: string;
  /** What the user agrees to; it may have several lines. */
  message: string;
  /** What the user may choose besides; `run` finds the choice here. */
  option?: { labelText: string; isChosen: boolean };
  /** The text of the button that agrees: "OK" when not given. */
  okText?: string;
  /** Does it. While the server is asked to, the question stays; it closes once the stream has emitted. */
  run(): Observable<unknown> | void;
  /** Whether Cancel leads back to the menu. */
  keepsMenu?: boolean;
}

/** Asks the user before something is done; `askToConfirm` opens it. */
@Component({
  selector: 'app-confirm-dialog',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxCheckBox],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div class="content">
          <p>{{ question.message }}</p>
          @if (question.option; as option) {
            <ox-check-box
              [labelText]="option.labelText"
              [value]="option.isChosen"
              (oxOnValueChange)="option.isChosen = $event.model.value"
            />
          }
        </div>
      </ox-base-sliding-panel>
    </div>
  `,
  styleUrl: './action-dialog.scss',
})
export class ConfirmDialog extends ActionDialog {
  protected override readonly commands = { ok: () => this.agree() };

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'ConfirmDialog',
      configKey: 'app-confirm-dialog',
    };
  }

  protected override get keepsMenu(): boolean {
    return !!this.question.keepsMenu;
  }

  protected get question(): Question {
    return this.model.data as Question;
  }

  private agree(): void {
    const change = this.question.run();
    if (change) {
      this.run(change);
    } else {
      this.close();
    }
  }
}

export function askToConfirm(shell: OxShellService, question: Question): void {
  shell.pushSlidePanel(
    ConfirmDialog,
    new SlidePanelModel({
      title: question.title,
      buttons: createOkButtons(question.okText),
      data: question,
    }),
  );
}
