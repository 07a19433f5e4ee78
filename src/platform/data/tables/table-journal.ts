import type { OxDataRow } from './data-row';

/** A record that came, went or changed; in one column, when there is one. */
export interface OxTouchedRow {
  row: OxDataRow;
  column?: string;
}

const keptEntries = 200;

/** What happened lately to the rows of a table, so that views can follow it record by record. */
export class OxTableJournal {
  private entries: OxTouchedRow[] = [];
  private forgottenCount = 0;

  /** Grows with every change. */
  get revision(): number {
    return this.forgottenCount + this.entries.length;
  }

  note(row: OxDataRow, column?: string): void {
    this.entries.push({ row, column });
    if (this.entries.length > keptEntries) {
      const forgotten = this.entries.splice(0, keptEntries / 2);
      this.forgottenCount += forgotten.length;
    }
  }

  /** Notes that any record may be another one now. */
  noteAll(): void {
    this.forgottenCount = this.revision + 1;
    this.entries = [];
  }

  /** What was touched after a revision; nothing when that is too long ago to tell. */
  since(revision: number): OxTouchedRow[] | undefined {
    return revision < this.forgottenCount
      ? undefined
      : this.entries.slice(revision - this.forgottenCount);
  }
}
