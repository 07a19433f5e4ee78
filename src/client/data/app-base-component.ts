import { Directive } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { Subscription } from 'rxjs';

/** Base of the client's screens: ends the subscriptions that they collect in `subscription`. */
@Directive()
export abstract class AppBaseComponent implements OnDestroy {
  /** Whether the screen's action buttons are off, such as while a call runs. */
  disableButton = false;
  readonly subscription = new Subscription();

  toggleButtons(): void {
    this.disableButton = !this.disableButton;
  }

  ngOnDestroy(): void {
    this.subscription.unsubscribe();
  }
}
