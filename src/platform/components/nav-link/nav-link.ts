import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import { OxBindableComponent } from '../base/bindable-component';
import type { OxBindableModel } from '../base/bindable-component';
import { ModelField } from '../base/model-field';

export interface OxNavLinkModel extends OxBindableModel {
  href?: string;
  title?: string;
  target?: string;
  name?: string;
  text?: string;
  rel?: string;
  /** The classes of the icon before the text; an empty text for none. */
  iconClass?: string;
  /** The name of a page of the application, for the designer. */
  page?: string;
}

/** A text link. A handler of its click can keep the browser from following it. */
@Component({
  selector: 'ox-nav-link',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `
    <span #oxComponentTopElement class="ox-component-top-element ox-nav-link">
      <a
        #oxComponentFocusElement
        [href]="href"
        [attr.id]="id || null"
        [attr.title]="title || null"
        [attr.target]="target || null"
        [attr.rel]="rel || null"
        [attr.name]="name || null"
        [attr.tabindex]="tabIndex || 0"
        (click)="onNavLinkClick($event)"
      >
        @if (iconClass) {
          <i [class]="iconClass" aria-hidden="true"></i>
        }
        {{ text }}
      </a>
    </span>
  `,
  styles: `
    .ox-nav-link a {
      color: var(--ox-color-accent);
    }

    .ox-nav-link a:not(:hover) {
      text-decoration: none;
    }

    .ox-disabled .ox-nav-link a,
    .ox-readonly .ox-nav-link a {
      color: var(--ox-color-text-muted);
    }
  `,
})
export class OxNavLink extends OxBindableComponent<OxNavLinkModel> {
  @Input() @ModelField() href?: string;
  @Input() @ModelField() title?: string;
  @Input() @ModelField() target?: string;
  @Input() @ModelField() name?: string;
  @Input() @ModelField() text?: string;
  @Input() @ModelField() rel?: string;
  @Input() @ModelField() iconClass?: string;
  @Input() @ModelField() page?: string;

  override getDefaultModel(): Partial<OxNavLinkModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxNavLink',
      configKey: 'ox-nav-link',
      id: '',
      href: '',
      title: '',
      target: '',
      name: '',
      text: '',
      rel: '',
      iconClass: 'mdi mdi-launch',
    };
  }

  protected onNavLinkClick(event: Event): void {
    if (this.isDesignMode) {
      event.preventDefault();
    } else {
      // Not to wait in the queue of clicks: the browser follows the link right after this.
      this.oxEventHandler('oxOnClick', Object.assign(event, { isNavEvent: true }));
    }
  }
}
