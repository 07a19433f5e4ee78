import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { OxEventService } from '@platform/core/event-service';
import type { OxEvent } from '@platform/core/event-service';
import { redact } from '@platform/core/log/redactor';
import { LogArea, LogLevel } from '@client/data/enums/log-enums';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { LogInfo } from '@client/data/log/log-entry';
import { LoggingService } from '@client/data/log/logging-service';
import { toExactJson } from '@client/data/server/json';

/** The client's way to the event bus: every subscription and broadcast is logged. */
@Injectable({ providedIn: 'root' })
export class VyrEventService {
  private readonly loggingService = inject(LoggingService);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly oxEventService = inject(OxEventService);

  /** The payloads of later events of this name. */
  on<T = unknown>(name: string): Observable<T> {
    this.logEvent('bound', name);
    return this.oxEventService.on<T>(name);
  }

  /** Later events of any of these names, with their names. */
  onEvents<T = unknown>(names: readonly string[]): Observable<OxEvent<T>> {
    names.forEach((name) => this.logEvent('bound', name));
    return this.oxEventService.onEvents<T>(names);
  }

  /** Runs the handlers of all current listeners before it returns. */
  broadcast(name: string, payload?: unknown): void {
    this.logEvent('broadcast', name, payload);
    this.oxEventService.broadcast(name, payload);
  }

  private logEvent(action: 'bound' | 'broadcast', name: string, payload?: unknown): void {
    this.loggingService.info(
      new LogInfo({
        logLevel: LogLevel.Info,
        functionalArea: LogArea.Events,
        groupingName: name,
      }),
      () => `Event '${name}' ${action}`,
      () => this.globalErrorHandler.getStackTrace(),
      () => (payload === undefined ? '' : toExactJson(redact(payload))),
    );
  }
}
