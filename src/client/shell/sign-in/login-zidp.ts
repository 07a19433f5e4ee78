import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { isInContainer } from '@platform/core/start/container';
import { UnsentWork } from '../unsent-work';
import { BackToLogin } from './back-to-login';
import { SignInStep } from './sign-in-step';
import { ZidpService } from './zidp-service';

/**
 * Shows that a sign-in through the identity provider is under way: before the page leaves, and after. One
 * with unsent work stays, and goes on by itself once another tab has signed in.
 */
@Component({
  selector: 'app-login-zidp',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [BackToLogin],
  styleUrl: './step.scss',
  template: `
    <div class="step">
      @if (keepsUnsentWork) {
        <p>{{ strings.unsentWorkKept }}</p>
        <a class="step-link" href="#/login/zidp" target="_blank" rel="noopener">
          {{ strings.logInFromSecondTab }} <i class="mdi mdi-launch" aria-hidden="true"></i>
        </a>
      } @else {
        <p>{{ progress }}</p>
      }
      <div class="step-foot"><app-back-to-login /></div>
    </div>
  `,
})
export class LoginZidp extends SignInStep {
  /** Whether the page can't leave for the provider. Only a browser has other tabs to do so. */
  protected readonly keepsUnsentWork = inject(UnsentWork).isThere && !isInContainer();

  constructor() {
    super();
    const zidpService = inject(ZidpService);
    const { isReturn } = inject(ActivatedRoute).snapshot.data;
    this.loginModel.statusText = '';
    if (!this.keepsUnsentWork) {
      this.run(isReturn ? zidpService.completeSignIn() : zidpService.startSignIn());
    }
  }

  protected get progress(): string {
    return this.strings.loggingIntoZIDPAs.replace('{0}', () => this.loginModel.username);
  }
}
