import { BehaviorSubject, filter } from 'rxjs';

/** What OX_UI_LOCK_CHANGED carries. */
export interface OxViewLockStatus {
  /** "main" for the main view, else the instance id of the slide-out panel. */
  id: string;
  /** Unset before the first lock. */
  lockOn?: boolean;
  /** The number of pieces of work that hold the lock. */
  refCount: number;
}

export const mainViewId = 'main';

/**
 * Something that running work can lock: the main view or one slide-out panel. Each piece of work
 * holds the lock by an object of its own, so that its end can't release the lock of another.
 */
export class OxViewLockTarget {
  readonly status: OxViewLockStatus;
  private readonly holders = new Set<object>();
  private readonly lock = new BehaviorSubject<boolean | undefined>(undefined);
  private readonly indicator = new BehaviorSubject(false);
  private indicatorTimer?: ReturnType<typeof setTimeout>;

  constructor(readonly id: string) {
    this.status = { id, refCount: 0 };
  }

  readonly lockChanges = this.lock.pipe(filter((isOn) => isOn !== undefined));
  readonly indicatorChanges = this.indicator.asObservable();

  get isMainView(): boolean {
    return this.id === mainViewId;
  }

  get isLocked(): boolean {
    return this.lock.value === true;
  }

  get isIndicating(): boolean {
    return this.indicator.value;
  }

  get isHeld(): boolean {
    return this.holders.size > 0;
  }

  addHolder(holder: object): void {
    this.holders.add(holder);
    this.status.refCount = this.holders.size;
  }

  /** Whether the holder still had its hold. */
  removeHolder(holder: object): boolean {
    const wasHolding = this.holders.delete(holder);
    this.status.refCount = this.holders.size;
    return wasHolding;
  }

  /** Whoever holds the lock loses it; the end of that work then changes nothing. */
  removeAllHolders(): void {
    this.holders.clear();
    this.status.refCount = 0;
  }

  /** Switches the lock; its indicator follows after the delay, and goes out at once. */
  switch(isOn: boolean, indicatorDelay: number): void {
    this.status.lockOn = isOn;
    this.lock.next(isOn);
    clearTimeout(this.indicatorTimer);
    if (isOn) {
      this.indicatorTimer = setTimeout(() => this.indicator.next(true), indicatorDelay);
    } else if (this.isIndicating) {
      this.indicator.next(false);
    }
  }

  /** Shows the lock that the application framed in the panel reports; nobody here holds it. */
  mirror(isOn: boolean): void {
    this.lock.next(isOn);
  }
}
