import { Injectable } from '@angular/core';
import { askBeforeDropping } from './ask-before-leaving';

/**
 * The edits whose screen went before the user had decided about them, as the end of a session takes it away:
 * what the screen goes on with, by its address.
 */
@Injectable({ providedIn: 'root' })
export class CutOffEdits extends Map<string, object> {
  /** Where the user finds those that were cut off last, if there are any. */
  get address(): string | undefined {
    return [...this.keys()].at(-1);
  }

  constructor() {
    super();
    askBeforeDropping({ exists: () => this.size > 0, drop: () => this.clear() });
  }
}
