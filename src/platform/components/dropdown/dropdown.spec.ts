/*
 * Drives the dropdown through a host page and checks what reaches the form, the listeners and the
 * bound record. Before each test `showControls` supplies the fixture, the host and a view of
 * `orders` with one record. The helpers then act on rendered elements, by key or by click, and
 * `settle` has to follow a change before its effects are read. The later tests hold back a list,
 * an answer or an earlier action with a `Subject`, so that a choice is still pending while the
 * record or the list changes.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { Subject } from 'rxjs';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { pressKey } from '../../../testing/keys-and-inputs';
import { OxDropdown } from './dropdown';

/**
 * The order matters: `slice(0, 2)` below leaves out exactly Closed, and `states[2]` is compared by
 * identity.
 */
const states = [
  { Id: 1, Name: 'Open' },
  { Id: 2, Name: 'Waiting' },
  { Id: 3, Name: 'Closed' },
];

/**
 * Only the second dropdown turns `valuePrimitive` off, so it yields whole entries where the others
 * yield the `Id` or the string. The one behind `hasForm` is bound to the same column as `#bound`
 * and also to a form value, so two controls can compete for one record.
 */
@Component({
  imports: [FormsModule, OxDropdown],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-dropdown #plain [data]="sorts" [(ngModel)]="sort" (oxOnSelectionChange)="log($event)" />
    <ox-dropdown #whole textField="Name" valueField="Id" [valuePrimitive]="false" [data]="states" />
    <ox-dropdown
      #bound
      oxbinding="orders.statusId"
      oxBindingTextColumn="description"
      textField="Name"
      valueField="Id"
      [data]="boundStates"
    />
    @if (hasForm) {
      <ox-dropdown
        oxbinding="orders.statusId"
        oxBindingTextColumn="description"
        textField="Name"
        valueField="Id"
        [data]="boundStates"
        [(ngModel)]="status"
      />
    }
  `,
})
class HostComponent {
  @ViewChild('plain') plain!: OxDropdown;
  @ViewChild('whole') whole!: OxDropdown;
  @ViewChild('bound') bound!: OxDropdown;
  /**
   * Two entries begin with N and two with Date, so a typed word has to grow before it tells them
   * apart.
   */
  readonly sorts = ['Name', 'Date', 'Date of issue', 'Number'];
  readonly states = states;
  readonly log = vi.fn();
  sort?: string;
  /**
   * Stays undefined until a test sets it, which lets the record arrive before its list.
   */
  boundStates?: typeof states;
  hasForm = false;
  status?: unknown;
}

describe('OxDropdown', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  beforeEach(async () => {
    ({ fixture, host, view } = await showControls(HostComponent, 'orders', [
      { statusId: 2, description: 'Waiting' },
    ]));
  });

  // Without this a mocked clock would carry over into the next test.
  afterEach(() => vi.useRealTimers());

  function fieldOf(control: OxDropdown): HTMLElement {
    return control.elementReference.nativeElement.querySelector('[role=combobox]')!;
  }

  // Draws after each key, because the next one may need the list that the last one opened. The
  // keys go to the field itself, not to a filter input.
  function press(control: OxDropdown, ...keys: string[]): void {
    for (const key of keys) {
      pressKey(key, fieldOf(control));
      fixture.detectChanges();
    }
  }

  // Looks for options in the whole document, so no other open list may hold the same text. The
  // text must match exactly once trimmed; without a match the click throws and the test fails.
  async function choose(control: OxDropdown, text: string): Promise<void> {
    control.dropDownToggle(true);
    fixture.detectChanges();
    const options = [...document.querySelectorAll<HTMLElement>('[role=option]')];
    options.find((option) => option.textContent.trim() === text)!.click();
    await settle(fixture);
  }

  it('gives the chosen entry to its form and its listeners', async () => {
    await choose(host.plain, 'Date');
    expect([host.sort, fieldOf(host.plain).textContent.trim()]).toEqual(['Date', 'Date']);
    expect(host.log).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ event: 'Date' }));
    await choose(host.whole, 'Closed');
    // `toBe` asks for the very object from the list, not an equal copy.
    expect(host.whole.value).toBe(states[2]);
  });

  it('is used by keys, with the list closed and open', () => {
    press(host.plain, 'n');
    expect(host.sort).toBe('Name');
    // Follows within the pause, so the word is now "nu". With two letters the search starts at the
    // current entry, index 0, instead of after it, and arrives at Number, index 3.
    press(host.plain, 'u');
    expect(host.sort).toBe('Number');
    // Longer than the default delay of 1000, so "d" begins a new word instead of making "nud".
    vi.advanceTimersByTime(1500);
    press(host.plain, 'd');
    expect(host.sort).toBe('Date');
    // "date" still fits the current entry, so the choice stays. The space belongs to the
    // unfinished word, which makes it "date " and leads to Date of issue instead of opening the
    // list.
    press(host.plain, 'a', 't', 'e', ' ');
    expect([host.plain.isOpen, host.sort]).toEqual([false, 'Date of issue']);
    // With the word finished, the space presses the field and opens the list. End then only moves
    // the active entry; the value changes on Enter.
    vi.advanceTimersByTime(1500);
    press(host.plain, ' ', 'End');
    expect([host.plain.isOpen, host.sort]).toEqual([true, 'Date of issue']);
    press(host.plain, 'Enter');
    expect([host.plain.isOpen, host.sort]).toEqual([false, 'Number']);
  });

  it('takes the first match of a filter on Enter, and no choice above it', async () => {
    const { plain, sorts } = host;
    Object.assign(plain.model, {
      filterable: true,
      defaultItem: '',
      oxOnFilterChange: ({ event }: { event: string }) =>
        (plain.model.data = sorts.filter((sort) => sort.includes(event))),
    });
    // The first letter is pressed on the field, which opens the list and moves the focus to the
    // filter. A dispatched key types nothing, so the text is set by hand and announced with an
    // `input` event. The remaining keys are sent to the filter.
    const filterAndPress = async (text: string, ...keys: string[]) => {
      // The browser types a letter where the focus is after the key.
      press(plain, text[0]);
      const filter = document.querySelector<HTMLInputElement>('input[type=search]')!;
      expect(document.activeElement).toBe(filter);
      filter.value = text;
      filter.dispatchEvent(new InputEvent('input'));
      await settle(fixture);
      keys.forEach((key) => pressKey(key, filter));
      await settle(fixture);
      return host.sort;
    };
    expect(await filterAndPress('issue', 'Enter')).toBe('Date of issue');
    expect(await filterAndPress('Date', 'Enter')).toBe('Date');
    // With no match Enter changes nothing and leaves the list open, while Tab below closes it and
    // also keeps the value.
    expect(await filterAndPress('nothing', 'Enter')).toBe('Date');
    expect(plain.isOpen).toBe(true);
    expect(await filterAndPress('nothing', 'Tab')).toBe('Date');
    expect(plain.isOpen).toBe(false);
    // The filter starts on its first match, below the default item; ArrowUp moves there and Enter
    // takes it.
    expect(await filterAndPress('Date', 'ArrowUp', 'Enter')).toBe('');
  });

  it('takes the column value once its list is there', async () => {
    expect(host.bound.value).toBeUndefined();
    expect(view.get('statusId')).toBe(2);
    host.boundStates = states;
    await settle(fixture);
    expect([host.bound.value, fieldOf(host.bound).textContent.trim()]).toEqual([2, 'Waiting']);
    // Taking the value over from the record must not count as an edit.
    expect(view.isDirty).toBe(false);
  });

  it.each([9, null, undefined])(
    'leaves a record alone whose value %s the late list lacks',
    async (statusId) => {
      view.load([{ statusId, description: 'Archived' }]);
      // Set before the form's dropdown exists, so that it starts with the same value as the
      // record.
      host.status = statusId;
      host.hasForm = true;
      await settle(fixture);
      host.boundStates = states;
      await settle(fixture);
      expect(view.curDataRow).toEqual({ statusId, description: 'Archived' });
      expect([host.bound.value, view.isDirty]).toEqual([statusId, false]);
    },
  );

  it('writes text and value, and takes both back when the value is refused', async () => {
    host.boundStates = states;
    await settle(fixture);
    const written: unknown[] = [];
    const answer = new Subject<boolean>();
    // The text is accepted at once, but the value waits for `answer`. That is why the description
    // already reads Closed before the refusal.
    view.table.onColumnChanging((change) => {
      written.push(change.column);
      return change.column === 'statusId' ? answer : true;
    });
    await choose(host.bound, 'Closed');
    expect([written, view.get('description')]).toEqual([['description', 'statusId'], 'Closed']);
    answer.next(false);
    await settle(fixture);
    expect(view.row).toBe(0);
    expect([view.get('statusId'), view.get('description')]).toEqual([2, 'Waiting']);
    expect(fieldOf(host.bound).textContent.trim()).toBe('Waiting');
  });

  it('takes the text of a refused value back in its own record, whatever was chosen since', async () => {
    host.boundStates = states;
    view.addRow({ statusId: 1, description: 'Open' });
    await settle(fixture);
    const earlier = new Subject<boolean>();
    const dataModel = TestBed.inject(OxDataViewModelService);
    // This action stays unanswered, so the choices made below wait behind it until `earlier`
    // emits.
    dataModel.runUIChangeEvent({ eventType: 'earlier action' }, () => earlier);
    // Refuses `statusId` in every row but 1; texts are accepted everywhere.
    view.table.onColumnChanging(({ column, row }) => column !== 'statusId' || row === 1);
    await choose(host.bound, 'Closed');
    view.row = 1;
    await settle(fixture);
    await choose(host.bound, 'Waiting');
    earlier.next(true);
    await settle(fixture);
    expect(view.data).toEqual([
      { statusId: 2, description: 'Waiting' },
      { statusId: 1, description: 'Open' },
    ]);
  });

  it('writes the text of an entry that its list lacks once the search for it has ended', async () => {
    host.boundStates = states;
    await settle(fixture);
    // Closing the list cuts it to two entries, so Closed is gone from it by the time the waiting
    // choice is written.
    host.bound.model.oxOnClose = () => (host.bound.model.data = states.slice(0, 2));
    const earlier = new Subject<boolean>();
    const dataModel = TestBed.inject(OxDataViewModelService);
    dataModel.runUIChangeEvent({ eventType: 'earlier action' }, () => earlier);
    await choose(host.bound, 'Closed');
    expect(fieldOf(host.bound).textContent.trim()).toBe('Closed');
    earlier.next(true);
    await settle(fixture);
    expect(view.curDataRow).toEqual({ statusId: 3, description: 'Closed' });
    expect(fieldOf(host.bound).textContent.trim()).toBe('Closed');
  });

  it('writes both into the record that was shown, also when another one is by then', async () => {
    host.boundStates = states;
    view.addRow({ statusId: 1, description: 'Open' });
    await settle(fixture);
    const earlier = new Subject<boolean>();
    const dataModel = TestBed.inject(OxDataViewModelService);
    dataModel.runUIChangeEvent({ eventType: 'earlier action' }, () => earlier);
    await choose(host.bound, 'Closed');
    // Moves on while the choice for row 0 is still waiting. The write must reach row 0 all the
    // same, and the field must show row 1.
    view.row = 1;
    await settle(fixture);
    earlier.next(true);
    await settle(fixture);
    expect(view.data).toEqual([
      { statusId: 3, description: 'Closed' },
      { statusId: 1, description: 'Open' },
    ]);
    expect(fieldOf(host.bound).textContent.trim()).toBe('Open');
  });
});
