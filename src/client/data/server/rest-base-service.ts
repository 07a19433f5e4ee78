import { HttpContext } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { defer, shareReplay, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxResponseType } from '@platform/core/enums/rest-enums';
import { redact, redactedValue } from '@platform/core/log/redactor';
import type { OxRestCallOptions } from '@platform/session/rest/rest-call';
import { OxRestService } from '@platform/session/rest/rest-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { StartConstants } from '@client/data/constants/start-constants';
import { LogArea, LogLevel } from '@client/data/enums/log-enums';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { LogInfo } from '@client/data/log/log-entry';
import { LoggingService } from '@client/data/log/logging-service';
import { SECRET_BODY } from '@client/data/server/call-secrets';
import { toExactJson } from '@client/data/server/json';
import { KEEP_DATE_TEXTS } from '@client/data/server/result-interceptor';
import { ClientSession } from '@client/data/session/client-session';
import { DataCacheService } from '@client/data/store/data-cache-service';

/** What a server operation asks for beyond its record; a row of a proxy's table may hold it. */
export interface InvokeOptions<T = unknown> {
  /** Keeps the answer for this many minutes. */
  cacheMinutes?: number;
  /** Sends a request even when an answer is kept. */
  forceRefresh?: boolean;
  /** Drops the kept answer when a request is sent, and keeps none. */
  bustCache?: boolean;
  /** GET sends the record's members as query parameters. */
  httpMethod?: 'GET' | 'POST';
  /** Extra headers of this one call. */
  headers?: Record<string, string>;
  /**
   * The server must not do the work twice: when the answer may have been lost on the way, the call
   * fails, where others are sent again.
   */
  runOnce?: boolean;
  /** Sends the call even while the connection is lost, and lets it fail. */
  ignoreOutage?: boolean;
  /** The record is a bare secret, without a name to know it by, and is never logged. */
  secretRecord?: boolean;
  /** Texts that hold dates stay texts in the answer. */
  keepsDateTexts?: boolean;
  onSuccess?: (answer: T) => void;
  onError?: (failure: unknown) => void;
}

/** One use of a server operation. */
interface Invocation<T> {
  servicePath: string;
  operation: string;
  /** The record as it is sent. */
  record: unknown;
  options: InvokeOptions<T>;
}

/** Base of every proxy of a server service: all calls of the client to the server pass `invoke`. */
@Injectable({ providedIn: 'root' })
export class RestBaseService {
  /** The proxy's name in log lines. */
  readonly logGroupingName: string = '';
  protected readonly oxRestService = inject(OxRestService);
  protected readonly loggingService = inject(LoggingService);
  protected readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly session = inject(ClientSession);
  private readonly sessionScope = inject(OxSessionScope);
  private readonly dataCacheService = inject(DataCacheService);

  /**
   * The answer of a server operation. The request is sent when the stream is subscribed to. A copy
   * of the record is prepared and sent. Kept answers are shared: never change one in place.
   */
  invoke<T = unknown>(
    servicePath: string,
    operation: string,
    record?: unknown,
    options: InvokeOptions<T> = {},
  ): Observable<T> {
    const call = { servicePath, operation, record: prepareRecord(record), options };
    const body = call.record === undefined ? undefined : toExactJson(call.record);
    const key = `${servicePath}/${operation}${body ?? ''}`;
    const kept = options.forceRefresh ? null : this.dataCacheService.get(key);
    if (kept) {
      return this.withLog(call, kept as Observable<T>);
    }
    // A failure isn't kept: the next subscriber sends the request again.
    const answer = defer(() => this.request(call, body)).pipe(
      shareReplay({ bufferSize: 1, refCount: true }),
    );
    if (options.bustCache) {
      this.dataCacheService.delete(key);
    } else if (options.cacheMinutes) {
      this.dataCacheService.set({ key, data: answer, expirationMinutes: options.cacheMinutes });
      this.loggingService.debug(this.logInfo(), () => 'Item cached', this.stack);
    }
    return this.withLog(call, answer);
  }

