import {
  ChangeDetectionStrategy,
  Component,
  ContentChild,
  Directive,
  Input,
  TemplateRef,
  ViewChild,
  inject,
} from '@angular/core';
import type { AfterContentInit } from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import type { OxTabStripItem } from './tab-strip-model';

/** Marks the template that is the content of a tab. */
@Directive({ selector: 'ng-template[oxTabContentDirective]' })
export class OxTabContentDirective {
  readonly templateRef = inject<TemplateRef<unknown>>(TemplateRef);
}

/** Marks the template that draws the title of a tab. */
@Directive({ selector: 'ng-template[oxTabTitleDirective]' })
export class OxTabTitleDirective {
  readonly templateRef = inject<TemplateRef<unknown>>(TemplateRef);
}

/**
 * Describes one tab of the strip around it, which shows its content while the tab is selected. Plain
 * content is created with the screen, that of a template when its tab is selected.
 */
@Component({
  selector: 'ox-tab-strip-tab',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<ng-template><ng-content /></ng-template>',
})
export class OxTabStripTab implements AfterContentInit {
  @Input() model: OxTabStripItem = {};
  @Input() @ModelField() isKeyField?: boolean;
  @Input() @ModelField() selected?: boolean;
  @Input() @ModelField() title?: string;
  @Input() @ModelField() disabled?: boolean;
  @Input() @ModelField() readonly?: boolean;
  @Input() @ModelField() hidden?: boolean;

  @ViewChild(TemplateRef, { static: true }) private readonly plainContent!: TemplateRef<unknown>;
  @ContentChild(OxTabContentDirective) private readonly content?: OxTabContentDirective;
  @ContentChild(OxTabTitleDirective) private readonly titleContent?: OxTabTitleDirective;

  @Input()
  get oxbinding(): string | undefined {
    return this.model.oxBinding;
  }

  set oxbinding(binding: string | undefined) {
    this.model.oxBinding = binding;
  }

  getModel(): OxTabStripItem {
    return this.model;
  }

  ngAfterContentInit(): void {
    this.model.template ??= this.content?.templateRef ?? this.plainContent;
    this.model.titleTemplate ??= this.titleContent?.templateRef;
  }
}
