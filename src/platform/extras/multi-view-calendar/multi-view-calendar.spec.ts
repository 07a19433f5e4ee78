/*
 * Clicks days in a calendar that is bound to three columns of a record, and compares what it shows
 * with what the record holds and which events it raised. `show` puts up the record and the model
 * and sets the variables that the tests share, so it has to run before `choose`. Showing a record
 * must leave it unchanged; only a choice by the user may write to it.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import type { ComponentFixture } from '@angular/core/testing';
import { map, timer } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { OxMultiViewCalendar } from './multi-view-calendar';
import type { OxMultiViewCalendarModel } from './multi-view-calendar';

/**
 * The calendar is created only once `model` is set, so the record is already there when it first
 * reads its columns.
 */
@Component({
  imports: [OxMultiViewCalendar],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    @if (model) {
      <ox-multi-view-calendar
        [model]="model"
        (oxOnSelectionRangeChange)="note($event)"
        (oxOnValueChange)="note($event)"
      />
    }
  `,
})
class HostComponent {
  @ViewChild(OxMultiViewCalendar) calendar!: OxMultiViewCalendar;
  model?: OxMultiViewCalendarModel;
  events: string[] = [];

  note({ eventId }: OxComponentEventArgs): void {
    // Both outputs share one list, which shows their order.
    this.events.push(eventId);
  }
}

describe('OxMultiViewCalendar', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  afterEach(() => vi.useRealTimers());

  async function show(row: object, model: OxMultiViewCalendarModel = {}): Promise<void> {
    // The record is a copy, so that nothing written to it reaches the object with which a test
    // compares it later.
    ({ fixture, host, view } = await showControls(HostComponent, 'trip', [{ ...row }]));
    // A test unbinds the value by passing `oxBinding: undefined`, since the spread comes last and
    // a key that is present replaces the default even then.
    host.model = {
      oxBinding: 'trip.day',
      oxBindingRangeStart: 'trip.from',
      oxBindingRangeEnd: 'trip.to',
      enableRangeSelection: true,
      ...model,
    };
    fixture.changeDetectorRef.markForCheck();
    await settle(fixture);
  }

  async function choose(day: string): Promise<void> {
    // The day has to be in sight, as the click throws when no label matches. The tests that unbind
    // the value set `focusedDate` for this.
    fixture.nativeElement.querySelector(`[aria-label*="${day}"]`).click();
    await settle(fixture);
  }

  const day = (date: number) => new Date(2024, 2, date);

  it.each([
    ['texts', { from: '2024-03-01', to: '2024-03-05T00:00:00' }, { start: day(1), end: day(5) }],
    ['dates', { from: day(1), to: day(5) }, { start: day(1), end: day(5) }],
    ['an end alone', { from: null, to: '2024-03-05' }, { end: day(5) }],
    ['a text that is no date', { from: 'soon', to: '2024-03-05' }, { end: day(5) }],
  ])('shows a range of %s, which changes nothing', async (_case, row, range) => {
    await show(row);
    // A text with only a date means local midnight, though `new Date` would take it as UTC.
    // `toEqual` ignores undefined keys, so a missing start may also be an undefined one.
    expect(host.calendar.selectionRange).toEqual(range);
    expect(view.table.data[0]).toMatchObject(row);
    expect(view.table.isRowModified(0)).toBe(false);
  });

  it('writes a chosen range into its columns, and the last day into that of the value', async () => {
    await show({ day: '2024-03-20T14:30:00', from: '2024-03-01', to: '2024-03-05' });
    await choose('March 11, 2024');
    // With both ends set, a click begins a new range and clears the old end. The next click
    // completes it.
    expect([view.get('from'), view.get('to')]).toEqual([day(11), undefined]);
    await choose('March 15, 2024');
    expect([view.get('from'), view.get('to')]).toEqual([day(11), day(15)]);
    // The value takes the day of the last click but keeps its own time, 14:30.
    expect(view.get('day')).toEqual(new Date(2024, 2, 15, 14, 30));
    expect(host.events).toEqual([
      'oxOnSelectionRangeChange',
      'oxOnValueChange',
      'oxOnSelectionRangeChange',
      'oxOnValueChange',
    ]);
  });

  it.each(['trip.day', undefined])(
    'shows a record its own range, or none, and writes into no other (value in %s)',
    async (oxBinding) => {
      const first = { day: '2024-03-20', from: '2024-03-01', to: '2024-03-05' };
      const other = { day: null, from: '', to: null };
      await show(first, { oxBinding, focusedDate: day(1) });
      await choose('March 4, 2024');
      view.addRow({ ...other }, true);
      await settle(fixture);
      expect(host.calendar.selectionRange).toBeUndefined();
      // A value without a column belongs to the calendar and outlasts the change of record.
      expect(host.calendar.value).toEqual(oxBinding ? null : day(4));
      expect(view.curDataRow).toMatchObject(other);
      // Whoever hears of the new values may go on to another record.
      view.table.onColumnChange().subscribe(() => (view.row = 0));
      await choose('March 11, 2024');
      // The first column written sends the view back to row 0 in the middle of the choice. The
      // start of 11 March must still land in the second record, and the first must keep 4 March.
      expect(view.data.map(({ from, to }) => [from, to])).toEqual([
        [day(4), undefined],
        [day(11), null],
      ]);
      expect(host.calendar.selectionRange).toEqual(oxBinding && { start: day(4) });
    },
  );

  it('holds what it shows when handlers take their time, also after a refusal', async () => {
    await show({ day: null, from: day(11), to: null });
    let refused: string[] = [];
    // The list is consulted when the 900 milliseconds are over, not when the change begins.
    // Earlier changes must therefore be finished, by way of `stored`, before a test sets another
    // list. Values are compared as texts because equal dates are different objects.
    view.table.onColumnChanging(({ value }) =>
      timer(900).pipe(map(() => !refused.includes(String(value)))),
    );
    const stored = async () => {
      // Long enough for ten such answers in a row.
      await vi.advanceTimersByTimeAsync(9000);
      await settle(fixture);
      const { from: start, to: end } = view.curDataRow!;
      expect(host.calendar.selectionRange).toEqual({ start, end: end ?? undefined });
      return [start, end ?? null];
    };
    await choose('March 15, 2024');
    await choose('March 20, 2024');
    // The record is replaced while changes still wait for their answers; these must end up in the
    // new one.
    view.replaceRow(0, { ...view.curDataRow, place: 'Oslo' });
    expect(await stored()).toEqual([day(20), null]);
    await choose('March 25, 2024');
    expect(await stored()).toEqual([day(20), day(25)]);
    // The last day is required.
    refused = ['undefined', 'null'];
    // This click would set the start to the 28th and clear the end. As the end is refused, the
    // start must not stay changed either.
    await choose('March 28, 2024');
    expect(await stored()).toEqual([day(20), day(25)]);
    refused = [String(day(4))];
    await choose('March 4, 2024');
    // Would complete a range from the 4th to the 8th, but its start is refused, so the end is not
    // kept alone.
    await choose('March 8, 2024');
    expect(await stored()).toEqual([day(20), day(25)]);
  });

  it('leaves the range alone while users choose a single day', async () => {
    await show(
      { day: '2024-03-20', from: '2024-03-01', to: null },
      { enableRangeSelection: false, selectionRange: { start: day(2), end: day(3) } },
    );
    await choose('March 11, 2024');
    expect(view.get('day')).toEqual(day(11));
    // The start is still the text it was, not even turned into a date.
    expect([view.get('from'), view.get('to')]).toEqual(['2024-03-01', null]);
  });

  it('reads no range without a column for the value, but writes it', async () => {
    await show(
      { from: '2024-03-01', to: '2024-03-05' },
      { oxBinding: undefined, focusedDate: day(1) },
    );
    expect(host.calendar.selectionRange).toBeUndefined();
    await choose('March 11, 2024');
    expect(view.get('from')).toEqual(day(11));
  });

  it('can be looked at only while it is read-only', async () => {
    await show({ day: '2024-03-20' }, { readonly: true });
    await choose('March 11, 2024');
    expect([view.get('day'), host.events]).toEqual(['2024-03-20', []]);
  });

  it('names months by their first letters', async () => {
    await show({});
    // September tells three letters from a locale's own short form, which is "Sept" in British
    // English.
    expect(host.calendar.getGlobalStrings(new Date(2024, 8, 30), 'year')).toBe('Sep');
  });
});
