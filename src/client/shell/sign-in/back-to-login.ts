/*
 * A link that leads back to the login address from a later step. The click is handled here and the
 * router is sent there, while the href still gives the anchor a real target.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import { appStrings } from '@client/strings/app-strings';

/** The way back to the first step. */
@Component({
  selector: 'app-back-to-login',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxNavLink],
  template: `
    <ox-nav-link
      href="#/login"
      iconClass=""
      [text]="strings.backToLogin"
      [title]="strings.backToLogin"
      (oxOnClick)="open($event.event)"
    />
  `,
})
export class BackToLogin {
  protected readonly strings = appStrings;
  private readonly router = inject(Router);

  protected open(click: Event): void {
    // Otherwise the browser would follow the href as well, and the click would navigate twice.
    click.preventDefault();
    void this.router.navigateByUrl('/login');
  }
}
