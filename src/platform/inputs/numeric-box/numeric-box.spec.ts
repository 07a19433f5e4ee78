/*
 * Tests the numeric box in a host page with two boxes: one writes to a property through ngModel,
 * the other is bound to the price column of a data view. Texts go in through focus, input and
 * blur, after which the shown text, the amount and the error are compared. Cancelable events show
 * what is kept out while typing. The last group makes a box without the host and looks at its
 * settings alone.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { FormsModule, NgModel } from '@angular/forms';
import { registerStartLocales } from '@platform/core/intl/start-locales';
import { OxInternationalConfigService } from '@platform/core/language/international-config-service';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { inputOf, pressKey } from '../../../testing/keys-and-inputs';
import { OxNumericBox } from './numeric-box';
import type { OxNumericValue } from './numeric-box';

@Component({
  imports: [FormsModule, OxNumericBox],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-numeric-box #free [(ngModel)]="amount" [step]="0.1" />
    <ox-numeric-box #bound oxbinding="order.price" />
  `,
})
class HostComponent {
  @ViewChild('free') free!: OxNumericBox;
  @ViewChild('free', { read: NgModel }) model!: NgModel;
  @ViewChild('bound') bound!: OxNumericBox;
  amount: OxNumericValue = 1234.5678;
}

describe('OxNumericBox', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  beforeEach(async () => {
    registerStartLocales();
    ({ fixture, host, view } = await showControls(HostComponent, 'order', [{ price: 12.3456 }]));
  });

  afterEach(() => {
    vi.useRealTimers();
    TestBed.inject(OxInternationalConfigService).formatBy('en-US');
  });

  /** Puts a text into the box, as typing and pasting do, and looks at the box after leaving it. */
  async function enter(box: OxNumericBox, text: string): Promise<string> {
    const input = inputOf(box);
    input.focus();
    input.value = text;
    input.dispatchEvent(new Event('input'));
    // Leaving ends the entry: the text is read, taken over and formatted, so what is returned is
    // the formatted number, or the typed text where it can't be read.
    input.blur();
    await settle(fixture);
    return input.value;
  }

  // A row gives language, typed text, expected amount and shown text. A point counts as the
  // decimal sign unless the language groups with it, so "1.25" is 1.25 in French, while "1.234,5"
  // is 1234.5 in Spanish. Nineteen digits are more than a number holds exactly, so they stay a
  // text.
  it.each<[string, string, OxNumericValue, string]>([
    ['en-US', '1234.5', 1234.5, '1,234.5'],
    ['en-US', '1,234.5', 1234.5, '1,234.5'],
    ['en-US', '-0.05', -0.05, '-0.05'],
    ['es', '1234,5', 1234.5, '1.234,5'],
    ['es', '1.234,5', 1234.5, '1.234,5'],
    ['fr', '1234,5', 1234.5, '1\u202f234,5'],
    ['fr', '1 234,5', 1234.5, '1\u202f234,5'],
    ['fr', '1.25', 1.25, '1,25'],
    ['en-US', '9223372036854775807', '9223372036854775807', '9,223,372,036,854,775,807'],
    ['en-US', '', null, ''],
  ])('reads in %s "%s" as %s and shows "%s"', async (locale, text, value, shown) => {
    TestBed.inject(OxInternationalConfigService).formatBy(locale);
    expect(await enter(host.free, text)).toBe(shown);
    expect(host.amount).toBe(value);
  });

  it('keeps the whole number when the user only passes by', async () => {
    // With no format given, two decimals make the format N2, so 12.3456 shows as 12.35. Leaving
    // must not read that rounded text back into the record.
    host.bound.decimals = 2;
    await settle(fixture);
    const input = inputOf(host.bound);
    expect(input.value).toBe('12.35');
    input.focus();
    input.blur();
    await settle(fixture);
    expect([view.get('price'), view.isDirty]).toEqual([12.3456, false]);
  });

  it('marks what is no number or beyond a limit, and corrects it where asked to', async () => {
    expect(await enter(host.free, '12.345.6')).toBe('12.345.6');
    expect([host.amount, host.free.errorText]).toEqual([1234.5678, 'Write it like 1,234.5']);
    expect(host.model.errors).toEqual({ number: true });

    // A limit alone only marks: 150 still reaches the host. With autoCorrect 170 becomes 100 and
    // the error goes.
    host.free.max = 100;
    await enter(host.free, '150');
    expect([host.amount, host.free.errorText]).toEqual([150, 'At most 100']);
    host.free.autoCorrect = true;
    await enter(host.free, '170');
    expect([host.amount, host.free.errorText, host.model.errors]).toEqual([100, '', null]);
  });

  it('takes no other number than the one that is typed', async () => {
    const mayType = (text: string) =>
      inputOf(host.free).dispatchEvent(
        new InputEvent('beforeinput', { data: text, inputType: 'insertText', cancelable: true }),
      );
    // Even with no decimals allowed a fraction may be typed, since dropping the sign would turn
    // 12.7 into 127. It is marked on leaving, and the amount stays 12.
    host.free.decimals = 0;
    await enter(host.free, '12');
    expect([mayType('.'), mayType('.7'), mayType('x')]).toEqual([true, true, false]);
    expect(await enter(host.free, '12.7')).toBe('12.7');
    expect([host.amount, host.free.errorText]).toEqual([12, 'Write it like 1,234']);

    TestBed.inject(OxInternationalConfigService).formatBy('fr');
    host.free.decimals = 2;
    inputOf(host.free).value = '1';
    expect([mayType('.2'), mayType('.2.')]).toEqual([true, false]);
  });

  it('steps by arrow keys up to the limits, without traces of binary fractions', async () => {
    host.free.max = 0.35;
    await enter(host.free, '0.1');
    const values = [1, 2, 3].map(() => {
      pressKey('ArrowUp', inputOf(host.free));
      return host.amount;
    });
    // 0.2 + 0.1 is 0.30000000000000004 in binary and is rounded to one decimal; the third step
    // would give 0.4 and stops at 0.35.
    expect(values).toEqual([0.2, 0.3, 0.35]);
  });

  it('refuses a minus, typed or pasted, where no number is negative', () => {
    const input = inputOf(host.free);
    const isRefused = (type: string, data: string): boolean =>
      !input.dispatchEvent(
        new InputEvent(type, { data, inputType: 'insertText', cancelable: true }),
      );
    input.value = '';
    expect(isRefused('beforeinput', '-')).toBe(false);
    host.free.min = 0;
    expect([isRefused('beforeinput', '-'), isRefused('beforeinput', '5')]).toEqual([true, false]);
  });

  // Only a capital N gives decimals, and decimals given outright win over those in the format.
  it.each<[Partial<OxNumericBox>, unknown]>([
    [{ format: 'N3' }, ['N3', 3]],
    [{ format: 'n3' }, ['n3', undefined]],
    [{ format: 'N3', decimals: 1 }, ['N3', 1]],
    [{ decimals: 2 }, ['N2', 2]],
  ])('derives format and decimals from %j', (settings, derived) => {
    const box = TestBed.createComponent(OxNumericBox).componentInstance;
    Object.assign(box, settings);
    // Nothing draws this box, so ngOnInit is called by hand; until then the setters only store
    // what they are given and derive nothing.
    box.ngOnInit();
    expect([box.format, box.decimals]).toEqual(derived);
  });
});
