import { NgZone, inject } from '@angular/core';
import { timer } from 'rxjs';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxEventService } from '@platform/core/event-service';
import { OxSubscriptionSink } from '@platform/core/subscription-sink';
import { oxStrEqCi } from '@platform/core/utils/text';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { isViewAmong } from '@platform/data/binding/view-key';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxViewService } from '@platform/shell/view/view-service';
import type { OxTreeViewModel } from './tree-model';
import { OxTreeThreadHandler } from './tree-thread-handler';
import { OxTreeViewBindingsService } from './tree-view-bindings-service';

/** What the follower needs of its tree. */
export interface OxDataTree {
  readonly model: OxTreeViewModel;
  /** Whether the user's choice of a node is moving the current rows. */
  readonly isSelecting: boolean;
  readonly isExpandingAll: boolean;
  refreshTree(preserveState?: boolean): void;
}

/** How long events are gathered before the tree is built again, in milliseconds. */
const gatheringTime = 100;

const { RowAdded, RowDeleted, RowReplaced, ViewLoaded, Rollback } = OxBindingEventType;
const structureEvents = [RowAdded, RowDeleted, RowReplaced, ViewLoaded, Rollback];

/** Keeps a bound tree in step with its data views. */
export class OxTreeDataFollower {
  private readonly subscriptions = new OxSubscriptionSink();
  private readonly bindings = inject(OxTreeViewBindingsService);
  private readonly viewService = inject(OxViewService);
  private readonly zone = inject(NgZone);
  private readonly threads = new OxTreeThreadHandler(
    inject(OxGenericActivityService),
    inject(OxEventService),
    () => this.tree.refreshTree(true),
  );
  /** The structure events that came since the tree was built last. */
  private gathered: OxBindingEvent[] = [];
  private readonly changedRows = new Set<OxDataRow>();
  /** A view whose current row has no node yet. */
  private delayedSelectView?: string;

  constructor(private readonly tree: OxDataTree) {}

  follow(): void {
    const { model } = this.tree;
    const boundViews = () => this.bindings.getBindingViews(model);
    const { RowChanged, ValueChanged, ViewAdded } = OxBindingEventType;
    const listen = OxBindingEventService.subscribeToViewEvents;
    this.subscriptions.sink = listen(structureEvents, () =>
      this.bindings.getBindingViews(model, true),
    ).subscribe((event) => this.gather(event));
    // A view that comes later than the tree has none of the tree's own views yet.
    this.subscriptions.sink = listen([ViewAdded], boundViews).subscribe((event) =>
      this.gather(event),
    );
    this.subscriptions.sink = listen([RowChanged], boundViews).subscribe(({ view }) => {
      if (model.enableAutoSelect && !this.tree.isSelecting) {
        this.selectRowOf(view);
      }
    });
    this.subscriptions.sink = listen([ValueChanged], boundViews).subscribe((event) =>
      this.takeChangedValue(event),
    );
    this.subscriptions.sink =
      OxDataViewModelService.current?.onViewChanged().subscribe(({ currentBinding: { view } }) => {
        const isBound = isViewAmong(view, boundViews());
        if (isBound && model.enableAutoSelect && !this.tree.isSelecting) {
          this.selectRowOf(view);
        }
      }) ?? (() => undefined);
  }

  stop(): void {
    this.subscriptions.unsubscribe();
    this.gathered = [];
  }

  destroy(): void {
    this.stop();
    this.threads.destroy();
  }

  private gather(event: OxBindingEvent): void {
    this.gathered.push(event);
    if (this.gathered.length === 1) {
      this.answerLater();
    }
  }

  private answerLater(): void {
    this.zone.runOutsideAngular(() => {
      this.subscriptions.addByKey(
        'structure',
        timer(gatheringTime).subscribe(() => {
          // What the user's choice of a node changes is shown once the choice is settled.
          if (this.tree.isSelecting) {
            this.answerLater();
          } else {
            this.zone.run(() => this.answerStructureEvents());
          }
        }),
      );
    });
  }

  private answerStructureEvents(): void {
    const events = this.gathered.filter(({ dataViewFilterChanged }) => !dataViewFilterChanged);
    this.gathered = [];
    if (!events.length) {
      return;
    }
    this.handleActiveRowChange();
    if (events.some(({ event }) => event === ViewLoaded)) {
      this.viewService.setFocus();
    }
  }

  private handleActiveRowChange(): void {
    if (this.threads.isActive) {
      this.threads.hasChanges = true;
      return;
    }
    if (!this.tree.isExpandingAll) {
      this.tree.refreshTree(true);
    }
    const currentView = OxDataViewModelService.current?.currentBinding?.view;
    if (this.delayedSelectView && oxStrEqCi(this.delayedSelectView, currentView)) {
      this.selectRowOf(this.delayedSelectView);
    }
  }

  private selectRowOf(viewName: string): void {
    const view = OxDataViewModelService.current?.view(viewName);
    const isFound = this.bindings.selectDataNode(this.tree.model, view);
    this.delayedSelectView = isFound || !view?.hasData() ? undefined : viewName;
  }

  private takeChangedValue({ view, changedRow, row }: OxBindingEvent): void {
    const dataView = OxDataViewModelService.current?.view(view);
    const record = dataView?.getDataRow(changedRow ?? row, false);
    if (!record) {
      return;
    }
    this.changedRows.add(record);
    if (this.changedRows.size === 1) {
      void Promise.resolve().then(() => {
        this.bindings.refreshNodesForDataRow(this.tree.model, ...this.changedRows);
        this.changedRows.clear();
      });
    }
  }
}