  /** Sends the call at once, for callers that don't wait; a failure reaches the error handler. */
  send<T = unknown>(
    servicePath: string,
    operation: string,
    record?: unknown,
    options?: InvokeOptions<T>,
  ): void {
    this.invoke(servicePath, operation, record, options).subscribe();
  }

  /** Empties the kept answers and all else that is held in memory for the session. */
  bustAllCache(): void {
    this.sessionScope.clear();
  }

  /** The service's path in the form that the server offers over the protocol in use. */
  setServiceProtocol(servicePath: string): string {
    const protocol = this.oxRestService.serverProtocol ?? '';
    return protocol.toLowerCase().startsWith('https') ? `${servicePath}ssl` : servicePath;
  }

  private request<T>(call: Invocation<T>, body: string | undefined): Observable<T> {
    const { operation, record, options } = call;
    const servicePath = this.setServiceProtocol(call.servicePath);
    const { token } = this.session;
    const callOptions: OxRestCallOptions = {
      disableToken: true,
      headers: { ...options.headers, ...(token && { [StartConstants.TOKENHEADER]: token }) },
      responseType: OxResponseType.json,
      returnErrorObject: true,
      showProgressBar: true,
      runOnce: options.runOnce,
      retryOptions: options.ignoreOutage ? { ignoreAllErrorCodes: true } : undefined,
      context: new HttpContext()
        .set(SECRET_BODY, options.secretRecord ?? false)
        .set(KEEP_DATE_TEXTS, options.keepsDateTexts ?? false),
    };
    if (options.httpMethod === 'GET') {
      callOptions.params = record as OxRestCallOptions['params'];
      return this.oxRestService.get(servicePath, operation, callOptions);
    }
    return this.oxRestService.post(servicePath, operation, body, callOptions);
  }

  /** Adds the call's log lines and callbacks to its answer. */
  private withLog<T>(call: Invocation<T>, answer: Observable<T>): Observable<T> {
    const { onSuccess, onError } = call.options;
    const start = new Date();
    return answer.pipe(
      tap({
        next: (result) => {
          const end = new Date();
          this.loggingService.info(
            this.logInfo(),
            () => this.logMessage(call, start, end),
            this.stack,
            () => logData(call, { Result: result }, start, end),
          );
          onSuccess?.(result);
        },
        error: (failure: unknown) => {
          const end = new Date();
          this.loggingService.error(
            this.logInfo(),
            () => {
              const message = this.logMessage(call, start, end);
              this.loggingService.LogToFile(message);
              return message;
            },
            this.stack,
            () => logData(call, { Error: failure }, start, end),
          );
          onError?.(failure);
        },
      }),
    );
  }

  private readonly stack = () => this.globalErrorHandler.getStackTrace();

  private logInfo(): LogInfo {
    return new LogInfo({
      functionalArea: LogArea.WebTraffic,
      groupingName: this.logGroupingName,
      logLevel: LogLevel.Info,
    });
  }

  private logMessage(call: Invocation<never>, start: Date, end: Date): string {
    const duration = end.getTime() - start.getTime();
    return `Invoked ${call.operation} - ${this.logGroupingName}(${duration}ms)`;
  }
}

/** The record as it is sent: server records turn their dates into texts, on a copy. */
function prepareRecord(record: unknown): unknown {
  if (!isPreparing(record)) {
    return record;
  }
  return Object.assign(Object.create(Object.getPrototypeOf(record)), record).prepareWCF();
}

function isPreparing(record: unknown): record is { prepareWCF(): unknown } {
  return typeof (record as { prepareWCF?: unknown } | undefined | null)?.prepareWCF === 'function';
}

function logData(call: Invocation<never>, outcome: object, start: Date, end: Date): string {
  const data = {
    URL: `${call.servicePath}/${call.operation}`,
    Data: call.options.secretRecord ? redactedValue : call.record,
    ...outcome,
    Start: start.toISOString(),
    End: end.toISOString(),
  };
  return toExactJson(redact(data));
}
