/*
 * Draws a box whose header and body are filled from templates, and re-exposes the gesture outputs
 * of a host directive as its own. Templates and background colours live in the component's model.
 * The colour setters write there and tell the parent about a change, so both colours can be bound
 * in two directions. When a router link sits on the same element, the card also takes the link
 * role and answers Enter like a click.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { OxBackgroundColor } from '@platform/core/background-color';
import { OxDesignableComponent } from '../base/designable-component';
import type { OxDesignableModel } from '../base/designable-component';
import { ModelField } from '../base/model-field';
import { OxTemplateOutlet } from '../factories/template-outlet';
import type { OxTemplateOutletSource } from '../factories/template-outlet';
import { OxGesture } from '../gestures/gesture';

type CardTemplate = TemplateRef<unknown> | OxTemplateOutletSource;

export interface OxCardModel extends OxDesignableModel {
  headerTemplate?: CardTemplate;
  bodyTemplate?: CardTemplate;
  headerBackgroundColor?: OxBackgroundColor;
  bodyBackgroundColor?: OxBackgroundColor;
}

/** A framed box with a header and a body. Its templates find the card's model under `model`. */
@Component({
  selector: 'ox-card',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxTemplateOutlet],
  hostDirectives: [
    {
      directive: OxGesture,
      outputs: [
        'oxOnSwipeLeft',
        'oxOnSwipeRight',
        'oxOnSwipeUp',
        'oxOnSwipeDown',
        'oxOnPress',
        'oxOnPressRelease',
        'oxOnTap',
        'oxOnDoubleTap',
      ],
    },
  ],
  templateUrl: './card.html',
  styleUrl: './card.scss',
  host: {
    '[attr.role]': 'isLink ? "link" : null',
    '(keydown.enter)': 'followLink($event)',
  },
})
export class OxCard extends OxDesignableComponent<OxCardModel> {
  @Input() @ModelField() headerTemplate?: CardTemplate;
  @Input() @ModelField() bodyTemplate?: CardTemplate;

  /**
   * Emits only when the colour differs from the one in the model, including when the parent itself
   * sets the new one.
   */
  @Output() readonly headerBackgroundColorChange = new EventEmitter<
    OxBackgroundColor | undefined
  >();
  @Output() readonly bodyBackgroundColorChange = new EventEmitter<OxBackgroundColor | undefined>();

  /**
   * Looks at the card's own element only, so a card that merely lies inside a linked element isn't
   * treated as a link. Without the directive the injection gives null, and this is false.
   */
  protected readonly isLink = !!inject(RouterLink, { self: true, optional: true });

  @Input()
  get headerBackgroundColor(): OxBackgroundColor | undefined {
    return this.objectModel.headerBackgroundColor;
  }

  set headerBackgroundColor(color: OxBackgroundColor | undefined) {
    // Setting the same colour again is silent, which keeps a two-way binding from echoing its own
    // value.
    if (color !== this.objectModel.headerBackgroundColor) {
      this.objectModel.headerBackgroundColor = color;
      this.headerBackgroundColorChange.emit(color);
    }
  }

  @Input()
  get bodyBackgroundColor(): OxBackgroundColor | undefined {
    return this.objectModel.bodyBackgroundColor;
  }

  set bodyBackgroundColor(color: OxBackgroundColor | undefined) {
    if (color !== this.objectModel.bodyBackgroundColor) {
      this.objectModel.bodyBackgroundColor = color;
      this.bodyBackgroundColorChange.emit(color);
    }
  }

  override getDefaultModel(): Partial<OxCardModel> {
    return { ...super.getDefaultModel(), objectName: 'OxCard', configKey: 'ox-card' };
  }

  /** The link's own directive acts on clicks only. */
  protected followLink(event: Event): void {
    // Enter pressed on a button or field inside the card bubbles up to here with another target,
    // and must not follow the card's link as well.
    if (this.isLink && event.target === this.elementReference.nativeElement) {
      this.elementReference.nativeElement.click();
    }
  }
}
