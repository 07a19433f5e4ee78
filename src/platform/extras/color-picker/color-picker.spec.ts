/*
 * Tests the colour picker through its native input, by clicks and change events as the device's
 * picker would cause them. The first test covers format, opacity and the open and close events,
 * the second a change of record while the picker is open.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { inputOf } from '../../../testing/keys-and-inputs';
import { OxColorPicker } from './color-picker';

it('a colour picker gives colours as it takes them, with their opacity', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  const fixture = TestBed.createComponent(OxColorPicker);
  const picker = fixture.componentInstance;
  picker.model = { format: 'rgba', value: 'rgba(31, 111, 156, 0.5)' };
  const events: string[] = [];
  picker.oxOnOpen.subscribe(({ eventId }) => events.push(eventId));
  picker.oxOnClose.subscribe(({ eventId }) => events.push(eventId));
  fixture.detectChanges();
  const input = inputOf(picker);
  // The input shows no opacity, so only 31, 111, 156 appear, as 1f, 6f, 9c.
  expect(input.value).toBe('#1f6f9c');
  input.click();
  input.value = '#ff0000';
  input.dispatchEvent(new Event('change'));
  // The new colour brings no opacity of its own; the 0.5 is kept from the value before.
  expect(picker.value).toBe('rgba(255, 0, 0, 0.5)');
  // The change event alone closes the picker, without a blur.
  expect(events).toEqual(['oxOnOpen', 'oxOnClose']);
  picker.model.value = null;
  fixture.detectChanges();
  expect(input.value).toBe('#000000');
});

it('a colour that was being chosen for one record goes into no other', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  const rows = [{ color: '#1f6f9c' }, {}];
  const view = TestBed.inject(OxDataViewModelService).add('pens', rows);
  const fixture = TestBed.createComponent(OxColorPicker);
  fixture.componentInstance.model = { oxBinding: 'pens.color' };
  fixture.detectChanges();
  const input = inputOf(fixture.componentInstance);
  const choose = (color: string) => {
    input.value = color;
    input.dispatchEvent(new Event('change'));
  };
  input.click();
  // The row changes while the picker is still open for the first one.
  view.row = 1;
  TestBed.tick();
  choose('#ff0000');
  // The late colour reaches neither row, and the input goes back to black, which stands for the
  // second row's missing colour.
  expect([view.data, input.value]).toEqual([[{ color: '#1f6f9c' }, {}], '#000000']);
  // The refused change has closed the picker, so this click opens it anew for the second row.
  input.click();
  choose('#00ff00');
  expect(view.data).toEqual([{ color: '#1f6f9c' }, { color: '#00ff00' }]);
});
