import { ChangeDetectionStrategy, Component, ElementRef, viewChild } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { CaptureMode } from '@client/data/enums/capture-enums';
import type { CapturedFile } from '../capture-records';
import { StepButton } from '../step-button';
import { UploadFailureMessage } from '../upload-failure-message';
import { UploadStatusBar } from '../upload-status-bar';
import { UploadingStep } from '../uploading-step';
import { CaptureFileManagerViewModel } from './capture-file-manager-view-model';
import { CapturedFiles } from './captured-files';

/** The capture step in which the user chooses files. */
@Component({
  selector: 'app-capture-file-manager',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [CapturedFiles, OxButton, OxCheckBox, StepButton, UploadFailureMessage, UploadStatusBar],
  templateUrl: './capture-file-manager.html',
  styleUrls: ['../step-layout.scss', './capture-file-manager.scss'],
})
export class CaptureFileManager extends UploadingStep implements AfterViewInit {
  protected readonly model = new CaptureFileManagerViewModel(this.capture);

  private readonly chooser = viewChild.required<ElementRef<HTMLInputElement>>('chooser');

  ngAfterViewInit(): void {
    if (!this.model.files.length) {
      this.openChooser();
    }
  }

  /** Takes files that were chosen or dropped. */
  addFiles(files: Iterable<File>): void {
    if (!this.model.add(files)) {
      this.notices.refuse(this.strings.duplicateNameError);
    }
  }

  /** Whether the files go up as one document, which none of them can leave any more. */
  protected get areTogether(): boolean {
    return this.isUploading && this.choice.captureMode === CaptureMode.SingleDocument;
  }

  protected openChooser(): void {
    this.chooser().nativeElement.click();
  }

  protected takeChosenFiles(): void {
    const { nativeElement } = this.chooser();
    this.addFiles(nativeElement.files ?? []);
    // Only then can the same files be chosen again.
    nativeElement.value = '';
  }

  protected deleteSelected(): void {
    if (this.hasSelection()) {
      this.model.remove(new Set(this.model.selectedFiles));
    }
  }

  protected deleteFile(file: CapturedFile): void {
    this.model.remove(new Set([file]));
    if (!this.model.files.length) {
      this.cancel();
    }
  }

  protected next(): void {
    if (this.hasSelection()) {
      this.proceed();
    }
  }

  /** Whether a file is selected; the user is told when none is. */
  private hasSelection(): boolean {
    const hasSelection = this.model.selectedFiles.length > 0;
    if (!hasSelection) {
      this.notices.refuse(this.strings.atleastOneItem);
    }
    return hasSelection;
  }
}
