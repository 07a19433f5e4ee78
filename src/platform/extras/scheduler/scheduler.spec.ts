/*
 * Drives a scheduler inside a host component, with the drawing of its timetable stubbed, and
 * checks its list of events, the rows behind them and what it reports. Each test starts from three
 * fresh rows in the view `visits` and then changes the model, the view or the events through
 * `editing`. Rows are read again only after a debounce, and dialogs answer through promises, so
 * checks that depend on either wait with `settle` or `waitFor`. The longest test takes one weekly
 * series through a removal, two moves and an edit, each step building on the one before.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { addHours } from 'date-fns';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxRowRuleClass } from '@platform/core/enums/data-enums';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxRowRuleStatusAction } from '@platform/data/rules/row-rule-types';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { OxScheduler } from './scheduler';
import { timesOfEvents } from './scheduler-events';
import type { OxSchedulerEvent, OxSchedulerModel } from './scheduler-model';
import { OxSchedulerTimetable } from './scheduler-timetable';

@Component({
  imports: [OxScheduler],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `<ox-scheduler [model]="model" />`,
})
class HostComponent {
  @ViewChild(OxScheduler) scheduler!: OxScheduler;
  readonly told: unknown[] = [];
  /**
   * Only id, title and start are bound to columns here. The end and the all-day mark have no
   * binding and come from the columns `end` and `isAllDay`. The title is bound by a bracketed name
   * with its view, the others by the bare column name, so both spellings are covered.
   */
  readonly model: OxSchedulerModel = {
    oxBinding: 'visits',
    columnBindings: { idColumn: 'Key', titleColumn: '[visits].[Subject]', startColumn: 'Begin' },
    oxOnEventDblClick: ({ event }: OxComponentEventArgs) => this.told.push(event),
  };
}

