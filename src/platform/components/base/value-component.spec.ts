/*
 * Runs text boxes in a real host page against a view with two records, and follows values between
 * box, column and form. Most cases delay or refuse a write through a column handler, then change
 * the row, the record or the box before the answer comes. Fake time and `settle` let the waiting
 * steps run, so the order of typing, answering and settling is what each case is about. The
 * expectations compare the box with the column, since the two may differ for a while.
 */
import { ChangeDetectionStrategy, Component, ElementRef, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { Subject, map, timer } from 'rxjs';
import { OX_SHELL_PORT } from '@platform/core/ports/shell-port';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import { OxRowRuleStatusAction } from '@platform/data/rules/row-rule-types';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { inputOf } from '../../../testing/keys-and-inputs';
import { OxTextBox } from '../text-box/text-box';

/**
 * The four boxes differ in how they pass values on: by binding, by binding and form, by binding
 * with each letter, and by form alone. The tests set plain fields of the host, which needs a host
 * that is checked without being marked.
 */
@Component({
  imports: [FormsModule, OxTextBox],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-text-box #bound oxbinding="person.name" />
    <ox-text-box #both oxbinding="person.town" [(ngModel)]="town" />
    <ox-text-box #quick oxbinding="person.note" modelUpdateOn="change" />
    <ox-text-box #free labelText="Note" [(ngModel)]="note" />
  `,
})
class HostComponent {
  @ViewChild('bound') bound!: OxTextBox;
  @ViewChild('both') both!: OxTextBox;
  @ViewChild('quick') quick!: OxTextBox;
  @ViewChild('free') free!: OxTextBox;
  town?: string;
  /**
   * Unlike `town`, this starts with a value, so the form has something to show from the outset.
   */
  note = 'first';
}

describe('value components', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  beforeEach(async () => {
    ({ fixture, host, view } = await showControls(HostComponent, 'person', [
      { name: 'Ann', town: 'Oslo' },
      { name: 'Bob', town: 'Rome' },
    ]));
  });

  // Fake timers would otherwise stay on for whatever runs next in the same process.
  afterEach(() => vi.useRealTimers());

  /** Types a text and stays in the box. */
  function begin(box: OxTextBox, text: string): void {
    // Setting the value by code fires no event, so the box learns of the text only through the one
    // dispatched here.
    inputOf(box).value = text;
    inputOf(box).dispatchEvent(new Event('input'));
  }

  // Types a text and commits it, as leaving a changed box does in a browser.
  function type(box: OxTextBox, text: string): void {
    begin(box, text);
    inputOf(box).dispatchEvent(new Event('change'));
  }

  it('shows the current row and writes what is typed', async () => {
    expect(inputOf(host.bound).value).toBe('Ann');
    type(host.bound, 'Anna');
    expect(view.get('name')).toBe('Anna');
    view.row = 1;
    await settle(fixture);
    expect(inputOf(host.bound).value).toBe('Bob');
  });

  // Filling in may fire "change" without "input". The box then has to send the missing "input"
  // itself, but not after ordinary typing, which is why "typed" is listed once.
  it('tells those who follow the typing of a text that was filled in at once', () => {
    const typed: string[] = [];
    const { quick } = host;
    inputOf(quick).addEventListener('input', () => typed.push(inputOf(quick).value));
    type(quick, 'typed');
    inputOf(quick).value = 'filled in';
    inputOf(quick).dispatchEvent(new Event('change'));
    expect(typed).toEqual(['typed', 'filled in']);
    expect(view.get('note')).toBe('filled in');
  });

  // The entry keeps the record it was begun for. When the answer comes, row 1 is shown, so "Anna"
  // goes to the first record and the box stays at "Bob".
  it('writes into the record that was edited when another is current by then', async () => {
    const answer = new Subject<boolean>();
    view.table.onColumnChanging(() => answer);
    type(host.bound, 'Anna');
    view.row = 1;
    await settle(fixture);
    answer.next(true);
    await settle(fixture);
    expect(view.data.map((row) => row['name'])).toEqual(['Anna', 'Bob']);
    expect(inputOf(host.bound).value).toBe('Bob');
  });

  // A letter comes every 80 ms and an answer takes 400 ms, so about five letters arrive during one
  // write. They replace the value of the edit that waits instead of queueing one by one.
  it('keeps each letter while a handler takes its time, and writes what waits once', async () => {
    const text = 'the quick brown fox';
    const asked: unknown[] = [];
    view.table.onColumnChanging(({ value }) => {
      asked.push(value);
      return timer(400).pipe(map(() => true));
    });
    const input = inputOf(host.quick);
    for (const letter of text) {
      input.value += letter;
      input.dispatchEvent(new Event('input'));
      await vi.advanceTimersByTimeAsync(80);
      fixture.detectChanges();
    }
    expect(input.value).toBe(text);
    await vi.advanceTimersByTimeAsync(2000);
    expect([input.value, view.get('note')]).toEqual([text, text]);
    // A set drops repeats, so the lists are equal only if the handler was never asked about the
    // same text twice.
    expect(asked).toEqual([...new Set(asked)]);
  });

  // "one" is being written while "two" and "three" wait. "four" takes over the turn of "three", as
  // both come from the same box, and so is written last. The 4000 ms outlast even four writes of
  // 400 ms in a row.
  it('ends with the newest value when two controls of one column are edited in turn', async () => {
    host.quick.model.oxBinding = 'person.name';
    await settle(fixture);
    view.table.onColumnChanging(() => timer(400).pipe(map(() => true)));
    type(host.bound, 'one');
    type(host.quick, 'two');
    type(host.bound, 'three');
    type(host.bound, 'four');
    await vi.advanceTimersByTimeAsync(4000);
    await settle(fixture);
    const shown = [host.bound, host.quick].map((box) => inputOf(box).value);
    expect([view.get('name'), ...shown]).toEqual(['four', 'four', 'four']);
  });

  // The town's write holds up "Anna", and "Anne" is begun meanwhile without a "change". Accepting
  // "Anna" changes the model, but the entry notes that new model value, so the change isn't
  // mistaken for one by the owner and the typed text stays.
  it('leaves a text alone that is typed while the one before still waits', async () => {
    view.table.onColumnChanging(() => timer(200).pipe(map(() => true)));
    type(host.both, 'Bergen');
    type(host.bound, 'Anna');
    begin(host.bound, 'Anne');
    await settle(fixture);
    await settle(fixture);
    expect([view.get('name'), inputOf(host.bound).value]).toEqual(['Anna', 'Anne']);
  });

  // Each box is set by another route: through its model, through its form and through its `value`.
  // All three must discard the unfinished entry.
  it('shows what its owner or form sets in place of what is being typed', async () => {
    const { bound, both, free } = host;
    [bound, both, free].forEach((box) => begin(box, 'half a te'));
    bound.model.value = 'Eve';
    host.town = 'Bergen';
    free.value = 'third';
    await settle(fixture);
    expect([bound, both, free].map((box) => inputOf(box).value)).toEqual([
      'Eve',
      'Bergen',
      'third',
    ]);
    // Leaving the boxes must not bring "half a te" back, which would happen if an entry had only
    // been hidden.
    [bound, both, free].forEach((box) => inputOf(box).dispatchEvent(new Event('blur')));
    expect([view.get('town'), host.note]).toEqual(['Bergen', 'third']);
  });

  it('keeps what its owner sets while an earlier value is still on its way', async () => {
    view.table.onColumnChanging(() => timer(200).pipe(map(() => true)));
    type(host.bound, 'Anna');
    host.bound.value = 'Eve';
    expect(inputOf(host.bound).value).toBe('Eve');
    // The box reports "Eve" once more, which is already the newest value and so must not disturb
    // the write under way.
    inputOf(host.bound).dispatchEvent(new Event('change'));
    await settle(fixture);
    await settle(fixture);
    expect([inputOf(host.bound).value, view.get('name')]).toEqual(['Eve', 'Eve']);
  });

  // The new record still says "Ann", but the box goes on showing "Anna" while its write is under
  // way. In the end the name comes from the write and the town from the replacement.
  it('shows what was entered last also when its record is replaced on the way', async () => {
    view.table.onColumnChanging(() => timer(900).pipe(map(() => true)));
    type(host.bound, 'Anna');
    view.replaceRow(0, { name: 'Ann', town: 'Bergen' });
    await settle(fixture);
    expect(inputOf(host.bound).value).toBe('Anna');
    await vi.advanceTimersByTimeAsync(900);
    expect(view.curDataRow).toEqual({ name: 'Anna', town: 'Bergen' });
  });

  // Here the edit doesn't reach its column at all: it waits behind another action, and is
  // cancelled when that one is refused. The box must then read the name from the replacing record.
  it('takes a refused value back also when its record was replaced meanwhile', async () => {
    const earlier = new Subject<boolean>();
    const dataModel = TestBed.inject(OxDataViewModelService);
    dataModel.runUIChangeEvent({ eventType: 'earlier action' }, () => earlier);
    type(host.bound, 'Anna');
    view.replaceRow(0, { name: 'Ann', town: 'Bergen' });
    await settle(fixture);
    expect(inputOf(host.bound).value).toBe('Anna');
    earlier.next(false);
    await settle(fixture);
    expect([view.get('name'), inputOf(host.bound).value]).toEqual(['Ann', 'Ann']);
  });

  it('takes the column value back and the focus again when the write is refused', async () => {
    const answer = new Subject<boolean>();
    view.table.onColumnChanging(() => answer);
    const focus = vi.spyOn(inputOf(host.bound), 'focus');
    type(host.bound, 'Anna');
    answer.next(false);
    // The focus is taken back in a timeout after the refusal, so it can't be checked before this.
    await settle(fixture);
    expect(view.get('name')).toBe('Ann');
    expect(inputOf(host.bound).value).toBe('Ann');
    expect(focus).toHaveBeenCalled();
  });

  it('is a two-way form value, alone and beside a binding', async () => {
    expect(inputOf(host.free).value).toBe('first');
    type(host.free, 'second');
    expect(host.note).toBe('second');
    host.note = 'third';
    await settle(fixture);
    expect(inputOf(host.free).value).toBe('third');

    // The form started without a town. That must not empty the column; the form gets the column's
    // "Oslo" instead.
    expect([view.get('town'), inputOf(host.both).value, host.town]).toEqual([
      'Oslo',
      'Oslo',
      'Oslo',
    ]);
    host.town = 'Bergen';
    await settle(fixture);
    expect(view.get('town')).toBe('Bergen');
  });

  it('is disabled while its view has no row', async () => {
    view.load([]);
    await settle(fixture);
    expect(inputOf(host.bound).disabled).toBe(true);
    view.addRow({ name: 'Eve' }, true);
    await settle(fixture);
    expect([inputOf(host.bound).disabled, inputOf(host.bound).value]).toEqual([false, 'Eve']);
  });

  // The rule fits "Ann" alone. Moving to "Bob" shows that both states are also withdrawn, not just
  // set.
  it('obeys the row rules of its column', async () => {
    const { rule, readOnlyAction, controlAction } = OxRowRuleFactory;
    view.rules.set(
      rule("name = 'Ann'", [
        readOnlyAction(['name']),
        controlAction(OxRowRuleStatusAction.Error, ['name']),
      ]),
    );
    await settle(fixture);
    expect([inputOf(host.bound).readOnly, host.bound.isError]).toEqual([true, true]);
    view.row = 1;
    await settle(fixture);
    expect([inputOf(host.bound).readOnly, host.bound.isError]).toEqual([false, false]);
  });

  it('follows another binding that the owner of its model sets', async () => {
    host.bound.model.oxBinding = 'person.town';
    await settle(fixture);
    expect(inputOf(host.bound).value).toBe('Oslo');
    type(host.bound, 'Bergen');
    expect(view.curDataRow).toEqual({ name: 'Ann', town: 'Bergen' });
  });

  it('writes nothing when the user only passes by', async () => {
    // An input can't show these values as they are: null becomes an empty text, 5 becomes "5", and
    // a one-line input drops line breaks. Comparing texts carelessly would therefore write on
    // every blur.
    const record = { name: null, town: 5, note: 'two\r\nlines' };
    // The view gets a copy, since a write into the shared object would change the expected record
    // too.
    view.load([{ ...record }]);
    await settle(fixture);
    [host.bound, host.both, host.quick].forEach((box) =>
      inputOf(box).dispatchEvent(new Event('blur')),
    );
    expect(view.curDataRow).toEqual(record);
  });

  // Only a lock by a row rule discards typed text. A box disabled by its owner keeps the entry and
  // still hands it over.
  it('takes what was typed also when a pause of the page costs the box its focus', async () => {
    begin(host.bound, 'Anna');
    host.bound.disabled = true;
    inputOf(host.bound).dispatchEvent(new Event('blur'));
    host.bound.disabled = false;
    await settle(fixture);
    expect([inputOf(host.bound).value, view.get('name')]).toEqual(['Anna', 'Anna']);
  });

  it('empties the column with its form, also when the view came after the control', async () => {
    const dataModel = TestBed.inject(OxDataViewModelService);
    dataModel.remove('person');
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    await settle(fixture);
    view = dataModel.add('person', [{ name: 'Ann', town: 'Oslo' }]);
    await settle(fixture);
    // The form must hold "Oslo" first, or setting undefined below would be no change and nothing
    // would be written.
    expect(host.town).toBe('Oslo');
    host.town = undefined;
    await settle(fixture);
    expect(view.get('town')).toBeUndefined();
  });

  it('has a help icon at its label, and none without', async () => {
    host.free.model.oxOnHelpClick = vi.fn();
    TestBed.inject(OX_SHELL_PORT).model.inHelpMode = true;
    await settle(fixture);
    const icons = fixture.nativeElement.querySelectorAll('.ox-help-icon');
    // All boxes are in help mode here, but only `free` has a label to carry the icon.
    expect(icons).toHaveLength(1);
    icons[0].click();
    expect(host.free.model.oxOnHelpClick).toHaveBeenCalledOnce();
  });

  it('sizes elements for components of applications, and tells them their own states', () => {
    const { free } = host;
    const wrapper = document.createElement('div');
    free.setElementHeight({ wrapper }, '30');
    free.setElementProp({ hostElement: new ElementRef(wrapper) }, 'marginTop', '5%');
    wrapper.className = 'cap-width';
    free.setElementWidth({ element: new ElementRef(wrapper) }, 200);
    expect(wrapper.style.cssText).toBe('height: 30px; margin-top: 5%; max-width: 290px;');
    free.model.disabled = false;
    // A state equal to the neutral value given counts as not set, hence undefined rather than
    // false.
    expect(free.getStateControlValue('disabled', false)).toBeUndefined();
    free.model.disabled = true;
    expect(free.getStateControlValue('disabled', false)).toBe(true);
    const defaults = { value: '', disabled: false, type: 'text' };
    // The defaults are filled in place and returned, so the caller's own object changes.
    expect(free.mergeIntoDefaultModel(defaults, { value: 'a' })).toBe(defaults);
    expect(defaults).toEqual({ value: 'a', disabled: false, type: 'text' });
  });

  // Moving on makes `bound` refuse to lose the focus, so `free` loses it again at once. If `free`
  // were then asked too, its refusal would pull the focus back and the two would compete.
  it('gives the focus back to a box that may not lose it, past one that could not either', async () => {
    const validate = vi.fn(() => false);
    host.bound.onBlurValidate = false;
    host.free.onBlurValidate = validate;
    inputOf(host.bound).focus();
    inputOf(host.free).focus();
    await settle(fixture);
    expect(document.activeElement).toBe(inputOf(host.bound));
    expect(validate).not.toHaveBeenCalled();
  });
});
