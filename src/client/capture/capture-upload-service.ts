import { Injectable, inject } from '@angular/core';
import {
  AsyncSubject,
  EMPTY,
  Subject,
  catchError,
  from,
  fromEvent,
  mergeMap,
  takeUntil,
  tap,
  throwIfEmpty,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { UploadEvents } from '@client/data/client-events';
import { Utilities } from '@client/data/conversions/utilities';
import {
  CaptureMode,
  UploadFailureKind,
  UploadStatusFlags,
} from '@client/data/enums/capture-enums';
import { LogArea } from '@client/data/enums/log-enums';
import { VyrEventService } from '@client/data/event-service';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { LogInfo } from '@client/data/log/log-entry';
import { LoggingService } from '@client/data/log/logging-service';
import { Notices } from '@client/data/notices';
import type { DocumentUploadResult } from '@client/data/records/upload-records';
import { UploadEnvelope, UploadType } from '@client/data/server/upload-envelope';
import type { UploadPart } from '@client/data/server/upload-envelope';
import { appStrings } from '@client/strings/app-strings';
import { UploadStatus } from './capture-records';
import type {
  BatchStatus,
  CapturedFile,
  UploadFailure,
  UploadItem,
  UploadProgress,
} from './capture-records';

/** How many documents go up at a time. The browser has few connections, and other screens need some. */
const uploadsAtOnce = 3;

const cacheLog = new LogInfo({
  functionalArea: LogArea.Capture,
  groupingName: 'Capture-App-Cache-File-Deletion',
});

/**
 * Takes batches of captured files to the server, one after another. It outlives the screens: a batch
 * goes on when its user turns to something else, and whoever follows it hears the `UploadEvents`.
 */
@Injectable({ providedIn: 'root' })
export class CaptureUploadService {
  /** Whether a step on the screen tells what failed; otherwise a toast does. */
  isFollowed = false;
  private state = UploadStatusFlags.NothingToUpload;
  private items: readonly UploadItem[] = [];
  private uploadedCount = 0;
  private failedCount = 0;
  private readonly sessionEnd = new Subject<void>();
  private readonly deviceFiles = inject(OxDeviceFileService);
  private readonly envelope = inject(UploadEnvelope);
  private readonly errorHandler = inject(GlobalErrorHandler);
  private readonly events = inject(VyrEventService);
  private readonly logging = inject(LoggingService);
  private readonly notices = inject(Notices);

  constructor() {
    inject(OxSessionScope).onClear(() => {
      // What is still on its way fails; nothing goes out in the name of the next user.
      this.sessionEnd.next();
      this.clearDataStore();
    });
    // The browser asks whether the page may be closed.
    fromEvent(window, 'beforeunload').subscribe((event) => {
      if (this.state === UploadStatusFlags.Uploading) {
        event.preventDefault();
      }
    });
  }

  /**
   * Sends the files, as one document or as one each. Nobody may call it while an earlier batch is on its
   * way.
   */
  uploadAll(items: readonly UploadItem[], captureMode: CaptureMode): void {
    this.clearDataStore();
    this.items = items;
    this.state = UploadStatusFlags.Uploading;
    const documents =
      captureMode === CaptureMode.SingleDocument ? [items] : items.map((item) => [item]);
    from(documents)
      .pipe(
        mergeMap(
          (document) =>
            this.actualUploadAll(document, partsOf(document, captureMode)).pipe(
              tap((answer) => this.noteSuccess(document, answer)),
              catchError((failure: unknown) => {
                this.noteFailure(document, failure);
                return EMPTY;
              }),
            ),
          uploadsAtOnce,
        ),
        takeUntil(this.sessionEnd),
      )
      .subscribe({ complete: () => this.closeBatch() });
  }

  /**
   * Uploads a document with the given files; what the camera kept of them goes once the server has named
   * the document. The request goes on when its caller has gone, but not beyond the session.
   */
  actualUploadAll(
    files: readonly CapturedFile[],
    parts: readonly UploadPart[],
  ): Observable<DocumentUploadResult> {
    const answer = new AsyncSubject<DocumentUploadResult>();
    this.envelope
      .post<DocumentUploadResult>(parts, UploadType.Document)
      .pipe(
        takeUntil(this.sessionEnd),
        throwIfEmpty(() => new Error('The session has ended.')),
        tap(({ Version }) => Version?.Id && this.deleteCacheDirImageFiles(files)),
      )
      .subscribe(answer);
    return answer;
  }

  /** How the batch on its way is getting on, or how the last one failed. */
  getUploadSvcStatus(): UploadStatus<BatchStatus> {
    const { failedCount, items, state, uploadedCount } = this;
    return new UploadStatus(state, { uploadedCount, failedCount, totalDocsCount: items.length });
  }

  private noteSuccess(document: readonly UploadItem[], { Version }: DocumentUploadResult): void {
    this.uploadedCount += document.length;
    this.announce(document, UploadStatusFlags.Uploaded, { versionInfo: Version });
  }

  private noteFailure(document: readonly UploadItem[], failure: unknown): void {
    const message = this.errorHandler.extractMessage(failure);
    this.failedCount += document.length;
    this.logging.error(
      new LogInfo({ functionalArea: LogArea.Capture, groupingName: 'Capture-Document-Uploading' }),
      () => `Error Uploading Document ${document.map(({ fileName }) => fileName).join(', ')}`,
      undefined,
      () => document[0].docUploadArgsJson,
    );
    this.announce(document, UploadStatusFlags.Failed, { failedItem: document[0] }, message);
  }

  private deleteCacheDirImageFiles(files: readonly CapturedFile[]): void {
    for (const { fileUrl } of files) {
      if (fileUrl) {
        this.deviceFiles.remove(fileUrl).then(
          () => this.logging.info(cacheLog, () => `File ${fileUrl} removed successfully`),
          () => this.logging.error(cacheLog, () => `Error deleting file ${fileUrl}`),
        );
      }
    }
  }

  private announce(
    document: readonly UploadItem[],
    state: UploadStatusFlags,
    outcome: Partial<UploadProgress>,
    message?: string,
  ): void {
    const { failedCount, uploadedCount } = this;
    document.forEach((item) => (item.status = new UploadStatus(state, undefined, message)));
    const progress: UploadProgress = { uploadedCount, failedCount, ...outcome };
    this.events.broadcast(state, new UploadStatus(state, progress, message));
  }

  /** Tells how the batch went. What the server hasn't answered by now has failed, too. */
  private closeBatch(): void {
    const { items, uploadedCount } = this;
    this.failedCount = items.length - uploadedCount;
    if (!this.failedCount) {
      this.state = UploadStatusFlags.AllCompleted;
      this.events.broadcast(UploadEvents.AllCompleted, true);
      this.notices.show(Utilities.FormatString(appStrings.uploadedItems, uploadedCount));
      this.clearDataStore();
      return;
    }
    this.state = UploadStatusFlags.Failed;
    if (!this.isFollowed) {
      const { uploadedAndFailedItems } = appStrings;
      this.notices.show(
        Utilities.FormatString(uploadedAndFailedItems, uploadedCount, this.failedCount),
      );
    }
    const ending: UploadFailure = {
      status: uploadedCount ? UploadFailureKind.Partial : UploadFailureKind.Full,
      uploadedCount,
      totalCount: items.length,
    };
    this.events.broadcast(UploadEvents.UploadFailed, ending);
  }

  private clearDataStore(): void {
    this.state = UploadStatusFlags.NothingToUpload;
    this.items = [];
    this.uploadedCount = 0;
    this.failedCount = 0;
  }
}

/** The files of a document as the server wants them. */
export function filePartsOf(
  files: readonly CapturedFile[],
  captureMode: CaptureMode,
): UploadPart[] {
  const name = captureMode === CaptureMode.SingleDocument ? 'file[]' : 'file';
  return files.map(({ file, fileName }) => [name, file, fileName]);
}

/** What goes out for a document: its first file tells what it is. */
function partsOf(document: readonly UploadItem[], captureMode: CaptureMode): UploadPart[] {
  const details: UploadPart = ['additionalData', document[0].docUploadArgsJson];
  const files = filePartsOf(document, captureMode);
  return captureMode === CaptureMode.SingleDocument ? [details, ...files] : [...files, details];
}
