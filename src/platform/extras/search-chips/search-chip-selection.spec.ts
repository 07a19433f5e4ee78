/*
 * Runs the control in a host page with three instances on one data view: chips as texts, as
 * records and of several fields. Each test starts from two fresh rows, acts through the input or
 * the public methods, waits with settle, and then compares the row, the box and the collected
 * notices. The owner's check is a promise that the test settles itself, so typing, saving and
 * moving to another record can happen while it is open.
 */
import { ChangeDetectionStrategy, Component, QueryList, ViewChildren } from '@angular/core';
import type { ComponentFixture } from '@angular/core/testing';
import { OxChipSelectionMode } from '@platform/extras/chip-select/chip-selection-mode';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { OxSearchChipSelection } from './search-chip-selection';

/**
 * The toast provider of the host pushes into this very array, so it is emptied in place before
 * each test and not replaced.
 */
const toasts: string[] = [];

@Component({
  imports: [OxSearchChipSelection],
  changeDetection: ChangeDetectionStrategy.Eager,
  providers: [
    { provide: OX_TOAST_PORT, useValue: { show: ({ message }: any) => toasts.push(message) } },
  ],
  template: `
    <ox-search-chip-selection oxbinding="order.tags" errorMessage="Unknown" />
    <ox-search-chip-selection oxbinding="[order].[customers]" [mode]="dual" [data]="people" />
    <ox-search-chip-selection [multiFieldBindings]="fields" />
  `,
})
class HostComponent {
  @ViewChildren(OxSearchChipSelection) controls!: QueryList<OxSearchChipSelection>;
  readonly dual = OxChipSelectionMode.Dual;
  /**
   * Ids 1 and 2 share the name Smith, so only the id can tell these two apart.
   */
  readonly people = ['Smith', 'Smith', 'Lee'].map((chipDisplayText, index) => ({
    chipId: `${index + 1}`,
    chipDisplayText,
  }));
  /**
   * The notes lack displayValue: they are stored with a chip but left out when chips are copied.
   */
  readonly fields = [
    { oxBinding: 'order.ids', displayValue: true },
    { oxBinding: 'order.names', displayValue: true },
    { oxBinding: 'order.notes' },
  ];
}

