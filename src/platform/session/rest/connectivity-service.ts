import { HttpErrorResponse, HttpResponse } from '@angular/common/http';
import { Inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import type { Subscriber, Subscription } from 'rxjs';
import type { OxDialogRef } from '@platform/core/dialogs/dialog-ref';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxEvents } from '@platform/core/events';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OX_MESSAGE_PANEL_PORT } from '@platform/core/ports/message-panel-port';
import type { OxMessagePanelPort } from '@platform/core/ports/message-panel-port';
import { restStrings } from '@platform/core/strings/rest-strings';
import { OxSessionScope } from '../session-scope';
import type { OxRestCall } from './rest-call';

interface OxConnectivityModel extends OxModel {
  /** Statuses that mean that the server is away. */
  offlineErrorCodes: number[];
  /** Milliseconds of an outage after which the user is asked. */
  offlineTimeoutMs: number;
}

/** The failure of a call that waited for the server until the user gave up; nothing to report. */
export class OxOutageAbandonedError extends Error {
  override readonly name = 'OxOutageAbandonedError';
}

/** A call in the care of the service, which sends it again until the server answers. */
interface PendingCall {
  call: OxRestCall;
  send: () => Observable<unknown>;
  caller: Subscriber<unknown>;
  request?: Subscription;
}

/** Statuses after which the server may have done the work all the same. */
const ambiguousErrorCodes = [502, 504];

/**
 * Carries the application over a loss of the server. One call at a time tries whether the server is
 * back, after growing waits; all others wait and go out in their order as soon as it is.
 */
@Injectable({ providedIn: 'root' })
export class OxConnectivityService extends OxServiceBase<OxConnectivityModel> {
  private state: 'online' | 'lost' | 'asking' = 'online';
  /** The calls to send once the server is back, in the order in which they were made. */
  private waiting: PendingCall[] = [];
  /** The call that is out to try whether the server is back. */
  private probe?: PendingCall;
  private retryCount = 0;
  private startTime = 0;
  private timer?: ReturnType<typeof setTimeout>;
  private dialog?: OxDialogRef;
  private closePanel?: () => void;

  constructor(
    sharedService: OxSharedService,
    private readonly dialogService: OxDialogService,
    sessionScope: OxSessionScope,
    @Inject(OX_MESSAGE_PANEL_PORT) private readonly messagePanel: OxMessagePanelPort,
  ) {
    super(sharedService);
    // They would arrive with the former session's token.
    sessionScope.onClear(() => this.abandonCalls());
  }

  /** Whether the server is away; calls wait until it is back. */
  get isConnectivityLost(): boolean {
    return this.state !== 'online';
  }

  override getDefaultModel(): OxConnectivityModel {
    return {
      objectName: 'OxConnectivityService',
      configKey: 'ox.rest',
      offlineErrorCodes: [502, 503, 504],
      offlineTimeoutMs: 15000,
    };
  }

  /**
   * Sends the call, or lets it wait while the server is away, and sends it again when the server
   * turns out to be away. `send` makes one request and delivers its failure as it is.
   */
  sendWhenOnline<T>(call: OxRestCall, send: () => Observable<T>): Observable<T> {
    return new Observable<T>((caller) => {
      const pending: PendingCall = { call, send, caller: caller as Subscriber<unknown> };
      if (this.isConnectivityLost && !call.options?.retryOptions) {
        this.waiting.push(pending);
      } else {
        this.attempt(pending);
      }
      return () => this.forget(pending);
    });
  }

  /** Whether a failed call is to be sent again once the server is back. */
  shouldHandleConnectivityError(failure: unknown, { options = {} }: OxRestCall): boolean {
    if (!(failure instanceof HttpErrorResponse)) {
      return false;
    }
    const { status } = failure;
    const { offlineErrorCodes, ignoreErrorCodes, ignoreAllErrorCodes } = options.retryOptions ?? {};
    if (ignoreAllErrorCodes || ignoreErrorCodes?.includes(status)) {
      return false;
    }
    if (options.runOnce && ambiguousErrorCodes.includes(status)) {
      return false;
    }
    return this.isServerAway(failure) || Boolean(offlineErrorCodes?.includes(status));
  }

