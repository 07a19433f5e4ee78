import { Injectable, inject } from '@angular/core';
import type { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { LogDataViews } from '@client/data/enums/log-enums';
import type { LogEntry, LogPublisher } from '@client/data/log/log-entry';

/**
 * Keeps the entries in the data view that the diagnostics screen shows, newest first. They wait for the
 * data layer, which isn't part of the first page.
 */
@Injectable({ providedIn: 'root' })
export class DataViewLogPublisher implements LogPublisher {
  readonly location = LogDataViews.Logs;
  private dataModel?: OxDataViewModelService;
  private waiting: LogEntry[] = [];

  constructor() {
    // The next user must not read what happened to this one.
    inject(OxSessionScope).onUserChange(() => (this.waiting = []));
  }

  /** Hands over the data layer as soon as it is there. */
  open(dataModel: OxDataViewModelService): void {
    this.dataModel = dataModel;
    this.waiting.splice(0).forEach((entry) => this.log(entry));
  }

  log(entry: LogEntry): void {
    const { dataModel } = this;
    const view = dataModel?.view(this.location);
    if (!dataModel) {
      this.waiting.push(entry);
    } else if (view) {
      view.addRow(entry);
    } else {
      dataModel.add(this.location, [entry], { sort: { column: 'EntryDate', descending: true } });
    }
  }

  clear(): void {
    this.waiting = [];
    this.dataModel?.view(this.location)?.clear();
  }
}
