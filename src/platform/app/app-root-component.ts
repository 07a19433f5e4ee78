/*
 * Chooses what fills the page once the application is configured: the routed screens or a login
 * screen. After the view is up, it waits for `onConfigured`, runs the application's start hook and
 * then picks one path: an Azure AD sign-in or sign-out callback, an identity provider's callback,
 * or the plain start. The paths end in `showRouteContent` or `loadLoginComponent`, which undo each
 * other through `showsRouteContent` and the login container. Failed steps are logged by `attempt`
 * and lead on to a fallback. Subscriptions and timers lie in one sink, under names, until the
 * component is destroyed.
 */
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  Input,
  ViewChild,
  ViewContainerRef,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy, OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { OxDialogHostComponent } from '@platform/components/dialog-host';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxLogService } from '@platform/core/log/log-service';
import { OX_AZURE_AD_PORT } from '@platform/core/ports/azure-ad-port';
import { OX_IDENTITY_PROVIDER_PORT } from '@platform/core/ports/identity-provider-port';
import type { OxLoginData, OxLoginPort } from '@platform/core/ports/login-port';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSubscriptionSink } from '@platform/core/subscription-sink';
import { OxAuthMethod } from '@platform/session/auth-method';
import type { OxSessionService } from '@platform/session/session-service';
import { OxBrowserSteps } from '@platform/shell/browser-steps';
import { OxShell } from '@platform/shell/shell';
import type { OxAppRootModel } from './app-root-model';
import { OxApplicationService } from './application-service';

const platformVersion = '11.0.0-alpha.782';
const signInFailure = 'The sign-in could not be completed';

/**
 * The platform's outermost component: shows the routed screens, or the login screen while the
 * platform's login flow asks for one, and hosts the dialogs of the page.
 */
@Component({
  selector: 'ox-app-root',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxDialogHostComponent, OxShell],
  host: { '[class]': 'classNames' },
  template: `
    @if (showsRouteContent) {
      <ox-shell />
    }
    <ng-container #loginHost />
    <ox-dialog-host />
  `,
})
export class OxAppRootComponent implements OnInit, AfterViewInit, OnDestroy {
  @ViewChild('loginHost', { read: ViewContainerRef, static: true })
  private readonly loginHost!: ViewContainerRef;
  protected showsRouteContent = false;

  private readonly application = inject(OxApplicationService);
  private readonly azureAd = inject(OX_AZURE_AD_PORT);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly element: ElementRef<HTMLElement> = inject(ElementRef);
  private readonly events = inject(OxEventService);
  private readonly identityProvider = inject(OX_IDENTITY_PROVIDER_PORT);
  private readonly log = inject(OxLogService);
  private readonly router = inject(Router);
  private readonly settings = inject(OxLocalStorageService);
  private readonly subscriptions = new OxSubscriptionSink();
  private appRootModel: OxAppRootModel = {};
  /**
   * Asynchronous steps may finish after the component is gone; `start` and `refresh` look here
   * before they go on.
   */
  private isDestroyed = false;

  constructor() {
    // Must be there before the router's first navigation.
    inject(OxBrowserSteps);
    // Goes through the setter, so that the references to the component are set even if no model is
    // ever bound.
    this.model = {};
  }

  get model(): OxAppRootModel {
    return this.appRootModel;
  }

  @Input()
  set model(model: OxAppRootModel) {
    // Writes into the caller's own object, which is how the application gets hold of the
    // component.
    model.componentElementRef = this.element;
    model.componentInstance = this;
    this.appRootModel = model;
  }

  protected get classNames(): string {
    return this.application.getAppRootClasses().join(' ');
  }

  private get session(): OxSessionService {
    return this.application.sessionService;
  }

  private get loginService(): OxLoginPort {
    return this.application.loginService;
  }

  private get usesLoginFlow(): boolean {
    return Boolean(this.application.enableLoginFlow);
  }

  ngOnInit(): void {
    (window as { QuarlVersion?: string }).QuarlVersion = platformVersion;
    this.application.model.QuarlVersion = platformVersion;
  }

  ngAfterViewInit(): void {
    // Subscribed only now, so that the view and its login container exist when the start needs
    // them.
    this.subscriptions.add(
      this.application.onConfigured().subscribe(() => void this.start()),
      'configured',
    );
  }

  ngOnDestroy(): void {
    this.isDestroyed = true;
    this.subscriptions.unsubscribe();
  }

  /** The first element of that id inside the component. */
  getElementRefById(id: string): ElementRef<HTMLElement> | undefined {
    // Escaping lets ids such as "1a" be found; as a raw selector "#1a" is invalid and
    // `querySelector` would throw.
    const element = this.element.nativeElement.querySelector<HTMLElement>(`#${CSS.escape(id)}`);
    return element ? new ElementRef(element) : undefined;
  }

