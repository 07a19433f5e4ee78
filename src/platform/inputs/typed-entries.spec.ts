/*
 * Plays random runs of user actions and outside changes on a page of bound fields, and compares
 * the result with a simple model of what should be stored. Every action that enters something
 * notes it as an `Entry`; the column handler plays the one who accepts or refuses, at once or
 * later, and keeps `accepted` and the fates of entries up to date. In the end each column must
 * hold its last entry without a fate, or else the last accepted value, and the boxes must show the
 * current record. All chance comes from the seed, so a failing run can be repeated.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { map, timer } from 'rxjs';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxMultiSelect } from '@platform/components/multi-select/multi-select';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { showControls } from '../../testing/control-page';
import { OxComboBox } from './combo-box/combo-box';
import { OxDatePicker } from './date-picker/date-picker';
import { OxNumericBox } from './numeric-box/numeric-box';
import { OxTextArea } from './text-area/text-area';

/** Each seed is a run of its own. To repeat one alone, name it here: `[17]`. */
const seeds = Array.from({ length: 300 }, (_, index) => index + 1);

const kinds = ['Invoice', 'Letter', 'Memo'].map((name, index) => ({ id: index + 1, name }));

@Component({
  imports: [
    OxComboBox,
    OxDatePicker,
    OxDropdown,
    OxMultiSelect,
    OxNumericBox,
    OxTextArea,
    OxTextBox,
  ],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <button>Elsewhere</button>
    <ox-text-box class="name" oxbinding="papers.name" />
    <ox-text-area class="note" oxbinding="papers.note" />
    <ox-numeric-box class="amount" oxbinding="papers.amount" />
    <ox-date-picker class="day" oxbinding="papers.day" />
    <ox-date-picker class="due" oxbinding="papers.due" />
    <ox-combo-box
      class="kind"
      oxbinding="papers.kind"
      oxBindingTextColumn="kindName"
      valueField="id"
      textField="name"
      [data]="kinds"
    />
    <ox-combo-box class="town" oxbinding="papers.town" [data]="towns" [allowCustom]="true" />
    <ox-dropdown class="state" oxbinding="papers.state" [data]="['Open', 'Closed']" />
    <ox-multi-select class="tags" oxbinding="papers.tags" [data]="towns" [allowCustom]="true" />
  `,
})
class HostComponent {
  readonly kinds = kinds;
  readonly towns = ['Oslo', 'Rome'];
}

interface Field {
  /** The text that is typed as the so-many-th entry; without it "t1", "t2" and so on. */
  type?(count: number): string;
  /** The value that a text stands for, where it is another one, and how that is shown. */
  read?(text: string): unknown;
  show?(value: any): string;
}

/**
 * The third entry is typed as "3000", stored as 3000 and shown as "3,000".
 */
const number: Field = {
  type: (count) => `${count}000`,
  read: Number,
  show: (value) => Number(value).toLocaleString('en-US'),
};
/**
 * Entry 12 is typed as "1/13/2026". Days end at 28, so the date exists in every month. `show`
 * takes a `Date` as well as a text, as `day` starts as the one and `due` as the other.
 */
const date: Field = {
  type: (count) => `${1 + (count % 12)}/${1 + (count % 28)}/2026`,
  read: (text) => new Date(text),
  show: (value) => new Date(value).toLocaleDateString('en-US'),
};
/**
 * A name is typed but its id is stored: entry 4 is "Letter", stored as 2.
 */
const kind: Field = {
  type: (count) => kinds[count % 3].name,
  read: (text) => kinds.find(({ name }) => name === text)!.id,
  show: (value) => kinds.find(({ id }) => id === value)!.name,
};
const texts = { name: {}, note: {}, town: {}, state: {}, tags: {} };
const fields: Record<string, Field> = { ...texts, amount: number, day: date, due: date, kind };
const lists = ['kind', 'town', 'state', 'tags'];
const columns = Object.keys(fields);
const textOf = (column: string, value: unknown) => (fields[column].show ?? String)(value);

/** What the user has entered into a column of a record. */
interface Entry {
  id: number;
  column: string;
  value: unknown;
  /** When it left the box. */
  time?: number;
  /** Why it need not be stored. */
  fate?: 'refused' | 'dropped';
}

/** Whether a value is that of the entry; one of several values keeps the others beside it. */
function holds(column: string, stored: unknown, value: unknown): boolean {
  // Values are compared as they are shown, so a `Date` and an ISO text of the same day are equal.
  // For tags, "tag1~t4" holds "t4".
  const [text, wanted] = [stored, value].map((one) => textOf(column, one));
  return text === wanted || (column === 'tags' && text.split('~').includes(wanted));
}

/** Lets somebody use the page. Returns his steps when something is wrong in the end. */
async function play(seed: number): Promise<string[]> {
  let state = seed;
  // Each call moves the state on, so adding or removing a call changes the rest of the run for
  // every seed. The product stays far below 2 to the power of 53 and is therefore exact. Seed 1
  // gives 48271 first, so `random(3)` is 1.
  const random = (limit: number) => (state = (state * 48271) % 2147483647) % limit;
  // An empty list gives undefined, which `pick` relies on when no option is left.
  const choose = <Choice>(choices: readonly Choice[]) => choices[random(choices.length)];
  const entries: Entry[] = [];
  /** The value that each column has got last, or had from the start. */
  const accepted = new Map<string, unknown>();
  let count = 0;
  let answer = { isAccepted: true, delay: 0 };
  let refusalEnd = 0;
  // True while a step of the user runs; focus lost at another time was taken by the program.
  let isUserActing = false;
  const steps: string[] = [];
  const faults: string[] = [];
  /** What is still in the box. */
  let typed: Entry | undefined;

  function createRow(id: number): OxDataRow {
    const [name, note, town, tags] = ['name', 'note', 'town', 'tag'].map((text) => text + id);
    const day = new Date(2025, 0, id);
    const texts = { name, note, town, tags, state: 'Open', kind: 1, kindName: 'Invoice' };
    const row: OxDataRow = { ...texts, id, amount: id, day, due: day.toISOString() };
    // The starting values count as accepted, under keys such as "1name", so a column nobody
    // touches is checked too.
    columns.forEach((column) => accepted.set(id + column, row[column]));
    return row;
  }

  const { fixture, view } = await showControls(HostComponent, 'papers', [1, 2, 3].map(createRow));
  const page: HTMLElement = fixture.nativeElement;
  const lastEntry = (id: number, column: string) =>
    entries.findLast((entry) => entry.id === id && entry.column === column);

  async function wait(time: number): Promise<void> {
    // Time passes in slices of at most 100 ms with a rendering before each, so that timers meet a
    // page that is up to date: 400 ms take four slices.
    for (let rest = time; rest > 0; rest -= 100) {
      fixture.detectChanges();
      await vi.advanceTimersByTimeAsync(Math.min(rest, 100));
    }
    fixture.detectChanges();
  }

  // What must become of the entries

  function endTyping(): void {
    if (typed) {
      typed.time = Date.now();
    }
    // What follows a refusal at once is refused with it.
    if (typed && Date.now() <= refusalEnd) {
      typed.fate = 'refused';
      // Each entry caught in the window lengthens it, so a chain of refusals is followed to its
      // end.
      refusalEnd += 60;
    }
    typed = undefined;
  }

  function enter(column: string, text: string): void {
    typed = { id: view.get('id')!, column, value: fields[column].read?.(text) ?? text };
    entries.push(typed);
  }

  function drop(): void {
    // For an entry that was stored already, the mark does no harm: the final check then falls back
    // to the accepted value, which is that same entry. A fate given earlier is kept.
    for (const entry of entries.filter(({ id }) => id === view.get('id'))) {
      entry.fate ??= entry === typed ? 'dropped' : 'refused';
    }
    typed = undefined;
  }

  /** Takes all with it that is on its way. */
  function refuse(): void {
    refusalEnd = Date.now() + 60;
    for (const entry of entries) {
      // Two seconds are well above the longest delay of an answer, 400 ms. What is still being
      // typed isn't on its way yet and is spared.
      const isOnWay = entry !== typed && Date.now() - entry.time! < 2000;
      if (isOnWay && !holds(entry.column, accepted.get(entry.id + entry.column), entry.value)) {
        entry.fate ??= 'refused';
      }
    }
  }

  view.table.onColumnChanging(({ column, value, row }) => {
    // Copied now, since a later step may change the answer while this one is pending.
    const { isAccepted, delay } = answer;
    const id = view.tableData[row]['id'];
    const decide = () => {
      // Looked up when the decision falls and not when it was asked for, as the user may have
      // entered more meanwhile.
      const entry = lastEntry(id, column);
      if (!isAccepted) {
        refuse();
      } else if (entry && !(entry.fate === 'dropped' && holds(column, value, entry.value))) {
        // A dropped text that arrives all the same isn't noted as accepted, so the final check
        // reports it if it was stored.
        accepted.set(id + column, value);
      }
      return isAccepted;
    };
    // Columns that aren't under test, such as `kindName`, pass at once. Without a delay the answer
    // is a plain boolean, with one it is a stream that emits later.
    return !(column in fields) || (delay ? timer(delay).pipe(map(decide)) : decide());
  });

  // Browsers report a changed text before they tell that the focus is gone.
  const reportChange = ({ target }: Event) => target!.dispatchEvent(new Event('change'));
  // `blur` doesn't bubble, so the page has to listen in the capturing phase.
  page.addEventListener('blur', reportChange, true);
  page.addEventListener('focusout', () => {
    if (typed && !isUserActing) {
      faults.push('=> somebody else takes the focus from what is being typed');
    }
    endTyping();
  });

  /** What happens, by the words for it. Each returns the rest of them, if it isn't the record. */
  const actions = {
    type() {
      const column = choose(columns.filter((name) => name !== 'state'));
      const input = page.querySelector<HTMLInputElement>(`.${column} :is(input, textarea)`)!;
      if (input.disabled || input.readOnly) {
        return `nothing in ${column}, which is locked`;
      }
      // The count goes up once either way: without `type`, the optional call skips its argument
      // too.
      const text = fields[column].type?.(++count) ?? `t${++count}`;
      input.focus();
      // With all text selected, the first character replaces the old value and the others follow
      // it.
      input.select();
      for (const data of text) {
        input.setRangeText(data, input.selectionStart!, input.selectionEnd!, 'end');
        input.dispatchEvent(new InputEvent('input', { data, inputType: 'insertText' }));
      }
      fixture.detectChanges();
      // Enter would be a line break in `note`, so there it is left out.
      const isTaken = column !== 'note' && random(3) === 0;
      // Noted after the focus has moved, since the `focusout` of the box before ends whatever
      // `typed` holds then.
      enter(column, text);
      if (isTaken) {
        // Ended before the key is sent: a refusal may come within the key's own event, and it
        // passes over an entry that still counts as being typed.
        endTyping();
        const key = { key: 'Enter', keyCode: 13, bubbles: true, cancelable: true };
        input.dispatchEvent(new KeyboardEvent('keydown', key));
      }
      return `${text} in ${column}${isTaken ? ' and press Enter' : ''}`;
    },
    pick() {
      const column = choose(lists);
      const field = page.querySelector<HTMLElement>(`.${column} [role=combobox]`)!;
      field.focus();
      if (field.ariaExpanded !== 'true') {
        field.click();
      }
      fixture.detectChanges();
      // Choosing what is selected already would be no change, so those options are left aside.
      const options = document.querySelectorAll<HTMLElement>('[role=option][aria-selected=false]');
      const option = choose([...options]);
      const text = option?.textContent.trim() ?? 'nothing';
      if (option) {
        enter(column, text);
        endTyping();
        option.click();
      }
      return `${text} in ${column}`;
    },
    leave() {
      page.querySelector('button')!.focus();
      return 'the controls';
    },
    go() {
      // Called directly, as moving to another record need not take the focus from the box.
      endTyping();
      view.row = random(view.count);
      return `to record ${view.get('id')}`;
    },
    replace() {
      // The record comes back with the values it has, but as a new object with another revision
      // and a newly written `due`, which must not disturb what is being typed.
      const row = view.curDataRow!;
      const due = new Date(row['due']).toISOString();
      view.replaceRow(view.row, { ...row, due, revision: ++count });
    },
    insert() {
      // The count grows with each use, so the id is new and above the first three. Inserting at
      // the top shifts the positions of the other records.
      view.addRow(createRow(10 + ++count), false, 0);
      return 'a record above';
    },
    delete() {
      // One record stays at least, because the other steps read the id of the current one.
      if (view.count > 1) {
        drop();
        view.deleteRow();
      }
      return `the record and come to ${view.get('id')}`;
    },
    lock() {
      const { rule, readOnlyAction, disableRowAction } = OxRowRuleFactory;
      const action = choose([readOnlyAction(columns), disableRowAction()]);
      // What is in the box, or on its way, can't be stored once the record is locked.
      drop();
      view.rules.set(rule(`id = ${view.get('id')}`, [action]));
    },
    answer() {
      answer = { isAccepted: random(2) > 0, delay: choose([0, 100, 400]) };
      return `${answer.isAccepted ? 'yes' : 'no'} after ${answer.delay} ms from now on`;
    },
  };

  const often = ['type', 'type', 'type', 'type', 'type', 'pick', 'replace', 'answer', 'answer'];
  // The names from `actions` come on top, so of 18 chances `type` has 6, `answer` 3 and `delete`
  // 1.
  const names = [...often, ...Object.keys(actions)] as (keyof typeof actions)[];
  for (let length = 8 + random(8); length > 0; length--) {
    const name = choose(names);
    isUserActing = true;
    steps.push(`${name} ${actions[name]() ?? 'the record'}`);
    isUserActing = false;
    // The short waits let the next step overtake answers that take 100 or 400 ms.
    await wait(choose([1, 1, 40, 400]));
  }
  // From here on nothing is refused or delayed, though answers asked for earlier may still come in
  // during the waits.
  answer = { isAccepted: true, delay: 0 };
  isUserActing = true;
  // A late refusal takes the focus back.
  for (const time of [5000, 500]) {
    actions.leave();
    await wait(time);
  }
  for (const column of columns) {
    for (const { id, [column]: value } of view.data) {
      const entry = lastEntry(id, column);
      // An entry with a fate doesn't count, and neither do older ones: what was accepted last
      // stands in for it.
      const wanted = entry && !entry.fate ? entry.value : accepted.get(id + column);
      if (!holds(column, value, wanted)) {
        const texts = [value, wanted].map((one) => textOf(column, one));
        faults.push(`=> ${column} of record ${id} is ${texts.join(', not ')}`);
      }
    }
    // Chips and the text of a dropdown aren't inputs, so their text is read instead. Joined with
    // "~", several tags look the way they are stored.
    const parts = 'input, textarea, .ox-chip-text, .ox-dropdown-text';
    const shown = [...page.querySelectorAll<HTMLInputElement>(`.${column} :is(${parts})`)]
      .map((part) => (part.value || part.textContent).trim())
      .filter(Boolean)
      .join('~');
    const stored = textOf(column, view.get(column));
    if (shown !== stored) {
      faults.push(`=> ${column} shows ${shown}, but ${stored} is stored`);
    }
  }
  return faults.length ? [`Seed ${seed}:`, ...steps, ...faults] : [];
}

describe('what is typed and picked', () => {
  afterEach(() => vi.useRealTimers());

  it('is stored whatever happens on the way, unless somebody refuses it', async () => {
    const failures: string[] = [];
    for (const seed of seeds) {
      // Failures are gathered over all seeds, so one run lists each bad seed with its steps.
      failures.push(...(await play(seed)));
      // Every run sets up a page of its own, which needs a fresh testing module.
      TestBed.resetTestingModule();
    }
    expect(failures.join('\n')).toBe('');
  }, 300_000);
});
