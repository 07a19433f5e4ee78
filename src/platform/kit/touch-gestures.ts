/** A movement of one finger, in pixels of the window. */
export interface OxPan {
  /** Where the finger is now. */
  center: { x: number; y: number };
  /** How far it has come since it touched the screen. */
  deltaX: number;
  deltaY: number;
}

export type OxSwipeDirection = 'left' | 'right' | 'up' | 'down';

export interface OxPanHandlers {
  panStart?(pan: OxPan): void;
  /** Called many times a second; leave the zone before listening if the page needn't follow. */
  panMove?(pan: OxPan): void;
  panEnd?(pan: OxPan): void;
  /** A quick pan, told after its end. */
  swipe?(direction: OxSwipeDirection, pan: OxPan): void;
}

/** How far a finger moves, in pixels, before this counts as a pan. */
const leastDistance = 10;
/** How fast a swipe is on average, in pixels per millisecond. */
const leastSpeed = 0.3;

/** Tells the pans and swipes on an element until the returned function is called. */
export function listenToPans(element: HTMLElement, handlers: OxPanHandlers): () => void {
  let start: { x: number; y: number; time: number } | undefined;
  let last: OxPan | undefined;
  const ending = new AbortController();
  const options = { passive: true, signal: ending.signal };

  const move = (event: TouchEvent) => {
    if (!start) {
      return;
    }
    const { clientX: x, clientY: y } = event.touches[0];
    const pan = { center: { x, y }, deltaX: x - start.x, deltaY: y - start.y };
    if (last) {
      last = pan;
      handlers.panMove?.(pan);
    } else if (Math.hypot(pan.deltaX, pan.deltaY) >= leastDistance) {
      last = pan;
      handlers.panStart?.(pan);
    }
  };
  const end = (event: TouchEvent) => {
    const pan = last;
    const duration = start && Math.max(1, event.timeStamp - start.time);
    start = last = undefined;
    if (!pan || !duration) {
      return;
    }
    handlers.panEnd?.(pan);
    const distance = Math.max(Math.abs(pan.deltaX), Math.abs(pan.deltaY));
    if (event.type === 'touchend' && distance / duration >= leastSpeed) {
      handlers.swipe?.(directionOf(pan), pan);
    }
  };

  element.addEventListener(
    'touchstart',
    (event) => {
      const { clientX: x, clientY: y } = event.touches[0];
      // A second finger makes it another gesture.
      start = event.touches.length === 1 ? { x, y, time: event.timeStamp } : undefined;
      last = undefined;
    },
    options,
  );
  element.addEventListener('touchmove', move, options);
  element.addEventListener('touchend', end, options);
  element.addEventListener('touchcancel', end, options);
  return () => ending.abort();
}

function directionOf({ deltaX, deltaY }: OxPan): OxSwipeDirection {
  if (Math.abs(deltaX) > Math.abs(deltaY)) {
    return deltaX < 0 ? 'left' : 'right';
  }
  return deltaY < 0 ? 'up' : 'down';
}
