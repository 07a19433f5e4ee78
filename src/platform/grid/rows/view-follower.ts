/*
 * Connects a grid to the data view that its model names: it takes over columns, rows and current
 * row once, then answers the events of that view. Changes of content are gathered into one reload
 * in a microtask, while a mere change of the current row is taken at once. Bulk writes hold both
 * back until they end. A view that appears later, or anew, clears the registration, so the next
 * reload starts following from the beginning.
 */
import { NgZone, inject } from '@angular/core';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxEventService } from '@platform/core/event-service';
import { OxSubscriptionSink } from '@platform/core/subscription-sink';
import { OxUIThreadHandler, OxUIThreadType } from '@platform/core/ui-thread-handler';
import { oxStrEqCi } from '@platform/core/utils/text';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { viewKey } from '@platform/data/binding/view-key';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import { completeFromView } from '../columns/column-setup';
import type { OxGrid } from '../grid';

const { ViewAdded, ViewLoaded, RowAdded, RowDeleted, RowReplaced, RowChanged, ValueChanged } =
  OxBindingEventType;
/**
 * Events after which the rows themselves must be taken again, and not just the current one.
 */
const contentEvents = [ViewLoaded, RowAdded, RowDeleted, RowReplaced, OxBindingEventType.Rollback];

/** Keeps a bound grid in step with its data view. */
export class OxGridViewFollower {
  /** While many rows are written, the grid holds back and catches up once at the end. */
  readonly writing: OxUIThreadHandler;
  /** While the server works on the rows, presses do nothing. */
  readonly processing: OxUIThreadHandler;
  /** The binding that is followed, and the model that named it. */
  private registered?: { oxBinding: string; model: unknown };
  /**
   * True from the moment a reload is queued until it starts.
   */
  private isReloadPending = false;
  private readonly subscriptions = new OxSubscriptionSink();
  private readonly zone = inject(NgZone);

  constructor(private readonly grid: OxGrid) {
    const activities = inject(OxGenericActivityService);
    const events = inject(OxEventService);
    const handlerOf = (type: OxUIThreadType, onEnd?: () => void) =>
      new OxUIThreadHandler(activities, events, {
        // True only for an activity of this type on the grid's own view. The view is looked up at
        // each start, since it may not exist yet when the handler is made.
        onStart: (options) =>
          options.type === type && viewKey(options.dv ?? '') === viewKey(this.view?.id ?? ''),
        // The reload is queued before `onEnd` runs, and microtasks keep their order, so what
        // `onEnd` queues finds the new rows in place unless a bulk write holds the reload back.
        onEnd: () => {
          this.reloadSoon();
          onEnd?.();
        },
      });
    this.writing = handlerOf(OxUIThreadType.MultiRowMod);
    this.processing = handlerOf(OxUIThreadType.ProcessingRest, () =>
      // The rows come first.
      queueMicrotask(() => this.grid.editKeys.replay()),
    );
  }

  /** The view that the grid shows, once it exists. */
  get view(): OxDataView | undefined {
    const binding = this.grid.getParsedBinding();
    return binding && OxDataViewModelService.current?.view(binding.view);
  }

  /** Follows the view that the model names, unless that one is followed already. */
  follow(): void {
    const { model } = this.grid;
    const { oxBinding, hidden, oxBindingLoading } = model;
    // Comes before the checks below, so the loading sign is followed even for a hidden grid or one
    // without a binding.
    if (oxBindingLoading) {
      this.followLoadingSign(oxBindingLoading);
    }
    // The model is compared too: a new model with the same binding still has to get its columns
    // and rows.
    const isFollowed = this.registered?.oxBinding === oxBinding && this.registered?.model === model;
    if (!oxBinding || hidden || isFollowed) {
      return;
    }
    // The view may not exist yet. Then `read` does nothing, and the ViewAdded event later clears
    // `registered` and leads back here.
    this.registered = { oxBinding, model };
    model.displayCurrentRow = true;
    this.read();
    this.subscriptions.addByKey(
      'view',
      OxBindingEventService.subscribeToViewEvents(undefined, () => [
        this.grid.getParsedBinding()!.view,
      ]).subscribe((event) => this.answer(event)),
    );
  }

  destroy(): void {
    this.subscriptions.unsubscribe();
    this.writing.destroy();
    this.processing.destroy();
  }

