import { HttpResponse } from '@angular/common/http';
import type { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { DateUtils } from '@client/data/conversions/date-utils';

/**
 * Replaces an answer's envelope by its result, with dates in place of their texts. A result of false,
 * 0, an empty text or null stays in its envelope: read such answers through `answers.ts`.
 */
export class ResultInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    return next(request).pipe(
      map((event) => {
        const body = event instanceof HttpResponse ? event.body : undefined;
        const result = (body as { Result?: unknown } | null | undefined)?.Result;
        return result
          ? (event as HttpResponse<unknown>).clone({ body: DateUtils.convertMSJSONDates(result) })
          : event;
      }),
    );
  }
}
