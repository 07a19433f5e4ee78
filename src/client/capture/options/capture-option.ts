import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import { CaptureSource, UploadStatusFlags } from '@client/data/enums/capture-enums';
import { Notices } from '@client/data/notices';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { appStrings } from '@client/strings/app-strings';
import type { BatchStatus, CaptureChoice, CaptureLandingOptions } from '../capture-records';
import { CaptureUploadService } from '../capture-upload-service';
import { StepButton } from '../step-button';
import { UploadStatusBar } from '../upload-status-bar';
import { CaptureViewModel } from './capture-view-model';

/** The first step of a capture: where the documents come from and what becomes of them. */
@Component({
  selector: 'app-capture-option',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, OxButton, OxRadioButton, OxSwitch, StepButton, UploadStatusBar],
  templateUrl: './capture-option.html',
  styleUrl: './capture-option.scss',
})
export class CaptureOption {
  /** The choices for camera or photo gallery, or false when the user leaves. */
  readonly moveToCamera = output<CaptureChoice | false>();
  readonly moveToFile = output<CaptureChoice>();
  /** The user wants to go on with the files that wait for it, by the choices shown here. */
  readonly resume = output<CaptureChoice>();

  protected readonly strings = appStrings;
  protected readonly model = new CaptureViewModel();
  private readonly notices = inject(Notices);
  private readonly uploadService = inject(CaptureUploadService);

  constructor() {
    if (inject(OxFeatureDetectionService).browserIsMobile()) {
      this.model.setupMobileCaptureOptions();
    } else {
      this.model.getCaptureLandingOptions();
    }
  }

  /** The earlier upload that is still on its way, which a new one must wait for. */
  protected get upload(): BatchStatus | undefined {
    const { data, statusFlags } = this.uploadService.getUploadSvcStatus();
    return statusFlags === UploadStatusFlags.Uploading ? data : undefined;
  }

  protected change(options: Partial<CaptureLandingOptions>): void {
    Object.assign(this.model, options);
    this.model.setCaptureLandingOptions();
  }

  /** How many files of an earlier capture the server doesn't have. */
  protected get unsentCount(): number {
    return this.uploadService.unsentCount;
  }

  protected discard(): void {
    this.uploadService.dropUnsentFiles().subscribe();
  }

  protected resumeUpload(): void {
    const choice = this.readChoice();
    if (choice) {
      this.resume.emit(choice);
    }
  }

  /** Begins a capture, unless the user would rather keep the files of the former one. */
  protected next(): void {
    const { notices, strings } = this;
    const choice = this.readChoice();
    if (choice?.option === CaptureSource.Scan) {
      notices.warn(strings.noScanner);
      this.change({ captureFromOption: CaptureSource.Browse });
    } else if (choice) {
      const next = choice.option === CaptureSource.Browse ? this.moveToFile : this.moveToCamera;
      this.uploadService.dropUnsentFiles().subscribe((isDropped) => isDropped && next.emit(choice));
    }
  }

  /** The choices. The user is told when one is missing. */
  private readChoice(): CaptureChoice | undefined {
    const {
      captureFromOption: option,
      captureModeOption: captureMode,
      createAsOption,
      hasMetaData,
      selectedContentType: contentType,
      showAutoView,
    } = this.model;
    if (option && captureMode && createAsOption && contentType) {
      return { option, captureMode, createAsOption, contentType, hasMetaData, showAutoView };
    }
    this.notices.warn(this.strings.captureOptionValidateMsg);
    return undefined;
  }
}
