import { Injectable, inject } from '@angular/core';
import { Subject, concatMap, finalize, startWith, switchMap, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ViewerEvents } from '@client/data/client-events';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { isRefused, textOf } from '@client/data/server/answers';
import { ServerChange } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { askBeforeDropping } from '@client/shell/ask-before-leaving';
import { appStrings } from '@client/strings/app-strings';
import { HistoryService } from '../history/history-service';

interface Comment {
  data: ViewerDataModel;
  text: string;
}

/** Comments on documents in workflows, from their first letter until the server has them. */
@Injectable({ providedIn: 'root' })
export class WorkflowComments {
  /** What isn't sent yet, by the ids that the documents have in their workflows. */
  private readonly begun = new Map<string, string>();
  private readonly sent = new Subject<Comment>();
  private readonly dropped = new Subject<void>();
  private readonly adding = new ServerChange();
  private readonly dataStore = inject(DataStoreService);
  private readonly events = inject(VyrEventService);
  private readonly history = inject(HistoryService);
  private readonly notices = inject(Notices);

  constructor() {
    askBeforeDropping({
      exists: () => this.begun.size > 0 || this.adding.isBusy,
      drop: () => {
        // What is cut off comes back, as after a failure.
        this.dropped.next();
        this.begun.clear();
      },
    });
    this.dropped
      .pipe(
        startWith(undefined),
        // One after the other, so that they stand in the history as they were written.
        switchMap(() => this.sent.pipe(concatMap((comment) => this.add(comment)))),
      )
      .subscribe();
  }

  /** What the user has begun to write on a document. */
  read(data: ViewerDataModel): string {
    return this.begun.get(idOf(data)) ?? '';
  }

  write(data: ViewerDataModel, text: string): void {
    if (text) {
      this.begun.set(idOf(data), text);
    } else {
      this.begun.delete(idOf(data));
    }
  }

  /** Sends what was written. It comes back if that fails. */
  send(data: ViewerDataModel): void {
    const text = this.read(data);
    if (text.trim()) {
      this.write(data, '');
      this.sent.next({ data, text });
    }
  }

  private add({ data, text }: Comment): Observable<unknown> {
    let isAdded = false;
    return this.adding.run(this.history.addToChat(data, text)).pipe(
      tap((answer) => {
        isAdded = !isRefused(answer);
        if (isAdded) {
          this.showHistory(data, textOf(answer));
        } else {
          this.notices.fail(appStrings.workflowNotChanged);
        }
      }),
      finalize(() => {
        if (!isAdded) {
          this.write(data, `${text} ${this.read(data)}`.trim());
        }
      }),
    );
  }

  /** Another document may be open by now. */
  private showHistory(data: ViewerDataModel, chat: string): void {
    const open = this.dataStore.peek<ViewerDataModel>(DataStoreKeys.ViewerData);
    if (chat && open && idOf(open) === idOf(data)) {
      this.events.broadcast(ViewerEvents.UpdateHistory, chat);
    }
  }
}

function idOf(data: ViewerDataModel): string {
  return data.getWFDocument().Id!;
}
