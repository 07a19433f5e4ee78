/*
 * Carries out what a user does to scheduler events: creating, editing, deleting and dragging. Each
 * request passes through ask, which admits one at a time, and for a repeating event a dialog first
 * settles whether one occurrence or the series is meant. The list of events isn't changed in
 * place: a new array goes to the scheduler, and then the change is reported. An occurrence that is
 * changed alone is left out of the rule of its series and added as an event of its own, linked by
 * recurrenceId.
 */
import { millisecondsInDay } from 'date-fns/constants';
import type { OxDialogButtonModel, OxDialogOptions } from '@platform/core/dialogs/dialog-model';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { isMissing } from '@platform/core/utils/types';
import { moveExceptions, moveRule, withoutTime } from '@platform/extras/kit/timetable/repetition';
import { fromClock, moveByClock, toClock } from '@platform/extras/kit/timetable/time-zone';
import type { OxSchedulerTime } from './scheduler-events';
import { getNextId, zoneOf } from './scheduler-events';
import type { OxEventEditorData } from './event-editor';
import type { OxSchedulerEvent } from './scheduler-model';
import type { OxScheduler } from './scheduler';

/** What a change concerns. */
type Scope = 'event' | 'occurrence' | 'series';

/** The id of the button that agrees. */
const mainAction = 'default';
/**
 * Nothing here compares with this id: any answer but the main one counts as a refusal, and so does
 * a dialog closed without a button.
 */
const closeAction = 'cancel';

/** Changes the events as the user wants, and reports it. */
export class OxSchedulerEditing {
  /** Whether a dialog is open or on its way. */
  private isAsking = false;

  constructor(private readonly scheduler: OxScheduler) {}

  create(event: OxSchedulerEvent): void {
    void this.ask(event, () => this.openEditor(event, true));
  }

  /** Begins an event on a day, an hour long. */
  createAt(day: Date): void {
    // Copied, since setHours would change the day that was passed in.
    const start = new Date(day);
    // Only the leading number counts, so a text like "09:30" gives 9:00. Without a start of the
    // working day it is 8:00.
    start.setHours(parseInt(this.scheduler.workDayStart || '8', 10), 0, 0, 0);
    const end = new Date(start);
    end.setHours(start.getHours() + 1);
    this.create({ start, end, isAllDay: false });
  }

  edit(time: OxSchedulerTime): void {
    void this.ask(time.event, async () => {
      const scope = await this.askForScope(time, 'edit');
      if (scope === 'occurrence') {
        // Opened as a new event; the time goes along so that saving also leaves this occurrence
        // out of the series. Cancelling leaves the series as it is.
        await this.openEditor(occurrenceOf(time), true, time);
      } else if (scope) {
        await this.openEditor(time.event, false);
      }
    });
  }

  remove(time: OxSchedulerTime): void {
    const { event } = time;
    void this.ask(event, async () => {
      const scope = await this.askForScope(time, 'delete');
      if (scope === 'occurrence') {
        // A choice of the series in the first dialog is consent enough; only an event that doesn't
        // repeat needs the second question.
        this.takeOut(time);
      } else if (scope === 'series' || (scope && (await this.confirmRemoval()))) {
        // Read after the dialogs, as the list may have been replaced while they were open.
        const { events } = this.scheduler;
        // With a series go the events once taken out of it, which carry its id as their
        // recurrenceId.
        const removed = events.filter(
          (one) => isSame(one, event) || (scope === 'series' && isIdOf(event, one.recurrenceId)),
        );
        this.scheduler.showEvents(events.filter((one) => !removed.includes(one)));
        removed.forEach((one) => this.report('oxOnRemove', one));
      }
    });
  }

