import { NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BehaviorSubject, fromEvent } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxSessionService } from '@platform/session/session-service';
import { AppConstants } from '@client/data/constants/app-constants';
import { LogArea } from '@client/data/enums/log-enums';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { LogInfo } from '@client/data/log/log-entry';
import { LoggingService } from '@client/data/log/logging-service';
import { ClientSession } from '@client/data/session/client-session';
import { HUB_LIBRARY } from './hub-library';
import type { HubConnection, HubLibrary, HubProxy } from './hub-library';

const restartDelay = 10_000;

/** A connection to one of the server's hubs. It begins anew when it breaks, and ends with the session. */
export abstract class HubClientBase {
  protected abstract readonly logGroupingName: string;
  protected abstract readonly proxyName: string;
  /** The id by which the server finds this page; nothing while there is no connection. */
  readonly connected = new BehaviorSubject<string | undefined>(undefined);
  /** Set while news are awaited that come when another tab is in front. */
  isNeededOutOfSight = false;
  protected readonly globalErrorHandler = inject(GlobalErrorHandler);
  protected readonly logging = inject(LoggingService);
  private connection?: HubConnection;
  private hub?: HubProxy;
  private isWanted = false;
  /** Whether the connection has ended only until the tab is looked at. */
  private isAsleep = false;
  private restartTimer?: number;
  private readonly loadLibrary = inject(HUB_LIBRARY);
  private readonly oxSession = inject(OxSessionService);
  private readonly scope = inject(OxSessionScope);
  private readonly session = inject(ClientSession);
  private readonly zone = inject(NgZone);

  constructor() {
    this.scope.onClear(() => this.dispose());
    fromEvent(document, 'visibilitychange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.followSight());
  }

  get connectionId(): string | undefined {
    return this.connected.value;
  }

  /** Connects, unless that has begun already or nobody is signed in. */
  start(): void {
    if (this.isWanted || !this.session.token) {
      return;
    }
    this.isWanted = true;
    // The connection's own calls and timers change nothing on the page.
    this.zone.runOutsideAngular(() => {
      if (this.connection) {
        this.startConnection();
      } else {
        this.loadLibrary().then(
          this.scope.bind((library) => this.createConnection(library)),
          this.scope.bind((error) => {
            this.isWanted = false;
            this.logError(error);
          }),
        );
      }
    });
  }

  /** Ends the connection until it is started again. */
  stop(): void {
    this.isWanted = this.isAsleep = false;
    clearTimeout(this.restartTimer);
    // The server may have ended the session already, and would refuse to be told.
    this.connection?.stop(true, false);
  }

  /** Ends the connection, and forgets what it has brought. */
  dispose(): void {
    this.stop();
    this.connection = this.hub = undefined;
  }

  /** Registers for what the server sends, before the connection starts. */
  protected abstract registerOnServerEvents(): void;

  /** Tells a new connection where this page belongs. */
  protected abstract onConnected(): void;

  /** Answers an event of the server. Users aren't told of a failure, since they asked for nothing. */
  protected on<Values extends unknown[]>(
    event: string,
    handler: (...values: Values) => void,
  ): void {
    const handle = (values: unknown[]) => {
      try {
        handler(...(values as Values));
      } catch (error) {
        this.logError(error);
      }
    };
    this.hub!.on(event, (...values) => this.zone.run(() => handle(values)));
  }

  /** Calls a method of the server. Users aren't told of a failure either. */
  protected invoke(method: string, ...values: unknown[]): void {
    try {
      this.hub!.invoke(method, ...values).fail((error) => this.logError(error));
    } catch (error) {
      this.logError(error);
    }
  }

  protected log(message: string, data?: unknown): void {
    this.logging.info(
      this.createLogInfo(),
      () => message,
      undefined,
      () => JSON.stringify(data),
    );
  }

  protected logError(error: unknown): void {
    const { globalErrorHandler } = this;
    const message = globalErrorHandler.extractLogMessage(error);
    this.logging.error(
      this.createLogInfo(),
      () => message,
      () => globalErrorHandler.extractStack(error),
      () => JSON.stringify(globalErrorHandler.extractData(error)),
    );
  }

  private createLogInfo(): LogInfo {
    return new LogInfo({ functionalArea: LogArea.SignalR, groupingName: this.logGroupingName });
  }

  private createConnection(library: HubLibrary): void {
    const address = `${this.oxSession.serverUrl}/signalr`;
    const connection = library.hubConnection(address, { useDefaultPath: false });
    // The library's own log would show addresses with the token.
    connection.log = (message) => this.log(message);
    connection.reconnecting(() => this.log('SignalRReconnecting'));
    connection.reconnected(() => {
      this.log('SignalRReconnected');
      this.onConnected();
    });
    // Also reported when a start fails.
    connection.disconnected(() => {
      this.connected.next(undefined);
      this.log('SignalRDisconnected');
      clearTimeout(this.restartTimer);
      if (this.isWanted && this.connection === connection) {
        this.restartTimer = window.setTimeout(() => this.startConnection(), restartDelay);
      }
    });
    this.connection = connection;
    this.hub = connection.createHubProxy(this.proxyName);
    this.registerOnServerEvents();
    this.startConnection();
  }

  /**
   * Without WebSockets, a connection takes up one of the few that a browser allows to a server, for all
   * tabs together: only those in sight may have it.
   */
  private followSight(): void {
    if (!document.hidden) {
      if (this.isAsleep) {
        this.start();
      }
    } else if (
      this.connectionId &&
      this.connection?.transport?.name !== 'webSockets' &&
      !this.isNeededOutOfSight
    ) {
      this.stop();
      this.isAsleep = true;
    }
  }

  private startConnection(): void {
    const connection = this.connection!;
    connection.qs = { [AppConstants.TOKENHEADER]: this.session.token ?? '' };
    connection.start().done(() => {
      const transport = connection.transport?.name ?? 'Connection does not contain a transport';
      this.log(`${this.logGroupingName}: ${transport}`);
      this.onConnected();
      this.zone.run(() => this.connected.next(connection.id));
      this.followSight();
    });
  }
}
