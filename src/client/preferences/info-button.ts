/*
 * Wraps an icon button in a tooltip that shows the given text, and lets a click switch the tooltip
 * as well. The same text feeds the button's title and its description for screen readers, while
 * the accessible name stays a general one.
 */
import { ChangeDetectionStrategy, Component, input, viewChild } from '@angular/core';
import { OxToolTip } from '@platform/components/tooltip/tooltip';
import type { OxToolTipModel } from '@platform/components/tooltip/tooltip';
import { appStrings } from '@client/strings/app-strings';

/** Explains the label before it: under the pointer, on a tap, and for who comes by keyboard. */
@Component({
  selector: 'app-info-button',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxToolTip],
  template: `
    <ox-tooltip [model]="model">
      <button
        type="button"
        class="mdi mdi-information-outline"
        [title]="text()"
        [attr.aria-label]="strings.information"
        [attr.aria-description]="text()"
        (click)="toggle($event)"
      ></button>
    </ox-tooltip>
  `,
  styles: `
    :host {
      display: inline-block;
    }

    button {
      width: var(--ox-touch-target);
      height: var(--ox-touch-target);
      border: 0;
      border-radius: var(--ox-radius);
      background: none;
      color: var(--ox-color-accent);
      font-size: 1.25rem;
      line-height: 1;
      cursor: pointer;
    }
  `,
})
export class InfoButton {
  readonly text = input.required<string>();

  private readonly tooltip = viewChild.required(OxToolTip);

  protected readonly strings = appStrings;
  /**
   * The filter matches the button through its title attribute, so removing that attribute from the
   * template would leave the tooltip without a target.
   */
  protected readonly model: OxToolTipModel = { filter: '[title]', position: 'right' };

  /**
   * The button is read from currentTarget during the event, because browsers reset it to null once
   * the event has been dispatched.
   */
  protected toggle({ currentTarget }: Event): void {
    // The target has to be set before the tooltip is toggled in the next step.
    this.model.toggle = currentTarget as HTMLElement;
    this.tooltip().toggle();
  }
}
