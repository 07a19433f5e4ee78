/*
 * A panel with a date picker and a time picker that sends the chosen cutoff for the given
 * documents to the server as one text. It opens with the current moment; both values can also be
 * cleared and saved that way. The two change handlers keep day and time in step, and saving
 * happens only when both pickers accept their input.
 */
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxTimePicker } from '@platform/inputs/time-picker/time-picker';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { DateUtils } from '@client/data/conversions/date-utils';
import { Utilities } from '@client/data/conversions/utilities';
import { RecordsDialog } from './records-dialog';

/**
 * Upper and lower case matter in the patterns: MM is the month, mm the minutes.
 */
const americanLook = {
  day: 'MM/dd/yyyy',
  dayLabel: 'MM/DD/YYYY',
  time: 'hh:mm:ss a',
  timeLabel: 'Hr/Min/Sec',
};

/** Sets the day and time up to which documents are kept, or takes them off. */
@Component({
  selector: 'app-set-cutoff-date',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxDatePicker, OxTimePicker],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div class="content">
          <p id="lblFreeze">{{ message }}</p>
          <ox-date-picker
            id="dtCutOffDate"
            [updateOnSelect]="true"
            [format]="look.day"
            [labelText]="look.dayLabel"
            [value]="day"
            (valueChange)="takeDay($event)"
          />
          <ox-time-picker
            id="dtCutOffDateTime"
            modelUpdateOn="change"
            [nowButton]="true"
            [cancelButton]="true"
            [format]="look.time"
            [labelText]="look.timeLabel"
            [value]="time"
            (valueChange)="takeTime($event)"
          />
        </div>
      </ox-base-sliding-panel>
    </div>
  `,
  styleUrl: '../../shell/dialogs/action-dialog.scss',
})
export class CutoffDateDialog extends RecordsDialog {
  protected override readonly commands = {
    Save: () => this.save(),
    // This only empties the two values; nothing is sent until Save.
    Clear: () => (this.day = this.time = null),
  };
  protected day: Date | null = new Date();
  /**
   * It starts as the same Date object as the day, so the day must be declared first. The handlers
   * replace the values and never change a Date in place.
   */
  protected time: Date | null = this.day;
  /** Day and month stand in the order that the user knows. */
  protected readonly look =
    inject(OxInternationalizationService).localeId === 'en-US'
      ? americanLook
      : { day: 'd', dayLabel: this.strings.date, time: 'T', timeLabel: this.strings.time };

  /**
   * Both pickers exist only once the view has been created, so they are read in save and not while
   * the fields are set up.
   */
  private readonly datePicker = viewChild.required(OxDatePicker);
  private readonly timePicker = viewChild.required(OxTimePicker);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'CutoffDateDialog',
      configKey: 'app-set-cutoff-date',
    };
  }

  protected get message(): string {
    return Utilities.FormatString(this.strings.setCutoffForDocs, this.documents.length);
  }

  // One without the other takes it from now.

  protected takeDay(day: Date | null): void {
    this.day = day;
    // Clearing the day clears the time as well, as a time alone means nothing. Choosing a day
    // keeps a time that is already set.
    this.time = day && (this.time ?? new Date());
  }

  protected takeTime(time: Date | null): void {
    this.time = time;
    // Unlike the day, a cleared time leaves the other value alone: the day stays, and Save then
    // sends it without a time.
    this.day ??= time && new Date();
  }

  /** What can't be read stays, with the reason below it. */
  private save(): void {
    // A truthy result from validate means that the input was refused. If the day is refused, the
    // time isn't checked in that attempt.
    if (!this.datePicker().validate() && !this.timePicker().validate()) {
      // The server reads this form, whatever the user's language is.
      const text = [
        this.day && DateUtils.formatDate(this.day),
        this.time && DateUtils.formatDateTime(this.time),
      ]
        .filter(Boolean)
        .join(' ');
      // Missing parts were filtered out, so a day alone leaves no trailing space, and with both
      // cleared the text is empty.
      this.closeAndRun(this.records.setCutoffDate(this.documents, text));
    }
  }
}
