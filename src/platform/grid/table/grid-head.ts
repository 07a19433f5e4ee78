/*
 * Presses and check boxes in the header become calls on the grid that is handed in. No sort order
 * or selection is kept here: the order is read from the grid's model when it is needed, and both
 * check box handlers first pass the change on, then write the grid's own answer back into the box.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxDropList, OxDropListEntry } from '@platform/kit/list/drop-list';
import { OxDropZone } from '@platform/kit/list/drop-zone';
import { OxColumnResizing } from '../columns/column-resizing';
import type { OxDrawnColumn } from '../columns/grid-columns';
import { OxGridFilterRow } from '../filters/filter-row';
import type { OxGrid } from '../grid';
import { gridStrings } from '../model/grid-strings';

/** The column headers: they sort the rows, and can be moved and made wider. */
@Component({
  selector: 'thead[oxGridHead]',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxGridFilterRow, OxDropList, OxDropListEntry, OxDropZone],
  templateUrl: './grid-head.html',
  host: { role: 'rowgroup', class: 'ox-grid-head' },
})
export class OxGridHead implements OnInit {
  @Input({ required: true }) grid!: OxGrid;

  protected readonly strings = gridStrings;
  protected readonly leadingNames = {
    drag: 'moveRow',
    check: 'selectRow',
    selector: 'selectRow',
    detail: 'details',
  } as const;
  protected resizing!: OxColumnResizing;

  /**
   * The resizing helper needs the grid, and Angular sets inputs only after the constructor and the
   * field initialisers have run.
   */
  ngOnInit(): void {
    this.resizing = new OxColumnResizing(this.grid);
  }

  /**
   * Gives the words that aria-sort takes, or undefined for a column that has no direction in the
   * sort list.
   */
  protected order({ field }: OxDrawnColumn): 'ascending' | 'descending' | undefined {
    const dir = this.grid.model.sort?.find((entry) => entry.field === field)?.dir;
    return dir && (dir === 'asc' ? 'ascending' : 'descending');
  }

  /** The first press sorts upwards, the second downwards, the third takes the order back. */
  protected sort(column: OxDrawnColumn): void {
    const order = this.order(column);
    const dir = order ? (order === 'ascending' ? 'desc' : undefined) : 'asc';
    // The list names just this column, also on the third press, when dir is undefined. Callers
    // must pass a column with a field, as the assertion checks nothing at run time.
    this.grid.sortBy([{ field: column.field!, dir }]);
  }

  protected toggleMenu(event: Event, { oxGridColumn }: OxDrawnColumn): void {
    void this.grid.columnMenus.toggle(oxGridColumn, event.target as HTMLElement);
  }

  protected changeColumn(event: Event, { oxGridColumn }: OxDrawnColumn): void {
    const box = event.target as HTMLInputElement;
    this.grid.headerChecks.change(oxGridColumn, box.checked);
    this.grid.headerChecks.update();
    // Rows may have refused it.
    const { checkBoxState } = oxGridColumn.headerOptions!;
    // The browser has already flipped the box when the event arrives, so both properties are set
    // again from the state. True ticks it, undefined shows it as mixed, and anything else leaves
    // it empty.
    box.checked = checkBoxState === true;
    box.indeterminate = checkBoxState === undefined;
  }

  protected changeAll(event: Event): void {
    const box = event.target as HTMLInputElement;
    this.grid.selectAll.change(box.checked);
    box.checked = this.grid.selectAll.isChecked;
    box.indeterminate = this.grid.selectAll.isIndeterminate;
  }
}
