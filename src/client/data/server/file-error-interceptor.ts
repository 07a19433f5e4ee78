import { HttpErrorResponse, HttpResponse } from '@angular/common/http';
import type { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { catchError, concatMap, from, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { tryParse } from '@client/data/conversions/json';
import { serverErrorIn, withError } from '@client/data/server/server-error';

/** Reads the error record that the server may send in place of a file, with whatever status. */
export function fileErrorInterceptor(
  request: HttpRequest<unknown>,
  next: HttpHandlerFn,
): Observable<HttpEvent<unknown>> {
  if (request.responseType !== 'blob') {
    return next(request);
  }
  return next(request).pipe(
    concatMap((event) =>
      event instanceof HttpResponse
        ? readRecord(event.body).pipe(map((body) => (body ? event.clone({ body }) : event)))
        : of(event),
    ),
    catchError((failure: HttpErrorResponse) =>
      readRecord(failure.error).pipe(
        map((body) => {
          throw body ? withError(failure, serverErrorIn(body)) : failure;
        }),
      ),
    ),
  );
}

/** The envelope of an error, or nothing for the file itself. */
function readRecord(body: unknown): Observable<unknown> {
  if (!(body instanceof Blob) || !body.type.startsWith('application/json')) {
    return of(undefined);
  }
  return from(body.text()).pipe(
    map((text) => {
      const record = tryParse(text);
      return serverErrorIn(record) && record;
    }),
  );
}
