/*
 * Puts a date picker and a numeric box into one reactive form and checks that their limits, which
 * come from the host and not from the form, decide whether the form controls are valid. The host
 * starts with both values below their minimum, then moves the limits while the values stay the
 * same.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { settle, showControls } from '../../testing/control-page';
import { OxDatePicker } from './date-picker/date-picker';
import { OxNumericBox } from './numeric-box/numeric-box';

@Component({
  imports: [OxDatePicker, OxNumericBox, ReactiveFormsModule],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <form [formGroup]="form">
      <ox-date-picker formControlName="until" [min]="from" />
      <ox-numeric-box formControlName="most" [min]="least" />
    </form>
  `,
})
class HostComponent {
  readonly form = new FormGroup({
    until: new FormControl(new Date(2026, 4, 10)),
    most: new FormControl(10),
  });
  from = new Date(2026, 4, 20);
  least = 20;
}

it('a form knows that a value is wrong from the start, and after a limit has changed', async () => {
  const { fixture, host } = await showControls(HostComponent, 'none', []);
  const { until, most } = host.form.controls;
  const validity = () => [until.valid, most.valid];
  expect(validity()).toEqual([false, false]);
  host.from = new Date(2026, 4, 1);
  host.least = 1;
  // The numeric box reports a changed limit only in a promise callback, so the controls are read
  // after settling.
  await settle(fixture);
  expect(validity()).toEqual([true, true]);
  host.least = 11;
  await settle(fixture);
  expect(validity()).toEqual([true, false]);
  vi.useRealTimers();
});
