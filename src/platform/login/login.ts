/*
 * Drives the login screen as a series of steps: terms, server, tenant, then the kind of account
 * and the sign-in. Its state is one login model, which the methods change in place and hand to the
 * session, and a set of show flags that decide what is drawn. The start fills the model from
 * session and configuration and asks the server how its users sign in. The answer goes through
 * updateState and updateUIState, after which goOnByItself may finish or begin a sign-in without a
 * press. Sign-ins go through run, which refuses to start while isLoading is set.
 */
import { Location, NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  Input,
  Output,
  inject,
} from '@angular/core';
import type { OnInit, TemplateRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import type { ParamMap } from '@angular/router';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxButton } from '@platform/components/button/button';
import { OxCard } from '@platform/components/card/card';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import type { OxDropdownModel } from '@platform/components/dropdown/dropdown';
import { OxSignInFrame } from '@platform/components/sign-in-frame/sign-in-frame';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxPasswordBox } from '@platform/components/text-box/password-box';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxButtonType } from '@platform/core/enums/control-enums';
import { OxDialogSize } from '@platform/core/enums/dialog-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { copyProperties } from '@platform/core/objects/copy-properties';
import type { OxLoginData, OxLoginScreen } from '@platform/core/ports/login-port';
import { OxSysConfigService } from '@platform/core/start/sys-config-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { searchBoxStrings } from '@platform/core/strings/search-box-strings';
import { oxStrKey } from '@platform/core/utils/text';
import { OxMobileBarcodeService } from '@platform/device/mobile-barcode-service';
import type { OxScanResult } from '@platform/device/mobile-barcode-service';
import { OxAuthMethod } from '@platform/session/auth-method';
import { OxSessionService } from '@platform/session/session-service';
import { OxShellProgressBar } from '@platform/shell/shell-progress-bar';
import { OxViewService } from '@platform/shell/view/view-service';
import { codeOfRegistration, findRegistration, listAccountTypes } from './account-types';
import type { OxAccountType } from './account-types';
import { allowsSilentSso } from './auth-config';
import type { OxAuthConfig } from './auth-config';
import { loginDefaults } from './login-config';
import type { OxLoginConfig } from './login-config';
import { findMissing, isDemoAccount, readConnection } from './entered-login';
import { OxEulaComponent } from './eula';
import { emptyLoginModel } from './login-model';
import type { OxLoginModel } from './login-model';
import { OxLoginService } from './login-service';
import { loginStrings } from './login-strings';
import { areTermsAccepted, storeAcceptance } from './terms-acceptance';

/** Methods whose users enter no name here. */
const foreignMethods = [OxAuthMethod.AzureAD, OxAuthMethod.IdP, OxAuthMethod.SSO];
const lastErrorPath = 'lastError';

/** The platform's login screen: leads step by step to the server, the account and the sign-in. */
@Component({
  selector: 'ox-login',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    NgTemplateOutlet,
    OxButton,
    OxCard,
    OxDropdown,
    OxPasswordBox,
    OxShellProgressBar,
    OxSignInFrame,
    OxSwitch,
    OxTextBox,
  ],
  templateUrl: './login.html',
  styleUrls: ['../components/link-button.scss', './login.scss'],
})
export class OxLoginComponent implements OnInit, OxLoginScreen {
  /**
   * The methods below read and write these values on the model, not through the inputs.
   */
  @Input() @ModelField() username?: string;
  @Input() @ModelField() password?: string;
  @Input() @ModelField() tenantId?: string;
  @Input() @ModelField() serverUrl?: string;
  @Input() @ModelField() useStoredServerUrl?: boolean;
  @Input() @ModelField() useStoredUserId?: boolean;
  @Input() @ModelField() customImage?: string;
  @Input() @ModelField() demoPwd?: string;
  @Input() @ModelField() allowBlankPassword?: boolean;
  @Input() @ModelField() hideServerName?: boolean;
  @Input() @ModelField() extensionTemplate?: TemplateRef<unknown>;
  @Input() @ModelField() preLoginAction?: OxLoginModel['preLoginAction'];

