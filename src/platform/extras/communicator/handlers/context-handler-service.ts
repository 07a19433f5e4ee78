/*
 * Links the host's context with its partners in both directions. The host broadcasts what its
 * provider emits, and hands partners' changes and submitted reports to that provider. A partner
 * has no provider, so it ignores those requests and keeps the last items received for its
 * subscribers.
 */
import { ReplaySubject, skipWhile } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import { AppCommunicatorAction } from '../app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from '../app-communicator-message';
import type { AppsCommunicator } from '../apps-communicator';
import type { ContextProvider } from '../providers-service';
import { FeatureHandler } from './feature-handler';

/** Lets partners change items of the host's context, and tells them of changes. */
export class ContextHandlerService extends FeatureHandler {
  readonly messageTypes = [
    AppCommunicatorAction.ChangeContextItems,
    AppCommunicatorAction.ContextItemsChanged,
    AppCommunicatorAction.ReportSubmitted,
  ];
  private readonly changedItems = new ReplaySubject<unknown>(1);
  private provider?: ContextProvider;
  private monitoring?: Subscription;

  initiateContextProvider(communicator: AppsCommunicator, contextProvider: ContextProvider): void {
    // Comes first, since `broadcast` does nothing without a communicator and a provider may emit
    // during `subscribe`.
    this.initialize(communicator);
    this.provider = contextProvider;
    // Without this, a second call would leave the earlier provider broadcasting as well.
    this.monitoring?.unsubscribe();
    // Only leading empty values are skipped: of null, A, null the last two are sent.
    this.monitoring = contextProvider
      .OnContextItemsChanged()
      .pipe(skipWhile((items) => !items))
      .subscribe((items) => this.broadcast(AppCommunicatorAction.ContextItemsChanged, items));
  }

  /** The items that the host has changed; replays the last ones. */
  OnContextItemsChanged(): Observable<unknown> {
    return this.changedItems.asObservable();
  }

  handleMessage({ action, args }: ReceivedAppCommunicatorMessage): void {
    switch (action) {
      case AppCommunicatorAction.ChangeContextItems:
        this.provider?.ChangeContextItems(args?.items);
        break;
      case AppCommunicatorAction.ContextItemsChanged:
        // Drops a later empty value, so the last real items stay the ones replayed.
        if (args) {
          this.changedItems.next(args);
        }
        break;
      case AppCommunicatorAction.ReportSubmitted:
        this.provider?.OnReportSubmitted?.();
        break;
    }
  }
}
