/*
 * Supplies the text boxes, operators and default for a value filter; the base class does the
 * comparing, waiting and applying.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import { OxGridOperatorMenu } from './operator-menu';
import { OxGridValueFilter } from './value-filter';

/** Filters a column of texts. */
@Component({
  selector: 'ox-grid-text-filter',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxGridOperatorMenu, OxTextBox],
  template: `
    <ox-text-box #first [model]="start" />
    @if (betweenFilterOperator) {
      <span class="ox-grid-range">-</span>
      <ox-text-box #last [model]="end" />
    }
    <ox-grid-operator-menu [cell]="this" />
  `,
})
export class OxGridTextFilter extends OxGridValueFilter<OxTextBoxModel> {
  readonly operatorList = this.operators.textFilterOperators();
  protected readonly defaultOperator = 'contains';
  /**
   * The base class writes values, labels and the disabled state into these same two objects, so
   * they are kept for the life of the cell and changed in place.
   */
  protected readonly start: OxTextBoxModel = { updateOn: 'change' };
  protected readonly end: OxTextBoxModel = { updateOn: 'change' };
}
