import type { HttpContext, HttpParams } from '@angular/common/http';
import type { OxHttpMethod, OxResponseType } from '@platform/core/enums/rest-enums';
import type { OxODataQuery } from './odata-query';

/** How a call behaves while the server is away. Its mere presence lets the call pass a lost connection. */
export interface OxRetryOptions {
  /** Further statuses that mean for this call that the server is away. */
  offlineErrorCodes?: number[];
  /** Statuses that always reach the caller. */
  ignoreErrorCodes?: number[];
  ignoreAllErrorCodes?: boolean;
}

export interface OxRestCallOptions {
  /** Shows the modal progress dialog while the call runs. */
  showProgress?: boolean;
  progressText?: string;
  /** Values for the placeholders of the path or, without placeholders, for brackets behind it. */
  pathParams?: unknown[];
  /** An OData query, or anything whose text form is a query string. */
  query?: OxODataQuery | { toString(): string };
  params?: Record<string, unknown>;
  /** Makes the whole address in place of the server's. */
  fnGetUrl?: (svc: string, path: string, query: HttpParams) => string;
  headers?: Record<string, string>;
  /** Sends no platform token, and needs none. */
  disableToken?: boolean;
  observe?: 'body' | 'response' | 'events';
  responseType?: OxResponseType;
  withCredentials?: boolean;
  /** False keeps the call out of the progress bar. */
  showProgressBar?: boolean;
  /** Delivers a failure as a record instead of a text. */
  returnErrorObject?: boolean;
  retryOptions?: OxRetryOptions;
  /** The server must not do the work twice: no resending once it may have begun. */
  runOnce?: boolean;
  /** Handed to the interceptors. */
  context?: HttpContext;
}

/** One call of a server's REST services. */
export interface OxRestCall {
  svc: string;
  path: string;
  data?: unknown;
  method: OxHttpMethod;
  options?: OxRestCallOptions;
}

/** A failed call as callers receive it that ask for a record: the failure's members and its text. */
export interface OxRestFailure {
  errMsg: string;
  /** Whether work that must not be done twice may have been done in spite of the failure. */
  mayHaveRun?: boolean;
  status?: number;
  statusText?: string;
  message?: string;
  ok?: boolean;
  url?: string | null;
  // The body of the failed answer is foreign data.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  error?: any;
}
