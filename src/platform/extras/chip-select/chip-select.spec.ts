/*
 * Tests that chips and the columns of a record stay in step, with three controls on one page.
 * `columns` keeps ids and names in two columns, `pairs` keeps both in one, and `plain` has a
 * column of simple texts. The tests act through the remove icons, the control's methods or the
 * view, let the page settle, and compare the chips shown or the data with what they expect.
 * Subjects hold back answers, so that a test decides what happens between a removal and its write.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { OxChipSelect } from './chip-select';

@Component({
  imports: [OxChipSelect],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-chip-select #columns [multiFieldBindings]="fields" />
    <ox-chip-select #pairs [multiFieldBindings]="pairFields" />
    <ox-chip-select #plain oxbinding="customer.tags" />
  `,
})
class HostComponent {
  @ViewChild('columns') columns!: OxChipSelect;
  @ViewChild('pairs') pairs!: OxChipSelect;
  @ViewChild('plain') plain!: OxChipSelect;
  readonly fields = [
    { oxBinding: 'customer.id', displayValue: true },
    { oxBinding: 'customer.name' },
  ];
  /**
   * Both fields name the same column. `displayValue: false` keeps the id out of the chip's text,
   * so 10`Smith shows as Smith.
   */
  readonly pairFields = [
    { oxBinding: 'customer.pair', displayValue: false },
    { oxBinding: 'customer.pair' },
  ];
}

describe('OxChipSelect', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;
  const first = { id: '10~11', name: 'Smith~Jones', pair: '10`Smith~11`Jones', tags: 'a~b' };
  const second = { id: '12', name: 'Lee', pair: '', tags: '' };

  beforeEach(async () => {
    // Copies, as the tests edit the records and compare the outcome with `first` and `second`.
    ({ fixture, host, view } = await showControls(HostComponent, 'customer', [
      { ...first },
      { ...second },
    ]));
  });

  afterEach(() => vi.useRealTimers());

  const chipsOf = (control: OxChipSelect) =>
    [...control.elementReference.nativeElement.querySelectorAll('.dataItem')].map(
      (chip) => chip.textContent,
    );

  async function remove(control: OxChipSelect, index: number): Promise<void> {
    const { nativeElement } = control.elementReference;
    nativeElement.querySelectorAll<HTMLElement>('.ox-chip-remove')[index].click();
    await settle(fixture);
  }

  // The ids decide how many chips there are: a missing name stays blank, and names without ids
  // show nothing. Reading must leave the record as it was.
  it.each([
    ['10~11', 'Smith~Jones', ['10 Smith', '11 Jones']],
    ['10~11~12', 'Smith', ['10 Smith', '11 ', '12 ']],
    ['', 'Smith~Jones', []],
  ])('reads the ids "%s" and the names "%s"', async (id, name, chips) => {
    view.load([{ id, name }]);
    await settle(fixture);
    expect(chipsOf(host.columns)).toEqual(chips);
    expect(view.curDataRow).toEqual({ id, name });
  });

  it('removes, adds and clears the fields together', async () => {
    expect([chipsOf(host.pairs), chipsOf(host.plain)]).toEqual([
      ['Smith', 'Jones'],
      ['a', 'b'],
    ]);
    for (const control of [host.columns, host.pairs, host.plain]) {
      await remove(control, 0);
    }
    expect(view.curDataRow).toEqual({ id: '11', name: 'Jones', pair: '11`Jones', tags: 'b' });

    host.columns.addChip('12`Lee');
    // The same chip with its fields in another order. It is there already, so 12 must occur only
    // once below.
    host.columns.addChip(['Lee', '12']);
    host.pairs.removeChip(['Jones', '11']);
    host.plain.clearChips();
    await settle(fixture);
    expect(view.curDataRow).toEqual({ id: '11~12', name: 'Jones~Lee', pair: '', tags: '' });
    host.columns.clearChips();
    await settle(fixture);
    expect(view.curDataRow).toMatchObject({ id: '', name: '' });
  });

  it('writes into the record that was edited, all fields or none', async () => {
    const answer = new Subject<boolean>();
    // The id is accepted at once, while the name waits for `answer`. The chip leaves the screen
    // before that.
    view.table.onColumnChanging(({ column }) => (column === 'name' ? answer : true));
    await remove(host.columns, 0);
    expect(chipsOf(host.columns)).toEqual(['11 Jones']);
    answer.next(false);
    await settle(fixture);
    // The refused name takes the id with it: neither column has changed, and the chip is back.
    expect(view.data).toEqual([first, second]);
    expect(chipsOf(host.columns)).toEqual(['10 Smith', '11 Jones']);

    await remove(host.columns, 0);
    // The user moves on while the name is being checked. The write must still reach the first
    // record, and the chips shown must be those of the second.
    view.row = 1;
    await settle(fixture);
    answer.next(true);
    await settle(fixture);
    expect(view.data).toEqual([{ ...first, id: '11', name: 'Jones' }, second]);
    expect(chipsOf(host.columns)).toEqual(['12 Lee']);
  });

  it('keeps to its record, also when that is replaced or deleted before its turn', async () => {
    const earlier = new Subject<boolean>();
    const dataModel = TestBed.inject(OxDataViewModelService);
    // Goes first and stays open, so that both removals below wait for their turn.
    dataModel.runUIChangeEvent({ eventType: 'earlier action' }, () => earlier);
    await remove(host.columns, 0);
    // The waiting write has to find the new row in place of the old one, and leave its `tags` at
    // "c".
    view.replaceRow(0, { ...first, tags: 'c' });
    view.row = 1;
    await settle(fixture);
    await remove(host.columns, 0);
    // The second removal has lost its record by the time it may run, so it writes nothing.
    view.deleteRow(1);
    earlier.next(true);
    await settle(fixture);
    expect(view.data).toEqual([{ ...first, id: '11', name: 'Jones', tags: 'c' }]);
  });

  it('keeps the fields together when a record is replaced or left while they are checked', async () => {
    const answer = new Subject<boolean>();
    view.table.onColumnChanging(({ column }) => (column === 'name' ? answer : true));
    await remove(host.columns, 0);
    view.row = 1;
    await settle(fixture);
    view.row = 0;
    await settle(fixture);
    // The columns aren't written yet; the chips come from the pending write, which `chipsOf` looks
    // for before it reads the columns.
    expect(chipsOf(host.columns)).toEqual(['11 Jones']);
    // Now the row is replaced in the middle of the check, not before it. Id and name must both
    // land in the new row.
    view.replaceRow(0, { ...first, tags: 'c' });
    answer.next(true);
    await settle(fixture);
    expect(view.data).toEqual([{ ...first, id: '11', name: 'Jones', tags: 'c' }, second]);
    expect(chipsOf(host.columns)).toEqual(['11 Jones']);
  });
});
