import { UploadStatusFlags } from '@client/data/enums/capture-enums';
import { hasStatus } from './capture-records';
import type { CaptureChoice, CapturedFile } from './capture-records';
import type { FileUploadView } from './upload/file-upload-view';

/** A capture whose options are chosen: what the user has gathered for it so far. */
export class BegunCapture {
  /** In the order in which they become pages. */
  files: CapturedFile[] = [];
  /** What the user tells of the documents; none before the files were complete for the first time. */
  forms: readonly FileUploadView[] = [];
  /** Versions of its documents that went up before the user returned to the options. */
  uploadedIds: readonly string[] = [];

  constructor(public choice: CaptureChoice) {}

  /** Those that the user hasn't left out. */
  get chosenFiles(): CapturedFile[] {
    return this.files.filter(({ isSelected = true }) => isSelected);
  }

  /** Those that the server doesn't have, and isn't getting either. */
  get unsentFiles(): CapturedFile[] {
    const { Uploaded, Uploading } = UploadStatusFlags;
    return this.chosenFiles.filter((file) => !hasStatus(file, Uploaded, Uploading));
  }

  /**
   * Takes up what the user has chosen anew for the documents. Where their files come from and how many
   * documents they become is settled.
   */
  reclassify(newChoice: CaptureChoice): void {
    const { captureMode, contentType, option } = this.choice;
    if (contentType.Id !== newChoice.contentType.Id) {
      this.forms.forEach((form) => form.takeDefault('ContentTypeId'));
      // What the server had against the former one needn't be read again.
      this.files.forEach((file) => (file.status = undefined));
    }
    this.choice = { ...newChoice, captureMode, option };
  }

  /** Takes all other files out, and their documents. */
  reduceTo(isKept: (file: CapturedFile) => boolean): void {
    this.files = this.files.filter(isKept);
    this.forms = this.forms.filter(({ files }) => files.some(isKept));
  }
}
