import { ChangeDetectionStrategy, Component } from '@angular/core';
import { convertToDate } from '@platform/core/utils/conversions';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import type { OxDatePickerModel } from '@platform/inputs/date-picker/date-picker';
import { OxGridOperatorMenu } from './operator-menu';
import { OxGridValueFilter } from './value-filter';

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
export class OxGridDateFilter extends OxGridValueFilter<OxDatePickerModel> {
  readonly operatorList = this.operators.dateFilterOperators();
  protected readonly defaultOperator = 'lte';
  protected readonly start = createModel();
  protected readonly end = createModel();
  protected override readonly allowsOpenRange = false;

  protected override read(value: unknown): Date | null {
    return convertToDate(value) ?? null;
  }
}
