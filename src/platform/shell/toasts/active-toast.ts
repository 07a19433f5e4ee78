import type { OxToastType } from '@platform/core/enums/dialog-enums';
import type { OxToastOptions } from './toast-options';

let lastId = 0;

/** One toast, from its request until it has gone. */
export class OxActiveToast {
  readonly toastId = ++lastId;
  /** What the component that draws the toast is given. */
  readonly inputs = { toast: this };
  /** The time that runs now, in milliseconds; undefined while none does. */
  runningTime?: number;
  private timer?: ReturnType<typeof setTimeout>;

  constructor(
    readonly kind: OxToastType,
    readonly message: string,
    readonly title: string | undefined,
    readonly options: OxToastOptions,
    /** The CSS class of its kind. */
    readonly kindClass: string,
    private readonly remove: (toast: OxActiveToast) => void,
  ) {}

  /** Closes the toast after the given time. */
  closeAfter(time = this.options.timeOut): void {
    this.hold();
    if (!this.options.disableTimeOut && time) {
      this.runningTime = time;
      this.timer = setTimeout(() => this.close(), time);
    }
  }

  /** Keeps the toast, for as long as the pointer or the focus is on it. */
  hold(): void {
    clearTimeout(this.timer);
    this.runningTime = undefined;
  }

  close(): void {
    this.hold();
    this.remove(this);
  }
}
