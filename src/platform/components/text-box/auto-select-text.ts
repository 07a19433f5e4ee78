import { Directive } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxBaseDirective } from '../base/base-directive';
import type { OxDirectiveModel } from '../base/base-directive';

/** Selects the text of an input at the start and whenever it gets the focus. */
@Directive({
  selector: '[oxAutoSelectText]',
  host: { '(focus)': 'onFocus()' },
})
export class OxAutoSelectTextDirective extends OxBaseDirective implements OnInit {
  override getDefaultModel(): OxDirectiveModel {
    return { objectName: 'OxAutoSelectTextDirective', configKey: 'ox-auto-select-text' };
  }

  ngOnInit(): void {
    this.selectText();
  }

  protected onFocus(): void {
    // A press that brings the focus places the caret right after this event.
    setTimeout(() => this.selectText());
  }

  private selectText(): void {
    (this.elementReference.nativeElement as Partial<HTMLInputElement>).select?.();
  }
}
