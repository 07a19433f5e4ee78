import { createTextMeasure } from './cut-text';

/** How long nothing has moved when a scroll counts as ended, in milliseconds. */
const restDelay = 300;
/** What the scrolling box tells. */
interface OxSightListener {
  /** A scroll begins. */
  onStart(): void;
  onScroll(): void;
  onRest(): void;
  onResize(): void;
}

/** The part of a grid's rows that its scrolling box shows. */
export class OxGridSight {
  /** Whether the rows move, or did so just now. */
  isScrolling = false;
  top = 0;
  left = 0;
  /** Assumed until the page is laid out. */
  width = 600;
  height = 600;
  /** Tells how wide a text is in a cell, in pixels. */
  measureText?: (text: string) => number;
  private scroller?: HTMLElement;
  private sizes?: ResizeObserver;
  private restTimer?: ReturnType<typeof setTimeout>;

  /** Follows a scrolling box. To be called outside the zone: it tells of every step. */
  follow(scroller: HTMLElement, listener: OxSightListener): void {
    this.scroller = scroller;
    scroller.addEventListener(
      'scroll',
      () => {
        this.top = scroller.scrollTop;
        this.left = scroller.scrollLeft;
        // Cells that stay in sight cost time with every step, also where there is nothing to stay for.
        scroller.classList.toggle('ox-grid-aside', this.left > 0);
        if (!this.isScrolling) {
          this.isScrolling = true;
          listener.onStart();
        }
        clearTimeout(this.restTimer);
        this.restTimer = setTimeout(() => {
          this.isScrolling = false;
          listener.onRest();
        }, restDelay);
        listener.onScroll();
      },
      { passive: true },
    );
    if (typeof ResizeObserver !== 'undefined') {
      this.sizes = new ResizeObserver(() => {
        if (this.measure()) {
          listener.onResize();
        }
      });
      this.sizes.observe(scroller);
    }
  }

  stop(): void {
    clearTimeout(this.restTimer);
    this.sizes?.disconnect();
  }

  /** Scrolls a row into sight, by as little as possible. */
  reveal(top: number, height: number): void {
    const room = this.height - this.coveredHeight;
    if (top < this.top) {
      this.scrollTo({ top });
    } else if (top + height > this.top + room) {
      this.scrollTo({ top: top + height - room });
    }
  }

  /** Scrolls a column into sight beside those that always are. */
  revealBeside(left: number, right: number, lockedWidth: number): void {
    if (left - lockedWidth < this.left) {
      this.scrollTo({ left: left - lockedWidth });
    } else if (right > this.left + this.width) {
      this.scrollTo({ left: right - this.width });
    }
  }

  scrollTo(position: { top?: number; left?: number }): void {
    const { scroller } = this;
    if (scroller) {
      scroller.scrollTop = position.top ?? scroller.scrollTop;
      scroller.scrollLeft = position.left ?? scroller.scrollLeft;
      this.top = scroller.scrollTop;
      this.left = scroller.scrollLeft;
    }
  }

  /** What stands above and below all rows stays in sight, and covers that much of them. */
  private get coveredHeight(): number {
    const covers = this.scroller?.querySelectorAll<HTMLElement>('.ox-grid-head, .ox-grid-foot');
    return Array.from(covers ?? []).reduce((sum, { offsetHeight }) => sum + offsetHeight, 0);
  }

  /** Reads the size of the box; false when it is the same, or the box isn't shown. */
  private measure(): boolean {
    const { clientWidth = 0, clientHeight = 0 } = this.scroller ?? {};
    const isChanged = clientWidth !== this.width || clientHeight !== this.height;
    if (!clientWidth || !isChanged) {
      return false;
    }
    this.width = clientWidth;
    this.height = clientHeight;
    this.measureText = createTextMeasure(this.scroller!);
    return true;
  }
}
