import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
} from '@angular/core';
import { numericBoxStrings } from '../numeric-box/numeric-box-strings';

/**
 * The buttons in a field that step its value up and down. They leave the focus where it is: on a
 * phone, the keyboard would come up with it.
 */
@Component({
  selector: 'ox-spin-buttons',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `
    @for (button of buttons; track button.text) {
      <button
        type="button"
        class="ox-field-icon mdi"
        tabindex="-1"
        [class]="button.icon"
        [title]="strings[button.text]"
        [attr.aria-label]="strings[button.text]"
        [disabled]="isDisabled"
        (mousedown)="$event.preventDefault()"
        (click)="step.emit(button.steps)"
      ></button>
    }
  `,
  styles: `
    ox-spin-buttons {
      display: contents;
    }
  `,
})
export class OxSpinButtons {
  @Input() isDisabled = false;

  /** One step up, or with -1 down. */
  @Output() readonly step = new EventEmitter<1 | -1>();

  protected readonly strings = numericBoxStrings;
  protected readonly buttons = [
    { text: 'decrease', icon: 'mdi-minus', steps: -1 },
    { text: 'increase', icon: 'mdi-plus', steps: 1 },
  ] as const;
}
