/*
 * Drives the combo box, the drop-down and the date-time control as a user would, with typed text,
 * keys and picked values, and checks what they emit and show. The first two share the filtering of
 * FilteredChoice, so their tests turn on when a list arrives: before typing, during it or after
 * the field was left. Protected members are read by index, which TypeScript allows.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { pressKey } from '../../../testing/keys-and-inputs';
import { AppComboBox } from './combo-box';
import { AppDateTime } from './date-time';
import { AppDropdown } from './dropdown';

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
});

describe('AppComboBox', () => {
  const list = [
    { id: 1, name: 'Invoice' },
    { id: 2, name: 'Contract' },
    { id: 3, name: 'Pro-forma invoice' },
  ];

  it('shows its own list, whatever another one has left in their model', () => {
    // Both boxes get this one object, so a list that the first leaves in it could reach the
    // second. The data input has to win over it.
    const model = {};
    const show = (data: readonly unknown[]) => {
      const fixture = TestBed.createComponent(AppComboBox);
      fixture.componentRef.setInput('model', model);
      fixture.componentRef.setInput('data', data);
      fixture.detectChanges();
      const shownData = fixture.componentInstance['shownData'];
      fixture.destroy();
      return shownData;
    };
    expect(show(list)).toEqual(list);
    expect(show([list[1]])).toEqual([list[1]]);
  });

  it('finds entries by any part of their text, and shows all again after a choice', async () => {
    const fixture = TestBed.createComponent(AppComboBox);
    fixture.componentRef.setInput('textField', 'name');
    fixture.componentRef.setInput('valueField', 'id');
    // The list often comes later than the control.
    fixture.detectChanges();
    fixture.componentRef.setInput('data', list);
    fixture.detectChanges();
    const chosen = vi.fn();
    const { componentInstance: comboBox, nativeElement } = fixture;
    // Both outputs report to one mock, so that it also records their order.
    comboBox.selectionChanged.subscribe(({ event }) => chosen(event));
    comboBox.valueChanged.subscribe(chosen);
    const input: HTMLInputElement = nativeElement.querySelector('input');

    input.focus();
    input.value = 'INV';
    input.dispatchEvent(new InputEvent('input', { bubbles: true }));
    // Case is ignored and the match may be inside the text, so only Contract drops out.
    expect(comboBox['shownData']).toEqual([list[0], list[2]]);
    // A new array with the same entries counts as a changed input. The typed text is kept and
    // applied to it, so the list stays narrowed.
    fixture.componentRef.setInput('data', [...list]);
    fixture.detectChanges();
    expect(comboBox['shownData']).toEqual([list[0], list[2]]);
    fixture.detectChanges();
    pressKey('Enter');
    // Enter takes the first match: the selection carries the whole item, and then the value
    // carries its id.
    expect(chosen.mock.calls).toEqual([[list[0]], [1]]);
    expect(comboBox.selectedItem).toBe(1);
    expect(comboBox['shownData']).toEqual(list);
  });
});

describe('AppDropdown', () => {
  it('takes a word that was typed and left before the list had come', async () => {
    const fixture = TestBed.createComponent(AppDropdown);
    document.body.append(fixture.nativeElement);
    fixture.componentRef.setInput('selectedItem', 'Workshop');
    fixture.detectChanges();
    const chosen: unknown[] = [];
    fixture.componentInstance.valueChanged.subscribe((value) => chosen.push(value));
    const leaveWith = async (word: string, list: string[]) => {
      // Takes the list away, so that the word is typed while there is nothing to search.
      fixture.componentRef.setInput('data', undefined);
      fixture.detectChanges();
      pressKey(word[0], fixture.nativeElement.querySelector('[role=combobox]'));
      const filter = document.querySelector<HTMLInputElement>('input[type=search]')!;
      filter.value = word;
      filter.dispatchEvent(new InputEvent('input'));
      pressKey('Tab', filter);
      fixture.componentRef.setInput('data', list);
      fixture.detectChanges();
      await fixture.whenStable();
      fixture.detectChanges();
      // The whole list has to be back, not just the part that matches the word.
      expect(fixture.componentInstance['shownData']).toEqual(list);
    };
    await leaveWith('sal', ['Workshop', 'Sales', 'Administration']);
    await leaveWith('purchasing', ['Workshop', 'Sales']);
    // 'sal' is part of Sales and picks it. 'purchasing' is in neither entry, so nothing more is
    // emitted and Sales stays.
    expect(chosen).toEqual(['Sales']);
    expect(fixture.nativeElement.textContent).toContain('Sales');
  });
});

describe('AppDateTime', () => {
  it('keeps the time when a day is picked, and the day when a time is picked', () => {
    const fixture = TestBed.createComponent(AppDateTime);
    fixture.componentRef.setInput('value', new Date(2024, 1, 28, 13, 45));
    fixture.detectChanges();
    const values: unknown[] = [];
    fixture.componentInstance.valuechange.subscribe((value) => values.push(value));
    // In the order of the template: the date picker first, then the time picker.
    const [day, time] = fixture.debugElement.children.map((child) => child.componentInstance);

    day.valueChange.emit(new Date(2024, 1, 29));
    time.valueChange.emit(new Date(1980, 0, 1, 8, 30));
    day.valueChange.emit(null);
    // The new day takes over 13:45 from the old value. The new time then joins February 29, not
    // its own day in 1980, because each change becomes the value that the next one builds on. Null
    // is passed on as it is.
    expect(values).toEqual([new Date(2024, 1, 29, 13, 45), new Date(2024, 1, 29, 8, 30), null]);
  });
});
