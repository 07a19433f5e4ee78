/*
 * Tests how a combo box turns typing, arrows, Enter, Escape and blur into a value, and what it
 * shows afterwards. The host holds three of them: one tied to a property of the host, with a
 * filter and a clear button, one bound to a column for the id and another for the text, and one
 * over plain strings. A test usually writes to the input, sends the event by hand, settles the
 * page, and then compares the value or the row with the text in the input. Options such as
 * `allowCustom` are switched during a test to compare their effects.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import type { ComponentFixture } from '@angular/core/testing';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { inputOf, pressKey } from '../../../testing/keys-and-inputs';
import { OxComboBox } from './combo-box';

/**
 * Two entries share a name on purpose: the text "Letter" finds id 2, the first of them, so id 3
 * can be had only by way of the list.
 */
const types = [
  { Id: 1, Name: 'Invoice' },
  { Id: 2, Name: 'Letter' },
  { Id: 3, Name: 'Letter' },
  { Id: 4, Name: 'Memo' },
];

@Component({
  imports: [OxComboBox],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-combo-box
      #free
      textField="Name"
      valueField="Id"
      [data]="types"
      [allowCustom]="allowCustom"
      [onItemDisable]="isMemo"
      [(value)]="type"
      [filterable]="true"
      [clearButton]="true"
      (oxOnFilterChange)="filter($event.event)"
    />
    <ox-combo-box
      #bound
      oxbinding="papers.typeId"
      oxBindingTextColumn="type"
      textField="Name"
      valueField="Id"
      [data]="types"
    />
    <ox-combo-box #code oxbinding="papers.code" [data]="['L', 'I']" />
  `,
})
class HostComponent {
  @ViewChild('free') free!: OxComboBox;
  @ViewChild('bound') bound!: OxComboBox;
  @ViewChild('code') code!: OxComboBox;
  readonly types = types;
  /**
   * Compares by identity, which works because the host hands this very array to the control. It
   * makes "Memo" the disabled entry.
   */
  readonly isMemo = (type: unknown) => type === types[3];
  readonly filter = vi.fn();
  type: unknown = 1;
  allowCustom = false;
}

describe('OxComboBox', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  beforeEach(async () => {
    ({ fixture, host, view } = await showControls(HostComponent, 'papers', [
      { typeId: 2, type: 'Letter', code: 'L' },
    ]));
  });

  afterEach(() => vi.useRealTimers());

  async function type(text: string, input = inputOf(host.free)): Promise<void> {
    input.value = text;
    // An `inputType` that begins with "insert" is what lets the control complete a text, as from
    // "let" to "Letter". Without it the typing would count as a deletion or the like, and nothing
    // would be added.
    input.dispatchEvent(new InputEvent('input', { inputType: 'insertText' }));
    await settle(fixture);
  }

  async function typeAndLeave(control: OxComboBox, text: string): Promise<void> {
    const input = inputOf(control);
    await type(text, input);
    input.dispatchEvent(new FocusEvent('blur'));
    await settle(fixture);
  }

  // Columns: what is typed, whether other texts are allowed, the value and the text afterwards.
  // "memo" keeps the former value although other texts are allowed, because it is the text of an
  // entry and so not unknown. The filter hears "let" as typed, before it is completed; for an
  // empty text it is called just once, as ending the search changes nothing.
  it.each([
    ['the entry of that text', 'letter ', false, 2, 'Letter'],
    ['what the text begins', 'let', false, 2, 'Letter'],
    ['its former value for an unknown text', 'Other', false, 1, 'Invoice'],
    ['an unknown text where that is allowed', 'Other', true, 'Other', 'Other'],
    ['its former value for an entry that is disabled', 'memo', true, 1, 'Invoice'],
    ['nothing for no text', '', false, undefined, ''],
  ])('takes %s', async (_case, typed, allowCustom, value, shown) => {
    host.allowCustom = allowCustom;
    await typeAndLeave(host.free, typed);
    expect([host.type, inputOf(host.free).value]).toEqual([value, shown]);
    // The screen is told to show its whole list again.
    expect(host.filter.mock.calls).toEqual(typed ? [[typed], ['']] : [['']]);
    expect(host.free.isOpen).toBe(false);
  });

  it('takes the entry that completes a word which was still being composed', async () => {
    const input = inputOf(host.free);
    const compose = (text: string) => {
      input.value = text;
      // While composing, the control leaves the input alone and only remembers the entry that
      // would complete it. Leaving with "let" therefore takes id 2.
      const inputType = 'insertCompositionText';
      input.dispatchEvent(new InputEvent('input', { inputType, isComposing: true }));
    };
    compose('let');
    expect(input.value).toBe('let');
    input.dispatchEvent(new FocusEvent('blur'));
    expect(host.free.value).toBe(2);
    compose('inv');
    // Nothing begins with "invest", so the entry remembered for "inv" is forgotten again and the
    // value stays 2.
    compose('invest');
    input.dispatchEvent(new FocusEvent('blur'));
    expect(host.free.value).toBe(2);
  });

  it('begins a new search with what is typed after a press, unless it takes texts of its own', async () => {
    const input = inputOf(host.free);
    const press = async () => {
      input.focus();
      // Sets a bare caret, so that a selection left by an earlier press can't pass for a new one.
      // The control selects its text in a timeout after the click, which is why the page must
      // settle before the selection is read.
      input.setSelectionRange(3, 3);
      input.click();
      await settle(fixture);
      return input.value.slice(input.selectionStart!, input.selectionEnd!);
    };
    expect(await press()).toBe('Invoice');
    // An unknown text that stays is there to be refused, and then to be corrected.
    host.free.model.keepsUnknownText = true;
    expect(await press()).toBe('Invoice');
    host.free.errorText = 'Not found';
    expect(await press()).toBe('');
    host.free.errorText = '';
    host.allowCustom = true;
    await settle(fixture);
    expect(await press()).toBe('');
  });

  it('can be cleared as long as it holds something', async () => {
    // Looked up anew for each use, as the button leaves the page once the text is empty.
    const clearButton = () =>
      fixture.nativeElement.querySelector('.mdi-close') as HTMLButtonElement | null;
    clearButton()!.click();
    await settle(fixture);
    expect(host.type).toBeUndefined();
    expect(clearButton()).toBeNull();
  });

  it('saves the entry that the arrows led to, whatever others are called', async () => {
    pressKey('ArrowDown', inputOf(host.free));
    // Leads to the second "Letter", the last entry that isn't disabled. On leaving, the entry
    // reached by the arrows goes before a search by text, which would give id 2.
    pressKey('PageDown', inputOf(host.free));
    inputOf(host.free).dispatchEvent(new FocusEvent('blur'));
    await settle(fixture);
    expect(host.type).toBe(3);
  });

  it('gives back the choice on Escape, but leaves a text that may stay one', async () => {
    const input = inputOf(host.free);
    const shown: string[] = [];
    const escapeAndLeave = async () => {
      pressKey('Escape', input);
      // Noted before the blur, to tell what Escape did from what leaving does.
      shown.push(input.value);
      input.dispatchEvent(new FocusEvent('blur'));
      await settle(fixture);
    };
    // The first key opens the list at "Invoice", the second moves on to "Letter".
    const reachLetter = () => ['ArrowDown', 'ArrowDown'].forEach((key) => pressKey(key, input));
    reachLetter();
    expect(input.value).toBe('Letter');
    await escapeAndLeave();
    await type('Memos');
    await escapeAndLeave();
    expect(host.type).toBe(1);

    host.allowCustom = true;
    await settle(fixture);
    await type('Memos');
    await escapeAndLeave();
    expect([host.type, ...shown]).toEqual(['Memos', 'Invoice', 'Invoice', 'Memos']);

    host.allowCustom = false;
    // Such a text stays for the screen to refuse, so Escape must spare it as it does with
    // `allowCustom`.
    host.free.model.keepsUnknownText = true;
    await settle(fixture);
    await type('Notes');
    await escapeAndLeave();
    expect(host.type).toBe('Notes');
  });

  it('can leave the choice to the list, and all texts to what is typed', async () => {
    const input = inputOf(host.free);
    host.free.model.choosesOnlyInList = true;
    host.allowCustom = true;
    await settle(fixture);
    pressKey('ArrowDown', input);
    pressKey('ArrowDown', input);
    input.dispatchEvent(new FocusEvent('blur'));
    await settle(fixture);
    // Here an entry reached by the arrows is dropped on leaving, as neither a press nor Enter
    // chose it.
    expect([host.type, input.value]).toEqual([1, 'Invoice']);
    await typeAndLeave(host.free, 'Letter');
    // The text itself, not id 2: typing never picks an entry in this mode.
    expect(host.type).toBe('Letter');
    pressKey('ArrowDown', input);
    pressKey('PageDown', input);
    pressKey('Enter', input);
    await settle(fixture);
    expect(host.type).toBe(3);
  });

  it('searches anew for what is typed on an entry, which an unknown text leaves there', async () => {
    const input = inputOf(host.free);
    const type = async (text: string) => {
      // Takes the place of what is selected, like typing.
      input.setRangeText(text);
      input.dispatchEvent(new InputEvent('input', { inputType: 'insertText' }));
      await settle(fixture);
      pressKey('Enter', input);
      await settle(fixture);
      return [host.type, input.value];
    };
    host.type = undefined;
    await settle(fixture);
    // The control selects its text only while it has the focus, and the typing below relies on
    // that selection.
    input.focus();
    pressKey('ArrowDown');
    await settle(fixture);
    pressKey('ArrowDown');
    expect(input.value).toBe('Invoice');
    // "Other" fits nothing, so Enter falls back on "Invoice", which the arrows had reached.
    // Further down the same text finds no reached entry and leaves the value at 2.
    expect(await type('Other')).toEqual([1, 'Invoice']);
    expect(await type('Let')).toEqual([2, 'Letter']);
    expect(await type('Other')).toEqual([2, 'Letter']);
    expect(await type('inv')).toEqual([1, 'Invoice']);
  });

  it('shows what the record calls an entry that the list lacks', async () => {
    // No entry has the id 77, so the shown text can come only from the record's text column.
    view.replaceRow(0, { typeId: 77, type: 'Old letter', code: 'L' });
    await settle(fixture);
    expect(inputOf(host.bound).value).toBe('Old letter');
    // Matches the shown entry despite the small letter, so id and spelling both stay.
    await typeAndLeave(host.bound, 'old letter');
    expect(view.curDataRow).toMatchObject({ typeId: 77, type: 'Old letter' });
  });

  it('keeps a text that its search finds nothing for while the column changes', async () => {
    const { code } = host;
    Object.assign(code.model, {
      allowCustom: true,
      filterable: true,
      oxOnFilterChange: ({ event }: { event: string }) => (code.model.data = event ? [] : ['L']),
    });
    await type('X', inputOf(code));
    // The column changes in the middle of typing; the input must not be overwritten by "I".
    view.set('code', 'I');
    await settle(fixture);
    expect(inputOf(code).value).toBe('X');
    await typeAndLeave(code, 'X');
    expect(view.get('code')).toBe('X');
  });

  it('writes the empty value of each column when it is emptied', async () => {
    await typeAndLeave(host.bound, '');
    await typeAndLeave(host.code, '');
    // The kind of the stored value decides: the number 2 gives way to 0, the strings to an empty
    // string.
    expect(view.curDataRow).toEqual({ typeId: 0, type: '', code: '' });
  });

  it('passes Escape on only when it closed nothing', async () => {
    const raised = vi.fn();
    const free = vi.fn();
    host.free.model['oxOnKeyDown'] = raised;
    // The panel around the field, which closes by what nobody else has used.
    fixture.nativeElement.addEventListener(
      'keydown',
      (event: Event) => event.defaultPrevented || free(),
    );
    const escape = () => pressKey('Escape', inputOf(host.free));
    host.free.comboBoxToggle(true);
    escape();
    // The popup is closed by now, but for 250 milliseconds Escape still counts as meant for it, so
    // neither listener may hear of this one.
    escape();
    expect(host.free.isOpen).toBe(false);
    expect([raised, free].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
    await settle(fixture);
    escape();
    expect([raised, free].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  });
});
