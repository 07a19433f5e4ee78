import type { EnvironmentInjector } from '@angular/core';
import { EMPTY, defer, firstValueFrom, retry } from 'rxjs';
import type { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { LogDataViews } from '@client/data/enums/log-enums';
import type { LogEntry, LogPublisher } from '@client/data/log/log-entry';

/** Keeps the entries in the data view that the diagnostics screen shows, newest first. */
export class DataViewLogPublisher implements LogPublisher {
  readonly location = LogDataViews.Logs;

  constructor(private readonly injector: EnvironmentInjector) {}

  async log(entry: LogEntry): Promise<void> {
    const scope = this.injector.get(OxSessionScope);
    const { owner } = scope;
    const dataModel = await this.loadDataModel();
    if (owner !== scope.owner) {
      // The next user must not read what happened to this one.
      return;
    }
    const view = dataModel?.view(this.location);
    if (view) {
      view.addRow(entry);
    } else {
      dataModel?.add(this.location, [entry], { sort: { column: 'EntryDate', descending: true } });
    }
  }

  async clear(): Promise<void> {
    (await this.loadDataModel())?.view(this.location)?.clear();
  }

  /**
   * The data layer isn't part of the first page, and the application may end while it loads. Entries
   * about a lost network wait until it can be fetched.
   */
  private async loadDataModel(): Promise<OxDataViewModelService | undefined> {
    const { injector } = this;
    const file = await firstValueFrom(
      defer(() => import('@platform/data/data-view-model-service')).pipe(
        retry({
          delay: () =>
            injector.destroyed ? EMPTY : injector.get(OxConnectivityService).serverMayBeBack,
        }),
      ),
      { defaultValue: undefined },
    );
    return file && !injector.destroyed ? injector.get(file.OxDataViewModelService) : undefined;
  }
}
