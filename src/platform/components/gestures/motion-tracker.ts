import type { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import type { OxComponentSharedService } from '../base/component-shared-service';
import { GestureRecognizer } from './gesture-recognizer';
import type { OxGestureEvent } from './gesture-recognizer';

interface Point {
  x: number;
  y: number;
}

/** The last pan of an element; one record, changed in place. */
export interface OxMotion {
  start: Point;
  end: Point;
  /** The way from start to end, positive to the left and downward. */
  readonly length: Point;
}

const swipeEvents: Record<string, string> = {
  swipeleft: OxEvents.SwipeLeft,
  swiperight: OxEvents.SwipeRight,
  swipeup: OxEvents.SwipeUp,
  swipedown: OxEvents.SwipeDown,
};

/** Broadcasts the pans and swipes of one element, so that any screen can answer them. */
export class OxMotionTracker {
  readonly motionDelta: OxMotion = {
    start: { x: 0, y: 0 },
    end: { x: 0, y: 0 },
    get length() {
      return { x: this.start.x - this.end.x, y: this.end.y - this.start.y };
    },
  };

  constructor(private readonly events: OxEventService) {}

  /** Takes any event of a gesture; those that are neither pan nor swipe are passed over. */
  track(event: Pick<OxGestureEvent, 'type' | 'center' | 'deltaX' | 'deltaY'>): void {
    const { start, end } = this.motionDelta;
    switch (event.type) {
      case 'panstart':
        start.x = end.x = event.center.x;
        start.y = end.y = event.center.y;
        break;
      case 'panmove':
        end.x = start.x + event.deltaX;
        end.y = start.y + event.deltaY;
        this.broadcast(OxEvents.PanMotion);
        break;
      case 'panend':
        this.broadcastDirection();
        break;
      default:
        if (swipeEvents[event.type]) {
          this.broadcast(swipeEvents[event.type]);
        }
    }
  }

  /** A pan that ended where it began has no direction. */
  private broadcastDirection(): void {
    const { x, y } = this.motionDelta.length;
    if (Math.abs(x) > Math.abs(y)) {
      this.broadcast(x > 0 ? OxEvents.PanLeft : OxEvents.PanRight);
    } else if (y !== 0) {
      this.broadcast(y > 0 ? OxEvents.PanDown : OxEvents.PanUp);
    }
  }

  private broadcast(event: string): void {
    this.events.broadcast(event, this.motionDelta);
  }
}

/**
 * Broadcasts the pans and swipes of an element until the returned function is called. `answer` sees
 * each finished gesture first, and keeps it from being broadcast by false.
 */
export function trackGestures(
  element: HTMLElement,
  { oxEvents, zone }: OxComponentSharedService,
  answer: (event: OxGestureEvent) => boolean,
): () => void {
  const tracker = new OxMotionTracker(oxEvents);
  const hear = (event: OxGestureEvent) => {
    if (!event.isFinal) {
      tracker.track(event);
      return;
    }
    zone.run(() => {
      if (answer(event)) {
        tracker.track(event);
      }
    });
  };
  const recognizer = zone.runOutsideAngular(() => new GestureRecognizer(element, hear));
  return () => recognizer.destroy();
}
