import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
} from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { endOfDay, startOfDay } from 'date-fns';
import { ModelField } from '@platform/components/base/model-field';
import { provideValidator, provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import { OxKeyCode } from '@platform/core/enums/shell-enums';
import { isDate } from '@platform/core/utils/types';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { calendarItemText } from '@platform/kit/calendar/calendar-pages';
import type { OxCalendarView } from '@platform/kit/calendar/calendar-pages';
import { datePickerStrings } from '@platform/kit/calendar/calendar-strings';
import { OxDateControl } from '../date-field/date-control';
import type { OxDateControlModel } from '../date-field/date-control';
import { OxDateField } from '../date-field/date-field';
import { OxDatePopup } from '../date-field/date-popup';

export interface OxDatePickerModel extends OxDateControlModel {
  activeView?: OxCalendarView;
  bottomView?: OxCalendarView;
  topView?: OxCalendarView;
  /** Whether the calendar lists the months of the year at its side. */
  navigation?: boolean;
  /** Whether a day picked in the calendar is taken at once, while typed ones wait. */
  updateOnSelect?: boolean;
}

/** How long after the calendar closed a new value counts as picked there. */
const pickTime = 100;
const firstValidDay = '1900-01-01';
/** Servers write this day for "no date". */
const emptyDay = '1970-01-01';

/** A date that is typed, or picked in a calendar. */
@Component({
  selector: 'ox-date-picker',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxDateField, OxFieldFrame],
  providers: [provideValueAccessor(() => OxDatePicker), provideValidator(() => OxDatePicker)],
  templateUrl: './date-picker.html',
  styleUrl: './date-picker.scss',
})
export class OxDatePicker extends OxDateControl<OxDatePickerModel> implements OnDestroy {
  @Input() @ModelField() activeView?: OxCalendarView;
  @Input() @ModelField() bottomView?: OxCalendarView;
  @Input() @ModelField() topView?: OxCalendarView;
  @Input() @ModelField() focusedDate?: Date;
  @Input() @ModelField() navigation?: boolean;
  @Input() @ModelField() weekNumber?: boolean;
  @Input() @ModelField() updateOnSelect?: boolean;

  @Output('open') readonly openOutput = new EventEmitter<unknown>();
  @Output('close') readonly closeOutput = new EventEmitter<unknown>();
  @Output() readonly valueChange = new EventEmitter<Date | null>();

  protected readonly OxDatePopup = OxDatePopup;
  protected readonly strings = datePickerStrings;
  /** The last valid value of the binding, and the record that it belongs to. */
  private previous?: { value: unknown; row?: OxDataRow };
  private popupJustClosed = false;
  private popupTimer?: ReturnType<typeof setTimeout>;
  private datePickerDropDownStatus = false;
  /** The last entered value that has not been reported on blur. */
  private valueChangedEvent?: { value: Date | null };

  @Input()
  override get min(): Date | string | undefined {
    return super.min;
  }

  override set min(min: Date | string | undefined) {
    super.min = isDate(min) ? startOfDay(min) : min;
  }

  @Input()
  override get max(): Date | string | undefined {
    return super.max;
  }

  override set max(max: Date | string | undefined) {
    super.max = isDate(max) ? endOfDay(max) : max;
  }

  @Input()
  override get format(): OxDatePickerModel['format'] {
    const format = super.format;
    return typeof format === 'object' && format.date === 'short'
      ? { ...format, displayFormat: { date: 'short' }, inputFormat: { date: 'short' } }
      : format;
  }

  override set format(format: OxDatePickerModel['format']) {
    super.format = format;
  }

