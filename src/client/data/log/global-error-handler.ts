import { Injectable, Injector, NgZone, inject } from '@angular/core';
import type { ErrorHandler } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { escapeHtml } from '@platform/core/escape-html';
import { OxNewVersion, OxOutdatedPageError } from '@platform/core/new-version';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxOutageAbandonedError } from '@platform/session/rest/connectivity-service';
import { ToastDefaults } from '@platform/shell/toasts/toast-defaults';
import { LogArea, LogLevel } from '@client/data/enums/log-enums';
import { ExceptionTypes } from '@client/data/enums/request-enums';
import {
  failureLogText,
  failureText,
  failureTitle,
  serverErrorOf,
} from '@client/data/log/failure-text';
import type { Failure } from '@client/data/log/failure-text';
import { LogInfo } from '@client/data/log/log-entry';
import { LoggingService } from '@client/data/log/logging-service';
import { OVERRIDABLE_EXCEPTION_PORT } from '@client/data/ports/overridable-exception-port';
import { OverridableException } from '@client/data/server/overridable-exception';
import { appStrings } from '@client/strings/app-strings';

/** For how long a fault that comes again counts as the same one, in milliseconds. */
const repetitionTime = 1000;

/** Receives every failure that no caller handled, and makes texts of failures for all. */
@Injectable({ providedIn: 'root' })
export class GlobalErrorHandler implements ErrorHandler {
  // Services that report to this one are taken from here when they are needed.
  private readonly injector = inject(Injector);
  private readonly zone = inject(NgZone);
  private readonly toastConfig = new ToastDefaults({
    preventDuplicates: true,
    resetTimeoutOnDuplicate: true,
  });
  /** For what the user must check before doing it again: long enough to be read. */
  private readonly warningConfig = new ToastDefaults({ ...this.toastConfig, timeOut: 10_000 });

  /** The text of the last fault from outside the zone, and when it came. */
  private last = { text: '', time: 0 };

  private get loggingService(): LoggingService {
    return this.injector.get(LoggingService);
  }

  /** The framework's entry; never throws. */
  handleError(thrown: unknown): void {
    const failure = (thrown as Failure | undefined | null)?.rejection ?? thrown;
    if (
      failure instanceof OxOutageAbandonedError ||
      failure instanceof OxOutdatedPageError ||
      isPostponedResize(failure) ||
      this.isRepeated(failure)
    ) {
      return;
    }
    // The framework reports from outside its zone, where nothing that is shown would be drawn.
    this.zone.run(() => {
      try {
        const error = (failure as Failure | undefined | null)?.error;
        if (error instanceof OverridableException) {
          this.handleOverridableException(error);
        } else if (error?.Type !== ExceptionTypes.LoginRequiredException) {
          const newVersion = this.injector.get(OxNewVersion);
          newVersion.report(failure, () => this.handleGenericError(failure));
        }
      } catch (ownFailure) {
        this.log('Global Error', ownFailure);
      }
    });
  }

  /**
   * Whether the framework has just reported the same. What can't be drawn fails with every drawing, and a
   * report makes another one: without an end, the page would hang.
   */
  private isRepeated(failure: unknown): boolean {
    if (!(failure instanceof Error) || NgZone.isInAngularZone()) {
      return false;
    }
    const { text, time } = this.last;
    const isSame = failure.message === text && Date.now() - time < repetitionTime;
    if (!isSame) {
      this.last = { text: failure.message, time: Date.now() };
    }
    return isSame;
  }

  /** Offers to send the refused request again. */
  handleOverridableException(exception: OverridableException): void {
    this.log('Overridable Exception', exception);
    this.injector.get(OVERRIDABLE_EXCEPTION_PORT).open(exception);
  }

  /** Logs the failure and shows it as a toast, with a way to the log when there is one. */
  handleGenericError(failure: unknown): void {
    const logInfo = this.log('Global Error', failure);
    const text = escapeHtml(failureText(failure)).replace(/\r?\n/g, '<br>');
    const link = `<p><a href="#diagnostics"><b><u>${escapeHtml(appStrings.log)}</u></b></a><br></p>`;
    this.injector.get(OX_TOAST_PORT, null)?.show({
      message: this.loggingService.shouldLog(logInfo) ? `${link}<p>${text}</p>` : text,
      title: this.extractType(failure),
      toastType: OxToastType.Error,
      toastConfig: (failure as Failure | undefined)?.mayHaveRun
        ? this.warningConfig
        : this.toastConfig,
    });
  }

  /** The text that tells the user of the failure; the log file receives the failure's own. */
  extractMessage(failure: unknown): string {
    this.extractLogMessage(failure);
    return failureText(failure);
  }

  /** The failure's own text, for the log; the log file receives it too. */
  extractLogMessage(failure: unknown): string {
    const text = failureLogText(failure);
    if (typeof failure !== 'string') {
      this.loggingService.LogToFile(text);
    }
    return text;
  }

  /** The title under which the failure is shown. */
  extractType(failure: unknown): string {
    return failureTitle(failure);
  }

  extractStack(failure: unknown): string | undefined {
    const known = (failure ?? {}) as Failure;
    return serverErrorOf(known)?.Stack || known.Stack || known.stack || undefined;
  }

  /** What the server sent along with its error. */
  extractData(failure: unknown): unknown {
    const known = (failure ?? {}) as Failure;
    return serverErrorOf(known)?.Data ?? known.Data ?? null;
  }

  /** The calls that led here, the caller's first. */
  getStackTrace(): string {
    return (new Error().stack ?? '').split('\n').slice(2).join('\n');
  }

  private log(groupingName: string, failure: unknown): LogInfo {
    const info = new LogInfo({
      logLevel: LogLevel.Error,
      functionalArea: LogArea.None,
      groupingName,
    });
    const message = this.extractLogMessage(failure);
    this.loggingService.error(
      info,
      () => message,
      () => this.extractStack(failure),
    );
    return info;
  }
}

/** Browsers report it as an error when they tell observers of a size only with the next frame. */
function isPostponedResize(failure: unknown): boolean {
  return !!(failure as Failure | undefined | null)?.message?.includes('ResizeObserver loop');
}
