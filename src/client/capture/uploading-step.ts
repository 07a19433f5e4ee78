import { DestroyRef, Directive, EventEmitter, Input, Output, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { timer } from 'rxjs';
import { OxButtonSize } from '@platform/core/enums/control-enums';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { newGuid } from '@platform/core/utils/guid';
import { UploadEvents } from '@client/data/client-events';
import {
  CaptureMode,
  CaptureSource,
  CreateAsOption,
  UploadFailureKind,
  UploadStatusFlags,
} from '@client/data/enums/capture-enums';
import { FormFactor } from '@client/data/enums/client-enums';
import { EntityType } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import { DocumentUploadArgs } from '@client/data/records/upload-records';
import { appStrings } from '@client/strings/app-strings';
import { CaptureNotices } from './capture-notices';
import { UploadItem } from './capture-records';
import type {
  CaptureHandOver,
  CapturedFile,
  ContentTypeItem,
  UploadFailure,
  UploadProgress,
  UploadStatus,
} from './capture-records';
import { CaptureUploadService } from './capture-upload-service';

/** How long "Completed" stands before the step ends, in milliseconds. */
const completedTime = 2500;

/**
 * What the steps share that take pictures or files: handing them to the form or uploading them, and
 * telling how the upload goes.
 */
@Directive({ host: { '(window:resize)': 'chooseLayout()' } })
export abstract class UploadingStep {
  /** Whether a form is filled in before the upload. */
  @Input() metaData = false;
  @Input() contentType?: ContentTypeItem;
  @Input() sourceType = CaptureSource.Browse;
  @Input() createAsOption = CreateAsOption.Published;
  @Input() captureMode = CaptureMode.SingleDocument;
  /** Whether the viewer opens what was uploaded. */
  @Input() autoView = false;

  /** The files for the form, or false when the step has ended. */
  @Output() readonly moveToUpload = new EventEmitter<CaptureHandOver | false>();

  protected readonly strings = appStrings;
  protected readonly notices = inject(CaptureNotices);
  protected isWide = isWindowWide();
  protected isUploading = false;
  protected showUploadStatus = false;
  protected uploadStatusMsg = '';
  protected uploadedCount = 0;
  protected failedCount = 0;
  protected totalCount = 0;
  /** What the user is told after a failure, as markup; empty while there is none. */
  protected failureMessage = '';
  /** What the server or the network had against it. */
  protected readonly failureReasons = new Set<string>();
  /** Versions of the documents uploaded so far. */
  private readonly ids: string[] = [];
  /** What was sent for each file. */
  private readonly sentItems = new Map<CapturedFile, UploadItem>();
  private readonly destroyRef = inject(DestroyRef);
  private readonly router = inject(Router);
  private readonly uploadService = inject(CaptureUploadService);

  constructor() {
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
    return this.metaData ? this.strings.proceed : this.strings.uploadAll;
  }

  protected get btnSize(): OxButtonSize {
    return this.isWide ? OxButtonSize.Regular : OxButtonSize.Medium;
  }

  protected chooseLayout(): void {
    this.isWide = isWindowWide();
  }

  /** Hands the chosen files over to the form, or uploads them. */
  protected proceed(): void {
    const { captureMode, chosenFiles, createAsOption, sourceType } = this;
    if (this.metaData) {
      this.moveToUpload.emit({ files: chosenFiles, sourceType, createAsOption });
      return;
    }
    const items = this.createItems(chosenFiles);
    this.failureMessage = '';
    this.failureReasons.clear();
    this.uploadedCount = 0;
    this.failedCount = 0;
    this.totalCount = items.length;
    this.uploadStatusMsg = this.strings.uploading;
    this.showUploadStatus = true;
    this.isUploading = true;
    this.uploadService.uploadAll(items, captureMode);
  }

  /** Ends the step; an upload goes on without it. */
  protected cancel(): void {
    const { autoView, ids } = this;
    if (this.uploadService.getUploadSvcStatus().statusFlags === UploadStatusFlags.Uploading) {
      this.notices.show(this.strings.uploadingInBackground, OxToastType.Info);
    }
    if (autoView && ids.length) {
      void this.router.navigate(['viewer/documentversion'], {
        queryParams: { Id: ids[0] },
        state: { selection: ids.map((id) => ({ id, type: EntityType.DocumentVersion })) },
      });
    } else {
      this.moveToUpload.emit(false);
    }
  }

  /** What failed goes out as the same document again, so that the server never has it twice. */
  private createItems(files: CapturedFile[]): UploadItem[] {
    const { captureMode, sentItems } = this;
    const isSameDocument =
      files.length === sentItems.size && files.every((file) => sentItems.has(file));
    if (captureMode === CaptureMode.SingleDocument && !isSameDocument) {
      sentItems.clear();
    }
    return files.map((file) => {
      const item = sentItems.get(file) ?? this.createItem(file);
      sentItems.set(file, item);
      return item;
    });
  }

  private createItem({ file, fileName }: CapturedFile): UploadItem {
    const details = new DocumentUploadArgs({
      Id: newGuid(),
      Title: fileName,
      ContentTypeId: this.contentType?.Id,
      FileSize: 0,
      Pages: 1,
      MessageId: '',
      IsDraft: this.createAsOption === CreateAsOption.Draft,
      ScanOrder: 1,
      PendingImport: false,
      CustomFields: null,
    });
    return new UploadItem(fileName, file!, JSON.stringify(details));
  }

  private showProgress({ data, message }: UploadStatus<UploadProgress>): void {
    const { failedCount, uploadedCount, versionInfo } = data!;
    this.uploadedCount = uploadedCount;
    this.failedCount = failedCount;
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
        this.showUploadStatus = false;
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

function isWindowWide(): boolean {
  return window.innerWidth > FormFactor.Small;
}