  /** Ends the outage, if there is one: the server has answered. */
  onSuccefullRestCall(): void {
    if (!this.isConnectivityLost) {
      return;
    }
    this.state = 'online';
    this.probe = undefined;
    clearTimeout(this.timer);
    this.closeMessages();
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxConnectivityLost, false);
    this.releaseNextCall();
  }

  /** Gives up: the waiting calls end, and the session is logged out. */
  onExit(): void {
    this.abandonCalls();
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxSessionTriggerLogout);
  }

  private attempt(pending: PendingCall): void {
    pending.request = pending.send().subscribe({
      next: (value) => {
        if (pending.call.options?.observe !== 'events' || value instanceof HttpResponse) {
          this.onSuccefullRestCall();
        }
        pending.caller.next(value);
      },
      error: (failure: unknown) => this.onFailure(pending, failure),
      complete: () => pending.caller.complete(),
    });
  }

  private onFailure(pending: PendingCall, failure: unknown): void {
    const isProbe = pending === this.probe;
    if (isProbe) {
      this.probe = undefined;
    }
    if (this.shouldHandleConnectivityError(failure, pending.call)) {
      this.waiting.splice(isProbe ? 0 : this.waiting.length, 0, pending);
      if (!this.isConnectivityLost) {
        this.startSeries();
        this.waitOrAsk();
        this.sharedService.oxEventSvc.broadcast(OxEvents.OxConnectivityLost, true);
      } else if (isProbe) {
        this.waitOrAsk();
      }
      return;
    }
    // Any other failure shows that the server, or what stands before it, is there again.
    if (!this.isServerAway(failure)) {
      this.onSuccefullRestCall();
    } else if (isProbe && this.waiting.length) {
      this.waitOrAsk();
    }
    pending.caller.error(failure);
  }

  /** Lets go of a call that has ended or whose caller has gone. */
  private forget(pending: PendingCall): void {
    pending.request?.unsubscribe();
    this.waiting = this.waiting.filter((other) => other !== pending);
    const wasProbe = pending === this.probe;
    if (wasProbe) {
      this.probe = undefined;
    }
    if (!this.isConnectivityLost || this.probe) {
      return;
    }
    if (!this.waiting.length) {
      // Nobody is left to find out that the server is back.
      this.onSuccefullRestCall();
    } else if (wasProbe) {
      this.retry();
    }
  }

  private startSeries(): void {
    this.state = 'lost';
    this.startTime = Date.now();
    this.retryCount = 0;
    this.dialog = this.dialogService.progress({ message: restStrings.msgReconnecting });
  }

  private waitOrAsk(): void {
    if (Date.now() - this.startTime >= (this.model.offlineTimeoutMs || 15000)) {
      this.ask();
      return;
    }
    this.retryCount++;
    const seconds = this.retryCount === 1 ? 1 : 2 ** this.retryCount;
    this.timer = setTimeout(() => this.retry(), seconds * 1000);
  }

  private retry(): void {
    // A call that may run only once is spared: its answer could be lost again.
    const index = this.waiting.findIndex(({ call }) => !call.options?.runOnce);
    const [probe] = this.waiting.splice(Math.max(index, 0), 1);
    this.probe = probe;
    this.attempt(probe);
  }

  private ask(): void {
    this.closeMessages();
    this.state = 'asking';
    this.closePanel = this.messagePanel.open({
      status: OxMessageStatus.Error,
      message: restStrings.msgLostConnection,
      width: 400,
      buttons: [
        { id: 'btnRetry', labelText: restStrings.retry, oxOnClick: () => this.startOver() },
        { id: 'btnExit', labelText: restStrings.exit, oxOnClick: () => this.onExit() },
      ],
    });
  }

  private startOver(): void {
    this.closeMessages();
    this.startSeries();
    this.retry();
  }

  /** Sends the waiting calls one after another, none waiting for the answer of the one before. */
  private releaseNextCall(): void {
    setTimeout(() => {
      if (!this.isConnectivityLost && this.waiting.length) {
        this.attempt(this.waiting.shift()!);
        this.releaseNextCall();
      }
    });
  }

  private abandonCalls(): void {
    const abandoned = this.probe ? [this.probe, ...this.waiting] : this.waiting;
    this.waiting = [];
    this.onSuccefullRestCall();
    for (const { caller } of abandoned) {
      caller.error(new OxOutageAbandonedError());
    }
  }

  private closeMessages(): void {
    this.dialog?.close();
    this.dialog = undefined;
    this.closePanel?.();
    this.closePanel = undefined;
  }

  private isServerAway(failure: unknown): boolean {
    return (
      failure instanceof HttpErrorResponse && this.model.offlineErrorCodes.includes(failure.status)
    );
  }
}
