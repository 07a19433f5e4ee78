import { Directive, Input, TemplateRef, ViewContainerRef, inject } from '@angular/core';

/**
 * Draws an element anew whenever the value is another one, so that nothing that was typed, scrolled or
 * opened in the former one stays.
 */
@Directive({ selector: '[oxAnewFor]' })
export class OxAnewFor {
  private readonly place = inject(ViewContainerRef);
  private readonly template = inject<TemplateRef<unknown>>(TemplateRef);

  @Input({ required: true })
  set oxAnewFor(_value: unknown) {
    this.place.clear();
    this.place.createEmbeddedView(this.template);
  }
}
