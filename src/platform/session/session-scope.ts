import { Injectable } from '@angular/core';

/**
 * The lifetime of what is held in memory for one session. Whoever keeps data of the signed-in user
 * registers here, and all of it is emptied before another server, user or token takes over.
 */
@Injectable({ providedIn: 'root' })
export class OxSessionScope {
  /** The server and user whose session it is; unset until the application has started. */
  owner?: string;
  private readonly holders = new Set<() => void>();
  private readonly userHolders = new Set<() => void>();
  private readonly callHolders = new Set<() => void>();
  private sessionNumber = 0;

  /** Adds a function that empties a holder; the function returned takes it out again. */
  onClear(empty: () => void): () => void {
    this.holders.add(empty);
    return () => this.holders.delete(empty);
  }

  /**
   * Adds a function that empties what the same user may find again after a new sign-in, but nobody
   * else; the function returned takes it out again.
   */
  onUserChange(empty: () => void): () => void {
    this.userHolders.add(empty);
    return () => this.userHolders.delete(empty);
  }

  /**
   * Adds a function that ends the former user's calls. By then, all who have begun something have given
   * it up: the next user must not see it fail.
   */
  afterUserChange(end: () => void): void {
    this.callHolders.add(end);
  }

  /** Notes whose session it is from now on. When that is somebody else, every holder is emptied. */
  serve(owner: string): void {
    if (this.owner !== undefined && this.owner !== owner) {
      this.clear();
      emptyAll(this.userHolders);
      emptyAll(this.callHolders);
    }
    this.owner = owner;
  }

  /** Ends the session in memory: empties every holder of the session. */
  clear(): void {
    this.sessionNumber++;
    emptyAll(this.holders);
    // What began meanwhile, such as a second try of a call that has just ended, belongs to it too.
    this.sessionNumber++;
  }

  /** The handler bound to this session: it does nothing once the session has ended. */
  bind<T>(handler: (value: T) => void): (value: T) => void {
    const { sessionNumber } = this;
    return (value) => {
      if (sessionNumber === this.sessionNumber) {
        handler(value);
      }
    };
  }
}

function emptyAll(holders: ReadonlySet<() => void>): void {
  for (const empty of [...holders]) {
    try {
      empty();
    } catch (error) {
      // The others must be emptied all the same, or the next user sees their data.
      console.error(error);
    }
  }
}
