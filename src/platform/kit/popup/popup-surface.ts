/*
 * Renders the content of one popup inside a styled, scrolling box. The service creates it with an
 * injector that provides the popup, hands over the content through `show`, then runs change
 * detection and only then measures and places the popup. The template picks the matching outlet
 * and passes the inputs on, as context or as component inputs.
 */
import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Injector, TemplateRef, inject } from '@angular/core';
import type { Type } from '@angular/core';
import { OxPopupRef } from './popup-ref';

/** What a popup shows: a template or a component. */
export type OxPopupContent = TemplateRef<unknown> | Type<unknown>;

/** The floating surface that holds the content of a popup. */
@Component({
  selector: 'ox-popup-surface',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [NgComponentOutlet, NgTemplateOutlet],
  template: `
    @if (template) {
      <ng-container
        [ngTemplateOutlet]="template"
        [ngTemplateOutletContext]="inputs"
        [ngTemplateOutletInjector]="injector"
      />
    } @else if (component) {
      <ng-container
        [ngComponentOutlet]="component"
        [ngComponentOutletInputs]="inputs"
        [ngComponentOutletInjector]="injector"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-width: 0;
      overflow: auto;
      border: 1px solid var(--ox-color-border);
      border-radius: var(--ox-radius);
      background: var(--ox-color-surface);
      color: var(--ox-color-text);
      box-shadow: var(--ox-shadow-floating);
      overscroll-behavior: contain;
      animation: ox-popup-open var(--ox-motion);
    }

    @keyframes ox-popup-open {
      from {
        opacity: 0;
      }
    }
  `,
  host: { '[class]': 'classes' },
})
export class OxPopupSurface {
  /**
   * Handed to either outlet, so that the content can inject the `OxPopupRef` of its own popup.
   */
  readonly injector = inject(Injector);
  template?: TemplateRef<unknown>;
  component?: Type<unknown>;
  /**
   * Read once at creation; another object assigned to the options later doesn't reach the content.
   */
  protected readonly inputs = inject(OxPopupRef).options.inputs;
  protected readonly classes = inject(OxPopupRef).options.classes ?? '';

  /**
   * Has to run before the first change detection, or the popup would be measured while still
   * empty.
   */
  show(content: OxPopupContent): void {
    if (content instanceof TemplateRef) {
      this.template = content;
    } else {
      this.component = content;
    }
  }
}
