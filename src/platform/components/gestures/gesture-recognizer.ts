/** The codes in which gestures tell their direction. */
export const gestureDirection = { none: 1, left: 2, right: 4, up: 8, down: 16 } as const;

/**
 * A position in the viewport, as clientX and clientY give it.
 */
interface Point {
  x: number;
  y: number;
}

/** One gesture event; distances are in pixels since the gesture began. */
export interface OxGestureEvent {
  /** Such as "tap", "panstart" or "pinchin". */
  type: string;
  center: Point;
  /**
   * Negative to the left. Both deltas stay 0 during a pinch, since only a pan adds to the trail.
   */
  deltaX: number;
  deltaY: number;
  /**
   * A code of gestureDirection for the larger of the two distances; 1 while there is none.
   */
  direction: number;
  /** The distance between two fingers relative to the start. */
  scale: number;
  /** The turn of two fingers in degrees since the start. */
  rotation: number;
  /** Taps in a row. */
  tapCount: number;
  /** Whether this is the last event of its gesture. */
  isFinal: boolean;
  target: EventTarget | null;
  /**
   * For "press" this is the event that began the touch, since a timer reports it.
   */
  srcEvent: Event;
}

/**
 * Pixels a finger may stray before it pans: 6 across and 7 down is about 9.2 and may still be a
 * tap, 6 and 8 is 10 and pans.
 */
const slackDistance = 10;
/** How long a finger rests for a press: many rest a moment before they scroll. A shorter one taps. */
export const pressTime = 500;
/**
 * Milliseconds between the ends of two taps, below which they count as a row.
 */
const tapInterval = 300;
/**
 * Pixels per millisecond that a swipe must exceed: 24 pixels in 80 ms is just 0.3 and no swipe, 25
 * pixels is one.
 */
const swipeVelocity = 0.3;
/** The last part of a movement, by which its speed is judged, in milliseconds. */
const velocityWindow = 80;

/**
 * Recognises taps, presses, pans, swipes, pinches and rotations on an element. Fingers are followed
 * by touch events, since the browser ends a finger's pointer events once it scrolls; the mouse by
 * pointer events.
 */
export class GestureRecognizer {
  private readonly releases: (() => void)[] = [];
  /**
   * Kept apart from the other releases, since these listeners live only while the mouse button is
   * down.
   */
  private releaseMouse: (() => void)[] = [];
  private points: Point[] = [];
  private start: Point = { x: 0, y: 0 };
  /**
   * Oldest point first. It begins with the start; its last point gives the delta, and its span
   * gives the velocity.
   */
  private trail: { point: Point; time: number }[] = [];
  /**
   * How many fingers were down after the latest begin or end. The end of a gesture still needs the
   * count from before the lift.
   */
  private fingers = 0;
  private isPanning = false;
  private isPressed = false;
  private wasMulti = false;
  private pressTimer?: ReturnType<typeof setTimeout>;
  private startDistance = 0;
  private startAngle = 0;
  private isPinching = false;
  private scale = 1;
  private rotation = 0;
  private lastTap?: { point: Point; time: number; count: number };

  constructor(
    element: HTMLElement,
    private readonly emit: (event: OxGestureEvent) => void,
  ) {
    const touch = (handle: (event: TouchEvent) => void) => (event: Event) =>
      handle(event as TouchEvent);
    this.listen(
      element,
      'touchstart',
      touch((event) => this.begin(touchPoints(event), event)),
    );
    this.listen(
      element,
      'touchmove',
      touch((event) => this.move(touchPoints(event), event)),
    );
    this.listen(
      element,
      'touchend',
      touch((event) => this.end(touchPoints(event), event)),
    );
    this.listen(
      element,
      'touchcancel',
      touch((event) => this.cancel(event)),
    );
    // Fingers raise pointer events too; the handler lets only the mouse through, so that a touch
    // isn't followed twice.
    this.listen(element, 'pointerdown', (event) => this.beginWithMouse(event as PointerEvent));
  }

  destroy(): void {
    // A pending press would otherwise still be reported after the end. A gesture under way stops
    // without a final event.
    clearTimeout(this.pressTimer);
    this.releases.forEach((release) => release());
    this.endMouse();
  }

  private listen(
    target: EventTarget,
    name: string,
    handle: (event: Event) => void,
    releases = this.releases,
  ): void {
    // A passive listener can't prevent the default, so the browser needn't wait for it before
    // scrolling.
    target.addEventListener(name, handle, { passive: true });
    releases.push(() => target.removeEventListener(name, handle));
  }

