import { inject } from '@angular/core';
import { EMPTY, defaultIfEmpty, finalize, forkJoin, map, take } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxEventService } from '@platform/core/event-service';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { oxFormat } from '@platform/core/utils/text';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import type { OxGrid } from '../grid';
import { OxGridConstants } from '../model/grid-constants';
import { OxGridSelectAllState } from '../model/grid-selection-options';
import type { OxGridKey } from '../model/grid-selection-options';
import { gridStrings } from '../model/grid-strings';
import { OxGridSelectorService } from './selector-service';

/** Tells whether the rows of a grid go on behind those that "select all" took. */
const morePagesEvent = 'HasMorePages';

const { checked, unchecked } = OxGridSelectAllState;

/** Chooses all rows, or the first ones of those that the grid doesn't hold. */
export class OxGridSelectAll {
  private readonly selector = inject(OxGridSelectorService);
  private readonly events = inject(OxEventService);
  private readonly toasts = inject(OX_TOAST_PORT, { optional: true });
  private run?: Subscription;
  /** The keys that were chosen when there were more rows than could be. */
  private part?: OxGridKey[];

  constructor(private readonly grid: OxGrid) {}

  /** Takes a press on the box above the check boxes. */
  change(isChecked: boolean): void {
    const { selection, settings } = this.grid;
    if (!selection.takesSeveral) {
      return;
    }
    this.stop();
    settings.selectAll.isSelectingAll = true;
    // Where not all could be chosen, the box doesn't get checked, and would choose the same again.
    if (isChecked && selection.selectedKeys !== this.part) {
      this.chooseAll();
    } else {
      selection.choose([]);
      this.finish();
    }
  }

  /** Drops a run whose rows are still on their way. */
  stop(): void {
    this.run?.unsubscribe();
  }

  private chooseAll(): void {
    const { grid } = this;
    this.selector.setSelectAllInProgress(true);
    this.run = this.findKeys()
      .pipe(
        take(1),
        finalize(() => {
          this.selector.setSelectAllInProgress(false);
          this.finish();
        }),
      )
      .subscribe({
        next: ({ keys, total }) => {
          this.part = keys.length < total ? keys : undefined;
          grid.selection.choose(keys);
          if (total && !this.part) {
            grid.settings.selectAll.state = checked;
          }
          this.events.broadcast(morePagesEvent, keys.length < total);
          if (total) {
            this.tell(keys.length, total);
          }
        },
        error: (error: unknown) => grid.onQueryFailed(error),
      });
  }

  /** The keys of rows that exist and pass the filter, and how many rows there are. */
  private findKeys(): Observable<{ keys: OxGridKey[]; total: number }> {
    const { rows, selection, model, loading } = this.grid;
    const heldKeys = rows.hasMore ? undefined : selection.keysOf(rows.arrange(rows.held));
    const total = ((loading.isCustomLoading && model.totalRowsLoader?.()) || EMPTY).pipe(
      take(1),
      defaultIfEmpty(heldKeys?.length ?? rows.total),
    );
    if (heldKeys) {
      return total.pipe(map((count) => ({ keys: heldKeys, total: count })));
    }
    const { mostRows } = this;
    if (!model.selectionOptions?.selectByField) {
      const keys = Array.from({ length: mostRows }, (_, place) => place);
      return total.pipe(map((count) => ({ keys: keys.slice(0, count), total: count })));
    }
    model.selectionOptions.refreshData = true;
    const page = loading.retrieve(mostRows).pipe(take(1), defaultIfEmpty(null));
    return forkJoin([page, total]).pipe(
      map(([part, count]) => ({
        keys: selection.keysOf(rows.arrange(part?.data ?? rows.held)),
        total: model.totalRowsLoader ? count : (part?.total ?? count),
      })),
    );
  }

  /** How many rows are chosen at once of those that the grid doesn't hold. */
  private get mostRows(): number {
    const { model, settings, rows } = this.grid;
    const { selectAllPagesToLoad: pages } = model.selectionOptions ?? {};
    const most = model.preloadMaxCount || OxGridConstants.PreloadMaxCount;
    return Math.min(most, pages ? pages * settings.pageSize : most, rows.total);
  }

  private tell(count: number, total: number): void {
    const { selectAll, selectAllFirstDefaults, selectAllInfoToastTitle } = gridStrings;
    this.toasts?.show({
      title: selectAllInfoToastTitle,
      message: count === total ? selectAll : oxFormat(selectAllFirstDefaults, count),
      toastType: OxToastType.Info,
      toastConfig: { generalTemplate: true },
    });
  }

  private finish(): void {
    const { settings, model } = this.grid;
    settings.selectAll.isSelectingAll = false;
    this.writeBinding(settings.selectAll.state !== unchecked);
    const { onAfterSelectAllChange } = model;
    if (onAfterSelectAllChange) {
      setTimeout(() => onAfterSelectAllChange());
    }
  }

  /** Whether the box is checked, and whether it stands between both states. */
  get isChecked(): boolean {
    return this.grid.settings.selectAll.state === checked;
  }

  get isIndeterminate(): boolean {
    return this.grid.settings.selectAll.state === OxGridSelectAllState.indeterminate;
  }

  /** Whether a rule disables the column of the box, or there is no row that could hold its value. */
  get isDisabled(): boolean {
    return !!this.grid.settings.selectAll.data[0].disabled;
  }

  private writeBinding(isChosen: boolean): void {
    const { oxBindingSelectAll } = this.grid.model.selectionOptions ?? {};
    if (oxBindingSelectAll) {
      const { view, column } = OxBindingService.parseBinding(oxBindingSelectAll);
      OxDataViewModelService.current?.view(view)?.set(column ?? '', isChosen);
    }
  }
}
