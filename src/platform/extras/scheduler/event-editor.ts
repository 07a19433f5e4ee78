/*
 * Edits a scheduler event in the form group that the opener of the dialog passes in, so the result
 * lies in that form. The pickers show clock times held in two fields, which are read from the form
 * once, when the editor is created. Each change of a clock, a zone or the all-day choice ends in
 * takeClocks, which turns the clocks back into points in time and patches them into the form.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDialogRef } from '@platform/core/dialogs/dialog-ref';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxDateTimePicker } from '@platform/inputs/date-time-picker/date-time-picker';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import {
  clockIn,
  ownTimeZone,
  timeOfClockIn,
  timeZones,
} from '@platform/extras/kit/timetable/time-zone';
import { OxRepetitionEditor } from './repetition-editor';
import type { OxSchedulerForm } from './scheduler-form';
import type { schedulerStrings } from './scheduler-strings';

export interface OxEventEditorData {
  form: OxSchedulerForm;
  texts: typeof schedulerStrings;
  /** Whether the event can repeat; one that was taken out of a series can't. */
  canRepeat: boolean;
}

/** Stands for the time zone of the user. */
const ownZone = '';

/** The fields of an event, in a dialog. */
@Component({
  selector: 'ox-event-editor',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    OxCheckBox,
    OxDatePicker,
    OxDateTimePicker,
    OxDropdown,
    OxRepetitionEditor,
    OxTextArea,
    OxTextBox,
    ReactiveFormsModule,
  ],
  templateUrl: './event-editor.html',
  styleUrl: './event-editor.scss',
  host: { '(keydown.enter)': 'submit($event)' },
})
export class OxEventEditor {
  /**
   * The initialisers below build on each other from here down to the clocks, so their order
   * matters.
   */
  private readonly dialog = inject(OxDialogRef);
  private readonly data = this.dialog.options.data as OxEventEditorData;
  protected readonly form = this.data.form;
  protected readonly fields = this.form.controls;
  protected readonly texts = this.data.texts;
  protected readonly canRepeat = this.data.canRepeat;
  protected readonly zones = [
    { value: ownZone, text: ownTimeZone() },
    ...timeZones().map((zone) => ({ value: zone, text: zone })),
  ];
  protected hasTwoZones = this.fields.startTimezone.value !== this.fields.endTimezone.value;
  /** What the pickers show: the clocks of the zones, and the last one of whole days. */
  protected shownStart = this.readClock('start');
  protected shownEnd = this.readClock('end');

  protected get isAllDay(): boolean {
    return !!this.fields.isAllDay.value;
  }

  /**
   * A fault of the group, not of one field, since it is looked up in the errors of the form
   * itself.
   */
  protected get fault(): string | undefined {
    return this.form.errors?.['range'] as string | undefined;
  }

  protected changeStart(start: Date | null): void {
    // The end goes along, as long as there was a time between them.
    const length = this.shownStart && this.shownEnd ? +this.shownEnd - +this.shownStart : -1;
    this.shownStart = start;
    // A missing clock or an end before the start gives a negative length, and the end then stays.
    // From 9:00 to 10:30, a new start of 11:00 moves the end to 12:30.
    if (start && length >= 0) {
      this.shownEnd = new Date(+start + length);
    }
    this.takeClocks();
  }

  protected changeEnd(end: Date | null): void {
    this.shownEnd = end;
    this.takeClocks();
  }

  protected changeAllDay(isAllDay: boolean): void {
    this.fields.isAllDay.setValue(isAllDay);
    // An event of one whole day shows the same midnight twice. As a timed event it would have no
    // length, so it gets an hour: 0:00 to 1:00.
    if (!isAllDay && this.shownStart && this.shownEnd && this.shownEnd <= this.shownStart) {
      // A copy, because setHours changes a date in place and would move the start too.
      this.shownEnd = new Date(this.shownStart);
      this.shownEnd.setHours(this.shownEnd.getHours() + 1);
    }
    this.takeClocks();
  }

  /** The clocks stay as they are: nine is then nine in the new zone. */
  protected changeZone(field: 'startTimezone' | 'endTimezone', zone: string): void {
    this.fields[field].setValue(zone || undefined);
    // With one zone for both, the end follows the zone chosen for the start.
    if (!this.hasTwoZones) {
      this.fields.endTimezone.setValue(zone || undefined);
    }
    this.takeClocks();
  }

  protected separateZones(hasTwoZones: boolean): void {
    this.hasTwoZones = hasTwoZones;
    // The flag has to be set before this call: changeZone reads it and, when it is off, copies the
    // zone of the start to the end.
    if (!hasTwoZones) {
      this.changeZone('startTimezone', this.fields.startTimezone.value ?? ownZone);
    }
  }

  protected submit(event: Event): void {
    // This id has to be that of the save button which scheduler-editing.ts gives the dialog.
    const main = this.dialog.look.actions.find(({ id }) => id === 'default');
    // Other controls answer this key themselves.
    if (main && !event.defaultPrevented && (event.target as Element).matches('input')) {
      event.preventDefault();
      this.dialog.press(main);
    }
  }

  private readClock(field: 'start' | 'end'): Date | null {
    const zone = this.fields[`${field}Timezone`].value;
    const time = this.fields[field].value;
    if (!time || !this.isAllDay) {
      return time ? (zone ? clockIn(zone, time) : time) : null;
    }
    const day = new Date(time);
    const isMidnight = !day.getHours() && !day.getMinutes();
    // Whole days end at the midnight after the last one, but the picker shows the last day itself:
    // an end of 6 May 0:00 appears as 5 May. An end that isn't after the start stays, or it would
    // be shown before it.
    if (field === 'end' && isMidnight && +day > +(this.fields.start.value ?? 0)) {
      day.setDate(day.getDate() - 1);
    }
    return day;
  }

  private takeClocks(): void {
    const { shownStart, shownEnd, isAllDay, fields } = this;
    // A clock in a named zone becomes a point in time; without a zone the date is taken as it is.
    const timeOf = (clock: Date | null, zone: string | null | undefined) =>
      clock && zone ? timeOfClockIn(zone, clock) : (clock ?? undefined);
    // The added day is the one readClock takes off: 5 May in both pickers is stored as 5 May 0:00
    // to 6 May 0:00. One patch sets both values, so the group is validated with the new pair and
    // not with a mix of new and old.
    this.form.patchValue({
      start: isAllDay ? startOfDay(shownStart) : timeOf(shownStart, fields.startTimezone.value),
      end: isAllDay ? startOfDay(shownEnd, 1) : timeOf(shownEnd, fields.endTimezone.value),
    });
  }
}

/** The midnight with which a day begins, or one that comes some days later. */
function startOfDay(date: Date | null, daysLater = 0): Date | undefined {
  // Counting in calendar days gives midnight even where a clock change makes a day longer or
  // shorter than 24 hours, and the constructor carries 32 May over to 1 June.
  return date
    ? new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater)
    : undefined;
}
