import { ChangeDetectionStrategy, Component, Input, input, output, viewChild } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { withTimeOf } from '@platform/inputs/date-field/typed-date';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxTimePicker } from '@platform/inputs/time-picker/time-picker';
import { appStrings } from '@client/strings/app-strings';

/** A date and its time of day, each in a picker of its own. */
@Component({
  selector: 'app-date-time',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxDatePicker, OxTimePicker],
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--ox-space-1);
    }

    ox-date-picker {
      flex: 11 1 170px;
      min-width: 0;
    }

    ox-time-picker {
      flex: 8 1 150px;
      min-width: 0;
    }
  `,
  template: `
    <ox-date-picker
      id="datePicker"
      modelUpdateOn="change"
      [aria-label]="ariaLabel()"
      [errorText]="errorText()"
      [updateOnSelect]="true"
      [format]="format()"
      [value]="value"
      (valueChange)="takeDay($event)"
    />
    <ox-time-picker
      id="timePicker"
      modelUpdateOn="change"
      [aria-label]="ariaLabel() && ariaLabel() + ': ' + strings.time"
      [cancelButton]="true"
      [value]="value"
      (valueChange)="takeTime($event)"
    />
  `,
})
export class AppDateTime implements AfterViewInit {
  @Input() value?: Date | null;
  /** What screen readers call the pickers, which show no label. */
  readonly ariaLabel = input('');
  /** How the date is written; the picker's own way without it. */
  readonly format = input<string>();

  /** Why the value is refused, if its owner refuses it. */
  readonly errorText = input('');

  protected readonly strings = appStrings;

  readonly valuechange = output<Date | null>();
  /** Whether what was typed can be read. Otherwise the value stays the former one. */
  readonly validityChange = output<boolean>();

  private readonly datePicker = viewChild.required(OxDatePicker);
  private readonly timePicker = viewChild.required(OxTimePicker);

  ngAfterViewInit(): void {
    const pickers = [this.datePicker(), this.timePicker()];
    for (const picker of pickers) {
      picker.registerOnValidatorChange(() =>
        this.validityChange.emit(pickers.every((other) => !other.validate())),
      );
    }
  }

  /** Shows the value in place of what was typed and can't be read. */
  dropTyped(): void {
    for (const picker of [this.datePicker(), this.timePicker()]) {
      picker.writeNativeValue(this.value);
    }
  }

  protected takeDay(day: Date | null | undefined): void {
    this.take(day && this.value ? withTimeOf(day, this.value) : day);
  }

  protected takeTime(time: Date | null | undefined): void {
    this.take(time && this.value ? withTimeOf(this.value, time) : time);
  }

  private take(value: Date | null | undefined): void {
    if (value !== undefined) {
      this.value = value;
      this.valuechange.emit(value);
    }
  }
}
