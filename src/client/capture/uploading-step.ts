import { Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { timer } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { UploadEvents } from '@client/data/client-events';
import { Utilities } from '@client/data/conversions/utilities';
import {
  CaptureMode,
  UploadFailureKind,
  UploadStatusFlags,
} from '@client/data/enums/capture-enums';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { hasStatus } from './capture-records';
import type {
  BatchStatus,
  CapturedFile,
  UploadFailure,
  UploadItem,
  UploadProgress,
  UploadStatus,
} from './capture-records';
import { CaptureStep } from './capture-step';
import { documentOf, writeDetails } from './document-details';

/** How long "Completed" stands before the step ends, in milliseconds. */
const completedTime = 2500;

/**
 * What the steps share that take pictures or files: handing them to the form or uploading them, and
 * telling how the upload goes.
 */
@Directive()
export abstract class UploadingStep extends CaptureStep {
  protected readonly notices = inject(Notices);
  protected override readonly ids = [...this.capture.uploadedIds];
  protected isUploading = false;
  /** How the upload is getting on; empty while there is nothing to tell. */
  protected uploadStatusMsg = '';
  protected counts!: BatchStatus;
  /** What the user is told after a failure, as markup; empty while there is none. */
  protected failureMessage = '';
  /** What the server or the network had against it. */
  protected readonly failureReasons = new Set<string>();

  constructor() {
    super();
    this.showFormerFailure();
    const events = inject(VyrEventService);
    events
      .onEvents<UploadStatus<UploadProgress>>([UploadEvents.Uploaded, UploadEvents.Failed])
      .pipe(takeUntilDestroyed())
      .subscribe(({ data }) => this.showProgress(data));
    events
      .on(UploadEvents.AllCompleted)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.complete());
    events
      .on<UploadFailure>(UploadEvents.UploadFailed)
      .pipe(takeUntilDestroyed())
      .subscribe((failure) => this.showFailure(failure));
  }

  /** The list of the files. */
  protected abstract readonly model: { remove(files: ReadonlySet<CapturedFile>): void };

  protected get nextBtnLabel(): string {
    return this.choice.hasMetaData ? this.strings.proceed : this.strings.uploadAll;
  }

  /** Hands the chosen files over to the form, or uploads them. */
  protected proceed(): void {
    const { choice } = this;
    const { chosenFiles } = this.capture;
    if (choice.hasMetaData) {
      // What had failed stands here; the forms tell of their own attempts.
      chosenFiles.forEach((file) => (file.status = undefined));
      this.moveToUpload.emit(true);
      return;
    }
    this.failureMessage = '';
    this.failureReasons.clear();
    this.counts = { uploadedCount: 0, failedCount: 0, totalDocsCount: chosenFiles.length };
    this.uploadStatusMsg = this.strings.uploading;
    this.isUploading = true;
    this.uploadService.uploadAll(this.describe(chosenFiles), choice.captureMode);
  }

  protected override leave(): void {
    if (this.uploadService.getUploadSvcStatus().statusFlags === UploadStatusFlags.Uploading) {
      this.notices.show(this.strings.uploadingInBackground, OxToastType.Info, 2500);
    }
    this.showUploaded();
  }

  private describe(files: CapturedFile[]): UploadItem[] {
    const { captureMode, contentType, createAsOption } = this.choice;
    return files.map((file) => {
      const { id } = documentOf(captureMode === CaptureMode.SingleDocument ? files : [file]);
      const details = {
        Id: id,
        Title: file.fileName,
        ContentTypeId: contentType.Id,
        FileSize: 0,
      };
      return Object.assign(file, { docUploadArgsJson: writeDetails(details, createAsOption) });
    });
  }

  /** Tells who comes back why the files are still here. */
  private showFormerFailure(): void {
    const messages = this.capture.files.flatMap(({ status }) => status?.message ?? []);
    if (messages.length) {
      this.failureMessage = this.strings.captureAllFailMsg;
      messages.forEach((message) => this.failureReasons.add(message));
    }
  }

  private showProgress({ data, message }: UploadStatus<UploadProgress>): void {
    const versionId = data!.versionInfo?.Id;
    // The total has changed when a file was taken out.
    this.counts = this.uploadService.getUploadSvcStatus().data!;
    if (versionId) {
      this.ids.push(versionId);
    }
    if (message) {
      this.failureReasons.add(message);
    }
  }

  private complete(): void {
    const { completed, uploadedItems } = this.strings;
    this.uploadStatusMsg = completed;
    this.notices.show(Utilities.FormatString(uploadedItems, this.counts.uploadedCount));
    timer(completedTime)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        this.endUpload();
        this.uploadStatusMsg = '';
        // Files that were added meanwhile wait for their own turn.
        if (!this.capture.chosenFiles.length) {
          this.cancel();
        }
      });
  }

  private showFailure({ status, totalCount, uploadedCount }: UploadFailure): void {
    const { strings } = this;
    if (status === UploadFailureKind.Full) {
      this.failureMessage = strings.captureAllFailMsg;
      this.uploadStatusMsg = strings.captureAllFailShortMsg;
    } else {
      this.failureMessage = strings.capturePartialFailMsg
        .replace('$$SUCCESS_COUNT$$', String(uploadedCount))
        .replace('$$TOTAL_COUNT$$', String(totalCount));
      this.uploadStatusMsg = strings.capturePartialFailShortMsg;
    }
    this.endUpload();
  }

  /** Leaves only what is still to be sent. */
  private endUpload(): void {
    this.isUploading = false;
    const isUploaded = (file: CapturedFile) => hasStatus(file, UploadStatusFlags.Uploaded);
    this.model.remove(new Set(this.capture.files.filter(isUploaded)));
  }
}
