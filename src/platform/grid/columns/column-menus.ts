import { Injector, inject } from '@angular/core';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import { OxGridEvent } from '../model/grid-event';

/** The menus in the column headers, where users lock a column and filter by it. */
export class OxGridColumnMenus {
  private popup?: OxPopupRef;
  private readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);

  constructor(private readonly grid: OxGrid) {}

  isOffered(column: OxGridColumn): boolean {
    return this.offersLock || this.offersFilter(column);
  }

  /** Columns that the grid found by itself aren't kept anywhere. */
  get offersLock(): boolean {
    const { columnMenu, columns } = this.grid.model;
    return !!columnMenu?.lock && !!columns?.length;
  }

  /** A list to tick has no room in the row of filters. */
  offersFilter({ field, filterable: isFilterable, filterOptions }: OxGridColumn): boolean {
    const { filterable, columnMenu, enableAdvanceFilter } = this.grid.model;
    const isWanted = filterable === 'menu' || columnMenu?.filter || enableAdvanceFilter;
    return !!field && isFilterable !== false && !!(isWanted || (filterable && filterOptions));
  }

  /** Opens the menu of a column below its button, or closes it. */
  async toggle(column: OxGridColumn, anchor: HTMLElement): Promise<void> {
    if (this.popup?.isOpen) {
      this.popup.close();
      return;
    }
    const { OxGridColumnMenu } = await import('./column-menu');
    if (anchor.isConnected && !this.popup?.isOpen) {
      this.popup = this.popups.open(OxGridColumnMenu, {
        anchor,
        injector: this.injector,
        inputs: { grid: this.grid, column },
      });
    }
  }

  /** Keeps a column in sight while the others scroll sideways, or lets it scroll again. */
  toggleLock(column: OxGridColumn): void {
    column.locked = !column.locked;
    this.grid.callBackEvent(OxGridEvent.columnLockedChange, { columns: [column] });
  }
}
