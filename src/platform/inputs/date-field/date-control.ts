import { Directive, EventEmitter, Input, Output, ViewChild, inject } from '@angular/core';
import type { AfterContentInit } from '@angular/core';
import type { ValidationErrors, Validator } from '@angular/forms';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { isSameValue } from '@platform/components/base/same-value';
import { OxFieldComponent } from '@platform/components/field-frame/field-component';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { convertToDate } from '@platform/core/utils/conversions';
import { oxFormat } from '@platform/core/utils/text';
import { isDateString } from '@platform/core/utils/types';
import { datePickerStrings } from '@platform/kit/calendar/calendar-strings';
import { OxDateField, formatTextOf } from './date-field';
import type { OxDateFieldControl, OxDateFieldModel, OxDateFormatPlaceholder } from './date-field';

export interface OxDateControlModel extends OxDateFieldModel {
  value?: Date | string | number | null;
  focusedDate?: Date;
  weekNumber?: boolean;
  popupSettings?: { animate?: boolean; appendTo?: string; popupClass?: string };
  oxOnOpen?: OxComponentEventHandler;
  oxOnClose?: OxComponentEventHandler;
}

/** What the inputs for dates and times have in common: a date field in the frame. */
@Directive()
export abstract class OxDateControl<TModel extends OxDateControlModel = OxDateControlModel>
  extends OxFieldComponent<TModel>
  implements AfterContentInit, OxDateFieldControl, Validator
{
  @Input() @ModelField() formatPlaceholder?: OxDateFormatPlaceholder;
  @Input() @ModelField() rangeValidation?: boolean;
  @Input() @ModelField() popupSettings?: OxDateControlModel['popupSettings'];

  @Output() readonly oxOnOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnClose = new EventEmitter<OxComponentEventArgs>();

  @ViewChild(OxDateField, { static: true }) protected dateField!: OxDateField;

  private onValidityChange: () => void = () => undefined;
  protected readonly intl = inject(OxInternationalizationService);

  @Input()
  get min(): Date | string | undefined {
    return this.objectModel.min;
  }

  set min(min: Date | string | undefined) {
    this.objectModel.min = min;
  }

  @Input()
  get max(): Date | string | undefined {
    return this.objectModel.max;
  }

  set max(max: Date | string | undefined) {
    this.objectModel.max = max;
  }

  @Input()
  get format(): OxDateControlModel['format'] {
    return this.objectModel.format;
  }

  set format(format: OxDateControlModel['format']) {
    this.objectModel.format = format;
  }

  override ngAfterContentInit(): void {
    if (this.getOxBinding() && !this.initialBindingValueSet) {
      // Only what is shown: there is no record that the start value could belong to.
      this.objectModel.value = undefined;
    }
    super.ngAfterContentInit();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'min' || key === 'max' || key === 'rangeValidation') {
      // The page is being drawn, which is no time to change it.
      void Promise.resolve().then(() => this.onValidityChange());
    }
  }

  /** The date that a value stands for, whether it comes as date, number or text. */
  toDate(value: unknown): Date | undefined {
    return convertToDate(typeof value === 'number' ? new Date(value) : value);
  }

  // Forms

  validate(): ValidationErrors | null {
    // Forms ask for the first time before the inner control is set up.
    return this.ngAfterViewInitCompleted && this.dateField.fault ? { date: true } : null;
  }

  registerOnValidatorChange(onChange: () => void): void {
    this.onValidityChange = onChange;
  }

  /** Says what would be right. */
  protected override get ownErrorText(): string {
    const { fault } = this.dateField;
    if (!fault) {
      return '';
    }
    // The last day of the year tells days from months.
    const example = new Date(new Date().getFullYear(), 11, 31, 14, 30);
    const named = {
      unreadable: example,
      refused: undefined,
      tooEarly: this.min,
      tooLate: this.max,
    };
    const date = this.intl.formatDate(this.toDate(named[fault]), formatTextOf(this.format));
    return oxFormat(datePickerStrings[fault], date);
  }

  protected reportValidity(): void {
    this.onValidityChange();
  }

  // The inner control

  override getNativeValue(): unknown {
    return this.dateField.value;
  }

  /** Shows a value in the inner control only. */
  writeNativeValue(value: unknown): void {
    this.dateField.show(this.toDate(value));
  }

  /** Disables the inner control whatever the model says. */
  setNativeDisabled(isDisabled: boolean): void {
    this.dateField.isBlocked = isDisabled;
  }

  protected override showValue(): void {
    if (!this.entry) {
      this.writeNativeValue(this.newestValue);
    }
  }

  /** Takes what the user entered, at once or when he leaves the field. */
  protected takeFieldValue(atOnce: boolean): void {
    this.beginEntry();
    if (atOnce) {
      this.takeEntered();
    }
  }

  override takeTyped(): void {
    if (this.entry) {
      this.dateField.takeText();
      this.takeEntered();
    }
  }

  override dropTyped(): void {
    this.dateField.startAnew();
    super.dropTyped();
  }

  protected override closePopup(): void {
    this.dateField.toggle(false);
  }

  /** Takes the date that the field has read, or was given. What it can't read stays there. */
  protected takeEntered(): void {
    const { value, fault } = this.dateField;
    if (this.entry && fault !== 'unreadable') {
      const newest = this.newestValue as TModel['value'];
      // A column may hold the same date as a text.
      this.value = isSameValue(value, this.toDate(newest) ?? null) ? newest : value;
    }
  }

  protected get takesValueAtOnce(): boolean {
    return this.modelUpdateOptions.updateOn === 'change';
  }

  // Binding

  protected override valueFromColumn(value: unknown): TModel['value'] {
    return super.valueFromColumn(isDateString(value) ? (this.toDate(value) ?? value) : value);
  }

  protected override vOnRegisterBinding(): void {
    super.vOnRegisterBinding();
    if (isDateString(this.objectModel.max)) {
      this.max = this.toDate(this.objectModel.max);
    }
    if (isDateString(this.objectModel.min)) {
      this.min = this.toDate(this.objectModel.min);
    }
  }
}
