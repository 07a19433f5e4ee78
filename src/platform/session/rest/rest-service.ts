import { HttpClient, HttpErrorResponse, HttpHeaders, HttpParams } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, defer, finalize, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { INVALID_TOKEN, OxHttpMethod } from '@platform/core/enums/rest-enums';
import { OxEvents } from '@platform/core/events';
import { OxLogService } from '@platform/core/log/log-service';
import { redact, redactText } from '@platform/core/log/redactor';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxProgressBarPort } from '@platform/core/ports/progress-bar-port';
import { restStrings } from '@platform/core/strings/rest-strings';
import { resolveServerUrl } from '@platform/core/utils/addresses';
import type { OxUrlResolver } from '@platform/core/utils/addresses';
import { ensureEndsWith } from '@platform/core/utils/text';
import type { OxTokenData } from '../token/token-data';
import { OxConnectivityService, OxOutageAbandonedError } from './connectivity-service';
import { mayHaveRun } from './lost-answer';
import type { OxODataQuery } from './odata-query';
import { OxRestActivity } from './rest-activity';
import type { OxRestCall, OxRestCallOptions, OxRestFailure } from './rest-call';
import { formatRestPath } from './rest-path';

interface OxRestModel extends OxModel {
  /** Whether calls show the progress dialog unless their options say otherwise. */
  showProgressDialog: boolean;
  /** Milliseconds between the end of the last call and the end of the progress bar. */
  debounceEndProgressBar: number;
  /** Whether calls need the platform's token unless their options say otherwise. */
  enableToken: boolean;
}

/** What the log tells about a call that failed. */
interface OxRestLogEntry {
  method: string;
  startTime: Date;
  endTime?: Date;
  url?: string;
  headers?: Record<string, string>;
}

const verbs: Partial<Record<OxHttpMethod, string>> = {
  [OxHttpMethod.Get]: 'get',
  [OxHttpMethod.Post]: 'post',
  [OxHttpMethod.Put]: 'put',
  [OxHttpMethod.Delete]: 'delete',
  [OxHttpMethod.Patch]: 'patch',
};

/** The platform's one road to a server's REST services. */
@Injectable({ providedIn: 'root' })
export class OxRestService extends OxServiceBase<OxRestModel> {
  urlResolver: OxUrlResolver = resolveServerUrl('');
  /** The running calls that the progress bar stands for. */
  private progressBarCounter = 0;

