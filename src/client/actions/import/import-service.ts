import { Injectable, inject } from '@angular/core';
import { EMPTY, Subject, catchError, defer, finalize, map, switchMap, takeUntil, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { CapturedFile } from '@client/capture/capture-records';
import { CaptureFileManagerViewModel } from '@client/capture/files/capture-file-manager-view-model';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import { ImportInsertPackage } from '@client/data/records/upload-records';
import type { ImportInsertSettings } from '@client/data/records/upload-records';
import { ChangedFilesError, UploadEnvelope, UploadType } from '@client/data/server/upload-envelope';
import type { UploadPart } from '@client/data/server/upload-envelope';
import { askBeforeDropping } from '@client/shell/ask-before-leaving';
import { appStrings } from '@client/strings/app-strings';
import { ActionFailures } from '../action-failures';
import { whenAccepted, whenTextComes } from '../refusal';

/** Makes pages of a document out of files. */
@Injectable({ providedIn: 'root' })
export class ImportService {
  private readonly documentService = inject(DocumentService);
  private readonly events = inject(VyrEventService);
  private readonly failures = inject(ActionFailures);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly notices = inject(Notices);
  private readonly uploads = inject(UploadEnvelope);
  /** The files that were chosen for a version, until they are on their way there or given up. */
  private readonly lists = new Map<string, CaptureFileManagerViewModel>();
  /** Ends all imports that are running; while there are any, it is observed. */
  private readonly givenUp = new Subject<void>();

  constructor() {
    askBeforeDropping({
      exists: () =>
        this.givenUp.observed || [...this.lists.values()].some(({ files }) => files.length > 0),
      question: () => appStrings.dropUnsentFiles,
      drop: () => {
        this.givenUp.next();
        this.lists.clear();
      },
    });
  }

  /** The list of files for a version, with those that the user has chosen but not imported yet. */
  openList(versionId: string): CaptureFileManagerViewModel {
    const list = this.lists.get(versionId) ?? new CaptureFileManagerViewModel();
    this.lists.set(versionId, list);
    return list;
  }

  dropList(versionId: string): void {
    this.lists.delete(versionId);
  }

  /**
   * Imports the selected files. Emits once the pages are in the document; after a failure, which the user
   * is told, or an objection that they accept, it only ends.
   */
  import(list: CaptureFileManagerViewModel, Settings: ImportInsertSettings): Observable<unknown> {
    const versionId = Settings.VersionId!;
    let isDone = false;
    return defer(() => {
      // Whoever opens the dialog again meanwhile must not import them twice.
      this.dropList(versionId);
      return this.upload(list.selectedFiles);
    }).pipe(
      switchMap((UploadedFiles) =>
        this.documentService.importInsert(new ImportInsertPackage({ Settings, UploadedFiles })),
      ),
      whenAccepted(),
      tap(() => {
        isDone = true;
        this.notices.succeed(appStrings.changesSavedSuccess);
        this.events.broadcast(ViewerEvents.RefreshViewer);
        this.events.broadcast(RetrieveEvents.RefreshGridResult);
      }),
      catchError((failure: unknown) => {
        this.failures.tell(failure);
        return EMPTY;
      }),
      finalize(() => isDone || this.lists.set(versionId, list)),
      takeUntil(this.givenUp),
    );
  }

  /** Delivers the ids under which the server keeps the files. */
  private upload(files: readonly CapturedFile[]): Observable<string[]> {
    const parts = files.map(({ file, fileName }): UploadPart => ['file[]', file, fileName]);
    return this.uploads.post(parts, UploadType.Files).pipe(
      whenTextComes(),
      map((ids) => ids.split(',')),
      catchError((failure: unknown) => {
        this.globalErrorHandler.extractLogMessage(failure);
        throw failure instanceof ChangedFilesError
          ? failure
          : new Error(appStrings.errorUploadingTheDocument);
      }),
    );
  }
}