describe('OxSearchChipSelection', () => {
  let fixture: ComponentFixture<HostComponent>;
  let view: OxDataView;
  let tags: OxSearchChipSelection;
  let customers: OxSearchChipSelection;
  let suppliers: OxSearchChipSelection;

  beforeEach(async () => {
    toasts.length = 0;
    // Id 9 has no record among the people, and the second chip of several fields has an empty
    // name.
    const shown = await showControls(HostComponent, 'order', [
      { tags: 'A~B', customers: '2~1~9', ids: '10~11', names: 'Smith~', notes: 'x~y' },
      { tags: 'C', customers: '', ids: '', names: '', notes: '' },
    ]);
    ({ fixture, view } = shown);
    // Follows the order of the controls in the template.
    [tags, customers, suppliers] = shown.host.controls;
  });

  afterEach(() => vi.useRealTimers());

  const inputOf = (control: OxSearchChipSelection) =>
    control.elementReference.nativeElement.querySelector('input')!;

  function type(control: OxSearchChipSelection, text: string): void {
    // Setting the value raises no event by itself, so the input event is sent by hand.
    inputOf(control).value = text;
    inputOf(control).dispatchEvent(new Event('input', { bubbles: true }));
  }

  /** Has the text checked, and answers what ends the check. */
  function check(control: OxSearchChipSelection, text: string) {
    // Stays open until the test calls resolve or reject, which the spread below hands out.
    const answer = Promise.withResolvers<unknown[]>();
    const onChipValidation = vi.fn(() => answer.promise);
    control.model.onChipValidation = onChipValidation;
    control.searchString = text;
    control.validateAndAddChips();
    return { ...answer, onChipValidation };
  }

  it('copies chips as lines for a spreadsheet', () => {
    // The unknown id 9 serves as its own text, and the chip without a name ends after 11, with no
    // tab left behind.
    expect([tags, customers, suppliers].map((control) => control.getDataForCopying())).toEqual([
      'tags\r\nA\r\nB',
      'ID\tcustomers\r\n2\tSmith\r\n1\tSmith\r\n9\t9\r\n',
      'ids\tnames\r\n10\tSmith\r\n11\r\n',
    ]);
  });

  it('adds what is accepted and names the rest, but leaves what was typed meanwhile', async () => {
    const { onChipValidation, resolve } = check(tags, 'B\r\nD\r\n\r\nx ');
    expect(onChipValidation).toHaveBeenCalledWith(['B', 'D', 'x']);
    await settle(fixture);
    expect(inputOf(tags).value).toBe('B D x ');
    // The checked text reads 'B D x ' in the box, so only this beginning is taken away and E
    // stays.
    type(tags, 'B D x E');
    resolve(['B', 'D']);
    await settle(fixture);
    // B was there already and is not added twice.
    expect(view.curDataRow).toMatchObject({ tags: 'A~B~D' });
    expect(toasts).toEqual(['Invalid values [x]']);
    expect(inputOf(tags).value).toBe('E');
  });

  it('keeps a refused text until it is corrected', async () => {
    check(tags, 'x').resolve([]);
    await settle(fixture);
    expect(inputOf(tags).value).toBe('x');
    expect(inputOf(tags).getAttribute('aria-invalid')).toBe('true');
    type(tags, '');
    expect(tags.invalidChipData).toBe(false);
    // A failed check, unlike a refusal, empties the box and names the entries in place of the
    // owner's message.
    check(tags, 'y').reject();
    await settle(fixture);
    expect([inputOf(tags).value, toasts]).toEqual(['', ['Unknown', 'Invalid values [y]']]);
  });

  it('adds chips to the record that they were checked for', async () => {
    const { resolve } = check(tags, 'D');
    const fields = check(suppliers, 'Lee\nKim');
    // As after each save.
    view.replaceRow(0, { ...view.data[0], tags: 'A~B~E' });
    await settle(fixture);
    expect(inputOf(tags).value).toBe('D');
    // Going to another record empties the box, while both checks are still open.
    view.row = 1;
    await settle(fixture);
    expect(inputOf(tags).value).toBe('');
    // The first row is replaced while the second is shown: D has to join the new content, after C.
    view.replaceRow(0, { ...view.data[0], tags: 'A~B~C' });
    resolve(['D']);
    // Chips may come as joined text or as lists. The last two are the same chip in both forms and
    // are added once.
    fields.resolve(['12`Lee`', ['13', 'Kim', 'z'], '13`Kim`z']);
    await settle(fixture);
    expect(view.data).toMatchObject([
      { tags: 'A~B~C~D', ids: '10~11~12~13', names: 'Smith~~Lee~Kim', notes: 'x~y~~z' },
      { tags: 'C', ids: '', names: '', notes: '' },
    ]);
    expect([tags.chips, suppliers.chips]).toEqual([['C'], []]);
  });

  it('removes the right one of two people with one name', async () => {
    const { nativeElement } = customers.elementReference;
    // The second chip is id 1; a removal by name would hit id 2, which comes first.
    nativeElement.querySelectorAll<HTMLElement>('.ox-chip-remove')[1].click();
    await settle(fixture);
    expect(view.curDataRow).toMatchObject({ customers: '2~9' });
    expect(nativeElement.querySelectorAll('.ox-chip')).toHaveLength(2);
  });

  it('takes a refused clipboard for no wrong entry', async () => {
    // The clipboard is read on subscribing, so the stub must be in place before that.
    vi.stubGlobal('navigator', { clipboard: { readText: () => Promise.reject(new Error()) } });
    tags.pasteNew().subscribe();
    await settle(fixture);
    vi.unstubAllGlobals();
    expect([toasts.at(-1), tags.errorMessage]).toEqual(
      Array(2).fill(tags['strings'].clipboardAccessError),
    );
    // The next check brings the owner's message back, so its refusal doesn't speak of the
    // clipboard.
    check(tags, 'x').resolve([]);
    await settle(fixture);
    expect(toasts.at(-1)).toBe('Unknown');
  });
});
