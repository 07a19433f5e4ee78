import { Directive, Input, inject } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import { isWindowWide } from './wide-window';

/** A button of a capture step: it shares a row with others, which is short of room on a phone. */
@Directive({ selector: 'ox-button[appStepButton]', host: { '(window:resize)': 'chooseSize()' } })
export class StepButton {
  private readonly button = inject(OxButton);

  constructor() {
    this.button.block = true;
    this.chooseSize();
  }

  /** Empty for the button that leads on. */
  @Input()
  set appStepButton(style: 'secondary' | '') {
    this.button.buttonStyle = style ? OxButtonStyle.Secondary : OxButtonStyle.Primary;
  }

  protected chooseSize(): void {
    this.button.size = isWindowWide() ? OxButtonSize.Regular : OxButtonSize.Medium;
  }
}
