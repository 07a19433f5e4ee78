import { HttpErrorResponse, HttpResponse } from '@angular/common/http';
import type { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { catchError, map, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { parseExactJson } from '@client/data/server/json';

/** Asks for JSON answers as text and parses them without losing the end of long numbers. */
export class ExactJsonInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    if (request.responseType !== 'json') {
      return next(request);
    }
    return next(request.clone({ responseType: 'text' })).pipe(
      map((event) => (event instanceof HttpResponse ? parseBody(event) : event)),
      catchError((failure: unknown) => throwError(() => parseFailure(failure))),
    );
  }
}

function parseBody(response: HttpResponse<unknown>): HttpResponse<unknown> {
  const { body } = response;
  if (typeof body !== 'string') {
    return response;
  }
  try {
    return response.clone({ body: body === '' ? null : parseExactJson(body) });
  } catch (error) {
    const { headers, status, statusText } = response;
    throw new HttpErrorResponse({
      error: { error, text: body },
      headers,
      status,
      statusText,
      url: response.url ?? undefined,
    });
  }
}

/** A failed answer may carry a record too, or any page of a server on the way. */
function parseFailure(failure: unknown): unknown {
  if (!(failure instanceof HttpErrorResponse) || typeof failure.error !== 'string') {
    return failure;
  }
  try {
    const { headers, status, statusText, url } = failure;
    const error = parseExactJson(failure.error);
    return new HttpErrorResponse({ error, headers, status, statusText, url: url ?? undefined });
  } catch {
    return failure;
  }
}
