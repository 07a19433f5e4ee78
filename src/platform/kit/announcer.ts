import { LiveAnnouncer } from '@angular/cdk/a11y';
import { Injectable, inject } from '@angular/core';

/** Tells screen readers what they pass over, such as a title that changes within the page. */
@Injectable({ providedIn: 'root' })
export class OxAnnouncer {
  private readonly liveAnnouncer = inject(LiveAnnouncer);

  announce(text: string): void {
    void this.liveAnnouncer.announce(text);
  }
}
