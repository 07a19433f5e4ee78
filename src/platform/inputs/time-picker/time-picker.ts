/*
 * Joins a date field for typing with a popup for choosing, while the value remains a whole `Date`
 * or null. The inherited date control keeps the value and its limits, and `popupInputs` passes the
 * present settings on to the popup. A change is taken into the control before its event is raised;
 * leaving the field first takes what is still only typed.
 */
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
import { OxDateControl } from '../date-field/date-control';
import type { OxDateControlModel } from '../date-field/date-control';
import { OxDateField, formatTextOf } from '../date-field/date-field';
import { OxTimePopup } from '../date-field/time-popup';
import { timePickerStrings } from '../date-field/time-picker-strings';
import type { OxDateSteps } from '../date-field/typed-date';

export interface OxTimePickerModel extends OxDateControlModel {
  nowButton?: boolean;
  cancelButton?: boolean;
}

/** The time of day of a date, typed or chosen in columns. */
@Component({
  selector: 'ox-time-picker',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxDateField, OxFieldFrame],
  providers: [provideValueAccessor(() => OxTimePicker), provideValidator(() => OxTimePicker)],
  templateUrl: './time-picker.html',
  styleUrl: './time-picker.scss',
})
export class OxTimePicker extends OxDateControl<OxTimePickerModel> {
  @Input() @ModelField() nowButton?: boolean;
  @Input() @ModelField() cancelButton?: boolean;
  @Input() @ModelField() readOnlyInput?: boolean;
  @Input() @ModelField() steps?: OxDateSteps;

  /**
   * Pages bind to `open` and `close`; in code the outputs go by these longer names.
   */
  @Output('open') readonly openOutput = new EventEmitter<unknown>();
  @Output('close') readonly closeOutput = new EventEmitter<unknown>();
  @Output() readonly valueChange = new EventEmitter<Date | null>();

  /**
   * A template reaches only members of its component, so the popup class and the strings are held
   * as fields.
   */
  protected readonly OxTimePopup = OxTimePopup;
  protected readonly strings = timePickerStrings;

  override getDefaultModel(): Partial<OxTimePickerModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxTimePicker',
      configKey: 'ox-time-picker',
      value: null,
      format: 't',
      name: 'OxTimePicker',
      labelText: '',
      disabled: false,
      placeholder: 'ox.timepicker~selectTime',
      nowButton: true,
      cancelButton: true,
      rangeValidation: true,
      enableContextMenu: true,
    };
  }

  /**
   * A function and not a fixed object, so each call reads the settings as they are then. The title
   * is the first of the three texts that isn't empty; `||` is needed because `labelText` is '' by
   * default. A button is left out for an explicit false alone, so undefined keeps it.
   */
  protected readonly popupInputs = () => ({
    title: this.labelText || this.ariaLabel || this.strings.selectTime,
    format: formatTextOf(this.format),
    steps: this.steps,
    nowButton: this.nowButton !== false,
    cancelButton: this.cancelButton !== false,
    settings: { min: this.toDate(this.min), max: this.toDate(this.max) },
  });

  /** Every change is taken at once, whatever the update mode. */
  protected onTimePickerValueChange(value: Date | null): void {
    // Taken before the event is raised, so that a handler which reads the control meets the new
    // value.
    this.takeFieldValue(true);
    this.oxEventHandler('oxOnValueChange', value, 'valueChange');
  }

  protected onTimePickerBlur(event: FocusEvent): void {
    // The order matters: text that was typed but not yet taken goes in first, and the handlers of
    // the blur event run last, when the value is settled.
    this.takeTyped();
    this.onBlur();
    this.oxEventHandler('oxOnBlur', event, 'blurOutput');
  }
}
