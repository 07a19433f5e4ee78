/*
 * Asks for confirmation and then has the server merge the selected documents into the first of
 * them. Rows of other types are left out before counting, and fewer than two documents end in a
 * notice. After an accepted merge, a message and an event tell the user and the result list.
 */
import { Injectable, inject } from '@angular/core';
import { defaultIfEmpty, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxShellService } from '@platform/shell/shell-service';
import { RetrieveEvents } from '@client/data/client-events';
import { Utilities } from '@client/data/conversions/utilities';
import { EntityType } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import { typeOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { appStrings } from '@client/strings/app-strings';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { whenAccepted } from './refusal';

/** Makes one document of several. */
@Injectable({ providedIn: 'root' })
export class MergeService {
  private readonly documentService = inject(DocumentService);
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);
  private readonly shell = inject(OxShellService);

  /** Asks whether the other selected documents are to be merged into the first one. */
  askForRows(rows: readonly ResultRow[]): void {
    // Two documents and a folder count as two, so the question appears and names 2 documents; one
    // document and a folder don't suffice.
    const documents = rows.filter((row) => typeOf(row) === EntityType.Document);
    if (documents.length < 2) {
      this.notices.askToSelect(appStrings.mergeCount);
      this.shell.collapseSlidingPanel();
      return;
    }
    const [{ Title }] = documents;
    askToConfirm(this.shell, {
      title: appStrings.resultActionsMerge,
      message: Utilities.FormatString(appStrings.mergeMessage, documents.length, Title),
      // Passed as a function, so that the request isn't prepared before the user agrees.
      run: () => this.merge(documents),
      keepsMenu: true,
    });
  }

  private merge(documents: readonly ResultRow[]): Observable<unknown> {
    // The order of selection decides: ids a, b, c give the destination a and the sources b and c.
    const [DestinationDocumentId, ...SourceDocumentIds] = documents.map(({ Id }) => Id);
    // The success step must stay ahead of defaultIfEmpty. A refused merge that ends without a
    // value then yields one undefined, but neither message nor refresh.
    return this.documentService.mergeDocuments({ DestinationDocumentId, SourceDocumentIds }).pipe(
      whenAccepted(),
      tap(() => {
        this.notices.succeed(appStrings.changesSavedSuccess);
        this.events.broadcast(RetrieveEvents.RefreshGridResult, DestinationDocumentId);
      }),
      // Who doesn't insist needn't say no to the question, too.
      defaultIfEmpty(undefined),
    );
  }
}
