import { OxBindingService } from '../binding/binding-service';
import type { OxRowMatcher } from '../criteria/row-matcher';
import type { OxDataRow } from '../tables/data-row';
import type { OxDataView } from './data-view';
import type { OxParentLink } from './parent-link';

/** From so many changed rows on it is quicker to filter and sort all of them. */
const manyRows = 100;

/**
 * The rows that a view shows: those that its parent and its filter leave, in the order of its sort.
 * They are worked out when they are read, and then only for the rows that changed since, if possible.
 */
export class OxShownRows {
  /** The rows that the listeners of the view know. */
  told: OxDataRow[] = [];
  /** Whether the rows are being worked out, for which a filter may ask for this very view. */
  isBuilding = false;
  private builtRows?: OxDataRow[];
  /** How far the table's journal was read; -1 when all rows are to be looked at again. */
  private revision = -1;
  private readonly changedRows = new Set<OxDataRow>();

  constructor(
    private readonly view: OxDataView,
    private readonly parentLink: OxParentLink,
    private readonly filter: OxRowMatcher,
    /** Told of new rows, and of those before, if there were any. */
    private readonly onChange: (rows: OxDataRow[], formerRows?: OxDataRow[]) => void,
  ) {}

  get areBuilt(): boolean {
    return this.builtRows !== undefined;
  }

  get areFilteredOrSorted(): boolean {
    return this.filter.hasConditions() || this.filter.hasSort();
  }

  /** The rows as they are now; the same list until they change. */
  get rows(): OxDataRow[] {
    if (!this.view.table) {
      // The view was not started yet.
      return [];
    }
    const isForOtherParent = this.parentLink.isOutdated;
    if (isForOtherParent) {
      this.revision = -1;
    }
    const { journal } = this.view.table;
    const formerRows = this.builtRows;
    if (formerRows && this.revision === journal.revision) {
      return formerRows;
    }
    const changes = journal.since(this.revision);
    this.revision = journal.revision;
    changes?.forEach(({ row }) => this.changedRows.add(row));
    if (formerRows && changes?.every(({ column }) => column && !this.dependOn(column))) {
      return formerRows;
    }
    const rows = this.build(changes && formerRows);
    this.changedRows.clear();
    if (!formerRows) {
      this.told = rows;
      this.parentLink.markAsTold();
    }
    const keepsIndex = formerRows && isForOtherParent && this.parentLink.isSilent;
    if (!keepsIndex) {
      this.onChange(rows, formerRows);
    }
    return rows;
  }

  /** Filters and sorts all rows anew. */
  refresh(): OxDataRow[] {
    this.revision = -1;
    this.told = this.rows;
    this.parentLink.markAsTold();
    return this.told;
  }

  /** Forgets the rows, for another table. */
  clear(): void {
    this.builtRows = undefined;
    this.changedRows.clear();
    this.revision = -1;
  }

  /** Whether the values of a column decide which rows are shown, or where. */
  dependOn(column = ''): boolean {
    const name = column.toLowerCase();
    const isSame = (other = '') =>
      OxBindingService.parseBindingColumn(other).toLowerCase() === name;
    return (
      this.areFilteredOrSorted &&
      (this.filter.getColumns().some(isSame) ||
        this.filter.getValueBindings().some((binding) => isSame(binding.column)))
    );
  }

  private build(formerRows: OxDataRow[] | undefined): OxDataRow[] {
    const { data } = this.view.table;
    this.isBuilding = true;
    try {
      if (formerRows && this.canFollow()) {
        this.builtRows = this.follow(formerRows, data);
      } else {
        // Whoever asks meanwhile finds the rows of the table.
        this.builtRows = [...data];
        this.builtRows = this.filterRows(this.builtRows);
      }
    } finally {
      this.isBuilding = false;
    }
    return this.builtRows;
  }

  private filterRows(tableRows: OxDataRow[]): OxDataRow[] {
    const rows = this.parentLink.filterRows(tableRows);
    return this.areFilteredOrSorted ? this.filter.execute(rows) : rows;
  }

  private canFollow(): boolean {
    return (
      (this.areFilteredOrSorted || this.parentLink.hasConditions) &&
      this.changedRows.size < manyRows &&
      this.filter.judgesEachRow() &&
      this.parentLink.judgesEachRow()
    );
  }

  /** Takes the changed rows out, and puts those that are shown where they belong. */
  private follow(formerRows: OxDataRow[], tableRows: OxDataRow[]): OxDataRow[] {
    const rows = [...formerRows];
    for (const row of this.changedRows) {
      const place = rows.indexOf(row);
      rows.splice(place, place < 0 ? 0 : 1);
    }
    for (const row of this.changedRows) {
      const position = tableRows.indexOf(row);
      if (position >= 0 && this.filterRows([row]).length) {
        // Rows that are equal to the sort keep the order of the table.
        const place = findPlace(
          rows,
          (other) => this.filter.sort.compare(other, row) || tableRows.indexOf(other) - position,
        );
        rows.splice(place, 0, row);
      }
    }
    return rows;
  }
}

/** The index of the first row that doesn't come before a place, in rows that are in order. */
function findPlace(rows: readonly OxDataRow[], compare: (row: OxDataRow) => number): number {
  let [low, high] = [0, rows.length];
  while (low < high) {
    const middle = Math.floor((low + high) / 2);
    if (compare(rows[middle]) < 0) {
      low = middle + 1;
    } else {
      high = middle;
    }
  }
  return low;
}
