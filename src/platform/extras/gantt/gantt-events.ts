/*
 * Declares the outputs that a gantt offers its owner and the way by which its parts raise them. A
 * part calls `callBackEvent` with an event and a payload; inside Angular's zone the model's
 * `onFnEvent` hears of it first, then `oxEventHandler` gets the output's name and the same
 * payload. `enterZone` stands by itself as well, for work that must run in the zone without going
 * through `onFnEvent`.
 */
import { Directive, EventEmitter, Output } from '@angular/core';
import { OxDesignableComponent } from '@platform/components/base/designable-component';
import { outputNameOf } from './gantt-event';
import type { OxGanttEvent } from './gantt-event';
import type { OxGanttEventArgs, OxGanttModel } from './gantt-model';

/** What a gantt tells, each under the name of its `OxGanttEvent`. */
@Directive()
export abstract class OxGanttEvents extends OxDesignableComponent<OxGanttModel> {
  /** A press on a cell of a button column. */
  @Output() readonly oxOnActionItemClick = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnAfterAutoSchedule = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnAfterLinkAdd = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnAfterTaskAutoSchedule = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnAfterTaskDrag = new EventEmitter<OxGanttEventArgs>();
  /**
   * Carries one task. Where several can be dragged, a batch that turns out to hold a single task
   * also comes here.
   */
  @Output() readonly oxOnAfterTaskUpdate = new EventEmitter<OxGanttEventArgs>();
  /** Several tasks that changed together, where several can be dragged. */
  @Output() readonly oxOnAfterMultiTaskUpdate = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnAnimateEnd = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnAutoScheduleCircularLink = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnBeforeAutoSchedule = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnBeforeGanttRender = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnBeforeTaskAutoSchedule = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnBeforeTaskChanged = new EventEmitter<OxGanttEventArgs>();
  /**
   * Told after the task's permissions were checked, so a refused drag is not heard of. A listener
   * cannot stop the drag.
   */
  @Output() readonly oxOnBeforeTaskDrag = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnCircularLinkError = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnCollapse = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnContextMenuClick = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnDataRender = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnExpand = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnLinkClick = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnLinkDblClick = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnRowMove = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnTaskDblClick = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnTaskDrag = new EventEmitter<OxGanttEventArgs>();
  /** A layer that was moved; the payload is an `OxGanttMoveRequest`. */
  @Output() readonly oxOnTaskMove = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnTaskSelected = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnTaskUnselected = new EventEmitter<OxGanttEventArgs>();
  /**
   * Follows each selecting and unselecting, with the whole selection as it then is.
   */
  @Output() readonly oxOnSelectedTasksChanged = new EventEmitter<OxGanttEventArgs>();
  @Output() readonly oxOnTaskLayerDblClick = new EventEmitter<OxGanttEventArgs>();

  /** Raises an event of the gantt; the chart itself works outside of Angular's zone. */
  callBackEvent(event: OxGanttEvent, payload: unknown = null): void {
    // Both calls share one run, so Angular checks for changes after the hook and the handler are
    // done.
    this.enterZone(() => {
      this.model.onFnEvent?.(event, payload);
      // A payload left out arrives as null, not undefined.
      this.oxEventHandler(outputNameOf(event), payload);
    });
  }

  /**
   * Runs the work at once and returns when it is done; an error in it reaches the caller.
   */
  enterZone(work: () => void): void {
    this.oxComponentShared.zone.run(work);
  }
}
