import { Injectable } from '@angular/core';

/**
 * The lifetime of what is held in memory for one session. Whoever keeps data of the signed-in user
 * registers here, and all of it is emptied before another server, user or token takes over.
 */
@Injectable({ providedIn: 'root' })
export class OxSessionScope {
  private readonly holders = new Set<() => void>();
  private sessionNumber = 0;

  /** Adds a function that empties a holder; the function returned takes it out again. */
  onClear(empty: () => void): () => void {
    this.holders.add(empty);
    return () => this.holders.delete(empty);
  }

  /** Ends the session in memory: empties every holder. */
  clear(): void {
    this.sessionNumber++;
    for (const empty of [...this.holders]) {
      try {
        empty();
      } catch (error) {
        // The others must be emptied all the same, or the next user sees their data.
        console.error(error);
      }
    }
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