  /** Decides what the page shows: the end of a sign-in, the login or the routed screens. */
  doInitialization(): void {
    // The checks are tried in this order and the first match wins, so exactly one path starts. The
    // listeners above them are bound first, since a path may already lead to a logout or a
    // refresh.
    const { configId } = this.session;
    this.application.appRootModel = this.model;
    this.listen(OxEvents.OxTokenLogout, () => {
      if (this.session.authMethod === OxAuthMethod.IdP) {
        this.handleIdpLogout();
      } else if (this.usesLoginFlow) {
        this.loadLoginComponent();
      }
    });
    this.listen(OxEvents.OxChangeDetectionNeeded, () => this.refresh());

    if (this.azureAd.isCallBack(configId)) {
      void this.handleAzureAdCallback();
    } else if (this.azureAd.isLogoutCallBack(configId)) {
      void this.handleAzureAdLogoutCallback();
    } else if (this.identityProvider.isCallback(configId)) {
      void this.handleIdpCallback();
    } else {
      void this.initializeForLogin();
    }
  }

  /** Shows the routed screens, or the login screen when the login flow needs it. */
  async initializeForLogin(): Promise<void> {
    // With the login flow off, the routes appear before the login service has answered, so a slow
    // service can't hold up the page. With it on, nothing is shown until the answer is known.
    if (this.usesLoginFlow) {
      this.bindSessionLogoutEvent();
    } else {
      this.showRouteContent();
    }
    // Stays true if `initialize` fails, so that a user without a session still gets the login
    // screen rather than an empty page.
    let needsLogin = true;
    await this.attempt('The login service could not start', async () => {
      const answer = this.loginService.initialize('', this.session.isDemoMode);
      needsLogin = (await firstValueFrom(answer)).shouldShowLogin;
    });
    if (!this.usesLoginFlow) {
      await this.renewAzureAdSession();
    } else if (this.session.isLoggedIn) {
      this.showRouteContent();
    } else if (needsLogin) {
      this.loadLoginComponent();
    }
  }

  async handleAzureAdCallback(): Promise<void> {
    const isCompleted = await this.attempt(signInFailure, () => this.azureAd.handleCallback());
    // A callback that completes without leaving the user logged in counts as failed when the login
    // flow is on; the start then goes on as if there had been no callback.
    if (!isCompleted || (this.usesLoginFlow && !this.session.isLoggedIn)) {
      return this.initializeForLogin();
    }
    this.loginService.isAzureCallback = true;
    this.session.restoreConnection();
    this.showRouteContent();
    // In a token renewal the flag is lowered again, but only after the routes have been shown with
    // it raised.
    if (this.azureAd.inTokenRenew()) {
      this.loginService.isAzureCallback = false;
    }
    this.announceLoginLater();
    this.azureAd.afterCallback();
  }

  async handleIdpCallback(): Promise<void> {
    const returnUrl = this.settings.get<string>('OxIdPReturnUrl');
    if (returnUrl) {
      void this.router.navigateByUrl(returnUrl);
    }
    if (!(await this.attempt(signInFailure, () => this.identityProvider.endSignin()))) {
      return this.initializeForLogin();
    }
    // `??=` stores a new object in the model itself, so a login screen opened later receives the
    // same one, with its `authMethod` set to IdP.
    const loginModel = (this.model.loginModel ??= { username: '', password: '' });
    loginModel.authMethod = OxAuthMethod.IdP;
    this.loginService.isIdpCallback = true;
    this.loginService.authConfig.authMethod = OxAuthMethod.IdP;
    this.session.restoreConnection();
    if (this.usesLoginFlow) {
      await this.enterAsExpectedUser(loginModel);
    } else {
      this.loginService.isIdpCallback = false;
      this.showRouteContent();
      this.announceLoginLater();
    }
  }

  /** Answers the loss of an identity provider's token. */
  handleIdpLogout(): void {
    // Read before it is reset below; otherwise the next loss of a token would pass for a logout
    // that the user asked for.
    const isAskedFor = this.session.isUserSessionLogout;
    const leadsToLogin = Boolean(this.identityProvider.model.redirectOnTokenExpiry);
    this.session.isUserSessionLogout = false;
    if (!isAskedFor) {
      // With `redirectOnTokenExpiry` on and the login flow off, this passes true and no login
      // screen follows. With both on, it passes false and the login screen is shown here. A logout
      // that the user asked for skips this call.
      this.identityProvider.startSignout(leadsToLogin && !this.usesLoginFlow);
    }
    if (this.usesLoginFlow && (isAskedFor || leadsToLogin)) {
      this.loadLoginComponent();
    }
  }

