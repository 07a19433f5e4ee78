/*
 * Asks the device's camera service for a picture, keeps its address, and uses that address both to
 * show the picture and to read it for saving. The button for saving and the image appear once
 * there is an address, so savePicture has something to read.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxPictureSource } from '@platform/device/camera-options';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { OxMobileCameraPhotoService } from '@platform/device/mobile-camera-photo-service';

/** Takes a picture and saves it. */
@Component({
  selector: 'app-test-pictures',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton],
  template: `
    <ox-button labelText="Take picture" (oxOnClick)="takePicture()" />
    @if (address) {
      <ox-button labelText="Save picture" (oxOnClick)="savePicture()" />
      <img alt="Picture" [src]="address" />
    }
    <output id="picture">{{ message }}</output>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
      align-items: center;
    }

    img {
      max-height: 120px;
    }
  `,
})
export class TestPictures {
  protected address = '';
  protected message = '';
  private readonly camera = inject(OxMobileCameraPhotoService);
  private readonly files = inject(OxDeviceFileService);

  protected takePicture(): void {
    // The first callback receives the address, the second the message of a failure. A failure
    // leaves an earlier picture in place.
    this.camera.getPicture(
      (address) => (this.address = address),
      (message) => (this.message = message),
      { sourceType: OxPictureSource.Camera, quality: 100, targetWidth: 850 },
    );
  }

  protected async savePicture(): Promise<void> {
    const picture = await this.files.read(this.address);
    // Removes all up to the last slash, so "a/b/1.jpg" is saved as "1.jpg"; a name without a slash
    // stays as it is.
    await this.files.save(this.address.replace(/.*\//, ''), picture);
    // Set after both steps, so a rejected read or save leaves the old message.
    this.message = picture.type;
  }
}
