import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { isString } from '@platform/core/utils/types';
import { OxBindingService } from '../binding/binding-service';
import type { OxDataRow } from '../tables/data-row';
import { OxCriteria } from './criteria';
import type { OxCriteriaSource } from './criteria';
import { OxCriteriaEvaluator, prepareValue } from './criteria-evaluator';
import type { OxCriteriaNode, OxItemNode, OxItemOperands } from './criteria-evaluator';
import { OxCriteriaSort } from './criteria-sort';
import type { OxCriteriaParseOptions } from './criteria-tokenizer';
import { OxVariableSet } from './variable-set';

/** What a step before or after the criteria may answer. */
export interface OxFilterStepResult {
  /** Lets the rows through without looking at the criteria. */
  skip?: boolean;
  data?: OxDataRow[];
}

export type OxFilterStep = (rows: OxDataRow[]) => OxFilterStepResult | undefined | void;

export interface OxFilterOptions {
  doNotSort?: boolean;
  forceRebuild?: boolean;
}

/** Takes the rows that satisfy its criteria, in the order of its sort. */
export class OxDataFilter {
  readonly sort = new OxCriteriaSort();
  protected criteria?: OxCriteria;
  protected readonly evaluator = new OxCriteriaEvaluator();
  /** Built on first use and kept until the criteria are set again. */
  protected tree?: OxCriteriaNode;
  private variableSet?: OxVariableSet;
  private executionErrors: string[] = [];
  private preFilter?: OxFilterStep;
  private postFilter?: OxFilterStep;
  private readonly criteriaChanges = new Subject<OxCriteria>();

  /** The values that criteria read as "{$name}". */
  get variables(): OxVariableSet {
    return (this.variableSet ??= new OxVariableSet());
  }

  set(criteria: OxCriteria | OxCriteriaSource, options?: OxCriteriaParseOptions): void {
    if (criteria instanceof OxCriteria) {
      this.criteria = criteria;
    } else {
      this.criteria = new OxCriteria();
      this.criteria.set(criteria, options);
    }
    this.tree = undefined;
    this.criteriaChanges.next(this.criteria);
  }

  get(): OxCriteria | undefined {
    return this.criteria;
  }

  toString(): string {
    return this.criteria?.toString() ?? '';
  }

  clear(): void {
    if (this.criteria) {
      this.tree = undefined;
      this.criteria.clear();
      this.criteriaChanges.next(this.criteria);
    }
  }

  hasConditions(): boolean {
    return (this.criteria?.get().length ?? 0) > 0;
  }

  hasSort(): boolean {
    return this.sort.hasSort();
  }

  onCriteriaChange(): Observable<OxCriteria> {
    return this.criteriaChanges.asObservable();
  }

  /** The columns that decide which rows are shown, and where. */
  getColumns(): string[] {
    return [...new Set([...(this.criteria?.criteriaColumns() ?? []), ...this.sort.columns])];
  }

  getVariables(): OxVariableSet {
    return this.variables;
  }

  setVariable(name: string, value: unknown): void {
    this.variables.set(name, value);
  }

  getVariable<T = unknown>(name: string): T | undefined {
    return this.variables.get<T>(name);
  }

  hasVariables(): boolean {
    return (this.variableSet?.count ?? 0) > 0;
  }

  setPreFilterCallback(step?: OxFilterStep): void {
    this.preFilter = step;
  }

  setPostFilterCallback(step?: OxFilterStep): void {
    this.postFilter = step;
  }

  /** What went wrong since the last run began, such as columns that the rows lack. */
  getLastExecutionErrors(): string[] {
    return this.executionErrors;
  }

  getLastParseErrors(): string[] {
    return this.criteria?.getLastParseErrors() ?? [];
  }

  /** The names of the variables that the criteria read. */
  getValueVariables(): string[] {
    const names = new Set<string>();
    this.visitItems(({ criteriaItem: { argVariable, valueVariable } }) => {
      [argVariable, valueVariable].forEach((name) => name && names.add(name));
    });
    return [...names];
  }

  /** Whether each row is judged by itself, so that one that comes or goes leaves the others alone. */
  judgesEachRow(): boolean {
    let result = !this.preFilter && !this.postFilter;
    this.visitItems((node) => (result &&= this.readsOnlyTheRow(node)));
    return result;
  }

  /** The rows that satisfy the criteria, sorted; the given list itself when nothing applies. */
  execute(rows: OxDataRow[], options: OxFilterOptions = {}): OxDataRow[] {
    this.executionErrors = [];
    if (options.forceRebuild) {
      this.tree = undefined;
    }
    let result = rows;
    if (this.hasConditions() || this.preFilter) {
      this.parseAndPreprocess();
      const step = this.preFilter?.(result);
      result = step?.data ?? result;
      if (step?.skip !== true) {
        result = this.filterRows(result);
      }
    }
    if (this.hasSort() && !options.doNotSort) {
      result = this.sort.execute(result);
    }
    return this.postFilter?.(result)?.data ?? result;
  }

