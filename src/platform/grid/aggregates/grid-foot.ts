/*
 * Draws the table foot as a single row: an empty locked cell for each leading column, offset by
 * its left edge, then an aggregate cell for each shown column. Both lists come from
 * `grid.columns`, so these cells follow its order and leave out hidden columns.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import type { OxGrid } from '../grid';
import { OxGridAggregateCell } from './aggregate-cell';

/** The line below all rows, which stays in sight. */
@Component({
  selector: 'tfoot[oxGridFoot]',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxGridAggregateCell],
  template: `
    <tr role="row">
      @for (column of grid.columns.leading; track column.kind) {
        <td class="ox-grid-leading ox-grid-cell-locked" [style.left.px]="column.left"></td>
      }
      @for (column of grid.columns.shown; track column.oxGridColumn) {
        <td [oxGridAggregateCell]="column" [grid]="grid"></td>
      }
    </tr>
  `,
  host: { role: 'rowgroup', class: 'ox-grid-foot' },
})
export class OxGridFoot {
  @Input({ required: true }) grid!: OxGrid;
}
