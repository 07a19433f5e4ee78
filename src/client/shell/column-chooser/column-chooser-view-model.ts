import { Injectable, inject } from '@angular/core';
import { swapInArray } from '@platform/core/utils/lists';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import type { OxGridColumnReorder, OxGridColumnResize } from '@platform/grid/model/grid-model';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { Preference } from '@client/data/constants/preference-forms';
import type { StoredColumn } from '@client/data/constants/user-preferences';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { UserService } from '@client/data/proxies/user-service';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { arrangeColumns, resizedLeastWidth } from '../results/result-columns';

/** Keeps the columns of result lists, each list under the key of a user preference. */
@Injectable({ providedIn: 'root' })
export class ColumnChooserViewModel {
  private readonly dataStore = inject(DataStoreService);
  private readonly preferences = inject(UserPreferenceService);
  private readonly userService = inject(UserService);

  /** The columns of a list, for its screen; those of `createDefaults` when its user has chosen none. */
  readColumns(
    preference: Preference<readonly StoredColumn[]>,
    createDefaults: () => OxGridColumn[],
  ): OxGridColumn[] {
    let columns = this.preferences.read(preference) as OxGridColumn[];
    if (!columns.length) {
      columns = createDefaults();
      // The column chooser starts from them.
      this.updateColUserPreferences(preference.key, columns, false);
    }
    const fields = this.dataStore.peek<DatabaseField[]>(DataStoreKeys.DatabaseFields) ?? [];
    return arrangeColumns(columns, fields);
  }

  /** Stores columns, whose first one is never shown. Defaults need not be sent to the server. */
  updateColUserPreferences(key: string, columns: readonly OxGridColumn[], isSent = true): void {
    if (!this.preferences.isLoaded) {
      return;
    }
    const stored = columns.map((column, index) => (index ? column : { ...column, hidden: true }));
    const text = JSON.stringify(sortByNumber(stored));
    this.preferences.setUserPreferenceLocal(key, text);
    if (isSent) {
      this.userService.setPreferences([{ Key: key, Value: text }], false).subscribe();
    }
  }

  /** Lets a column that was dragged in a grid change places with the one that it was dropped on. */
  updateGridColOrderUserPreferences(
    { column, newIndex }: OxGridColumnReorder,
    gridColumns: OxGridColumn[],
    key: string,
  ): void {
    const target = gridColumns.filter(({ hidden }) => !hidden)[newIndex];
    // In the grid's own list, so that it shows the order that is stored.
    swapInArray(gridColumns, gridColumns.indexOf(column.oxGridColumn), gridColumns.indexOf(target));
    gridColumns.forEach((gridColumn, index) => (gridColumn.orderIndex = index));
    this.updateColUserPreferences(key, this.getColumns(gridColumns));
  }

  updateGridColWidthUserPreferences(
    { column, newWidth }: OxGridColumnResize,
    gridColumns: readonly OxGridColumn[],
    key: string,
  ): void {
    const columns = this.getColumns(gridColumns);
    const resized = columns.find(({ field }) => field === column.field);
    Object.assign(resized ?? {}, { width: newWidth, minResizableWidth: resizedLeastWidth });
    this.updateColUserPreferences(key, columns);
  }

  /** Copies without what only the grid needs. */
  private getColumns(gridColumns: readonly OxGridColumn[]): OxGridColumn[] {
    return gridColumns.map(({ field, title, filter, minResizableWidth, width, orderIndex }) => ({
      field,
      title,
      filter,
      minResizableWidth,
      width,
      orderIndex,
    }));
  }
}

/** Columns without a number stay behind the one before them, which no comparator can tell a sort. */
function sortByNumber(columns: readonly OxGridColumn[]): OxGridColumn[] {
  const sorted: OxGridColumn[] = [];
  for (const column of columns) {
    let place = sorted.length;
    while (place > 0 && sorted[place - 1].orderIndex! > column.orderIndex!) {
      place--;
    }
    sorted.splice(place, 0, column);
  }
  return sorted;
}
