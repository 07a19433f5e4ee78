import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  inject,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { switchMap } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { pressOnce } from '@platform/components/button/press-once';
import { OxButtonType } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { Utilities } from '@client/data/conversions/utilities';
import { CaptureMode } from '@client/data/enums/capture-enums';
import { Notices } from '@client/data/notices';
import type { UploadPart } from '@client/data/server/upload-envelope';
import { ServerChange } from '@client/data/server/server-requests';
import { BlobPicture } from '../blob-picture';
import { CaptureStep } from '../capture-step';
import { filePartsOf } from '../capture-upload-service';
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
export class CaptureUploadMaster extends CaptureStep {
  protected readonly uploadVMs = this.takeForms();
  protected currentUploadViewIdx = 0;
  protected readonly form = new CaptureMetaDataViewModel();
  protected readonly uploading = new ServerChange();
  protected readonly OxButtonType = OxButtonType;
  protected readonly pressOnce = pressOnce;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly features = inject(OxFeatureDetectionService);
  private readonly injector = inject(Injector);
  private readonly notices = inject(Notices);

  private readonly status = viewChild.required<ElementRef<HTMLElement>>('status');

  constructor() {
    super();
    this.uploadVMs.forEach((document) => (document.form = this.form));
    this.form.loadContentTypeData(this.choice.contentType);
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
    const count = this.uploadVMs.filter(isUploaded).flatMap(({ files }) => files).length;
    return displayUploadVM.failure
      ? Utilities.FormatString(strings.documentUploaded_T, count)
      : `${count} ${strings.itemsUploaded}${this.capture.chosenFiles.length}`;
  }

  protected override get ids(): string[] {
    const ids = this.uploadVMs.flatMap(({ versionId }) => versionId ?? []);
    return [...this.capture.uploadedIds, ...ids];
  }

  protected get isSingleDocument(): boolean {
    return this.choice.captureMode === CaptureMode.SingleDocument;
  }

  protected display(index: number): void {
    if (this.uploadVMs[index]) {
      this.currentUploadViewIdx = index;
    }
  }

  protected upload(): void {
    const { choice, displayUploadVM: document } = this;
    if (!document.check()) {
      this.focusMissingField();
      return;
    }
    const send = () => {
      const emptyValue = this.isSingleDocument ? undefined : '';
      const parts: UploadPart[] = [
        ...filePartsOf(document.files, choice.captureMode),
        ['additionalData', document.writeDetails(choice.createAsOption, emptyValue)],
      ];
      return this.uploadService.actualUploadAll(document.files, parts);
    };
    this.uploading
      .run(this.form.whenComplete().pipe(switchMap(send)))
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(({ Version }) => this.noteSuccess(document, Version?.Id));
  }

  /** On a small phone it may be out of sight. */
  private focusMissingField(): void {
    const focus = () => this.element.querySelector<HTMLElement>('[aria-invalid=true]')?.focus();
    afterNextRender({ read: focus }, { injector: this.injector });
  }

  /** A form for each document. What was typed before the user returned to the files is still there. */
  private takeForms(): readonly FileUploadView[] {
    const { capture, isSingleDocument } = this;
    const { chosenFiles } = capture;
    const documents = isSingleDocument ? [chosenFiles] : chosenFiles.map((file) => [file]);
    capture.forms = documents.map((files) => {
      const isFormer = (form: FileUploadView) => isSingleDocument || form.files[0] === files[0];
      return new FileUploadView(files, capture.forms.find(isFormer));
    });
    return capture.forms;
  }

  private noteSuccess(document: FileUploadView, versionId?: string): void {
    document.versionId = versionId;
    // Until the last one, the status line tells it: a toast would lie over the way to the next form.
    if (!this.capture.unsentFiles.length) {
      this.notices.show(`${this.strings.uploadedItem}.`);
      if (versionId) {
        this.showUploaded();
      }
      return;
    }
    if (this.uploadVMs.slice(this.currentUploadViewIdx).every(isUploaded)) {
      // Who has gone through all forms would have to look for the one that was passed over.
      this.display(this.uploadVMs.findIndex((form) => !isUploaded(form)));
      this.element.scrollIntoView();
    }
    this.focusStatus();
  }

  /** Another form may stand there now, which a second press of Enter must not send. */
  private focusStatus(): void {
    const focus = () => {
      const { activeElement, body } = document;
      // By now the user may be in a panel that lies above.
      if (activeElement === body || this.element.contains(activeElement)) {
        const preventScroll = !this.features.browserIsMobile();
        this.status().nativeElement.focus({ preventScroll });
      }
    };
    afterNextRender({ read: focus }, { injector: this.injector });
  }
}

function isUploaded(form: FileUploadView): boolean {
  return form.isUploaded;
}
