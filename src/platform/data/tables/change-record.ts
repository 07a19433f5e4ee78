import { OxRowModValue } from '@platform/core/enums/data-enums';
import type { OxDataRow } from './data-row';
import { OxRowTracker } from './row-tracker';
import type { OxRowChangeEntry } from './row-tracker';
import type { OxDataTableOptions } from './table-change';

export interface OxDataTableState {
  isDirty: boolean;
  hasModified: boolean;
  hasAdded: boolean;
  hasDeleted: boolean;
}

/** Keeps what changed in a table since the last commit: in short, row by row, and in the rows. */
export class OxChangeRecord {
  options: OxDataTableOptions = {};
  readonly state: OxDataTableState = cleanState();
  /** Stays empty for a table that tracks no changes. */
  readonly tracker = new OxRowTracker();

  get tracksChanges(): boolean {
    return this.options.trackChanges === true;
  }

  /** Whether each row carries its state in its field "RowMod". */
  get marksRows(): boolean {
    return this.options.rowMod === true;
  }

  /** Copies the rows as they are, unless that was done before an earlier change. */
  start(rows: readonly OxDataRow[]): void {
    if (this.tracksChanges) {
      this.tracker.start(rows);
    }
  }

  /** Notes a value that was written. Returns the one before the latest change, where it is known. */
  noteWritten(row: OxDataRow, column: string, value: unknown): unknown {
    const { tracker } = this;
    if (tracker.originalRow(row)) {
      tracker.noteValue(row, column, value);
    }
    const changes = tracker.changes(row);
    this.state.isDirty = true;
    this.state.hasModified = !this.tracksChanges || tracker.hasModified;
    const isFixed = [OxRowModValue.added, OxRowModValue.deleted].includes(row['RowMod']);
    if (!isFixed && !tracker.isAdded(row)) {
      const isModified = !this.tracksChanges || changes !== undefined;
      this.mark(row, isModified ? OxRowModValue.updated : OxRowModValue.unchanged);
    }
    return changes?.columns.get(column)?.oldValue;
  }

  noteAdded(row: OxDataRow): void {
    if (this.tracksChanges) {
      this.tracker.noteAdded(row);
    }
    this.state.hasAdded = true;
    this.state.isDirty = true;
    this.mark(row, OxRowModValue.added);
  }

  noteDeleted(row: OxDataRow): void {
    this.tracker.noteDeleted(row);
    this.readFlags();
    this.state.hasDeleted ||= !this.tracksChanges;
    this.state.isDirty = true;
    this.mark(row, OxRowModValue.deleted);
  }

  /** Notes a row that came with unsaved changes. */
  noteBroughtModified(row: OxDataRow): void {
    const before = row['RowMod'];
    this.tracker.noteValue(row, 'RowMod', OxRowModValue.updated, {
      origValue: before,
      oldValue: before,
    });
    this.mark(row, OxRowModValue.updated);
    this.state.hasModified = this.tracker.hasModified;
    this.state.isDirty = true;
  }

  /** Notes rows that came only to be deleted. */
  noteBroughtDeleted(rows: readonly OxDataRow[]): void {
    this.tracker.appendAsDeleted(rows);
    rows.forEach((row) => this.mark(row, OxRowModValue.deleted));
    this.state.hasDeleted = true;
    this.state.isDirty = true;
  }

  /** Notes a row as modified without a changed column; see the table's operation. */
  noteModified(
    row: OxDataRow,
    mark: OxRowModValue | undefined,
    exact: boolean,
  ): OxRowChangeEntry | undefined {
    const entry = this.tracker.changes(row);
    const value = exact ? mark : (mark ?? OxRowModValue.updated);
    if (exact || !entry || mark !== undefined || this.marksRows) {
      const before = !entry && !exact ? { origValue: undefined, oldValue: undefined } : undefined;
      this.tracker.noteValue(row, 'RowMod', value, before);
    }
    if (this.marksRows || mark !== undefined) {
      row['RowMod'] = value;
    }
    this.state.hasModified = this.tracker.hasModified;
    return this.tracker.changes(row);
  }

  /** Makes a row's present state its original one; `index` is where it stands. */
  accept(row: OxDataRow, index: number): void {
    if (this.tracker.isAdded(row) || this.tracker.changes(row)) {
      this.clearMark(row);
      this.tracker.accept(row, index);
    }
  }

  clearMark(row: OxDataRow): void {
    if ('RowMod' in row) {
      this.mark(row, OxRowModValue.unchanged);
    }
  }

  /** Reads the flags from what is known of the rows, if anything is. */
  readFlags(): void {
    if (this.tracksChanges) {
      this.state.hasModified = this.tracker.hasModified;
      this.state.hasAdded = this.tracker.hasAdded;
      this.state.hasDeleted = this.tracker.hasDeleted;
    }
  }

  reset(): void {
    this.tracker.reset();
    this.resetFlags();
  }

  resetFlags(): void {
    Object.assign(this.state, cleanState());
  }

  private mark(row: OxDataRow, state: OxRowModValue): void {
    if (this.marksRows) {
      row['RowMod'] = state;
    }
  }
}

function cleanState(): OxDataTableState {
  return { isDirty: false, hasModified: false, hasAdded: false, hasDeleted: false };
}
