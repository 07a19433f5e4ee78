import { isMissing } from '@platform/core/utils/types';
import type { StoredPreference } from '@client/data/constants/preference-forms';
import type { KeyValueEntry } from '@client/data/key-value-list';
import type { PreferenceRow } from './preference-table';

/** All preferences as the server sent them, and what the controls of the screen show. */
export class PreferenceForm {
  /** Whether it holds the company's defaults, among which nothing is personal. */
  isCompanyDefault = false;
  /** In the order in which they came; those that no row shows go back as they are. */
  private stored = new Map<string, StoredPreference>();
  private values = new Map<string, unknown>();
  /** What the server has of the rows, unless the user has no own preferences there. */
  private savedValues?: Map<string, unknown>;
  private readonly changedIds = new Set<string>();

  /** Whether the user has changed anything since the preferences were loaded. */
  get isEdited(): boolean {
    return this.changedIds.size > 0;
  }

  /** Whether the user has changed the control with the id. */
  isChanged(id: string): boolean {
    return this.changedIds.has(id);
  }

  /**
   * Takes other preferences, whose rows must have been made for them. Those that the company gives
   * to all begin with values of their own in some rows.
   */
  load(
    preferences: ReadonlyMap<string, StoredPreference>,
    rows: readonly PreferenceRow[],
    areDefaults = false,
  ): void {
    this.stored = new Map(preferences);
    this.values = new Map(
      rows.map((row) => [
        row.id,
        areDefaults && row.companyDefault !== undefined ? row.companyDefault : this.read(row),
      ]),
    );
    this.takeAsSaved();
    if (areDefaults) {
      this.forgetSaved();
    }
  }

  /** The value of the control with the id. */
  // Each control has its own kind of value.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  get(id: string): any {
    return this.values.get(id);
  }

  set(id: string, value: unknown): void {
    this.values.set(id, value);
  }

  /** Takes what the user has entered or chosen. */
  change(row: PreferenceRow, value: unknown): void {
    this.changedIds.add(row.id);
    this.set(row.id, value);
    row.onChange?.(this);
  }

  /** Shows what the server says in place of what it has stored. */
  correct(id: string, value: unknown): void {
    this.set(id, value);
    this.savedValues?.set(id, value);
  }

  /** What the user has changed, for a form that goes on with it by `resume`. */
  get changes(): ReadonlyMap<string, unknown> {
    return new Map(Array.from(this.changedIds, (id) => [id, this.values.get(id)]));
  }

  resume(changes: ReadonlyMap<string, unknown>, rows: readonly PreferenceRow[]): void {
    for (const row of rows) {
      if (changes.has(row.id)) {
        this.change(row, changes.get(row.id));
      }
    }
  }

  /** Takes what is shown as given up. */
  forgetChanges(): void {
    this.changedIds.clear();
  }

  takeAsSaved(): void {
    this.forgetChanges();
    this.savedValues = new Map(this.values);
  }

  /** Notes that the server has none of the user's own preferences any more. */
  forgetSaved(): void {
    this.savedValues = undefined;
  }

  isShown(row: PreferenceRow): boolean {
    return !(row.isOwn && this.isCompanyDefault) && (row.isShown?.(this) ?? true);
  }

  /** All preferences with the values of the rows. */
  toEntries(rows: readonly PreferenceRow[]): KeyValueEntry[] {
    return this.write(rows, this.values);
  }

  /**
   * Those whose values have changed, or else what was changed elsewhere meanwhile would be undone. Of
   * preferences that the server doesn't have, all.
   */
  toChangedEntries(rows: readonly PreferenceRow[]): KeyValueEntry[] {
    const entries = this.toEntries(rows);
    const saved = this.savedValues && this.write(rows, this.savedValues);
    return saved ? entries.filter(({ Value }, index) => Value !== saved[index].Value) : entries;
  }

  /** Of two rows for the same value the later one counts. */
  private write(
    rows: readonly PreferenceRow[],
    values: ReadonlyMap<string, unknown>,
  ): KeyValueEntry[] {
    const texts = new Map(this.stored);
    const records = new Map<string, Record<string, unknown>>();
    for (const { id, preference, member, write } of rows) {
      if (!preference) {
        continue;
      }
      const { key } = preference;
      const shown = values.get(id);
      let value = write ? write(shown) : shown;
      if (member) {
        value = { ...records.get(key), [member]: value };
        records.set(key, value as Record<string, unknown>);
      }
      texts.set(key, value === undefined ? undefined : preference.write(value));
    }
    return Array.from(texts, ([Key, Value]) => ({ Key, Value }));
  }

  private read({ preference, member, initial, read }: PreferenceRow): unknown {
    const stored = preference && this.stored.get(preference.key);
    if (!preference || (isMissing(stored) && !member)) {
      return initial;
    }
    const whole = preference.read(stored);
    const value = member ? (whole as Record<string, unknown>)[member] : whole;
    return read ? read(value) : value;
  }
}
