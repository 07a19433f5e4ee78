import type { OverlayRef } from '@angular/cdk/overlay';
import type { Injector } from '@angular/core';
import { Subject } from 'rxjs';
import { placePopup } from './popup-placement';
import type { OxBox, OxPopupAlignment, OxPopupCollision, OxPopupSide } from './popup-placement';

export interface OxPopupOptions {
  /** The element, or the point of the window, that the popup opens at. */
  anchor: Element | { x: number; y: number };
  /** The element that the popup belongs to, when it isn't the anchor. */
  owner?: Element;
  /** The injector of the component that opens the popup, which closes when that component ends. */
  injector?: Injector;
  side?: OxPopupSide;
  alignment?: OxPopupAlignment;
  /** Whether the popup is at least as wide as its anchor. */
  matchesAnchorWidth?: boolean;
  /** CSS classes for the popup. */
  classes?: string;
  /** The inputs of a component, or the context of a template. */
  inputs?: Record<string, unknown>;
  /** The distance between the popup and its anchor, in pixels. */
  gap?: number;
  /** The popup covers its anchor rather than be lower than this, in pixels, or than its content. */
  leastHeight?: number;
  /** What becomes of the popup when there is no room for it at its place. */
  collision?: OxPopupCollision;
  /** On a phone the popup fills the screen from this height down, in place of a place at its anchor. */
  phoneTop?: number;
  /** Whether neither Escape nor a click elsewhere closes the popup, as with a tooltip. */
  staysOpen?: boolean;
  /** Asked before Escape or a click elsewhere closes the popup. */
  mayClose?: () => boolean;
  /** Called before Escape, or the way back, closes the popup. */
  onDismiss?: () => void;
}

const margin = 8;
/** Up to this width, in pixels, a window counts as that of a phone. */
const phoneWidth = 480;

/** One open popup. Its content can inject it, to close it for example. */
export class OxPopupRef {
  private readonly closing = new Subject<unknown>();
  /** Emits once, with the result given to `close`. */
  readonly closed = this.closing.asObservable();
  private readonly sideChanges = new Subject<OxPopupSide>();
  /** Emits when the popup has moved to the other side of its anchor. */
  readonly sideChanged = this.sideChanges.asObservable();
  isOpen = true;
  /** Popups that were opened from inside this one, and close with it. */
  readonly inner = new Set<OxPopupRef>();
  private readonly formerFocus = document.activeElement;
  private hasHadFocus = false;
  private naturalHeight = 0;
  private maxHeight = Infinity;
  private side?: OxPopupSide;

  constructor(
    private readonly overlay: OverlayRef,
    readonly options: OxPopupOptions,
  ) {
    this.element.addEventListener('focusin', () => (this.hasHadFocus = true), { once: true });
  }

  get element(): HTMLElement {
    return this.overlay.overlayElement;
  }

  /** The element that the popup belongs to. */
  get owner(): Element | undefined {
    const { anchor, owner } = this.options;
    return owner ?? (anchor instanceof Element ? anchor : undefined);
  }

  /** Closes the popup; a focus inside it, or lost there, goes back to where it was before. */
  close(result?: unknown): void {
    if (!this.isOpen) {
      return;
    }
    this.isOpen = false;
    this.inner.forEach((popup) => popup.close());
    // Before the element goes away, so that the control that owns the popup sees no blur.
    const { activeElement, body } = document;
    if (this.element.contains(activeElement) || (this.hasHadFocus && activeElement === body)) {
      const target = this.formerFocus?.isConnected ? this.formerFocus : this.owner;
      (target as HTMLElement | undefined)?.focus({ preventScroll: true });
    }
    this.overlay.dispose();
    this.closing.next(result);
    this.closing.complete();
    this.sideChanges.complete();
  }

  /** Fits the popup to its anchor and to the part of the page that can be seen. */
  updatePosition(): void {
    const { anchor, side, alignment, matchesAnchorWidth, gap, leastHeight, phoneTop, collision } =
      this.options;
    if (phoneTop !== undefined && window.innerWidth <= phoneWidth) {
      this.fillScreen(phoneTop);
      return;
    }
    const anchorBox =
      anchor instanceof Element
        ? anchor.getBoundingClientRect()
        : { left: anchor.x, top: anchor.y, width: 0, height: 0 };
    const area = visibleArea(this.overlay.hostElement.parentElement);
    const { style } = this.element;
    style.position = 'fixed';
    style.right = style.bottom = '';
    style.width = 'max-content';
    style.maxWidth = `${area.width}px`;
    if (matchesAnchorWidth) {
      style.minWidth = `${Math.min(anchorBox.width, area.width)}px`;
    }
    const { offsetWidth: width, offsetHeight: height } = this.element;
    if (height < Math.floor(this.maxHeight)) {
      this.naturalHeight = height;
    } else if (this.naturalHeight <= this.maxHeight) {
      // It has grown up to its cap, as when a list arrives late.
      this.naturalHeight = this.measureUncapped();
    }
    const place = placePopup(
      anchorBox,
      { width, height: this.naturalHeight },
      area,
      // Once open it stays on its side as long as it fits there, also when its content shrinks.
      this.side ?? side,
      alignment,
      gap,
      leastHeight,
      collision,
    );
    if (this.side && this.side !== place.side) {
      this.sideChanges.next(place.side);
    }
    this.side = place.side;
    this.maxHeight = place.maxHeight;
    style.maxHeight = `${place.maxHeight}px`;
    style.left = `${place.left}px`;
    style.top = `${place.top}px`;
  }

  /** How high the popup would be without its cap. What is scrolled in it stays where it is. */
  private measureUncapped(): number {
    const { element } = this;
    const scrolled = Array.from(
      element.querySelectorAll('*'),
      (part) => [part, part.scrollTop] as const,
    ).filter(([, scrollTop]) => scrollTop);
    const { maxHeight } = element.style;
    element.style.maxHeight = '';
    const { offsetHeight } = element;
    element.style.maxHeight = maxHeight;
    scrolled.forEach(([part, scrollTop]) => (part.scrollTop = scrollTop));
    return offsetHeight;
  }

  private fillScreen(top: number): void {
    Object.assign(this.element.style, {
      position: 'fixed',
      top: `calc(${top}px + env(safe-area-inset-top))`,
      right: '0',
      bottom: '0',
      left: '0',
      width: 'auto',
      maxWidth: 'none',
      maxHeight: 'none',
    });
  }
}

/** What can be seen of the page, without the on-screen keyboard, the notch and a small margin. */
function visibleArea(container: Element | null): OxBox {
  const { offsetLeft = 0, offsetTop = 0, width, height } = window.visualViewport ?? {};
  const insets = container ? getComputedStyle(container) : undefined;
  const [top, right, bottom, left] = [
    insets?.paddingTop,
    insets?.paddingRight,
    insets?.paddingBottom,
    insets?.paddingLeft,
  ].map((inset) => margin + (parseFloat(inset ?? '') || 0));
  return {
    left: offsetLeft + left,
    top: offsetTop + top,
    width: (width ?? window.innerWidth) - left - right,
    height: (height ?? window.innerHeight) - top - bottom,
  };
}