  private beginWithMouse(event: PointerEvent): void {
    if (event.pointerType !== 'mouse' || event.button !== 0) {
      return;
    }
    const follow = (name: string, handle: (event: PointerEvent) => void) =>
      this.listen(window, name, (next) => handle(next as PointerEvent), this.releaseMouse);
    // Must come before the new listeners, as it would remove them too. It drops those of an
    // earlier press whose release was never heard, which would otherwise handle each move twice.
    this.endMouse();
    follow('pointermove', (next) => this.move([pointOf(next)], next));
    follow('pointerup', (next) => {
      this.endMouse();
      this.end([], next);
    });
    follow('pointercancel', (next) => {
      this.endMouse();
      this.cancel(next);
    });
    this.begin([pointOf(event)], event);
  }

  private endMouse(): void {
    this.releaseMouse.forEach((release) => release());
    this.releaseMouse = [];
  }

  private begin(points: Point[], event: Event): void {
    clearTimeout(this.pressTimer);
    // A second finger ends a running pan. This has to happen before start and trail are replaced,
    // because the last pan events tell the distance from the old start.
    this.endPan(event);
    // Once a second finger was there, the first one left alone means nothing.
    this.wasMulti = points.length > 1 || (this.wasMulti && this.fingers > 0);
    this.points = points;
    this.fingers = points.length;
    this.start = points[0]!;
    this.trail = [{ point: this.start, time: event.timeStamp }];
    this.scale = 1;
    this.rotation = 0;
    // Three or more fingers start neither a pinch nor a press.
    if (points.length === 2) {
      this.startDistance = distance(points[0]!, points[1]!);
      this.startAngle = angle(points[0]!, points[1]!);
    } else if (!this.wasMulti) {
      // Runs unless the finger lifts, pans or is joined by another before. The flag keeps the
      // later lift from counting as a tap.
      this.pressTimer = setTimeout(() => {
        this.isPressed = true;
        this.report('press', event);
      }, pressTime);
    }
  }

  private move(points: Point[], event: Event): void {
    this.points = points;
    // Both counts must agree: the fingers known since the last begin or end, and the points of
    // this event.
    if (this.fingers === 2 && points.length === 2) {
      this.pinch(event);
    } else if (this.fingers === 1 && !this.wasMulti) {
      this.pan(event);
    }
  }

  private pinch(event: Event): void {
    const [first, second] = this.points as [Point, Point];
    const previousScale = this.scale;
    // Fingers that grow from 100 to 150 pixels apart give 1.5. The 1 avoids a division by zero
    // when both began at the same point.
    this.scale = distance(first, second) / (this.startDistance || 1);
    this.rotation = turn(angle(first, second) - this.startAngle);
    // The pinch starts with the first move, so two fingers that are only put down and lifted
    // report nothing.
    if (!this.isPinching) {
      this.isPinching = true;
      this.report('pinchstart', event);
      this.report('rotatestart', event);
    }
    this.report('pinchmove', event);
    this.report('rotatemove', event);
    if (this.scale !== previousScale) {
      // Judged against the start, not the previous move: going from 1.5 back to 1.2 still reports
      // "pinchout".
      this.report(this.scale < 1 ? 'pinchin' : 'pinchout', event);
    }
  }

  private pan(event: Event): void {
    const point = this.points[0]!;
    this.trail.push({ point, time: event.timeStamp });
    // At least two points stay, so that a movement with rare events still has a distance to
    // measure.
    while (event.timeStamp - this.trail[0]!.time > velocityWindow && this.trail.length > 2) {
      this.trail.shift();
    }
    if (!this.isPanning) {
      // Asked only until the pan starts; coming back near the start doesn't end it.
      if (distance(this.start, point) < slackDistance) {
        return;
      }
      clearTimeout(this.pressTimer);
      this.isPanning = true;
      this.report('panstart', event);
    }
    this.report('pan', event);
    this.report('panmove', event);
    const name = directionName(this.delta);
    if (name) {
      this.report(`pan${name}`, event);
    }
  }

  private end(remaining: Point[], event: Event): void {
    clearTimeout(this.pressTimer);
    if (this.isPinching) {
      this.isPinching = false;
      this.report('pinchend', event, true);
      this.report('rotateend', event, true);
    }
    // The count is still that from before the lift, so 1 means that the last finger went. After a
    // cancel it is 0, and nothing more is reported.
    if (this.fingers === 1) {
      this.endSingle(event);
    }
    this.fingers = remaining.length;
  }

