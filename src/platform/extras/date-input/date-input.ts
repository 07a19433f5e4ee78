import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
} from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { provideValidator, provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import { OxDateControl } from '@platform/inputs/date-field/date-control';
import type { OxDateControlModel } from '@platform/inputs/date-field/date-control';
import { OxDateField } from '@platform/inputs/date-field/date-field';
import type { OxDateSteps } from '@platform/inputs/date-field/typed-date';

/** A date that is typed or stepped part by part, without a calendar. It starts with the current time. */
@Component({
  selector: 'ox-date-input',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxDateField, OxFieldFrame],
  providers: [provideValueAccessor(() => OxDateInput), provideValidator(() => OxDateInput)],
  templateUrl: './date-input.html',
  styles: `
    ox-date-input {
      display: block;
    }
  `,
})
export class OxDateInput extends OxDateControl {
  @Input() @ModelField() spinners?: boolean;
  @Input() @ModelField() steps?: OxDateSteps;

  @Output() readonly valueChange = new EventEmitter<Date | null>();

  override getDefaultModel(): Partial<OxDateControlModel> {
    return {
      objectName: 'OxDateInput',
      configKey: 'ox-date-input',
      value: new Date(),
      disabled: false,
      format: '',
      labelText: '',
      steps: { year: 1, month: 1, day: 1, hour: 1, minute: 1, second: 1 },
    };
  }

  /** What the column holds stays as it is, also a date that is a text. */
  protected override valueFromColumn(value: unknown): OxDateControlModel['value'] {
    return this.valueFromForm(value);
  }

  protected onFieldValueChange(value: Date | null): void {
    // The spin buttons step a field without the focus, which nobody leaves afterwards.
    this.takeFieldValue(this.takesValueAtOnce || !this.dateField.hasFocus);
    this.oxEventHandler('oxOnValueChange', value, 'valueChange');
  }

  protected leaveField(event: FocusEvent): void {
    this.takeTyped();
    this.onBlur();
    this.oxEventHandler('oxOnBlur', event, 'blurOutput');
  }
}
