/** The part of a grid's rows that its scrolling box shows. */
export class OxGridSight {
  top = 0;
  left = 0;
  /** Assumed until the page is laid out. */
  width = 600;
  height = 600;
  private scroller?: HTMLElement;
  private sizes?: ResizeObserver;

  /** Follows a scrolling box. To be called outside the zone: it tells of every step. */
  follow(scroller: HTMLElement, onScroll: () => void, onResize: () => void): void {
    this.scroller = scroller;
    scroller.addEventListener(
      'scroll',
      () => {
        this.top = scroller.scrollTop;
        this.left = scroller.scrollLeft;
        onScroll();
      },
      { passive: true },
    );
    if (typeof ResizeObserver !== 'undefined') {
      this.sizes = new ResizeObserver(() => {
        if (this.measure()) {
          onResize();
        }
      });
      this.sizes.observe(scroller);
    }
  }

  stop(): void {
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
    return true;
  }
}
