import { LiveAnnouncer } from '@angular/cdk/a11y';
import { Injectable, inject } from '@angular/core';
import { OxSessionScope } from '@platform/session/session-scope';

/** Tells screen readers what they pass over, such as a title that changes within the page. */
@Injectable({ providedIn: 'root' })
export class OxAnnouncer {
  private readonly liveAnnouncer = inject(LiveAnnouncer);

  constructor() {
    // The text stays in the page, where the next user could read it.
    inject(OxSessionScope).onClear(() => this.announce(''));
  }

  announce(text: string): void {
    void this.liveAnnouncer.announce(text);
  }
}
