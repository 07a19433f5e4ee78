import { HttpErrorResponse, HttpResponse } from '@angular/common/http';
import type { HttpEvent } from '@angular/common/http';
import { ExceptionTypes } from '@client/data/enums/request-enums';

/** What the server tells about a failure. */
export interface ServerError {
  Message?: string;
  /** The full name of the server's exception type. */
  Type?: string;
  Stack?: string;
  Data?: unknown;
}

/** The error record in the envelope of an answer. */
export function serverErrorIn(body: unknown): ServerError | undefined {
  const error = (body as { Error?: unknown } | null | undefined)?.Error;
  return typeof error === 'object' && error !== null ? error : undefined;
}

/** Whether a call failed because nobody is signed in, or no longer. */
export function isLoginRequired(failure: unknown): boolean {
  const { error } = (failure ?? {}) as { error?: ServerError };
  return error?.Type === ExceptionTypes.LoginRequiredException;
}

/** Passes an answer on, or fails when it tells of an error in spite of its good status. */
export function failOnError(event: HttpEvent<unknown>): HttpEvent<unknown> {
  const error = event instanceof HttpResponse ? serverErrorIn(event.body) : undefined;
  if (error) {
    throw toFailure(event as HttpResponse<unknown>, error);
  }
  return event;
}

/** The failure with another record, or whatever the client made of it. */
export function withError(failure: HttpErrorResponse, error: unknown): HttpErrorResponse {
  const { headers, status, statusText, url } = failure;
  return new HttpErrorResponse({ error, headers, status, statusText, url: url ?? undefined });
}

function toFailure({ url }: HttpResponse<unknown>, error: ServerError): HttpErrorResponse {
  return new HttpErrorResponse({
    error,
    status: 0,
    statusText: 'Server error',
    url: url ?? undefined,
  });
}
