import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxSplitter } from '@platform/components/splitter/splitter';
import { OxSplitterPane } from '@platform/components/splitter/splitter-pane';
import { isInContainer } from '@platform/core/start/container';
import { noPictureText } from '@platform/device/camera-options';
import { CaptureSource } from '@client/data/enums/capture-enums';
import { BlobPicture } from '../blob-picture';
import { StepButton } from '../step-button';
import { StepPager } from '../step-pager';
import { UploadFailureMessage } from '../upload-failure-message';
import { UploadStatusBar } from '../upload-status-bar';
import { UploadingStep } from '../uploading-step';
import { isWindowWide } from '../wide-window';
import { CameraPictureService } from './camera-picture-service';
import { CaptureCameraViewModel } from './capture-camera-view-model';
import { CaptureThumbnailImage } from './capture-thumbnail-image';

/** How long a notice stands, in milliseconds. */
const noticeTime = 3000;

/** The capture step that takes pictures with the camera, or from the photo gallery. */
@Component({
  selector: 'app-capture-camera',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    BlobPicture,
    CaptureThumbnailImage,
    NgTemplateOutlet,
    OxButton,
    OxSplitter,
    OxSplitterPane,
    StepButton,
    StepPager,
    UploadFailureMessage,
    UploadStatusBar,
  ],
  templateUrl: './capture-camera.html',
  styleUrls: ['../step-layout.scss', './capture-camera.scss'],
  host: { '(window:resize)': 'chooseLayout()' },
})
export class CaptureCamera extends UploadingStep implements OnInit {
  protected readonly model = new CaptureCameraViewModel(this.capture);
  protected isWide = isWindowWide();
  /** Whether a picture is on its way, which nothing may overtake. */
  protected isTakingPicture = false;
  /** Stands in the place of the picture while there is none on display. */
  protected displayMessage = '';
  private readonly camera = inject(CameraPictureService);

  ngOnInit(): void {
    if (this.model.images.length) {
      this.model.display(0);
    } else {
      void this.takePictures();
    }
  }

  protected get retakeOrReplace(): string {
    return this.isCamera ? this.strings.retake : this.strings.replace2;
  }

  /** Whether the pictures have to stay as they are. */
  protected get isBusy(): boolean {
    return this.isTakingPicture || this.isUploading;
  }

  private get isCamera(): boolean {
    return this.choice.option === CaptureSource.Camera;
  }

  protected chooseLayout(): void {
    this.isWide = isWindowWide();
  }

  protected add(): void {
    void this.takePicture(this.model.images.length);
  }

  protected retake(): void {
    const { model } = this;
    if (model.displayImage || !model.images.length) {
      void this.takePicture(Math.max(0, model.currentDisplayIdx));
    } else {
      model.display(0);
    }
  }

  protected deletePicture(): void {
    const { model } = this;
    if (model.displayImage) {
      model.remove(new Set([model.displayImage]));
      if (!model.images.length) {
        this.cancel();
      }
    } else {
      model.display(0);
    }
  }

  /** Takes picture after picture until the user closes the camera. */
  private async takePictures(): Promise<void> {
    const { camera, isCamera, model, strings } = this;
    this.isTakingPicture = true;
    try {
      do {
        this.displayMessage = isCamera ? strings.accessingCamera : strings.accessingPhotoGallery;
        const address = await (isCamera ? camera.takePicture() : camera.loadPicture());
        await this.readPicture(address, model.images.length);
        // A browser opens the camera only for a press, so there each further picture needs one.
      } while (isInContainer() && !this.destroyRef.destroyed);
      model.display(0);
    } catch (error) {
      this.endWithout(error as Error);
    } finally {
      this.isTakingPicture = false;
    }
  }

  private endWithout({ message }: Error): void {
    const { model, strings } = this;
    if (message !== noPictureText) {
      this.displayMessage = strings.failedCaptureImgMsg;
      this.notices.warn(message, noticeTime);
    } else if (!model.images.length && !this.destroyRef.destroyed) {
      this.moveToUpload.emit(false);
    }
    model.display(0);
  }

  /** Takes one picture for a place, whose former one goes only when the new one is here. */
  private async takePicture(index: number): Promise<void> {
    const { camera, model } = this;
    const isRetake = index < model.images.length;
    this.isTakingPicture = true;
    try {
      let isNew: boolean;
      do {
        isNew = await this.readPicture(await camera.takePicture(this.choice.option), index);
      } while (!isNew && isRetake && isInContainer());
      model.display(index);
    } catch (error) {
      this.notices.warn((error as Error).message, noticeTime);
    } finally {
      this.isTakingPicture = false;
      if (!model.displayImage) {
        model.display(0);
      }
    }
  }

  /** Puts a picture in its place; returns whether it was new, which the user is told otherwise. */
  private async readPicture(address: string, index: number): Promise<boolean> {
    const { strings } = this;
    this.displayMessage = strings.loadingImage;
    const isNew = this.model.put(await this.camera.readPicture(address, this.choice.option), index);
    if (!isNew) {
      this.notices.refuse(strings.duplicateNameError, noticeTime);
    }
    return isNew;
  }
}
