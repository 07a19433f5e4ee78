import { HttpErrorResponse } from '@angular/common/http';
import type { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, map, retry, throwError, timer } from 'rxjs';
import type { Observable } from 'rxjs';
import { redactText } from '@platform/core/log/redactor';
import { StartConstants } from '@client/data/constants/start-constants';
import { LogArea, LogLevel } from '@client/data/enums/log-enums';
import { ExceptionTypes } from '@client/data/enums/request-enums';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { LogInfo } from '@client/data/log/log-entry';
import { LoggingService } from '@client/data/log/logging-service';
import { OverridableException } from '@client/data/server/overridable-exception';
import { SECRET_BODY } from '@client/data/server/secret-body';
import { serverErrorOf, toFailure } from '@client/data/server/server-error';
import type { ServerError } from '@client/data/server/server-error';
import { ClientSession } from '@client/data/session/client-session';
import { openSignIn } from '@client/data/session/sign-in-navigation';

const tooManyRequests = 429;
const retryCount = 3;

/** Turns a server's error record into a failure of the call and waits while the server is busy. */
@Injectable({ providedIn: 'root' })
export class ErrorInterceptor {
  private readonly router = inject(Router);
  private readonly session = inject(ClientSession);
  private readonly loggingService = inject(LoggingService);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);

  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    return next(request).pipe(
      map((event) => this.checkAnswer(event, request, next)),
      retry({ count: retryCount, delay: waitForBusyServer }),
      catchError((failure: unknown) => {
        this.logFailure(failure, request);
        return throwError(() => failure);
      }),
    );
  }

  private checkAnswer(
    event: HttpEvent<unknown>,
    request: HttpRequest<unknown>,
    next: HttpHandlerFn,
  ): HttpEvent<unknown> {
    const error = serverErrorOf(event);
    if (!error) {
      return event;
    }
    if (error.Type === ExceptionTypes.OverridableException) {
      throw toFailure(event, new OverridableException(error, request, next));
    }
    if (error.Type === ExceptionTypes.LoginRequiredException && this.endsSession(error, request)) {
      openSignIn(this.router, error.Data);
    }
    throw toFailure(event, error);
  }

  private endsSession({ Data }: ServerError, { headers }: HttpRequest<unknown>): boolean {
    const token = headers.get(StartConstants.TOKENHEADER);
    return (
      // A late answer to the former session says nothing about this one.
      (!token || token === this.session.token) &&
      // The callers themselves handle a missing e-mail validation and what fails while signing in.
      Data !== 'EmailValidationRequired' &&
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
      () => this.globalErrorHandler.extractMessage(failure),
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
