import { findEntryByStart } from '@platform/kit/list/list-navigation';
import { isSameValue } from '../base/same-value';
import type { OxChoiceModel, OxDropdownColumn } from './choice-model';

export type OxEntryRecord = Record<string, unknown>;

interface ChoiceControl {
  getModel(): OxChoiceModel;
  getString(id: string): string;
}

const noEntries: readonly unknown[] = [];

/** What a choice control offers, by the fields of its model. */
export class ChoiceEntries {
  /** The entry that the user chose last. The list may be a shorter one by now. */
  chosen?: unknown;
  private prepared?: readonly unknown[];
  private preparedHeader?: OxEntryRecord;
  private preparedWithHeader?: readonly unknown[];

  constructor(private readonly control: ChoiceControl) {}

  /** The default item, if there is one, and the entries, translated where asked for. */
  get all(): readonly unknown[] {
    const { data, translate, defaultItem } = this.control.getModel();
    return translate || defaultItem !== undefined
      ? (this.prepared ??= this.prepare())
      : (data ?? noEntries);
  }

  /** The captions above a list with columns. */
  get header(): OxEntryRecord | undefined {
    const { columns } = this.control.getModel();
    return columns && (this.preparedHeader ??= createHeader(columns));
  }

  get withHeader(): readonly unknown[] {
    return (this.preparedWithHeader ??= [this.header, ...this.all]);
  }

  /** To be called when the list, its columns or the language have changed. */
  forget(): void {
    this.prepared = undefined;
    this.preparedHeader = undefined;
    this.preparedWithHeader = undefined;
  }

  /** The text of an entry, or of a value that is a whole entry. */
  readonly textOf = (entry: unknown): string => {
    const { textField } = this.control.getModel();
    const text = isRecord(entry) && textField ? entry[textField] : entry;
    return text === null || text === undefined || isRecord(text) ? '' : String(text);
  };

  /** The part of an entry that tells it from the others. */
  keyOf(entry: unknown): unknown {
    const { valueField } = this.control.getModel();
    return isRecord(entry) && valueField ? entry[valueField] : entry;
  }

  /** Whether two entries, or values, stand for the same choice. */
  isSame(first: unknown, second: unknown): boolean {
    return isSameValue(this.keyOf(first), this.keyOf(second));
  }

  /** The index of the entry that a value, primitive or whole entry, stands for; -1 without one. */
  indexOf(value: unknown): number {
    const key = this.keyOf(value);
    return key === undefined
      ? -1
      : this.all.findIndex((entry) => isSameValue(this.keyOf(entry), key));
  }

  /** The text that belongs to a value; of several entries with that value the last one counts. */
  textOfValue(value: unknown): string | undefined {
    const isOfValue = (entry: unknown) => isSameValue(this.keyOf(entry), value);
    const entry = this.all.findLast(isOfValue) ?? [this.chosen].find(isOfValue);
    return entry === undefined ? undefined : this.textOf(entry);
  }

  /** The entry of exactly this text, in any case, if it can be chosen. */
  findByText(text: string): unknown {
    return this.all.find(
      (entry, index) => this.hasText(entry, text) && !this.isDisabled(entry, index),
    );
  }

  /** Whether no entry has this text, not even one that can't be chosen. */
  isUnknown(text: string): boolean {
    return !this.all.some((entry) => this.hasText(entry, text));
  }

  /** Whether this is the text of an entry, in any case, and whatever blanks stand around it. */
  hasText(entry: unknown, text: string): boolean {
    const [own, other] = [this.textOf(entry), text].map((one) => one.trim().toLocaleLowerCase());
    return own === other;
  }

  /** The index of the first entry that can be chosen and begins with the text; -1 without one. */
  indexOfStart(text: string): number {
    const { all, isDisabled, textOf } = this;
    const shape = {
      count: text ? all.length : 0,
      pageSize: 1,
      isDisabled: (index: number) => isDisabled(all[index], index),
    };
    return findEntryByStart(text, 0, shape, (index) => textOf(all[index]));
  }

  /** Whether an entry can't be chosen. The default item always can. */
  readonly isDisabled = (entry: unknown, index: number): boolean => {
    const model = this.control.getModel();
    const place = model.defaultItem === undefined ? index : index - 1;
    if (place < 0) {
      return false;
    }
    return model.onItemDisable ? !!model.onItemDisable(entry, place) : model.isDesignMode === true;
  };

  private prepare(): readonly unknown[] {
    const { data, defaultItem, textField, translate } = this.control.getModel();
    const getString = (id: string) => this.control.getString(id);
    const entries = data ?? noEntries;
    const texts = translate ? translateEntries(entries, textField, getString) : entries;
    return defaultItem === undefined ? texts : [defaultItem, ...texts];
  }
}

function isRecord(entry: unknown): entry is OxEntryRecord {
  return typeof entry === 'object' && entry !== null && !(entry instanceof Date);
}

function createHeader(columns: readonly OxDropdownColumn[]): OxEntryRecord {
  const captions = columns.map(({ field, caption }) => [field, caption || field]);
  return { ...Object.fromEntries(captions), _isHeader: true };
}

/** The entries with their texts looked up; records get theirs from the string of their `resourceId`. */
function translateEntries(
  entries: readonly unknown[],
  textField: string | undefined,
  getString: (id: string) => string,
): readonly unknown[] {
  return entries.map((entry) => {
    if (typeof entry === 'string') {
      return getString(entry);
    }
    if (textField && isRecord(entry) && entry['resourceId']) {
      entry[textField] = getString(String(entry['resourceId']));
    }
    return entry;
  });
}
