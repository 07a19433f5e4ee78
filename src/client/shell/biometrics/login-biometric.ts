/*
 * Shows a link that starts the unlock, and hides or shows it as the service broadcasts whether
 * biometric unlock is on. The outcome of a click doesn't come back directly: the service opens the
 * next screen, shows a notice or sends the event that hides the link.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import { BiometricEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { appStrings } from '@client/strings/app-strings';
import { BiometricService } from './biometric-service';

/** The way in for who unlocks the application by finger or face. It goes when that is over. */
@Component({
  selector: 'app-login-biometric',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxNavLink],
  template: `
    @if (isEnabled) {
      <ox-nav-link
        href="#"
        iconClass=""
        [text]="strings.biometricLogin"
        [title]="strings.biometricLogin"
        (oxOnClick)="unlock($event.event)"
      />
    }
  `,
})
export class LoginBiometric {
  protected readonly strings = appStrings;
  /**
   * Starts visible without a look at the records; only an event changes it.
   */
  protected isEnabled = true;
  private readonly biometricService = inject(BiometricService);

  constructor() {
    inject(VyrEventService)
      .on<boolean>(BiometricEvents.BiometricEnabled)
      .pipe(takeUntilDestroyed())
      .subscribe((isEnabled) => (this.isEnabled = isEnabled));
  }

  protected unlock(click: Event): void {
    // The link's address is "#", which the browser would otherwise follow and so change the page's
    // address.
    click.preventDefault();
    void this.biometricService.loadBiometric();
  }
}
