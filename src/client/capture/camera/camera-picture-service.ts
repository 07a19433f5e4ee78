import { Injectable, inject } from '@angular/core';
import {
  OxPictureEncoding,
  OxPictureResult,
  OxPictureSource,
} from '@platform/device/camera-options';
import type { OxCameraOptions } from '@platform/device/camera-options';
import { cameraStrings } from '@platform/device/camera-strings';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { OxMobileCameraPhotoService } from '@platform/device/mobile-camera-photo-service';
import { CaptureSource } from '@client/data/enums/capture-enums';
import { failureLogText } from '@client/data/log/failure-text';
import { LoggingService } from '@client/data/log/logging-service';
import type { CapturedFile } from '../capture-records';

const commonOptions: OxCameraOptions = {
  quality: 100,
  destinationType: OxPictureResult.FileUri,
  correctOrientation: true,
};

/**
 * Brings pictures from the camera and the photo gallery. The answers are addresses; a failure, a closed
 * camera included, has the text of the device.
 */
@Injectable({ providedIn: 'root' })
export class CameraPictureService {
  private readonly camera = inject(OxMobileCameraPhotoService);
  private readonly deviceFiles = inject(OxDeviceFileService);
  private readonly logging = inject(LoggingService);

  /** Opens the camera, or the album of saved photos. */
  takePicture(source = CaptureSource.Camera): Promise<string> {
    return this.getPicture({
      ...commonOptions,
      sourceType:
        source === CaptureSource.Camera ? OxPictureSource.Camera : OxPictureSource.SavedPhotoAlbum,
      allowEdit: false,
      encodingType: OxPictureEncoding.Jpeg,
      saveToPhotoAlbum: false,
      targetWidth: 850,
    });
  }

  /** Opens the photo library; its pictures come in full size. */
  loadPicture(): Promise<string> {
    return this.getPicture({
      ...commonOptions,
      sourceType: OxPictureSource.PhotoLibrary,
      encodingType: OxPictureEncoding.Jpeg,
    });
  }

  /** Reads a picture at once: what the user sees is what goes out later. */
  async readPicture(address: string, source: CaptureSource): Promise<CapturedFile> {
    const { deviceFiles } = this;
    let content: Blob;
    try {
      content = await deviceFiles.read(address);
    } catch (failure) {
      // The container only tells a code, which says more to us than to the user.
      const cause = failureLogText(failure) || JSON.stringify(failure);
      this.logging.LogToFile(`Error reading file ${address}: ${cause}`);
      throw new Error(cameraStrings.unreadable);
    }
    if (!deviceFiles.isAvailable) {
      // In a browser, the address only keeps the picture in memory.
      await deviceFiles.remove(address);
    }
    return {
      fileName: address.replace(/^.*\//, '').replace(/\?[^?]*$/, ''),
      file: new Blob([content], { type: 'image/jpeg' }),
      // A picture of the gallery belongs to the user and stays.
      fileUrl: source === CaptureSource.Camera ? address : undefined,
    };
  }

  /** The device answers outside Angular's zone; who awaits the promise goes on inside. */
  private getPicture(options: OxCameraOptions): Promise<string> {
    return new Promise((resolve, reject) =>
      this.camera.getPicture(resolve, (message) => reject(new Error(message)), options),
    );
  }
}
