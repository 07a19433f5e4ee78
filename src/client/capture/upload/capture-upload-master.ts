import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  inject,
  input,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { defer } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxButtonType } from '@platform/core/enums/control-enums';
import { Utilities } from '@client/data/conversions/utilities';
import { CaptureMode } from '@client/data/enums/capture-enums';
import { Notices } from '@client/data/notices';
import type { UploadPart } from '@client/data/server/upload-envelope';
import { ServerChange } from '@client/data/server/server-requests';
import { BlobPicture } from '../blob-picture';
import type { CapturedFile } from '../capture-records';
import { CaptureStep } from '../capture-step';
import { CaptureUploadService, filePartsOf } from '../capture-upload-service';
import { StepButton } from '../step-button';
import { StepPager } from '../step-pager';
import { UploadFailureMessage } from '../upload-failure-message';
import { CaptureMetaDataViewModel } from './capture-meta-data-view-model';
import { CaptureMetaViewer } from './capture-meta-viewer';
import { FileUploadView } from './file-upload-view';

/** The last step of a capture with metadata: each document has a form and is uploaded by itself. */
@Component({
  selector: 'app-capture-upload-master',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [BlobPicture, CaptureMetaViewer, OxButton, StepButton, StepPager, UploadFailureMessage],
  templateUrl: './capture-upload-master.html',
  styleUrl: './capture-upload-master.scss',
})
export class CaptureUploadMaster extends CaptureStep implements OnInit {
  readonly capturedFiles = input.required<CapturedFile[]>();

  protected uploadVMs: FileUploadView[] = [];
  protected currentUploadViewIdx = 0;
  protected readonly form = new CaptureMetaDataViewModel();
  protected readonly uploading = new ServerChange(
    (failure) => (this.displayUploadVM.failure = failure),
  );
  protected readonly OxButtonType = OxButtonType;
  private readonly destroyRef = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly notices = inject(Notices);
  private readonly uploadService = inject(CaptureUploadService);

  ngOnInit(): void {
    const { form } = this;
    const capturedFiles = this.capturedFiles();
    const documents = this.isSingleDocument ? [capturedFiles] : capturedFiles.map((file) => [file]);
    this.uploadVMs = documents.map((files) => new FileUploadView(files, form));
    form.loadContentTypeData(this.choice().contentType);
  }

  /** The document on display. Paging waits for an answer, so it is also the one on its way. */
  protected get displayUploadVM(): FileUploadView {
    return this.uploadVMs[this.currentUploadViewIdx];
  }

  protected get uploadStatusMsg(): string {
    const { currentUploadViewIdx, displayUploadVM, strings, uploading } = this;
    if (uploading.isBusy) {
      return `${strings.uploadingItem}${currentUploadViewIdx + 1}...`;
    }
    const uploaded = this.uploadVMs.filter(({ isUploaded }) => isUploaded);
    const count = uploaded.flatMap(({ files }) => files).length;
    return displayUploadVM.failure
      ? Utilities.FormatString(strings.documentUploaded_T, count)
      : `${count} ${strings.itemsUploaded}${this.capturedFiles().length}`;
  }

  protected override get ids(): string[] {
    return this.uploadVMs.flatMap(({ versionId }) => versionId ?? []);
  }

  protected override get hasUnsentFiles(): boolean {
    return this.uploadVMs.some(({ isUploaded }) => !isUploaded);
  }

  private get isSingleDocument(): boolean {
    return this.choice().captureMode === CaptureMode.SingleDocument;
  }

  protected display(index: number): void {
    if (this.uploadVMs[index]) {
      this.currentUploadViewIdx = index;
    }
  }

  protected upload(): void {
    const { displayUploadVM: document } = this;
    const choice = this.choice();
    if (!document.check()) {
      this.focusMissingField();
      return;
    }
    const details = document.writeDetails(
      choice.createAsOption,
      this.isSingleDocument ? undefined : '',
    );
    const parts: UploadPart[] = [
      ...filePartsOf(document.files, choice.captureMode),
      ['additionalData', details],
    ];
    document.failure = '';
    this.uploading
      .run(defer(() => this.uploadService.actualUploadAll(document.files, parts)))
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(({ Version }) => this.noteSuccess(document, Version?.Id));
  }

  /** On a small phone it may be out of sight. */
  private focusMissingField(): void {
    const focus = () => this.element.querySelector<HTMLElement>('[aria-invalid=true]')?.focus();
    afterNextRender({ read: focus }, { injector: this.injector });
  }

  private noteSuccess(document: FileUploadView, versionId?: string): void {
    document.isUploaded = true;
    document.versionId = versionId;
    // Until the last one, the status line tells it: a toast would lie over the way to the next form.
    if (!this.hasUnsentFiles) {
      this.notices.show(`${this.strings.uploadedItem}.`);
      if (versionId) {
        this.leave();
      }
    }
  }
}
