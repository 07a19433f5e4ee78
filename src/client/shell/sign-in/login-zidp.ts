import { ChangeDetectionStrategy, Component } from '@angular/core';
import { appStrings } from '@client/strings/app-strings';
import { BackToLogin } from './back-to-login';

/** Tells that the sign-in with the identity provider is still to come. */
@Component({
  selector: 'app-login-zidp',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [BackToLogin],
  styleUrl: './step.scss',
  template: `
    <div class="step">
      <p>
        <strong>{{ strings.iat_ZIDP }}</strong>
      </p>
      <p>{{ strings.screenNotAvailable }}</p>
      <div class="step-foot"><app-back-to-login /></div>
    </div>
  `,
})
export class LoginZidp {
  protected readonly strings = appStrings;
}
