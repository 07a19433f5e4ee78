import { Directive, TemplateRef, inject } from '@angular/core';
import type { OxTreeRecord } from './tree-model';

/** Marks the template that draws the nodes of the tree around it; it is given the node's record. */
@Directive({ selector: '[oxTreeViewItemTemplate]' })
export class OxTreeViewItemTemplate {
  readonly template = inject<TemplateRef<{ $implicit: OxTreeRecord; index: string }>>(TemplateRef);
}
