import { Injectable, inject } from '@angular/core';
import type { DestroyRef } from '@angular/core';
import {
  AsyncSubject,
  EMPTY,
  Subject,
  Subscription,
  catchError,
  filter,
  from,
  map,
  mergeMap,
  of,
  takeUntil,
  tap,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { emptyGuid } from '@platform/core/utils/guid';
import { mayHaveRun } from '@platform/session/rest/lost-answer';
import { OxSessionScope } from '@platform/session/session-scope';
import { RetrieveEvents, UploadEvents } from '@client/data/client-events';
import { Utilities } from '@client/data/conversions/utilities';
import {
  CaptureMode,
  UploadFailureKind,
  UploadStatusFlags,
} from '@client/data/enums/capture-enums';
import { DocumentState } from '@client/data/enums/document-enums';
import { LogArea } from '@client/data/enums/log-enums';
import { VyrEventService } from '@client/data/event-service';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { LogInfo } from '@client/data/log/log-entry';
import { LoggingService } from '@client/data/log/logging-service';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import type { DocumentUploadResult } from '@client/data/records/upload-records';
import { resultOf } from '@client/data/server/answers';
import { UploadEnvelope, UploadType } from '@client/data/server/upload-envelope';
import type { UploadPart } from '@client/data/server/upload-envelope';
import { askBeforeDropping } from '@client/shell/ask-before-leaving';
import { askToDrop } from '@client/shell/dialogs/ask-to-drop';
import { appStrings } from '@client/strings/app-strings';
import { BegunCapture } from './begun-capture';
import { UploadStatus, hasStatus } from './capture-records';
import type {
  BatchStatus,
  CaptureChoice,
  CapturedFile,
  SentDocument,
  UploadCounts,
  UploadFailure,
  UploadItem,
  UploadProgress,
} from './capture-records';
import { changesBetween, documentOf } from './document-details';

const { Failed, NothingToUpload, Uploaded, Uploading } = UploadStatusFlags;

/** How long users can read what became of a former attempt, in milliseconds. */
const formerAttemptTime = 10_000;

/** How many documents go up at a time. The browser has few connections, and other screens need some. */
const uploadsAtOnce = 3;

const cacheLog = new LogInfo({
  functionalArea: LogArea.Capture,
  groupingName: 'Capture-App-Cache-File-Deletion',
});

/**
 * Holds the files of a capture until the server has them or the user drops them, and takes them there.
 * It outlives the screens: an upload goes on when its user turns to something else, and what has failed
 * by then, or was still to be sent when the session ended, waits for the same user.
 */
@Injectable({ providedIn: 'root' })
export class CaptureUploadService {
  /** The capture that the user is at, or has left with files that the server doesn't have yet. */
  capture?: BegunCapture;
  /** Whether a step on the screen shows the capture. Its user needs no notices of what failed. */
  private isFollowed = false;
  /** The files that were sent last. */
  private batch: readonly CapturedFile[] = [];
  private running = Subscription.EMPTY;
  private readonly sessionEnd = new Subject<void>();
  private readonly deviceFiles = inject(OxDeviceFileService);
  private readonly dialogs = inject(OxDialogService);
  private readonly documents = inject(DocumentService);
  private readonly envelope = inject(UploadEnvelope);
  private readonly errorHandler = inject(GlobalErrorHandler);
  private readonly events = inject(VyrEventService);
  private readonly logging = inject(LoggingService);
  private readonly notices = inject(Notices);

  constructor() {
    inject(OxSessionScope).onClear(() => {
      this.sessionEnd.next();
      // Who signs in again need not read that the session had ended.
      this.capture?.files.filter(hasFailed).forEach((file) => (file.status = undefined));
    });
    askBeforeDropping({
      exists: () => this.isUploading || this.unsentCount > 0,
      question: () => appStrings.dropUnsentFiles,
      drop: () => this.dropAll(),
    });
  }

  /** How many files would be lost if they were dropped now. Those on their way go up all the same. */
  get unsentCount(): number {
    return this.capture?.unsentFiles.length ?? 0;
  }

  private get isUploading(): boolean {
    return this.batch.some(isOnItsWay);
  }

  /** Begins a capture in place of the former one. */
  begin(choice: CaptureChoice): void {
    this.capture = new BegunCapture(choice);
  }

  /** Returns the capture to the step that shows it, for as long as that lives. */
  follow(step: DestroyRef): BegunCapture {
    this.isFollowed = true;
    step.onDestroy(() => {
      this.isFollowed = false;
      this.forgetUploaded();
    });
    return this.capture!;
  }

  /** Drops the unsent files, but asks first if there are any. Emits whether none are left. */
  dropUnsentFiles(): Observable<boolean> {
    return this.unsentCount
      ? askToDrop(this.dialogs, appStrings.dropUnsentFiles).pipe(
          tap((isDropped) => isDropped && this.keepOnlyRunning()),
        )
      : of(true);
  }

  /**
   * Sends the files, as one document or as one each. Nobody may call it while an earlier upload is on
   * its way.
   */
  uploadAll(items: readonly UploadItem[], captureMode: CaptureMode): void {
    this.setBatch(items);
    const documents =
      captureMode === CaptureMode.SingleDocument ? [items] : items.map((item) => [item]);
    this.running = from(documents)
      .pipe(
        mergeMap(
          (document) =>
            this.isChosen(document)
              ? this.send(document, partsOf(document, captureMode)).pipe(
                  tap(({ Version }) => this.announce(Uploaded, { versionInfo: Version })),
                  catchError(() => {
                    this.noteFailure(document);
                    return EMPTY;
                  }),
                )
              : this.leaveOut(document),
          uploadsAtOnce,
        ),
        takeUntil(this.sessionEnd),
      )
      .subscribe({ complete: () => this.closeBatch() });
  }

  /**
   * Uploads one document, and delivers the answer unless it is a failure, which the files tell. The
   * request goes on when its caller has gone, but not beyond the session.
   */
  actualUploadAll(
    files: readonly CapturedFile[],
    parts: readonly UploadPart[],
  ): Observable<DocumentUploadResult> {
    const answer = new AsyncSubject<DocumentUploadResult>();
    this.setBatch(files);
    this.running = this.send(files, parts)
      .pipe(
        catchError(() => EMPTY),
        takeUntil(this.sessionEnd),
        tap({ complete: () => this.endUpload() }),
      )
      .subscribe(answer);
    return answer;
  }

  /** How the upload on its way is getting on, or how the last one failed. */
  getUploadSvcStatus(): UploadStatus<BatchStatus> {
    const data = { ...this.countBatch(), totalDocsCount: this.batch.length };
    const state = data.failedCount ? Failed : NothingToUpload;
    return new UploadStatus(this.isUploading ? Uploading : state, data);
  }

  private setBatch(files: readonly CapturedFile[]): void {
    this.batch = files;
    files.forEach((file) => (file.status = new UploadStatus(Uploading)));
  }

  /** Whether the user hasn't taken the document out while it waited for its turn. */
  private isChosen(document: readonly CapturedFile[]): boolean {
    const chosenFiles = this.capture?.chosenFiles ?? document;
    return document.some((file) => chosenFiles.includes(file));
  }

  private leaveOut(document: readonly CapturedFile[]): Observable<never> {
    document.forEach((file) => (file.status = undefined));
    this.batch = this.batch.filter((file) => !document.includes(file));
    return EMPTY;
  }

  private countBatch(): UploadCounts {
    const count = (flags: UploadStatusFlags) =>
      this.batch.filter((file) => hasStatus(file, flags)).length;
    return { uploadedCount: count(Uploaded), failedCount: count(Failed) };
  }

  /** Sends a document, and notes on its files what has become of them. */
  private send(
    files: readonly CapturedFile[],
    parts: readonly UploadPart[],
  ): Observable<DocumentUploadResult> {
    const note = (flags: UploadStatusFlags, message?: string) =>
      files.forEach((file) => (file.status = new UploadStatus(flags, undefined, message)));
    const document = documentOf(files);
    const details = parts.find(([name]) => name === 'additionalData')![1] as string;
    const noteLostAnswer = () => (document.lostDetails ??= details);
    return this.envelope.post<DocumentUploadResult>(parts, UploadType.Document).pipe(
      tap({
        next: ({ Version }) => {
          note(Uploaded);
          this.events.broadcast(RetrieveEvents.RefreshGridResult);
          if (Version?.Id) {
            this.deleteCacheDirImageFiles(files);
            this.checkFormerAttempt(document, details);
          }
        },
        error: (failure: unknown) => {
          note(Failed, this.errorHandler.extractMessage(failure));
          if (mayHaveRun(failure)) {
            noteLostAnswer();
          }
        },
        unsubscribe: noteLostAnswer,
      }),
    );
  }

  /**
   * Tells what became of an attempt whose answer was lost, if the user has changed something since then:
   * the server keeps what it has.
   */
  private checkFormerAttempt(document: SentDocument, details: string): void {
    const { former, lostDetails = details } = document;
    const changes = Object.entries(changesBetween(lostDetails, details));
    if (!former && !changes.length) {
      return;
    }
    this.documents
      .get((former ?? document).id)
      .pipe(
        // It isn't there, or nobody knows: the document itself has arrived.
        catchError(() => EMPTY),
        map(resultOf),
        filter(Boolean),
        takeUntil(this.sessionEnd),
      )
      .subscribe(({ Document, Inbox, Version, WorkflowId }) => {
        const stored: Record<string, unknown> = {
          ...Version,
          ...Document,
          InboxId: Inbox?.Id,
          IsDraft: Version?.Status === DocumentState.Draft,
          WorkflowId,
        };
        // The server has several forms for nothing.
        const isMissing = ([name, value]: [string, unknown]) =>
          (stored[name] || emptyGuid) !== (value || emptyGuid);
        if (former || changes.some(isMissing)) {
          const text = former ? appStrings.storedTwice : appStrings.storedBeforeChanges;
          this.notices.warn(Utilities.FormatString(text, Version?.Title), formerAttemptTime);
        }
      });
  }

  private noteFailure([failedItem, ...others]: readonly UploadItem[]): void {
    this.logging.error(
      new LogInfo({ functionalArea: LogArea.Capture, groupingName: 'Capture-Document-Uploading' }),
      () => {
        const names = [failedItem, ...others].map(({ fileName }) => fileName);
        return `Error Uploading Document ${names.join(', ')}`;
      },
      undefined,
      () => failedItem.docUploadArgsJson,
    );
    this.announce(Failed, { failedItem }, failedItem.status!.message);
  }

  /** The files of the camera are of no use once the server has named the document. */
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
    state: UploadStatusFlags,
    outcome: Partial<UploadProgress>,
    message?: string,
  ): void {
    const progress: UploadProgress = { ...this.countBatch(), ...outcome };
    this.events.broadcast(state, new UploadStatus(state, progress, message));
  }

  /** Ends a batch, and tells the step that follows it how it went. */
  private closeBatch(): void {
    const totalCount = this.batch.length;
    const { uploadedCount } = this.countBatch();
    this.endUpload();
    if (uploadedCount === totalCount) {
      this.events.broadcast(UploadEvents.AllCompleted, true);
    } else {
      const status = uploadedCount ? UploadFailureKind.Partial : UploadFailureKind.Full;
      const ending: UploadFailure = { status, uploadedCount, totalCount };
      this.events.broadcast(UploadEvents.UploadFailed, ending);
    }
  }

  /** What the server hasn't answered by now is as unsent as before. */
  private endUpload(): void {
    this.batch.filter(isOnItsWay).forEach((file) => (file.status = undefined));
    const { uploadedCount } = this.countBatch();
    const failedCount = this.batch.length - uploadedCount;
    if (!this.isFollowed) {
      const { uploadedAndFailedItems, uploadedItems } = appStrings;
      const text = failedCount ? uploadedAndFailedItems : uploadedItems;
      this.notices.show(Utilities.FormatString(text, uploadedCount, failedCount));
      this.forgetUploaded();
    }
    if (!failedCount) {
      this.batch = [];
    }
  }

  private forgetUploaded(): void {
    this.capture?.reduceTo((file) => !hasStatus(file, Uploaded));
  }

  /** Forgets everything, and cuts off what is on its way. */
  private dropAll(): void {
    this.running.unsubscribe();
    this.capture = undefined;
    this.batch = [];
  }

  private keepOnlyRunning(): void {
    const { capture } = this;
    // Until its step is gone, it goes on showing all files.
    this.capture = Object.assign(new BegunCapture(capture!.choice), capture);
    this.capture.reduceTo(isOnItsWay);
  }
}

function isOnItsWay(file: CapturedFile): boolean {
  return hasStatus(file, Uploading);
}

function hasFailed(file: CapturedFile): boolean {
  return hasStatus(file, Failed);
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
