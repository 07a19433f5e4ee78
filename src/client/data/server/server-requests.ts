import { DestroyRef, ErrorHandler, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, Subject, catchError, defer, map, takeLast, takeUntil, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxNewVersion } from '@platform/core/new-version';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { requireAnswer } from './answers';

/** What questions and changes have in common. Make them as fields: they use `inject`. */
abstract class ServerRequest {
  /** Whether an answer is awaited; templates turn buttons off by it. */
  isBusy = false;
  protected readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly newVersion = inject(OxNewVersion);

  /** Failures go to the global error handler, unless the screen shows their text itself. */
  constructor(private readonly showFailure?: (message: string) => void) {}

  /** Delivers the answer once the request has ended: who receives it may send the next at once. */
  protected send<T>(
    request: Observable<T>,
    report = (failure: unknown) => this.report(failure),
  ): Observable<T> {
    const end = () => (this.isBusy = false);
    return request.pipe(
      catchError((failure: unknown) => this.newVersion.explain(failure)),
      tap({
        subscribe: () => (this.isBusy = true),
        complete: end,
        error: end,
        unsubscribe: end,
      }),
      takeLast(1),
      catchError((failure: unknown) => {
        report(failure);
        return EMPTY;
      }),
    );
  }

  private report(failure: unknown): void {
    if (this.showFailure) {
      this.showFailure(this.globalErrorHandler.extractMessage(failure));
    } else {
      this.errorHandler.handleError(failure);
    }
  }
}

/**
 * Something that a screen or service asks the server. A newer question drops the older one, and
 * leaving the screen drops both. A failure delivers nothing, so that what was shown stays.
 *
 *     private readonly search = new ServerQuestion();
 *     this.search.ask(this.searchService.find(criteria)).subscribe((rows) => (this.rows = rows));
 */
export class ServerQuestion extends ServerRequest {
  private readonly destroyRef = inject(DestroyRef);
  private readonly newerQuestion = new Subject<void>();
  /** Why there is nothing to show, in words for the user; it stays while the same is asked again. */
  failure = '';

  ask<T>(question: Observable<T>): Observable<T> {
    return this.askOnce(() => this.send(question));
  }

  /**
   * Asks for what there is nothing to show without. No toast tells of a failure, or of a refusal: it
   * stays in `failure`, for `NotLoaded` to show in the place of what was asked for.
   */
  load<T>(question: Observable<T>): Observable<T> {
    return this.askOnce(() =>
      this.send(question.pipe(map(requireAnswer)), (failure) => {
        this.failure = this.globalErrorHandler.extractMessage(failure);
      }),
    );
  }

  private askOnce<T>(send: () => Observable<T>): Observable<T> {
    return defer(() => {
      this.newerQuestion.next();
      return send().pipe(
        takeUntil(this.newerQuestion),
        takeUntilDestroyed(this.destroyRef),
        tap(() => (this.failure = '')),
      );
    });
  }
}

/**
 * Something that the server is to change. A second press is ignored until the change has ended.
 * Leaving the screen doesn't stop it: the server may have made it already, and lists and toasts must
 * tell. A failure delivers nothing.
 *
 *     protected readonly saving = new ServerChange();
 *     this.saving.run(this.folderService.rename(folder)).subscribe(() => this.close());
 */
export class ServerChange extends ServerRequest {
  run<T>(change: Observable<T>): Observable<T> {
    return defer(() => (this.isBusy ? EMPTY : this.send(change)));
  }
}
