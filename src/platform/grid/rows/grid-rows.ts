import { convertToDate } from '@platform/core/utils/conversions';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import { process } from './data-query';
import { readField } from './read-field';
import { createRowTest } from './row-filter';
import type { OxValueReader } from './row-filter';
import { OxGridOwnFilter } from './own-filter';
import { OxRowLocator } from './row-locator';

/** The rows of a grid as it shows them, whoever they come from. */
export class OxGridRows {
  /** How many rows there are to show, over all pages. */
  total = 0;
  locator = new OxRowLocator({ rows: [], shown: [] });
  /** The rows as the grid got them. A copy, since their owner changes the list in place. */
  private rows: readonly OxDataRow[] = [];
  private shown: readonly OxDataRow[] = [];
  /** How many rows a loader left out before the first one in hand. */
  offset = 0;
  private arrangement = '';
  readonly own = new OxGridOwnFilter();
  private filter: unknown;
  /** Rows that stay in sight until the user filters anew. */
  private readonly kept = new Set<OxDataRow>();

  constructor(private readonly grid: OxGrid) {}

  /** The rows that are shown; of those of a loader, the ones that are there. */
  get list(): readonly OxDataRow[] {
    return this.shown;
  }

  /** The row at a place on the screen, counted over all pages; missing until a loader delivers it. */
  at(place: number): OxDataRow | undefined {
    return this.shown[place - this.offset];
  }

  /** The rows from one place up to another. */
  between(first: number, end: number): readonly OxDataRow[] {
    return this.shown.slice(first - this.offset, end - this.offset);
  }

  /** The rows in hand, among them those that a loader serves part by part. */
  get held(): readonly OxDataRow[] {
    const { data } = this.grid.model;
    return data?.length ? data : this.rows;
  }

  /** The rows in hand that pass the filters, among them those that a loader has not served. */
  get passing(): readonly OxDataRow[] {
    return this.grid.loading.isCustomLoading ? this.pass(this.held) : this.shown;
  }

  /** Finds rows among all in hand, also those that a loader has not served. */
  get heldLocator(): OxRowLocator {
    const { loading, model } = this.grid;
    const keyField = model.selectionOptions?.selectByField;
    return loading.isCustomLoading && model.data?.length
      ? new OxRowLocator({ rows: model.data, shown: model.data, keyField })
      : this.locator;
  }

  /** Whether no row is missing that a loader delivers by and by; those of other pages don't count. */
  get areAllThere(): boolean {
    return this.grid.paging.isPaged || this.shown.length === this.total;
  }

  /** Whether there are more rows than those in hand. */
  get hasMore(): boolean {
    return this.grid.loading.isCustomLoading && this.total > this.held.length;
  }

  /**
   * The record that stands for a former one now, and its place: views replace records, and loaders
   * deliver others for the same rows. Nothing when the row is gone.
   */
  trace(row: OxDataRow, place: number): { row: OxDataRow; place: number } | undefined {
    const { locator } = this;
    const { follower, loading } = this.grid;
    if (locator.placeOf(row) >= 0) {
      return { row, place: locator.placeOf(row) };
    }
    const key = locator.keyOf(row);
    const present =
      follower.view?.table.presentRow(row) ?? (key === undefined ? undefined : locator.rowOf(key));
    if (present) {
      return { row: present, place: locator.placeOf(present) };
    }
    // The row may be among those that the loader didn't deliver this time.
    const isAway = loading.isCustomLoading && place < this.total && !this.at(place);
    return isAway ? { row, place } : undefined;
  }

  /** Takes over what changed since the last look; false when nothing did. */
  update(): boolean {
    const { model, settings, loading } = this.grid;
    const { isCustomLoading, part } = loading;
    const rows = isCustomLoading ? part.rows : (model.data ?? []);
    const offset = isCustomLoading ? part.offset : 0;
    const arrangement = JSON.stringify([model.sort, model.group, this.own.version]);
    const keyField = model.selectionOptions?.selectByField;
    if (
      isSameList(rows, this.rows) &&
      offset === this.offset &&
      arrangement === this.arrangement &&
      settings.filter === this.filter &&
      (!isCustomLoading || part.total === this.total)
    ) {
      return false;
    }
    const isFirst = !this.rows.length;
    this.rows = [...rows];
    this.offset = offset;
    this.arrangement = arrangement;
    if (settings.filter !== this.filter) {
      this.filter = settings.filter;
      this.kept.clear();
    }
    if (isFirst && rows.length) {
      this.grid.columns.readKinds(rows);
    }
    if (isCustomLoading) {
      this.shown = this.rows;
      this.total = part.total;
    } else {
      this.shown = this.arrange(this.rows);
      this.total = this.shown.length;
    }
    this.locator = new OxRowLocator({
      rows: this.rows,
      shown: this.shown,
      offset,
      keyField,
      pageSize: settings.pageSize,
    });
    return true;
  }

  /** Rows that pass the grid's filters, in its order. Those of a loader have the one that it gave them. */
  arrange(rows: readonly OxDataRow[]): readonly OxDataRow[] {
    const { loading, model } = this.grid;
    const { sort, group } = loading.isCustomLoading ? {} : model;
    return process(this.pass(rows), { sort, group }, this.readValue).data;
  }

  /** Shows rows that the user has just begun, though they may not pass the filters yet. */
  keepInSight(rows: readonly OxDataRow[]): void {
    rows.forEach((row) => this.kept.add(row));
    this.arrangement = '';
  }

  private pass(rows: readonly OxDataRow[]): OxDataRow[] {
    const { kept } = this;
    const { filter } = this.grid.settings;
    const passing = this.own.execute(rows as OxDataRow[]);
    const others = [...kept].filter((row) => rows.includes(row) && !passing.includes(row));
    const shown = others.length ? [...passing, ...others] : passing;
    const test = filter?.filters.length && createRowTest(filter, this.readValue);
    return test ? shown.filter((row) => kept.has(row) || test(row)) : shown;
  }

  /** Reads date columns as dates, also where the rows hold texts. */
  readonly readValue: OxValueReader = (row, field) => {
    const value = readField(row, field);
    return typeof value === 'string' && this.grid.columns.dateFields.has(field)
      ? convertToDate(value, value)
      : value;
  };
}

function isSameList(one: readonly unknown[], other: readonly unknown[]): boolean {
  if (one.length !== other.length) {
    return false;
  }
  for (let index = 0; index < one.length; index++) {
    if (one[index] !== other[index]) {
      return false;
    }
  }
  return true;
}
