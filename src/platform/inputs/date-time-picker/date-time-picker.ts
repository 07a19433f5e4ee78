/*
 * Lets a date and its time be typed in a field or chosen in a popup, and marks a date that falls
 * on a disabled day. `popupInputs` gathers the settings for the popup, while entered values pass
 * through `onDateTimeValueChange` to the base class and are then reported. Blur and Enter first
 * take what is typed, so that the handling after them finds the new value. One test,
 * `isDateDisabled`, serves both the popup and the mark on the field.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { provideValidator, provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import { OxKeyCode } from '@platform/core/enums/shell-enums';
import { isSameCell } from '@platform/kit/calendar/calendar-pages';
import { OxDateControl } from '../date-field/date-control';
import type { OxDateControlModel } from '../date-field/date-control';
import { OxDateField, formatTextOf } from '../date-field/date-field';
import { timePickerStrings } from '../date-field/time-picker-strings';
import { OxTimePopup } from '../date-field/time-popup';
import type { OxDateSteps } from '../date-field/typed-date';

/** Days that can't be chosen: single dates, days of the week (0 for Sunday), or a test. */
export type OxDisabledDates = readonly (Date | number)[] | ((date: Date) => boolean);

export interface OxDateTimePickerModel extends OxDateControlModel {
  calendarType?: 'infinite' | 'classic';
  animateCalendarNavigation?: boolean;
  cancelButton?: boolean;
  defaultTab?: 'date' | 'time';
  disabledDates?: OxDisabledDates;
  /**
   * Only an explicit `false` turns the mark on the field off; the popup gets the disabled days all
   * the same.
   */
  disabledDatesValidation?: boolean;
  incompleteDateValidation?: boolean;
  fillMode?: string;
  rounded?: string;
  size?: string;
}

/** A date with a time of day, typed or chosen in a popup. */
@Component({
  selector: 'ox-date-time-picker',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxDateField, OxFieldFrame],
  providers: [
    provideValueAccessor(() => OxDateTimePicker),
    provideValidator(() => OxDateTimePicker),
  ],
  templateUrl: './date-time-picker.html',
  styleUrl: './date-time-picker.scss',
})
export class OxDateTimePicker extends OxDateControl<OxDateTimePickerModel> {
  @Input() @ModelField() calendarType?: 'infinite' | 'classic';
  @Input() @ModelField() animateCalendarNavigation?: boolean;
  @Input() @ModelField() cancelButton?: boolean;
  @Input() @ModelField() defaultTab?: 'date' | 'time';
  @Input() @ModelField() disabledDates?: OxDisabledDates;
  @Input() @ModelField() disabledDatesValidation?: boolean;
  @Input() @ModelField() incompleteDateValidation?: boolean;
  @Input() @ModelField() fillMode?: string;
  @Input() @ModelField() rounded?: string;
  @Input() @ModelField() size?: string;
  @Input() @ModelField() focusedDate?: Date;
  @Input() @ModelField() readOnlyInput?: boolean;
  @Input() @ModelField() steps?: OxDateSteps;
  @Input() @ModelField() weekNumber?: boolean;

  /**
   * Templates reach only members of the class, not the imports of its module, hence this field and
   * the next.
   */
  protected readonly OxTimePopup = OxTimePopup;
  protected readonly strings = timePickerStrings;

  override getDefaultModel(): Partial<OxDateTimePickerModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxDateTimePicker',
      configKey: 'ox-date-time-picker',
      value: null,
      format: 'G',
      name: 'OxDateTimePicker',
      labelText: '',
      disabled: false,
      calendarType: 'infinite',
      animateCalendarNavigation: false,
      tabIndex: 0,
      readonly: false,
      readOnlyInput: false,
      cancelButton: true,
      enableContextMenu: true,
    };
  }

  /**
   * A function, so that each call reads the current inputs. It also has to wait for
   * `isDateDisabled`, which is assigned further down and would still be undefined if this were a
   * plain object.
   */
  protected readonly popupInputs = () => ({
    title: this.labelText || this.ariaLabel || this.strings.selectDateTime,
    format: formatTextOf(this.format),
    steps: this.steps,
    cancelButton: this.cancelButton !== false,
    defaultTab: this.defaultTab ?? 'date',
    settings: {
      min: this.toDate(this.min),
      max: this.toDate(this.max),
      focusedDate: this.focusedDate,
      weekNumber: this.weekNumber,
      isDateDisabled: this.isDateDisabled,
    },
  });

  /** Whether the shown date is not accepted. */
  protected get isRefused(): boolean {
    // An empty field has no date to test and is never refused.
    const date = this.toDate(this.getNativeValue());
    return this.disabledDatesValidation !== false && !!date && this.isDateDisabled(date);
  }

  /**
   * The event is reported for each value, also when `takesValueAtOnce` is false and the base class
   * is told so.
   */
  protected onDateTimeValueChange(value: Date | null): void {
    this.takeFieldValue(this.takesValueAtOnce);
    this.oxEventHandler('oxOnValueChange', value);
  }

  protected override onBlurEvent(event: FocusEvent): void {
    this.takeTyped();
    super.onBlurEvent(event);
  }

  protected onDateTimePickerKeyDown(event?: KeyboardEvent): void {
    // The open popup uses its keys itself.
    if (!event || this.dateField.isOpen || !this.keyboardKeys.includes(event.keyCode)) {
      return;
    }
    // Whoever handles the reported Enter may read the value, so the typed text has to be taken
    // before.
    if (event.keyCode === OxKeyCode.Enter) {
      this.takeTyped();
    }
    this.oxEventHandler('oxOnKeyDown', event);
  }

  /**
   * An arrow function, since the popup gets it as a bare function and `this` must still be the
   * picker.
   */
  private readonly isDateDisabled = (date: Date): boolean => {
    const { disabledDates } = this;
    // A function decides alone and gets the date with its time of day.
    if (typeof disabledDates === 'function') {
      return disabledDates(date);
    }
    // With `[0]` each Sunday is disabled, while a `Date` in the list stands for that single day.
    // Numbers and dates may be mixed, and one match is enough. Without a list the result is
    // `false`.
    return !!disabledDates?.some((day) =>
      typeof day === 'number' ? day === date.getDay() : isSameCell('month', day, date),
    );
  };
}
