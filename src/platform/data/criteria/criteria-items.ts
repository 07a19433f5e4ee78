import { OxCriteriaJoin, OxCriteriaOperator } from '@platform/core/enums/data-enums';
import type { OxCriteriaValueType } from '@platform/core/enums/data-enums';
import { OxBindingService } from '../binding/binding-service';
import type { OxDataRow } from '../tables/data-row';

/** The operators beyond the six comparisons. */
export type OxItemOperator =
  | `${OxCriteriaOperator}`
  | 'contains'
  | 'starts'
  | 'ends'
  | 'in'
  | 'isNull'
  | 'isUndefined'
  | 'isEmpty'
  | 'isTrue'
  | 'isFalse'
  | 'isTruthy'
  | 'isFalsy'
  | 'fn'
  | 'true'
  | 'false';

export interface OxCriteriaRecord {
  operator: OxItemOperator;
  /** A column of the row, a binding to another view's current row, or a variable as "{$name}". */
  column: string;
  /**
   * What the column is compared with. The texts "{$variable}", "{column}" and "[view].[column]" are
   * references, unless `valueType` says that the value is a text.
   */
  value?: unknown;
  valueType?: OxCriteriaValueType;
  /** Whether the column belongs to another view. */
  columnOxBound?: boolean;
}

/** Decides about a row from the values of the columns that it asked for. */
// The function's author knows the types of the columns.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type OxCriteriaFunction = (...values: any[]) => unknown;

/** Names the variable to read for a row. */
export type OxVariableKeyFunction = (row: OxDataRow | undefined, name: string) => string;

export type OxCriteriaElement = OxCriteriaItem | OxCriteriaGroup;

/** One comparison. */
export class OxCriteriaItem {
  /** The columns that the comparison depends on. */
  columns: string[] = [];
  callback?: OxCriteriaFunction;
  varKeyCallback?: OxVariableKeyFunction;
  private isNegated = false;
  private isCaseSensitive = false;

  constructor(public criteria: OxCriteriaRecord) {}

  get negate(): boolean {
    return this.isNegated;
  }

  get sensitiveCompare(): boolean {
    return this.isCaseSensitive;
  }

  get columnOxBound(): boolean {
    return this.criteria.columnOxBound === true;
  }

  not(): this {
    this.isNegated = true;
    return this;
  }

  caseSensitive(): this {
    this.isCaseSensitive = true;
    return this;
  }

  clone(): OxCriteriaItem {
    return Object.assign(new OxCriteriaItem({ ...this.criteria }), {
      ...this,
      criteria: { ...this.criteria },
    });
  }
}

/** Comparisons and groups that must all hold, or one of which must hold. */
export class OxCriteriaGroup {
  private isNegatedGroup = false;

  constructor(public group: { operator: OxCriteriaJoin; criteria: OxCriteriaElement[] }) {}

  get negate(): boolean {
    return this.isNegatedGroup;
  }

  get isNegated(): boolean {
    return this.isNegatedGroup;
  }

  not(): this {
    this.isNegatedGroup = true;
    return this;
  }

  append(...elements: OxCriteriaElement[]): void {
    this.group.criteria.push(...elements);
  }

  clone(): OxCriteriaGroup {
    const { operator, criteria } = this.group;
    const clone = new OxCriteriaGroup({
      operator,
      criteria: criteria.map((element) => element.clone()),
    });
    return this.isNegatedGroup ? clone.not() : clone;
  }
}

/** Makes criteria in code. */
export class OxCriteriaBuilder {
  static readonly eq = comparison(OxCriteriaOperator.eq);
  static readonly neq = comparison(OxCriteriaOperator.neq);
  static readonly gt = comparison(OxCriteriaOperator.gt);
  static readonly ge = comparison(OxCriteriaOperator.ge);
  static readonly lt = comparison(OxCriteriaOperator.lt);
  static readonly le = comparison(OxCriteriaOperator.le);
  static readonly contains = comparison('contains');
  static readonly starts = comparison('starts');
  static readonly ends = comparison('ends');
  static readonly in = comparison('in') as (column: string, list: unknown[]) => OxCriteriaItem;
  static readonly isNull = test('isNull');
  static readonly isUndefined = test('isUndefined');
  static readonly isEmpty = test('isEmpty');
  static readonly isTrue = test('isTrue');
  static readonly isFalse = test('isFalse');
  static readonly isTruthy = test('isTruthy');
  static readonly isFalsy = test('isFalsy');

  /** Lets a function decide, which is given the values of the columns. */
  static fn(columns: string[], callback: OxCriteriaFunction): OxCriteriaItem {
    const item = new OxCriteriaItem({ operator: 'fn', column: columns.join(','), value: '' });
    item.columns = columns;
    item.callback = callback;
    return item;
  }

  static true(): OxCriteriaItem {
    return makeCriteria({ operator: 'true', column: '', value: true });
  }

  static false(): OxCriteriaItem {
    return makeCriteria({ operator: 'false', column: '', value: false });
  }

  /** Compares a variable whose name is worked out for each row. */
  static isVarByKeyEq(
    variableKey: OxVariableKeyFunction,
    name: string,
    value: unknown,
  ): OxCriteriaItem {
    const item = new OxCriteriaItem({ operator: 'eq', column: `{$${name}}`, value });
    item.varKeyCallback = variableKey;
    return item;
  }

  static and(...elements: OxCriteriaElement[]): OxCriteriaGroup {
    return new OxCriteriaGroup({ operator: OxCriteriaJoin.and, criteria: elements });
  }

  static or(...elements: OxCriteriaElement[]): OxCriteriaGroup {
    return new OxCriteriaGroup({ operator: OxCriteriaJoin.or, criteria: elements });
  }

  static readonly makeCriteria = makeCriteria;
}

/** The one group that stands for a list: its only group, or with `force` always a new and-group. */
export function getExpressionTopGroup(
  list: OxCriteriaElement[] | undefined,
  force = false,
): OxCriteriaGroup | undefined {
  if (!list?.length) {
    return undefined;
  }
  const [first] = list;
  return !force && list.length === 1 && first instanceof OxCriteriaGroup
    ? first
    : new OxCriteriaGroup({ operator: OxCriteriaJoin.and, criteria: list });
}

function makeCriteria(criteria: OxCriteriaRecord): OxCriteriaItem {
  const { column } = criteria;
  if (column.indexOf('.') > 0 && !column.startsWith('{$')) {
    const binding = OxBindingService.parseBinding(column);
    if (binding.view && binding.column) {
      criteria.columnOxBound = true;
    }
  }
  const item = new OxCriteriaItem(criteria);
  item.columns = column ? [column] : [];
  return item;
}

function comparison(operator: OxItemOperator) {
  return (column: string, value: unknown) => makeCriteria({ operator, column, value });
}

function test(operator: OxItemOperator) {
  return (column: string) => makeCriteria({ operator, column });
}
