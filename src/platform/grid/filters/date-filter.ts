/*
 * Filters a column of days by one date picker, or by two while betweenFilterOperator holds. This
 * class adds just the pickers, their models and the operator menu, which gets the filter itself as
 * its cell. The operators and the reading of dates come from OxGridDayFilter.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import type { OxDatePickerModel } from '@platform/inputs/date-picker/date-picker';
import { OxGridDayFilter } from './day-filter';
import { OxGridOperatorMenu } from './operator-menu';

/**
 * Makes a new model with each call, so that the two ends of a range, and the filters of other
 * columns, share none.
 */
const createModel = (): OxDatePickerModel => ({ updateOn: 'change', activeView: 'year' });

/** Filters a column of days. */
@Component({
  selector: 'ox-grid-date-filter',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxDatePicker, OxGridOperatorMenu],
  template: `
    <ox-date-picker #first [model]="start" />
    @if (betweenFilterOperator) {
      <span class="ox-grid-range">-</span>
      <ox-date-picker #last [model]="end" />
    }
    <ox-grid-operator-menu [cell]="this" />
  `,
})
export class OxGridDateFilter extends OxGridDayFilter<OxDatePickerModel> {
  protected readonly start = createModel();
  protected readonly end = createModel();
}
