import { Injectable } from '@angular/core';
import { askBeforeDropping } from './ask-before-leaving';

/**
 * The edits whose screen went before the user had decided about them, as the end of a session takes it away:
 * what the screen goes on with, by the id of what is edited.
 */
@Injectable({ providedIn: 'root' })
export class CutOffEdits extends Map<string, object> {
  constructor() {
    super();
    askBeforeDropping({ exists: () => this.size > 0, drop: () => this.clear() });
  }
}
