import { OxCriteriaBuilder } from '../criteria/criteria-items';
import type { OxCriteriaElement } from '../criteria/criteria-items';
import type { OxFilterStepResult } from '../criteria/data-filter';
import type { OxRowMatcher } from '../criteria/row-matcher';
import type { OxDataRow } from '../tables/data-row';

/** How the rows of a child view belong to the current row of its parent. */
export interface OxParentRelation {
  childColumn?: string;
  /** By default the child's column of the same name. */
  parentColumn?: string;
  childColumns?: string[];
  parentColumns?: string[];
  /** Decides from the child's values and the parent's, in place of comparing them. */
  filter?: (childValues: OxDataRow, parentValues: OxDataRow) => boolean;
  /** Runs before the criteria; may skip them or replace the rows. */
  preFilter?: (parentValues: OxDataRow, rows: OxDataRow[]) => OxFilterStepResult | undefined;
  /** Runs after criteria and sort; may replace the rows. */
  postFilter?: (parentValues: OxDataRow, rows: OxDataRow[]) => OxFilterStepResult | undefined;
}

export interface OxParentRelationOptions {
  /** The children of a row's children belong to it as well. */
  recursive?: boolean;
}

/** Column names, one relation, or a list of relations that must all hold. */
export type OxParentRelationSource = string[] | OxParentRelation | OxParentRelation[];

export function readRelation(relation: OxParentRelationSource): OxParentRelation[] {
  return [relation]
    .flat()
    .map((entry) => (typeof entry === 'string' ? { childColumn: entry } : entry));
}

/** The parent's columns that a relation compares with. */
export function parentColumnsOf(relation: OxParentRelation): string[] {
  return relation.childColumns
    ? (relation.parentColumns ?? relation.childColumns)
    : [relation.parentColumn ?? relation.childColumn ?? ''];
}

/** Makes the relation the filter's criteria. The filter's variable "parent" is the parent's row. */
export function setParentRelationFilter(relations: OxParentRelation[], filter: OxRowMatcher): void {
  filter.setPreFilterCallback();
  filter.setPostFilterCallback();
  filter.set(OxCriteriaBuilder.and(...relations.flatMap((entry) => readEntry(entry, filter))));
}

/**
 * The rows below a parent row: its children, then the descendants of each. A row already on the way
 * from the parent is not entered again.
 */
export function findDescendants(
  filter: OxRowMatcher,
  rows: OxDataRow[],
  parentRow: OxDataRow | undefined,
): OxDataRow[] {
  const path = new Set([parentRow]);
  const below = (parent: OxDataRow | undefined): OxDataRow[] => {
    filter.setVariable('parent', parent ?? {});
    const children = filter.execute(rows, { doNotSort: true }).filter((row) => !path.has(row));
    const descendants = children.flatMap((child) => {
      path.add(child);
      const found = below(child);
      path.delete(child);
      return found;
    });
    return [...children, ...descendants];
  };
  return below(parentRow);
}

function readEntry(relation: OxParentRelation, filter: OxRowMatcher): OxCriteriaElement[] {
  const { childColumns, preFilter, postFilter } = relation;
  const parentColumns = parentColumnsOf(relation);
  if (!childColumns) {
    return [equalsParent(relation.childColumn ?? '', parentColumns[0])];
  }
  const parentValues = () => filter.getVariable<OxDataRow>('parentValues') ?? {};
  filter.setPreFilterCallback((rows) => {
    const parent = filter.getVariable<OxDataRow>('parent');
    filter.setVariable(
      'parentValues',
      Object.fromEntries(parentColumns.map((column) => [column, parent?.[column]])),
    );
    return preFilter?.(parentValues(), rows);
  });
  if (postFilter) {
    filter.setPostFilterCallback((rows) => postFilter(parentValues(), rows));
  }
  const pairs = childColumns.slice(0, parentColumns.length);
  if (!relation.filter) {
    return pairs.map((column, index) => equalsParent(column, parentColumns[index]));
  }
  const decide = relation.filter;
  const item = OxCriteriaBuilder.fn(childColumns, (...values) =>
    decide(
      Object.fromEntries(pairs.map((column, index) => [column, values[index]])),
      parentValues(),
    ),
  );
  item.criteria.value = parentColumns.join(',');
  return [item];
}

function equalsParent(childColumn: string, parentColumn: string): OxCriteriaElement {
  return OxCriteriaBuilder.eq(childColumn, `{$parent.${parentColumn}}`);
}
