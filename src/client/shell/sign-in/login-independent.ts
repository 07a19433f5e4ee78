/*
 * Signs in with the user name from the login model and the password typed here, then leads the
 * user on. The work is one chain of observables given to the inherited run method: log in, keep
 * the token, fetch the current user, then choose the next screen. Each stage starts when the one
 * before has answered, and an error thrown in any of them ends the chain and lets the password be
 * typed anew. While the user types, the code of the next screens is already being fetched.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, defer, of, switchMap, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { focusToReplace } from '@platform/components/base/component-focus';
import { OxButton } from '@platform/components/button/button';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxPasswordBox } from '@platform/components/text-box/password-box';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import { OxButtonType } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { UiLayoutEvents } from '@client/data/client-events';
import { LocalizationService } from '@client/data/client-localization-service';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { VyrEventService } from '@client/data/event-service';
import { UserService } from '@client/data/proxies/user-service';
import type { SignInAnswer } from '@client/data/proxies/user-service';
import { resultOf } from '@client/data/server/answers';
import { ClientSession } from '@client/data/session/client-session';
import { DataStoreService } from '@client/data/store/data-store-service';
import { BiometricRecords } from '../biometrics/biometric-records';
import { BiometricService } from '../biometrics/biometric-service';
import { EmailLinkHandling } from '../email-link-handling';
import { BackToLogin } from './back-to-login';
import { fetchFirstScreen } from './fetch-first-screen';
import { ForgotPassword } from './forgot-password';
import { LandingPage } from './landing-page';
import { SignInStep } from './sign-in-step';

/** The step that signs in with a password. */
@Component({
  selector: 'app-login-independent',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [BackToLogin, ForgotPassword, OxButton, OxSwitch, OxPasswordBox],
  templateUrl: './login-independent.html',
  styleUrl: './step.scss',
})
export class LoginIndependent extends SignInStep implements AfterViewInit {
  protected readonly OxButtonType = OxButtonType;
  /**
   * The text box gets its state from this model, and the model's componentInstance gives access to
   * the box for setting the focus.
   */
  protected readonly password: OxTextBoxModel = {
    name: 'password',
    autocomplete: 'current-password',
    updateOn: 'change',
  };
  /**
   * Written to local storage only once a login has brought a token, so a failed attempt leaves the
   * stored choice alone.
   */
  protected rememberMe = false;
  private readonly biometricRecords = inject(BiometricRecords);
  private readonly biometricService = inject(BiometricService);
  private readonly dataStore = inject(DataStoreService);
  private readonly emailLinkHandling = inject(EmailLinkHandling);
  private readonly events = inject(VyrEventService);
  private readonly features = inject(OxFeatureDetectionService);
  private readonly landingPage = inject(LandingPage);
  private readonly localizationService = inject(LocalizationService);
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly router = inject(Router);
  private readonly session = inject(ClientSession);
  private readonly userService = inject(UserService);

  protected get header(): string {
    return this.strings.password_enter.replace('{0}', () => `'${this.loginModel.username}'`);
  }

  ngAfterViewInit(): void {
    // The box can't take the focus before the view has been built.
    this.password.componentInstance?.setFocus();
    fetchFirstScreen(this.features.browserIsMobile());
  }

  protected logIn(): void {
    this.loginModel.statusText = '';
    // An empty password is sent as undefined, and offerRetry compares with the same form.
    const request = {
      Username: this.loginModel.username,
      Password: this.password.value || undefined,
    };
    // The tap stands after the switchMap, so it also sees errors from startSession and what
    // follows it, not just those of the login request.
    this.run(
      this.userService.login(request).pipe(
        switchMap((answer) => this.startSession(answer)),
        tap({ error: () => this.offerRetry(request.Password) }),
      ),
    );
  }

  /** Lets the next letter replace the password that has failed, unless another one is being typed. */
  private offerRetry(failed: string | undefined): void {
    // The answer may arrive after the user has begun to correct the password. If abc failed and
    // the box now holds abcd, the two differ and the box is left alone; if it still holds abc, its
    // text is made ready to be replaced. An empty box matches a failed empty password, as both
    // become undefined.
    const { componentInstance, value } = this.password;
    if (componentInstance && (value || undefined) === failed) {
      focusToReplace(componentInstance);
    }
  }

  private startSession(answer: SignInAnswer | null | undefined): Observable<unknown> {
    const token = answer?.Token;
    // An answer without a token is a refused login. The throw happens inside switchMap, which
    // turns it into an error of the chain.
    if (!token) {
      throw new Error(this.strings.loginRequiredReason_Invalid);
    }
    // The session has its token before the request for the current user is made below.
    this.session.setToken(token);
    this.oxLocalStorage.set(StorageKeys.VYR_REMEMBER_ME, this.rememberMe);
    this.localizationService.setLocaleIdtoPreference(false);
    this.events.broadcast(UiLayoutEvents.RefreshUiLayoutSettings);
    return this.userService.getCurrentUser().pipe(
      switchMap((user) => {
        const userId = resultOf(user)?.Id;
        // Without an id the sign-in can't go on, as both the data store and the check for the
        // biometric offer need it.
        if (!userId) {
          throw new Error(this.strings.userNotFound);
        }
        return this.leave(userId);
      }),
    );
  }

  private leave(userId: string): Observable<unknown> {
    // Stored before any screen is opened, so that the id is there for whatever comes next.
    this.dataStore.setData(DataStoreKeys.CurrentUserId, userId);
    // When there is an email link, no navigation is started here and the chain simply completes.
    if (this.emailLinkHandling.checkForEmailLink()) {
      return of(undefined);
    }
    // The defer also turns an exception thrown by the call itself into an error, and a failed
    // check then counts as having no sensor. The catchError stands before the switchMap, so it
    // doesn't swallow failures of the navigation. The offer needs both a sensor and a user who may
    // still be asked; everybody else goes to the landing page.
    return defer(() => this.biometricService.getStatus()).pipe(
      catchError(() => of(false)),
      switchMap((hasSensor) =>
        hasSensor && this.biometricRecords.mayOffer(userId)
          ? this.router.navigateByUrl('/biometric-login/firstLogin')
          : this.landingPage.open(),
      ),
    );
  }
}
