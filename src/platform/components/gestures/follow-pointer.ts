import type { NgZone } from '@angular/core';

/**
 * Follows a pointer that was pressed on an element until it is released, wherever it goes meanwhile.
 * `move` runs outside Angular's zone, `end` inside.
 */
export function followPointer(
  press: PointerEvent,
  zone: NgZone,
  move: (event: PointerEvent) => void,
  end: (event: PointerEvent) => void,
): void {
  if (press.button !== 0) {
    return;
  }
  const element = press.currentTarget as HTMLElement;
  const ending = new AbortController();
  const options = { signal: ending.signal };
  // Over a framed page its events would go there.
  element.setPointerCapture(press.pointerId);
  zone.runOutsideAngular(() => {
    // The browser would drag a selected text along, and take the pointer over.
    element.addEventListener('mousedown', (event) => event.preventDefault(), options);
    element.addEventListener('pointermove', move, options);
    element.addEventListener(
      'lostpointercapture',
      (event) => {
        ending.abort();
        zone.run(() => end(event));
      },
      options,
    );
  });
}
