import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { format } from 'date-fns';
import { map, timer } from 'rxjs';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxMultiSelect } from '@platform/components/multi-select/multi-select';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxAnswer } from '@platform/data/queue/answer';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxColumnChange } from '@platform/data/tables/table-change';
import type { OxDataView } from '@platform/data/views/data-view';
import { showControls } from '../../testing/control-page';
import { OxComboBox } from './combo-box/combo-box';
import { OxDatePicker } from './date-picker/date-picker';
import { OxNumericBox } from './numeric-box/numeric-box';
import { OxTextArea } from './text-area/text-area';

/** Each seed is a run of its own. To repeat one alone, name it here: `[17]`. */
const seeds = Array.from({ length: 500 }, (_, index) => index + 1);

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
    <button class="elsewhere">Elsewhere</button>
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
    <ox-dropdown class="state" oxbinding="papers.state" [data]="states" />
    <ox-multi-select class="tags" oxbinding="papers.tags" [data]="towns" [allowCustom]="true" />
  `,
})
class HostComponent {
  readonly kinds = kinds;
  readonly towns = ['Oslo', 'Rome'];
  readonly states = ['Open', 'Closed'];
}

const textOfDate = (value: unknown) =>
  value ? new Date(value as string).toLocaleDateString('en-US') : '';
const typeText = (count: number) => ({ text: `t${count}`, value: `t${count}` });
const typeDate = (count: number) => {
  const value = new Date(2026, count % 12, 1 + (count % 28));
  return { text: textOfDate(value), value };
};

interface Field {
  /** What is typed as the so-many-th entry, and the value that it stands for. */
  type?(count: number): { text: string; value: unknown };
  /** The value of an option, where the field has a list. */
  pick?(text: string): unknown;
  /** How a value is shown, when it isn't a text. */
  show?(value: unknown): string;
}

const fields: Record<string, Field> = {
  name: { type: typeText },
  note: { type: typeText },
  amount: {
    type: (count) => ({ text: `${count}000`, value: count * 1000 }),
    show: (value) => Number(value).toLocaleString('en-US'),
  },
  day: { type: typeDate, show: textOfDate },
  due: { type: typeDate, show: textOfDate },
  kind: {
    type: (count) => ({ text: kinds[count % 3].name, value: kinds[count % 3].id }),
    pick: (text) => kinds.find(({ name }) => name === text)!.id,
    show: (value) => kinds.find(({ id }) => id === value)?.name ?? '',
  },
  town: { type: typeText, pick: String },
  state: { pick: String },
  tags: { type: typeText, pick: String },
};
const columns = Object.keys(fields);

const textOf = (column: string, value: unknown) =>
  (fields[column].show ?? ((text) => String(text ?? '')))(value);

/** What was entered last for a column of a record. */
interface Entry {
  value: unknown;
  /** Since when it is on its way to the column; nothing while it is being typed. */
  time?: number;
  /** Why it need not be stored in the end. */
  fate?: 'refused' | 'dropped';
}

/** One user at a page of controls, and what must become of his entries. */
class Run {
  readonly steps: string[] = [];
  private fixture!: ComponentFixture<HostComponent>;
  private view!: OxDataView;
  /** By record and column. */
  private readonly entries = new Map<string, Entry>();
  /** The values that handlers let through, for the entries that were refused after them. */
  private readonly accepted = new Map<string, unknown>();
  private answer = { isAccepted: true, delay: 0 };
  private refusalEnd = -Infinity;
  private count = 0;
  private edited?: Element;

  constructor(private seed: number) {}

  async play(): Promise<string[]> {
    const rows = [1, 2, 3].map((id) => this.createRow(id));
    ({ fixture: this.fixture, view: this.view } = await showControls(
      HostComponent,
      'papers',
      rows,
    ));
    this.view.table.onColumnChanging((change) => this.judge(change));
    // Browsers tell of a changed text before they tell that the focus is gone.
    this.page.addEventListener('blur', () => this.reportChange(), true);
    this.page.addEventListener('focusout', () => this.endTyping());
    for (let length = 8 + this.random(8); length > 0; length--) {
      this.choose(this.actions)();
      await this.pause(this.choose([1, 1, 40, 400]));
    }
    this.answer = { isAccepted: true, delay: 0 };
    this.leave();
    await this.pause(5000);
    // A late refusal has taken the focus back.
    this.leave();
    await this.pause(500);
    return this.findFaults();
  }

  // The user

  private readonly actions = [
    ...Array<() => void>(6).fill(() => this.type()),
    ...Array<() => void>(2).fill(() => this.pick()),
    () => this.leave(),
    () => this.move(),
    () => this.replace(),
    () => this.replace(),
    () => this.addAbove(),
    () => this.lock(),
    () => this.remove(),
    ...Array<() => void>(3).fill(() => this.changeAnswer()),
  ];

  private type(): void {
    const column = this.choose(columns.filter((name) => fields[name].type));
    const input = this.page.querySelector<HTMLInputElement>(`.${column} :is(input, textarea)`)!;
    if (input.disabled || input.readOnly) {
      return;
    }
    const { text, value } = fields[column].type!(++this.count);
    const isEntered = column !== 'note' && this.random(3) === 0;
    this.note(`type ${text}${isEntered ? ' and Enter' : ''} in ${column}`);
    input.focus();
    input.select();
    for (const data of text) {
      input.setRangeText(data, input.selectionStart!, input.selectionEnd!, 'end');
      this.edited = input;
      input.dispatchEvent(
        new InputEvent('input', { data, inputType: 'insertText', bubbles: true }),
      );
    }
    this.fixture.detectChanges();
    this.enter(column, value, !isEntered);
    const enter = { key: 'Enter', keyCode: 13, bubbles: true, cancelable: true };
    if (isEntered && input.dispatchEvent(new KeyboardEvent('keydown', enter))) {
      this.reportChange();
    }
  }

  private pick(): void {
    const column = this.choose(columns.filter((name) => fields[name].pick));
    const field = this.page.querySelector<HTMLInputElement>(`.${column} [role=combobox]`)!;
    if (field.disabled || field.readOnly || field.ariaReadOnly) {
      return;
    }
    field.focus();
    if (field.ariaExpanded !== 'true') {
      field.click();
    }
    this.fixture.detectChanges();
    const options = document.querySelectorAll<HTMLElement>(
      '[role=option]:not([aria-selected=true])',
    );
    if (options.length) {
      const option = this.choose([...options]);
      const text = option.textContent.trim();
      this.note(`pick ${text} in ${column}`);
      this.enter(column, fields[column].pick!(text), false);
      option.click();
    }
  }

  private leave(): void {
    this.note('leave');
    this.page.querySelector<HTMLElement>('.elsewhere')!.focus();
  }

  private reportChange(): void {
    const { edited } = this;
    this.edited = undefined;
    edited?.dispatchEvent(new Event('change', { bubbles: true }));
  }

  // What happens to the records

  private move(): void {
    const row = this.random(this.view.count);
    if (row !== this.view.row) {
      this.note(`go to record ${this.view.get('id', row)}`);
      this.endTyping();
      this.view.row = row;
    }
  }

  /** The record comes again as servers send it. */
  private replace(): void {
    this.note('replace the record');
    const { due, ...row } = this.view.curDataRow!;
    const text = due instanceof Date ? format(due, "yyyy-MM-dd'T'HH:mm:ss") : due;
    this.view.replaceRow(this.view.row, { ...row, due: text, revision: ++this.count });
  }

  private addAbove(): void {
    this.note('add a record above');
    this.view.addRow(this.createRow(10 + ++this.count), false, 0);
  }

  private remove(): void {
    if (this.view.count > 1) {
      this.note('delete the record');
      this.drop();
      this.view.deleteRow();
    }
  }

  private lock(): void {
    const { rule, readOnlyAction, disableRowAction } = OxRowRuleFactory;
    const action = this.choose([readOnlyAction(columns), disableRowAction()]);
    this.note('lock the record, and no other');
    this.drop();
    this.view.rules.set(rule(`id = ${this.view.get('id')}`, [action]));
  }

  private changeAnswer(): void {
    this.answer = { isAccepted: this.random(2) > 0, delay: this.choose([0, 100, 400]) };
    this.note(`${this.answer.isAccepted ? 'accept' : 'refuse'} after ${this.answer.delay} ms`);
  }

  private judge({ column, value, row }: OxColumnChange): OxAnswer {
    const { isAccepted, delay } = this.answer;
    const id = this.view.tableData[row]['id'];
    const decide = () => {
      if (isAccepted) {
        this.accept(`${id}.${column}`, column, value);
      } else {
        this.refuse();
      }
      return isAccepted;
    };
    return !(column in fields) || (delay ? timer(delay).pipe(map(decide)) : decide());
  }

  // What must become of the entries

  private enter(column: string, value: unknown, isInBox: boolean): void {
    this.entries.set(`${this.view.get('id')}.${column}`, { value });
    if (!isInBox) {
      this.endTyping();
    }
  }

  private endTyping(): void {
    for (const entry of this.entries.values()) {
      if (entry.time === undefined) {
        entry.time = Date.now();
        // What follows a refusal at once is refused with it.
        if (Date.now() <= this.refusalEnd) {
          entry.fate ??= 'refused';
          this.refusalEnd += 60;
        }
      }
    }
  }

  private accept(cell: string, column: string, value: unknown): void {
    const entry = this.entries.get(cell);
    if (entry && !(entry.fate === 'dropped' && fits(column, value, entry))) {
      this.accepted.set(cell, value);
    }
  }

  /** A refusal takes all with it that is on its way. */
  private refuse(): void {
    this.refusalEnd = Date.now() + 60;
    for (const [cell, entry] of this.entries) {
      const column = cell.split('.')[1];
      const isOnWay = entry.time !== undefined && Date.now() - entry.time < 2000;
      if (isOnWay && !fits(column, this.accepted.get(cell), entry)) {
        entry.fate = 'refused';
      }
    }
  }

  private drop(): void {
    const id = this.view.get('id');
    for (const column of columns) {
      const entry = this.entries.get(`${id}.${column}`);
      if (entry) {
        entry.fate ??= entry.time === undefined ? 'dropped' : 'refused';
      }
    }
    this.endTyping();
  }

  private findFaults(): string[] {
    const faults: string[] = [];
    for (const row of this.view.data) {
      for (const column of columns) {
        const cell = `${row['id']}.${column}`;
        const stored = textOf(column, row[column]);
        const entry = this.entries.get(cell);
        const accepted = textOf(column, this.accepted.get(cell));
        if (entry && !entry.fate ? !fits(column, row[column], entry) : stored !== accepted) {
          const wanted = entry && !entry.fate ? textOf(column, entry.value) : accepted;
          faults.push(`${column}: record ${row['id']} has "${stored}", not "${wanted}"`);
        }
        const shown = this.shownText(column);
        if (row === this.view.curDataRow && shown !== stored) {
          faults.push(`${column}: shows "${shown}", but "${stored}" is stored`);
        }
      }
      if (row['kindName'] !== textOf('kind', row['kind'])) {
        faults.push(`kind: record ${row['id']} has the name ${row['kindName']} for ${row['kind']}`);
      }
    }
    return faults;
  }

  private shownText(column: string): string {
    const control = this.page.querySelector(`.${column}`)!;
    const input = control.querySelector<HTMLInputElement>('input, textarea');
    const texts = [...control.querySelectorAll('.ox-chip-text, .ox-dropdown-text')].map((part) =>
      part.textContent.trim(),
    );
    return [...texts, ...(input && (input.value || !texts.length) ? [input.value] : [])].join('~');
  }

  private createRow(id: number): OxDataRow {
        const values = {
      name: `name ${id}`,
      note: `note ${id}`,
      amount: id,
      day: new Date(2025, 0, id),
      due: `2025-01-${String(id).padStart(2, '0')}T00:00:00`,
      kind: 1 + (id % 3),
      town: `town ${id}`,
      state: 'Open',
      tags: `tag ${id}`,
    };
    for (const [column, value] of Object.entries(values)) {
      this.accepted.set(`${id}.${column}`, value);
    }
    return { id, ...values, kindName: textOf('kind', values.kind) };
  }

  // Tools

  private get page(): HTMLElement {
    return this.fixture.nativeElement;
  }

  private note(step: string): void {
    this.steps.push(step);
  }

  private async pause(time: number): Promise<void> {
    for (let rest = time; rest > 0; rest -= 100) {
      this.fixture.detectChanges();
      await vi.advanceTimersByTimeAsync(Math.min(rest, 100));
    }
    this.fixture.detectChanges();
  }

  private choose<Choice>(choices: readonly Choice[]): Choice {
    return choices[this.random(choices.length)];
  }

  /** A whole number from 0 up to the limit, the same ones for the same seed. */
  private random(limit: number): number {
    this.seed = (this.seed + 0x6d2b79f5) | 0;
    let bits = Math.imul(this.seed ^ (this.seed >>> 15), 1 | this.seed);
    bits ^= bits + Math.imul(bits ^ (bits >>> 7), 61 | bits);
    return ((bits ^ (bits >>> 14)) >>> 0) % limit;
  }
}

/** Whether a column holds the entry; one for several values keeps the others. */
function fits(column: string, stored: unknown, { value }: Entry): boolean {
  const texts = [stored, value].map((one) => textOf(column, one));
  return column === 'tags' ? texts[0].split('~').includes(texts[1]) : texts[0] === texts[1];
}

describe('what is typed and picked', () => {
  afterEach(() => vi.useRealTimers());

  it('is stored, unless somebody refuses it, whatever happens on the way', async () => {
    const failures: string[] = [];
    for (const seed of seeds) {
      const run = new Run(seed);
      const faults = await run.play();
      if (faults.length) {
        failures.push([`seed ${seed}`, ...run.steps, ...faults.map((f) => `=> ${f}`)].join('\n  '));
      }
      TestBed.resetTestingModule();
    }
    expect(failures.join('\n')).toBe('');
  }, 120_000);
});
