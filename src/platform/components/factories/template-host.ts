import { Directive, ViewContainerRef, inject } from '@angular/core';

/** Marks the place in a template where its component creates others. */
@Directive({ selector: '[oxTemplateHost]' })
export class OxTemplateHost {
  readonly viewContainerRef = inject(ViewContainerRef);

  /** Removes all that was created here. */
  destroy(): void {
    this.viewContainerRef.clear();
  }
}
