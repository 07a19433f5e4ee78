/*
 * Drives the multi-select as a user would: chips are removed by clicks and added by typing and
 * keys, and the outcome is read from the drawn chips, the host's `recipients` or the view's `to`
 * column. A new host with two records is set up before each test. Drawing and the report about
 * further chips come after the action itself, so the helpers wait for `settle` before chips are
 * read.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { Subject } from 'rxjs';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { inputOf, pressKey } from '../../../testing/keys-and-inputs';
import { OxMultiSelect } from './multi-select';
import { OxMultiSelectTagTemplate } from './tag-template';

/**
 * The free control gives its values to `recipients` and may take texts of its own; the bound one
 * reads and writes the column `to` as one text, parted by the default tilde.
 */
@Component({
  imports: [FormsModule, OxMultiSelect],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-multi-select
      #free
      [data]="people"
      [allowCustom]="allowCustom"
      [onItemDisable]="isAway"
      [autoClose]="true"
      [maxChipsDisplayCount]="maximum"
      [(ngModel)]="recipients"
      (oxOnMaxChips)="hasMore = $event.event"
    />
    <ox-multi-select #bound oxbinding="mail.to" [data]="types" textField="Name" valueField="Id" />
  `,
})
class HostComponent {
  @ViewChild('free') free!: OxMultiSelect;
  @ViewChild('bound') bound!: OxMultiSelect;
  readonly people = ['Ann Lee', 'Annabel', 'Bob', 'Carl'];
  readonly isAway = (person: unknown) => person === 'Carl';
  readonly types = [
    { Id: 'A', Name: 'Invoice' },
    { Id: 'B', Name: 'Letter' },
  ];
  allowCustom = true;
  maximum?: number;
  /**
   * Stays undefined until `maximum` is set, since the control sends no report without a limit.
   */
  hasMore?: boolean;
  recipients?: string[];
}

/**
 * The different marks show which template drew what: `!` the entries, by the model, and `?` the
 * chips, by the content.
 */
@Component({
  imports: [OxMultiSelect, OxMultiSelectTagTemplate],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ng-template #item let-entry>{{ entry }}!</ng-template>
    <ox-multi-select [model]="{ data: ['Ann'], value: ['Ann'], itemTemplate: item }">
      <ng-template oxMultiSelectTagTemplate let-text="text">{{ text }}?</ng-template>
    </ox-multi-select>
  `,
})
class TemplatesComponent {
  @ViewChild(OxMultiSelect) control!: OxMultiSelect;
}

