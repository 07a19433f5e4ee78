/*
 * Drives two address formats on one page: one bound to the `address` column of three records, one
 * fed by a plain `value`. The page is built anew before each test, and `settle` lets a change
 * through before the results are compared. Lists are compared as short texts: `linesOf` gives one
 * string for each line, `freeOf` the ids that stand in no line. The last group changes the data
 * between the start of a drag and its drop.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import type { ComponentFixture } from '@angular/core/testing';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { OxAddressFormat } from './address-format';

const { readOnlyAction, rule } = OxRowRuleFactory;
/**
 * Makes new parts on each call, because a control moves them out of the very list it was given.
 */
const partsOf = (ids: string) => ids.split(' ').map((id) => ({ id, text: id }));

@Component({
  imports: [OxAddressFormat],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-address-format oxbinding="company.address" [availableActions]="parts" />
    <ox-address-format #free [value]="value" [availableActions]="freeParts" />
  `,
})
class HostComponent {
  @ViewChild(OxAddressFormat) bound!: OxAddressFormat;
  @ViewChild('free') free!: OxAddressFormat;
  parts = partsOf('street city zip country');
  readonly freeParts = partsOf('A B C');
  value: string | string[] = '';
}

describe('OxAddressFormat', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  beforeEach(async () => {
    // `~` parts the lines and a backquote the ids, so the first address has three lines: `street`,
    // `city zip` and an empty one.
    ({ fixture, host, view } = await showControls(HostComponent, 'company', [
      { address: 'street~city`zip~' },
      { address: '' },
      { address: 'country' },
    ]));
  });

  afterEach(() => vi.useRealTimers());

  const linesOf = ({ horizontalList }: OxAddressFormat) =>
    horizontalList!.map(({ items }) => items.map(({ id }) => id).join(' '));
  const freeOf = ({ availableActions }: OxAddressFormat) =>
    availableActions!.map(({ id }) => id).join(' ');

  // An unknown id such as `X` finds no part, so the drop writes `C` alone. A list as value names
  // one line with each entry, and comes back as the text `B~A`.
  it.each([
    ['A~C`B~', ['A', 'C B', ''], ''],
    ['A~~C', ['A', '', 'C'], 'B'],
    ['C`X', ['C'], 'A B'],
    [['B', 'A'], ['B', 'A'], 'C'],
    ['', [], 'A B C'],
  ])('reads the lines of "%s" and writes them again', async (value, lines, left) => {
    host.value = value;
    await settle(fixture);
    expect([linesOf(host.free), freeOf(host.free)]).toEqual([lines, left]);
    host.free.drop();
    expect(host.free.value).toBe([value].flat().join('~').replace('`X', ''));
  });

  it('adds and deletes lines', async () => {
    const { free } = host;
    // With an empty value the line appears but the text stays empty. With `A~B`, two segments and
    // three lines leave one to fill, which adds one `~`.
    free.newLine();
    expect([free.value, linesOf(free)]).toEqual(['', ['']]);
    host.value = 'A~B';
    await settle(fixture);
    free.newLine();
    expect(free.value).toBe('A~B~');
    free.deleteLine(free.horizontalList![0]);
    await settle(fixture);
    expect([free.value, linesOf(free), freeOf(free)]).toEqual(['B~', ['B', ''], 'C A']);
  });

  it('shows the address of each record and writes none of its own accord', async () => {
    const { bound } = host;
    const write = vi.fn(() => true);
    view.table.onColumnChanging(write);
    expect([linesOf(bound), freeOf(bound)]).toEqual([['street', 'city zip', ''], 'country']);
    view.row = 1;
    await settle(fixture);
    expect(linesOf(bound)).toEqual(['', '', '']);
    view.row = 2;
    await settle(fixture);
    expect(linesOf(bound)).toEqual(['country', '', '']);
    expect(write).not.toHaveBeenCalled();

    // Emptied lines give their parts back at the end of the list. Once `country` is placed,
    // `street city zip` remain, and `pop` takes `zip`.
    bound.horizontalList![1].items.push(bound.availableActions!.pop()!);
    bound.drop();
    await settle(fixture);
    expect(view.data.map(({ address }) => address)).toEqual([
      'street~city`zip~',
      '',
      'country~zip~',
    ]);
  });

  it('places parts that arrive after the value', async () => {
    host.bound.horizontalList = [];
    // The value decides the order: `zip` comes first in this list, yet the second line becomes
    // `city zip`.
    host.parts = partsOf('zip city street');
    await settle(fixture);
    expect(linesOf(host.bound)).toEqual(['street', 'city zip', '']);
  });

  /** Drags a part over a list, and answers what drops it there. */
  function drag(id: string, listIndex: number): () => Promise<void> {
    const { nativeElement } = host.bound.elementReference;
    const lists = nativeElement.querySelectorAll('.ox-list-area');
    // Here every list stands in the corner of the page.
    document.elementFromPoint = () => lists[listIndex];
    const point = (type: string, element: Node, clientX = 0) =>
      element.dispatchEvent(
        new MouseEvent(type, { bubbles: true, detail: 1, buttons: 1, clientX }),
      );
    point('mousedown', nativeElement.querySelector(`#OxSelection-${id}`)!, 20);
    point('mousemove', document, 10);
    point('mousemove', document);
    // The button stays down until this is called, so a test can change the data before the drop.
    return async () => {
      point('mouseup', document);
      await settle(fixture);
    };
  }

  it.each<[string, () => void, string[], string[]]>([
    ['left', () => (view.row = 2), ['street~city`zip~country', '', 'country'], ['country', '', '']],
    [
      'replaced',
      () => view.replaceRow(0, { address: 'street~city`zip~', name: 'Smith' }),
      ['street~city`zip~country', '', 'country'],
      ['street', 'city zip', 'country'],
    ],
    ['deleted', () => view.deleteRow(0), ['', 'country'], ['', '', '']],
    [
      'locked',
      () => view.rules.set(rule("address <> ''", [readOnlyAction(['address'])])),
      ['street~city`zip~', '', 'country'],
      ['street', 'city zip', ''],
    ],
  ])(
    'stores a part in its own record when that is %s during the drag',
    async (_event, change, addresses, lines) => {
      const drop = drag('country', 3);
      change();
      // Here the control hears of the change in mid-drag and leaves its lists alone. The drop then
      // writes to the record it showed before, unless that is deleted or locked, and shows the
      // current one.
      await settle(fixture);
      await drop();
      expect(view.data.map(({ address }) => address)).toEqual(addresses);
      expect(linesOf(host.bound)).toEqual(lines);
    },
  );
});
