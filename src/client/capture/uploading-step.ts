import { DestroyRef, Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { timer } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { newGuid } from '@platform/core/utils/guid';
import { UploadEvents } from '@client/data/client-events';
import {
  CaptureMode,
  UploadFailureKind,
  UploadStatusFlags,
} from '@client/data/enums/capture-enums';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { UploadItem } from './capture-records';
import type {
  BatchStatus,
  CapturedFile,
  UploadFailure,
  UploadProgress,
  UploadStatus,
} from './capture-records';
import { CaptureStep } from './capture-step';
import { CaptureUploadService } from './capture-upload-service';
import { writeDetails } from './document-details';

/** How long "Completed" stands before the step ends, in milliseconds. */
const completedTime = 2500;

/**
 * What the steps share that take pictures or files: handing them to the form or uploading them, and
 * telling how the upload goes.
 */
@Directive()
export abstract class UploadingStep extends CaptureStep {
  protected readonly notices = inject(Notices);
  protected override readonly ids: string[] = [];
  protected isUploading = false;
  /** How the upload is getting on; empty while there is nothing to tell. */
  protected uploadStatusMsg = '';
  protected counts!: BatchStatus;
  /** What the user is told after a failure, as markup; empty while there is none. */
  protected failureMessage = '';
  /** What the server or the network had against it. */
  protected readonly failureReasons = new Set<string>();
  protected readonly destroyRef = inject(DestroyRef);
  /** What was sent for each file. */
  private readonly sentItems = new Map<CapturedFile, UploadItem>();
  private readonly uploadService = inject(CaptureUploadService);

  constructor() {
    super();
    const { destroyRef, uploadService } = this;
    uploadService.isFollowed = true;
    destroyRef.onDestroy(() => (uploadService.isFollowed = false));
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

  /** The files that Next takes, in the order in which they become pages. */
  protected abstract get chosenFiles(): CapturedFile[];

  /** Takes files off the step's list. */
  protected abstract removeFiles(files: ReadonlySet<CapturedFile>): void;

  protected get nextBtnLabel(): string {
    return this.choice().hasMetaData ? this.strings.proceed : this.strings.uploadAll;
  }

  /** An upload goes on without its step. */
  protected override get hasUnsentFiles(): boolean {
    return !this.isUploading && this.chosenFiles.length > 0;
  }

  /** Hands the chosen files over to the form, or uploads them. */
  protected proceed(): void {
    const { chosenFiles } = this;
    const choice = this.choice();
    if (choice.hasMetaData) {
      this.moveToUpload.emit(chosenFiles);
      return;
    }
    const items = this.createItems(chosenFiles);
    this.failureMessage = '';
    this.failureReasons.clear();
    this.counts = { uploadedCount: 0, failedCount: 0, totalDocsCount: items.length };
    this.uploadStatusMsg = this.strings.uploading;
    this.isUploading = true;
    this.uploadService.uploadAll(items, choice.captureMode);
  }

  protected override leave(): void {
    if (this.uploadService.getUploadSvcStatus().statusFlags === UploadStatusFlags.Uploading) {
      this.notices.show(this.strings.uploadingInBackground, OxToastType.Info, 2500);
    }
    super.leave();
  }

  /** What failed goes out as the same document again, so that the server never has it twice. */
  private createItems(files: CapturedFile[]): UploadItem[] {
    const { sentItems } = this;
    const isSameDocument =
      files.length === sentItems.size && files.every((file) => sentItems.has(file));
    if (this.choice().captureMode === CaptureMode.SingleDocument && !isSameDocument) {
      sentItems.clear();
    }
    return files.map((file) => {
      const item = sentItems.get(file) ?? this.createItem(file);
      sentItems.set(file, item);
      return item;
    });
  }

  private createItem({ file, fileName, fileUrl }: CapturedFile): UploadItem {
    const { contentType, createAsOption } = this.choice();
    const details = { Id: newGuid(), Title: fileName, ContentTypeId: contentType.Id, FileSize: 0 };
    return new UploadItem(fileName, file, writeDetails(details, createAsOption), fileUrl);
  }

  private showProgress({ data, message }: UploadStatus<UploadProgress>): void {
    const { failedCount, uploadedCount, versionInfo } = data!;
    this.counts = { ...this.counts, failedCount, uploadedCount };
    if (versionInfo?.Id) {
      this.ids.push(versionInfo.Id);
    }
    if (message) {
      this.failureReasons.add(message);
    }
  }

  private complete(): void {
    this.uploadStatusMsg = this.strings.completed;
    timer(completedTime)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        this.endUpload();
        this.uploadStatusMsg = '';
        // Files that were added meanwhile wait for their own turn.
        if (!this.chosenFiles.length) {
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
    const uploaded = [...this.sentItems]
      .filter(([, { status }]) => status.statusFlags === UploadStatusFlags.Uploaded)
      .map(([file]) => file);
    this.removeFiles(new Set(uploaded));
    uploaded.forEach((file) => this.sentItems.delete(file));
  }
}
