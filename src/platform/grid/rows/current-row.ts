import { ReplaySubject, defaultIfEmpty, filter, map, of, switchMap, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxRowChange } from '@platform/data/views/current-row';
import { OxViewChangeState } from '@platform/data/views/view-change';
import type { OxGrid } from '../grid';
import { OxGridEvent } from '../model/grid-event';
import type { OxGridCellClick } from '../model/grid-model';

/** Whether a new current row was refused, and by which change. */
export interface OxGridRowChangeResult {
  cancelled: boolean;
  proposedChange: Partial<OxRowChange>;
}

/**
 * Knows the current row, which a bound grid shares with its view. Another one becomes current only when
 * neither the screen nor the view refuses it.
 */
export class OxGridCurrentRow {
  constructor(private readonly grid: OxGrid) {}

  is(row: OxDataRow | undefined): boolean {
    return !!row && row === this.grid.settings.currentDataItem;
  }

  /** Shows a row as the current one, which was decided elsewhere, and brings it into sight. */
  take(row: OxDataRow | undefined): void {
    const place = this.note(row);
    if (place !== undefined) {
      this.grid.scrolling.reveal(place);
    }
  }

  /**
   * Finds the current row again among changed rows. If it is gone or a filter hides it, the first one
   * takes its part.
   */
  findAgain(): void {
    const { settings, rows, loading } = this.grid;
    const { currentDataItem, currentRowIndex } = settings;
    const place = currentDataItem ? rows.locator.placeOf(currentDataItem) : -1;
    if (place >= 0) {
      settings.currentRowIndex = place;
    } else if (
      this.grid.isBound &&
      currentDataItem &&
      currentRowIndex >= 0 &&
      rows.locator.indexOf(currentDataItem) >= 0
    ) {
      settings.currentRowIndex = -1;
      // Views must not change while the page is being drawn.
      queueMicrotask(() => this.takeFirst());
    } else if (!this.grid.isBound && !(loading.isCustomLoading && settings.currentDataItem)) {
      settings.currentDataItem = rows.at(0) ?? null;
      settings.currentRowIndex = settings.currentDataItem ? 0 : -1;
    }
  }

  private takeFirst(): void {
    const first = this.grid.rows.at(0);
    if (first) {
      this.tryRowChange(0, first).subscribe(({ cancelled }) => cancelled || this.note(first));
    } else {
      this.note(undefined);
    }
  }

  /** Runs a press on a cell when the user's earlier actions are done; the selection has taken it. */
  press(click: OxGridCellClick): void {
    const { grid } = this;
    if (grid.follower.processing.isActive) {
      return;
    }
    const { view } = grid.follower;
    if (view) {
      click.dataRowIndex = view.getRowIndex(click.dataItem);
    }
    const run = (cancelled: boolean) => {
      if (!cancelled) {
        grid.callBackEvent(OxGridEvent.cellClick, click);
        this.change(click);
      }
    };
    const model = OxDataViewModelService.current;
    if (model) {
      model.runUIChangeEvent({ eventType: 'grid-cell-click', data: click }, run);
    } else {
      run(false);
    }
  }

  /** Asks whether a row may become the current one, and makes it the current one of the view. */
  tryRowChange(rowIndex: number, dataItem: OxDataRow): Observable<OxGridRowChangeResult> {
    const { settings, model, follower } = this.grid;
    const proposedChange = { row: rowIndex, oldRow: settings.currentRowIndex };
    const { onRowChanging } = model;
    if (onRowChanging && !onRowChanging(rowIndex, dataItem, settings.currentRowIndex)) {
      return of({ cancelled: true, proposedChange });
    }
    const { view } = follower;
    // The place on the screen says nothing about the one in the view.
    const index = view ? view.getRowIndex(dataItem) : -1;
    return index < 0 || view!.dataRow() === dataItem
      ? of({ cancelled: false, proposedChange })
      : view!.trySetRow(index);
  }

  /** Makes a row the current one, with the binding of the pressed cell; both may be refused. */
  change(click: OxGridCellClick): void {
    this.takeBinding(click.column.field).subscribe((isTaken) => {
      if (isTaken) {
        this.changeRow(click);
      } else {
        this.grid.selection.giveBack(click.dataItem);
      }
    });
  }

  /** Makes the grid's view the current one of the data model, unless somebody refuses. */
  takeBinding(field?: string): Observable<boolean> {
    const { grid } = this;
    const binding = grid.getParsedBinding();
    const model = OxDataViewModelService.current;
    if (!binding || !model) {
      return of(true);
    }
    model.setCurrentComponent(grid);
    const { currentBinding } = model;
    if (currentBinding && OxBindingService.isViewEqual(currentBinding.view, binding.view)) {
      return of(true);
    }
    const decided = new ReplaySubject<boolean>(1);
    model.setCurrentBinding(
      OxBindingService.getBinding(binding.view, field),
      model.getPreviousComponent(),
      grid,
      (state) => {
        if (state !== OxViewChangeState.Started) {
          decided.next(state !== OxViewChangeState.Cancelled);
          decided.complete();
        }
      },
    );
    return decided;
  }

  private changeRow({ dataItem, rowIndex, column }: OxGridCellClick): void {
    const { model, editing, selection } = this.grid;
    this.moveTo(dataItem).subscribe((isMoved) => {
      if (isMoved) {
        model.onRowClick?.(rowIndex, dataItem);
        editing.press(dataItem, column.oxGridColumn);
      } else {
        selection.giveBack(dataItem);
      }
    });
  }

  /** Makes a row the current one, unless the edited row can't be saved or somebody refuses. */
  moveTo(dataItem: OxDataRow): Observable<boolean> {
    const { settings, model, editing, rows } = this.grid;
    if (dataItem === settings.currentDataItem) {
      return of(true);
    }
    const rowIndex = rows.locator.placeOf(dataItem);
    return editing.leaveFor(dataItem).pipe(
      filter(Boolean),
      switchMap(() => this.tryRowChange(rowIndex, dataItem)),
      map(({ cancelled }) => !cancelled),
      defaultIfEmpty(false),
      tap((isMoved) => {
        if (isMoved) {
          editing.close();
          this.note(dataItem);
          model.onRowChange?.(rowIndex, dataItem);
        }
      }),
    );
  }

  /** Takes the row over; gives its place when it is another one than before. */
  private note(row: OxDataRow | undefined): number | undefined {
    const { settings, rows } = this.grid;
    const isOther = (row ?? null) !== (settings.currentDataItem ?? null);
    const place = row ? rows.locator.placeOf(row) : -1;
    settings.currentDataItem = row ?? null;
    settings.currentRowIndex = place;
    return isOther && place >= 0 ? place : undefined;
  }
}
