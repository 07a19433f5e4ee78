import {
  ChangeDetectionStrategy,
  Component,
  Directive,
  TemplateRef,
  ViewChild,
  inject,
} from '@angular/core';

/** Marks the template that is the body of a card. */
@Directive({ selector: 'ng-template[oxPanelCardBodyDirective]' })
export class OxPanelCardBodyDirective {
  readonly templateRef = inject<TemplateRef<unknown>>(TemplateRef);
}

/** Marks the header of the folded card. */
@Directive({ selector: 'ng-template[oxPanelCardHeaderDirective]' })
export class OxPanelCardHeaderDirective {
  readonly templateRef = inject<TemplateRef<unknown>>(TemplateRef);
}

/** Marks the header of the open card. */
@Directive({ selector: 'ng-template[oxPanelCardExpandedHeaderDirective]' })
export class OxPanelCardExpandedHeaderDirective {
  readonly templateRef = inject<TemplateRef<unknown>>(TemplateRef);
}

/** Marks what stands under the body when the user asks for more. */
@Directive({ selector: 'ng-template[oxPanelCardExtensionDirective]' })
export class OxPanelCardExtensionDirective {
  readonly templateRef = inject<TemplateRef<unknown>>(TemplateRef);
}

/** Offers its content as a template, and shows nothing where it stands. */
@Directive()
abstract class ContentTemplate {
  @ViewChild(TemplateRef, { static: true }) templateRef!: TemplateRef<unknown>;
}

const template = '<ng-template><ng-content /></ng-template>';

/** The body of a card, written without a template. */
@Component({
  selector: 'ox-panel-card-body',
  changeDetection: ChangeDetectionStrategy.Eager,
  template,
})
export class OxPanelCardBody extends ContentTemplate {}

@Component({
  selector: 'ox-panel-card-header',
  changeDetection: ChangeDetectionStrategy.Eager,
  template,
})
export class OxPanelCardHeader extends ContentTemplate {}

@Component({
  selector: 'ox-panel-card-expanded-header',
  changeDetection: ChangeDetectionStrategy.Eager,
  template,
})
export class OxPanelCardExpandedHeader extends ContentTemplate {}

/** The extension of a card, which then lets the user show and hide it. */
@Component({
  selector: 'ox-panel-card-extension',
  changeDetection: ChangeDetectionStrategy.Eager,
  template,
})
export class OxPanelCardExtension extends ContentTemplate {}
