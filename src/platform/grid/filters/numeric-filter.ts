/*
 * Supplies the number boxes, operators and default for a value filter, while the base class turns
 * what is entered into conditions. The template's `first` and `last` are the names by which the
 * base class finds the boxes to listen to.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import type { OxNumericBoxModel } from '@platform/inputs/numeric-box/numeric-box';
import { OxGridOperatorMenu } from './operator-menu';
import { OxGridValueFilter } from './value-filter';

/** Filters a column of numbers. */
@Component({
  selector: 'ox-grid-numeric-filter',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxGridOperatorMenu, OxNumericBox],
  template: `
    <ox-numeric-box #first [model]="start" />
    @if (betweenFilterOperator) {
      <span class="ox-grid-range">-</span>
      <ox-numeric-box #last [model]="end" />
    }
    <ox-grid-operator-menu [cell]="this" />
  `,
})
export class OxGridNumericFilter extends OxGridValueFilter<OxNumericBoxModel> {
  /**
   * The base class injects `operators` in its own field initializer, which runs before this one.
   */
  readonly operatorList = this.operators.numericFilterOperators();
  protected readonly defaultOperator = 'eq';
  protected readonly start: OxNumericBoxModel = { value: null, updateOn: 'change' };
  protected readonly end: OxNumericBoxModel = { value: null, updateOn: 'change' };

  /** "number" for whole numbers. */
  @Input()
  set filterFormat(format: string | undefined) {
    // Both ends change together, so a range can't mix whole numbers and decimals.
    this.start.decimals = this.end.decimals = format === 'number' ? 0 : undefined;
  }
}
