/*
 * Runs the date picker in a host page twice, once bound to a column of a data view and once
 * through `ngModel`. The tests type into the field or pick in the calendar, then check which value
 * arrives and which events are reported in what order. Each test gets a fresh page whose view has
 * two rows, the second with a date that the picker refuses.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import type { ComponentFixture } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { inputOf } from '../../../testing/keys-and-inputs';
import { OxDatePicker } from './date-picker';

@Component({
  imports: [FormsModule, OxDatePicker],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-date-picker #bound oxbinding="document.due" />
    <ox-date-picker
      #free
      [updateOnSelect]="true"
      [(ngModel)]="date"
      (oxOnClose)="note($event)"
      (oxOnValueChange)="note($event)"
      (oxOnBlur)="note($event)"
    />
  `,
})
class HostComponent {
  @ViewChild('bound') bound!: OxDatePicker;
  @ViewChild('free') free!: OxDatePicker;
  date: Date | null = new Date(2026, 2, 10, 14, 30);
  events: string[] = [];

  /**
   * Adds the day that the host holds at that moment, which shows whether the model was updated
   * before or after the event.
   */
  note({ eventId }: OxComponentEventArgs): void {
    this.events.push(`${eventId} ${this.date?.getDate()}`);
  }
}

describe('OxDatePicker', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  beforeEach(async () => {
    ({ fixture, host, view } = await showControls(HostComponent, 'document', [
      { due: '2026-05-01T00:00:00' },
      { due: '1970-01-01T12:00:00Z' },
    ]));
  });

  afterEach(() => vi.useRealTimers());

  // Setting `value` from a script fires no `input` event, so it is dispatched by hand. The blur at
  // the end matters too, as typed text is taken when the field is left.
  async function type(picker: OxDatePicker, text: string): Promise<void> {
    const input = inputOf(picker);
    input.focus();
    input.value = text;
    input.dispatchEvent(new Event('input'));
    input.blur();
    await settle(fixture);
  }

  it('writes valid dates into the column and marks the others', async () => {
    expect(inputOf(host.bound).value).toBe('5/1/2026');
    await type(host.bound, '5/9/2026');
    expect(view.get('due')).toEqual(new Date(2026, 4, 9));

    // A day before 1900-01-01 is refused: the column keeps 9 May, while the field goes on showing
    // the typed text and is marked.
    await type(host.bound, '5/9/1850');
    expect(view.get('due')).toEqual(new Date(2026, 4, 9));
    expect([inputOf(host.bound).value, inputOf(host.bound).ariaInvalid]).toEqual([
      '5/9/1850',
      'true',
    ]);
  });

  it('shows no date where the column holds an invalid one, not that of another row', async () => {
    // The last valid value, 1 May, belongs to the first row, so it must not stand in for the
    // refused one here. The column's own text stays untouched.
    view.row = 1;
    await settle(fixture);
    expect(inputOf(host.bound).value).toBe('');
    expect(view.get('due')).toBe('1970-01-01T12:00:00Z');
  });

  it('takes a picked day at once and a typed one when the user leaves', async () => {
    host.free.datePickerToggle(true);
    fixture.detectChanges();
    const days = [...document.querySelectorAll<HTMLElement>('.ox-calendar-cell')];
    days.find((day) => day.textContent?.trim() === '20')!.click();
    // Only the day changes; the time of 14:30 is kept.
    expect(host.date).toEqual(new Date(2026, 2, 20, 14, 30));
    // The calendar closes while the model still holds the 10th. The value that follows shortly
    // after counts as picked, and is taken before it is reported.
    expect(host.events).toEqual(['oxOnClose 10', 'oxOnValueChange 20']);

    await settle(fixture);
    inputOf(host.free).blur();
    // Drops what the pick and the blur reported, so that the next check sees the typed date alone.
    host.events = [];
    await type(host.free, '3/2/2026');
    // Leaving takes the typed text first, so the change comes before the blur and both find the
    // 2nd.
    expect(host.events).toEqual(['oxOnValueChange 2', 'oxOnBlur 2']);
  });

  it('keeps the former date when the text is none', async () => {
    await type(host.free, '99/99/2026');
    expect(host.date).toEqual(new Date(2026, 2, 10, 14, 30));
    expect(host.free.validate()).toEqual({ date: true });
    await type(host.free, '');
    // An empty text is a valid "no date", unlike one that can't be read.
    expect([host.date, host.free.validate()]).toEqual([null, null]);
  });
});
