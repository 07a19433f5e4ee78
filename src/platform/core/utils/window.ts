import { fromEvent, map, merge, startWith } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBreakpoint } from '../enums/object-enums';
import type { OxBreakpointName } from '../enums/object-enums';

export interface OxWindowMeasure {
  size: { width: number; height: number };
  breakpoint: OxBreakpointName;
}

/** The inner size of a window and the window class that it falls into. */
export function measureWindow(target: Pick<Window, 'innerWidth' | 'innerHeight'>): OxWindowMeasure {
  const { innerWidth: width, innerHeight: height } = target;
  return {
    size: { width, height },
    breakpoint: width > OxBreakpoint.small.end ? OxBreakpoint.Large : OxBreakpoint.Small,
  };
}

/** Whether the browser counts as online: now, and again at every change. */
export function networkStatus(): Observable<boolean> {
  return merge(fromEvent(window, 'online'), fromEvent(window, 'offline')).pipe(
    startWith(undefined),
    map(() => navigator.onLine),
  );
}

/** Runs something once the browser has nothing better to do. Not every browser tells when that is. */
export function whenIdle(run: () => void): void {
  (globalThis.requestIdleCallback ?? ((callback) => setTimeout(callback, 2000)))(() => run());
}

/** Whether the page stands in the frame of another one. */
export function isFramed(): boolean {
  return window.parent !== window;
}

/** Whether users point by finger: the focus of a box then brings a keyboard over the page. */
export function isTouchScreen(): boolean {
  return !!window.matchMedia?.('(pointer: coarse)').matches;
}