  /** Takes over what the user did to an event by dragging. */
  move(time: OxSchedulerTime, changes: OxSchedulerEvent, eventId: string): void {
    const { event } = time;
    void this.ask(event, async () => {
      const scope = await this.askForScope(time, 'edit');
      if (!scope) {
        // The event goes back.
        this.scheduler.showEvents(this.scheduler.events);
      } else if (scope === 'occurrence') {
        const id = getNextId(this.scheduler.events);
        // The order of the parts matters: the dragged times replace those of the occurrence, and
        // the new id replaces that of the series.
        const moved = { ...occurrenceOf(time), ...changes, id };
        this.add(moved, time);
        // By now add has reported two saves, of the series and of the new event; the event of the
        // drag itself comes third.
        this.report(eventId, moved);
      } else if (scope === 'series') {
        const zone = zoneOf(event);
        // The series moves by as much as the dragged occurrence did: if Wednesday's goes from 9:00
        // to 10:00, a series that began on a Monday at 9:00 now begins that Monday at 10:00.
        const start = moveByClock(event.start!, time.start, changes.start!, zone);
        // Measured from the new start by the length of the dragged occurrence, so resizing one
        // resizes them all.
        const end = moveByClock(start, changes.start!, changes.end!, zone);
        const recurrenceRule = moveRule(event.recurrenceRule!, time.start, changes.start!, zone);
        this.report(eventId, this.change(event, { ...changes, start, end, recurrenceRule }));
      } else {
        this.report(eventId, this.change(event, changes));
      }
    });
  }

  /** One question at a time: a second press asks nothing. */
  private async ask(event: OxSchedulerEvent, action: () => Promise<void>): Promise<void> {
    if (!this.scheduler.isEditable || this.isAsking) {
      return;
    }
    // Set before anything is awaited, so that a second request can't slip in between.
    this.isAsking = true;
    try {
      await action();
    } finally {
      // Reset even when the action fails, or no further request would be admitted.
      this.isAsking = false;
      // The dialog gives the focus back first.
      setTimeout(() => this.scheduler.timetable.focusEvent(event));
    }
  }

  // Dialogs

  private async openEditor(
    dataItem: OxSchedulerEvent,
    isNew: boolean,
    occurrence?: OxSchedulerTime,
  ): Promise<void> {
    const { scheduler } = this;
    const { texts } = scheduler;
    const { OxEventEditor } = await import('./event-editor');
    const form = scheduler.createFormGroup({ dataItem, isNew });
    const action = await this.show({
      title: texts.event,
      component: OxEventEditor,
      data: { form, texts, canRepeat: !occurrence } satisfies OxEventEditorData,
      buttons: [
        { id: closeAction, labelText: texts.cancel },
        { id: mainAction, labelText: texts.save, primary: true },
      ],
      // Saving is held back while the form is invalid; the other button works regardless.
      fnValidateAction: ({ id }) => id !== mainAction || form.valid,
    });
    scheduler.formGroup = undefined;
    // Whatever the form doesn't deliver keeps its value from the event; Angular also leaves
    // disabled controls out of the value.
    const edited = { ...dataItem, ...form.value } as OxSchedulerEvent;
    if (action !== mainAction) {
      // The list stays untouched, but the report carries what was entered.
      this.report('oxOnCancel', { ...edited, isNew });
    } else if (isNew) {
      this.add(edited, occurrence);
    } else {
      const recurrenceRule = edited.recurrenceRule && ruleOfEdited(edited, dataItem);
      this.report('oxOnSave', { ...this.change(dataItem, { ...edited, recurrenceRule }), isNew });
    }
  }

  private async askForScope(
    { event: { recurrenceRule } }: OxSchedulerTime,
    what: 'edit' | 'delete',
  ): Promise<Scope | undefined> {
    // Without a rule there is nothing to choose, so no dialog opens.
    if (!recurrenceRule) {
      return 'event';
    }
    const { texts } = this.scheduler;
    const isEdit = what === 'edit';
    const answer = await this.show({
      title: isEdit ? texts.editRecurringDialogTitle : texts.deleteRecurringDialogTitle,
      message: isEdit ? texts.editRecurringConfirmation : texts.deleteRecurringConfirmation,
      buttons: [
        { id: 'occurrence', labelText: isEdit ? texts.editOccurrence : texts.deleteOccurrence },
        { id: 'series', labelText: isEdit ? texts.editSeries : texts.deleteSeries },
      ],
    });
    // Any other outcome gives undefined, on which the callers change nothing.
    return answer === 'occurrence' || answer === 'series' ? answer : undefined;
  }

