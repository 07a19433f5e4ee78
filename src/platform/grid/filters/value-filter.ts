import { Directive, Input, ViewChild, inject } from '@angular/core';
import type { OnChanges, OnDestroy } from '@angular/core';
import type { OxValueComponent, OxValueModel } from '@platform/components/base/value-component';
import { isSameValue } from '@platform/components/base/same-value';
import { isMissing } from '@platform/core/utils/types';
import type { OxGridModel } from '../model/grid-model';
import type { OxGridCondition, OxGridFilter } from '../model/grid-state';
import { OxGridCustomFilterService } from './custom-filter-service';
import type { OxGridFilterOperator, OxGridOperatorItem } from './custom-filter-service';
import { conditionsOf, operatorsWithoutValue } from './filter-conditions';

/** How long the user must pause before what he enters filters the rows, in milliseconds. */
const pause = 500;

/**
 * Filters a column by a value and a way to compare, or by a range. Its template marks the control for
 * the value as `first`, and that for the end of a range as `last`.
 */
@Directive()
export abstract class OxGridValueFilter<TModel extends OxValueModel>
  implements OnChanges, OnDestroy
{
  /** The filter of the whole grid. */
  @Input() filter?: OxGridFilter;
  @Input({ required: true }) field!: string;
  @Input({ required: true }) gridModel!: OxGridModel;
  /** What screen readers call the field. */
  @Input() label = '';

  abstract readonly operatorList: readonly OxGridOperatorItem[];
  /** How values are compared until the user chooses. */
  protected abstract readonly defaultOperator: OxGridFilterOperator;
  protected abstract readonly start: TModel;
  protected abstract readonly end: TModel;
  /** Whether a range may lack one of its ends. */
  protected readonly allowsOpenRange: boolean = true;
  protected readonly pause: number = pause;
  protected readonly operators = inject(OxGridCustomFilterService);
  private chosenOperator?: OxGridFilterOperator;
  private timer?: ReturnType<typeof setTimeout>;

  @ViewChild('first')
  protected set startControl(control: OxValueComponent | undefined) {
    control?.registerOnChange(() => this.applySoon());
  }

  @ViewChild('last')
  protected set endControl(control: OxValueComponent | undefined) {
    control?.registerOnChange(() => this.applySoon());
  }

  /** Shows a filter that was set elsewhere, unless the user is entering another one. */
  ngOnChanges(): void {
    this.start.ariaLabel = this.end.ariaLabel = this.label;
    const conditions = conditionsOf(this.filter, this.field);
    if (this.timer === undefined && !isSameFilter(conditions, this.conditions)) {
      this.applyPreviousFilter(conditions);
    }
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  get operator(): OxGridFilterOperator {
    return this.chosenOperator ?? this.defaultOperator;
  }

  /** Whether the user chooses a range. */
  get betweenFilterOperator(): boolean {
    return this.operator === 'between';
  }

  get hasFilter(): boolean {
    const least = this.betweenFilterOperator ? 2 : 1;
    return conditionsOf(this.filter, this.field).length >= least;
  }

  isDisablingOperator(operator = this.operator): boolean {
    return operator !== 'between' && operatorsWithoutValue.includes(operator);
  }

  changeOperator(operator: OxGridFilterOperator): void {
    this.setOperator(operator);
    this.apply();
  }

  clearFilter(): void {
    this.start.value = null;
    this.end.value = null;
    this.changeOperator(this.defaultOperator);
  }

  private setOperator(operator: OxGridFilterOperator): void {
    this.chosenOperator = operator;
    this.start.disabled = this.isDisablingOperator();
    if (this.start.disabled) {
      this.start.value = null;
    }
  }

  private applyPreviousFilter(conditions: readonly OxGridCondition[]): void {
    const [first] = conditions;
    const from = conditions.find(({ operator }) => operator === 'gte');
    const to = conditions.find(({ operator }) => operator === 'lte');
    // Half a range looks like any other condition, unless users can't choose that one.
    const isChoosable = this.operatorList.some(({ value }) => value === first?.operator);
    const isRange = conditions.length === 2 && from && to;
    const operator = isRange || !isChoosable ? 'between' : first.operator;
    this.start.value = this.read((operator === 'between' ? from : first)?.value);
    this.end.value = operator === 'between' ? this.read(to?.value) : null;
    if (first) {
      this.setOperator(operator);
    } else if (this.isDisablingOperator()) {
      this.setOperator(this.defaultOperator);
    }
  }

  /** The control's value for one of a filter. */
  protected read(value: unknown): unknown {
    return value ?? null;
  }

  private applySoon(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.apply(), this.pause);
  }

  private apply(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    const { conditions, field } = this;
    if (!isSameFilter(conditions, conditionsOf(this.filter, field))) {
      this.gridModel.componentInstance!.filters.change(field, conditions);
    }
  }

  /** What the user has entered. */
  private get conditions(): OxGridCondition[] {
    const { field, operator, start, end } = this;
    if (this.isDisablingOperator(operator)) {
      return [{ field, operator, value: null } as OxGridCondition];
    }
    if (operator !== 'between') {
      return isMissing(start.value) ? [] : [{ field, operator, value: start.value }];
    }
    const range: OxGridCondition[] = [
      { field, operator: 'gte', value: start.value },
      { field, operator: 'lte', value: end.value },
    ];
    const given = range.filter(({ value }) => !isMissing(value));
    return this.allowsOpenRange || given.length === 2 ? given : [];
  }
}

function isSameFilter(one: readonly OxGridCondition[], other: readonly OxGridCondition[]): boolean {
  return (
    one.length === other.length &&
    one.every(
      ({ operator, value }, index) =>
        operator === other[index].operator && isSameValue(value, other[index].value),
    )
  );
}