  private endSingle(event: Event): void {
    const isTap = !this.isPanning && !this.isPressed && !this.wasMulti;
    if (this.isPressed) {
      this.isPressed = false;
      this.report('pressup', event, true);
    }
    if (this.isPanning) {
      const velocity = this.velocityAt(event.timeStamp);
      this.endPan(event);
      // The direction comes from the whole movement, the speed only from its last part.
      const name = directionName(this.delta);
      if (name && velocity > swipeVelocity) {
        this.report(`swipe${name}`, event, true);
      }
    } else if (isTap) {
      this.tap(event);
    }
  }

  private tap(event: Event): void {
    const time = event.timeStamp;
    const last = this.lastTap;
    // Taps ending at 0, 250 and 500 ms on one spot count 1, 2 and 3; another at 900 ms starts
    // again at 1.
    const follows =
      last &&
      time - last.time < tapInterval &&
      distance(last.point, this.start) < 2 * slackDistance;
    // Set before the report, which reads the count from here.
    this.lastTap = { point: this.start, time, count: follows ? last.count + 1 : 1 };
    this.report('tap', event, true);
  }

  private endPan(event: Event): void {
    if (this.isPanning) {
      this.isPanning = false;
      this.report('pan', event, true);
      this.report('panend', event, true);
    }
  }

  /**
   * Ends whatever runs without a tap or swipe; a pan still gets its "panend".
   */
  private cancel(event: Event): void {
    clearTimeout(this.pressTimer);
    if (this.isPinching) {
      this.isPinching = false;
      this.report('pinchcancel', event, true);
      this.report('rotatecancel', event, true);
    }
    this.endPan(event);
    this.isPressed = false;
    this.fingers = 0;
  }

  private get delta(): Point {
    const point = this.trail.at(-1)?.point ?? this.start;
    return { x: point.x - this.start.x, y: point.y - this.start.y };
  }

  /** Pixels per millisecond over the last part of the movement. */
  private velocityAt(time: number): number {
    const from = this.trail[0]!;
    // The time runs up to the lift, so resting first lowers the speed: 40 pixels within 80 ms give
    // 0.5 when lifted at once, but 0.2 when lifted 120 ms later.
    return distance(from.point, this.trail.at(-1)!.point) / Math.max(1, time - from.time);
  }

  private report(type: string, event: Event, isFinal = false): void {
    const { x, y } = this.delta;
    // Lifting leaves the points as they were, so final events still have a center.
    const points = this.points.length ? this.points : [this.trail.at(-1)?.point ?? this.start];
    this.emit({
      type,
      center: {
        x: points.reduce((sum, point) => sum + point.x, 0) / points.length,
        y: points.reduce((sum, point) => sum + point.y, 0) / points.length,
      },
      deltaX: x,
      deltaY: y,
      direction: gestureDirection[directionName({ x, y }) ?? 'none'],
      scale: this.scale,
      rotation: this.rotation,
      tapCount: this.lastTap?.count ?? 0,
      isFinal,
      target: event.target,
      srcEvent: event,
    });
  }
}

function pointOf({ clientX, clientY }: { clientX: number; clientY: number }): Point {
  return { x: clientX, y: clientY };
}

function touchPoints(event: TouchEvent): Point[] {
  // These are all fingers on the screen, even those outside the element; a lifted one is no longer
  // among them at "touchend".
  return Array.from(event.touches, pointOf);
}

function distance(first: Point, second: Point): number {
  return Math.hypot(second.x - first.x, second.y - first.y);
}

function angle(first: Point, second: Point): number {
  return (Math.atan2(second.y - first.y, second.x - first.x) * 180) / Math.PI;
}

/** A difference of angles between -180 and 180 degrees. */
function turn(degrees: number): number {
  // From 170 to -170 degrees the difference is -340, which becomes 200 - 180 = 20. A half turn
  // gives -180.
  return ((degrees + 540) % 360) - 180;
}

function directionName({ x, y }: Point): 'left' | 'right' | 'up' | 'down' | undefined {
  if (!x && !y) {
    return undefined;
  }
  // On a tie the horizontal direction wins: 5 right and 5 up is "right".
  if (Math.abs(x) >= Math.abs(y)) {
    return x < 0 ? 'left' : 'right';
  }
  return y < 0 ? 'up' : 'down';
}
