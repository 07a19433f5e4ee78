import { HttpParams } from '@angular/common/http';
import { OxFilterOperator } from '@platform/core/enums/rest-enums';
import { quote } from './rest-path';

type ODataValue = string | number | boolean | bigint;
/** Names as a text, a list, or a record whose member names count. */
type ODataNames = string | readonly string[] | Record<string, unknown>;

export interface OxWhereOptions {
  /** Joins the expression with "or"; otherwise with "and". */
  or?: boolean;
  not?: boolean;
  /** The text value is a GUID. */
  guid?: boolean;
  /** Leaves the expression in `whereExpression` alone and the filter as it is. */
  returnExpression?: boolean;
}

export interface OxWhereMathOptions extends OxWhereOptions {
  mathFunction: string;
  mathOperand: ODataValue;
  mathCompare: string;
}

export interface OxWhereItem {
  column: string;
  op: OxFilterOperator;
  value: ODataValue;
  params?: OxWhereOptions;
}

const comparisonSigns: Record<string, string> = {
  gt: '>',
  ge: '>=',
  lt: '<',
  le: '<=',
  eq: '=',
  ne: '!=',
};

/** Builds the query options of an OData request step by step. */
export class OxODataQuery {
  /** The expression built last. */
  whereExpression = '';
  private query: Record<string, ODataValue> = {};

  setType(value: string): this {
    this.query['type'] = value;
    return this;
  }

  setTop(count: number): this {
    return this.setWholeNumber('$top', count);
  }

  setSkip(count: number): this {
    return this.setWholeNumber('$skip', count);
  }

  /** The columns to sort by; in a record, a true value sorts its column downwards. */
  setOrderBy(columns: ODataNames): this {
    return this.setNames('$orderby', columns, ' desc');
  }

  setSelect(columns: ODataNames): this {
    return this.setNames('$select', columns);
  }

  setExpands(names: ODataNames): this {
    return this.setNames('$expand', names);
  }

  /** Asks for equality with each value of the record that is set. */
  setFilter(values: Record<string, unknown>): this {
    for (const [column, value] of Object.entries(values)) {
      if (value) {
        this.addToFilter(`${column} eq ${quote(String(value))}`);
      }
    }
    return this;
  }

  /** Adds a comparison; nothing happens without a column or a value. */
  setWhere(
    column: string,
    op: OxFilterOperator,
    value: ODataValue | null | undefined,
    options: OxWhereOptions = {},
  ): this {
    if (!column || value === null || value === undefined) {
      return this;
    }
    return this.addExpression(compare(column, op, value, options), options);
  }

  setWhereMath(column: string, value: ODataValue, options: OxWhereMathOptions): this {
    const { mathFunction, mathOperand, mathCompare } = options;
    const parts = [column, mathFunction, mathOperand, mathCompare, value];
    return this.addExpression(parts.join(' '), options);
  }

  /** Compares a part of a date ("year", "month" ...). */
  setWhereDate(
    column: string,
    datePart: string,
    value: ODataValue,
    options: OxWhereOptions = {},
  ): this {
    return this.addExpression(`${datePart}(${column}) eq ${value}`, options);
  }

  /** Adds one group of comparisons, joined among themselves as the group is to the filter. */
  setWhereItems(items: readonly OxWhereItem[], options: OxWhereOptions = {}): this {
    const group = items.map(({ column, op, value, params }) => {
      this.whereExpression = '';
      this.setWhere(column, op, value, { ...params, returnExpression: true });
      return `(${this.whereExpression})`;
    });
    this.whereExpression = '';
    return group.length
      ? this.setWhereCustom(`(${group.join(options.or ? ' or ' : ' and ')})`, options.or)
      : this;
  }

  setWhereCustom(expression: string, or = false): this {
    this.addToFilter(expression, or);
    return this;
  }

  /** The collected options; the builder starts anew. */
  compose(): Record<string, ODataValue> {
    const { query } = this;
    this.reset();
    return query;
  }

  /** The options as a query text, behind the address when one is given. */
  getOdataUrl(base?: string): string {
    const query = Object.entries(this.query)
      .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
      .join('&');
    return base ? `${base}?${query}` : query;
  }

  getHttpParams(): HttpParams {
    return new HttpParams({ fromObject: this.query as Record<string, string> });
  }

  reset(): void {
    this.query = {};
  }

  /** The filter with signs in place of the operators' names. */
  getFilterParamEquivalent(): string {
    const filter = String(this.query['$filter'] ?? '');
    // A quoted text matches whole and stays as it is.
    return filter.replace(
      /'[^']*'|\b(?:gt|ge|lt|le|eq|ne)\b/gi,
      (match) => comparisonSigns[match.toLowerCase()] ?? match,
    );
  }

  private setWholeNumber(name: string, value: number): this {
    if (Number.isInteger(value)) {
      this.query[name] = value;
    }
    return this;
  }

  private setNames(name: string, names: ODataNames, trueSuffix = ''): this {
    const text = joinNames(names, trueSuffix);
    if (text) {
      this.query[name] = text;
    }
    return this;
  }

  private addExpression(expression: string, options: OxWhereOptions): this {
    this.whereExpression = expression;
    if (!options.returnExpression) {
      this.addToFilter(expression, options.or);
    }
    return this;
  }

  private addToFilter(expression: string, or = false): void {
    const filter = this.query['$filter'];
    this.query['$filter'] = filter ? `${filter}${or ? ' or ' : ' and '}${expression}` : expression;
  }
}

function compare(
  column: string,
  op: OxFilterOperator,
  value: ODataValue,
  { not, guid }: OxWhereOptions,
): string {
  const text = quote(String(value));
  switch (op) {
    case OxFilterOperator.startswith:
    case OxFilterOperator.endswith:
      return `${not ? 'not ' : ''}${op}(${column},${text}) eq true`;
    case OxFilterOperator.contains:
      return `indexof(${column},${text}) ${not ? 'lt' : 'ge'} 0`;
  }
  const isText = typeof value === 'string';
  const isGuid = (isText && guid) || column === 'SysRowID';
  return `${column} ${op} ${isGuid ? 'guid' : ''}${isText ? text : value}`;
}

function joinNames(names: ODataNames, trueSuffix: string): string {
  if (typeof names === 'string') {
    return names;
  }
  if (Array.isArray(names)) {
    return names.join(',');
  }
  return Object.entries(names)
    .map(([name, value]) => name + (value ? trueSuffix : ''))
    .join(',');
}
