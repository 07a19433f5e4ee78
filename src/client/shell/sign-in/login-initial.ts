/*
 * Collects the server address, the user name and the consent to the terms, then finds out where
 * the user can sign in. Pressing next checks the input, puts the name into the login model and
 * looks up the zones on the chosen server. The answer decides whether the step connects directly,
 * reports an unknown user or goes on to the choice of a zone. Address and consent are kept in
 * local storage, so a later visit starts with them.
 */
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { Router } from '@angular/router';
import { defer, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { focusToReplace } from '@platform/components/base/component-focus';
import { OxButton } from '@platform/components/button/button';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import { OxButtonType } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { resolveServerUrl } from '@platform/core/utils/addresses';
import { environment } from '@client/data/constants/environment';
import { StorageKeys } from '@client/data/constants/storage-keys';
import type { ZoneServerData } from '@client/data/session/server-info';
import { LoginBiometric } from '../biometrics/login-biometric';
import { LanguageSelection } from '../controls/language-selection';
import type { ZoneChoice } from './login-multi-zone';
import { SignInStep } from './sign-in-step';

/** The settings path of the web server's address that was used last. */
const webServerPath = 'SolwickURL';

/** The first step: language, server, user name and, once on each device, the terms of use. */
@Component({
  selector: 'app-login-initial',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [LanguageSelection, LoginBiometric, OxButton, OxSwitch, OxTextBox],
  templateUrl: './login-initial.html',
  styleUrl: './step.scss',
})
export class LoginInitial extends SignInStep implements AfterViewInit {
  /**
   * Undefined while the template doesn't show the box, which is why the focus code below checks
   * for it.
   */
  private readonly serverBox = viewChild<OxTextBox>('serverBox');
  private readonly userBox = viewChild<OxTextBox>('userBox');

  protected readonly OxButtonType = OxButtonType;
  /**
   * Has to stand above the fields that read settings, since field initializers run in order.
   */
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly router = inject(Router);
  protected readonly asksForServer = inject(OxFeatureDetectionService).browserIsMobile();
  protected readonly asksForTerms = !this.oxLocalStorage.get(
    StorageKeys.VYR_TERMS_ACCEPTED_VERSION,
  );
  /** Whether somebody unlocks the application on this device by finger or face. */
  protected readonly hasBiometrics = Boolean(
    this.oxLocalStorage.get(StorageKeys.VYR_BIOMETRIC_TOKEN),
  );
  /**
   * Starts as true where consent is already stored, so next isn't held up by a question that isn't
   * asked.
   */
  protected termsAccepted = !this.asksForTerms;
  /**
   * The address in use since the page was loaded comes first, then the one stored on this device,
   * then the default.
   */
  protected readonly server: OxTextBoxModel = {
    value:
      environment.webServerUrl ||
      this.oxLocalStorage.get<string>(webServerPath) ||
      environment.baseUrl,
    updateOn: 'change',
  };
  protected readonly user: OxTextBoxModel = {
    value: this.loginModel.username,
    updateOn: 'change',
  };

  ngAfterViewInit(): void {
    const serverBox = this.serverBox();
    // The server box gets the focus only if it is shown and empty; otherwise the user name is what
    // is left to fill in.
    const box = serverBox && !this.server.value ? serverBox : this.userBox();
    if (box) {
      // The name of who was here last.
      focusToReplace(box);
    }
  }

  /** Phones add a blank when they complete a name. */
  protected get username(): string {
    // A name typed as "anna " is used as "anna", and one made of blanks alone counts as empty,
    // which stops next.
    return (this.user.value ?? '').trim();
  }

  protected next(): void {
    if (!this.termsAccepted || !this.username) {
      return;
    }
    this.loginModel.statusText = '';
    // The later steps read the name from the model, so it is set before the lookup can lead to one
    // of them.
    this.loginModel.username = this.username;
    this.oxLocalStorage.set(StorageKeys.VYR_TERMS_ACCEPTED_VERSION, true);
    // The defer makes an exception thrown in findServer an error of the observable, so run
    // receives it like a failed request.
    this.run(defer(() => this.findServer()));
  }

  private findServer(): Observable<unknown> {
    const { serverUrl } = resolveServerUrl(this.server.value);
    this.oxLocalStorage.set(webServerPath, serverUrl);
    // Set before the zones are asked for, so that the lookup finds the new address in place.
    environment.webServerUrl = serverUrl;
    // The address is checked just where the user is asked for it, which is on mobile browsers.
    if (this.asksForServer && !URL.canParse(serverUrl)) {
      throw new Error(this.strings.invalidURLAccess);
    }
    return this.authentication.getZoneServerData().pipe(switchMap((found) => this.proceed(found)));
  }

  private proceed({ WebServerData, ZoneLoginPackages }: ZoneServerData): Observable<unknown> {
    // No list at all means there is no zone to choose, and the step connects with the server data
    // it was given. An empty list is a different answer: no zone knows the user.
    if (!ZoneLoginPackages) {
      return this.connect(WebServerData);
    }
    if (!ZoneLoginPackages.length) {
      this.loginModel.statusText = this.strings.userNotFound;
      return of(undefined);
    }
    // The name and the zones travel in the navigation state, so they don't show up in the address.
    const state: ZoneChoice = { username: this.username, zones: ZoneLoginPackages };
    return defer(() => this.router.navigate(['/login/multizone'], { state }));
  }
}
