import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { Observable } from 'rxjs';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { appStrings } from '@client/strings/app-strings';
import { ActionDialog } from './action-dialog';

/** Something to be done once the user agrees. */
export interface Question {
  title: string;
  /** What the user agrees to; it may have several lines. */
  message: string;
  /** Emits once it is done. */
  run(): Observable<unknown>;
  /** Whether Cancel leads back to the menu. */
  keepsMenu?: boolean;
}

/** Asks the user before an action; `askToConfirm` opens it. */
@Component({
  selector: 'app-confirm-dialog',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <p>{{ question.message }}</p>
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    p {
      margin: 0;
      padding: var(--ox-space-2);
      white-space: pre-line;
      overflow-wrap: anywhere;
    }
  `,
})
export class ConfirmDialog extends ActionDialog {
  protected override readonly commands = { OK: () => this.run(this.question.run()) };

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
}

export function askToConfirm(shell: OxShellService, question: Question): void {
  shell.pushSlidePanel(
    ConfirmDialog,
    new SlidePanelModel({
      title: question.title,
      buttons: [
        {
          id: 'OK',
          labelText: appStrings.ok,
          style: OxButtonStyle.Primary,
          // The key that opened the question must not answer it.
          preventAutoFocus: true,
        },
        { id: 'Cancel', labelText: appStrings.cancel, style: OxButtonStyle.Secondary },
      ],
      data: question,
    }),
  );
}
