/*
 * Gathers the platform's services by injection, starts them when the application initialises, and
 * holds what the root component shares with the rest of the program. `onInitialize` first runs the
 * applications' own start handlers, then restores the session and configures the platform from the
 * "ox.application" section. The root component reads the session, the login service and the login
 * screen's type from here and stores its own model here. The class names for its host element are
 * kept here too, so other code can change them without knowing the component.
 */
import { Inject, Injectable } from '@angular/core';
import type { ElementRef, Type } from '@angular/core';
import { switchMap, take } from 'rxjs';
import { OxApplicationActivity } from '@platform/core/activities/application-activity';
import type { OxPlatformKind } from '@platform/core/enums/object-enums';
import { OxFeatureFlagService } from '@platform/core/features/feature-flag-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OX_AZURE_AD_PORT } from '@platform/core/ports/azure-ad-port';
import type { OxAzureAdPort } from '@platform/core/ports/azure-ad-port';
import { OX_LOGIN_COMPONENT_TYPE, OX_LOGIN_PORT } from '@platform/core/ports/login-port';
import type { OxLoginPort, OxLoginScreen } from '@platform/core/ports/login-port';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxPlatformService } from '@platform/session/platform-service';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { OxRestService } from '@platform/session/rest/rest-service';
import { OxSessionService } from '@platform/session/session-service';
import { OxTokenService } from '@platform/session/token/token-service';
import type { OxAppRootModel } from './app-root-model';

interface OxApplicationModel extends OxModel {
  version?: string;
  name?: string;
  /** The platform's version. */
  QuarlVersion?: string;
}

/**
 * The application object of the platform: brings the services that every application needs into
 * being and starts them in order. The root component waits for its `onConfigured`.
 */
@Injectable({ providedIn: 'root' })
export class OxApplicationService extends OxServiceBase<OxApplicationModel> {
  /** The application service in use. */
  static current: OxApplicationService | null = null;

  /** The login screen's component, once the service has initialised. */
  loginComponentType?: Type<OxLoginScreen>;
  /** The model of the root component. */
  appRootModel?: OxAppRootModel;
  /**
   * Holds each name at most once, in the order of adding; the root component joins them into its
   * `class`.
   */
  private readonly appRootClasses: string[] = [];

  constructor(
    sharedService: OxSharedService,
    readonly platformService: OxPlatformService,
    readonly sessionService: OxSessionService,
    readonly tokenService: OxTokenService,
    readonly restService: OxRestService,
    readonly connectivityService: OxConnectivityService,
    @Inject(OX_LOGIN_PORT) readonly loginService: OxLoginPort,
    @Inject(OX_LOGIN_COMPONENT_TYPE) private readonly loginType: Type<OxLoginScreen> | undefined,
    @Inject(OX_AZURE_AD_PORT) readonly azureAdService: OxAzureAdPort,
    readonly bindingEventService: OxBindingEventService,
    readonly featureFlagService: OxFeatureFlagService,
    readonly applicationActivity: OxApplicationActivity,
  ) {
    super(sharedService);
    // Set on construction, so code outside dependency injection can reach the service; a later
    // instance takes the place of an earlier one.
    OxApplicationService.current = this;
  }

  get version(): string | undefined {
    return this.model.version;
  }

  get name(): string | undefined {
    return this.model.name;
  }

  /** The platform's version. */
  get QuarlVersion(): string | undefined {
    return this.model.QuarlVersion;
  }

  get platform(): OxPlatformKind | undefined {
    return this.config['platform'];
  }

  /** Whether the platform's own login flow runs. */
  get enableLoginFlow(): boolean | undefined {
    // Read from the configuration on each access, unlike `version` and `name`, which are copied
    // into the model at the start. It may be undefined; the root component treats that as off.
    return this.config['enableLoginFlow'];
  }

  override getDefaultModel(): OxApplicationModel {
    return { objectName: 'OxApplicationService', configKey: 'ox.application' };
  }

  override onInitialize(): void {
    // Comes first, so the handlers of the first phase are called before the session is restored.
    // The rest doesn't wait for handlers that answer later.
    this.verifyInit();
    // The stored session is restored before the platform is configured and before the root
    // component asks whether the user is logged in.
    this.sessionService.restoreConnection();
    this.azureAdService.restore();
    this.platformService.configure(this.config);
    this.loginComponentType = this.loginType;
    this.model.version = this.config['version'];
    this.model.name = this.config['name'];
    this.bindingEventService.logging = Boolean(
      this.sharedService.getInputArgument('logBindingEvents'),
    );
    // Left to the end, so that the base class's step finds the login type, version and name
    // already set.
    super.onInitialize();
  }

  /** Lets applications take part in the start. */
  verifyInit(): void {
    // Both phases get the same object. The second starts on the first answer of the first, and
    // `take(1)` keeps further answers from starting it again; if the first never answers, the
    // second doesn't run.
    const args = { sysConfig: this.config };
    this.applicationActivity
      .onPreApplicationInit(args)
      .pipe(
        take(1),
        switchMap(() => this.applicationActivity.onPostApplicationInit(args)),
      )
      .subscribe();
  }

  /** The element of that id inside the root component. */
  getElementRefById(id: string): ElementRef<HTMLElement> | undefined {
    // Gives undefined until the root component has stored its model here, which it does in
    // `doInitialization`.
    return this.appRootModel?.componentInstance?.getElementRefById(id);
  }

  /** The class names of the root component's host element. */
  getAppRootClasses(): readonly string[] {
    // Returns the live array, read-only by type alone. The host binding calls this on each change
    // detection and so sees later changes.
    return this.appRootClasses;
  }

  addAppRootClass(className: string): void {
    // Names aren't counted: after adding "wide" twice, a single removal takes it away.
    if (!this.appRootClasses.includes(className)) {
      this.appRootClasses.push(className);
    }
  }

  removeAppRootClass(className: string): void {
    const index = this.appRootClasses.indexOf(className);
    // `indexOf` gives -1 for an unknown name, and `splice(-1, 1)` would remove the last class
    // instead.
    if (index >= 0) {
      this.appRootClasses.splice(index, 1);
    }
  }

  /** Adds class names to the page's `html` element. */
  addRootClass(...classNames: string[]): void {
    // Names already there are ignored, but an empty name or one with a space makes `classList`
    // throw; pass "a", "b" rather than "a b".
    document.documentElement.classList.add(...classNames);
  }

  removeRootClass(...classNames: string[]): void {
    document.documentElement.classList.remove(...classNames);
  }
}
