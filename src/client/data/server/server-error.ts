import { HttpErrorResponse, HttpResponse } from '@angular/common/http';
import type { HttpEvent } from '@angular/common/http';

/** What the server tells about a failure. */
export interface ServerError {
  Message?: string;
  /** The full name of the server's exception type. */
  Type?: string;
  Stack?: string;
  Data?: unknown;
}

/** The error record of an answer that says so in its body, in spite of a good status. */
export function serverErrorOf(event: HttpEvent<unknown>): ServerError | undefined {
  const body = event instanceof HttpResponse ? event.body : undefined;
  const error = (body as { Error?: unknown } | null | undefined)?.Error;
  return typeof error === 'object' && error !== null ? error : undefined;
}

/** The failure with which such an answer ends its call. */
export function toFailure(event: HttpEvent<unknown>, error: unknown): HttpErrorResponse {
  const { url } = event as HttpResponse<unknown>;
  return new HttpErrorResponse({
    error,
    status: 0,
    statusText: 'Server error',
    url: url ?? undefined,
  });
}
