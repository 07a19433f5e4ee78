/*
 * Draws one cell in the foot of a grid or of a group. A template from the column wins; without
 * one, the dropdown with the computed values appears if the column asks for any, and otherwise the
 * cell stays empty. The group input decides which of the column's options are consulted and which
 * rows the values cover.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Input,
  TemplateRef,
  ViewEncapsulation,
} from '@angular/core';
import type { OxDrawnColumn } from '../columns/grid-columns';
import type { OxGrid } from '../grid';
import type { OxGridAggregateContext } from '../model/grid-column';
import type { OxGridGroup } from '../model/grid-state';
import { OxGridAggregateDropdown } from './aggregate-dropdown';

/** What stands below the rows of a column, all or those of a group. */
@Component({
  selector: 'td[oxGridAggregateCell]',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxGridAggregateDropdown],
  template: `
    @if (template) {
      <ng-container [ngTemplateOutlet]="template" [ngTemplateOutletContext]="context" />
    } @else if (hasValues) {
      <ox-grid-aggregate-dropdown [grid]="grid" [column]="column.oxGridColumn" [group]="group" />
    }
  `,
  host: {
    role: 'gridcell',
    '[class]': 'column.cellClass + " " + (column.oxGridColumn.footerClass ?? "")',
    '[class.ox-grid-cell-locked]': 'column.locked',
    '[style]': 'column.oxGridColumn.footerStyle',
    '[style.left.px]': 'column.locked ? column.left : null',
    '[attr.aria-colindex]': 'column.line',
  },
})
export class OxGridAggregateCell {
  @Input({ required: true }) grid!: OxGrid;
  @Input({ required: true, alias: 'oxGridAggregateCell' }) column!: OxDrawnColumn;
  /** Missing below all rows. */
  @Input() group?: OxGridGroup;

  protected get template(): TemplateRef<OxGridAggregateContext> | undefined {
    // Below all rows, footerTemplate steps in when gridAggregateTemplate is missing. Group cells
    // have no such fallback, so a footerTemplate alone shows nothing there.
    const { groupOptions, footerTemplate } = this.column.oxGridColumn;
    return this.group
      ? groupOptions?.groupAggregateTemplate
      : (groupOptions?.gridAggregateTemplate ?? footerTemplate);
  }

  protected get hasValues(): boolean {
    const { groupOptions } = this.column.oxGridColumn;
    // An empty list counts as true. A user who deselects every kind therefore keeps the control
    // and can choose again.
    return !!(this.group ? groupOptions?.aggregate : groupOptions?.gridAggregate);
  }

  protected get context(): OxGridAggregateContext {
    const { grid, column, group } = this;
    const aggregates = grid.aggregates.of(group);
    // Undefined when nothing was computed for the field, for instance while not all rows are
    // there; templates must cope with that.
    const values = aggregates[column.field!];
    return {
      $implicit: values,
      model: grid.model,
      column: column.oxGridColumn,
      columnIndex: column.line - 1,
      group,
      aggregates,
    };
  }
}
