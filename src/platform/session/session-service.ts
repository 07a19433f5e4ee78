/*
 * Keeps the connection of the session, that is server, user and sign-in method, in a model that is
 * mirrored in local storage. `restoreConnection` builds the model at a start from defaults,
 * configuration and saved values, and `setConnection` changes it on sign-in. Both first tell the
 * session scope whose session it is, so that data of a former user is emptied, and then hand the
 * address on to the REST and token services. Tokens come from the token service; the copy in
 * `urlResolver` is kept in step on renewal, log-out and change of server.
 */
import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import type { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { OxApplicationActivity } from '@platform/core/activities/application-activity';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { copyProperties } from '@platform/core/objects/copy-properties';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { resolveServerUrl } from '@platform/core/utils/addresses';
import type { OxUrlResolver } from '@platform/core/utils/addresses';
import { ensureStartsWith } from '@platform/core/utils/text';
import { OxAuthMethod } from './auth-method';
import { OxRestService } from './rest/rest-service';
import { OxRoutingActivity } from './routing-activity';
import { OxSessionScope } from './session-scope';
import type { OxTokenData } from './token/token-data';
import { OxTokenService } from './token/token-service';
import type { OxTokenOptions } from './token/token-service';

interface OxSessionModel extends OxModel {
  /** The server's address as the user gave it. */
  serverUrl: string;
  userId: string;
  azureUserId: string;
  idpUserId: string;
  ssoUserId: string;
  /** The protocol of an address without one. */
  restProtocol: string;
  restPath: string;
  inDemoMode: boolean;
  authMethod: OxAuthMethod;
  requestedAuthMethod: string;
  /**
   * The optional members have no default, so `restoreConnection` does not bring them back into the
   * model; they stay in storage, and `saveMember` carries them along.
   */
  tenantId?: string;
  azureADSettings?: object;
  idpSettings?: object;
  availableAuthMethods?: unknown;
  idpUserRole?: string;
  hasIdpAdminRole?: boolean;
}

/** A server and what is known about signing in to it; unset members change nothing. */
export interface OxConnection {
  serverUrl?: string;
  username?: string;
  tenantId?: string;
  authMethod?: OxAuthMethod;
  azureADSettings?: object;
  idpSettings?: object;
  availableAuthMethods?: unknown;
  requestedAuthMethod?: string;
}

export interface OxSessionLogoutEvent {
  logoutOfAllSessions: boolean;
  authMethod?: OxAuthMethod;
}

/** Members that the configuration decides at every start, whatever was saved. */
const configuredMembers = ['restProtocol', 'restPath'];

/** Holds the server and the signed-in user, and remembers them for the next start. */
@Injectable({ providedIn: 'root' })
export class OxSessionService extends OxServiceBase<OxSessionModel> {
  /** The server's address; the REST service holds the same record. */
  urlResolver: OxUrlResolver = resolveServerUrl('');
  /** Whether the user logged out; the root component reads and resets it. */
  isUserSessionLogout = false;

  constructor(
    sharedService: OxSharedService,
    private readonly router: Router,
    private readonly oxLocalStorage: OxLocalStorageService,
    readonly oxToken: OxTokenService,
    private readonly applicationActivity: OxApplicationActivity,
    private readonly oxRestService: OxRestService,
    private readonly sessionScope: OxSessionScope,
    routingActivity: OxRoutingActivity,
  ) {
    super(sharedService);
    const events = sharedService.oxEventSvc;
    // `this.urlResolver` is read when the event arrives, so the token goes into the record of the
    // current server even after `useServer` has replaced an earlier one.
    events
      .on<OxTokenData>(OxEvents.OxTokenRenewed)
      .pipe(takeUntilDestroyed())
      .subscribe(({ token }) => (this.urlResolver.token = token));
    events
      .on(OxEvents.OxSessionTriggerLogout)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.logOut());
    routingActivity.registerHandler(
      OxActivityPhase.onBeforeActivity,
      (args) => {
        if (args.activatedRoute && args.routerState) {
          args.canActivate = this.canActivate(args.activatedRoute, args.routerState);
        }
        return args;
      },
      'OxSessionService',
    );
  }

  /** The settings path of the saved model. */
  get configId(): string {
    return this.model.configKey!;
  }

  get serverProtocol(): string {
    return this.urlResolver.protocol;
  }

  get serverName(): string {
    return this.urlResolver.serverName;
  }

  get serverUrl(): string {
    return this.urlResolver.serverUrl;
  }

  get restUrl(): string {
    return this.oxRestService.restUrl;
  }

  get isDemoMode(): boolean {
    return Boolean(this.config['inDemoMode']);
  }

  get isLoggedIn(): boolean {
    return this.oxToken.isLoggedIn;
  }

  get userId(): string {
    return this.model.userId;
  }

  set userId(userId: string) {
    this.saveMember('userId', userId);
  }

  get azureUserId(): string {
    return this.model.azureUserId;
  }

  set azureUserId(userId: string) {
    this.saveMember('azureUserId', userId);
  }

  get idpUserId(): string {
    return this.model.idpUserId;
  }

  set idpUserId(userId: string) {
    this.saveMember('idpUserId', userId);
  }

  get ssoUserId(): string {
    return this.model.ssoUserId;
  }

  set ssoUserId(userId: string) {
    this.saveMember('ssoUserId', userId);
  }

  get idpUserRole(): string | undefined {
    return this.model.idpUserRole;
  }

  set idpUserRole(role: string | undefined) {
    this.saveMember('idpUserRole', role);
  }

  get hasIdpAdminRole(): boolean | undefined {
    return this.model.hasIdpAdminRole;
  }

  set hasIdpAdminRole(isAdministrator: boolean | undefined) {
    this.saveMember('hasIdpAdminRole', isAdministrator);
  }

  get authMethod(): OxAuthMethod {
    return this.model.authMethod;
  }

  /** The method that the start address or the user asked for. */
  get requestedAuthMethod(): string {
    return this.model.requestedAuthMethod;
  }

  get availableAuthMethods(): unknown {
    return this.model.availableAuthMethods;
  }

  get azureADSettings(): object | undefined {
    return this.model.azureADSettings;
  }

  get idpSettings(): object | undefined {
    return this.model.idpSettings;
  }

  get tenantId(): string | undefined {
    return this.model.tenantId;
  }

  override getDefaultModel(): OxSessionModel {
    return {
      objectName: 'OxSessionService',
      configKey: 'ox.session.server',
      serverUrl: '',
      userId: '',
      azureUserId: '',
      idpUserId: '',
      ssoUserId: '',
      restProtocol: 'https',
      restPath: '',
      inDemoMode: false,
      authMethod: OxAuthMethod.UsernamePassword,
      requestedAuthMethod: '',
    };
  }

  restServiceUrl(svc: string): string {
    return this.oxRestService.restServiceUrl(svc);
  }

  /** Whether the connection names another server or user than the session's. */
  isOtherSession(connection: OxConnection): boolean {
    return this.ownerOf(connection) !== this.ownerOf({});
  }

  /** Takes over what the connection names, and remembers it for the next start. */
  setConnection(connection: OxConnection, inDemoMode = false, isSaved = true): void {
    // This has to come before the model changes, as `ownerOf` takes a missing server or user from
    // the model. With `ann` signed in, `{ username: 'bob' }` gives the same server with another
    // user, so `serve` empties the holders before data of `bob` can arrive.
    this.sessionScope.serve(this.ownerOf(connection));
    const { model } = this;
    const { serverUrl, username, ...others } = connection;
    if (serverUrl) {
      if (!isSameText(this.resolve(serverUrl).serverUrl, this.serverUrl)) {
        // They belong to the former server.
        model.tenantId = model.azureADSettings = model.idpSettings = undefined;
      }
      this.useServer(serverUrl);
      model.serverUrl = serverUrl;
    }
    model.inDemoMode = inDemoMode;
    // An empty or missing value leaves the model as it is, so a connection can't erase a member
    // this way. `inDemoMode` above differs: a call that leaves it out sets it to false.
    model.userId = username || model.userId;
    model.tenantId = others.tenantId || model.tenantId;
    model.authMethod = others.authMethod || model.authMethod;
    model.azureADSettings = others.azureADSettings || model.azureADSettings;
    model.idpSettings = others.idpSettings || model.idpSettings;
    model.availableAuthMethods = others.availableAuthMethods || model.availableAuthMethods;
    model.requestedAuthMethod = others.requestedAuthMethod || model.requestedAuthMethod;
    if (isSaved) {
      this.saveModel();
    }
  }

  /** Finds the server and user of the last run again. */
  restoreConnection(): void {
    const saved = this.getSavedModel();
    // Done while the old model is still in place, since it fills in for whatever was not saved.
    // While the scope has no owner yet, `serve` merely notes this one.
    this.sessionScope.serve(this.ownerOf({ serverUrl: saved?.serverUrl, username: saved?.userId }));
    this.setModel({} as OxSessionModel);
    copyProperties(this.config, this.model, { overwrite: true, onlyExisting: true });
    if (saved?.objectName === this.model.objectName) {
      for (const member of Object.keys(this.model) as (keyof OxSessionModel)[]) {
        if (!configuredMembers.includes(member)) {
          Object.assign(this.model, { [member]: saved![member] ?? this.model[member] });
        }
      }
    }
    this.useServer(this.model.serverUrl);
  }

  /** Forgets the server and user. */
  reset(): void {
    // Needed although `restoreConnection` calls `serve`: with nothing saved, `ownerOf` falls back
    // to the model that is still in place, so `serve` would see the same owner and empty nothing.
    this.sessionScope.clear();
    this.oxLocalStorage.clear(this.configId);
    this.restoreConnection();
  }

  saveModel(): void {
    this.oxLocalStorage.set(this.configId, this.model);
  }

  getSavedModel(): OxSessionModel | undefined {
    const saved = this.oxLocalStorage.get<OxSessionModel>(this.configId);
    if (saved?.objectCreationDate) {
      saved.objectCreationDate = new Date(saved.objectCreationDate);
    }
    return saved;
  }

  getDefaultConfig(): OxSessionModel {
    return this.getDefaultModel();
  }

  /** Signs in to a server with a user's name and password. */
  async login(
    userId: string,
    password: string,
    serverUrl: string,
    options: OxTokenOptions = {},
  ): Promise<true> {
    const request = copyProperties(
      options,
      { url: serverUrl, userId, password },
      { overwrite: true },
    );
    // Set before the request goes out, so that the former user's data is gone while the new
    // sign-in runs. If the sign-in fails, the promise rejects, no login event follows, and the new
    // server and user stay in the model and in storage.
    this.setConnection({ serverUrl, username: userId });
    const record = await this.oxToken.login(request);
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxSessionLogin, record);
    return true;
  }

  /** Signs in with a token that another party obtained. */
  loginWithToken(record: OxTokenData, options?: OxTokenOptions): void {
    // The token service comes first because `setConnection` may call `useServer`, which takes the
    // token from `tokenData`. That happens only when the record has a `url`; for an identity
    // provider's token, whose `url` is empty, the next line puts the token into the current
    // record.
    this.oxToken.loginWithToken(record, options);
    this.urlResolver.token = record.token;
    this.setConnection({ serverUrl: record.url, username: record.userId });
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxSessionLogin, record);
  }

  /** Logs out; with `all`, out of the identity provider too. */
  logOut(all = false): void {
    const { model } = this;
    // These handlers run before the token and the data in memory are given up. The flag is set
    // next, so that listeners of the events below can already read it.
    this.applicationActivity.onPreLogout({ model });
    this.isUserSessionLogout = true;
    // Handlers bound to the session do nothing from here on. Holders registered with
    // `onUserChange` keep their content, since the same user may sign in again.
    this.sessionScope.clear();
    this.oxToken.logOut();
    this.urlResolver.token = undefined;
    const event: OxSessionLogoutEvent = { logoutOfAllSessions: all, authMethod: model.authMethod };
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxSessionLogout, event);
    this.applicationActivity.onPostLogout({ model });
  }

  /** Whether the route may be entered; where it names a login path, others are sent there. */
  canActivate(route: ActivatedRouteSnapshot, _routerState: RouterStateSnapshot): boolean {
    const { isLoggedIn } = this;
    const loginPath: string | undefined = route.data['loginPath'];
    if (loginPath && !isLoggedIn) {
      // The navigation runs on its own while this call already returns false. `login` becomes
      // `/login`, so the path counts from the root. A route without `loginPath` is refused with no
      // redirect.
      void this.router.navigate([ensureStartsWith('/', loginPath)], {
        queryParams: { backto: route.routeConfig?.path },
      });
    }
    return isLoggedIn;
  }

  /** The connection's server and user in one form, however they are written. */
  private ownerOf({ serverUrl, username }: OxConnection): string {
    const { model } = this;
    return [this.resolve(serverUrl || model.serverUrl).serverUrl, username || model.userId]
      .map((text) => text.trim().toLowerCase())
      .join(' ');
  }

  private resolve(serverUrl: string | undefined): OxUrlResolver {
    const { restProtocol, restPath } = this.model;
    return resolveServerUrl(serverUrl, restProtocol, restPath);
  }

  private useServer(serverUrl: string): void {
    this.urlResolver = this.resolve(serverUrl);
    const record = this.oxToken.tokenData;
    // The token of one server must not travel to another; those of identity providers name none.
    if (!record?.url || isSameText(this.resolve(record.url).serverUrl, this.serverUrl)) {
      this.urlResolver.token = record?.token;
    }
    // Each call makes a new record, so the REST service has to get it too; otherwise it would go
    // on with the former server and miss later changes of the token.
    this.oxRestService.restore(this.urlResolver);
    this.oxToken.options.url = serverUrl;
  }

  private saveMember<TName extends keyof OxSessionModel & string>(
    name: TName,
    value: OxSessionModel[TName],
  ): void {
    this.model[name] = value;
    // After a restart, only the saved model knows the settings of the server.
    const known = copyProperties(this.getSavedModel(), { ...this.model }, { overwrite: false });
    // `value` is written last because a member set to undefined could otherwise come back from the
    // saved model through `known`.
    this.oxLocalStorage.set(this.configId, { ...known, [name]: value });
  }
}

function isSameText(text: string | undefined, other: string | undefined): boolean {
  return (text ?? '').trim().toLowerCase() === (other ?? '').trim().toLowerCase();
}