  constructor(
    sharedService: OxSharedService,
    private readonly http: HttpClient,
    private readonly logService: OxLogService,
    private readonly dialogService: OxDialogService,
    private readonly connectivityService: OxConnectivityService,
    private readonly activity: OxRestActivity,
  ) {
    super(sharedService);
    sharedService.oxEventSvc
      .onEvents<OxTokenData>([OxEvents.OxSessionLogin, OxEvents.OxTokenRenewed])
      .pipe(takeUntilDestroyed())
      .subscribe(({ data }) => (this.urlResolver.token = data.token));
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

  /** The address under which the services stand; empty without a server. */
  get restUrl(): string {
    return restUrlOf(this.urlResolver);
  }

  get enableToken(): boolean {
    return this.model.enableToken;
  }

  override getDefaultModel(): OxRestModel {
    return {
      objectName: 'OxRestService',
      configKey: 'ox.rest',
      showProgressDialog: false,
      debounceEndProgressBar: 200,
      enableToken: true,
    };
  }

  restServiceUrl(svc: string): string {
    return restServiceUrlOf(this.urlResolver, svc);
  }

  /** Takes over the server's address; the record stays shared with its giver. */
  restore(resolver: OxUrlResolver): void {
    this.urlResolver = resolver;
  }

  /** Runs what is registered for REST calls; callers do so around calls of their own. */
  restActivity(args: unknown): Observable<OxActivityResult[]> {
    return this.activity.onRestCall(args);
  }

  get<T = unknown>(svc: string, path: string, options?: OxRestCallOptions): Observable<T> {
    return this.call({ svc, path, method: OxHttpMethod.Get, options });
  }

  delete<T = unknown>(svc: string, path: string, options?: OxRestCallOptions): Observable<T> {
    return this.call({ svc, path, method: OxHttpMethod.Delete, options });
  }

  post<T = unknown>(
    svc: string,
    path: string,
    data?: unknown,
    options?: OxRestCallOptions,
  ): Observable<T> {
    return this.call({ svc, path, data, method: OxHttpMethod.Post, options });
  }

  put<T = unknown>(
    svc: string,
    path: string,
    data?: unknown,
    options?: OxRestCallOptions,
  ): Observable<T> {
    return this.call({ svc, path, data, method: OxHttpMethod.Put, options });
  }

  patch<T = unknown>(
    svc: string,
    path: string,
    data?: unknown,
    options?: OxRestCallOptions,
  ): Observable<T> {
    return this.call({ svc, path, data, method: OxHttpMethod.Patch, options });
  }

  /** The answer of a call; each subscription sends one request, now or once the server is back. */
  call<T = unknown>(call: OxRestCall): Observable<T> {
    return defer(() => {
      const log: OxRestLogEntry = { method: verbs[call.method] ?? 'get', startTime: new Date() };
      return this.connectivityService
        .sendWhenOnline(call, {
          send: () => this.send<T>(call, log),
          knock: () => this.knock(call),
        })
        .pipe(catchError((failure) => throwError(() => this.reportFailure(failure, call, log))));
    });
  }

  /** Sends one request; its failure is delivered as the HTTP client made it. */
  private send<T>(call: OxRestCall, log: OxRestLogEntry): Observable<T> {
    return defer(() => {
      const { options = {}, data } = call;
      if (!this.urlResolver.token && !options.disableToken && this.enableToken) {
        throw invalidTokenError(call);
      }
      const query = queryOf(options);
      const headers = this.headersOf(options);
      log.url = this.urlOf(call, query);
      log.headers = Object.fromEntries(
        headers.keys().map((name) => [name, headers.getAll(name)!.join(', ')]),
      );
      const dialog =
        (options.showProgress ?? this.model.showProgressDialog)
          ? this.dialogService.progress({ message: options.progressText || restStrings.message })
          : undefined;
      const hasProgressBar = options.showProgressBar !== false;
      if (hasProgressBar) {
        this.startProgressBar();
      }
      return this.http
        .request<T>(log.method.toUpperCase(), log.url, {
          body: data,
          headers,
          params: query,
          context: options.context,
          withCredentials: options.withCredentials,
          // The HTTP client's types want these two as constants; callers choose them.
          observe: options.observe as 'body',
          responseType: options.responseType as 'json',
        })
        .pipe(
          finalize(() => {
            dialog?.close();
            if (hasProgressBar) {
              this.endProgressBar();
            }
          }),
        );
    });
  }

  /** Asks for the folder that the call's operation stands in: no operation runs. */
  private knock(call: OxRestCall): Observable<unknown> {
    return defer(() => {
      const operation = new URL(this.urlOf(call, queryOf(call.options ?? {})), document.baseURI);
      return this.http.get(new URL('.', operation).href, { responseType: 'text' });
    });
  }

  private urlOf({ svc, path, options = {} }: OxRestCall, query: HttpParams): string {
    const fullPath = formatRestPath(path, options.pathParams);
    return options.fnGetUrl
      ? options.fnGetUrl(svc, fullPath, query)
      : this.restServiceUrl(svc) + fullPath;
  }

  private headersOf(options: OxRestCallOptions): HttpHeaders {
    let headers = new HttpHeaders({ 'Content-Type': 'application/json' });
    if (!options.disableToken) {
      headers = headers.set('Authorization', `Bearer ${this.urlResolver.token}`);
    }
    for (const [name, value] of Object.entries(options.headers ?? {})) {
      headers = headers.append(name, value);
    }
    return headers;
  }

  private startProgressBar(): void {
    this.progressBarCounter++;
    if (this.progressBarCounter === 1) {
      this.showProgressBar(true);
    }
  }

  /** Hides the bar only after a while: calls often follow each other closely. */
  private endProgressBar(): void {
    this.progressBarCounter--;
    if (this.progressBarCounter === 0) {
      setTimeout(() => {
        if (this.progressBarCounter === 0) {
          this.showProgressBar(false);
        }
      }, this.model.debounceEndProgressBar);
    }
  }

  private showProgressBar(isShown: boolean): void {
    const viewService = this.sharedService.viewService as OxProgressBarPort | undefined;
    viewService?.showProgressBar(isShown);
  }

  /** Logs the failure and gives it the form that the caller asked for. */
  private reportFailure(failure: unknown, call: OxRestCall, log: OxRestLogEntry): unknown {
    if (failure instanceof OxOutageAbandonedError || isInvalidToken(failure)) {
      return failure;
    }
    const errMsg = redactText(errorTextOf(failure));
    log.endTime = new Date();
    this.logService.error(`erp-rest-service [${log.method}] ${errMsg}`, log);
    return call.options?.returnErrorObject
      ? ({
          ...(failure as object),
          errMsg,
          mayHaveRun: call.options?.runOnce && mayHaveRun(failure),
        } satisfies OxRestFailure)
      : errMsg || 'Server error';
  }
}

/** The address under which a server's services stand; empty without a server. */
function restUrlOf({ serverUrl, restPath }: OxUrlResolver): string {
  return serverUrl && ensureEndsWith(serverUrl, '/') + ensureEndsWith(restPath, '/');
}

function restServiceUrlOf(resolver: OxUrlResolver, svc: string): string {
  return resolver.serverUrl && ensureEndsWith(restUrlOf(resolver) + svc, '/');
}

function queryOf({ query, params = {} }: OxRestCallOptions): HttpParams {
  // Told by its method: the builder itself is loaded only by those who use it.
  const start =
    (query as Partial<OxODataQuery> | undefined)?.getHttpParams?.() ??
    new HttpParams({ fromString: String(query ?? '') });
  return start.appendAll(
    // The servers expect 0 and false as empty values.
    Object.fromEntries(Object.entries(params).map(([name, value]) => [name, String(value || '')])),
  );
}

function invalidTokenError({ svc, path }: OxRestCall): Error {
  const error = new Error(`${restStrings.invalidToken} ${svc}.${path}`);
  error.name = INVALID_TOKEN.INVALID_TOKEN;
  return error;
}

function isInvalidToken(failure: unknown): boolean {
  return failure instanceof Error && failure.name === INVALID_TOKEN.INVALID_TOKEN;
}

function errorTextOf(failure: unknown): string {
  if (failure instanceof HttpErrorResponse) {
    const text = `${failure.status} - ${failure.statusText} ${failure.message}`;
    return failure.error ? `${text}; ${JSON.stringify(redact(failure.error))}` : text;
  }
  return (failure as Error | undefined)?.message || String(failure);
}
