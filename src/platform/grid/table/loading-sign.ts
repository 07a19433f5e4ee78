/** How long loading takes before it is shown: most parts come sooner, and a flash disturbs. */
const delay = 200;

/** Decides when a sign of loading is shown. */
export class OxLoadingSign {
  isShown = false;
  private timer?: ReturnType<typeof setTimeout>;

  /** To be called whenever the state may have changed; the function draws the sign. */
  update(isLoading: boolean, draw: () => void): void {
    if (!isLoading) {
      this.stop();
    } else if (this.timer === undefined) {
      this.timer = setTimeout(() => {
        this.isShown = true;
        draw();
      }, delay);
    }
  }

  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.isShown = false;
  }
}
