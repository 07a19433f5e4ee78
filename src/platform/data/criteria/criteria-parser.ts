/*
 * Turns a condition text into a tree of criteria, and hands the writing of trees to the text
 * helpers. The tokenizer first shortens the text to a line of keys separated by spaces, with a map
 * from each key to its token. That line is split, checked for order and joined into groups, and a
 * block in parentheses goes through the same steps again. All steps add to the tokenizer's one
 * list of errors, and a single error makes the whole result empty.
 */
import {
  OxCriteriaNodeKind,
  OxCriteriaOperator,
  OxCriteriaValueType,
} from '@platform/core/enums/data-enums';
import { removeDoubleSpaces } from '@platform/core/utils/text';
import { OxCriteriaBuilder, getExpressionTopGroup } from './criteria-items';
import type { OxCriteriaElement, OxCriteriaItem, OxItemOperator } from './criteria-items';
import { defaultCriteriaParsing, toCode, toText } from './criteria-text';
import type { OxCriteriaDescriber } from './criteria-text';
import { OxCriteriaTokenizer } from './criteria-tokenizer';
import type {
  OxCriteriaParseOptions,
  OxCriteriaToken,
  OxCriteriaTokenType,
} from './criteria-tokenizer';

/**
 * Only signs are listed. Word operators such as "contains" aren't found here and are passed on as
 * they are.
 */
const operators: Record<string, OxItemOperator> = {
  '=': OxCriteriaOperator.eq,
  '<>': OxCriteriaOperator.neq,
  '>': OxCriteriaOperator.gt,
  '>=': OxCriteriaOperator.ge,
  '<': OxCriteriaOperator.lt,
  '<=': OxCriteriaOperator.le,
};
/**
 * For a comparison with its column on the right: "100 < amount" becomes amount > 100. Signs that
 * read the same both ways need no entry.
 */
const mirrored: Record<string, string> = { '>': '<', '<': '>', '>=': '<=', '<=': '>=' };

const joinError = 'a join must be surrounded by criteria or block';
const missingJoinError = 'arguments or expression blocks must have a join';
const operatorError = 'operators must be surrounded by arguments or blocks';

/** Reads a condition such as "status = 'Open' and amount > 100", and writes it. */
export class OxCriteriaParser {
  static readonly getExpressionTopGroup = getExpressionTopGroup;
  static readonly defaultCriteriaParsing = defaultCriteriaParsing;

  /**
   * Replaced on every parse. The first one lets the errors be asked for before anything was
   * parsed.
   */
  private tokenizer = new OxCriteriaTokenizer();

  /** The criteria in a list of one element; an empty list for a blank text and after an error. */
  parse(text: string, options: OxCriteriaParseOptions = {}): OxCriteriaElement[] {
    // Comes before the check for a blank text, so that the errors of an earlier parse are gone in
    // that case too.
    this.tokenizer = new OxCriteriaTokenizer();
    if (!text?.trim()) {
      return [];
    }
    // Both checks below count on errors being added to this very array, by the tokenizer and by
    // the steps of this class.
    const { errors } = this.tokenizer;
    const line = this.tokenizer.read(text, options);
    const result = errors.length ? undefined : this.parseGroup(line);
    if (errors.length) {
      // Repeated reasons are logged once, while getLastErrors still gives every one of them.
      const reasons = [...new Set(errors)].join(',');
      console.log(`Errors in criteria parser for expression: ${text} Errors: ${reasons}`);
    }
    return result ? [result] : [];
  }

  getLastErrors(): string[] {
    return this.tokenizer.errors;
  }

  toString(list?: OxCriteriaElement[]): string {
    return toText(list);
  }

  toCode(list?: OxCriteriaElement[], describe?: OxCriteriaDescriber): string {
    return toCode(list, describe);
  }

  /** Builds the tree of one line; nothing, with an error noted, when it makes no sense. */
  private parseGroup(text: string): OxCriteriaElement | undefined {
    // The line is split at single spaces later, where a spare space would yield an empty part and
    // count as an invalid token.
    const line = removeDoubleSpaces(text).trim();
    // Complete blocks have been replaced by keys, so a parenthesis that is left lacks its partner:
    // "(a = 1" misses the closing one. If both kinds are left, the opening one is reported.
    if (line.includes(')') || line.includes('(')) {
      return this.fail(`missing ${line.includes(')') ? 'opening' : 'closing'} parenthesis`);
    }
    const parts = this.readParts(line);
    if (!parts) {
      return undefined;
    }
    // Happens when the line holds nothing but "not", which marks the next element and is no part
    // itself.
    if (!parts.length) {
      return this.fail('no expression to evaluate');
    }
    const fault = findFault(parts);
    if (fault) {
      return this.fail(fault);
    }
    // Every operand is read before giving up, so the errors of several blocks are gathered in one
    // go.
    const operands = parts
      .filter((part) => part.kind !== OxCriteriaNodeKind.join)
      .map((part) => this.readOperand(part));
    if (operands.includes(undefined)) {
      return undefined;
    }
    // The order was checked above, so operands and joins alternate and there is one join fewer
    // than operands.
    return joinOperands(
      operands as OxCriteriaElement[],
      parts.filter((part) => part.kind === OxCriteriaNodeKind.join).map((part) => part.value),
    );
  }

