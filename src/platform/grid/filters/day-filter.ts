/*
 * Gives the filters of days their operators, the one they begin with and their way of reading
 * values. Subclasses add the pickers and choose the type of their models.
 */
import { Directive } from '@angular/core';
import { convertToDate } from '@platform/core/utils/conversions';
import type { OxDateControlModel } from '@platform/inputs/date-field/date-control';
import { OxGridValueFilter } from './value-filter';

/** What the filters of days have in common, with times or without. */
@Directive()
export abstract class OxGridDayFilter<
  TModel extends OxDateControlModel,
> extends OxGridValueFilter<TModel> {
  /**
   * The base class is set up before this field, so its operators can be used here.
   */
  readonly operatorList = this.operators.dateFilterOperators();
  protected readonly defaultOperator = 'lte';
  protected override readonly allowsOpenRange = false;

  /**
   * A value that gives no date becomes null, never undefined.
   */
  protected override read(value: unknown): Date | null {
    return convertToDate(value) ?? null;
  }
}
