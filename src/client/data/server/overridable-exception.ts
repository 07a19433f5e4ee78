import type { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { Subject, catchError, defer, map, throwError } from 'rxjs';
import type { MonoTypeOperatorFunction, Observable } from 'rxjs';
import { StartConstants } from '@client/data/constants/start-constants';
import { SubmissionOptions } from '@client/data/enums/request-enums';
import { withoutSecrets } from '@client/data/server/call-secrets';
import { failOnError } from '@client/data/server/server-error';
import type { ServerError } from '@client/data/server/server-error';

/** A refusal of the server that the user may override by sending the request again. */
export class OverridableException extends Error {
  // Private, so that logs and copies of a failure don't take the request and its token along, nor who waits.
  readonly #request: HttpRequest<unknown>;
  readonly #httpHandler: HttpHandlerFn;
  readonly #answer = new Subject<unknown>();
  /** Lets who first sent the request look, before it is sent again, whether it still makes sense. */
  guard = <T>(sending: Observable<T>): Observable<T> => sending;

  constructor(
    readonly exceptionsML: ServerError,
    request: HttpRequest<unknown>,
    httpHandler: HttpHandlerFn,
    private readonly show: (exception: OverridableException) => void,
  ) {
    super(exceptionsML.Message);
    this.name = 'OverridableException';
    this.#request = request;
    this.#httpHandler = httpHandler;
  }

  /** Asks the user whether to insist. */
  offer(): void {
    this.show(this);
  }

  /** The request as first sent. */
  get request(): HttpRequest<unknown> {
    return this.#request;
  }

  /** Brings the answer to who first sent the request; ends without one when the user doesn't insist. */
  get answer(): Subject<unknown> {
    return this.#answer;
  }

  /** Sends the request again, past the handling of errors; a repeated refusal is a failure. */
  overrideException(): Observable<HttpEvent<unknown>> {
    return this.guard(defer(() => this.#httpHandler(this.updateHeaders()))).pipe(
      map(failOnError),
      catchError((failure) => throwError(() => withoutSecrets(failure, this.#request))),
    );
  }

  /** The request with the mark that overrides the server's objections. */
  updateHeaders(): HttpRequest<unknown> {
    const { headers } = this.#request;
    return this.#request.clone({
      headers: headers.set(StartConstants.OPTIONSHEADER, SubmissionOptions.OverrideErrors),
    });
  }
}

/**
 * Shows an objection to the user, and goes on with the answer once they have overridden it. If they don't
 * insist, the stream ends without one.
 */
export function awaitOverride<T>(): MonoTypeOperatorFunction<T> {
  return catchError((failure: { error?: unknown }) => {
    if (failure.error instanceof OverridableException) {
      failure.error.offer();
      return failure.error.answer as Observable<T>;
    }
    throw failure;
  });
}
