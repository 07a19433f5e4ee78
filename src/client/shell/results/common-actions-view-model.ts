import { ErrorHandler, Injectable, inject } from '@angular/core';
import { catchError, defaultIfEmpty, forkJoin, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { RetrieveEvents } from '@client/data/client-events';
import { ContainerType } from '@client/data/enums/client-enums';
import { EntityType } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import { FolderService } from '@client/data/proxies/folder-service';
import { typeOf } from '@client/data/results/result-row';
import { isRefused } from '@client/data/server/answers';
import { awaitOverride } from '@client/data/server/overridable-exception';
import { appStrings } from '@client/strings/app-strings';
import type { FolderFilterNode, FolderForRows } from '../folder-filter/folder-filter-node';

/** What the screens of results do alike for the actions on their rows. */
@Injectable({ providedIn: 'root' })
export class CommonActionsViewModel {
  private readonly documentService = inject(DocumentService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly events = inject(VyrEventService);
  private readonly folderService = inject(FolderService);
  private readonly notices = inject(Notices);

  /**
   * Moves documents and folders to the place that the user has chosen for them. Most rows stay in the
   * list, so a toast tells of the success.
   */
  onMoveToSelection(target: FolderForRows): void {
    const folders = target.rows.filter((row) => typeOf(row) === EntityType.Folder);
    const documents = target.rows.filter((row) => typeOf(row) === EntityType.Document);
    const moves = folders.map(({ Id, Title }) =>
      this.folderService.moveFolder({ Id, Title, NewRootId: target.id }),
    );
    if (documents.length) {
      const ids = documents.map(({ Id }) => Id);
      moves.push(this.moveDocuments(ids, target));
    }
    // One that fails keeps no other from its end.
    forkJoin(moves.map((move) => this.succeeds(move))).subscribe((successes) => {
      this.events.broadcast(RetrieveEvents.RefreshGridResult);
      if (!successes.every(Boolean)) {
        return;
      }
      if (folders.length + documents.length === target.rows.length) {
        this.notices.succeed(appStrings.changesSavedSuccess);
      } else {
        this.notices.show(appStrings.othersNotMoved, OxToastType.Warning);
      }
    });
  }

  private moveDocuments(
    DocumentIds: string[],
    { id, type }: FolderFilterNode,
  ): Observable<unknown> {
    return type === ContainerType.Folder
      ? this.documentService.MoveToFolders({
          DocumentIds,
          // One for each document.
          DestinationId: DocumentIds.map(() => id),
          Type: EntityType.Folder,
        })
      : this.documentService.MoveTo({ DocumentIds, DestinationId: id, Type: EntityType.Inbox });
  }

  /** Tells whether the server has made a change; the user reads why it hasn't, and may insist on it. */
  private succeeds(change: Observable<unknown>): Observable<boolean> {
    return change.pipe(
      awaitOverride(),
      map((answer) => {
        if (isRefused(answer)) {
          throw new Error(appStrings.errorHasOccurred);
        }
        return true;
      }),
      defaultIfEmpty(false),
      catchError((failure: unknown) => {
        this.errorHandler.handleError(failure);
        return of(false);
      }),
    );
  }
}
