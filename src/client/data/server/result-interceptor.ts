import { HttpContextToken, HttpResponse } from '@angular/common/http';
import type { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { DateUtils } from '@client/data/conversions/date-utils';

/** Marks a request whose answer goes back to the server as it came. */
export const KEEP_DATE_TEXTS = new HttpContextToken(() => false);

/**
 * Replaces an answer's envelope by its result, with dates in place of their texts. A result of false,
 * 0, an empty text or null stays in its envelope: read such answers through `answers.ts`.
 */
export class ResultInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    return next(request).pipe(
      map((event) => {
        const envelope = event instanceof HttpResponse ? event.body : undefined;
        const result = (envelope as { Result?: unknown } | null | undefined)?.Result;
        if (!result) {
          return event;
        }
        const body = request.context.get(KEEP_DATE_TEXTS)
          ? result
          : DateUtils.convertMSJSONDates(result);
        return (event as HttpResponse<unknown>).clone({ body });
      }),
    );
  }
}
