/*
 * Tests the root component by the text on the page: a stub route and a stub login screen each
 * render a recognisable text, so a test can tell which of the two is up. Each test adjusts the
 * login port or overrides the identity provider first, then calls `start`, which answers the
 * configuration request, creates the component and sets off the router. What follows runs through
 * several promises, so the first look at the screen is wrapped in `vi.waitFor`.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ChangeDetectionStrategy, Component, EventEmitter, Output } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { NEVER, of } from 'rxjs';
import { OxApplicationActivity } from '@platform/core/activities/application-activity';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OX_IDENTITY_PROVIDER_PORT } from '@platform/core/ports/identity-provider-port';
import { OX_LOGIN_COMPONENT_TYPE, OX_LOGIN_PORT } from '@platform/core/ports/login-port';
import type { OxLoginData, OxLoginPort } from '@platform/core/ports/login-port';
import { OxSysConfigLoader } from '@platform/core/start/sys-config-loader';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxAuthMethod } from '@platform/session/auth-method';
import type { OxTokenData } from '@platform/session/token/token-data';
import { OxTokenService } from '@platform/session/token/token-service';
import { OxAppRootComponent } from './app-root-component';
import type { OxAppRootModel } from './app-root-model';
import { OxApplicationService } from './application-service';

@Component({ template: 'the first screen', changeDetection: ChangeDetectionStrategy.Eager })
class FirstScreen {}

@Component({
  template: 'login of {{ user }}',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class LoginScreen {
  /**
   * The component under test subscribes to `login` and calls `setLoginModel`, so the stub must
   * offer both.
   */
  @Output() readonly login = new EventEmitter<void>();
  user?: string;

  setLoginModel({ username }: OxLoginData): void {
    this.user = username;
  }
}