  /** Takes columns, rows and the current row of the view. */
  read(): void {
    const { view } = this;
    const { model } = this.grid;
    if (!view || model.hidden) {
      return;
    }
    if (view.columns || model.columns) {
      model.columns = completeFromView(model.columns, view.columns ?? {});
    }
    if (typeof view.table.options.loadingIndicator === 'boolean') {
      model.loadingIndicator = view.table.options.loadingIndicator;
    }
    // The view has to be known to the grid's own rows before `takeRows` updates them.
    this.grid.rows.own.useView(view);
    this.takeRows(view);
  }

  /** Takes the rows over at once, and not at the end of the turn. */
  catchUp(): void {
    if (this.view) {
      this.takeRows(this.view);
    }
  }

  private answer(event: OxBindingEvent): void {
    const { rows, editing, aggregates } = this.grid;
    if (event.event === ValueChanged) {
      rows.own.takeChange(event.column);
      aggregates.checkAggregatesChanges(event.column);
      editing.values.follow(this.view?.dataRow(event.changedRow), event.column);
    } else if (event.event === RowAdded && !event.preventFocus) {
      this.editSoon(this.view?.dataRow(event.changedRow));
    }
    // Without a registration the queued reload calls `follow`, which reads the columns again and
    // not only the rows.
    if (event.event === ViewAdded) {
      this.registered = undefined;
      this.reloadSoon();
    } else if (
      contentEvents.includes(event.event) ||
      event.isRowCountChanged ||
      (event.event === ValueChanged && event.isContentChanged)
    ) {
      // A pending reload ends by taking the current row anyway, so RowChanged needs no answer of
      // its own then.
      this.reloadSoon();
    } else if (event.event === RowChanged && !this.isReloadPending && this.view) {
      this.takeCurrentRow(this.view);
    }
  }

  /** Opens the editor for a row that the application has begun. */
  private editSoon(row: OxDataRow | undefined): void {
    // Only rows marked as added, with RowMod 'A' in either case, open the editor, and only where
    // `editable` is exactly true.
    if (row && this.grid.model.editable === true && oxStrEqCi(row['RowMod'], 'A')) {
      this.grid.rows.keepInSight([row]);
      queueMicrotask(() => this.grid.editing.openAdded(row));
    }
  }

  /** Many events of one turn make one reload. */
  private reloadSoon(): void {
    // During a bulk write the change is only noted; `onEnd` of the handler asks for the reload.
    if (this.writing.isActive) {
      this.writing.hasChanges = true;
      return;
    }
    if (this.isReloadPending) {
      return;
    }
    // Set before queueing and cleared before the work, so events of the same turn share this
    // reload, while those raised by the reload itself can queue another.
    this.isReloadPending = true;
    // Events may arrive outside Angular's zone; entering it lets change detection follow the
    // reload.
    this.zone.run(() =>
      queueMicrotask(() => {
        this.isReloadPending = false;
        const { view } = this;
        // The grid may have been destroyed, or the view removed, since the reload was queued.
        if (this.grid.ngDestroyCompleted || !view) {
          return;
        }
        if (this.registered) {
          this.takeRows(view);
        } else {
          this.follow();
        }
      }),
    );
  }

  private takeRows(view: OxDataView): void {
    // With a custom loader the data in the model are the loader's, and the view must not replace
    // them.
    if (!this.grid.loading.isCustomLoading) {
      this.grid.model.data = view.data;
    }
    this.grid.updateRows();
    this.takeCurrentRow(view);
  }

  private takeCurrentRow(view: OxDataView): void {
    // A bulk write may move the view's current row many times; the grid takes it when it catches
    // up.
    if (!this.writing.isActive) {
      this.grid.currentRow.take(view.dataRow());
    }
  }

  private followLoadingSign(binding: string): void {
    const { view, column = '' } = OxBindingService.parseBinding(binding);
    const show = (value: unknown) => {
      if (typeof value === 'boolean') {
        this.grid.model.loadingIndicator = value;
      }
    };
    // Shows the present value first, since the subscription tells only of later changes. Anything
    // but a boolean, such as undefined from a view that doesn't exist, leaves the sign as it is.
    show(OxDataViewModelService.current?.view(view)?.get(column));
    this.subscriptions.addByKey(
      'loading',
      OxBindingEventService.subscribeToViewEvents([ValueChanged], [view]).subscribe((event) => {
        // The subscription brings value changes of the whole view, so other columns are sorted out
        // here.
        if (OxBindingService.isEventBindingEqual(event, binding)) {
          show(event.value);
        }
      }),
    );
  }
}
