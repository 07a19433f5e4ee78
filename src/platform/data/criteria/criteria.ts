/*
 * Holds a list of condition elements together with the distinct columns they use and the errors of
 * the last parse. Everything enters through set, which parses a text or takes elements as they are
 * and then derives the columns. Walking, cloning and writing as text all work from that one list.
 */
import { OxCriteriaBuilder, OxCriteriaGroup, getExpressionTopGroup } from './criteria-items';
import type { OxCriteriaElement, OxCriteriaItem } from './criteria-items';
import { OxCriteriaParser } from './criteria-parser';
import type { OxCriteriaParseOptions } from './criteria-tokenizer';
import { toCode, toText } from './criteria-text';
import type { OxCriteriaDescriber } from './criteria-text';

/** What criteria can be made of; a text is parsed. */
export type OxCriteriaSource =
  string | boolean | OxCriteriaElement | OxCriteriaElement[] | null | undefined;

/** Conditions over rows, all of which must hold, and the columns they refer to. */
export class OxCriteria {
  private expr: OxCriteriaElement[] = [];
  private filterColumns: string[] = [];
  private lastParseErrors: string[] = [];

  set(source: OxCriteriaSource, options?: OxCriteriaParseOptions): void {
    // Reset first, because read fills the errors only when it parses a text.
    this.lastParseErrors = [];
    this.expr = this.read(source, options);
    this.filterColumns = [...new Set(itemsOf(this.expr).flatMap((item) => item.columns))];
  }

  get(): OxCriteriaElement[] {
    return this.expr;
  }

  getLastParseErrors(): string[] {
    return this.lastParseErrors;
  }

  /**
   * Starts a new list, so one handed out by get keeps its elements. The parse errors stay until
   * the next set.
   */
  clear(): void {
    this.expr = [];
    this.filterColumns = [];
  }

  /** Adds conditions; the list of columns stays as it is. */
  append(elements: OxCriteriaElement | OxCriteriaElement[]): void {
    // Changes the list in place; if set was given an array, that same array grows.
    this.expr.push(...[elements].flat());
  }

  toString(): string {
    return toText(this.expr);
  }

  toCode(describe?: OxCriteriaDescriber): string {
    return toCode(this.expr, describe);
  }

  /**
   * Going through set works out the columns afresh, including those of appended elements. Parse
   * errors are not carried over.
   */
  clone(): OxCriteria {
    const clone = new OxCriteria();
    clone.set(this.expr.map((element) => element.clone()));
    return clone;
  }

  criteriaColumns(): string[] {
    return this.filterColumns;
  }

  iterateCriteriaItems(element: OxCriteriaElement, visit: (item: OxCriteriaItem) => void): void {
    itemsOf([element]).forEach(visit);
  }

  /** Visits every group and comparison, groups before what they hold. */
  iterateCriteriaElements(visit: (element: OxCriteriaElement) => void): void {
    const walk = (element: OxCriteriaElement) => {
      visit(element);
      if (element instanceof OxCriteriaGroup) {
        element.group.criteria.forEach(walk);
      }
    };
    const top = getExpressionTopGroup(this.expr);
    if (top) {
      walk(top);
    }
  }

  private read(source: OxCriteriaSource, options?: OxCriteriaParseOptions): OxCriteriaElement[] {
    const word = typeof source === 'string' ? source.toLowerCase() : source;
    if (word === true || word === 'true') {
      return [OxCriteriaBuilder.true()];
    }
    // Must come before the test for an empty source, which would turn false into no conditions at
    // all.
    if (word === false || word === 'false') {
      return [OxCriteriaBuilder.false()];
    }
    if (typeof source !== 'string') {
      return Array.isArray(source) ? source : source ? [source as OxCriteriaElement] : [];
    }
    const parser = new OxCriteriaParser();
    const elements = parser.parse(source, options);
    this.lastParseErrors = parser.getLastErrors();
    return elements;
  }
}

/**
 * Flattens nested groups depth first, in reading order: a, (b, (c)) gives a, b, c.
 */
function itemsOf(elements: OxCriteriaElement[]): OxCriteriaItem[] {
  return elements.flatMap((element) =>
    element instanceof OxCriteriaGroup ? itemsOf(element.group.criteria) : [element],
  );
}
