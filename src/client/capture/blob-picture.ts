import { Directive, Input } from '@angular/core';
import type { OnDestroy } from '@angular/core';

/** Shows a picture that is held in memory. */
@Directive({ selector: 'img[appBlobPicture]', host: { '[src]': 'address' } })
export class BlobPicture implements OnDestroy {
  protected address = '';

  @Input({ required: true })
  set appBlobPicture(picture: Blob) {
    URL.revokeObjectURL(this.address);
    this.address = URL.createObjectURL(picture);
  }

  ngOnDestroy(): void {
    URL.revokeObjectURL(this.address);
  }
}
