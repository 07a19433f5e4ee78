import type { OxGrid } from '../grid';
import { OxGridEvent } from '../model/grid-event';
import type { OxGridFilter } from '../model/grid-state';
import { conditionsOf, replaceConditions } from './filter-conditions';

/** The filter that users set: one for all columns, with the conditions of each. */
export class OxGridFilters {
  /** Changes whenever all conditions are taken back, and with them what has only half been entered. */
  start = 0;

  constructor(private readonly grid: OxGrid) {}

  /** Whether there is a row of filters below the column headers. */
  get hasRow(): boolean {
    const { filterable, hideFilterRow } = this.grid.model;
    return filterable === true && !hideFilterRow;
  }

  /** Whether a column has conditions. */
  isFiltered(field: string | undefined): boolean {
    return !!field && conditionsOf(this.grid.settings.filter, field).length > 0;
  }

  /** Filters by other conditions on a field. */
  change(field: string, conditions: OxGridFilter['filters']): void {
    this.apply(replaceConditions(this.grid.settings.filter, field, conditions));
  }

  /** Takes the conditions of all columns back. */
  clear(): void {
    this.start++;
    this.apply({ logic: 'and', filters: [] });
  }

  private apply(filter: OxGridFilter): void {
    const { grid } = this;
    // The row that is being edited may not pass.
    grid.editing.finish().subscribe((isDone) => {
      if (isDone) {
        grid.settings.filter = filter;
        grid.callBackEvent(OxGridEvent.filterChange, filter);
        grid.rearrange();
      }
    });
  }
}
