import { Injectable, Injector, NgZone, inject } from '@angular/core';
import type { ErrorHandler } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { escapeHtml } from '@platform/core/escape-html';
import { redactText } from '@platform/core/log/redactor';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxOutageAbandonedError } from '@platform/session/rest/connectivity-service';
import { ToastDefaults } from '@platform/shell/toasts/toast-defaults';
import { LogArea, LogLevel } from '@client/data/enums/log-enums';
import { ExceptionTypes } from '@client/data/enums/request-enums';
import { LogInfo } from '@client/data/log/log-entry';
import { LoggingService } from '@client/data/log/logging-service';
import { OVERRIDABLE_EXCEPTION_PORT } from '@client/data/ports/overridable-exception-port';
import { OverridableException } from '@client/data/server/overridable-exception';
import type { ServerError } from '@client/data/server/server-error';
import { appStrings } from '@client/strings/app-strings';

/** The fields by which failures of all kinds are understood. */
interface Failure extends ServerError {
  /** The server's record, or what the client made of it. */
  error?: ServerError;
  name?: string;
  message?: string;
  stack?: string;
  status?: number;
  url?: string | null;
  /** What an awaited call failed with. */
  rejection?: unknown;
}

const notFound = 404;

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

  private get loggingService(): LoggingService {
    return this.injector.get(LoggingService);
  }

  /** The framework's entry; never throws. */
  handleError(thrown: unknown): void {
    const failure = (thrown as Failure | undefined | null)?.rejection ?? thrown;
    if (failure instanceof OxOutageAbandonedError || isPostponedResize(failure)) {
      return;
    }
    // The framework reports from outside its zone, where nothing that is shown would be drawn.
    this.zone.run(() => {
      try {
        const error = (failure as Failure | undefined | null)?.error;
        if (error instanceof OverridableException) {
          this.handleOverridableException(error);
        } else if (error?.Type !== ExceptionTypes.LoginRequiredException) {
          this.handleGenericError(failure);
        }
      } catch (ownFailure) {
        this.log('Global Error', this.extractMessage(ownFailure), ownFailure);
      }
    });
  }

  /** Offers to send the refused request again. */
  handleOverridableException(exception: OverridableException): void {
    this.log('Overridable Exception', this.extractMessage(exception), exception);
    this.injector.get(OVERRIDABLE_EXCEPTION_PORT).open(exception);
  }

  /** Logs the failure and shows it as a toast, with a way to the log when there is one. */
  handleGenericError(failure: unknown): void {
    const message = this.extractMessage(failure);
    const logInfo = this.log('Global Error', message, failure);
    const text = escapeHtml(message).replace(/\r?\n/g, '<br>');
    const link = `<p><a href="#diagnostics"><b><u>${escapeHtml(appStrings.log)}</u></b></a><br></p>`;
    this.injector.get(OX_TOAST_PORT, null)?.show({
      message: this.loggingService.shouldLog(logInfo) ? `${link}<p>${text}</p>` : text,
      title: this.extractType(failure),
      toastType: OxToastType.Error,
      toastConfig: this.toastConfig,
    });
  }

  /** The text that tells the user of the failure; the log file receives it too. */
  extractMessage(failure: unknown): string {
    if (typeof failure === 'string' && failure) {
      return redactText(failure);
    }
    const message = messageOf((failure ?? {}) as Failure);
    this.loggingService.LogToFile(message);
    return message;
  }

  /** The title under which the failure is shown. */
  extractType(failure: unknown): string {
    const { error, Type, name } = (failure ?? {}) as Failure;
    return error?.Type || Type || name || appStrings.error;
  }

  extractStack(failure: unknown): string | undefined {
    const { error, Stack, stack } = (failure ?? {}) as Failure;
    return error?.Stack || Stack || stack || undefined;
  }

  /** What the server sent along with its error. */
  extractData(failure: unknown): unknown {
    const { error, Data } = (failure ?? {}) as Failure;
    return error?.Data ?? Data ?? null;
  }

  /** The calls that led here, the caller's first. */
  getStackTrace(): string {
    return (new Error().stack ?? '').split('\n').slice(2).join('\n');
  }

  private log(groupingName: string, message: string, failure: unknown): LogInfo {
    const info = new LogInfo({
      logLevel: LogLevel.Error,
      functionalArea: LogArea.None,
      groupingName,
    });
    this.loggingService.error(
      info,
      () => message,
      () => this.extractStack(failure),
    );
    return info;
  }
}

function messageOf(failure: Failure): string {
  if (failure.error?.Message) {
    return redactText(failure.error.Message);
  }
  if (failure.status === notFound) {
    return `${appStrings.invalidURLAccess} (${redactText(failure.url ?? '')})`;
  }
  // Without an answer the status is 0; so it is in a failure made of the server's record.
  if (failure instanceof OxOutageAbandonedError || (failure.status === 0 && !failure.error?.Type)) {
    return appStrings.errorConnectingToServer;
  }
  return failure.message
    ? redactText(failure.message)
    : `${appStrings.errorHasOccurred}\r\n${appStrings.contactTechSupport}`;
}

/** Browsers report it as an error when they tell observers of a size only with the next frame. */
function isPostponedResize(failure: unknown): boolean {
  return !!(failure as Failure | undefined | null)?.message?.includes('ResizeObserver loop');
}
