import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { BackToLogin } from './back-to-login';
import { SignInStep } from './sign-in-step';
import { ZidpService } from './zidp-service';

/** Shows that a sign-in through the identity provider is under way: before the page leaves, and after. */
@Component({
  selector: 'app-login-zidp',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [BackToLogin],
  styleUrl: './step.scss',
  template: `
    <div class="step">
      <p>{{ progress }}</p>
      <div class="step-foot"><app-back-to-login /></div>
    </div>
  `,
})
export class LoginZidp extends SignInStep {
  constructor() {
    super();
    const zidpService = inject(ZidpService);
    const { isReturn } = inject(ActivatedRoute).snapshot.data;
    this.loginModel.statusText = '';
    this.run(isReturn ? zidpService.completeSignIn() : zidpService.startSignIn());
  }

  protected get progress(): string {
    return this.strings.loggingIntoZIDPAs.replace('{0}', () => this.loginModel.username);
  }
}
