import { OxCriteriaJoin, OxCriteriaValueType } from '@platform/core/enums/data-enums';
import { isDate, isDateString, isNullOrUndefined, isString } from '@platform/core/utils/types';
import type { OxParsedBinding } from '../binding/binding-event';
import type { OxCriteria } from './criteria';
import { OxCriteriaGroup, OxCriteriaItem, getExpressionTopGroup } from './criteria-items';
import type { OxCriteriaElement, OxItemOperator } from './criteria-items';
import { readDate } from './read-date';

/** The value of a column, unless there was no row to read it from. */
export interface OxCell {
  found: boolean;
  value?: unknown;
}

/** What a filter works out once for a comparison, to use for every row. */
export interface OxPreparedItem {
  value?: unknown;
  valueType?: OxCriteriaValueType;
  /** The column that the value is read from. */
  valueColumn?: string;
  valueOxBinding?: OxParsedBinding;
  /** What the value's column holds, where it is the same for every row. */
  valueCell?: OxCell;
  valueVariable?: string;
  argColumn: string;
  argOxBinding?: OxParsedBinding;
  argCell?: OxCell;
  argVariable?: string;
  /** Whether it is known that the rows have, or lack, the column. */
  isColumnChecked?: boolean;
}

/** A group or a comparison of the tree that is evaluated. */
export interface OxCriteriaNode {
  element: OxCriteriaElement;
  isGroup: boolean;
  isAnd: boolean;
  children: OxCriteriaNode[];
  criteriaItem: OxPreparedItem;
}

/** A node that stands for a comparison. */
export type OxItemNode = OxCriteriaNode & { element: OxCriteriaItem };

/** The two sides of a comparison for one row, or its result where nothing is left to compare. */
export interface OxItemOperands {
  argument?: unknown;
  value?: unknown;
  result?: unknown;
}

type Comparison = (argument: unknown, value: unknown, isDateCompare: boolean) => boolean;

/** Decides whether a tree of conditions holds. */
export class OxCriteriaEvaluator {
  getInternalStructure(criteria: OxCriteria | undefined): OxCriteriaNode | undefined {
    const top = getExpressionTopGroup(criteria?.get());
    return top && makeNode(top);
  }

  /** Whether the tree holds for one row, whose operands the callback reads. */
  evaluate(tree: OxCriteriaNode, readOperands: (node: OxItemNode) => OxItemOperands): boolean {
    const holds = (node: OxCriteriaNode): boolean => {
      const result = node.isGroup
        ? node.isAnd
          ? node.children.every(holds)
          : node.children.some(holds)
        : compare(node as OxItemNode, readOperands);
      return result !== node.element.negate;
    };
    return holds(tree);
  }

  recursiveInternalElement(tree: OxCriteriaNode, visit: (node: OxItemNode) => void): void {
    if (!tree.isGroup) {
      visit(tree as OxItemNode);
    }
    tree.children.forEach((child) => this.recursiveInternalElement(child, visit));
  }
}

/** Decides how a value is compared; texts are compared in lower case unless the item is strict. */
export function prepareValue(
  value: unknown,
  caseSensitive: boolean,
): { value: unknown; valueType?: OxCriteriaValueType } {
  const lowerCase = (text: string) => (caseSensitive ? text : text.toLowerCase());
  if (isDateString(value) || isDate(value)) {
    return { value, valueType: OxCriteriaValueType.date };
  }
  switch (typeof value) {
    case 'string':
      return { value: lowerCase(value), valueType: OxCriteriaValueType.string };
    case 'number':
      return { value, valueType: OxCriteriaValueType.number };
    case 'boolean':
      return { value, valueType: OxCriteriaValueType.boolean };
    default:
      return {
        value: Array.isArray(value)
          ? value.map((element) => (isString(element) ? lowerCase(element) : element))
          : value,
      };
  }
}

function makeNode(element: OxCriteriaElement): OxCriteriaNode {
  const group = element instanceof OxCriteriaGroup ? element.group : undefined;
  return {
    element,
    isGroup: group !== undefined,
    isAnd: group?.operator === OxCriteriaJoin.and,
    children: group?.criteria.map(makeNode) ?? [],
    criteriaItem: { argColumn: element instanceof OxCriteriaItem ? element.criteria.column : '' },
  };
}

const valueTests: Partial<Record<OxItemOperator, (value: unknown) => boolean>> = {
  isNull: (value) => value === null,
  isUndefined: (value) => value === undefined,
  isEmpty: (value) => value === '',
  isTrue: (value) => value === true,
  isFalse: (value) => value === false,
  isTruthy: Boolean,
  isFalsy: (value) => !value,
};

const comparisons: Partial<Record<OxItemOperator, Comparison>> = {
  eq: isEqual,
  neq: (argument, value, isDateCompare) => !isEqual(argument, value, isDateCompare),
  gt: (argument, value, isDateCompare) =>
    isDateCompare && argument && value
      ? timeOf(argument) > timeOf(value)
      : (argument as number) > (value as number),
  ge: (argument, value) => (argument as number) >= (value as number),
  lt: (argument, value) => (argument as number) < (value as number),
  le: (argument, value) => (argument as number) <= (value as number),
  in: (argument, value) => Array.isArray(value) && value.includes(argument),
};

const textSearches: Partial<Record<OxItemOperator, (text: string, part: string) => boolean>> = {
  contains: (text, part) => text.includes(part),
  starts: (text, part) => text.startsWith(part),
  ends: (text, part) => text.endsWith(part),
};

function compare(node: OxItemNode, readOperands: (node: OxItemNode) => OxItemOperands): boolean {
  const { criteria, sensitiveCompare } = node.element;
  const { operator } = criteria;
  if (operator === 'true' || operator === 'false') {
    return operator === 'true';
  }
  const operands = readOperands(node);
  if (operands.result === true || operands.result === false) {
    return operands.result;
  }
  const test = valueTests[operator];
  if (test) {
    return test(operands.argument);
  }
  let { argument, value } = operands;
  const search = textSearches[operator];
  if (search) {
    // A search for a date in a text is a search for that text. An empty cell holds nothing.
    const lowerCase = (text: string) => (sensitiveCompare ? text : text.toLowerCase());
    return (
      !isNullOrUndefined(argument) && search(lowerCase(textOf(argument)), lowerCase(textOf(value)))
    );
  }
  const isDateCompare = node.criteriaItem.valueType === OxCriteriaValueType.date;
  if (isDateCompare) {
    argument = toDate(argument);
    value = toDate(value);
  }
  if (isString(argument) && !sensitiveCompare) {
    argument = argument.toLowerCase();
  }
  return comparisons[operator]?.(argument, value, isDateCompare) ?? false;
}

function isEqual(argument: unknown, value: unknown, isDateCompare: boolean): boolean {
  return isDateCompare && isDate(argument) && isDate(value)
    ? argument.getTime() === value.getTime()
    : argument === value;
}

function textOf(value: unknown): string {
  return isDate(value) ? value.toISOString() : String(value);
}

function toDate(value: unknown): unknown {
  return isDateString(value) ? (readDate(value) ?? value) : value;
}

function timeOf(value: unknown): number {
  const date = isString(value) ? readDate(value) : new Date(value as Date | number);
  return date?.getTime() ?? NaN;
}
