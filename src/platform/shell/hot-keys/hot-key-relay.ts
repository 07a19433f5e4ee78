import { Injectable } from '@angular/core';
import type { OxHotKeyPort } from '@platform/core/ports/hot-key-port';

type Loading = Parameters<OxHotKeyPort['loadActions']>;

/** Keeps the actions of the screen on show until the hot-key service has been loaded. */
@Injectable({ providedIn: 'root' })
export class OxHotKeyRelay implements OxHotKeyPort {
  private service?: OxHotKeyPort;
  private waiting: Loading[] = [];

  loadActions(...loading: Loading): void {
    if (this.service) {
      this.service.loadActions(...loading);
    } else {
      this.waiting.push(loading);
    }
  }

  cleanActionHotkeys(): void {
    this.waiting = [];
    this.service?.cleanActionHotkeys();
  }

  /** Hands over what waited, and all that follows. */
  start(service: OxHotKeyPort): void {
    this.service = service;
    this.waiting.splice(0).forEach((loading) => service.loadActions(...loading));
  }
}
