import { Directive, TemplateRef, inject } from '@angular/core';

/** Draws a chip, from its item and its text. */
export type OxTagTemplate = TemplateRef<{ $implicit: unknown; text: string }>;

/** Marks the template that draws the chips of the multi-select around it. */
@Directive({ selector: '[oxMultiSelectTagTemplate]' })
export class OxMultiSelectTagTemplate {
  readonly template = inject<OxTagTemplate>(TemplateRef);
}
