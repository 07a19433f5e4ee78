/*
 * Shows the texts of a `MyApprovalViewModel` in a sliding panel and writes the explanation
 * straight into its `reason`. The view model comes as the `data` of the panel's model, and the
 * component keeps no copy, so the opener finds the outcome in the object that it passed. A recall
 * has no field for an explanation.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { ActionDialog } from '@client/shell/dialogs/action-dialog';
import { appStrings } from '@client/strings/app-strings';
import type { MyApprovalViewModel } from './my-approval-view-model';

/** The slide-out in which a user confirms a decision, and may say why. `MyApprovalService` opens it. */
@Component({
  selector: 'app-my-approval',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxTextArea],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div class="content">
          <p>{{ viewModel.approveDenyLabel }}</p>
          @if (!viewModel.withDraw) {
            <ox-text-area
              id="approval-deny"
              modelUpdateOn="change"
              [autoFocus]="focusesField"
              [rows]="10"
              [labelText]="strings.optionalExplanation"
              [(value)]="viewModel.reason"
            />
          }
        </div>
      </ox-base-sliding-panel>
    </div>
  `,
  styleUrl: '../../shell/dialogs/action-dialog.scss',
  styles: `
    p {
      font-size: 1.25rem;
    }
  `,
})
export class MyApproval extends ActionDialog {
  protected override readonly commands = { ok: () => this.confirm() };
  protected readonly strings = appStrings;

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    // The names come after the inherited defaults, so that they win over them.
    return { ...super.getDefaultModel(), objectName: 'MyApproval', configKey: 'app-my-approval' };
  }

  protected override dropInput(): void {
    // The text in `reason` stays; only the flag tells that it is no longer wanted.
    this.viewModel.isGivenUp = true;
  }

  /**
   * Read anew at each access. The cast checks nothing, so the panel must be opened with this kind
   * of data.
   */
  protected get viewModel(): MyApprovalViewModel {
    return this.model.data as MyApprovalViewModel;
  }
}