describe('OxAppRootComponent', () => {
  let fixture: ComponentFixture<OxAppRootComponent>;
  let loginService: OxLoginPort;

  beforeEach(() => {
    // The component and the session read stored settings; what one test leaves there would steer
    // the next.
    localStorage.clear();
    // Built anew for each test, because tests replace its methods and the component writes to its
    // flags and `authConfig`.
    loginService = {
      isAzureCallback: false,
      isIdpCallback: false,
      authConfig: { shouldShowLogin: true },
      initialize: () => of({ shouldShowLogin: true }),
      validateUserId: () => of(true),
    };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideRouter([{ path: '', component: FirstScreen }]),
        { provide: OX_LOGIN_PORT, useFactory: () => loginService },
        { provide: OX_LOGIN_COMPONENT_TYPE, useValue: LoginScreen },
      ],
    });
  });

  // `section` becomes the "ox.application" part of the configuration, so `enableLoginFlow` is
  // chosen here. Overrides and spies have to be in place before this call.
  async function start(section: object, model: OxAppRootModel = {}): Promise<void> {
    // Not awaited yet: the promise can settle only after the request below has been answered, so
    // waiting here would hang the test.
    const loading = TestBed.inject(OxSysConfigLoader).load();
    TestBed.inject(HttpTestingController)
      .expectOne('sysconfig.json')
      .flush({ 'ox.application': section, 'ox-shell': { mode: { disabled: true } } });
    await loading;
    fixture = TestBed.createComponent(OxAppRootComponent);
    fixture.componentRef.setInput('model', model);
    fixture.autoDetectChanges();
    // Comes after the component's creation, whose constructor injects `OxBrowserSteps` ahead of
    // the router's first navigation.
    TestBed.inject(Router).initialNavigation();
    await fixture.whenStable();
  }

  function shownText(): string {
    return fixture.nativeElement.textContent.trim();
  }

  it('shows the routed screens before the login service has answered', async () => {
    // An observable that never answers leaves `initializeForLogin` waiting for good. The routes
    // can then appear only if they were shown before that wait, as they are with the login flow
    // off.
    loginService.initialize = () => NEVER;
    const phases: string[] = [];
    const activity = TestBed.inject(OxApplicationActivity);
    for (const phase of [OxActivityPhase.onBeforeActivity, OxActivityPhase.onAfterActivity]) {
      // Registered before `start`, since the phases run while the application service initialises.
      activity.registerApplicationInitHandler(phase, ({ sysConfig }) =>
        phases.push(`${phase} ${sysConfig.name}`),
      );
    }
    await start({ name: 'A', version: '1.2', enableLoginFlow: false });
    await vi.waitFor(() => expect(shownText()).toBe('the first screen'));
    expect(phases).toEqual(['onBeforeActivity A', 'onAfterActivity A']);
    expect(TestBed.inject(OxApplicationService).version).toBe('1.2');
  });

  it('shows the login until the user has signed in, and again after a logout', async () => {
    await start({ enableLoginFlow: true }, { loginModel: { username: 'ann' } });
    await vi.waitFor(() => expect(shownText()).toBe('login of ann'));
    const login = fixture.debugElement.queryAll(
      ({ componentInstance }) => componentInstance instanceof LoginScreen,
    )[0].componentInstance as LoginScreen;
    // Stands for a completed sign-in: the component answers the output by removing the login
    // screen and showing the routes.
    login.login.emit();
    await fixture.whenStable();
    await vi.waitFor(() => expect(shownText()).toBe('the first screen'));
    TestBed.inject(OxEventService).broadcast(OxEvents.OxSessionLogout);
    // Needs no waiting: the logout handler creates a new login screen and runs change detection
    // within the broadcast.
    expect(shownText()).toBe('login of ann');
  });

  it('completes the sign-in of an identity provider', async () => {
    const startSignout = vi.fn();
    // An override must come before the first `TestBed.inject`, which fixes the providers.
    TestBed.overrideProvider(OX_IDENTITY_PROVIDER_PORT, {
      useValue: {
        model: { redirectOnTokenExpiry: true },
        isCallback: () => true,
        endSignin: () => Promise.resolve(),
        startSignout,
      },
    });
    const settings = TestBed.inject(OxLocalStorageService);
    settings.set('OxIdPReturnUrl', '/?from=provider');
    // The stored session makes `authMethod` IdP, on which the handling of the later token logout
    // depends.
    settings.set('ox.session.server', {
      objectName: 'OxSessionService',
      authMethod: OxAuthMethod.IdP,
    });
    const record = { token: 'abc', userId: 'ann' } as OxTokenData;
    // `announceLogin` broadcasts nothing without token data, so the getter is made to return a
    // record.
    vi.spyOn(TestBed.inject(OxTokenService), 'tokenData', 'get').mockReturnValue(record);
    const events = TestBed.inject(OxEventService);
    const logins = vi.fn();
    events.on(OxEvents.OxSessionLogin).subscribe(logins);
    await start({ enableLoginFlow: true });
    await vi.waitFor(() => expect(shownText()).toBe('the first screen'));
    expect(TestBed.inject(Router).url).toBe('/?from=provider');
    // One call with exactly this record: the login is announced once, after `validateUserId` has
    // answered true.
    expect(logins.mock.calls).toEqual([[record]]);

    events.broadcast(OxEvents.OxTokenLogout);
    // False although `redirectOnTokenExpiry` is set: with the login flow on, the component shows
    // its own login screen, so the provider isn't asked to lead there.
    expect(startSignout).toHaveBeenCalledWith(false);
    // The component made up a login model with an empty user name, so only the fixed part of the
    // text is checked.
    expect(shownText()).toContain('login of');
  });

  it('goes on when the start hook and a sign-in callback fail', async () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    TestBed.overrideProvider(OX_IDENTITY_PROVIDER_PORT, {
      useValue: {
        model: {},
        isCallback: () => true,
        endSignin: () => Promise.reject(new Error('refused')),
        startSignout: () => undefined,
      },
    });
    await start({}, { onInitialization: () => Promise.reject(new Error('broken')) });
    await vi.waitFor(() => expect(shownText()).toBe('the first screen'));
    // One error comes from the start hook and one from `endSignin`; neither keeps the routes from
    // showing.
    expect(error).toHaveBeenCalledTimes(2);
    // The flag is raised only after `endSignin` has succeeded.
    expect(loginService.isIdpCallback).toBe(false);
  });

  it('finds elements inside it and carries the classes of the application', async () => {
    await start({});
    const application = TestBed.inject(OxApplicationService);
    // Added twice on purpose: the class must still appear once in the host's `class`.
    application.addAppRootClass('wide');
    application.addAppRootClass('wide');
    // Adding a class only changes a plain array, which tells Angular nothing; the mark has the
    // host binding read again.
    fixture.changeDetectorRef.markForCheck();
    await fixture.whenStable();
    expect(application.getElementRefById('none')).toBeUndefined();
    expect(fixture.nativeElement.className).toBe('wide');
  });
});
