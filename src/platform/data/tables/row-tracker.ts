import type { OxDataRow } from './data-row';

/** One changed column: its value at the last commit, before the latest write, and now. */
export interface OxColumnChangeEntry {
  origValue: unknown;
  oldValue: unknown;
  newValue: unknown;
}

/** The changed columns of one row. */
export class OxRowChangeEntry {
  readonly columns = new Map<string, OxColumnChangeEntry>();

  get count(): number {
    return this.columns.size;
  }
}

/**
 * Remembers what rows looked like at the last commit and what happened to them since, by record, so
 * that rows may move freely in their table. Empty until the first change.
 */
export class OxRowTracker {
  /** Copies of the rows in their order at the last commit; their places are where rows go back to. */
  private snapshot?: OxDataRow[];
  private originalOf = new Map<OxDataRow, OxDataRow>();
  private readonly added = new Set<OxDataRow>();
  private readonly changesOf = new Map<OxDataRow, OxRowChangeEntry>();
  /** The copies of the deleted rows, in the order of deletion. */
  private deleted: OxDataRow[] = [];

  get hasSnapshot(): boolean {
    return this.snapshot !== undefined;
  }

  get originals(): readonly OxDataRow[] {
    return this.snapshot ?? [];
  }

  get deletedOriginals(): readonly OxDataRow[] {
    return this.deleted;
  }

  get hasAdded(): boolean {
    return this.added.size > 0;
  }

  get hasModified(): boolean {
    return this.changesOf.size > 0;
  }

  get hasDeleted(): boolean {
    return this.deleted.length > 0;
  }

  reset(): void {
    this.snapshot = undefined;
    this.originalOf = new Map();
    this.added.clear();
    this.changesOf.clear();
    this.deleted = [];
  }

  /** Takes the snapshot unless there is one. */
  start(rows: readonly OxDataRow[]): void {
    if (!this.snapshot) {
      this.snapshot = [];
      this.appendAsUnchanged(rows);
    }
  }

  appendAsUnchanged(rows: readonly OxDataRow[]): void {
    for (const row of rows) {
      const original = { ...row };
      this.snapshot!.push(original);
      this.originalOf.set(row, original);
    }
  }

  appendAsDeleted(rows: readonly OxDataRow[]): void {
    for (const row of rows) {
      const original = { ...row };
      this.snapshot!.push(original);
      this.deleted.push(original);
    }
  }

  isAdded(row: OxDataRow): boolean {
    return this.added.has(row);
  }

  isTracked(row: OxDataRow): boolean {
    return this.added.has(row) || this.originalOf.has(row);
  }

  originalRow(row: OxDataRow): OxDataRow | undefined {
    return this.originalOf.get(row);
  }

  changes(row: OxDataRow): OxRowChangeEntry | undefined {
    return this.changesOf.get(row);
  }

  /**
   * Notes that a column now has a value. Back at its original value it no longer counts as changed.
   * `before` replaces what the original copy says for a column that had no change yet.
   */
  noteValue(
    row: OxDataRow,
    column: string,
    value: unknown,
    before?: Pick<OxColumnChangeEntry, 'origValue' | 'oldValue'>,
  ): OxRowChangeEntry {
    const entry = this.changesOf.get(row) ?? new OxRowChangeEntry();
    const change = entry.columns.get(column);
    if (!change) {
      const original = this.originalOf.get(row)?.[column];
      const { origValue, oldValue } = before ?? { origValue: original, oldValue: original };
      if (origValue !== value) {
        entry.columns.set(column, { origValue, oldValue, newValue: value });
      }
    } else if (value === change.origValue) {
      entry.columns.delete(column);
    } else if (value !== change.newValue) {
      change.oldValue = change.newValue;
      change.newValue = value;
    }
    if (entry.count) {
      this.changesOf.set(row, entry);
    } else {
      this.changesOf.delete(row);
    }
    return entry;
  }

  forgetChanges(row: OxDataRow): void {
    this.changesOf.delete(row);
  }

  /** Lets all rows count as unchanged; the original copies stay, and added rows get one. */
  forgetAllChanges(rows: readonly OxDataRow[]): void {
    rows.forEach((row, index) => this.added.has(row) && this.accept(row, index));
    this.changesOf.clear();
    this.deleted = [];
  }

  noteAdded(row: OxDataRow): void {
    this.added.add(row);
  }

  /** Notes a deletion; a row that was only added leaves no trace. */
  noteDeleted(row: OxDataRow): void {
    const original = this.originalOf.get(row);
    if (original) {
      this.deleted.push(original);
    }
    this.drop(row);
  }

  /** Forgets a row together with its original copy. */
  forget(row: OxDataRow): void {
    const original = this.originalOf.get(row);
    if (original) {
      this.removeFrom(this.snapshot!, original);
    }
    this.drop(row);
  }

  /** Lets another record take a record's place; what had changed in it is forgotten. */
  replace(row: OxDataRow, newRow: OxDataRow): void {
    const original = this.originalOf.get(row);
    const wasAdded = this.added.has(row);
    this.drop(row);
    if (original) {
      this.originalOf.set(newRow, original);
    } else if (wasAdded) {
      this.added.add(newRow);
    }
  }

  /** Makes a row's present state its original one; `index` is where an added row stands. */
  accept(row: OxDataRow, index: number): void {
    if (this.added.delete(row)) {
      const original = { ...row };
      this.snapshot!.splice(index, 0, original);
      this.originalOf.set(row, original);
    } else {
      Object.assign(this.originalOf.get(row) ?? {}, row);
    }
    this.changesOf.delete(row);
  }

  /** Forgets a deleted row for good. */
  acceptDeletion(original: OxDataRow): void {
    this.removeFrom(this.deleted, original);
    this.removeFrom(this.snapshot!, original);
  }

  /** Notes that a deleted row is back as the given record. */
  restore(original: OxDataRow, row: OxDataRow): void {
    this.removeFrom(this.deleted, original);
    this.originalOf.set(row, original);
  }

  private drop(row: OxDataRow): void {
    this.originalOf.delete(row);
    this.added.delete(row);
    this.changesOf.delete(row);
  }

  private removeFrom(list: OxDataRow[], row: OxDataRow): void {
    const index = list.indexOf(row);
    if (index >= 0) {
      list.splice(index, 1);
    }
  }
}
