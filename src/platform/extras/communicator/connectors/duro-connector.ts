import { BehaviorSubject, distinctUntilChanged, merge, of, take } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import { addUrlParameter } from '@platform/core/utils/addresses';
import { AuthenticationMode } from '../app-communicator-message';
import { CommunicatorLogger } from '../communicator-logger';
import { LaunchType } from '../handlers/launch-handler-service';
import type { LaunchAvailability, LaunchProvider } from '../handlers/launch-handler-service';
import type { ContextProvider } from '../providers-service';
import { SoapClient, joinPaths } from '../soap-client';
import type { SessionInfo, SoapAnswer } from '../soap-client';
import { AppConnector, ConnectorType, completeLaunchRequest } from './app-connector';
import type { ConnectorOwner, LaunchRequest } from './app-connector';

/** For pages beside an ERP web-access site, whose menus they can launch. */
export class DuroConnector extends AppConnector implements LaunchProvider, ContextProvider {
  private readonly client: SoapClient;
  private readonly availability = new BehaviorSubject<LaunchAvailability>({
    isAvailable: false,
    launchType: LaunchType.Duro,
  });
  private readonly changes: Subscription;
  private sessionInfo?: SessionInfo;

  constructor(owner: ConnectorOwner, erpNamespace?: string) {
    super(owner, ConnectorType.Duro);
    this.client = new SoapClient(erpNamespace);
    const firstContext = owner.currentContext
      ? of(owner.currentContext)
      : owner.onInitialConnection().pipe(take(1));
    this.changes = merge(firstContext, owner.onContextChanged(), owner.onTokenRenewed()).subscribe(
      () => void this.ping(),
    );
  }

  override release(): void {
    this.changes.unsubscribe();
  }

  override updateLaunchContext(request: LaunchRequest): LaunchRequest {
    return completeLaunchRequest(request, this.erpConnection);
  }

  launchAvailable(): Observable<LaunchAvailability> {
    return this.availability.pipe(
      distinctUntilChanged((former, now) => former.isAvailable === now.isAvailable),
    );
  }

  /** Opens a menu of the site in a window of its own. */
  launchApp(request: LaunchRequest): void {
    this.openMenu(request).catch((error) =>
      CommunicatorLogger.logMessage(`The menu could not be launched: ${error}`),
    );
  }

  launchAttachment(): void {
    // The site opens menus only.
  }

  launchWebForm(): void {
    // The site opens menus only.
  }

  GetInitialContext(): Observable<null> {
    return of(null);
  }

  OnContextChanged(): Observable<null> {
    return of(null);
  }

  OnContextItemsChanged(): Observable<null> {
    return of(null);
  }

  ChangeContextItems(): void {
    // The site has a context of its own.
  }

  OnReportSubmitted(): void {
    // The site looks after its reports by itself.
  }

  private async openMenu(request: LaunchRequest): Promise<void> {
    const { menuId, appServer, site, valueIn } = request;
    if (!(await this.ping())) {
      return;
    }
    const company = request.companyId || this.sessionInfo?.CompanyID;
    const { result } = await this.call('lib_CommonImplService.asmx', 'GetUrlForMenuID', {
      userInfo: this.describeUser(),
      companyID: company,
      menuID: menuId,
      isExtenal: false,
    });
    if (!result) {
      CommunicatorLogger.logMessage(`The site has no menu "${menuId}".`);
      return;
    }
    const parameters: [string, unknown][] = [
      ['UserInfo', this.describeUser(appServer, company, site)],
    ];
    if (valueIn?.length) {
      const [{ id, value }] = valueIn;
      parameters.push(...(id ? [['SrchCol', id] as [string, unknown]] : []), ['ID', value]);
    }
    const address = parameters.reduce(
      (url, [name, value]) => addUrlParameter(name, encodeURIComponent(String(value ?? '')), url),
      joinPaths(this.siteAddress!, result),
    );
    if (!window.open(address)) {
      CommunicatorLogger.logMessage('The browser opened no window for the menu.');
    }
  }

  private get siteAddress(): string | undefined {
    return this.erpConnection.currentToken && this.erpConnection.currentContext?.duroUrl;
  }

  private call(
    service: string,
    method: string,
    parameters: Record<string, unknown>,
  ): Promise<SoapAnswer> {
    return this.client.callWS(this.siteAddress!, service, method, parameters);
  }

  /** Finds the user's session at the site, or begins one. */
  private async ping(): Promise<boolean> {
    if (await this.hasActiveSession()) {
      this.setAvailable(true);
      return true;
    }
    return this.logIn();
  }

  private async hasActiveSession(): Promise<boolean> {
    const { currentToken } = this.erpConnection;
    if (!this.siteAddress) {
      return false;
    }
    const isAzure = currentToken!.authenticationMode === AuthenticationMode.Azure;
    try {
      const answer = await this.call('lib_SessionImplService.asmx', 'IsThereAnActiveSession', {
        userInfo: this.describeUser(),
        callContextDS: isAzure ? `${currentToken!.accessToken},${currentToken!.identity}` : '[]',
      });
      return this.rememberSession(answer);
    } catch {
      return false;
    }
  }

  private async logIn(): Promise<boolean> {
    const { currentToken, currentContext } = this.erpConnection;
    if (!this.siteAddress) {
      this.setAvailable(false);
      return false;
    }
    const { accessToken: token, authenticationMode, identity, expiresIn } = currentToken!;
    const [method, parameters] =
      authenticationMode === AuthenticationMode.Azure
        ? ['LogInWithAzureToken', { userInfo: '', userId: identity, token }]
        : ['LogInWithToken', { userInfo: '', userId: currentContext!.user, token, expiresIn }];
    try {
      const answer = await this.call('lib_LogOnImplService.asmx', method, parameters);
      this.setAvailable(this.rememberSession(answer));
      return this.availability.value.isAvailable;
    } catch {
      return false;
    }
  }

  private rememberSession({ sessionInfo }: SoapAnswer): boolean {
    this.sessionInfo = sessionInfo ?? this.sessionInfo;
    return sessionInfo !== undefined;
  }

  private setAvailable(isAvailable: boolean): void {
    this.availability.next({ isAvailable, launchType: LaunchType.Duro });
  }

  /** Server, company and site in the site's own form; the session has those that aren't given. */
  private describeUser(appServer?: string, company?: string, site?: string): string {
    const { AppServerURL, CompanyID, PlantID } = this.sessionInfo ?? {};
    const parts = [appServer || AppServerURL, company || CompanyID, site || PlantID];
    return parts.some(Boolean) || this.sessionInfo ? parts.join('~') : '';
  }
}