describe('OxScheduler', () => {
  let fixture: ComponentFixture<HostComponent>;
  let scheduler: OxScheduler;
  let host: HostComponent;
  let view: OxDataView;

  // The stub has to be in place before the host is created, because the scheduler asks for a
  // drawing as soon as its view is initialised. It sits on the prototype since the timetable is
  // made inside the scheduler, out of reach from here.
  beforeEach(async () => {
    // It can only be drawn by a real browser.
    vi.spyOn(OxSchedulerTimetable.prototype, 'drawSoon').mockReturnValue();
    // The rows differ on purpose: the first holds its dates and its all-day mark as texts, the
    // second holds real dates and an empty title, and the third has no times at all but must still
    // become an event.
    ({ fixture, host, view } = await showControls(HostComponent, 'visits', [
      { Key: 7, Subject: 'Ana', Begin: '2024-03-05', end: '2024-03-06', isAllDay: 'true' },
      { Key: 8, Subject: '', Begin: new Date(2024, 2, 5, 14, 30), end: new Date(2024, 2, 5, 15) },
      { Key: 9, Subject: 'Zoë' },
    ]));
    ({ scheduler } = host);
  });

  afterEach(() => {
    vi.useRealTimers();
    // Without this the time zone set for the series test would carry over into the tests after it.
    vi.unstubAllEnvs();
    vi.restoreAllMocks();
  });

  // Builds what a click on an event passes on. It suits rows 0 and 1 only, as the third event has
  // no start or end.
  const timeOf = (index: number) => {
    const event = scheduler.events[index];
    return { event, start: event.start!, end: event.end! };
  };

  it('shows the rows as events, and what becomes of them', async () => {
    const [ana, , zoe] = scheduler.events;
    const start = new Date(2024, 2, 5);
    expect(ana).toMatchObject({ id: 7, title: 'Ana', start, isAllDay: true });
    expect(zoe).toMatchObject({ id: 9, title: 'Zoë', start: undefined, isAllDay: false });
    view.set('Subject', 'Anna', 0);
    view.deleteRow(2);
    // The two changes above are read together after a debounce, so the list is still the old one
    // until this has run.
    await settle(fixture);
    expect(scheduler.events.map(({ title }) => title)).toEqual(['Anna', '']);
    view.clear();
    await settle(fixture);
    expect(scheduler.events).toEqual([]);
  });

  it('reads the events anew for other columns and resources', async () => {
    // Written straight into the row, past the view's own `set`. What makes the scheduler read the
    // rows again is the change of `columnBindings` and `resources` below.
    view.data[0]['place'] = 4;
    host.model.columnBindings = { idColumn: 'Key', titleColumn: 'Key' };
    const data = [{ id: 4, name: 'Hall' }];
    host.model.resources = [{ field: 'place', valueField: 'id', textField: 'name', data }];
    await settle(fixture);
    expect(scheduler.events[0]).toMatchObject({ id: 7, title: 7, place: 4 });
  });

  it('takes hours and date from the current row of their columns', () => {
    const hours = { from: '07:30', to: new Date(2024, 0, 1, 18), day: '2024-03-05' };
    TestBed.inject(OxDataViewModelService).add('office', [hours]);
    Object.assign(host.model, {
      workDayStartBinding: 'office.from',
      workDayEndBinding: 'office.to',
      selectedDateBinding: 'office.day',
    });
    // The three bindings are set after the scheduler has started, so the reading of the initial
    // values is run once more by hand. A text such as 07:30 is kept as it is, while a date gives
    // its time of day, here 18:00.
    scheduler.setInitialBindingValue();
    const { workDayStart, workDayEnd, selectedDate } = scheduler;
    expect([workDayStart, workDayEnd, selectedDate]).toEqual([
      '07:30',
      '18:00',
      new Date(2024, 2, 5),
    ]);
  });

  it('marks events as the rules for their rows say', () => {
    // `Key < 9` holds for the rows 7 and 8, yet only 7 is expected to be marked: the action
    // concerns `Subject`, which is empty in row 8.
    view.rules.set(
      rules.rule('Key < 9', [rules.controlAction(OxRowRuleStatusAction.Error, ['Subject'], true)]),
      rules.rule('Key = 9', [rules.stateRowAction(OxRowRuleClass.Success)]),
    );
    const classes = scheduler.events.map((event) => scheduler.getEventClass({ event }));
    expect(classes).toEqual([{ 'ox-row-rule-error': true }, {}, { 'ox-row-rule-success': true }]);
    // No row has the id 1, so there is nothing to test the rules against and the result is empty.
    expect(scheduler.getEventClass({ event: { id: 1 } })).toEqual({});
  });

  it('makes the row of a chosen event the current one, and can tell its times as texts', () => {
    scheduler.onEventDblClick(timeOf(1));
    expect(view.row).toBe(1);
    host.model.formatEventDateArg = true;
    scheduler.onEventDblClick(timeOf(1));
    // An event without a row is still reported, with row -1, and leaves the current row where the
    // clicks before it put it.
    scheduler.onEventDblClick({ ...timeOf(1), event: { id: 'other' } });
    const start = '2024-03-05T14:30:00';
    expect(host.told).toMatchObject([
      { id: 8, row: 1, start: new Date(2024, 2, 5, 14, 30) },
      { id: 8, row: 1, start, end: '2024-03-05T15:00:00' },
      { id: 'other', row: -1, start },
    ]);
    // The texts go into a copy for the handler; the event in the list must keep its dates.
    expect(scheduler.events[1].start).toBeInstanceOf(Date);
    expect(view.row).toBe(1);
  });

  // Without events the first id is 1. Numbers give the highest plus one, so 3 and 12 lead to 13
  // and a missing id is passed over. Where the ids are texts, the new one is a text of 36 hex
  // digits and dashes.
  it.each<[unknown[], unknown]>([
    [[], 1],
    [[3, 12, undefined], 13],
    [['a', 'b'], expect.stringMatching(/^[\da-f-]{36}$/)],
  ])('gives a new event among %o an id of its own', (ids, id) => {
    scheduler.events = ids.map((one) => ({ id: one }) as OxSchedulerEvent);
    expect(scheduler.createFormGroup({ dataItem: {}, isNew: true }).value.id).toEqual(id);
  });

  it('removes the chosen event also when the rows were read anew while the user was asked', async () => {
    const removed: unknown[] = [];
    host.model.oxOnRemove = ({ event }: OxComponentEventArgs) => removed.push(event);
    host.model.editable = true;
    const answer = Promise.resolve({ action: { id: 'default' } });
    vi.spyOn(OxDialogService, 'confirm').mockReturnValue({ promise: answer } as never);
    scheduler.editing.remove(timeOf(1));
    // Runs before the promise of the dialog is followed up, so by then the list holds new objects.
    // The event to remove can therefore be found by its id only, not by identity.
    scheduler.setInitialBindingValue();
    await settle(fixture);
    expect(removed).toMatchObject([{ id: 8 }]);
    expect(scheduler.events.map(({ id }) => id)).toEqual([7, 9]);
  });

  it.each(['America/Los_Angeles', 'Europe/Berlin', 'Asia/Kolkata'])(
    'changes a series by its own clocks for who is in %s',
    async (viewer) => {
      vi.stubEnv('TZ', viewer);
      host.model.editable = true;
      // The trailing Z makes each text a fixed moment in UTC, so the expected values are the same
      // for every viewer.
      const dateOf = (text: string) => new Date(`2026-${text}Z`);
      const spanFrom = (text: string) => {
        const start = dateOf(text);
        return { start, end: addHours(start, 1) };
      };
      const shown = () =>
        timesOfEvents(scheduler.events, dateOf('03-01T12:00'), dateOf('05-01T12:00'));
      const starts = () =>
        shown()
          .map(({ start }) => start.toISOString().slice(5, 16))
          .sort();
      const find = (start: string) => shown().find((time) => +time.start === +dateOf(start))!;
      const answer = (id: string) => ({ promise: Promise.resolve({ action: { id } }) }) as never;
      const question = vi.spyOn(OxDialogService, 'confirm');

      // Mondays at midnight. The last one was removed where the clocks had not changed yet.
      scheduler.showEvents([
        {
          id: 1,
          ...spanFrom('03-01T23:00'),
          startTimezone: 'Europe/Berlin',
          recurrenceRule: 'FREQ=WEEKLY;BYDAY=MO;COUNT=6\nEXDATE:20260405T230000Z',
        },
      ]);
      // Midnight in Berlin is 23:00 UTC in winter and 22:00 UTC from 29 March 2026 on, hence the
      // last value. The sixth Monday, 6 April, starts at 22:00 UTC on the 5th, but its exception
      // says 23:00 and must still take it out.
      const times = ['03-01T23:00', '03-08T23:00', '03-15T23:00', '03-22T23:00', '03-29T22:00'];
      expect(starts()).toEqual(times);

      question.mockReturnValue(answer('occurrence'));
      scheduler.editing.remove(find(times[1]));
      await settle(fixture);
      // Moves one occurrence only, which from here on keeps its own time while the series around
      // it changes.
      scheduler.editing.move(find(times[2]), spanFrom('03-16T08:00'), 'oxOnDragEnd');
      await settle(fixture);
      expect(starts()).toEqual([times[0], '03-16T08:00', times[3], times[4]]);

      // An hour before midnight it is Sunday.
      question.mockReturnValue(answer('series'));
      // One occurrence is pulled back by an hour and the whole series follows: 23:00 on Sundays in
      // Berlin, which is 22:00 UTC in winter and 21:00 UTC in summer. The removed week must stay
      // removed, so the exceptions have to move along with the series.
      scheduler.editing.move(find(times[4]), spanFrom('03-29T21:00'), 'oxOnDragEnd');
      await settle(fixture);
      expect(starts()).toEqual(['03-01T22:00', '03-16T08:00', '03-22T22:00', '03-29T21:00']);

      vi.spyOn(OxDialogService, 'custom').mockImplementation(() => {
        const startTimezone = 'Asia/Kolkata';
        // Stands in for the user filling in the editor. 14:30 UTC is 20:00 in Kolkata, where the
        // clocks don't change, so the occurrences before and after 29 March now share one UTC
        // time.
        scheduler.formGroup!.patchValue({ ...spanFrom('03-01T14:30'), startTimezone });
        return answer('default');
      });
      scheduler.editing.edit(find('03-29T21:00'));
      const moved = ['03-01T14:30', '03-16T08:00', '03-22T14:30', '03-29T14:30'];
      await vi.waitFor(() => expect(starts()).toEqual(moved), 10_000);
    },
  );

  it('refuses events that do not end after their start', () => {
    const [start, later] = [new Date(2024, 2, 5), new Date(2024, 2, 6)];
    const errorsOf = (dataItem: OxSchedulerEvent) => scheduler.createFormGroup({ dataItem }).errors;
    const refused = { range: 'End date must be greater than Start date' };
    expect(errorsOf({ start, end: later })).toBeNull();
    // An end equal to the start is refused as well, and so is a missing end.
    expect(errorsOf({ start, end: start })).toEqual(refused);
    expect(errorsOf({ start })).toEqual(refused);
  });

  it('offers the views that are not switched off', () => {
    Object.assign(host.model, { disableWeekView: true, disableAgendaView: true });
    expect(scheduler.views.map(({ name }) => name).join(' ')).toBe(
      'day multiDay workWeek month timeline timelineWeek',
    );
  });
});
