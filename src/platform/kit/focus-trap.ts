import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Directive } from '@angular/core';

/** Keeps the Tab key within its element, unless it is bound to false. */
@Directive({
  selector: '[oxFocusTrap]',
  hostDirectives: [{ directive: CdkTrapFocus, inputs: ['cdkTrapFocus: oxFocusTrap'] }],
})
export class OxFocusTrap {}
