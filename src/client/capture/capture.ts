/*
 * Switches between the options, the camera, the file list and the upload forms, one of which is on
 * the screen at a time. The steps report by events, and the handlers turn these into the next
 * step. Choices and files don't pass through here: they are put into the upload service, where the
 * next step finds them, so they outlast the step that is replaced.
 */
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import type { OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { oxStrKey } from '@platform/core/utils/text';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxViewService } from '@platform/shell/view/view-service';
import { OxView } from '@platform/views/view/view';
import { CaptureSource } from '@client/data/enums/capture-enums';
import { appStrings } from '@client/strings/app-strings';
import { CaptureCamera } from './camera/capture-camera';
import type { CaptureChoice } from './capture-records';
import { CaptureUploadService } from './capture-upload-service';
import { CaptureFileManager } from './files/capture-file-manager';
import { CaptureOption } from './options/capture-option';
import { CaptureUploadMaster } from './upload/capture-upload-master';

/** Turns pictures and files into documents, step by step. */
@Component({
  selector: 'app-capture',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [CaptureCamera, CaptureFileManager, CaptureOption, CaptureUploadMaster, OxView],
  template: `
    <ox-view [model]="view">
      @switch (step) {
        @case ('options') {
          <app-capture-option
            class="app-capture-step"
            (moveToCamera)="moveToCameraHandler($event)"
            (moveToFile)="moveToFileHandler($event)"
            (resume)="resume($event)"
          />
        }
        @case ('camera') {
          <app-capture-camera
            class="app-capture-step ox-view-fill"
            (moveToUpload)="moveToUploadHandler($event)"
          />
        }
        @case ('files') {
          <app-capture-file-manager
            class="app-capture-step ox-view-fill"
            (moveToUpload)="moveToUploadHandler($event)"
          />
        }
        @case ('upload') {
          <app-capture-upload-master
            class="app-capture-step"
            (moveToUpload)="moveToUploadHandler($event)"
          />
        }
      }
    </ox-view>
  `,
})
export class Capture implements OnInit {
  /**
   * Changing it destroys the shown step and creates the next one, so whatever a step holds only
   * for itself is lost.
   */
  protected step: 'options' | 'camera' | 'files' | 'upload' = 'options';
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'capture'),
    showActions: false,
    // Looked up at the moment of the drop: in the other steps there is no file manager, and
    // dropped files are ignored.
    oxOnFileDrop: ({ dataTransfer }) => this.fileManager()?.addFiles(dataTransfer?.files ?? []),
  };
  private readonly features = inject(OxFeatureDetectionService);
  private readonly router = inject(Router);
  private readonly shell = inject(OxShellService);
  private readonly uploadService = inject(CaptureUploadService);
  private readonly viewService = inject(OxViewService);

  private readonly fileManager = viewChild(CaptureFileManager);

  ngOnInit(): void {
    if (this.features.browserIsMobile()) {
      this.shell.setActionData([]);
    }
  }

  /**
   * Without a choice the user leaves the capture for the home page.
   */
  protected moveToCameraHandler(choice: CaptureChoice | false): void {
    if (choice) {
      // The capture must exist before the step does, because steps read its choice while they are
      // being constructed.
      this.uploadService.begin(choice);
      this.show('camera');
    } else {
      void this.router.navigateByUrl('/home');
    }
  }

  protected moveToFileHandler(choice: CaptureChoice): void {
    this.uploadService.begin(choice);
    this.show('files');
  }

  /**
   * False covers a finished, a cancelled and an interrupted capture alike; files that are still
   * unsent stay with the service, and the options can resume them.
   */
  protected moveToUploadHandler(hasFiles: boolean): void {
    this.show(hasFiles ? 'upload' : 'options');
  }

  /**
   * Leads back to the files that haven't been uploaded. The server may have refused their content type, or
   * one of them may have to be taken out.
   */
  protected resume(newChoice: CaptureChoice): void {
    // Resuming needs a capture that was begun earlier; no new one is made here, as that would lose
    // its files.
    const capture = this.uploadService.capture!;
    capture.reclassify(newChoice);
    // Any source other than browsing leads to the camera.
    this.show(capture.choice.option === CaptureSource.Browse ? 'files' : 'camera');
  }

  /** The focus goes along, as the button that was pressed is gone. On phones it would open the keyboard. */
  private show(step: Capture['step']): void {
    this.step = step;
    // The wait lets the new step be rendered first. Once the pressed button is removed, the
    // browser falls back to the body as active element; if something else has the focus by then,
    // it keeps it.
    setTimeout(() => {
      if (document.activeElement === document.body && !this.features.browserIsMobile()) {
        this.viewService.indexViewComponents();
      }
    });
  }
}
