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
    this.measure();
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

  scrollTo(position: { top?: number; left?: number }): void {
    const { scroller } = this;
    if (scroller) {
      scroller.scrollTop = position.top ?? scroller.scrollTop;
      scroller.scrollLeft = position.left ?? scroller.scrollLeft;
      this.top = scroller.scrollTop;
      this.left = scroller.scrollLeft;
    }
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
