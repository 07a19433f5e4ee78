/*
 * Filters a column of days with times, in the same way as OxGridDateFilter but with pickers that
 * also take a time. The second picker is there while betweenFilterOperator holds, and the
 * operators and the reading of dates come from OxGridDayFilter.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { OxDateControlModel } from '@platform/inputs/date-field/date-control';
import { OxDateTimePicker } from '@platform/inputs/date-time-picker/date-time-picker';
import { OxGridDayFilter } from './day-filter';
import { OxGridOperatorMenu } from './operator-menu';

/**
 * A function rather than a constant, since each picker needs a model of its own.
 */
const createModel = (): OxDateControlModel => ({ updateOn: 'change', format: 'g' });

/** Filters a column of days with their times. */
@Component({
  selector: 'ox-grid-date-time-filter',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxDateTimePicker, OxGridOperatorMenu],
  template: `
    <ox-date-time-picker #first [model]="start" />
    @if (betweenFilterOperator) {
      <span class="ox-grid-range">-</span>
      <ox-date-time-picker #last [model]="end" />
    }
    <ox-grid-operator-menu [cell]="this" />
  `,
})
export class OxGridDateTimeFilter extends OxGridDayFilter<OxDateControlModel> {
  protected readonly start = createModel();
  protected readonly end = createModel();
  /**
   * Replaces the inherited pause, which OxGridDateFilter leaves as it is.
   */
  protected override readonly pause = 0;
}