  override getDefaultModel(): Partial<OxDatePickerModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxDatePicker',
      configKey: 'ox-date-picker',
      value: null,
      name: 'OxDatePicker',
      disabled: false,
      format: '',
      labelText: '',
      activeView: 'month',
      bottomView: 'month',
      topView: 'century',
      navigation: true,
      placeholder: 'ox.datepicker~selectDate',
      rangeValidation: true,
      enableContextMenu: true,
    };
  }

  override ngOnDestroy(): void {
    clearTimeout(this.popupTimer);
    super.ngOnDestroy();
  }

  /** Whether the binding may hold the value: no date before 1900, and not the day of "no date". */
  isValid(value: unknown): boolean {
    if (value === null || value === undefined) {
      return true;
    }
    const day = this.toDate(value)?.toISOString().slice(0, 10) ?? '';
    return day >= firstValidDay && day !== emptyDay;
  }

  /** Whether the shown date is not accepted. */
  protected get isRefused(): boolean {
    return !!this.getOxBinding() && !this.isValid(this.getNativeValue());
  }

  protected override canSetValueToBinding(value: unknown): boolean {
    return this.isValid(value);
  }

  /** Takes a value from the binding; an invalid one is replaced by the last valid one of its record. */
  override setValue(value: unknown, force?: boolean, bindingEvent?: OxBindingEvent): void {
    const row = this.column?.row;
    if (this.isValid(value)) {
      this.previous = { value, row };
    }
    const valid = this.previous?.row === row ? this.previous?.value : undefined;
    super.setValue(valid, force, bindingEvent);
  }

  /** Opens or closes the calendar; without an argument it does the other. */
  datePickerToggle(open?: boolean): void {
    this.dateField.toggle(open);
  }

  datePickerFocus(event?: FocusEvent): void {
    this.oxEventHandler('oxOnFocus', event, 'focusOutput');
  }

  datePickerBlur(event?: FocusEvent): void {
    this.oxEventHandler('oxOnBlur', event, 'blurOutput');
  }

  /** The name of a date in the calendar's lists: the year for a January, else the month. */
  getGlobalStrings(date: Date, view: string): string | number {
    return calendarItemText(date, view, this.intl.dateFormatNames({ type: 'months' }));
  }

  protected readonly popupInputs = () => ({
    title: this.labelText || this.ariaLabel || this.strings.selectDate,
    settings: {
      min: this.toDate(this.min),
      max: this.toDate(this.max),
      focusedDate: this.focusedDate,
      activeView: this.activeView,
      bottomView: this.bottomView,
      topView: this.topView,
      navigation: this.navigation,
      weekNumber: this.weekNumber,
    },
  });

  protected onDatePickerPopupOpen(event: unknown): void {
    this.datePickerDropDownStatus = true;
    this.oxEventHandler('oxOnOpen', event, 'openOutput');
  }

  protected onDatePickerPopupClose(event: unknown): void {
    this.popupJustClosed = true;
    this.datePickerDropDownStatus = false;
    clearTimeout(this.popupTimer);
    this.popupTimer = setTimeout(() => (this.popupJustClosed = false), pickTime);
    this.oxEventHandler('oxOnClose', event, 'closeOutput');
  }

  protected onFieldValueChange(value: Date | null): void {
    const isPicked = this.popupJustClosed && !!this.updateOnSelect;
    const isTakenAtOnce = this.takesValueAtOnce || isPicked;
    this.valueChangedEvent = { value };
    this.takeFieldValue(isTakenAtOnce);
    if (isTakenAtOnce) {
      this.reportValue(value);
    }
  }

  override takeTyped(): void {
    super.takeTyped();
    if (!this.takesValueAtOnce && this.valueChangedEvent) {
      this.reportValue(this.valueChangedEvent.value);
    }
    this.valueChangedEvent = undefined;
  }

  override dropTyped(): void {
    this.valueChangedEvent = undefined;
    super.dropTyped();
  }

  protected onDatePickerBlur(event: FocusEvent): void {
    this.takeTyped();
    this.onBlur();
    this.datePickerBlur(event);
  }

  /** With a label every key is reported, else Enter and Escape; none that the open calendar uses. */
  protected onDatePickerKeyDown(event?: KeyboardEvent): void {
    if (!event || this.datePickerDropDownStatus) {
      return;
    }
    if (this.labelText || this.keyboardKeys.includes(event.keyCode)) {
      // Whoever reacts to Enter reads the value.
      if (event.keyCode === OxKeyCode.Enter) {
        this.takeEntered();
      }
      this.oxEventHandler('oxOnKeyDown', event);
    }
  }

  private reportValue(value: Date | null): void {
    this.oxEventHandler('oxOnValueChange', value, 'valueChange');
  }
}
