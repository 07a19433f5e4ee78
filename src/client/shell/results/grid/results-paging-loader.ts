import { EMPTY, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { compareValues } from '@platform/data/criteria/criteria-sort';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridDataState, OxGridPage } from '@platform/grid/model/grid-state';
import type { OxGrid } from '@platform/grid/grid';
import { OxGridDataLoader } from '@platform/grid/rows/grid-data-loader';
import { compareExact } from '@client/data/conversions/exact-numbers';
import { ExactNumber } from '@client/data/server/json';

/** Gives the value by which a row is sorted. */
export type SortValueReader = (row: OxDataRow, field: string) => unknown;

/** Serves a grid from rows that have all been loaded, in the order that its user asks for. */
export class ResultsPagingLoader extends OxGridDataLoader {
  private readonly total: number;
  private sorted: readonly OxDataRow[];
  private order = '';

  constructor(
    private readonly rows: readonly OxDataRow[],
    private readonly readSortValue: SortValueReader,
  ) {
    super();
    this.total = rows.length;
    this.sorted = rows;
  }

  override fetch(_grid: OxGrid, { skip = 0, take, sort }: OxGridDataState): Observable<OxGridPage> {
    const end = take ? skip + take : this.total;
    // It belongs to a longer list that was there before.
    if (skip && end > this.total) {
      return EMPTY;
    }
    this.arrange(sort?.[0]);
    return of({ data: this.sorted.slice(skip, end), total: this.total });
  }

  /** Sorts the rows when the order is another one than for the part before. */
  private arrange(wanted: { field: string; dir?: 'asc' | 'desc' } | undefined): void {
    // A header that was pressed for the third time has no direction left.
    const { field, dir } = wanted?.dir ? wanted : { field: wanted && 'title', dir: 'desc' };
    const order = `${field} ${dir}`;
    if (order === this.order) {
      return;
    }
    this.order = order;
    this.sorted = field ? this.sortBy(field, dir === 'desc') : this.rows;
  }

  /** What has no value comes last in either order, as on the server. */
  private sortBy(field: string, isDescending: boolean): readonly OxDataRow[] {
    return this.rows
      .map((row) => ({ row, value: this.readSortValue(row, field) ?? '' }))
      .sort(
        (a, b) =>
          Number(a.value === '') - Number(b.value === '') ||
          (isDescending ? compare(b.value, a.value) : compare(a.value, b.value)),
      )
      .map(({ row }) => row);
  }
}

function compare(a: unknown, b: unknown): number {
  return a instanceof ExactNumber || b instanceof ExactNumber
    ? compareExact(a as ExactNumber, b as ExactNumber)
    : compareValues(a, b);
}
