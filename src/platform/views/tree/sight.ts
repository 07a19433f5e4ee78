import { findScrollFrames } from '@platform/kit/list/scroll-frames';

/**
 * The part of an element that its scrolling ancestors and the window let through. A tree doesn't know
 * who scrolls it: its own box, a panel or the page.
 */
export class OxSight {
  /** The ancestors that cut the element off, nearest first. */
  private frames: HTMLElement[] = [];
  private readonly sizes?: ResizeObserver;
  private readonly observed = new Set<Element>();

  /** The callback is told whenever another part may have come into sight. */
  constructor(
    private readonly element: HTMLElement,
    private readonly onChange: () => void,
  ) {
    // Scroll events don't bubble, but can be caught on their way down.
    document.addEventListener('scroll', this.onScroll, { capture: true, passive: true });
    window.addEventListener('resize', onChange);
    if (typeof ResizeObserver !== 'undefined') {
      this.sizes = new ResizeObserver(() => {
        this.findFrames();
        onChange();
      });
    }
    this.findFrames();
  }

  destroy(): void {
    document.removeEventListener('scroll', this.onScroll, { capture: true });
    window.removeEventListener('resize', this.onChange);
    this.sizes?.disconnect();
  }

  /** The upper and the lower edge of what is in sight, counted from the top of the element. */
  read(): { top: number; bottom: number } {
    const origin = this.element.getBoundingClientRect().top;
    let top = 0;
    let bottom = window.innerHeight;
    for (const frame of this.frames) {
      const box = frame.getBoundingClientRect();
      top = Math.max(top, box.top);
      bottom = Math.min(bottom, box.bottom);
    }
    return { top: top - origin, bottom: Math.max(top, bottom) - origin };
  }

  /** Moves what is in sight, so that rows that turn out higher don't push it away. */
  scrollBy(distance: number): void {
    const scroller =
      this.frames.find((frame) => frame.scrollHeight > frame.clientHeight) ??
      document.scrollingElement;
    if (scroller) {
      scroller.scrollTop += distance;
    }
  }

  private readonly onScroll = ({ target }: Event) => {
    if ((target as Node).contains(this.element)) {
      this.onChange();
    }
  };

  private findFrames(): void {
    this.frames = findScrollFrames(this.element);
    for (const element of [this.element, ...this.frames]) {
      if (!this.observed.has(element)) {
        this.observed.add(element);
        this.sizes?.observe(element);
      }
    }
  }
}
