/*
 * Draws the entries of one list, with `kind` choosing the element that stands for each row. The
 * rows pass through the growing list, and the template loops over its `shown` entries instead of
 * `rows`, so the growing list settles how many are drawn. Rows are tracked by identity, so a new
 * record gets a new element.
 */
import { ChangeDetectionStrategy, Component, Input, ViewChild } from '@angular/core';
import { OxGrowingList } from '@platform/components/growing-list/growing-list';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import type { OxMenuPanelEntries } from './menu-panel-entries';
import { OxMenuPanelItem } from './menu-panel-item';

/** A list of entries in the menu panel, whichever tab it stands on. */
@Component({
  selector: 'ox-shell-menu-panel-list',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxFocusKeeper, OxGrowingList, OxMenuPanelItem],
  template: `
    <div
      role="menu"
      [attr.aria-label]="label"
      oxFocusKeeper
      [oxGrowingList]="rows"
      #list="oxGrowingList"
    >
      @for (row of list.shown; track row) {
        @switch (kind) {
          @case ('flat') {
            <ox-shell-menu-panel-flat-item [entry]="row" [entries]="entries" />
          }
          @case ('recent') {
            <ox-shell-menu-panel-recent-item [entry]="row" [entries]="entries" />
          }
          @case ('search') {
            <ox-shell-menu-panel-search-item [entry]="row" [entries]="entries" />
          }
          @case ('secondary') {
            <ox-shell-menu-panel-secondary-item [entry]="row" [entries]="entries" />
          }
        }
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class OxMenuPanelList<T> {
  /** How the rows look, and whether they have a context menu. */
  @Input({ required: true }) kind!: 'flat' | 'recent' | 'search' | 'secondary';
  @Input({ required: true }) label?: string;
  /**
   * The binding must be there, but its value may be undefined while there is nothing to list.
   */
  @Input({ required: true }) rows?: readonly T[];
  /** What the rows need to know of such entries. */
  @Input({ required: true }) entries!: OxMenuPanelEntries<T>;

  @ViewChild(OxGrowingList, { static: true }) readonly growingList!: OxGrowingList<T>;
}
