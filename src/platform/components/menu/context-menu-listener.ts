import { Injectable, Injector, NgZone, inject } from '@angular/core';
import { OxDevicePlatform } from '@platform/core/enums/shell-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxLogService } from '@platform/core/log/log-service';
import { OxNewVersion } from '@platform/core/new-version';
import type { OxContextMenuOwner, OxContextMenuPort } from '@platform/core/ports/context-menu-port';
import { OX_VIEW_LOCK_PORT } from '@platform/core/ports/view-lock-port';

/** How an owner's menu is asked for. */
export interface OxContextMenuSettings {
  /** The browser's event that opens the menu. */
  showOn?: string;
  /** The elements, inside that of the menu, on which it opens. */
  filter?: string;
  /** The element at which a long touch opens the menu. */
  userData?: unknown;
}

/** How long a touch must last to open a menu, in milliseconds. */
const longTouch = 500;
/** How far a finger may slip meanwhile, in pixels. */
const slipTolerance = 10;

/** Hears who asks for a context menu; the menu itself is loaded with the first one that opens. */
@Injectable({ providedIn: 'root' })
export class OxContextMenuListener implements OxContextMenuPort {
  private readonly injector = inject(Injector);
  private readonly zone = inject(NgZone);
  private readonly log = inject(OxLogService);
  private readonly newVersion = inject(OxNewVersion);
  private readonly viewLock = inject(OX_VIEW_LOCK_PORT);
  private readonly features = inject(OxFeatureDetectionService);

  attach(
    element: HTMLElement,
    owner: OxContextMenuOwner,
    settings: OxContextMenuSettings = {},
  ): () => void {
    const ask = (event: Event, place: DOMPointInit) => {
      if (isAskedFor(event, element, settings.filter) && owner.contextMenuItems) {
        this.zone.run(() => this.open(event, place, element, owner, settings));
      }
    };
    const listener = (event: Event) => ask(event, placeOf(event));
    const name = settings.showOn || 'contextmenu';
    let stopTouches: (() => void) | undefined;
    this.zone.runOutsideAngular(() => {
      element.addEventListener(name, listener);
      stopTouches = this.needsLongTouch ? onLongTouch(element, ask) : undefined;
    });
    return () => {
      element.removeEventListener(name, listener);
      stopTouches?.();
    };
  }

  /** These systems send no event of their own for a long touch. */
  private get needsLongTouch(): boolean {
    const system = this.features.getFeatures().platform.os;
    return system === OxDevicePlatform.iOs || system === OxDevicePlatform.macOs;
  }

  private open(
    event: Event,
    place: DOMPointInit,
    element: HTMLElement,
    owner: OxContextMenuOwner,
    { userData }: OxContextMenuSettings,
  ): void {
    if (this.viewLock.preventEventIfLockInProgress(event)) {
      return;
    }
    // The owner may choose the entries only now.
    owner.oxEventHandler('oxOnPopupOpen', event);
    if (!owner.contextMenuItems?.length) {
      return;
    }
    event.preventDefault();
    const isTouch = event.type === 'touchend';
    const anchor = isTouch && userData instanceof Element ? userData : place;
    import('./context-menu-popup').then(
      ({ OxContextMenuPopup }) =>
        this.injector
          .get(OxContextMenuPopup)
          .open(owner, anchor instanceof Element ? anchor : pointOf(anchor, element), element),
      (error: unknown) =>
        this.newVersion.report(error, () =>
          this.log.error('The context menu could not be loaded.', error),
        ),
    );
  }
}

/** Whether the event means this menu, and no menu further down has taken it. */
function isAskedFor(event: Event, element: HTMLElement, filter: string | undefined): boolean {
  const match = filter ? (event.target as Element).closest(filter) : element;
  return !event.defaultPrevented && !!match && element.contains(match);
}

function placeOf(event: Event): DOMPointInit {
  const { clientX: x, clientY: y } = event as MouseEvent;
  return { x, y };
}

/** The point, or the element when a key was pressed and the browser names no point. */
function pointOf({ x, y }: DOMPointInit, element: Element): Element | { x: number; y: number } {
  return x || y ? { x: x ?? 0, y: y ?? 0 } : element;
}

function onLongTouch(
  element: HTMLElement,
  ask: (event: Event, place: DOMPointInit) => void,
): () => void {
  let start: { time: number; x: number; y: number } | undefined;
  const begin = ({ touches }: TouchEvent) => {
    const [{ clientX: x, clientY: y }] = touches;
    start = touches.length === 1 ? { time: Date.now(), x, y } : undefined;
  };
  const move = ({ touches: [{ clientX, clientY }] }: TouchEvent) => {
    if (start && Math.hypot(clientX - start.x, clientY - start.y) > slipTolerance) {
      start = undefined;
    }
  };
  const end = (event: TouchEvent) => {
    if (start && Date.now() - start.time >= longTouch) {
      ask(event, start);
    }
    start = undefined;
  };
  const cancel = () => (start = undefined);
  element.addEventListener('touchstart', begin, { passive: true });
  element.addEventListener('touchmove', move, { passive: true });
  element.addEventListener('touchend', end);
  element.addEventListener('touchcancel', cancel);
  return () => {
    element.removeEventListener('touchstart', begin);
    element.removeEventListener('touchmove', move);
    element.removeEventListener('touchend', end);
    element.removeEventListener('touchcancel', cancel);
  };
}
