/*
 * Removes containers, or documents from their containers, after the user has confirmed it. Each
 * public method works out from the selected rows what is affected; if that is nothing, it asks for
 * a better selection, and otherwise it passes a message and a function that makes the request to
 * one shared method. That method opens the question, and the request is made only when its run
 * callback is called. Success is announced and the result list refreshed there, so the callers
 * have no need to do it.
 */
import { Injectable, inject } from '@angular/core';
import { catchError, defaultIfEmpty, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { isEmptyGuid } from '@platform/core/utils/guid';
import { OxShellService } from '@platform/shell/shell-service';
import { RetrieveEvents } from '@client/data/client-events';
import { AppConstants } from '@client/data/constants/app-constants';
import { Utilities } from '@client/data/conversions/utilities';
import { EntityType } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { FolderService } from '@client/data/proxies/folder-service';
import { InboxSvc } from '@client/data/proxies/inbox-svc';
import { RemoveItemsArgs, SearchResultsService } from '@client/data/proxies/search-results-service';
import { ContainerArg } from '@client/data/records/shared-records';
import { typeOf, valuesOfField } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { appStrings } from '@client/strings/app-strings';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { ActionFailures } from './action-failures';
import { whenAccepted } from './refusal';
import { selectionOf } from './selection';

/** Takes documents out of folders and inboxes, or those away. No document is deleted. */
@Injectable({ providedIn: 'root' })
export class RemoveService {
  private readonly events = inject(VyrEventService);
  private readonly failures = inject(ActionFailures);
  private readonly folderService = inject(FolderService);
  private readonly inboxes = inject(InboxSvc);
  private readonly notices = inject(Notices);
  private readonly searchResults = inject(SearchResultsService);
  private readonly shell = inject(OxShellService);

  /** Removes the selected folders and inboxes themselves. */
  removeContainers(rows: readonly ResultRow[]): void {
    const { documentIds, folderIds, inboxIds } = selectionOf(rows);
    const { multiSelectionContainers, removeDocuments, removeItemsMessage } = appStrings;
    // Selected documents aren't part of the request; they only put an extra line in front of the
    // message, be it the question or the warning.
    const lines = documentIds.length ? [removeDocuments] : [];
    // Folders and inboxes are counted together: two folders and one inbox make 3 in the question.
    const count = folderIds.length + inboxIds.length;
    if (!count) {
      this.notices.askToSelect([...lines, multiSelectionContainers].join('\n'));
      // The panel is collapsed only if something was selected, though no folder or inbox; with no
      // rows at all it is left as it is.
      if (rows.length) {
        this.shell.collapseSlidingPanel();
      }
      return;
    }
    const request = new RemoveItemsArgs({ FolderIds: [...folderIds], InboxIds: [...inboxIds] });
    this.ask([...lines, Utilities.FormatString(removeItemsMessage, count)].join('\n'), () =>
      this.searchResults.Remove(request),
    );
  }

  /** Takes the selected documents out of all folders that they are in. */
  removeFromFolders(rows: readonly ResultRow[]): void {
    const { removeDocsFromFolder, selectDocumentInFolder } = appStrings;
    // The field decides which containers are found. It has to belong to the same kind of container
    // as the service called below, since both get plain ids that don't tell folders from inboxes.
    const containers = findContainers(rows, AppConstants.DF_FOLDERID);
    this.askForDocuments(containers, removeDocsFromFolder, selectDocumentInFolder, () =>
      this.folderService.removeDocumentsFrom(containers),
    );
  }

  /** Takes the selected documents out of the inboxes that they are in. */
  removeFromInboxes(rows: readonly ResultRow[]): void {
    const { removeDocsFromInbox, selectDocumentInInbox } = appStrings;
    // Goes the same way as for folders, with the field, the texts and the service of inboxes.
    const containers = findContainers(rows, AppConstants.DF_INBOXID);
    this.askForDocuments(containers, removeDocsFromInbox, selectDocumentInInbox, () =>
      this.inboxes.removeDocumentsFrom(containers),
    );
  }

  /**
   * Counts documents for the question, while the request itself goes by containers. The remove
   * function is only passed on here, so nothing is sent when the warning is shown.
   */
  private askForDocuments(
    containers: readonly ContainerArg[],
    question: string,
    warning: string,
    remove: () => Observable<unknown>,
  ): void {
    // A document in several containers is listed in each of them, and the set counts it once. With
    // document 1 in folders A and B and document 2 in A, there are three entries but a size of 2.
    const documents = new Set(containers.flatMap(({ ChildId }) => ChildId));
    if (documents.size) {
      this.ask(Utilities.FormatString(question, documents.size), remove);
    } else {
      this.notices.askToSelect(warning);
    }
  }

  /**
   * The order of the steps in the pipe matters. An answer must be accepted before success is told,
   * and the default value comes after that step, so that a user who doesn't insist sees no success
   * although the stream still delivers a value. The catch stands last: it tells of a failure from
   * any step before it and turns it into an ordinary value, so that the stream completes instead
   * of failing.
   */
  private ask(message: string, remove: () => Observable<unknown>): void {
    askToConfirm(this.shell, {
      title: appStrings.remove,
      message,
      run: () =>
        remove().pipe(
          whenAccepted(),
          tap(() => {
            this.notices.succeed(appStrings.changesSavedSuccess);
            // Comes only after an accepted answer, so a refused or abandoned removal leaves the
            // list as it is.
            this.events.broadcast(RetrieveEvents.RefreshGridResult);
          }),
          // Who doesn't insist needn't say no to the question, too.
          defaultIfEmpty(undefined),
          catchError((failure: unknown) => of(this.failures.tell(failure, OxToastType.Warning))),
        ),
      keepsMenu: true,
    });
  }
}

/** The folders or inboxes that a field of the rows names, each with its documents among them. */
function findContainers(rows: readonly ResultRow[], field: string): ContainerArg[] {
  // Rows of other types, such as folders, are passed over even if they have a value in the field.
  const documents = rows.filter((row) => typeOf(row) === EntityType.Document);
  const containers = new Map<string, ContainerArg>();
  for (const row of documents) {
    // A row without the field counts as being in no container.
    const ids = (valuesOfField(row, field) ?? []) as string[];
    // Documents outside of all inboxes have the empty id.
    for (const ContainerId of ids.filter((id) => id && !isEmptyGuid(id))) {
      // Groups by container although the rows are by document. With document 1 in A and B and
      // document 2 in B, the result is A with [1] and B with [1, 2].
      const container = containers.get(ContainerId) ?? new ContainerArg({ ContainerId });
      container.ChildId.push(row.Id);
      // Needed for a container met for the first time; for a known one it stores the same object
      // again.
      containers.set(ContainerId, container);
    }
  }
  return [...containers.values()];
}
