import { HttpErrorResponse, HttpResponse } from '@angular/common/http';
import { Inject, Injectable } from '@angular/core';
import { Observable, Subject, delay, filter, interval, merge, share, skip } from 'rxjs';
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
import { networkStatus } from '@platform/core/utils/window';
import { OxSessionScope } from '../session-scope';
import { isUnanswered, mayHaveRun } from './lost-answer';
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

/** The requests that a call can make. */
export interface OxCallRequests<T> {
  /** Sends the call once and delivers its failure as it is. */
  send: () => Observable<T>;
  /** Asks its server for nothing in particular, only to hear whether it answers. */
  knock: () => Observable<unknown>;
}

/** A call in the care of the service, which sends it again until the server answers. */
interface PendingCall extends OxCallRequests<unknown> {
  call: OxRestCall;
  caller: Subscriber<unknown>;
  /** Whether the call has been through an outage, whose end may have been a false one. */
  hasWaited?: boolean;
  request?: Subscription;
}

/** Milliseconds between two signals to ask an unreachable server again. */
const signalInterval = 10_000;
/** Milliseconds from a server's first answer to the signal. */
const signalDelay = 1000;

/**
 * Carries the application over a loss of the server. One call at a time tries whether the server is
 * back, after growing waits; all others wait and go out in their order as soon as it is.
 */
@Injectable({ providedIn: 'root' })
export class OxConnectivityService extends OxServiceBase<OxConnectivityModel> {
  private state: 'online' | 'lost' | 'asking' = 'online';
  /** All calls that are sent or wait, with or without an outage. */
  private readonly calls = new Set<PendingCall>();
  /**
   * The calls to send once the server is back, in their order. Those that were out when it went stand
   * in the order in which they failed.
   */
  private waiting: PendingCall[] = [];
  /** The call that is out to try whether the server is back. */
  private probe?: PendingCall;
  /** The knock that does so while there are only calls that must not be lost on the way. */
  private knocking?: Subscription;
  private retryCount = 0;
  private startTime = 0;
  private timer?: ReturnType<typeof setTimeout>;
  private dialog?: OxDialogRef;
  private closePanel?: () => void;
  /** Whether the last request got no answer. */
  private isUnreachable = false;
  private readonly returned = new Subject<void>();

  /**
   * Tells all who could not get their data, at the same time, that it is worth asking again: the
   * server answers again, the network is back, or nobody has tried for a while.
   */
  readonly serverMayBeBack: Observable<unknown> = merge(
    // With a pause, or an answer in a row of lost ones would make everybody ask without end.
    this.returned.pipe(delay(signalDelay)),
    networkStatus().pipe(skip(1), filter(Boolean)),
    interval(signalInterval).pipe(filter(() => this.isUnreachable)),
  ).pipe(share());

