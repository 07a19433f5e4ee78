/*
 * Deletes what the user has selected, or the open document, after a confirmation. Both entry
 * points reduce their input to a `Selection` and a list of events and pass them to `ask`, which
 * words the question and starts `delete` only when the user agrees. On success a notice appears
 * and the events are broadcast with the request; a failure ends in `tell`, which shows it in a
 * panel or gives it to the error handler.
 */
import { ErrorHandler, Injectable, inject } from '@angular/core';
import { catchError, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxShellService } from '@platform/shell/shell-service';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { Utilities } from '@client/data/conversions/utilities';
import { ExceptionTypes } from '@client/data/enums/request-enums';
import { VyrEventService } from '@client/data/event-service';
import { GenericDialogViewModel } from '@client/data/generic-dialog-view-model';
import { serverErrorOf } from '@client/data/log/failure-text';
import type { Failure } from '@client/data/log/failure-text';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { Notices } from '@client/data/notices';
import { DeleteItemsArgs, SearchResultsService } from '@client/data/proxies/search-results-service';
import type { ResultRow } from '@client/data/results/result-row';
import type { PromptDialogBody } from '@client/shell/prompt-panel/prompt-dialog-body';
import { PromptPanel } from '@client/shell/prompt-panel/prompt-panel';
import { appStrings } from '@client/strings/app-strings';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { assertAccepted } from './refusal';
import { selectionOf } from './selection';
import type { Selection } from './selection';

/** Deletes documents, packages, folders and inboxes for good. */
@Injectable({ providedIn: 'root' })
export class DeleteService {
  private readonly errorHandler = inject(ErrorHandler);
  private readonly events = inject(VyrEventService);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly notices = inject(Notices);
  private readonly searchResults = inject(SearchResultsService);
  private readonly settings = inject(OxLocalStorageService);
  private readonly shell = inject(OxShellService);

  /** Asks before the selected rows are deleted, with all that they hold. */
  askForRows(rows: readonly ResultRow[]): void {
    if (rows.length) {
      this.ask(selectionOf(rows), [RetrieveEvents.RefreshGridResult]);
    } else {
      this.notices.askToSelect(appStrings.multiSelectEntities);
    }
  }

  /** Asks before the open document is deleted, which the viewer then closes. */
  askForDocument(id: string): void {
    // The selection of no rows supplies the other id lists, which `createMessage` and `delete`
    // read as well.
    const selection = { ...selectionOf([]), documentIds: [id] };
    // The events are broadcast in this order: the viewer hears of the deletion before the grid is
    // refreshed.
    this.ask(selection, [ViewerEvents.Delete, RetrieveEvents.RefreshGridResult]);
  }

  /** The events tell of what was deleted. */
  private ask(selection: Selection, events: readonly string[]): void {
    askToConfirm(this.shell, {
      title: appStrings.delete,
      message: createMessage(selection),
      // Nothing is sent until the dialog calls this function.
      run: () => this.delete(selection, events),
    });
    // Without an address of its own, the viewer would open what is gone.
    this.settings.set(StorageKeys.VIEWER_DATA, null);
  }

  /**
   * Packages take their documents with them, so the flag is set as soon as one package is
   * selected. `createMessage` announces this under the same condition; the two must stay in step.
   */
  private delete(selection: Selection, events: readonly string[]): Observable<unknown> {
    const request = new DeleteItemsArgs({
      DocumentIds: [...selection.documentIds],
      PackageIds: [...selection.packageIds],
      FolderIds: [...selection.folderIds],
      InboxIds: [...selection.inboxIds],
      DeletePackageDocuments: selection.packageIds.length > 0,
    });
    // The order matters: if `assertAccepted` throws, neither the notice nor the events follow.
    // `catchError` stands last, so it also covers errors thrown by the steps above it, and it
    // emits a value in place of the error, so the dialog sees a normal end.
    return this.searchResults.Delete(request).pipe(
      map(assertAccepted),
      tap(() => this.notices.succeed(appStrings.deletedSuccess)),
      tap(() => events.forEach((event) => this.events.broadcast(event, request))),
      // The question closes; what went wrong takes its place.
      catchError((failure: unknown) => of(this.tell(failure))),
    );
  }

  /** The server's reason stays until the user has read it. */
  private tell(failure: unknown): void {
    // Failures without a type from the server, and the two types named here, go to the general
    // error handler; the others are shown in a panel with a Close button.
    const type = serverErrorOf(failure as Failure)?.Type;
    const { LoginRequiredException, OverridableException } = ExceptionTypes;
    if (!type || type === LoginRequiredException || type === OverridableException) {
      this.errorHandler.handleError(failure);
      return;
    }
    const dialogBody: PromptDialogBody = {
      message: [this.globalErrorHandler.extractMessage(failure)],
    };
    const prompt = new GenericDialogViewModel({
      hideClose: true,
      dialogBody,
      buttons: [
        {
          id: 'Close',
          labelText: appStrings.close,
          // Refers to `prompt` inside its own initializer, which works because the function runs
          // only on a click, after the assignment.
          oxOnClick: () => this.shell.popSlidePanel(prompt),
        },
      ],
    });
    this.shell.pushSlidePanel(PromptPanel, prompt);
  }
}

/** Names everything that goes with the selection. */
function createMessage({ documentIds, packageIds, folderIds, inboxIds }: Selection): string {
  // Called without `Utilities` as its `this`, so `FormatString` must not depend on it.
  const { FormatString } = Utilities;
  const documents = documentIds.length;
  const packages = packageIds.length;
  let question = appStrings.deleteDocConfirmation;
  let subject = FormatString(appStrings.deleteDocsMessage, documents);
  if (folderIds.length || inboxIds.length) {
    // Gives an empty text for a kind that is not selected. With two folders and one package, the
    // place for inboxes stays empty, while folders and packages are filled with 2 and 1.
    const count = (text: string, ids: readonly string[]) =>
      ids.length ? FormatString(text, ids.length) : '';
    // Folders and inboxes come first among the cases, because their message also has places for
    // documents and packages. The document count is always passed, even when it is 0.
    subject = FormatString(
      appStrings.deleteDocPkgInboxFolderMessage,
      documents,
      count(appStrings.inboxCount, inboxIds),
      count(appStrings.folderCount, folderIds),
      count(appStrings.packageCount, packageIds),
    );
  } else if (documents && packages) {
    subject = FormatString(appStrings.deleteDocsPackagesMessage, documents, packages);
  } else if (packages) {
    subject = FormatString(appStrings.deletePackagesMessage, packages);
    // Only a selection of nothing but packages ends with this other question.
    question = appStrings.doYouWishToProceed;
  }
  const lines = packages ? [subject, appStrings.packageDocumentsToo] : [subject];
  // The dialog keeps line breaks when it shows the message. One document and one package give
  // three lines: what is deleted, the note on the documents in packages, and the question.
  return [...lines, question].join('\n');
}
