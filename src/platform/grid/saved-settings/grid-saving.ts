import { inject } from '@angular/core';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { readStoredFilter } from '../filters/filter-conditions';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import type { OxGridModel } from '../model/grid-model';
import type { OxGridSavedSettings } from '../model/saved-settings';
import { copyColumns, restoreColumns } from './saved-columns';

/** Where the settings of all grids are stored; the id of the grid follows at once. */
const settingsPath = 'gridSettings';

/** The events after which the settings are saved. */
const changes = [
  'oxOnAggregateChange',
  'oxOnColumnLockedChange',
  'oxOnColumnReorder',
  'oxOnColumnResize',
  'oxOnDataStateChange',
];

/**
 * Keeps what users make of a grid for their next visit, if its model has an `objectId` to find it by or
 * stores it by itself.
 */
export class OxGridSaving {
  /** The model that has had its settings back. */
  private restored?: OxGridModel;
  /** Saved columns that wait until the grid has its own. */
  private awaited?: readonly OxGridColumn[];
  private readonly storage = inject(OxLocalStorageService);

  constructor(private readonly grid: OxGrid) {}

  follow(eventId: string): void {
    if (changes.includes(eventId)) {
      this.save();
    }
  }

  save(): void {
    const { model, objectId, settings, columns } = this.grid;
    if (!model.objectId && !model.onSaveSettings) {
      return;
    }
    const record: OxGridSavedSettings = {
      id: objectId,
      state: settings.currentState,
      columns: copyColumns(columns.ordered),
    };
    if (model.onSaveSettings) {
      model.onSaveSettings(record);
    } else {
      this.storage.set(settingsPath + objectId, record);
    }
  }

  /** Reads back what was stored, once for each model. */
  restore(): void {
    const { model } = this.grid;
    if (model !== this.restored) {
      this.restored = model;
      if (model.objectId && !model.onSaveSettings) {
        this.map(this.storage.get(settingsPath + model.objectId));
      }
    }
  }

  map(record: OxGridSavedSettings | undefined): void {
    const { model, settings, loading } = this.grid;
    const { state, columns } = record ?? {};
    this.awaited = columns;
    if (state) {
      settings.currentState = state;
      settings.pageSize = state.take || settings.pageSize;
      settings.skip = state.skip;
      settings.filter = state.filter && readStoredFilter(state.filter, columns ?? []);
      // Rows that users put in order have no other one.
      if (!model.rowReorder?.enabled) {
        Object.assign(model, { sort: state.sort, group: state.group });
      }
      if (loading.isCustomLoading) {
        loading.rebind();
      }
    }
  }

  /** Gives the columns back what was saved of them, as soon as there are any. */
  restoreColumns(): void {
    const { awaited, grid } = this;
    const { source } = grid.columns;
    if (awaited && source.length) {
      this.awaited = undefined;
      grid.model.columns = restoreColumns(source, awaited);
    }
  }
}