  constructor(
    sharedService: OxSharedService,
    private readonly dialogService: OxDialogService,
    sessionScope: OxSessionScope,
    @Inject(OX_MESSAGE_PANEL_PORT) private readonly messagePanel: OxMessagePanelPort,
  ) {
    super(sharedService);
    // They would arrive with the former session's token.
    sessionScope.onClear(() => this.abandonCalls());
    sessionScope.afterUserChange(() => this.endCalls(this.calls));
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
   * turns out to be away.
   */
  sendWhenOnline<T>(call: OxRestCall, requests: OxCallRequests<T>): Observable<T> {
    return new Observable<T>((caller) => {
      const pending: PendingCall = { ...requests, call, caller: caller as Subscriber<unknown> };
      if (this.isConnectivityLost && !call.options?.retryOptions) {
        pending.hasWaited = true;
        this.waiting.push(pending);
        if (this.state === 'lost') {
          this.showReconnecting();
        }
      } else {
        this.attempt(pending);
      }
      return () => this.forget(pending);
    });
  }

  /**
   * Whether a failed call is to be sent again once the server is back. No answer at all means so only
   * during an outage.
   */
  shouldHandleConnectivityError(
    failure: unknown,
    { options = {} }: OxRestCall,
    isOutage = this.isConnectivityLost,
  ): boolean {
    if (!(failure instanceof HttpErrorResponse)) {
      return false;
    }
    const { status } = failure;
    const { offlineErrorCodes, ignoreErrorCodes, ignoreAllErrorCodes } = options.retryOptions ?? {};
    if (ignoreAllErrorCodes || ignoreErrorCodes?.includes(status)) {
      return false;
    }
    if (options.runOnce && mayHaveRun(failure)) {
      return false;
    }
    const isAway = this.isServerAway(failure) || Boolean(offlineErrorCodes?.includes(status));
    return status === 0 ? isUnanswered(failure) && (isAway || isOutage) : isAway;
  }

  /** Ends the outage, if there is one: the server has answered. */
  onSuccefullRestCall(): void {
    if (!this.isConnectivityLost) {
      return;
    }
    this.state = 'online';
    this.probe = undefined;
    this.knocking?.unsubscribe();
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
    this.calls.add(pending);
    pending.request = pending.send().subscribe({
      next: (value) => {
        if (pending.call.options?.observe !== 'events' || value instanceof HttpResponse) {
          this.onAnswer();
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
    const isOutage = this.isConnectivityLost || pending.hasWaited;
    if (this.shouldHandleConnectivityError(failure, pending.call, isOutage)) {
      pending.hasWaited = true;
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
    if (this.isAnswer(failure)) {
      this.onAnswer();
    } else {
      this.isUnreachable ||= isUnanswered(failure);
      if (isProbe && this.waiting.length) {
        this.waitOrAsk();
      }
    }
    pending.caller.error(failure);
  }

  /** Takes note that the server, or what stands before it, has answered. */
  private onAnswer(): void {
    const wasAway = this.isConnectivityLost || this.isUnreachable;
    this.isUnreachable = false;
    this.onSuccefullRestCall();
    if (wasAway) {
      this.returned.next();
    }
  }

  /** Lets go of a call that has ended or whose caller has gone. */
  private forget(pending: PendingCall): void {
    this.calls.delete(pending);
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
    this.showReconnecting();
  }

  /** Users may close the message; whatever they do next shows them again why it has to wait. */
  private showReconnecting(): void {
    if (!this.dialog || this.dialog.isClosed) {
      this.dialog = this.dialogService.progress({
        message: restStrings.msgReconnecting,
        survives: true,
      });
    }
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
    if (this.waiting.some(isRepeatable)) {
      this.sendProbe();
    } else {
      this.knock(this.waiting[0]);
    }
  }

  private sendProbe(): void {
    const index = this.waiting.findIndex(isRepeatable);
    const [probe] = this.waiting.splice(Math.max(index, 0), 1);
    this.probe = probe;
    this.attempt(probe);
  }

  /** Spares calls that must run only once: their answers could be lost on the way. */
  private knock({ knock }: PendingCall): void {
    this.knocking = knock().subscribe({
      next: () => this.onAnswer(),
      error: (failure: unknown) => (this.isAnswer(failure) ? this.onAnswer() : this.waitOrAsk()),
    });
  }

  private ask(): void {
    this.closeMessages();
    this.state = 'asking';
    this.closePanel = this.messagePanel.open({
      status: OxMessageStatus.Error,
      message: restStrings.msgLostConnection,
      width: 400,
      // Nobody else would let the waiting calls go on.
      survives: true,
      buttons: [
        { id: 'btnRetry', labelText: restStrings.retry, oxOnClick: () => this.startOver() },
        { id: 'btnExit', labelText: restStrings.exit, oxOnClick: () => this.onExit() },
      ],
    });
  }

  private startOver(): void {
    this.closeMessages();
    this.startSeries();
    // The user wants the call itself to be sent; a server may leave every knock without an answer.
    this.sendProbe();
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
    this.endCalls(abandoned);
  }

  /** Ends calls whose answers nobody wants any more. */
  private endCalls(calls: Iterable<PendingCall>): void {
    for (const { caller } of [...calls]) {
      caller.error(new OxOutageAbandonedError());
    }
  }

  private closeMessages(): void {
    this.dialog?.close();
    this.dialog = undefined;
    this.closePanel?.();
    this.closePanel = undefined;
  }

  /** Whether a failure comes from the server itself, and not from the way there. */
  private isAnswer(failure: unknown): boolean {
    return (
      failure instanceof HttpErrorResponse && !isUnanswered(failure) && !this.isServerAway(failure)
    );
  }

  private isServerAway({ status }: HttpErrorResponse): boolean {
    return this.model.offlineErrorCodes.includes(status);
  }
}

function isRepeatable({ call }: PendingCall): boolean {
  return !call.options?.runOnce;
}
