import { millisecondsInDay } from 'date-fns/constants';
import {
  OxCriteriaJoin,
  OxCriteriaOperatorSymbol,
  OxCriteriaValueType,
} from '@platform/core/enums/data-enums';
import { oxFormat } from '@platform/core/utils/text';
import { isDate } from '@platform/core/utils/types';
import { OxCriteriaGroup, getExpressionTopGroup } from './criteria-items';
import type { OxCriteriaElement, OxCriteriaItem, OxCriteriaRecord } from './criteria-items';

/** One comparison on its way into a text; a callback may change its parts. */
export interface OxCriteriaDescription {
  criteria: OxCriteriaRecord;
  /** The join before the comparison, or an empty text. */
  join: string;
  notOperator: string;
  column: string;
  operator: string;
  value: string;
  template: string;
  /** The text that is written when the callback returns nothing. */
  result: string;
}

export type OxCriteriaDescriber = (
  description: OxCriteriaDescription,
) => OxCriteriaDescription | undefined;

const template = '{0}{1}({2} {3} {4})';

/** The criteria as a text for people and messages. */
export function toText(list?: OxCriteriaElement[]): string {
  return writeList(list, () => undefined);
}

/** The criteria as a text that can be parsed again. */
export function toCode(
  list?: OxCriteriaElement[],
  describe: OxCriteriaDescriber = defaultCriteriaParsing,
): string {
  return writeList(list, describe);
}

/** Writes the six comparisons by their symbols, as the parser reads them. */
export function defaultCriteriaParsing(description: OxCriteriaDescription): OxCriteriaDescription {
  const symbols: Record<string, string> = OxCriteriaOperatorSymbol;
  description.operator = symbols[description.operator] ?? description.operator;
  return description;
}

function writeList(list: OxCriteriaElement[] | undefined, describe: OxCriteriaDescriber): string {
  const group = getExpressionTopGroup(list, true);
  if (!group) {
    return '';
  }
  const text = writeChildren(group, describe);
  return list![0] instanceof OxCriteriaGroup || list!.length === 1 ? text : `(${text})`;
}

function writeChildren({ group }: OxCriteriaGroup, describe: OxCriteriaDescriber): string {
  return group.criteria.reduce((text, element) => {
    const join = text && (group.operator === OxCriteriaJoin.or ? ' or ' : ' and ');
    if (element instanceof OxCriteriaGroup) {
      return `${text}${join}${element.negate ? 'not ' : ''}(${writeChildren(element, describe)})`;
    }
    return text + writeItem(element, join, describe);
  }, '');
}

function writeItem(item: OxCriteriaItem, join: string, describe: OxCriteriaDescriber): string {
  const { criteria } = item;
  const { column, operator } = criteria;
  const notOperator = item.negate ? 'not ' : '';
  if (operator === 'true' || operator === 'false') {
    return `${join}${notOperator}(${operator})`;
  }
  const value = writeValue(criteria.value, criteria.valueType);
  const result = oxFormat(template, join, notOperator, column, operator, value);
  const description = describe({
    criteria,
    join,
    notOperator,
    column,
    operator,
    value,
    template,
    result,
  });
  return description
    ? oxFormat(
        description.template,
        description.join,
        description.notOperator,
        description.column,
        description.operator,
        description.value,
      )
    : result;
}

function writeValue(value: unknown, valueType?: OxCriteriaValueType): string {
  if (Array.isArray(value)) {
    return `(${value.map((element) => writeValue(element, valueType)).join(',')})`;
  }
  if (isDate(value)) {
    return `'${writeDay(value)}'`;
  }
  return valueType === OxCriteriaValueType.string
    ? `'${String(value).replaceAll("'", "''")}'`
    : String(value);
}

/** The day of a date: of a mere day, which is held as midnight UTC, that very day. */
function writeDay(date: Date): string {
  const isMereDay = date.getTime() % millisecondsInDay === 0;
  const [year, month, day] = isMereDay
    ? [date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate()]
    : [date.getFullYear(), date.getMonth(), date.getDate()];
  const pad = (number: number, length: number) => String(number).padStart(length, '0');
  return `${pad(year, 4)}-${pad(month + 1, 2)}-${pad(day, 2)}`;
}