  /** Emits once the user has signed in. */
  @Output() readonly login = new EventEmitter<OxLoginModel>();

  /** The list of account types, where the user has a choice. */
  readonly authSelectionModel: OxDropdownModel = {
    id: 'ox-authMode-select',
    textField: 'value',
    valueField: 'code',
    data: [],
    autoFocus: true,
    // The event is the code of the chosen entry: a string for an Azure registration, otherwise an
    // authentication method.
    oxOnValueChange: ({ event }: OxComponentEventArgs) => this.onAuthMethodSelected(event),
  };

  protected readonly OxButtonType = OxButtonType;
  protected readonly strings = loginStrings;
  protected readonly clearTitle = oxStrKey(searchBoxStrings.$id, 'clear');
  /**
   * A copy, because the constructor writes the configured values into it and the shared defaults
   * must stay as they are.
   */
  protected readonly config: OxLoginConfig = { ...loginDefaults };
  /** Whether it is known how the server's users sign in, as far as it can be. */
  protected showLoginUI = false;
  protected showServer = false;
  /**
   * Taken from the login service after an answer, and true after a failure, so that another tenant
   * can be tried.
   */
  protected showTenantId = false;
  protected showAuthModeSelector = false;
  protected showUsernamePassword = false;
  protected showExtensionTemplate = true;
  /**
   * Stays false until doInitialization has read the storage, so enabled terms are asked for up to
   * then.
   */
  protected termsAccepted = false;
  protected termsSwitchOn = false;
  protected isLoading = false;
  protected statusText = '';
  /**
   * Holds the typed password until startLogin copies it to the model, so code that sets a password
   * must set both.
   */
  protected readonly passwordBox: OxTextBoxModel = {
    id: 'password',
    objectId: 'input_password',
    name: 'password',
    autocomplete: 'current-password',
    updateOn: 'change',
  };
  protected readonly isHybridApp = inject(OxFeatureDetectionService).features.isHybridApp;
  private readonly barcodeService = inject(OxMobileBarcodeService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogService = inject(OxDialogService);
  private readonly location = inject(Location);
  private readonly loginService = inject(OxLoginService);
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly router = inject(Router);
  private readonly session = inject(OxSessionService);
  private readonly viewService = inject(OxViewService);
  private loginModel = emptyLoginModel();

  constructor() {
    const section = inject(OxSysConfigService).section<Partial<OxLoginConfig>>('ox.login');
    copyProperties(section, this.config, { overwrite: true });
    // Leaving the screen unsubscribes from a pending request, so neither of its callbacks would
    // take the progress bar away.
    this.destroyRef.onDestroy(() => this.showLoading(false));
  }

  @Input()
  get model(): OxLoginModel {
    return this.loginModel;
  }

  set model(model: OxLoginModel) {
    // Fills what the given model lacks from an empty one. With overwrite the empty values would
    // replace those that the application passed.
    this.loginModel = copyProperties(emptyLoginModel(), model, { overwrite: false });
  }

  getModel(): OxLoginModel {
    return this.loginModel;
  }

  /** Takes over what the application knows about the user. */
  setLoginModel(data: OxLoginData): void {
    // Changes the present model in place first, so that holders of it, such as the default login
    // action, see the new values.
    this.model = Object.assign(this.loginModel, data);
  }

  /** Whether exactly the demo account is entered. */
  get runningInDemoMode(): boolean {
    return isDemoAccount(this.model, this.config);
  }

  /** Whether the terms of service stand before everything else. */
  protected get asksForTerms(): boolean {
    return this.config.enableTerms && !this.termsAccepted;
  }

  protected get offersDemo(): boolean {
    const hasAccount = [OxAuthMethod.AzureAD, OxAuthMethod.IdP].includes(this.model.authMethod);
    const isOffered = this.config.enableDemoOption && !hasAccount && !this.asksForTerms;
    return isOffered && !this.runningInDemoMode;
  }

  /** Read anew each time: the first navigation may end after the server has answered. */
  private get query(): ParamMap {
    return this.router.parseUrl(this.location.path()).queryParamMap;
  }

  ngOnInit(): void {
    const { model } = this;
    // An action from the application wins. The default keeps hold of the model present now, and
    // ignores the arguments that startLogin passes.
    model.loginAction ??= () => this.loginService.login(model, this.config);
    void this.doInitialization();
  }

  protected textOf({ target }: Event): string {
    return (target as HTMLInputElement).value;
  }

  protected viewTerms(): void {
    this.dialogService.custom({
      title: this.strings.termsOfService,
      size: OxDialogSize.FullScreen,
      component: OxEulaComponent,
    });
  }

  protected termsContinue(): void {
    if (this.termsSwitchOn && !this.isLoading) {
      this.termsAccepted = true;
      storeAcceptance(this.oxLocalStorage, this.config);
      this.showServer = !this.model.serverUrl;
      if (!this.showServer) {
        void this.serverContinue();
      }
    }
  }

  protected async serverContinue(): Promise<void> {
    const { model } = this;
    // Without a callback there is nothing to wait for and run answers true. A callback that fails,
    // or a task still running, ends the step before the session gets the connection.
    if (await this.run(() => model.fnOnServerEntered?.(model))) {
      this.session.setConnection(model);
      // The promise resolves once the question is sent; the answer is dealt with later, in the
      // callbacks.
      this.askServer('', () => this.goOnByItself());
    }
  }

  protected tenantContinue(): void {
    if (!this.isLoading) {
      this.statusText = '';
      // No callback is passed, so an answer updates the screen but starts no sign-in by itself.
      this.askServer(this.model.tenantId);
    }
  }

  /** Signs in with what is entered. */
  protected startLogin(): void {
    const { model } = this;
    const { authMethod } = model;
    // Checked before the model is touched: run would refuse as well, but only after the password
    // and method had been changed under a running sign-in.
    if (this.isLoading) {
      return;
    }
    if (this.showUsernamePassword) {
      model.password = this.passwordBox.value ?? '';
      this.statusText = findMissing(model, this.config);
      if (this.statusText) {
        return;
      }
      if (model.username.includes('\\')) {
        model.authMethod = OxAuthMethod.SSO;
      }
    }
    void this.run(async () => {
      model.serverUrl = model.serverUrl.trim();
      // A target set by the application wins over the backto parameter of the address.
      model.routeBackTo ||= this.query.get('backto') ?? undefined;
      try {
        await model.loginAction!(model, this.runningInDemoMode);
      } catch (failure) {
        // The next name must not be tried as the machine's own user.
        model.authMethod = authMethod;
        // Passed on so that run shows the reason and the login event isn't emitted.
        throw failure;
      }
      // Cleared after success, because goOnByItself starts no silent sign-in while it is set.
      this.session.isUserSessionLogout = false;
      this.login.emit(model);
    });
  }

  /** Goes on with the user and server that a code names. */
  protected async scanQRCode(): Promise<void> {
    const { model, strings } = this;
    this.statusText = '';
    try {
      const { format, text } = await new Promise<OxScanResult>((resolve, reject) =>
        this.barcodeService.scan(resolve, reject),
      );
      const connection = readConnection(text);
      if (format !== 'QR_CODE' || !connection) {
        this.statusText = format === 'QR_CODE' ? strings.invalidQRData : strings.invalidQR;
        return;
      }
      // What is known of the former server stays behind.
      Object.assign(model, connection, { tenantId: '', azureADSettings: undefined });
      await this.serverContinue();
    } catch (failure) {
      const text = String(failure);
      // The scanner asks for a permission on its first start, and works without it.
      if (!text.toLowerCase().includes('write settings')) {
        // Goes on with the server already in the model. The text is set afterwards because run
        // empties the status line when it starts, and ||= keeps a newer message.
        await this.serverContinue();
        this.statusText ||= text;
      }
    }
  }

  protected useDemoMode(): void {
    const { config, model, passwordBox } = this;
    model.serverUrl = config.demoServer ?? '';
    model.username = config.demoUsername ?? '';
    // Both places are needed: the model for runningInDemoMode, the box because startLogin reads
    // the password from there.
    model.password = passwordBox.value = config.demoPassword ?? '';
    this.showExtensionTemplate = config.demoExtensionTemplate;
  }

  /** Forgets all settings of the application, if the user agrees. */
  protected async resetApp(): Promise<void> {
    const { model, strings } = this;
    const options = { title: strings.resetTitle, message: strings.resetAppConfirm };
    const result = await this.dialogService.confirm(options)?.promise;
    // Any other way out of the dialog, or a callback that returns something other than true,
    // leaves everything as it is.
    if (
      result?.action.id === 'default' &&
      (!model.fnOnResetApp || model.fnOnResetApp(model) === true)
    ) {
      this.oxLocalStorage.clear();
      this.loginService.reset();
      // Comes last, since it also discards this component and its model.
      window.location.reload();
    }
  }

  private async doInitialization(): Promise<void> {
    const { config, model, oxLocalStorage, session } = this;
    // A failure here is shown but doesn't stop the start; its text also takes precedence over the
    // stored last error.
    await this.run(() => model.preLoginAction?.(model));
    // The model's own hideServerName decides if it is set, otherwise the configuration. A hidden
    // server gives way to the default.
    if (!model.serverUrl || (model.hideServerName ?? config.hideServerUrl)) {
      model.serverUrl = config.defaultServerUrl ?? '';
    }
    const saved = session.getSavedModel();
    // A saved server beats both: with a in the model, b as the default for a hidden server and c
    // saved, c is used; with nothing saved, b.
    model.serverUrl = saved?.serverUrl || model.serverUrl;
    model.tenantId = saved?.tenantId || model.tenantId;
    model.azureADSettings = saved?.azureADSettings ?? model.azureADSettings;
    // The first name that isn't empty wins: the session's SSO user, then the one in the model,
    // then the session's user ID.
    model.username = session.ssoUserId || model.username || session.userId;
    this.passwordBox.value = model.password;
    this.statusText ||= oxLocalStorage.get<string>(lastErrorPath) ?? '';
    // Removed even where the failure above was shown instead, so it can't come back at the next
    // start.
    oxLocalStorage.clear(lastErrorPath);
    this.termsAccepted = areTermsAccepted(oxLocalStorage, config);
    session.setConnection(model);
    this.askServer(model.tenantId, () => {
      // The answer has just cleared this flag. Without a server it is set again, and the layout
      // must be worked out anew from it.
      this.showServer = !model.serverUrl;
      this.updateUIState();
      this.goOnByItself();
    });
  }

  /** Asks the server how its users sign in. */
  private askServer(tenantId: string, onAnswer?: () => void): void {
    const { loginService, model, runningInDemoMode } = this;
    // Must run before the answer is used: goOnByItself may start a task, and run refuses while
    // isLoading is true.
    const end = () => {
      this.showLoading(false);
      this.showLoginUI = true;
      this.showServer = false;
    };
    this.showLoading(true);
    loginService
      .initialize(tenantId, runningInDemoMode, model.avoidPreviousSessionTermination)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (answer) => {
          end();
          // Comes before updateState, whose layout depends on it.
          this.showTenantId = loginService.shouldShowTenantId;
          this.updateState(answer);
          onAnswer?.();
        },
        error: (failure: unknown) => {
          end();
          this.showTenantId = true;
          this.showFailure(failure);
        },
      });
  }

  private updateState(answer: OxAuthConfig): void {
    const { loginService, model, session } = this;
    // The one that the start address names, or the one used last.
    const registration = [loginService.getAzureKey(), session.azureADSettings ?? {}]
      .map((known) => findRegistration(answer.azureADSettingsList, codeOfRegistration(known)))
      .find(Boolean);
    model.authMethod = answer.authMethod;
    model.availableAuthMethods = answer.availableAuthMethods;
    model.requestedAuthMethod = answer.requestedAuthMethod ?? undefined;
    model.azureADSettingsList = answer.azureADSettingsList;
    // Falls back to the answer's own choice if neither code is found in the list.
    model.azureADSettings = registration ?? answer.azureADSettings ?? undefined;
    model.idpSettings = answer.idpSettings ?? undefined;
    session.setConnection(model);
    this.updateUIState();
  }

  /** Decides what the last step shows. */
  private updateUIState(): void {
    const { authSelectionModel, model } = this;
    const { authMethod, availableAuthMethods, azureADSettings, azureADSettingsList } = model;
    const isLastStep = !this.showServer && !this.showTenantId;
    // A choice needs more than one method, or several Azure registrations without a valid key that
    // names one. With AzureAD alone and two registrations, the list shows unless IsValid is true.
    this.showAuthModeSelector =
      isLastStep &&
      (availableAuthMethods.length > 1 ||
        (availableAuthMethods.includes(OxAuthMethod.AzureAD) &&
          azureADSettingsList.length > 1 &&
          !this.loginService.getAzureKey().IsValid));
    this.showUsernamePassword = isLastStep && !foreignMethods.includes(authMethod);
    this.showExtensionTemplate = this.showUsernamePassword;
    // With a fixed name the password is what is left to type; where the account list shows, that
    // one takes the focus.
    this.passwordBox.autoFocus = !this.showAuthModeSelector && !!model.readOnlyUsername;
    authSelectionModel.data = listAccountTypes(availableAuthMethods, azureADSettingsList);
    // Matches the codes of the list: a registration's own code for Azure, the method itself
    // otherwise.
    authSelectionModel.value =
      authMethod === OxAuthMethod.AzureAD && azureADSettings
        ? codeOfRegistration(azureADSettings)
        : authMethod;
  }

  private onAuthMethodSelected(code: OxAccountType['code']): void {
    const { model } = this;
    if (typeof code === 'string') {
      // An unknown code keeps the present registration.
      model.azureADSettings =
        findRegistration(model.azureADSettingsList, code) ?? model.azureADSettings;
      model.authMethod = OxAuthMethod.AzureAD;
    } else {
      model.authMethod = code;
    }
    // A sign-in that leaves the page finds it there.
    this.session.setConnection(model);
    this.updateUIState();
  }

  /** Ends a sign-in that opened the page, or begins one that needs nobody. */
  private goOnByItself(): void {
    const { loginService, model, session } = this;
    const isReturn = loginService.isAzureCallback || loginService.isIdpCallback;
    // Both flags are used up here, so a later answer doesn't handle the same return twice.
    loginService.isAzureCallback = loginService.isIdpCallback = false;
    // Whoever has only signed in has signed no document.
    const isMeant = Boolean(model.avoidPreviousSessionTermination) === session.oxToken.isESignature;
    // With avoidPreviousSessionTermination the token must be an e-signature one, and without it
    // must not be. A return that doesn't match goes on to the SSO check.
    if (isReturn && isMeant && session.isLoggedIn) {
      void this.run(() => loginService.handleAuthCallback(model));
      return;
    }
    const isSso = model.authMethod === OxAuthMethod.SSO && allowsSilentSso(this.query);
    // Whoever has logged out stays out.
    if (isSso && !this.asksForTerms && !session.isUserSessionLogout) {
      // SSO shows no name and password fields, so startLogin has nothing to check here.
      this.startLogin();
    }
  }

  /** Does one thing at a time, and shows why it failed. Answers whether it has been done. */
  private async run(work: () => Promise<unknown> | undefined): Promise<boolean> {
    // Refuses instead of queueing: the second caller gets false and its work isn't started.
    if (this.isLoading) {
      return false;
    }
    this.showLoading(true);
    this.statusText = '';
    try {
      await work();
      return true;
    } catch (failure) {
      this.showFailure(failure);
      return false;
    } finally {
      // Opens the lock on success and failure alike, before the caller goes on.
      this.showLoading(false);
    }
  }

  private showLoading(isLoading: boolean): void {
    this.isLoading = isLoading;
    this.viewService.showProgressBar(isLoading);
  }

  private showFailure(failure: unknown): void {
    this.statusText = failure instanceof Error ? failure.message : String(failure ?? '');
  }
}
