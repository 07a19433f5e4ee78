/*
 * Wraps a text box and lays a button over its end that flips `isShown`. The flip changes the
 * `masked` binding, upon which the text box switches its input between the types "password" and
 * "text" and keeps the typed text. Label, model and the two flags are passed straight through.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { textBoxStrings } from '@platform/core/strings/text-box-strings';
import { OxTextBox } from './text-box';
import type { OxTextBoxModel } from './text-box';

/** A box for a password, with an eye that shows what was typed. */
@Component({
  selector: 'ox-password-box',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTextBox],
  template: `
    <ox-text-box
      [masked]="!isShown"
      [labelText]="labelText"
      [readonly]="readonly"
      [disabled]="disabled"
      [model]="model"
    />
    @if (hasEye) {
      <button
        type="button"
        class="field-icon mdi"
        [class.mdi-eye-outline]="isShown"
        [class.mdi-eye-off-outline]="!isShown"
        [attr.aria-label]="strings.showPassword + ': ' + labelText"
        [attr.aria-pressed]="isShown"
        (click)="isShown = !isShown"
      ></button>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }

    /* The typed text ends before the eye. */
    .field-icon {
      position: absolute;
      inset-block-end: 1px;
      inset-inline-end: 0;
      width: var(--ox-touch-target);
      height: var(--ox-touch-target);
      border: 0;
      border-radius: var(--ox-radius);
      background: none;
      color: var(--ox-color-text-muted);
      font-size: 1.25rem;
      cursor: pointer;
    }

    :host:has(.field-icon) ::ng-deep .ox-field-input {
      margin-inline-end: var(--ox-touch-target);
    }
  `,
})
export class OxPasswordBox {
  /** Holds what is typed, letter by letter. */
  @Input() model: OxTextBoxModel = { updateOn: 'change' };
  @Input() labelText = '';
  /**
   * Without the eye the margin that keeps text clear of it goes as well, since the style looks for
   * the icon.
   */
  @Input() hasEye = true;
  @Input() readonly = false;
  @Input() disabled = false;

  protected readonly strings = textBoxStrings;
  /**
   * Starts hidden, so the text box is masked from its first check on.
   */
  protected isShown = false;
}
