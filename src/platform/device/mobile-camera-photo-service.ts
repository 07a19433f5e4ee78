import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { containerGlobals } from '@platform/core/start/container';
import { OxPictureMedia, OxPictureSource } from './camera-options';
import type { OxCameraOptions } from './camera-options';
import { cameraStrings } from './camera-strings';
import { pickPicture } from './picture-input';

type OnSuccess<T = unknown> = (result: T) => void;
type OnError = (message: string) => void;

/** The plug-ins for pictures and videos, which the container adds to the page's navigator. */
interface CameraPlugins {
  camera?: {
    getPicture(onSuccess: OnSuccess<string>, onError: OnError, options: OxCameraOptions): void;
    cleanup(onSuccess: OnSuccess, onError: OnError): void;
  };
  device?: { capture?: { captureVideo(onSuccess: OnSuccess, onError: OnError): void } };
}

/**
 * The camera and the photo library of a phone or tablet. The container calls back outside Angular's
 * zone. In a browser only `getPicture` works, by a file input, and only right after a press.
 */
@Injectable({ providedIn: 'root' })
export class OxMobileCameraPhotoService extends OxServiceBase {
  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxMobileCameraPhotoService', configKey: 'ox.mobile.camera' };
  }

  /** A closed camera or library counts as an error, with the text "No Image Selected". */
  getPicture(onSuccess: OnSuccess<string>, onError: OnError, options: OxCameraOptions): void {
    const { camera } = this.plugins;
    if (camera) {
      camera.getPicture(onSuccess, onError, options);
    } else if (options.mediaType) {
      onError(cameraStrings.unavailable);
    } else {
      pickPicture(options).then(onSuccess, (error: Error) => onError(error.message));
    }
  }

  getVideo(onSuccess: OnSuccess<string>, onError: OnError): void {
    this.getFromLibrary(onSuccess, onError, OxPictureMedia.Video);
  }

  getMedia(onSuccess: OnSuccess<string>, onError: OnError): void {
    this.getFromLibrary(onSuccess, onError, OxPictureMedia.All);
  }

  recordVideo(onSuccess: OnSuccess, onError: OnError): void {
    const capture = this.plugins.device?.capture;
    if (capture) {
      capture.captureVideo(onSuccess, onError);
    } else {
      onError(cameraStrings.unavailable);
    }
  }

  /** Removes the temporary files of the pictures taken so far. */
  cleanup(onSuccess: OnSuccess, onError: OnError): void {
    const { camera } = this.plugins;
    if (camera) {
      camera.cleanup(onSuccess, onError);
    } else {
      onError(cameraStrings.unavailable);
    }
  }

  private getFromLibrary(
    onSuccess: OnSuccess<string>,
    onError: OnError,
    mediaType: OxPictureMedia,
  ): void {
    this.getPicture(onSuccess, onError, { sourceType: OxPictureSource.PhotoLibrary, mediaType });
  }

  private get plugins(): CameraPlugins {
    return containerGlobals()['navigator'] as CameraPlugins;
  }
}
