/*
 * Shows a link that asks the server to reset the password of the user name in the login model, and
 * reports the outcome through the model's status text. The request goes through the run method
 * inherited from the sign-in step.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { tap } from 'rxjs';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import { UserService } from '@client/data/proxies/user-service';
import { isTrue } from '@client/data/server/answers';
import { SignInStep } from './sign-in-step';

/** Has the server send the user a link for a new password. */
@Component({
  selector: 'app-forgot-password',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxNavLink],
  template: `
    <ox-nav-link
      href="#"
      iconClass=""
      [text]="strings.forgotYourPassword"
      [title]="strings.forgotYourPassword"
      (oxOnClick)="sendLink($event.event)"
    />
  `,
})
export class ForgotPassword extends SignInStep {
  private readonly userService = inject(UserService);

  constructor() {
    super();
    // Drops a message that an earlier step left in the model, as soon as the link is created.
    this.loginModel.statusText = '';
  }

  protected sendLink(click: Event): void {
    // The href is a bare hash, so following it would change the address and leave this step.
    click.preventDefault();
    this.loginModel.statusText = '';
    this.run(
      this.userService.forgotPassword({ UserName: this.loginModel.username }).pipe(
        tap((answer) => {
          // An answer that isn't true shows the general error. A request that fails outright
          // doesn't get here: tap passes the error on to run.
          this.loginModel.statusText = isTrue(answer)
            ? this.strings.PasswordResetSentToEmailAddress
            : this.strings.errorHasOccurred;
        }),
      ),
    );
  }
}