  /** The elements of a line, those after a "not" marked; nothing when one doesn't belong there. */
  private readParts(line: string): OxCriteriaToken[] | undefined {
    // The list is shared by the whole text. Comparing with the count at the start keeps errors
    // from a neighbouring block from failing this line.
    const errorCount = this.tokenizer.errors.length;
    const parts: OxCriteriaToken[] = [];
    let isNot = false;
    for (const part of line.split(' ')) {
      const token = this.tokenizer.tokens.get(part);
      if (!token) {
        this.tokenizer.errors.push(`invalid token: ${part}`);
      } else if (token.kind === OxCriteriaNodeKind.argument) {
        this.tokenizer.errors.push(`invalid argument outside of criteria: ${String(token.value)}`);
      } else if (token.kind === OxCriteriaNodeKind.not) {
        isNot = true;
      } else {
        token.isNot = isNot;
        isNot = false;
        parts.push(token);
      }
    }
    return this.tokenizer.errors.length > errorCount ? undefined : parts;
  }

  private readOperand(token: OxCriteriaToken): OxCriteriaElement | undefined {
    const element =
      token.kind === OxCriteriaNodeKind.block
        ? this.parseGroup(token.value as string)
        : this.getCriteria(token);
    // A block or comparison that failed is undefined and stays so, which tells parseGroup to stop.
    return token.isNot ? element?.not() : element;
  }

  private getCriteria(criteria: OxCriteriaToken): OxCriteriaItem | undefined {
    // The token's value is again a text of keys: one for a column standing alone, three for a
    // comparison.
    const [first, operatorToken, second] = (criteria.value as string)
      .split(' ')
      .map((key) => this.tokenizer.tokens.get(key)!);
    if (!operatorToken) {
      // A column alone is a test for true, so "active" reads as active = true.
      return typed(OxCriteriaBuilder.eq(first.value as string, true), OxCriteriaValueType.boolean);
    }
    const isSwapped = first.type !== 'column';
    const [column, value] = isSwapped ? [second, first] : [first, second];
    // After the swap this can only fail when neither side is a column, as in "1 = 2".
    if (column.type !== 'column') {
      return this.fail('a comparison must name a column');
    }
    const sign = operatorToken.value as string;
    const operator = (isSwapped && mirrored[sign]) || sign;
    // A list holds the keys of its elements, which have to be looked up once more to get their
    // values.
    const list = value.type === 'in' ? (value.value as string[]) : undefined;
    const elements = list?.map((key) => this.tokenizer.tokens.get(key)!);
    // A list takes its value type from its first element, so ('A', 'B') counts as string.
    return typed(
      OxCriteriaBuilder.makeCriteria({
        operator: operators[operator] ?? (operator as OxItemOperator),
        column: column.value as string,
        value: elements ? elements.map((element) => element.value) : value.value,
      }),
      (elements ? elements[0] : value).type,
    );
  }

  /**
   * Returns undefined so that callers can note an error and give up in one statement.
   */
  private fail(error: string): undefined {
    this.tokenizer.errors.push(error);
  }
}

function typed(item: OxCriteriaItem, type: OxCriteriaTokenType): OxCriteriaItem {
  // Other token types leave the value type unset, so a text such as "{ParentCust}" can still be
  // taken as a reference.
  if (type in OxCriteriaValueType) {
    item.criteria.valueType = type as OxCriteriaValueType;
  }
  return item;
}

/** Why the elements of a line can't stand in this order, or nothing. */
function findFault(parts: OxCriteriaToken[]): string | undefined {
  // Accepts a missing part, so a join at either end of the line counts as lacking a neighbour.
  const isOperand = (part?: OxCriteriaToken) =>
    part?.kind === OxCriteriaNodeKind.criteria || part?.kind === OxCriteriaNodeKind.block;
  const isJoin = (part: OxCriteriaToken) => part.kind === OxCriteriaNodeKind.join;
  if (
    parts.some((part, i) => isJoin(part) && !(isOperand(parts[i - 1]) && isOperand(parts[i + 1])))
  ) {
    return joinError;
  }
  if (parts.some((part, i) => isOperand(part) && parts[i + 1] && !isJoin(parts[i + 1]))) {
    return missingJoinError;
  }
  // After the checks above an operator can only be left at the start of the line, as in a lone
  // "=".
  return parts.some((part) => part.kind === OxCriteriaNodeKind.operator)
    ? operatorError
    : undefined;
}

/** Joins operands, "and" binding tighter than "or". */
function joinOperands(operands: OxCriteriaElement[], joins: unknown[]): OxCriteriaElement {
  // Each run collects operands linked by "and", and an "or" opens a new run. For "a or b and c"
  // the runs are [a] and [b, c], which gives or(a, and(b, c)).
  const runs = [[operands[0]]];
  joins.forEach((join, index) => {
    if (join === 'AND') {
      runs[runs.length - 1].push(operands[index + 1]);
    } else {
      runs.push([operands[index + 1]]);
    }
  });
  // A run of one stays as it is, so no group is made for a single element.
  const terms = runs.map((run) => (run.length > 1 ? OxCriteriaBuilder.and(...run) : run[0]));
  return terms.length > 1 ? OxCriteriaBuilder.or(...terms) : terms[0];
}
