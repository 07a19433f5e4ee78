import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { newGuid } from '@platform/core/utils/guid';
import { AppConstants } from '@client/data/constants/app-constants';
import { CompanyInstanceService } from '@client/data/lookups/company-instance-service';
import type { SignatureToken } from '@client/data/proxies/e-sign-service';
import { SignalrService } from '@client/data/proxies/signalr-service';
import { BrowserConnectPackage, InvokeMethodPackage } from '@client/data/records/hub-records';
import { HubClientBase } from './hub-client-base';

/** What the server tells of the sign-in at the e-signature service. */
export interface SignInNotice {
  UserInfo?: {
    accounts?: { is_default?: boolean; base_uri?: string; account_id?: string }[];
  };
  /** Whether somebody else signed in, for whom the user works. */
  IsDesignatedUser?: boolean;
  Token?: SignatureToken;
}

/** Events that nothing here answers, with the names of their values where there are several. */
const unansweredEvents: Record<string, string[]> = {
  onSendFileAcquired: [],
  onSendFilesAcquired: [],
  onSendMethodInvocationResult: [],
  onSendProgressMessage: ['actionResult', 'apiEvent'],
  onMobileFileBrowseDataChange: [],
  onRenderStarted: ['pageIds', 'ticks'],
  onRenderComplete: ['pageIds', 'ticks'],
  onSendDQNotification: [],
  onSendProgress: ['methodName', 'percentDone'],
  onSendResult: [],
  onNavigateToUrl: [],
  onInvokeMethod: [],
};

/** The news of the company that the user works in, as they happen. */
@Injectable({ providedIn: 'root' })
export class CompanyInstanceHubService extends HubClientBase {
  protected readonly logGroupingName = 'Company Instance Hub';
  protected readonly proxyName = 'companyInstanceHub';
  // Each hands the latest value to whoever begins to listen.
  readonly browserSystrayConnected = new BehaviorSubject(new BrowserConnectPackage());
  readonly systrayConnected = new BehaviorSubject<unknown>(undefined);
  readonly systrayDisconnected = new BehaviorSubject<unknown>(undefined);
  readonly sendDocuSign = new BehaviorSubject<SignInNotice | undefined>(undefined);
  private readonly companyInstanceService = inject(CompanyInstanceService);
  private readonly signalrService = inject(SignalrService);
  /** Those that every new connection joins, beside that of the company. */
  private readonly groups = new Set<string>();

  /** Connects; with a connection, tells the user's desktop programs where this page is. */
  init(): void {
    if (this.connectionId) {
      this.browserConnectSystray(this.connectionId);
    }
    this.start();
  }

  override dispose(): void {
    super.dispose();
    this.groups.clear();
    this.browserSystrayConnected.next(new BrowserConnectPackage());
    for (const news of [this.systrayConnected, this.systrayDisconnected, this.sendDocuSign]) {
      news.next(undefined);
    }
  }

  /** Joins now or as soon as there is a connection, and again after it broke. */
  joinGroup(group: string | undefined): void {
    if (group && !this.groups.has(group)) {
      this.groups.add(group);
      if (this.connectionId) {
        this.sendJoin(group);
      }
    }
  }

  leaveGroup(group: string): void {
    this.groups.delete(group);
    this.log(`Leaving Group: ${group}`);
    this.invoke('leaveGroup', group);
  }

  browserConnectSystray(ConnectionId: string): void {
    this.invoke('browserConnectSystray', { ConnectionId });
  }

  navigatedResult(...values: [unknown, unknown, unknown]): void {
    this.invoke('navigatedResult', ...values);
  }

  /** A call for the desktop program that has found this page. */
  setupInvokeMethod(Method: string, Arguments: unknown[] = []): InvokeMethodPackage {
    return new InvokeMethodPackage({
      DestinationId: this.browserSystrayConnected.value.ConnectionId,
      TransactionId: newGuid().replaceAll('-', ''),
      Method,
      Arguments,
    });
  }

  /** Has another client run a method. False when nobody is named. */
  invokeMethod(call: InvokeMethodPackage | undefined): boolean {
    if (!call?.DestinationId) {
      this.log('Invalid invoke method package', call);
      return false;
    }
    const text = JSON.stringify(call.Arguments);
    if (text.length > AppConstants.MAX_SIGNALR_MESSAGE) {
      this.signalrService.createMessage(text).subscribe({
        next: (id) => {
          call.Arguments = [];
          call.MessageId = id;
          this.invoke('invokeMethod', call);
        },
        error: (error) => this.logError(error),
      });
    } else {
      this.invoke('invokeMethod', call);
    }
    return true;
  }

  protected onConnected(): void {
    this.invoke('BrowserConnected');
    this.companyInstanceService
      .getCurrentCompany()
      .subscribe((company) => company?.CompanyId && this.groups.add(company.CompanyId));
    this.groups.forEach((group) => this.sendJoin(group));
  }

  protected registerOnServerEvents(): void {
    this.on('onServerError', (error) => this.logError(error));
    this.on<[{ NewWorkflows?: number; NewApprovals?: number }]>('onPushAlert', (alert) =>
      this.log(
        `onPushAlert: Workflow: ${alert.NewWorkflows}, Approvals: ${alert.NewApprovals}`,
        alert,
      ),
    );
    this.on('onEntityUpdate', (type, id) =>
      this.log(`onEntityUpdate: entityType: ${type}, entityId: ${id}`),
    );
    this.on<[object]>('onBrowserSystrayConnected', (data) =>
      this.browserSystrayConnected.next(new BrowserConnectPackage(data)),
    );
    this.on('onSystrayConnect', (data) => this.systrayConnected.next(data));
    this.on('onSystrayDisconnectConnect', (data) => this.systrayDisconnected.next(data));
    this.on<[SignInNotice]>('onSendDocuSign', (notice) => this.sendDocuSign.next(notice));
    for (const [event, names] of Object.entries(unansweredEvents)) {
      this.on(event, (...values) => {
        const data = Object.fromEntries(names.map((name, index) => [name, values[index]]));
        this.log(`${event} has not been implemented`, names.length ? data : values[0]);
      });
    }
  }

  private sendJoin(group: string): void {
    this.log(`Joining Group: ${group}`);
    this.invoke('joinGroup', group);
  }
}
