import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { removeDoubleSpaces } from '@platform/core/utils/text';
import { isNullOrUndefined } from '@platform/core/utils/types';
import type { OxDataRow } from '../tables/data-row';

export interface OxSortEntry {
  /** A column, or a dotted path into the values that it holds. */
  column: string;
  descending?: boolean;
}

/** Sort keys, the strongest first; as text for example "Name desc, Id". */
export type OxSortSource = string | OxSortEntry | OxSortEntry[] | null | undefined;

/** What a sort reads of each row, and its direction. */
export interface OxSortKey {
  read: (row: OxDataRow) => unknown;
  descending?: boolean;
}

const collator = new Intl.Collator();

/** Sorts rows by several columns. */
export class OxCriteriaSort {
  private sortList: OxSortEntry[] = [];
  private sortColumns: string[] = [];
  private readonly changes = new Subject<OxSortEntry[]>();

  get columns(): string[] {
    return this.sortColumns;
  }

  set(source: OxSortSource): void {
    if (typeof source === 'string') {
      this.sortList = readSortText(source);
    } else {
      this.sortList = Array.isArray(source) ? source : source ? [source] : [];
    }
    this.sortColumns = [...new Set(this.sortList.map((entry) => entry.column))];
    this.changes.next(this.sortList);
  }

  get(): OxSortEntry[] {
    return this.sortList;
  }

  clear(): void {
    this.set(undefined);
  }

  hasSort(): boolean {
    return this.sortList.length > 0;
  }

  onCriteriaChange(): Observable<OxSortEntry[]> {
    return this.changes.asObservable();
  }

  /** Which of two rows comes first: below zero for the first one, zero when they are equal. */
  compare(first: OxDataRow, second: OxDataRow): number {
    for (const { column, descending } of this.sortList) {
      const path = column.split('.');
      const order = compareValues(readPath(first, path), readPath(second, path));
      if (order) {
        return descending ? -order : order;
      }
    }
    return 0;
  }

  /** A sorted copy; the given list itself when there is nothing to sort by. */
  execute(rows: OxDataRow[] | undefined): OxDataRow[] {
    if (!rows?.length) {
      return [];
    }
    if (!this.hasSort()) {
      return rows;
    }
    const keys = this.sortList.map(({ column, descending }) => {
      const path = column.split('.');
      return { read: (row: OxDataRow) => readPath(row, path), descending };
    });
    return sortRows(rows, keys);
  }
}

/** A copy of the rows, sorted by the first key in which two rows differ. */
export function sortRows(rows: readonly OxDataRow[], keys: readonly OxSortKey[]): OxDataRow[] {
  // Each key is read once a row, not at every comparison.
  return rows
    .map((row) => ({ row, values: keys.map((key) => key.read(row)) }))
    .sort((first, second) => {
      for (let i = 0; i < keys.length; i++) {
        const order = compareValues(first.values[i], second.values[i]);
        if (order) {
          return keys[i].descending ? -order : order;
        }
      }
      return 0;
    })
    .map(({ row }) => row);
}

function readSortText(text: string): OxSortEntry[] {
  return removeDoubleSpaces(text)
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean)
    .map((part) => {
      const [, column, direction] = /^(.+?)(?: (asc|ascending|desc|descending))?$/i.exec(part)!;
      return { column, descending: direction?.toLowerCase().startsWith('desc') ?? false };
    });
}

function readPath(row: OxDataRow, path: string[]): unknown {
  return path.reduce<unknown>(
    (value, part) => (isNullOrUndefined(value) ? value : (value as OxDataRow)[part]),
    row,
  );
}

/** Blanks come first, texts follow the collation, everything else its value. */
export function compareValues(first: unknown, second: unknown): number {
  if (isNullOrUndefined(first) || isNullOrUndefined(second)) {
    return Number(isNullOrUndefined(second)) - Number(isNullOrUndefined(first));
  }
  if (typeof first === 'string') {
    return collator.compare(first, String(second));
  }
  if ((first as number) > (second as number)) {
    return 1;
  }
  return (first as number) < (second as number) ? -1 : 0;
}