  private async confirmRemoval(): Promise<boolean> {
    const { texts } = this.scheduler;
    const answer = await this.show({
      title: texts.deleteDialogTitle,
      message: texts.deleteConfirmation,
      buttons: [
        { id: closeAction, labelText: texts.cancel },
        { id: mainAction, labelText: texts.delete, primary: true },
      ],
    });
    return answer === mainAction;
  }

  /** The id of the button by which a dialog ended. */
  private async show(
    options: OxDialogOptions & { buttons: OxDialogButtonModel[] },
  ): Promise<string | undefined> {
    const dialog = options.component
      ? OxDialogService.custom(options)
      : OxDialogService.confirm(options);
    // Undefined if there was no dialog or it ended without a result, which callers take as a
    // refusal.
    return (await dialog?.promise)?.action.id;
  }

  // Changes

  /** Adds an event, which may take the place of one in a series. */
  private add(event: OxSchedulerEvent, occurrence?: OxSchedulerTime): void {
    const { scheduler } = this;
    // Has to come before the list is read: it replaces the series in that list, and an array taken
    // earlier would bring the former rule back.
    const series = occurrence && this.except(occurrence);
    scheduler.showEvents([...scheduler.events, event]);
    if (series) {
      this.report('oxOnSave', { ...series, isNew: false });
    }
    this.report('oxOnSave', { ...event, isNew: true });
  }

  /** Removes one event of a series. */
  private takeOut(occurrence: OxSchedulerTime): void {
    // Reported as a save and not as a removal, because the series remains and only its rule has
    // changed.
    this.report('oxOnSave', { ...this.except(occurrence), isNew: false });
  }

  /**
   * Needs an event with a rule, and the start that the occurrence had before any change, since
   * that is the time to leave out.
   */
  private except({ event, start }: OxSchedulerTime): OxSchedulerEvent {
    return this.change(event, { recurrenceRule: withoutTime(event.recurrenceRule!, start) });
  }

  private change(event: OxSchedulerEvent, changes: OxSchedulerEvent): OxSchedulerEvent {
    const { scheduler } = this;
    // A change that is present but undefined also wins, which is how a rule gets cleared.
    const changed = { ...event, ...changes };
    // If no record matches, the list keeps its events, and the changed one is still returned to be
    // reported.
    scheduler.showEvents(scheduler.events.map((one) => (isSame(one, event) ? changed : one)));
    return changed;
  }

  private report(eventId: string, event: OxSchedulerEvent): void {
    // A dialog may still be open when the scheduler is destroyed; its answer is then not reported.
    if (!this.scheduler.ngDestroyCompleted) {
      this.scheduler.oxEventHandler(eventId, event);
    }
  }
}

/** One event of a series, as an event of its own. */
function occurrenceOf({ event, start, end }: OxSchedulerTime): OxSchedulerEvent {
  // Without a rule the copy doesn't repeat, and recurrenceId is how remove finds it along with its
  // series. The id is still that of the series here.
  return { ...event, start, end, recurrenceRule: undefined, recurrenceId: event.id };
}

/** The rule of an edited series: days left out stay so at another hour or in another zone. */
function ruleOfEdited(edited: OxSchedulerEvent, former: OxSchedulerEvent): string {
  const [formerZone, zone] = [zoneOf(former), zoneOf(edited)];
  const timeOfDay = (clock: Date) => +clock % millisecondsInDay;
  const distance =
    timeOfDay(toClock(edited.start!, zone)) - timeOfDay(toClock(former.start!, formerZone));
  // Each time left out is read on the clock of the former zone, shifted, and turned back into a
  // point in time in the new zone.
  return moveExceptions(edited.recurrenceRule!, (time) =>
    fromClock(new Date(+toClock(time, formerZone) + distance), zone),
  );
}

/** Whether two records are one event: the rows may have been read anew while the user was asked. */
function isSame(one: OxSchedulerEvent, event: OxSchedulerEvent): boolean {
  // The first test covers an event without an id, which the second one can't match.
  return one === event || isIdOf(event, one.id);
}

/** Whether an id is that of the event, which may have none. */
function isIdOf(event: OxSchedulerEvent, id: unknown): boolean {
  // Without the check for a missing id, two events that both have none would pass for the same.
  return !isMissing(id) && id === event.id;
}
