import { HashLocationStrategy } from '@angular/common';
import type { LocationChangeListener } from '@angular/common';
import { Injectable, Injector, inject } from '@angular/core';
import { OxBrowserSteps } from './browser-steps';

/** Addresses after the hash. The router hears only of the browser's steps that lead elsewhere. */
@Injectable()
export class OxHashLocationStrategy extends HashLocationStrategy {
  private readonly injector = inject(Injector);

  override onPopState(listener: LocationChangeListener): void {
    super.onPopState((event) => {
      if (!this.injector.get(OxBrowserSteps).answer(event)) {
        listener(event);
      }
    });
  }
}
