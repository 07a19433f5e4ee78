/*
 * Checks the date input on a page with four fields that differ in binding, format and stepping.
 * The first test compares the starting values of three of them, and the second steps the fourth by
 * its buttons and by the keyboard. The steps of the second test build on each other, so each
 * expected date depends on the clicks and keys before it.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { settle, showControls } from '../../../testing/control-page';
import { inputOf, pressKey } from '../../../testing/keys-and-inputs';
import { OxDateInput } from './date-input';

@Component({
  imports: [FormsModule, OxDateInput],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-date-input #bound oxbinding="document.received" />
    <ox-date-input #rowless oxbinding="archive.received" />
    <ox-date-input #free [spinners]="true" [steps]="{ day: 7 }" [(ngModel)]="date" />
    <ox-date-input #fresh format="G" />
  `,
})
class HostComponent {
  @ViewChild('bound') bound!: OxDateInput;
  @ViewChild('rowless') rowless!: OxDateInput;
  @ViewChild('free') free!: OxDateInput;
  @ViewChild('fresh') fresh!: OxDateInput;
  /**
   * Months count from 0, so this is 10 March 2026. The time of day is there to show that stepping
   * the date leaves it alone.
   */
  date: Date | null = new Date(2026, 2, 10, 14, 30);
}

describe('OxDateInput', () => {
  afterEach(() => vi.useRealTimers());

  it('begins with the present, or with what its column holds', async () => {
    const received = '2026-05-01T08:00:00';
    const { host } = await showControls(HostComponent, 'document', [{ received }]);
    // A precision of -4 accepts a difference of less than 5000 milliseconds, which covers the time
    // that passes between creating the field and this check.
    expect(host.fresh.toDate(host.fresh.value)!.getTime()).toBeCloseTo(Date.now(), -4);
    expect(inputOf(host.fresh).value).toContain(String(new Date().getFullYear()));
    // The field shows a formatted date, while its value remains the very text that the row holds.
    expect([inputOf(host.bound).value, host.bound.value]).toEqual(['5/1/2026', received]);
    // A bound field without a row stays empty and doesn't fall back to the present.
    expect([inputOf(host.rowless).value, host.rowless.value]).toEqual(['', undefined]);
  });

  it('steps the part at the caret by keys, and the day by its buttons', async () => {
    const { fixture, host } = await showControls(HostComponent, 'document', []);
    // The button that steps back comes first in the template, so the order of this pair matters.
    const [less, more] = host.free.elementReference.nativeElement.querySelectorAll('button');
    more.click();
    // The host sets a step of 7 for the day: 10 + 7 = 17.
    expect(host.date).toEqual(new Date(2026, 2, 17, 14, 30));
    less.click();
    less.click();
    // Two steps back from the 17th: 17 - 14 = 3.
    expect(host.date).toEqual(new Date(2026, 2, 3, 14, 30));

    const input = inputOf(host.free);
    input.focus();
    // Puts the caret before the month, the first part of the text, so that the key steps the month
    // and not the day: 3/3/2026 becomes 4/3/2026.
    input.setSelectionRange(0, 0);
    pressKey('ArrowUp');
    expect(input.value).toBe('4/3/2026');
    // With the focus in the field the button steps the month too, from April to May, and not the
    // day by 7.
    more.click();
    // The model is compared only after the field is left and the page has settled, since a field
    // with the focus may hold its value back until then.
    input.blur();
    await settle(fixture);
    expect(host.date).toEqual(new Date(2026, 4, 3, 14, 30));
  });
});
