/*
 * Offers two ways to sign in for the user name that an earlier step put into the login model. Each
 * button passes a path segment to one method, which opens the matching step below the login
 * address; a third control leads back to the start. Nothing is sent to the server from here.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { AuthenticationService } from '@client/data/session/authentication-service';
import { appStrings } from '@client/strings/app-strings';
import { BackToLogin } from './back-to-login';

/** Lets a user choose between the password and the identity provider. */
@Component({
  selector: 'app-login-auth-providers',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [BackToLogin, OxButton],
  styleUrl: './step.scss',
  template: `
    <div class="step">
      <p>{{ header }}</p>
      <ox-button
        [block]="true"
        [buttonStyle]="OxButtonStyle.Outline"
        [labelText]="strings.iat_ZIDP"
        (oxOnClick)="open('zidp')"
      />
      <ox-button
        [block]="true"
        [buttonStyle]="OxButtonStyle.Outline"
        [labelText]="strings.independent"
        (oxOnClick)="open('independent')"
      />
      <div class="step-foot"><app-back-to-login /></div>
    </div>
  `,
})
export class LoginAuthProviders {
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly strings = appStrings;
  private readonly loginModel = inject(AuthenticationService).model;
  private readonly router = inject(Router);

  protected get header(): string {
    // The replacement is a function so that a name with characters such as $& is inserted as it
    // stands; in a plain replacement string they would have a special meaning. For the name anna,
    // {0} becomes 'anna' in quotes.
    return this.strings.promptForAuthProvider.replace('{0}', () => `'${this.loginModel.username}'`);
  }

  protected open(step: string): void {
    // The segments are joined to an absolute address, so zidp opens /login/zidp wherever the user
    // is now.
    void this.router.navigate(['/login', step]);
  }
}
