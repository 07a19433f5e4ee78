/*
 * Turns what the user does with the groupings into a new list of them for the grid. No copy is
 * kept here: each action reads `grid.groups.groupings` afresh and hands the changed list to
 * `groups.change`, while the menu goes through `groups.add`. The order of the list matters, since
 * a drop decides at which place a grouping is inserted. A field identifies a grouping throughout.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import { OxContextMenu } from '@platform/components/menu/context-menu';
import { oxFormat } from '@platform/core/utils/text';
import { OxDropList, OxDropListEntry } from '@platform/kit/list/drop-list';
import type { OxDropEvent } from '@platform/kit/list/drop-list';
import { OxDropZone } from '@platform/kit/list/drop-zone';
import type { OxDrawnColumn } from '../columns/grid-columns';
import type { OxGrid } from '../grid';
import type { OxGridGrouping } from '../model/grid-state';
import { gridStrings } from '../model/grid-strings';

/** Shows by which columns the rows are grouped. Column headers are dropped here, or chosen in a menu. */
@Component({
  selector: 'ox-grid-group-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxContextMenu, OxDropList, OxDropListEntry, OxDropZone],
  templateUrl: './group-panel.html',
  host: { role: 'group', '[attr.aria-label]': 'strings.groups' },
})
export class OxGridGroupPanel {
  @Input({ required: true }) grid!: OxGrid;

  protected readonly strings = gridStrings;
  protected readonly format = oxFormat;
  /** The columns that the menu offers. */
  protected listColumns(): OxContextMenuItem[] {
    const { columns, groups } = this.grid;
    // A column that is grouped by already is left out, so the menu can't add the same field twice.
    const isFree = ({ field, isGroupable }: OxDrawnColumn) =>
      isGroupable && !groups.groupings.some((grouping) => grouping.field === field);
    return columns.shown
      .filter(isFree)
      .map(({ title, field }) => ({ text: title, onAction: () => groups.add(field) }));
  }

  /** Takes a column header, or a grouping that was dragged to another place among the others. */
  protected drop(event: OxDropEvent<OxGridGrouping>): void {
    const { groups } = this.grid;
    // Only the field is read, so a dragged item needs no direction of its own.
    const { field } = event.previousContainer.data[event.previousIndex];
    const former = groups.groupings.find((grouping) => grouping.field === field);
    // Taken out before the insertion, so `currentIndex` counts places without the dragged one:
    // with a, b, c, moving a to index 2 leaves b, c and gives b, c, a.
    const others = groups.groupings.filter((grouping) => grouping !== former);
    // A field that was grouped by keeps its direction; a new one starts ascending.
    groups.change(others.toSpliced(event.currentIndex, 0, former ?? { field, dir: 'asc' }));
  }

  /**
   * Flips the direction in a copy of the grouping and leaves its place alone; anything but "desc"
   * becomes "desc".
   */
  protected turn({ field }: OxGridGrouping): void {
    const { groups } = this.grid;
    groups.change(
      groups.groupings.map((grouping) =>
        grouping.field === field
          ? { ...grouping, dir: grouping.dir === 'desc' ? 'asc' : 'desc' }
          : grouping,
      ),
    );
  }

  protected remove({ field }: OxGridGrouping): void {
    const { groups } = this.grid;
    groups.change(groups.groupings.filter((grouping) => grouping.field !== field));
  }
}
