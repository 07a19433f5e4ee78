import { EMPTY, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { compareValues } from '@platform/data/criteria/criteria-sort';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridDataState, OxGridPage, OxGridSort } from '@platform/grid/model/grid-state';
import type { OxGrid } from '@platform/grid/grid';
import { OxGridDataLoader } from '@platform/grid/rows/grid-data-loader';
import { compareExact } from '@client/data/conversions/exact-numbers';
import { ExactNumber } from '@client/data/server/json';

/** Gives the value by which a row is sorted. */
export type SortValueReader = (row: OxDataRow, field: string) => unknown;

/**
 * Serves a grid from rows that have all been loaded. It sorts them in place, so that whoever works on the
 * rows does so in the order on the screen.
 */
export class ResultsPagingLoader extends OxGridDataLoader {
  private order = '';

  constructor(
    private readonly rows: OxDataRow[],
    private readonly readSortValue: SortValueReader,
  ) {
    super();
  }

  override fetch(_grid: OxGrid, { skip = 0, take, sort }: OxGridDataState): Observable<OxGridPage> {
    const total = this.rows.length;
    const end = take ? skip + take : total;
    // It belongs to a longer list that was there before.
    if (skip && end > total) {
      return EMPTY;
    }
    this.arrange(sort);
    return of({ data: this.rows.slice(skip, end), total });
  }

  /** Sorts the rows when the order is another one than before. */
  arrange([wanted]: readonly OxGridSort[] = []): void {
    if (!wanted) {
      return;
    }
    // A header that was pressed for the third time has no direction left.
    const { field, dir } = wanted.dir ? wanted : { field: 'title', dir: 'desc' };
    const order = `${field} ${dir}`;
    if (order !== this.order) {
      this.order = order;
      this.sortBy(field, dir === 'desc');
    }
  }

  /** Lets the rows be sorted again, since other values stand in them. */
  forgetOrder(): void {
    this.order = '';
  }

  /** What has no value comes last in either order, as on the server. */
  private sortBy(field: string, isDescending: boolean): void {
    const values = new Map(
      this.rows.map((row) => [row, this.readSortValue(row, field) ?? ''] as const),
    );
    this.rows.sort((one, other) => {
      const [a, b] = [values.get(one), values.get(other)];
      return rankOf(a) - rankOf(b) || (isDescending ? compare(b, a) : compare(a, b));
    });
  }
}

/** Texts among numbers can't be compared with them. */
function rankOf(value: unknown): number {
  return value === '' ? 2 : Number(typeof value === 'string');
}

function compare(a: unknown, b: unknown): number {
  return a instanceof ExactNumber || b instanceof ExactNumber
    ? compareExact(a as ExactNumber, b as ExactNumber)
    : compareValues(a, b);
}
