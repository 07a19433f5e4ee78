import type { OxCriteriaSource } from '../criteria/criteria';
import type { OxSortSource } from '../criteria/criteria-sort';
import type { OxDataTableOptions, OxTableMeta } from '../tables/table-change';

export interface OxDataViewOptions {
  /** The id of the table that the view creates, by default the view's own. */
  tableId?: string;
  tableOptions?: OxDataTableOptions;
  metaTable?: OxTableMeta;
  filter?: OxCriteriaSource;
  sort?: OxSortSource;
  /** Whether the view tells what happens in it and takes writes of bound controls. */
  bindingEvents?: boolean;
  /** Reload the view of the same id, which others may hold, instead of making a new one. */
  preserveInstance?: boolean;
  [option: string]: unknown;
}
