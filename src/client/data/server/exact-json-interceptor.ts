import { HttpContextToken, HttpErrorResponse, HttpResponse } from '@angular/common/http';
import type { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { catchError, map, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { parseExactJson } from '@client/data/server/json';
import { serverErrorIn, withError } from '@client/data/server/server-error';

/** Reads the text of an answer, for the few whose JSON travels within something else. */
export const ANSWER_READER = new HttpContextToken<(text: string) => unknown>(() => readJson);

/** Asks for JSON answers as text and parses them without losing the end of long numbers. */
export class ExactJsonInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    if (request.responseType !== 'json') {
      return next(request);
    }
    const read = request.context.get(ANSWER_READER);
    return next(request.clone({ responseType: 'text' })).pipe(
      map((event) => (event instanceof HttpResponse ? parseBody(event, read) : event)),
      catchError((failure: unknown) => throwError(() => parseFailure(failure, read))),
    );
  }
}

function readJson(text: string): unknown {
  return text === '' ? null : parseExactJson(text);
}

function parseBody(
  response: HttpResponse<unknown>,
  read: (text: string) => unknown,
): HttpResponse<unknown> {
  // An answer without content has no text at all.
  const body = response.body ?? '';
  if (typeof body !== 'string') {
    return response;
  }
  try {
    return response.clone({ body: read(body) });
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

/** A failed answer may carry the server's record too, or any page of a server on the way. */
function parseFailure(failure: unknown, read: (text: string) => unknown): unknown {
  if (!(failure instanceof HttpErrorResponse) || typeof failure.error !== 'string') {
    return failure;
  }
  try {
    const body = read(failure.error);
    return withError(failure, serverErrorIn(body) ?? body);
  } catch {
    return failure;
  }
}
