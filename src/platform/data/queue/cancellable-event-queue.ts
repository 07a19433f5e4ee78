import { ReplaySubject } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxAnswer } from './answer';
import { whenAnswered } from './answer';

/** One action of the user that waits for its turn. */
export interface OxUIChangeEvent<T = unknown> {
  /** Given by the queue when missing. */
  id?: string;
  /** The kind of action, such as "component-value-change". */
  eventType: string;
  /**
   * A record with a bound component takes part in the search for repeated actions. Its `value` may
   * become a newer one while it waits, and the record that of a repeated action: read it inside the
   * action.
   */
  data?: T;
  cancelled?: boolean;
  /** The length of the queue when the event was added. */
  index?: number;
}

/** What the queue reads of the data of a control's action. */
interface ComponentAction {
  component?: { oxbinding?: string };
  value?: unknown;
  /** The record that was edited; writes to different records are different actions. */
  dataRow?: unknown;
}

interface Turn {
  event: OxUIChangeEvent;
  /** Everyone who waits for this turn: the event's owner and those whose event was merged into it. */
  released: ReplaySubject<OxUIChangeEvent>[];
}

/** How long a refusal also takes down the actions that are queued after it. */
const closingTime = 50;
const highestId = 9_999_999_999;
const idPrefix = 'ox-cancellable-event-queue-';
let lastId = 0;

/**
 * Runs the user's actions strictly one after the other. An action that is refused takes those
 * queued behind it with it: they get their turn as cancelled.
 */
export class OxCancellableEventQueue {
  /** The first turn is running, the others wait in order. */
  private turns: Turn[] = [];
  private closing?: ReturnType<typeof setTimeout>;
  private isReleased = false;

  get queue(): OxUIChangeEvent[] {
    return this.turns.map((turn) => turn.event);
  }

  /**
   * Runs the action when its turn comes, at once when nothing is queued, and completes the event
   * afterwards. The action is called exactly once, with true when it must not happen. It refuses by
   * answering false; without an answer the event ends as it was released. It must not wait, inside
   * its turn, for another action that it queued.
   */
  run(event: OxUIChangeEvent, action: (cancelled: boolean) => OxAnswer | void): void {
    this.addEvent(event).subscribe(({ cancelled = false }) =>
      whenAnswered(
        () => action(cancelled),
        (answer) => {
          event.cancelled = answer === undefined ? cancelled : answer === false;
          this.completeEvent(event);
        },
      ),
    );
  }

  /**
   * Queues an event whose owner completes it. The stream emits once, when the event's turn comes;
   * the action is to be skipped when the value emitted is cancelled.
   */
  addEvent(event: OxUIChangeEvent): Observable<OxUIChangeEvent> {
    event.id ??= nextId();
    event.index = this.turns.length;
    const released = new ReplaySubject<OxUIChangeEvent>(1);
    if (this.isReleased) {
      release([released], placeholder(true));
      return released.asObservable();
    }
    const twin = this.turns.slice(1).find((turn) => isRepeated(event, turn.event));
    if (!twin) {
      this.turns.push({ event, released: [released] });
      if (this.turns.length === 1) {
        event.cancelled = false;
        release([released], placeholder());
      }
    } else if ('value' in (event.data as ComponentAction)) {
      // Both controls show the new value, so both are told what becomes of it; the owner of the
      // turn comes last, since it ends the turn. They share its data, for values that are newer still.
      (twin.event.data as ComponentAction).value = (event.data as ComponentAction).value;
      event.data = twin.event.data;
      twin.released.unshift(released);
    } else {
      release([released], placeholder(true));
    }
    return released.asObservable();
  }

  /** Ends the running event, whose `cancelled` is set, and gives the next one its turn. */
  completeEvent(event: OxUIChangeEvent): void {
    if (this.turns[0]?.event !== event || this.closing !== undefined) {
      return;
    }
    if (this.turns.length === 1 && event.cancelled) {
      this.closing = setTimeout(() => {
        this.closing = undefined;
        this.startNext(event);
      }, closingTime);
    } else {
      this.startNext(event);
    }
  }

  completeEventById(id: string, cancelled: boolean): void {
    const event = this.turns.find((turn) => turn.event.id === id)?.event;
    if (event && event === this.turns[0].event) {
      event.cancelled = cancelled;
      this.completeEvent(event);
    }
  }

  isEventInQueue(event: OxUIChangeEvent): boolean {
    return this.turns.some((turn) => turn.event === event);
  }

  isEventIdInQueue(id: string): boolean {
    return this.turns.some((turn) => turn.event.id === id);
  }

  /** Whether this is what the first event of an empty queue is released with. */
  isInitialEvent(event: OxUIChangeEvent): boolean {
    return event.id === '' && event.eventType === 'none';
  }

  /** Ends the queue for good: whatever waits, or is added later, gets its turn as cancelled. */
  release(): void {
    clearTimeout(this.closing);
    this.closing = undefined;
    const waiting = this.turns.slice(1);
    this.isReleased = true;
    this.turns = [];
    for (const turn of waiting) {
      turn.event.cancelled = true;
      release(turn.released, placeholder(true));
    }
  }

  private startNext(completed: OxUIChangeEvent): void {
    this.turns.shift();
    const next = this.turns[0];
    if (next) {
      next.event.cancelled = completed.cancelled;
      release(next.released, completed);
    }
  }
}

function placeholder(cancelled?: boolean): OxUIChangeEvent {
  return { id: '', eventType: 'none', cancelled };
}

function release(waiting: ReplaySubject<OxUIChangeEvent>[], predecessor: OxUIChangeEvent): void {
  for (const released of waiting) {
    released.next(predecessor);
    released.complete();
  }
}

/**
 * Whether an event repeats a waiting one: a write to the same column of the same record, or a click of
 * the same control.
 */
function isRepeated(event: OxUIChangeEvent, waiting: OxUIChangeEvent): boolean {
  const data = (event.data ?? {}) as ComponentAction;
  const waitingData = (waiting.data ?? {}) as ComponentAction;
  const { component } = data;
  if (event.eventType !== waiting.eventType || !component?.oxbinding) {
    return false;
  }
  return 'value' in data
    ? component.oxbinding === waitingData.component?.oxbinding &&
        data.dataRow === waitingData.dataRow
    : component === waitingData.component;
}

function nextId(): string {
  lastId = lastId >= highestId ? 0 : lastId + 1;
  return idPrefix + lastId;
}