  /** Gets the criteria ready for a run, with the present values of their variables. */
  parseAndPreprocess(): void {
    this.tree ??= this.evaluator.getInternalStructure(this.criteria);
    this.visitItems((node) => this.prepareItem(node));
  }

  protected visitItems(visit: (node: OxItemNode) => void): void {
    if (this.tree) {
      this.evaluator.recursiveInternalElement(this.tree, visit);
    }
  }

  protected filterRows(rows: OxDataRow[]): OxDataRow[] {
    return this.tree ? rows.filter((row) => this.isMatch(row)) : rows;
  }

  protected isMatch(row: OxDataRow | undefined): boolean {
    return !this.tree || this.evaluator.evaluate(this.tree, (node) => this.readOperands(node, row));
  }

  protected findVariable(name: string): unknown {
    return this.variableSet?.get(name);
  }

  /** Whether a comparison depends on nothing that may change behind the filter's back. */
  protected readsOnlyTheRow({ element, criteriaItem }: OxItemNode): boolean {
    const { argVariable, valueVariable } = criteriaItem;
    return (
      element.criteria.operator !== 'fn' &&
      !element.varKeyCallback &&
      [argVariable, valueVariable].every((name) => !name || this.variables.hasVariable(name))
    );
  }

  protected readOperands(node: OxItemNode, row: OxDataRow | undefined): OxItemOperands {
    const { element, criteriaItem } = node;
    if (element.criteria.operator === 'fn') {
      return {
        result: element.callback?.(...element.columns.map((column) => row?.[column])) ?? false,
      };
    }
    const { argVariable, argColumn, valueColumn } = criteriaItem;
    const argument = argVariable ? this.findVariable(argVariable) : row?.[argColumn];
    if (argument === undefined && !criteriaItem.isColumnChecked) {
      criteriaItem.isColumnChecked = true;
      if (!argVariable && row) {
        this.checkColumn(row, argColumn);
      }
    }
    return {
      argument,
      value: valueColumn ? this.takeValue(node, row?.[valueColumn]) : criteriaItem.value,
    };
  }

  /** Notes an error, once a run, when a row has no such column at all. */
  protected checkColumn(row: OxDataRow, column: string): void {
    const error = `column not found: ${column}`;
    if (!(column in row) && !this.executionErrors.includes(error)) {
      this.executionErrors.push(error);
    }
  }

  /** A value read from a column. The first one that has a type decides how all are compared. */
  protected takeValue({ element, criteriaItem }: OxItemNode, cell: unknown): unknown {
    const { value, valueType } = prepareValue(cell, element.sensitiveCompare);
    criteriaItem.valueType ??= valueType;
    return value;
  }

  /** Works out where the two sides of a comparison come from. */
  protected prepareItem({ element, criteriaItem }: OxItemNode): void {
    const { column, value, valueType } = element.criteria;
    const argVariable = referenceIn(column);
    criteriaItem.argVariable = argVariable?.startsWith('$') ? argVariable.slice(1) : undefined;
    criteriaItem.argOxBinding =
      element.columnOxBound && !criteriaItem.argVariable
        ? OxBindingService.parseBinding(column)
        : undefined;
    // A value known to be a text is never a reference, whatever it looks like.
    const reference = isString(value) && !valueType ? value : '';
    const name = referenceIn(reference);
    if (name?.startsWith('$')) {
      criteriaItem.valueVariable = name.slice(1);
      this.keepValue(element.sensitiveCompare, criteriaItem, this.findVariable(name.slice(1)));
      return;
    }
    criteriaItem.valueColumn = name;
    if (reference.startsWith('[') && reference.endsWith(']')) {
      const binding = OxBindingService.parseBinding(reference);
      if (binding.view && binding.column) {
        criteriaItem.valueOxBinding = binding;
        criteriaItem.valueColumn = reference;
      }
    }
    if (!criteriaItem.valueColumn) {
      this.keepValue(element.sensitiveCompare, criteriaItem, value);
    }
  }

  private keepValue(
    caseSensitive: boolean,
    item: OxItemNode['criteriaItem'],
    value: unknown,
  ): void {
    const prepared = prepareValue(value, caseSensitive);
    item.value = prepared.value;
    item.valueType = prepared.valueType;
  }
}

/** What stands between the braces of a text that is nothing but "{...}". */
function referenceIn(text: string): string | undefined {
  return text.startsWith('{') && text.indexOf('}') === text.length - 1
    ? text.slice(1, -1)
    : undefined;
}
