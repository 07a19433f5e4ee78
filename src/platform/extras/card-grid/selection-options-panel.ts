/*
 * Shows a form with one number box and hands the number to its owner through `oxOnOk`. At the
 * start the box takes its value and upper limit from the model, and the model gets its two
 * buttons. The OK button and the form's submit both end in `confirm`, while the cancel button
 * raises `oxOnCancel`. Storing the number and closing the panel are left to the owner.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, Output } from '@angular/core';
import type { OnInit } from '@angular/core';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import type { OxNumericBoxModel } from '@platform/inputs/numeric-box/numeric-box';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { panelCardGridStrings } from './panel-card-grid-strings';

export interface OxSelectionOptionsPanelModel extends OxSlidingPanelModel {
  /** The maximum as it is. */
  recordCountMax?: number;
  /** The highest one that can be chosen. */
  hardMax?: number;
  /** Whether rows are loaded in advance, which another maximum has done anew. */
  isPreloadMode?: boolean;
  /**
   * Labels the first button as it is; there is no default for it here.
   */
  okButtonText?: string;
  /** Receives the maximum that the user chose. */
  oxOnOk?: OxComponentEventHandler;
  oxOnCancel?: OxComponentEventHandler;
}

/** Asks how many rows "select all" may choose. */
@Component({
  selector: 'ox-selection-options-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxNumericBox],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <form class="content" (submit)="$event.preventDefault(); confirm()">
          <ox-numeric-box [model]="maximum" />
          <p>{{ strings.selectAllWarning }}</p>
          @if (model.isPreloadMode) {
            <p>{{ strings.preloadWarning }}</p>
          }
        </form>
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    .content {
      padding: var(--ox-space-2);
    }
  `,
})
export class OxSelectionOptionsPanel
  extends OxBasePanel<OxSelectionOptionsPanelModel>
  implements OnInit
{
  @Output() readonly oxOnOk = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnCancel = new EventEmitter<OxComponentEventArgs>();

  protected readonly strings = panelCardGridStrings;
  /**
   * `ngOnInit` adds `value` and `max`, and `confirm` reads the answer back from this same object.
   */
  protected readonly maximum: OxNumericBoxModel = {
    labelText: panelCardGridStrings.preloadMax,
    min: 1,
    decimals: 0,
    autoCorrect: true,
    autoFocus: true,
  };

  override getDefaultModel(): Partial<OxSelectionOptionsPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxSelectionOptionsPanel',
      configKey: 'ox-selection-options-panel',
      title: panelCardGridStrings.selectAllMax,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    // The box gets both figures once; a later change of them in the model isn't passed on here.
    Object.assign(this.maximum, { value: model.recordCountMax, max: model.hardMax });
    const cancel = () => this.oxEventHandler('oxOnCancel');
    // A handler that the owner has set stays. The cancel button below raises `oxOnCancel` in
    // either case.
    model.onCancelHandler ??= cancel;
    // Takes the place of any buttons that came with the model.
    model.buttons = [
      {
        id: 'btnOk',
        labelText: model.okButtonText,
        style: OxButtonStyle.Primary,
        oxOnClick: () => this.confirm(),
      },
      {
        id: 'btnCancel',
        labelText: panelCardGridStrings.cancel,
        style: OxButtonStyle.Secondary,
        oxOnClick: cancel,
      },
    ];
  }

  /** An empty box leaves the maximum as it is. */
  protected confirm(): void {
    // Empty, 0 and text that is no number are all falsy after `Number`. With a `recordCountMax` of
    // 1000, entering 250 sends 250, and an empty box sends 1000.
    this.oxEventHandler('oxOnOk', Number(this.maximum.value) || this.model.recordCountMax);
  }
}
