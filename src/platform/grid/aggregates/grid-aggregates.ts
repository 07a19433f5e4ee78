import { inject } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import type { OxGridGroup } from '../model/grid-state';
import { gridStrings } from '../model/grid-strings';
import { aggregateRows } from './aggregate-rows';
import type { OxAggregateKind, OxGridAggregate, OxGridTotals } from './aggregate-rows';

/** One value computed of a column, as users read it. */
export interface OxAggregateText {
  title: string;
  text: string;
}

/** Sums and the like: over all rows below the grid, and over the rows of each group. */
export class OxGridAggregates {
  /** Changes whenever values of the rows have changed in place. */
  private version = 0;
  private readonly computed = new WeakMap<
    readonly OxDataRow[],
    { basis: string; totals: OxGridTotals }
  >();
  private readonly intl = inject(OxInternationalizationService);

  constructor(private readonly grid: OxGrid) {}

  /** Whether something stands below all rows. */
  get haveFoot(): boolean {
    return this.grid.columns.shown.some(
      ({ oxGridColumn: { groupOptions, footerTemplate } }) =>
        !!groupOptions?.gridAggregate || !!groupOptions?.gridAggregateTemplate || !!footerTemplate,
    );
  }

  /** Whether something stands below the rows of each group. */
  get haveGroupFeet(): boolean {
    return this.grid.columns.shown.some(
      ({ oxGridColumn: { groupOptions } }) =>
        !!groupOptions?.aggregate || !!groupOptions?.groupAggregateTemplate,
    );
  }

  /** What was computed over all rows that pass the filter. */
  get totals(): OxGridTotals {
    const { rows } = this.grid;
    return rows.areAllThere ? this.over(rows.list) : {};
  }

  /** What was computed over the rows of a group, or over all. */
  of(group: OxGridGroup | undefined): OxGridTotals {
    return group ? this.over(group.rows) : this.totals;
  }

  /** To be called when values of a field, or of any, have changed in place. */
  checkAggregatesChanges(field?: string): void {
    if (!field || this.wanted.some((aggregate) => aggregate.field === field)) {
      this.version++;
    }
  }

  /** The kinds chosen for a column, with their values over a group or over all rows. */
  textsOf(column: OxGridColumn, group?: OxGridGroup): OxAggregateText[] {
    const values = this.of(group)[column.field!] ?? {};
    return kindsOf(column).map((kind) => ({
      title: gridStrings[kind] ?? kind,
      text: kind in values ? this.format(kind, values[kind], column) : '–',
    }));
  }

  /** What the header of a group says of its rows. */
  summaryOf(group: OxGridGroup): string {
    return this.grid.columns.shown
      .filter(({ oxGridColumn }) => oxGridColumn.groupOptions?.gridAggregate?.length)
      .map(({ title, oxGridColumn }) => {
        const texts = this.textsOf(oxGridColumn, group);
        return `${title} ${texts.map((value) => `${value.title} = ${value.text}`).join(', ')}`;
      })
      .join(', ');
  }

  private format(kind: OxAggregateKind, value: unknown, column: OxGridColumn): string {
    const format =
      column.groupOptions?.onFormatDisplayValue ?? this.grid.model.onAggregateFormatDisplayValue;
    if (format) {
      return format(kind, value, column);
    }
    return value instanceof Date
      ? this.intl.formatDate(value, column.format)
      : this.intl.formatNumber((value as number | undefined) ?? 0);
  }

  private over(rows: readonly OxDataRow[]): OxGridTotals {
    const { wanted } = this;
    const basis = JSON.stringify([this.version, wanted]);
    const known = this.computed.get(rows);
    if (known?.basis === basis) {
      return known.totals;
    }
    const totals = aggregateRows(rows, wanted, this.grid.rows.readValue);
    this.computed.set(rows, { basis, totals });
    return totals;
  }

  private get wanted(): OxGridAggregate[] {
    return this.grid.columns.source.flatMap((column) =>
      column.field ? kindsOf(column).map((aggregate) => ({ field: column.field!, aggregate })) : [],
    );
  }
}

/** What users choose for all rows holds for groups, too. */
function kindsOf({ groupOptions }: OxGridColumn): readonly OxAggregateKind[] {
  return groupOptions?.gridAggregate ?? groupOptions?.aggregate ?? [];
}
