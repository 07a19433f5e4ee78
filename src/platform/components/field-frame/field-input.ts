import { Directive, inject } from '@angular/core';
import { OxFieldFrame } from './field-frame';
import type { OxFramedControl } from './field-frame';

/** The inner input of a framed control, which the label, the form and error texts refer to. */
@Directive({
  selector: '[oxFieldInput]',
  host: {
    '[id]': 'control.objectId',
    '[attr.name]': 'control.model.name || null',
    '[attr.tabindex]': 'control.model.tabIndex ?? 0',
    '[attr.aria-label]': 'ownName',
    '[attr.aria-invalid]': 'control.isInvalid || null',
    '[attr.aria-describedby]': 'control.errorId',
  },
})
export class OxFieldInput {
  private readonly frame = inject(OxFieldFrame);

  protected get control(): OxFramedControl {
    return this.frame.control;
  }

  /** What the input is called when no label names it. */
  protected get ownName(): string | null {
    const { model, labelText } = this.control;
    const name = model.ariaLabel || labelText || this.control.getString(model.placeholder);
    return this.frame.label ? null : name || null;
  }
}
