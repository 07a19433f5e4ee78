import { ChangeDetectionStrategy, Component, ViewChild, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { oxStrKey } from '@platform/core/utils/text';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { appStrings } from '@client/strings/app-strings';
import { CaptureNotices } from './capture-notices';
import type { CaptureChoice, CaptureHandOver } from './capture-records';
import { CaptureStepModel } from './capture-step-model';
import { CaptureFileManager } from './files/capture-file-manager';
import { CaptureOption } from './options/capture-option';

type CaptureStep = 'options' | 'files';

/** Turns pictures and files into documents, step by step. */
@Component({
  selector: 'app-capture',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [CaptureFileManager, CaptureOption, OxView],
  template: `
    <ox-view [model]="view">
      @switch (step) {
        @case ('options') {
          <app-capture-option
            (moveToCamera)="moveToCameraHandler($event)"
            (moveToFile)="moveToFileHandler($event)"
          />
        }
        @case ('files') {
          <app-capture-file-manager
            class="ox-view-fill"
            [metaData]="model.hasMetaData"
            [autoView]="model.showAutoView"
            [sourceType]="model.captureFromOption!"
            [contentType]="model.selectedContentType"
            [createAsOption]="model.createAsOption!"
            [captureMode]="model.captureModeOption!"
            (moveToUpload)="moveToUploadHandler($event)"
          />
        }
      }
    </ox-view>
  `,
})
export class Capture implements OnInit {
  protected readonly model = new CaptureStepModel();
  protected step: CaptureStep = 'options';
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'capture'),
    showActions: false,
    oxOnFileDrop: ({ dataTransfer }) => this.fileManager?.addFiles(dataTransfer?.files ?? []),
  };
  private readonly features = inject(OxFeatureDetectionService);
  private readonly notices = inject(CaptureNotices);
  private readonly router = inject(Router);
  private readonly shell = inject(OxShellService);

  @ViewChild(CaptureFileManager) private fileManager?: CaptureFileManager;

  ngOnInit(): void {
    if (this.features.browserIsMobile()) {
      this.shell.setActionData([]);
    }
  }

  protected moveToCameraHandler(choice: CaptureChoice | false): void {
    if (choice) {
      this.showMissingStep();
    } else {
      void this.router.navigateByUrl('/home');
    }
  }

  protected moveToFileHandler(choice: CaptureChoice): void {
    const { model } = this;
    model.captureFromOption = choice.option;
    model.captureModeOption = choice.captureMode;
    model.createAsOption = choice.createAsOption;
    model.selectedContentType = choice.contentType;
    model.showAutoView = choice.showAutoView;
    model.hasMetaData = choice.hasMetaData;
    this.step = 'files';
  }

  protected moveToUploadHandler(handOver: CaptureHandOver | false): void {
    if (handOver) {
      this.showMissingStep();
    } else {
      this.step = 'options';
    }
  }

  /** Says honestly that a step is still to come. */
  private showMissingStep(): void {
    this.notices.show(appStrings.screenNotAvailable, OxToastType.Info);
  }
}
