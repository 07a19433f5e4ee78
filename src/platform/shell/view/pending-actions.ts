/** An action that was pressed around the time of a view lock. */
interface PendingAction {
  id: string;
  pressedAt: number;
  /** The page's address at the press. */
  url: string;
  run: () => void;
}

/** The control that had the last event, by its id and its element. */
export interface OxLastEvent {
  id: unknown;
  target: unknown;
}

/** How long before a lock a press still counts as lost to it, in milliseconds. */
const actionWindow = 300;

/** Repeats, once a view lock has ended, the press that it swallowed. */
export class OxPendingActions {
  lastEvent?: OxLastEvent;
  private actions: PendingAction[] = [];
  private lockedAt?: number;

  add(id: string, url: string, run: () => void): void {
    this.actions.push({ id, url, run, pressedAt: Date.now() });
  }

  clear(): void {
    this.actions = [];
  }

  lockStarted(): void {
    this.lockedAt = Date.now();
  }

  lockEnded(currentUrl: string): void {
    if (this.lockedAt === undefined) {
      this.lockStarted();
      return;
    }
    const earliest = this.lockedAt - actionWindow;
    const { lastEvent } = this;
    const action = this.actions.find(({ pressedAt }) => pressedAt >= earliest);
    this.lockedAt = undefined;
    this.lastEvent = undefined;
    this.clear();
    if (
      action &&
      lastEvent &&
      lastEvent.id !== action.id &&
      lastEvent.target !== action.id &&
      isSamePage(action.url, currentUrl)
    ) {
      action.run();
    }
  }
}

function isSamePage(first: string, second: string): boolean {
  const [[firstPath, firstPage], [secondPath, secondPage]] = [first, second].map((url) => {
    const [path, query] = url.split('?');
    return [path, new URLSearchParams(query).get('pageId') ?? ''];
  });
  return firstPath === secondPath && firstPage === secondPage;
}
