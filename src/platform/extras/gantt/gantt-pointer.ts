/*
 * Turns mouse and touch input into one of three results: a layer dragged elsewhere, a pressed
 * layer whose job gets selected, or the chart scrolled by its background. A press sets either the
 * held layer or the scrolling state, the window listeners pass moves to whichever is set, and the
 * release ends it. A drop is only reported as a request through the taskMove event; no task is
 * changed here. An element has to go through makeMovable first, since its move type is read back
 * from the attribute set there.
 */
import { dataLayer } from '@platform/data/data-layer';
import type { OxGanttOperations } from './gantt-operations';
import { OxGanttEvent } from './gantt-event';
import { OxGanttMoveType } from './gantt-task-layer';
import type { OxGanttMoveRequest, OxGanttTaskLayer } from './gantt-task-layer';

/** How long a finger holds a layer before it can be moved, in milliseconds. */
const holdingTime = 250;
/** How far a finger may tremble meanwhile, in pixels. */
const trembling = 5;
/**
 * The wait between a move of a layer and the check whether the chart has to scroll after it, in
 * milliseconds.
 */
const scrollingDelay = 100;
/** A click follows the end of a drag; it selects nothing. */
const forgettingDelay = 4;
/**
 * How far one such check scrolls the chart up or down, in pixels.
 */
const rowScroll = 10;

const moveTypeAttribute = 'data-moveType';

interface HeldLayer {
  element: HTMLElement;
  isMoved: boolean;
}

/** Moves layers, and the whole chart by its background. */
export class OxGanttPointer {
  private layer?: HeldLayer;
  /**
   * Both positions stay as they were at the press, so each move is reckoned from there and
   * rounding cannot add up.
   */
  private scrolling?: { x: number; pointerX: number; isMoved: boolean };
  private holding?: ReturnType<typeof setTimeout>;
  private readonly listeners = new AbortController();

  constructor(private readonly gantt: OxGanttOperations) {}

  /**
   * Stays true for a moment after the release, so that a click handler can still tell the end of a
   * drag.
   */
  get holdsLayer(): boolean {
    return !!this.layer;
  }

  listen(element: HTMLElement): void {
    const { signal } = this.listeners;
    element.addEventListener('mousedown', (event) => {
      if (!this.layer && (event.target as Element).closest('.gantt_task_bg')) {
        const { x } = this.gantt.chart.scrollState;
        this.scrolling = { x, pointerX: event.clientX, isMoved: false };
      }
    });
    window.addEventListener('pointermove', (event) => this.move(event), { signal });
    window.addEventListener('mouseup', (event) => this.release(event), { signal });
    // A mouse is left to the mouseup listener; otherwise one release would be handled twice.
    window.addEventListener(
      'pointerup',
      (event) => event.pointerType !== 'mouse' && this.release(event),
      { signal },
    );
    window.addEventListener('pointercancel', () => this.forget(), { signal });
  }

  stop(): void {
    this.listeners.abort();
    this.forget();
  }

  /** Lets a layer be dragged: at once by a mouse, and by a finger that holds it briefly. */
  makeMovable(element: HTMLElement, moveType: OxGanttMoveType): void {
    element.setAttribute(moveTypeAttribute, String(moveType));
    element.addEventListener('mousedown', (event) => {
      // Read at each press, so a change of the model needs no new listeners.
      if (this.gantt.model.readonly) {
        return;
      }
      event.preventDefault();
      event.stopPropagation();
      this.hold(element);
    });
    element.addEventListener('pointerdown', ({ pointerType, clientX, clientY }) => {
      if (pointerType === 'mouse' || this.gantt.model.readonly) {
        return;
      }
      this.holding = setTimeout(() => this.hold(element), holdingTime);
      const leave = new AbortController();
      const endWaiting = () => {
        clearTimeout(this.holding);
        leave.abort();
      };
      const { signal } = leave;
      window.addEventListener('pointerup', endWaiting, { signal });
      window.addEventListener(
        'pointermove',
        (event) => {
          // A shift of 3 pixels across and 4 down gives 5, which still counts as trembling;
          // anything more ends the waiting.
          const distance = Math.hypot(event.clientX - clientX, event.clientY - clientY);
          if (distance > trembling && !this.layer) {
            endWaiting();
          }
        },
        { signal },
      );
    });
    // The chart scrolls by these, unless the layer is held.
    element.addEventListener(
      'touchmove',
      (event) => {
        if (this.layer) {
          // Has an effect only because the listener is registered as not passive.
          event.preventDefault();
          event.stopPropagation();
        }
      },
      { passive: false },
    );
  }

  private hold(element: HTMLElement): void {
    // Until the first move this counts as a press, which drop answers with a selection instead of
    // a move request.
    this.layer = { element, isMoved: false };
    this.gantt.chart.overlay.held = element;
  }

  private move(event: PointerEvent): void {
    const { chart } = this.gantt;
    if (this.layer) {
      this.moveLayer(this.layer, event);
    } else if (this.scrolling) {
      const { x, pointerX } = this.scrolling;
      // Stays true when the pointer comes back to where it started; movement straight up or down
      // does not count.
      this.scrolling.isMoved ||= event.clientX !== pointerX;
      // Pressed at 400 with the chart scrolled to 200, a pointer at 350 scrolls it to 250.
      chart.scrollTo(x + pointerX - event.clientX);
    }
  }