  bindSessionLogoutEvent(): void {
    this.listen(OxEvents.OxSessionLogout, () => {
      // For an identity provider's session the `OxTokenLogout` handler decides instead.
      if (this.session.authMethod !== OxAuthMethod.IdP) {
        this.loadLoginComponent();
      }
    });
  }

  /** Shows the login screen until the user has signed in. */
  loadLoginComponent(): void {
    // A log-out raises two events; the screen of the first may be signing in already.
    if (this.loginHost.length) {
      return;
    }
    const { loginComponentType } = this.application;
    if (!loginComponentType) {
      this.log.error('The login flow is on, but the application has no login screen.');
      return;
    }
    // In an identity provider's session this event brings the routes back; for the other methods
    // the screen's own `login` output does.
    this.listen(OxEvents.OxSessionLogin, () => {
      if (this.session.authMethod === OxAuthMethod.IdP) {
        this.showRouteContent();
      }
    });
    const { loginModel, preLoginAction } = this.model;
    const screen = this.loginHost.createComponent(loginComponentType).instance;
    if (preLoginAction) {
      screen.preLoginAction = preLoginAction;
    }
    if (loginModel) {
      // Handed over before `refresh` draws the screen, so its first rendering already has the user
      // name.
      screen.setLoginModel(loginModel);
    }
    const signIn = screen.login.subscribe(() => this.showRouteContent());
    // Kept under a name of its own, so that `showRouteContent` can end this subscription and leave
    // the others alone.
    this.subscriptions.add(() => signIn.unsubscribe(), 'login');
    this.showsRouteContent = false;
    this.refresh();
  }

  private async start(): Promise<void> {
    // Held in a constant, so the hook gets the model that was checked even if the input changes
    // meanwhile.
    const { model } = this;
    if (model.onInitialization) {
      await this.attempt('The start of the application failed', () =>
        model.onInitialization?.(model),
      );
    }
    // The hook may take long; if the component was destroyed in the meantime, no listeners may be
    // added any more.
    if (!this.isDestroyed) {
      this.doInitialization();
    }
  }

  private async handleAzureAdLogoutCallback(): Promise<void> {
    await this.attempt('The sign-out could not be completed', () =>
      this.azureAd.handleLogoutCallback(),
    );
    await this.initializeForLogin();
  }

  private async enterAsExpectedUser(loginModel: OxLoginData): Promise<void> {
    // Stays false when the check fails as well as when it answers no; both lead to the login
    // screen.
    let isExpected = false;
    await this.attempt(signInFailure, async () => {
      isExpected = await firstValueFrom(this.loginService.validateUserId(loginModel));
    });
    // Bound on both outcomes, because this path doesn't pass through `initializeForLogin`, which
    // binds it otherwise.
    this.bindSessionLogoutEvent();
    if (isExpected) {
      this.loginService.isIdpCallback = false;
      this.announceLogin();
      this.showRouteContent();
    } else {
      this.loadLoginComponent();
    }
  }

  /**
   * Runs after the routes are shown, so a failed renewal is logged and leaves them standing.
   */
  private async renewAzureAdSession(): Promise<void> {
    if (this.session.authMethod === OxAuthMethod.AzureAD) {
      this.session.restoreConnection();
      await this.attempt('The silent sign-in failed', () => this.azureAd.doSilentLogin());
    }
  }

  private showRouteContent(): void {
    this.subscriptions.unsubscribe('login');
    // Destroys the login screen and empties the container. `loadLoginComponent` returns early
    // while it holds a screen, so without this the next logout would show none.
    this.loginHost.clear();
    this.showsRouteContent = true;
    this.refresh();
  }

  private announceLogin(): void {
    const { tokenData } = this.session.oxToken;
    if (tokenData) {
      this.events.broadcast(OxEvents.OxSessionLogin, tokenData);
    }
  }

  /** Leaves the screens time to come up and listen. */
  private announceLoginLater(): void {
    const timer = setTimeout(() => this.announceLogin());
    // Registered with the sink, so a component destroyed before the timer fires announces nothing.
    this.subscriptions.add(() => clearTimeout(timer), 'announceLogin');
  }

  /** Whether the work succeeded. A failure is logged; the page goes on, or it would stay empty. */
  private async attempt(failure: string, work: () => unknown): Promise<boolean> {
    try {
      // The `await` inside the `try` catches rejected promises as well as errors thrown directly.
      await work();
      return true;
    } catch (error) {
      this.log.error(`${failure}.`, error);
      return false;
    }
  }

  /** Listens once to each event, however often the component starts anew. */
  private listen(event: string, handler: () => void): void {
    this.subscriptions.add(this.events.on(event).subscribe(handler), event);
  }

  private refresh(): void {
    // `detectChanges` throws on a destroyed view.
    if (!this.isDestroyed) {
      this.changeDetector.detectChanges();
    }
  }
}
