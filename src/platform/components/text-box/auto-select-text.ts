import { Directive } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxBaseDirective } from '../base/base-directive';
import type { OxDirectiveModel } from '../base/base-directive';

/** Selects the text of an input at the start and whenever it gets the focus. */
@Directive({
  selector: '[oxAutoSelectText]',
  host: { '(focus)': 'selectText()' },
})
export class OxAutoSelectTextDirective extends OxBaseDirective implements OnInit {
  override getDefaultModel(): OxDirectiveModel {
    return { objectName: 'OxAutoSelectTextDirective', configKey: 'ox-auto-select-text' };
  }

  ngOnInit(): void {
    this.selectText();
  }

  protected selectText(): void {
    (this.elementReference.nativeElement as Partial<HTMLInputElement>).select?.();
  }
}
