import { Location } from '@angular/common';
import { HttpErrorResponse } from '@angular/common/http';
import type { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { catchError, fromEvent, map, of, retry, switchMap, throwError, timer } from 'rxjs';
import type { Observable } from 'rxjs';
import { redactText } from '@platform/core/log/redactor';
import { isUnanswered } from '@platform/session/rest/lost-answer';
import { LogArea, LogLevel } from '@client/data/enums/log-enums';
import { ExceptionTypes } from '@client/data/enums/request-enums';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { LogInfo } from '@client/data/log/log-entry';
import { LoggingService } from '@client/data/log/logging-service';
import { SECRET_BODY, tokenOf, withoutSecrets } from '@client/data/server/call-secrets';
import { OverridableException } from '@client/data/server/overridable-exception';
import { failOnError, withError } from '@client/data/server/server-error';
import type { ServerError } from '@client/data/server/server-error';
import { ClientSession } from '@client/data/session/client-session';
import { openSignIn } from '@client/data/session/sign-in-navigation';

const tooManyRequests = 429;
const retryCount = 3;
/** For how long a page may still be in sight when it is left, in milliseconds. */
const leavingTime = 10_000;

/** Turns a server's error record into a failure of the call and waits while the server is busy. */
@Injectable({ providedIn: 'root' })
export class ErrorInterceptor {
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  private readonly session = inject(ClientSession);
  private readonly loggingService = inject(LoggingService);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  /** When the page was about to go, which its user may have stopped. */
  private leftAt = -Infinity;

  constructor() {
    fromEvent(window, 'beforeunload')
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.leftAt = Date.now()));
  }

  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    return next(request).pipe(
      map(failOnError),
      retry({ count: retryCount, delay: waitForBusyServer }),
      catchError((thrown: unknown) => this.holdWhileLeaving(thrown)),
      catchError((thrown: unknown) => {
        const failure = this.examine(withoutSecrets(thrown, request), request, next);
        this.logFailure(failure, request);
        return throwError(() => failure);
      }),
    );
  }

  /**
   * Some browsers end all calls of a page that goes, and show it until the next one is there. It takes the
   * timer along: only who has stayed hears of them.
   */
  private holdWhileLeaving(failure: unknown): Observable<never> {
    const isLeaving = isUnanswered(failure) && Date.now() - this.leftAt < leavingTime;
    return (isLeaving ? timer(leavingTime) : of(0)).pipe(
      switchMap(() => throwError(() => failure)),
    );
  }

  /** Does what some errors of the server ask for. */
  private examine(failure: unknown, request: HttpRequest<unknown>, next: HttpHandlerFn): unknown {
    const error = failure instanceof HttpErrorResponse && (failure.error as ServerError | null);
    if (!error) {
      return failure;
    }
    if (error.Type === ExceptionTypes.OverridableException) {
      const offer = (exception: OverridableException) =>
        this.globalErrorHandler.handleOverridableException(exception);
      return withError(failure, new OverridableException(error, request, next, offer));
    }
    if (error.Type === ExceptionTypes.LoginRequiredException && this.endsSession(error, request)) {
      openSignIn(this.router, this.location, error.Data);
    }
    return failure;
  }

  private endsSession({ Data }: ServerError, request: HttpRequest<unknown>): boolean {
    const token = tokenOf(request);
    return (
      // A late answer to the former session says nothing about this one.
      (!token || token === this.session.token) &&
      // The callers themselves handle a missing e-mail validation and what fails while signing in.
      Data !== 'EmailValidationRequired' &&
      // The key of an old approval link is refused, not the session.
      !request.url.endsWith('/LogInMobileApproval') &&
      !/\/login(\/|$)/.test(this.router.url)
    );
  }

  private logFailure(failure: unknown, { body, context }: HttpRequest<unknown>): void {
    this.loggingService.error(
      new LogInfo({
        logLevel: LogLevel.Error,
        functionalArea: LogArea.WebTraffic,
        groupingName: 'Error',
      }),
      () => this.globalErrorHandler.extractLogMessage(failure),
      () => this.globalErrorHandler.extractStack(failure),
      () => (typeof body === 'string' && !context.get(SECRET_BODY) ? redactText(body) : ''),
    );
  }
}

function waitForBusyServer(failure: unknown, attempt: number): Observable<unknown> {
  return failure instanceof HttpErrorResponse && failure.status === tooManyRequests
    ? timer(2 ** (attempt - 1) * 1000)
    : throwError(() => failure);
}
