/*
 * Builds the typed form in which an event is edited and checks its times. The form takes its first
 * values from the event, one control for each listed field; other fields, such as those of
 * resources, have no control here. Start and end are each required, and a validator on the whole
 * group compares the two, so it runs again when either changes.
 */
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { AbstractControl, ValidationErrors } from '@angular/forms';
import type { OxSchedulerEvent } from './scheduler-model';

/**
 * Required makes each control present even though the event's fields are optional; the values
 * inside may still be undefined.
 */
export type OxSchedulerForm = FormGroup<{
  [Field in keyof Required<OxSchedulerFormValue>]: FormControl<OxSchedulerFormValue[Field]>;
}>;

/** What the editor of an event changes. */
export type OxSchedulerFormValue = Pick<
  OxSchedulerEvent,
  | 'id'
  | 'start'
  | 'end'
  | 'startTimezone'
  | 'endTimezone'
  | 'isAllDay'
  | 'title'
  | 'description'
  | 'recurrenceRule'
  | 'recurrenceId'
  | 'roomId'
  | 'attendees'
>;

const rangeText = 'End date must be greater than Start date';

export function createEventForm(event: OxSchedulerEvent): OxSchedulerForm {
  return new FormGroup(
    {
      id: new FormControl(event.id),
      start: new FormControl(event.start, Validators.required),
      end: new FormControl(event.end, Validators.required),
      startTimezone: new FormControl(event.startTimezone),
      endTimezone: new FormControl(event.endTimezone),
      isAllDay: new FormControl(event.isAllDay),
      title: new FormControl(event.title),
      description: new FormControl(event.description),
      recurrenceRule: new FormControl(event.recurrenceRule),
      recurrenceId: new FormControl(event.recurrenceId),
      roomId: new FormControl(event.roomId),
      attendees: new FormControl(event.attendees),
    },
    { validators: startEndValidator },
  ) as OxSchedulerForm;
}

/** Refuses an event that doesn't end after its start. */
export function startEndValidator(form: AbstractControl): ValidationErrors | null {
  // The value of an enabled group leaves out disabled controls, so disabling start or end would
  // count as a missing time.
  const { start, end } = form.value as OxSchedulerFormValue;
  // Dates compare by their milliseconds, so 10:00 to 10:00 is refused. A missing time gives the
  // range error too, beside the one from its own control.
  return start && end && start < end ? null : { range: rangeText };
}
