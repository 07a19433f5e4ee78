import type { OxDataRow } from '@platform/data/tables/data-row';

export interface OxGridSort {
  field: string;
  /** Rows are not sorted by an entry without a direction. */
  dir?: 'asc' | 'desc';
}

export interface OxGridGrouping {
  field: string;
  dir?: 'asc' | 'desc';
}

export type OxGridOperator =
  | 'eq'
  | 'neq'
  | 'isnull'
  | 'isnotnull'
  | 'isempty'
  | 'isnotempty'
  | 'lt'
  | 'lte'
  | 'gt'
  | 'gte'
  | 'contains'
  | 'doesnotcontain'
  | 'startswith'
  | 'endswith';

export interface OxGridCondition {
  field: string;
  operator: OxGridOperator;
  value?: unknown;
}

/** Conditions, and further filters, of which all or one must hold. */
export interface OxGridFilter {
  logic: 'and' | 'or';
  filters: (OxGridCondition | OxGridFilter)[];
}

/** What part of the rows is asked for, and in which order. */
export interface OxGridDataState {
  skip?: number;
  /** Missing or 0 for all rows. */
  take?: number;
  sort?: OxGridSort[];
  group?: OxGridGrouping[];
  filter?: OxGridFilter;
  /** Given for an export: how many rows are asked for. */
  export?: number;
}

/** A part of the rows, and how many there are in all. */
export interface OxGridPage {
  data: OxDataRow[];
  total: number;
}

/** Rows with one value in a grouped field; the items are groups again below a further grouping. */
export interface OxGridGroup {
  field: string;
  value: unknown;
  items: (OxDataRow | OxGridGroup)[];
  /** All rows of the group, also those of groups inside it. */
  rows: readonly OxDataRow[];
}

/** Names a group. The groups that it stands in come with it, since each of them may have the value. */
export interface OxGridGroupKey {
  field: string;
  value: unknown;
  /** The outermost first. */
  parentGroupKeys?: OxGridGroupKey[];
}