  private moveLayer(layer: HeldLayer, event: PointerEvent): void {
    const { element } = layer;
    const { chart } = this.gantt;
    const pane = chart.overlay.element.parentElement!.getBoundingClientRect();
    // Above or below the pane the layer stays where it was, and is not marked as moved.
    if (event.clientY <= pane.top || event.clientY >= pane.bottom) {
      event.preventDefault();
      return;
    }
    const origin = chart.overlay.element.getBoundingClientRect();
    const isFree = !isHorizontal(element);
    layer.isMoved = true;
    element.style.left = `${event.clientX - origin.left}px`;
    if (isFree) {
      element.style.top = `${event.clientY - origin.top - element.offsetHeight}px`;
    }
    const { x } = chart.scrollState;
    // A new hold makes a new object, so a check left over from an earlier drag does nothing, even
    // for the same element.
    setTimeout(() => this.layer === layer && this.scrollAtEdge(layer, x, isFree), scrollingDelay);
  }

  private scrollAtEdge({ element }: HeldLayer, formerX: number, isFree: boolean): void {
    const { chart, model } = this.gantt;
    const [left, top] = [element.offsetLeft, element.offsetTop].map(Math.abs);
    if (left < formerX || left > chart.lastCellLeft) {
      chart.scrollTo(left);
    }
    // With rows of 30 the margin is 90. In a chart scrolled to 400, a layer at 480 is too near the
    // top, since 390 is less than 400, and the chart scrolls to 390.
    const margin = 3 * model.config!.rowHeight!;
    const { y } = chart.scrollState;
    const paneHeight = chart.overlay.element.parentElement!.clientHeight;
    if (isFree && top > y + paneHeight - chart.rowHeight - margin) {
      chart.scrollTo(undefined, y + rowScroll);
    }
    if (isFree && top - margin < y) {
      chart.scrollTo(undefined, Math.max(0, y - rowScroll));
    }
  }

  /** Ends a drag of ours; any other release is the page's. */
  private release(event: Event): void {
    const { layer, scrolling } = this;
    // Scrolling ends with the release itself, while a held layer is kept until forget runs.
    this.scrolling = undefined;
    if (!layer && !scrolling?.isMoved) {
      return;
    }
    event.preventDefault();
    event.stopImmediatePropagation();
    if (layer) {
      this.drop(layer);
      setTimeout(() => this.forget(), forgettingDelay);
    }
  }

  private forget(): void {
    clearTimeout(this.holding);
    this.layer = this.scrolling = undefined;
    this.gantt.chart.overlay.held = undefined;
  }

  private drop({ element, isMoved }: HeldLayer): void {
    const { gantt } = this;
    const { taskId = '' } = element.dataset;
    const layer = gantt.layers.find(element);
    const isFree = !isHorizontal(element);
    // The pointer holds a layer by its lower edge.
    const height = element.offsetTop + (isMoved ? element.offsetHeight : 0);
    const targetTaskId = isFree ? gantt.chart.taskAt(height)?.id : taskId;
    // A free layer dropped where there is no task asks for nothing.
    if (!layer || targetTaskId === undefined) {
      return;
    }
    if (isMoved) {
      const request = this.createRequest(element, layer, taskId, String(targetTaskId));
      gantt.callBackEvent(OxGanttEvent.taskMove, request);
    } else if (isFree) {
      // Only a layer that may change rows selects its job; a horizontal one that was pressed but
      // not moved does nothing.
      gantt.enterZone(() => this.selectJob(layer, taskId));
    }
  }

  private createRequest(
    element: HTMLElement,
    { id, start, stop }: OxGanttTaskLayer,
    sourceTaskId: string,
    targetTaskId: string,
  ): OxGanttMoveRequest {
    const { gantt } = this;
    // parseFloat drops the unit, so "150.6px" becomes 150.
    const startDate = gantt.chart.dateAt(Math.trunc(parseFloat(element.style.left)));
    const length = +gantt.readDate(stop)! - +gantt.readDate(start)!;
    // The length is kept: a layer from 8:00 to 10:00 that is dropped at 13:00 asks for 13:00 to
    // 15:00.
    const endDate = new Date(+startDate + length);
    return { startDate, endDate, sourceTaskId, layerId: id, targetTaskId };
  }

  /** Hands the job of a layer that was pressed to the data views for it. */
  private selectJob(layer: OxGanttTaskLayer, taskId: string): void {
    const job = dataLayer.model?.view('_SelectedJob');
    job?.load([layer.extendedProps?.model ?? {}]);
    job?.setRow(0);
    const tasks = dataLayer.model?.view('sysGanttTasks');
    const task = this.gantt.tasks.find(taskId);
    // Cleared in any case, so a task without enableAcceptUndo leaves no row of the task selected
    // before.
    tasks?.clear();
    if (task?.enableAcceptUndo) {
      tasks?.addRow({ ...task });
    }
  }
}

function isHorizontal(layer: HTMLElement): boolean {
  // A missing attribute is read as 0, so such an element counts as free.
  return Number(layer.getAttribute(moveTypeAttribute)) === OxGanttMoveType.Horizontal;
}
