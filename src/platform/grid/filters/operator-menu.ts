/*
 * Draws the buttons for a filter cell and passes each press back to it. It keeps no operator of
 * its own: title, check mark and clear button are read from the cell whenever they are needed.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { OxContextMenu } from '@platform/components/menu/context-menu';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import type { OxValueModel } from '@platform/components/base/value-component';
import { gridStrings } from '../model/grid-strings';
import type { OxGridValueFilter } from './value-filter';

/** The buttons beside the value of a filter: one takes it back, the other lists how to compare. */
@Component({
  selector: 'ox-grid-operator-menu',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxContextMenu],
  template: `
    @if (cell.hasFilter) {
      <button
        type="button"
        class="mdi mdi-close"
        [attr.aria-label]="strings.clear"
        (click)="cell.clearFilter()"
      ></button>
    }
    <button
      #opener
      type="button"
      class="mdi mdi-filter-outline"
      aria-haspopup="menu"
      [title]="operatorText"
    ></button>
    <ox-context-menu #menu showOn="click" [target]="opener" (oxOnPopupOpen)="menu.items = items" />
  `,
})
export class OxGridOperatorMenu {
  @Input({ required: true }) cell!: OxGridValueFilter<OxValueModel>;

  protected readonly strings = gridStrings;

  protected get operatorText(): string {
    const { operatorList, operator } = this.cell;
    // The cell's operator must be in its list, because the result of the search is used without a
    // check. This includes the default operator, and `between` wherever the cell can fall back to
    // it.
    return operatorList.find(({ value }) => value === operator)!.text;
  }

  /**
   * Built anew at each opening of the menu, so the check mark follows an operator that changed
   * since the last one.
   */
  protected get items(): OxContextMenuItem[] {
    const { cell } = this;
    return cell.operatorList.map(({ text, value }) => ({
      text,
      icon: value === cell.operator ? 'mdi mdi-check' : undefined,
      // Choosing an operator applies it at once, without the pause that typing has.
      onAction: () => cell.changeOperator(value),
    }));
  }
}
