import { Injectable, NgZone, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { containerGlobals } from '@platform/core/start/container';

interface UniversalLinksPlugin {
  /** Null stands for the event of all links that the container's configuration gives no other. */
  subscribe(eventName: string | null, listener: (link: { url: string }) => void): void;
}

/** The links in e-mails and other applications that open this one, instead of a page in a browser. */
@Injectable({ providedIn: 'root' })
export class OxUniversalLinks {
  private readonly zone = inject(NgZone);

  /** The addresses of the links that users tap, from now on; none outside the container. */
  readonly opened = new Observable<string>((subscriber) => {
    const plugin = containerGlobals()['universalLinks'] as UniversalLinksPlugin | undefined;
    plugin?.subscribe(null, ({ url }) => this.zone.run(() => subscriber.next(url)));
  });
}
