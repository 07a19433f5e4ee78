import { Injectable, inject } from '@angular/core';
import { OxSessionScope } from '@platform/session/session-scope';
import { askBeforeDropping } from '@client/shell/ask-before-leaving';

/**
 * The edits of documents whose screen went before the user had decided about them, as the end of a session
 * takes it away: what `EditedDocument` goes on with, by the ids of the versions.
 */
@Injectable({ providedIn: 'root' })
export class CutOffEdits extends Map<string, object> {
  constructor() {
    super();
    inject(OxSessionScope).onUserChange(() => this.clear());
    askBeforeDropping({ exists: () => this.size > 0, drop: () => this.clear() });
  }
}