describe('OxMultiSelect', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  beforeEach(async () => {
    ({ fixture, host, view } = await showControls(HostComponent, 'mail', [
      { to: 'A~B~C' },
      { to: 'B' },
    ]));
  });

  afterEach(() => vi.useRealTimers());

  const chipsOf = (control: OxMultiSelect) =>
    [...control.elementReference.nativeElement.querySelectorAll('.ox-chip')].map((chip) =>
      chip.textContent!.trim(),
    );

  // The index counts the chips drawn at that moment, so removing at 0 twice takes the first two.
  async function remove(control: OxMultiSelect, index: number): Promise<void> {
    const { nativeElement } = control.elementReference;
    nativeElement.querySelectorAll<HTMLElement>('.ox-chip-remove')[index].click();
    await settle(fixture);
  }

  // Replaces the whole text at once, then waits, so that the list can open before the arrows look
  // for entries in it.
  async function type(text: string, ...keys: string[]): Promise<void> {
    const input = inputOf(host.free);
    input.value = text;
    input.dispatchEvent(new Event('input'));
    await settle(fixture);
    keys.forEach((key) => pressKey(key, input));
    await settle(fixture);
  }

  // Each part becomes a chip: A finds its entry, the empty part stays as an empty chip, and C,
  // without entry, shows itself. Showing must not write, so null stays null.
  it.each([
    ['A~~C', ['Invoice', '', 'C']],
    ['', []],
    [null, []],
  ])('shows the column text "%s" as chips', async (text, chips) => {
    view.load([{ to: text }]);
    await settle(fixture);
    expect(chipsOf(host.bound)).toEqual(chips);
    expect(view.get('to')).toBe(text);
  });

  it('writes what is left, down to the empty text', async () => {
    await remove(host.bound, 1);
    expect(view.get('to')).toBe('A~C');
    await remove(host.bound, 0);
    await remove(host.bound, 0);
    expect(view.get('to')).toBe('');
  });

  // The chips show the new value while the answer is still awaited. Refusal brings Invoice back;
  // in the second round the view moves to row 1 first, yet the first record gets `B~C`.
  it('writes into the record that was edited, and shows a refused value again', async () => {
    const answer = new Subject<boolean>();
    view.table.onColumnChanging(() => answer);
    await remove(host.bound, 0);
    expect(chipsOf(host.bound)).toEqual(['Letter', 'C']);
    answer.next(false);
    await settle(fixture);
    expect(chipsOf(host.bound)).toEqual(['Invoice', 'Letter', 'C']);

    await remove(host.bound, 0);
    view.row = 1;
    await settle(fixture);
    answer.next(true);
    await settle(fixture);
    expect(view.data.map((row) => row['to'])).toEqual(['B~C', 'B']);
  });

  // Typing leaves no entry active, so Enter needs a full match or takes the trimmed text itself.
  // With `anna`, ArrowDown goes straight to Annabel, the first entry that begins so.
  it.each([
    ['never what the text only begins', 'ann', ['Enter'], ['ann']],
    ['the entry of exactly that text', 'annabel', ['Enter'], ['Annabel']],
    ['the entry that the arrows reached', 'anna', ['ArrowDown', 'Enter'], ['Annabel']],
    ['an address of its own', ' eve@example.com ', ['Enter'], ['eve@example.com']],
  ])('takes on Enter %s', async (_case, text, keys, recipients) => {
    await type(text, ...keys);
    expect([host.recipients, inputOf(host.free).value]).toEqual([recipients, '']);
  });

  // Carl is refused even with `allowCustom`: a text that the list knows is no text of its own.
  it.each([
    ['an unknown text where it may be no value', 'ann', false],
    ['the text of a disabled entry', 'carl', true],
  ])('keeps %s in the box', async (_case, text, allowCustom) => {
    host.allowCustom = allowCustom;
    await settle(fixture);
    await type(text, 'Enter');
    expect([host.recipients, inputOf(host.free).value]).toEqual([undefined, text]);
  });

  it('adds the text that is left when the list closes only in the app of an iPhone', async () => {
    await type('eve');
    host.free.onLeaveFocus();
    expect(host.recipients).toBeUndefined();
    // Replaced on the prototype, the getter also answers for the service that the control already
    // holds.
    vi.spyOn(OxFeatureDetectionService.prototype, 'isHybridAppIos', 'get').mockReturnValue(true);
    await type('eve');
    host.free.onLeaveFocus();
    expect(host.recipients).toEqual(['eve']);
  });

  // The limit cuts only what is drawn: D joins the values unseen. Two removals then leave C and D,
  // and as 2 is not more than 2, `hasMore` turns false.
  it('shows the first chips, and tells whether there are more', async () => {
    host.maximum = 2;
    host.recipients = ['A', 'B', 'C'];
    await settle(fixture);
    expect([chipsOf(host.free), host.hasMore]).toEqual([['A', 'B'], true]);
    await type('D', 'Enter');
    expect([chipsOf(host.free), host.recipients]).toEqual([
      ['A', 'B'],
      ['A', 'B', 'C', 'D'],
    ]);
    await remove(host.free, 0);
    await remove(host.free, 0);
    expect([chipsOf(host.free), host.hasMore]).toEqual([['C', 'D'], false]);
  });

  // The popup is searched for in the whole document, not within the control's element.
  it('draws chips and entries by the templates of its owner', async () => {
    const page = TestBed.createComponent(TemplatesComponent);
    await settle(page);
    const { control } = page.componentInstance;
    pressKey('ArrowDown', inputOf(control));
    await settle(page);
    const option = document.querySelector('.ox-multi-select-popup [role=option]')!;
    expect([...chipsOf(control), option.textContent!.trim()]).toEqual(['Ann?', 'Ann!']);
  });
});
